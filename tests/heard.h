#pragma once

#include <regex>

#include "ear.h"
#include "game.h"
#include "messagetype.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"

// Tests of what the client sends: the server only listens.
class HeardTest : public GameTest {
 protected:
  HeardTest() {
    net.ReConnectSever("127.0.0.1", ear.Port(), 1);
    Main::m_bMainUpdateFlag = true;
    // `ear` answers no heartbeats, so without this the client would take the connection for lost.
    main.MainEventHandler.push_back(
        {&main, [this] { main.SetGameServerTime(main.GetCurrentTime()); }});
    for (int patience = 0; patience < 5000 && !net.IsConnected(); ++patience) {
      stage.Frame(0.001f);
      usleep(1000);
    }
  }
  ~HeardTest() override { Main::m_bMainUpdateFlag = false; }

  // The request that went out last, with its values: "SellEquip { 77 3 }".
  std::string Sent() {
    using namespace GameServerMessage;
    static const std::map<uint16_t, std::string_view> names{
#define REQUEST(envelope, sub, logId, Message) {sub, #Message},
#include "protocol/envelopes.inc"
    };
    model.CTosSelfMultipleInstanceTeamInfo(false, ++stops);  // marks the end of the requests
    stage.Frame(0.01f);
    auto requests = ear.TakeUntil<TosSelfMultipleInstanceTeamInfo>();
    std::erase_if(requests, [](const auto& each) { return each.template Is<TosHeartBeat>(); });
    if (requests.empty()) return "";
    const std::string_view name = names.at(requests.back().sub);
    const wire::Schema& type = **std::ranges::find(messageTypes, name, &wire::Schema::name);
    const auto message = Make(type);
    Decode(type, message.get(), requests.back().body);
    const std::string line = fmt::format("{} {}", name, Print(type, message.get()));
    return std::regex_replace(line, std::regex("^Tos| $|\\w+:? (?=\\{)|\\w+: "), "");
  }

  Ear ear;
  // A new number for each mark, because the client never repeats a request that still waits.
  int stops = 0;
};
