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
    server.On(&TosCastleNpcOP::opType, endMark,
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
                  Encode(TosCastleNpcOP{.opType = endMark}));
    while (!connection->Send(frames)) server.Step(1);
    std::vector<Received> answers;
    constexpr int mostSteps = 5000;
    for (int step = 0; step < mostSteps; ++step) {
      server.Step(1);
      for (Received& answer : connection->Collect()) {
        EXPECT_EQ(answer.complaint, "");
        if (IsEndMark(answer)) return answers;
        answers.push_back(std::move(answer));
      }
    }
    ADD_FAILURE() << "the server has stopped answering";
    return answers;
  }

  // Lets the server carry out a request, whose answer is then lost with the connection.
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

  // Makes a new player and logs him in. Returns what the server sends at this login.
  std::vector<Received> Enter(int userID, Progress progress) {
    using namespace GameServerMessage;
    server.progressOf = [=](int) { return progress; };
    Answers(TosEnterGame{.UserID = userID, .mtKey = "", .sKey = ""});
    Answers(TosSetChar{.userID = userID, .Head = 1, .Name = fmt::format("道友{}", userID)});
    return Answers(TosEnterGame{.UserID = userID, .mtKey = "", .sKey = ""});
  }

  // Returns the first message of this type, or nullptr.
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

  static constexpr int32_t endMark = -1;  // no real operation has this number
  static bool IsEndMark(const Received& answer) {
    using GameServerMessage::TocCastleNpcOP;
    return answer.sub == GameServerMessage::envelopeOf<TocCastleNpcOP>.sub &&
           static_cast<const TocCastleNpcOP*>(answer.message.get())->opType == endMark;
  }

  CsvManager tables{"assets"};
  GameServer server{NewFolder("server"), Load(tables)};
  std::optional<Connection> connection{std::in_place, "127.0.0.1", server.Port()};
  FrameWriter writer;
};
