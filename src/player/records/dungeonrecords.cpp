#include "player/records/dungeonrecords.h"

#include "config/csvmanager.h"
#include "core/ToolManager.h"
#include "protocol/dungeon.h"
#include "protocol/task.h"

using namespace GameServerMessage;

namespace {

// A template, because solo and team dungeons have different records with the same fields.
template <class Instance>
void Copy(FubenListData& data, const Instance& instance) {
  data.fubendata = &CsvManager::_instance->fubendata[instance.fubenID];
  data.fubenid = instance.fubenID;
  data.times = instance.times;
  data.buytimes = instance.buytimes;
  data.passFlag = instance.passFlag > 0;
}

}  // namespace

void FubenListData::SetData(const SingleInstance& instance) {
  Copy(*this, instance);
}

void FubenListData::SetData(const MultipleInstance& instance) {
  Copy(*this, instance);
}

// Takes over the player's progress in a tower: his highest floor so far, and the present one.
void ChallengeServerData::SetData(const ChallengeInstance& item) {
  type = CsvManager::_instance->challengeData[item.fubenID].type;
  id = item.fubenID;
  historyFloor = item.maxfloor;
  currentFloor = item.curfloor;
  leftChongzhiTimes = item.resetTimes;
  weekTotalFloor = item.weekTotalFloor;
}

const ChallengeData& ChallengeServerData::GetData() const {
  return CsvManager::_instance->challengeData[id];
}

void ChallengeNumberOneRankInfo::SetData(const ChallengeInstanceOtherRankInfo& info) {
  type = info.type;
  rootRankType = info.rootRankType;
  firstName = ToolManager::GetUTF8Str(info.firstName);
  if (info.myRankNum > 0) SetMyRank(info.myRankNum);  // some pushes leave it out
}

// Takes over the state of a boss: who has killed him last and when, and his hit points.
void BossItem::SetData(const BossInfo& info) {
  bossData = &CsvManager::_instance->bossData[info.bossID];
  id = info.bossID;
  deadTime = info.deadTime;
  killerName = ToolManager::GetUTF8Str(info.killerName);
  leftHp = float(info.leftHP);
  isEffective = info.bIsEffective;
  lastChallengeTime = info.lastChallengeTime;
}
