#pragma once

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <optional>

#include "config/csvmanager.h"
#include "net/Connection.h"
#include "newfolder.h"
#include "noon.h"
#include "protocol/fight.h"
#include "protocol/frame.h"
#include "protocol/ruins.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"

// Talks to the stand-in server without the client's model.
class ServerTest : public testing::Test {
 protected:
  ServerTest() {
    using namespace GameServerMessage;
    server.now = FromNoon;
    server.On(&TosCastleNpcOP::opType, isThatAll,
              [](Visit&, const TosCastleNpcOP&, TocCastleNpcOP&) { throw Refusal{}; });
  }
  ~ServerTest() override { CsvManager::_instance = nullptr; }

  // Sends a request and returns everything that the server sends because of it. A second request,
  // which the server always refuses, marks the end.
  template <class Ask>
  std::vector<Received> Answers(const Ask& ask) {
    using namespace GameServerMessage;
    std::string frames;
    writer.Append(frames, envelopeOf<Ask>.header, Encode(ask));
    writer.Append(frames, envelopeOf<TosCastleNpcOP>.header,
                  Encode(TosCastleNpcOP{.opType = isThatAll}));
    while (!connection->Send(frames)) server.Step(1);
    std::vector<Received> all;
    for (int patience = 0; patience < 5000; ++patience) {
      server.Step(1);
      for (Received& each : connection->Collect()) {
        EXPECT_EQ(each.complaint, "");
        if (each.sub == envelopeOf<TocCastleNpcOP>.sub &&
            static_cast<const TocCastleNpcOP*>(each.message.get())->opType == isThatAll)
          return all;
        all.push_back(std::move(each));
      }
    }
    ADD_FAILURE() << "the server has stopped answering";
    return all;
  }

  // The server carries the request out, but its answer is lost with the connection.
  template <class Ask>
  void LoseAnswerTo(const Ask& ask) {
    std::string frame;
    writer.Append(frame, GameServerMessage::envelopeOf<Ask>.header, Encode(ask));
    // Sends what is due anyway, which would otherwise be lost in place of the answer.
    server.Step(1);
    ASSERT_TRUE(connection->Send(frame));
    for (server.cutAfter = 1; server.cutAfter > 0;) server.Step(1);
    connection.emplace("127.0.0.1", server.Port());
  }

  std::vector<Received> Enter(int userID, Progress progress) {
    using namespace GameServerMessage;
    server.progressOf = [=](int) { return progress; };
    Answers(TosEnterGame{.UserID = userID, .mtKey = "", .sKey = ""});
    Answers(TosSetChar{.userID = userID, .Head = 1, .Name = fmt::format("道友{}", userID)});
    return Answers(TosEnterGame{.UserID = userID, .mtKey = "", .sKey = ""});
  }

  template <class T>
  static const T* Find(const std::vector<Received>& all) {
    for (const Received& each : all)
      if (each.sub == GameServerMessage::envelopeOf<T>.sub)
        return static_cast<const T*>(each.message.get());
    return nullptr;
  }

  static CsvManager& Load(CsvManager& tables) {
    tables.LoadLocalCSVData("1.0.0");
    return tables;
  }

  static constexpr int32_t isThatAll = -1;
  CsvManager tables{"assets"};
  GameServer server{NewFolder("server"), Load(tables)};
  std::optional<Connection> connection{std::in_place, "127.0.0.1", server.Port()};
  FrameWriter writer;
};
