#pragma once

#include <vector>

struct QuestionAnswer;

namespace GameServerMessage {
struct DaTiData;
struct DongFuData;
struct KeZhanInfoData;
struct QiShuData;
struct TocUpdateDongFuCanWuInfo;
}  // namespace GameServerMessage

// One question of the day's quiz.
struct DatiItem {
  int id = 0, index = 0;
  int selfAnswer = 0;  // 1 to 4, 0 while it is open
  const QuestionAnswer* question = nullptr;
  int result = 0;  // only for the game without a server (src/spare/localdb)
  void SetData(const GameServerMessage::DaTiData& data);
};

// A strange art of the player.
struct QiShuItem {
  int id = 0, exp = 0, lv = 0;
  void SetData(const GameServerMessage::QiShuData& data);
};

// A hero at the inn, and how often the player helped him.
struct KezhanHeroItem {
  int id = 0, times = 0;
  void SetData(const GameServerMessage::KeZhanInfoData& data);
};

// Something to study in the cave.
struct DongfuDataItem {
  int id = 0;
  bool isCanwu = false;
  void SetData(const GameServerMessage::DongFuData& info);
};

// One queue of studies in the cave.
struct CanWuInfo {
  int id = 0;             // 0 when it is empty
  bool bIsLearn = false;  // it is learned, not practised
  int startTime = 0, addTime = 0;
};

struct DongFuCanWuInfo {
  std::vector<CanWuInfo> infos;  // two, once the server has told of them
  void SetData(const GameServerMessage::TocUpdateDongFuCanWuInfo& info);
  bool UnLockDuiLie02() const;
  int GetEmptyDuiLie() const;  // -1 for none
};
