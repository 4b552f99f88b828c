#pragma once

#include <string>

#include "config/boss.h"
#include "protocol/enums.h"

struct FubenData;

namespace GameServerMessage {
struct BossInfo;
struct ChallengeInstance;
struct ChallengeInstanceOtherRankInfo;
struct MultipleInstance;
struct SingleInstance;
}  // namespace GameServerMessage

// The player's progress in one dungeon. passFlag is true when he has cleared it.
struct FubenListData {
  int fubenid = 0;
  int times = 0;  // attempts left today
  int buytimes = 0;
  bool passFlag = false;
  const FubenData* fubendata = nullptr;
  void SetData(const GameServerMessage::SingleInstance& instance);
  void SetData(const GameServerMessage::MultipleInstance& instance);
};

// The player's progress in one tower, where the opponents become stronger on each floor.
struct ChallengeServerData {
  int id = 0;
  int historyFloor = 0;  // the highest floor so far, below 1 for none
  int currentFloor = 0;  // the next floor to fight on
  int leftChongzhiTimes = 0, weekTotalFloor = 0;
  ChallengeType type{};
  void SetData(const GameServerMessage::ChallengeInstance& item);
  const ChallengeData& GetData() const;
};

struct ChallengeNumberOneRankInfo {
  GameServerMessage::CmdRankType type{};
  std::string firstName;
  int myRankNum = 101;  // above 100 if not ranked
  int rootRankType = 0;
  void SetData(const GameServerMessage::ChallengeInstanceOtherRankInfo& info);
  void SetMyRank(int pos) { myRankNum = pos; }
};

struct BossItem {
  int id = 0;
  const BossData* bossData = nullptr;
  int deadTime = 0;
  std::string killerName;
  float leftHp = 0;
  bool isEffective = false;
  int lastChallengeTime = 0;
  int step = 1;  // only for the offline version (src/spare/localdb)
  void SetData(const GameServerMessage::BossInfo& info);
};
