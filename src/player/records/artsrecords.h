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

// A question of the daily quiz, with the player's answer.
struct DatiItem {
  int id = 0, index = 0;
  int selfAnswer = 0;  // 1 to 4, or 0 before the player answers
  const QuestionAnswer* question = nullptr;
  int result = 0;  // only for the offline version (src/spare/localdb)
  void SetData(const GameServerMessage::DaTiData& data);
};

// One of the player's strange arts (qishu). It increases a stat of his characters.
struct QiShuItem {
  int id = 0, exp = 0, lv = 0;
  void SetData(const GameServerMessage::QiShuData& data);
};

// A hero at the inn, who may join the player in return for help.
struct KezhanHeroItem {
  int id = 0, times = 0;  // times: how often the player has helped him
  void SetData(const GameServerMessage::KeZhanInfoData& data);
};

// A subject that the player can study in his cave.
struct DongfuDataItem {
  int id = 0;
  bool isCanwu = false;  // he has learned it
  void SetData(const GameServerMessage::DongFuData& info);
};

// What the player studies in his cave. An item (fenshenshu) lets him study two subjects at once.
struct CanWuInfo {
  int id = 0;             // the subject, or 0 for none
  bool bIsLearn = false;  // true: the subject is learned; false: practised
  int startTime = 0, addTime = 0;
};

struct DongFuCanWuInfo {
  std::vector<CanWuInfo> infos;  // empty until the server has sent both queues
  void SetData(const GameServerMessage::TocUpdateDongFuCanWuInfo& info);
  bool UnLockDuiLie02() const;
  int GetEmptyDuiLie() const;  // the index in infos, or -1
};
