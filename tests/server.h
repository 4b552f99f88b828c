#pragma once

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "config/csvmanager.h"
#include "net/Connection.h"
#include "noon.h"
#include "protocol/fight.h"
#include "protocol/frame.h"
#include "protocol/welfare.h"
#include "sandbox/GameServer.h"

// Talks to the stand-in server without the client's model.
class ServerTest : public testing::Test {
 protected:
  ServerTest() { server.now = FromNoon; }
  ~ServerTest() override { CsvManager::_instance = nullptr; }

  template <class Ask>
  std::vector<Received> Answers(const Ask& ask) {
    std::string frame;
    writer.Append(frame, GameServerMessage::envelopeOf<Ask>.header, Encode(ask));
    while (!connection.Send(frame)) server.Step(1);
    std::vector<Received> all;
    // Until the first one comes, and then until no more do. The machine may be busy.
    for (int quiet = -5000; quiet < 20; ++quiet) {
      server.Step(1);
      for (Received& each : connection.Collect()) {
        EXPECT_EQ(each.complaint, "");
        all.push_back(std::move(each));
        quiet = 0;
      }
    }
    return all;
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

  static std::string NewFolder() {
    const std::string folder = testing::TempDir() + "server";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
  }
  static CsvManager& Load(CsvManager& tables) {
    tables.LoadLocalCSVData("1.0.0");
    return tables;
  }

  CsvManager tables{"assets"};
  GameServer server{NewFolder(), Load(tables)};
  Connection connection{"127.0.0.1", server.Port()};
  FrameWriter writer;
};
