#pragma once

#include <cstdint>
#include <list>
#include <string>
#include <vector>

struct YiJiTanXianData;

namespace GameServerMessage {
struct MultipleInstanceTeamData;
struct MultipleInstanceUserData;
struct RoomYiJiEvent;
}  // namespace GameServerMessage

// A member of a team in the ruins, or a player who wants to join.
struct YiJiUserData {
  int userID = 0, lv = 0, xiayiLv = 0, headIcon = 0, vipLv = 0, menpaiID = 0, jingjieLv = 0,
      times = 0;
  std::string name;
  int fuhuoTimes = 0;
  std::string actorKey;
  int managerFlag = 0;
  int64_t dmg = 0;
  int CompareTo(const YiJiUserData& other) const;
};

// Something that a member of the team has done in the ruins.
struct YiJiEvent {
  // eventType is a value of ExpeditionEvent, for example Attack.
  int eventType = 0, param1 = 0, param2 = 0;
  int64_t dmg = 0;
  std::string actorName;
};

// The team with which the player explores a ruin.
struct YiJiTeamData {
  int teamID = 0, fubenID = 0, leaderID = 0;
  std::string leaderKey, name, psw;
  bool bKuaFu = false;
  int curPoint = 0, userNum = 0;
  int64_t dmg = 0;
  int createTime = 0, startTime = 0;
  std::string leaderName;
  int64_t leftHp = 0;  // of the boss in the newest event
  const YiJiTanXianData* TanXianData = nullptr;
  std::vector<YiJiUserData> users, requestUsers;
  std::list<YiJiEvent> events;  // not shown yet

  void SetYiJiTeamData(const GameServerMessage::MultipleInstanceTeamData& team);
  void SetValues(const GameServerMessage::MultipleInstanceTeamData& team);
  void SetYiJiUserData(std::vector<YiJiUserData>& list,
                       const std::vector<GameServerMessage::MultipleInstanceUserData>& entries);
  void SetYiJiEvent(const std::vector<GameServerMessage::RoomYiJiEvent>& entries);
};
