#include "player/records/YiJiTeamData.h"

#include <algorithm>
#include <tuple>

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/task.h"

using namespace GameServerMessage;

int YiJiUserData::CompareTo(const YiJiUserData& other) const {
  const auto key = [](const YiJiUserData& user) {
    return std::tuple(user.managerFlag == 1, user.dmg);
  };
  const auto order = key(*this) <=> key(other);
  return order < 0 ? -1 : order > 0;
}

// Takes over the team with which the player explores a ruin (yiji).
void YiJiTeamData::SetYiJiTeamData(const MultipleInstanceTeamData& team) {
  SetValues(team);
  leaderKey = team.leaderKey;
  TanXianData = CsvManager::_instance->yiJiTanXianDatas.Find(fubenID);
  SetYiJiUserData(users, team.users);
  SetYiJiUserData(requestUsers, team.requestUsers);
  SetYiJiEvent(team.events);
}

// Takes over the team's plain values, and notes its id in the player's own state. Leaves the lists
// of members and events as they are, because some messages don't contain them.
void YiJiTeamData::SetValues(const MultipleInstanceTeamData& team) {
  teamID = team.teamID;
  fubenID = team.fubenID;
  leaderID = team.leaderID;
  name = team.name;
  psw = team.psw;
  bKuaFu = team.bKuaFu;
  curPoint = team.curPoint;
  userNum = team.userNum;
  dmg = team.dmg;
  createTime = team.createTime;
  startTime = team.startTime;
  PlayerInfoForSocket::_instance->YiJiKuaFuTanXianTeamID = teamID;
}

void YiJiTeamData::SetYiJiUserData(std::vector<YiJiUserData>& list,
                                   const std::vector<MultipleInstanceUserData>& entries) {
  list.clear();
  for (const MultipleInstanceUserData& entry : entries)
    list.push_back({entry.userID, entry.lv, entry.xiayiLv, entry.headIcon, entry.vipLv,
                    entry.menpaiID, entry.jingjieLv, entry.times, entry.name, entry.fuhuoTimes,
                    entry.actorKey, entry.managerFlag, entry.dmg});

  const auto leader = std::ranges::find(list, leaderKey, &YiJiUserData::actorKey);
  if (leader != list.end())
    leaderName = leader->name;
  else
    std::ranges::stable_sort(list, [](auto& a, auto& b) { return a.CompareTo(b) < 0; });
}

void YiJiTeamData::SetYiJiEvent(const std::vector<RoomYiJiEvent>& entries) {
  for (const RoomYiJiEvent& entry : entries) {
    events.push_back({entry.eventType, entry.param1, entry.param2, entry.dmg, entry.actorName});
    leftHp = entry.leftHp;
  }
}
