// Daily resets and the player's progress, in the offline version of the game.
#include "config/boss.h"
#include "config/monster.h"
#include "config/shop.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

namespace {

constexpr int secretTower = 201;

}  // namespace

void PlayerInfoManager::ShuaxinDataPerDay() {
  for (int* counter :
       {&currentdianjinNum, &zstiaozhanTimes,       &yuanzhuTimes,     &ronglianTimesToday,
        &fenjieTimesToday,  &todayChengHeHongTimes, &joinMenpaiTimes,  &isTodayQiandao,
        &fubenBuyTimes,     &saodangBuyTimes,       &tiaozhanBuyTimes, &rumengTimes,
        &isTodayGetYueka,   &isTodayMobai,          &todayDaguaiNum,   &todayBiguanTime,
        &todayRedEquipNum,  &todayBuguaTimes,       &todayKezhanTimes, &xianzhiJiXiang,
        &chuansongMapID})
    *counter = 0;
  ++leijidengluDays;
  tumoLingjiangTimes = dazaoFreeShuaxinTimes = kezhanFreeTimes = 3;
  slefBossAtkTimes = 30;
  slefBossBuyTimes = 15;
  leftDushiTimes = 5000;
  leftSuanguaTimes = 500;
  dazaoEquipItemList.clear();

  for (const auto& [id, dungeon] : fubenListData)
    if (dungeon->fubendata->type >= 11 || dungeon->times < 5) dungeon->times = 5;
  if (const VipData* vip = vipData.Find(vipLv))
    AddReward(vip->inventoryIDs, vip->inventoryNums, vip->name + "每日奖励：获得 ");
  for (const auto& [id, tower] : challengeServerData) {
    if (tower->leftChongzhiTimes <= 0 || id == secretTower) tower->leftChongzhiTimes = 1;
    if (tower->type == ChallengeType::Jindi) tower->currentFloor = 0;
  }
  for (const auto& [id, quest] : taskItemDic)
    if (quest->task->type == TaskType::Dayly) quest->ClearTaskItem();
  for (const auto& [id, boss] : bossItem)
    if (boss->bossData->type == BossType::SelfBoss)
      boss->leftHp = FirstMonsterHp(boss->bossData->mapid);
  for (const auto& [id, offer] : shopBuyTimesData) offer->dayTimes = 0;
  InitDatiItem();
}

// --- The golden-core gate, a tower. Hit points carry over to the next floor; -1 means full ---

void PlayerInfoManager::SetHpTianji(bool containChar) {
  if (hpPos01 == -1 || hpPos02 == -1 || hpPos03 == -1) {
    const auto tower = challengeServerData.find(secretTower);
    const int floor = tower == challengeServerData.end() ? 0 : tower->second->currentFloor;
    const ChallengeData* row = challengeData.Find(secretTower);
    const MapData* map = row ? mapData.Find(row->mapID) : nullptr;
    const int key = map && !map->combatPointIDs.empty() ? map->combatPointIDs[0] + floor : 0;
    const CombatPoint* point = combatPoint.Find(key);
    Log::Info("{}-->{}", floor, key);
    size_t place = 0;
    for (float* points : {&hpPos01, &hpPos02, &hpPos03}) {
      const Monster* enemy = point && place < point->monsteridArray.size()
                                 ? monster.Find(point->monsteridArray[place])
                                 : nullptr;
      *points = enemy ? enemy->hp : 0;
      ++place;
    }
  }
  if (!containChar) return;
  for (const auto& [hero, character] : characterData) {
    if (character->tianjiHp == -1) character->tianjiHp = character->battleProperty._hpMax;
    if (character->tianjiMp == -1) character->tianjiMp = character->battleProperty._magicMax;
  }
}

void PlayerInfoManager::InitTianjiCharcterShangzhen() {
  for (const auto& [hero, character] : characterData) {
    if (character->tianjiPos == 1) tianji_character01 = character;
    if (character->tianjiPos == 2) tianji_character02 = character;
    if (character->tianjiPos == 3) tianji_character03 = character;
  }
}

void PlayerInfoManager::ShuaxinTianjiValue() {
  for (const auto& [id, tower] : challengeServerData)
    if (tower->type == ChallengeType::Tianjizhizheng) tower->currentFloor = 0;
  hpPos01 = hpPos02 = hpPos03 = -1;
  for (const auto& [hero, character] : characterData)
    character->tianjiHp = character->tianjiMp = -1;
  SetHpTianji(true);
}

bool PlayerInfoManager::ChangeChallengeCurrentFloor(int id, int floor) {
  const ChallengeData& row = challengeData[id];
  if (floor > row.floorMax - 1) return true;
  ChallengeServerData& tower = *challengeServerData.at(id);
  tower.currentFloor = floor;
  if (tower.historyFloor < floor) {
    tower.historyFloor = floor;
    if (const auto map = mapSeverData.find(row.mapID); map != mapSeverData.end())
      map->second->floor = floor;
  }
  if (row.type == ChallengeType::Tianjizhizheng) {
    hpPos01 = hpPos02 = hpPos03 = -1;
    SetHpTianji(false);
  }
  return false;
}

// Sets how many hit points a boss has left. Overlords (zhuzai) come one after the other: when one
// dies, the next can be fought.
void PlayerInfoManager::ChanggeBossHp(int bossItemid, float hp) {
  BossItem& boss = *bossItem.at(bossItemid);
  const bool wasAlive = boss.leftHp > 0;
  boss.leftHp = hp;
  if (boss.bossData->type == BossType::Zhuzai && wasAlive && hp <= 0) ++currentZhuzaiId;
}

void PlayerInfoManager::ClearMapToChangeMapID(bool isNext) {
  if (!isNext) {
    if (mapID <= 1001) return Tell("已经是第一张地图！");
    --mapID;
    return;
  }
  if (!mapData.Find(mapID + 1)) return Tell("当前已经是最后地图！");
  if (const auto map = mapSeverData.find(mapID); map != mapSeverData.end())
    map->second->isClear = true;
  ++mapID;
}

void PlayerInfoManager::ClearMapToChangeMapID(const MapData* map) {
  if (!map) return Tell("抱歉，地图切换失败");
  mapID = map->mapID;
}

void PlayerInfoManager::ChangeTaskParam(TaskManner manner, int param) {
  for (const auto& [id, quest] : taskItemDic) {
    if (quest->task->manner != manner) continue;
    int& progress = quest->param1;
    switch (manner) {
      using enum TaskManner;
      case Ronglian:
      case Fuben:
      case Tiaozhan:
      case Saodang:
      case Dazao:
      case Cuilian:
      case KillMonsterNum:
      case RonglianLeijiTimes:
      case LeijiDazaoTimes:
        ++progress;
        break;
      case Qiandao:
        progress = 1;
        break;
      case OneTimeJinhuaLv:
      case OneTimeFabaoShengjiReach:
      case OneTimesQianmingLvReach:
      case OneTimesCuilianLvReach:
        progress = std::max(progress, param);
        break;
      case SuanGuaLeijiTimes:
      case ZhurenweileLeijiTimes:
        progress += param;
        break;
      default:
        break;
    }
  }
}
