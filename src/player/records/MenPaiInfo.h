#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "player/state/Dictionary.h"
#include "protocol/enums.h"
#include "rules/posts.h"

namespace GameServerMessage {
struct LevelInfo;
struct MenPaiInfo;
struct MenPaiMemberInfo;
struct MenPaiTaskInfo;
struct MenPaiZhuShouInfo;
struct SourceInfo;
struct TocUpdateMenPaiSingleInfo;
}  // namespace GameServerMessage

// A building of a sect with its level, such as the storehouse.
struct LevelInfo {
  GameServerMessage::CmdMenPaiLevelInfoType type{};
  int lv = 0;
  int64_t exp = 0;
  int time = 0;
  void SetData(const GameServerMessage::LevelInfo& info);
};

// A resource of a sect, such as wood, or a rating, such as its safety.
struct SourceInfo {
  GameServerMessage::CmdMenPaiSourceType type{};
  int64_t value = 0;
  void SetData(const GameServerMessage::SourceInfo& info);
};

// A task that a sect offers to its members.
struct MenPaiTaskInfo {
  int taskID = 0;
  int count = 0;  // how many members can still take it
  std::string name;
  int type = 0, endTime = 0;
  void SetData(const GameServerMessage::MenPaiTaskInfo& info);
};

struct MenPaiMemberInfo {
  int id = 0;
  int type = 0;  // the position, a key of menpaiJobData
  bool isNpc = false;
  std::string name;
  int64_t power = 0;
  int jingjieLv = 0;
  int time = 0;
  int offlineTime = 0;  // 0 online, below 0 offline for an unknown time
  int64_t menpaiweiwang = 0;
  int index = 0;  // the rank of the position
  void SetData(const GameServerMessage::MenPaiMemberInfo& info);
};

struct MenPaiZhuShouInfo {
  int pos = 0, id = 0;
  bool isNpc = false;
  int endTime = 0;
  void SetData(const GameServerMessage::MenPaiZhuShouInfo& info);
};

// The player's sect, or another sect whose page he has opened.
struct MenPaiInfo {
  int id = 0;  // 0 without a sect
  Records<GameServerMessage::CmdMenPaiLevelInfoType, LevelInfo> lvDic;
  Records<GameServerMessage::CmdMenPaiSourceType, SourceInfo> sourceDic;
  Records<int, MenPaiTaskInfo> taskDic;
  Records<int, MenPaiMemberInfo> membersDic;
  Records<int, MenPaiZhuShouInfo> zhushouDic;  // by position
  std::string notice, writer;
  int zhangmen = 0;  // the id of the leader

  void SetData(const GameServerMessage::MenPaiInfo& info);
  void SetData(const GameServerMessage::TocUpdateMenPaiSingleInfo& change);
  void SetMembersDic(const std::vector<GameServerMessage::MenPaiMemberInfo>& infoList);
  void CheckZhangMen(int posType, int id) {
    if (posType == Post::head) zhangmen = id;
  }

 private:
  void MergeMembers(const std::vector<GameServerMessage::MenPaiMemberInfo>& members);
};
