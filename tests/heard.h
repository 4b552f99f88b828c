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
    constexpr int mostMilliseconds = 5000;
    for (int waited = 0; waited < mostMilliseconds && !net.IsConnected(); ++waited) {
      stage.Frame(0.001f);
      usleep(1000);
    }
  }
  ~HeardTest() override { Main::m_bMainUpdateFlag = false; }

  // Returns the request that went out last, with its values but without the names of its fields,
  // such as "ItemFenJie 12 1". Returns "" if there was none since the last call.
  std::string Sent() {
    using namespace GameServerMessage;
    static const std::map<uint16_t, std::string_view> names{
#define REQUEST(envelope, sub, logId, Message) {sub, #Message},
#include "protocol/envelopes.inc"
    };
    using EndMark = TosSelfMultipleInstanceTeamInfo;  // any request that no test is about
    model.CTosSelfMultipleInstanceTeamInfo(false, ++stops);
    stage.Frame(0.01f);
    auto requests = ear.TakeUntil<EndMark>();
    std::erase_if(requests, [](const auto& each) { return each.template Is<TosHeartBeat>(); });
    if (requests.empty()) return "";
    const std::string_view name = names.at(requests.back().sub);
    const wire::Schema& type = **std::ranges::find(messageTypes, name, &wire::Schema::name);
    const auto message = Make(type);
    Decode(type, message.get(), requests.back().body);
    const std::string line = fmt::format("{} {}", name, Print(type, message.get()));
    const std::regex superfluous(R"(^Tos| $|\w+:? (?=\{)|\w+: )");  // also the names of fields
    return std::regex_replace(line, superfluous, "");
  }

  Ear ear;
  // A new number for each mark, because the client never repeats a request that still waits.
  int stops = 0;
};
