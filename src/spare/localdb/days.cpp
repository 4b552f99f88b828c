// Daily resets and the player's progress, in the offline version of the game.
#include "config/boss.h"
#include "config/monster.h"
#include "config/shop.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "spare/localdb/localplaces.h"

namespace {

constexpr int goldenCoreGate = 201;  // the id of this tower
constexpr float fullHp = -1;         // in place of hit points that aren't computed yet

}  // namespace

// Begins a new day.
void PlayerInfoManager::ShuaxinDataPerDay() {
  ResetDailyCounters();
  ResetDailyFights();
  if (const VipData* vip = vipData.Find(vipLv))
    AddReward(vip->inventoryIDs, vip->inventoryNums, vip->name + "每日奖励：获得 ");
  for (const auto& [id, quest] : taskItemDic)
    if (quest->task->type == TaskType::Dayly) quest->ClearTaskItem();
  for (const auto& [id, offer] : shopBuyTimesData) offer->dayTimes = 0;
  InitDatiItem();
}

// On a new day, the player gets his free attempts again, and what he did yesterday no longer
// counts.
void PlayerInfoManager::ResetDailyCounters() {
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
}

// On a new day, the player can fight in dungeons and towers again, and his own bosses are healed.
void PlayerInfoManager::ResetDailyFights() {
  // In dungeons of the first types, the player keeps additional attempts for the next day.
  constexpr int lastTypeThatKeeps = 10;
  for (const auto& [id, dungeon] : fubenListData)
    if (dungeon->fubendata->type > lastTypeThatKeeps || dungeon->times < attemptsPerDungeon)
      dungeon->times = attemptsPerDungeon;
  for (const auto& [id, tower] : challengeServerData) {
    // Each day the player can reset a tower at least once (leftChongzhiTimes). Resets that he has
    // saved up stay, but not those of goldenCoreGate.
    if (tower->leftChongzhiTimes <= 0 || id == goldenCoreGate) tower->leftChongzhiTimes = 1;
    if (tower->type == ChallengeType::Jindi) tower->currentFloor = 0;
  }
  for (const auto& [id, boss] : bossItem)
    if (boss->bossData->type == BossType::SelfBoss)
      boss->leftHp = FirstMonsterHp(boss->bossData->mapid);
}

// --- The golden-core gate, a tower. Hit points carry over to the next floor ---

// `fullHp` stands for hit points that aren't computed yet. Computes them for the enemies and, if
// `containChar` is true, also for the player's characters.
void PlayerInfoManager::SetHpTianji(bool containChar) {
  if (hpPos01 == fullHp || hpPos02 == fullHp || hpPos03 == fullHp) SetEnemiesHp();
  if (!containChar) return;
  for (const auto& [hero, character] : characterData) {
    if (character->tianjiHp == fullHp) character->tianjiHp = character->battleProperty._hpMax;
    if (character->tianjiMp == fullHp) character->tianjiMp = character->battleProperty._magicMax;
  }
}

// Gives the three enemies on the present floor their full hit points. Each floor has a combat
// point, and their ids follow each other.
void PlayerInfoManager::SetEnemiesHp() {
  const auto tower = Find(challengeServerData, goldenCoreGate);
  const int floor = tower ? tower->currentFloor : 0;
  const ChallengeData* row = challengeData.Find(goldenCoreGate);
  const MapData* map = row ? mapData.Find(row->mapID) : nullptr;
  const int id = map && !map->combatPointIDs.empty() ? map->combatPointIDs[0] + floor : 0;
  const CombatPoint* point = combatPoint.Find(id);
  Log::Info("{}-->{}", floor, id);
  size_t place = 0;
  for (float* hp : {&hpPos01, &hpPos02, &hpPos03}) {
    const bool isTaken = point && place < point->monsteridArray.size();
    const Monster* enemy = isTaken ? monster.Find(point->monsteridArray[place]) : nullptr;
    *hp = enemy ? enemy->hp : 0;
    ++place;
  }
}

void PlayerInfoManager::InitTianjiCharcterShangzhen() {
  for (const auto& [hero, character] : characterData) {
    if (character->tianjiPos == 1) tianji_character01 = character;
    if (character->tianjiPos == 2) tianji_character02 = character;
    if (character->tianjiPos == 3) tianji_character03 = character;
  }
}

// Lets the player begin the tower Tianjizhizheng again. All fighters get their full hit points.
void PlayerInfoManager::ShuaxinTianjiValue() {
  for (const auto& [id, tower] : challengeServerData)
    if (tower->type == ChallengeType::Tianjizhizheng) tower->currentFloor = 0;
  hpPos01 = hpPos02 = hpPos03 = fullHp;
  for (const auto& [hero, character] : characterData)
    character->tianjiHp = character->tianjiMp = fullHp;
  SetHpTianji(/*containChar=*/true);
}

// Moves the player to a floor of a tower. If he is already on the top floor, so that there is no
// such floor, changes nothing and returns true.
bool PlayerInfoManager::ChangeChallengeCurrentFloor(int id, int floor) {
  const ChallengeData& row = challengeData[id];
  const int topFloor = row.floorMax - 1;
  if (floor > topFloor) return true;
  ChallengeServerData& tower = *challengeServerData.at(id);
  tower.currentFloor = floor;
  if (tower.historyFloor < floor) {
    tower.historyFloor = floor;
    if (const auto map = Find(mapSeverData, row.mapID)) map->floor = floor;
  }
  if (row.type == ChallengeType::Tianjizhizheng) SetEnemiesHp();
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

// Goes to the next map, which marks this one as cleared, or back to the previous map.
void PlayerInfoManager::ClearMapToChangeMapID(bool isNext) {
  if (!isNext) {
    if (mapID <= firstMap) return Tell("已经是第一张地图！");
    --mapID;
    return;
  }
  if (!mapData.Find(mapID + 1)) return Tell("当前已经是最后地图！");
  if (const auto map = Find(mapSeverData, mapID)) map->isClear = true;
  ++mapID;
}

void PlayerInfoManager::ClearMapToChangeMapID(const MapData* map) {
  if (!map) return Tell("抱歉，地图切换失败");
  mapID = map->mapID;
}

// Counts what the player has done for his quests of this kind. For some kinds, `param` is the level
// that he has reached, and for others it is how often he has done it.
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
