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
constexpr float notComputed = -1;    // in place of hit points

// Returns the player's next fight at the golden-core gate. The ids of its fights are consecutive.
const CombatPoint* FightOnThisFloor() {
  const PlayerInfoManager& game = OfflineGame();
  const auto tower = Find(game.challengeServerData, goldenCoreGate);
  const int floor = tower ? tower->currentFloor : 0;
  const ChallengeData* row = game.challengeData.Find(goldenCoreGate);
  const MapData* map = row ? game.mapData.Find(row->mapID) : nullptr;
  const int id = map && !map->combatPointIDs.empty() ? map->combatPointIDs[0] + floor : 0;
  Log::Info("{}-->{}", floor, id);
  return game.combatPoint.Find(id);
}

// Returns the new progress of a quest. For some quests, `param` is the level that the player has
// reached, and for others it is how often he has done something. Most count each call as one.
int NewProgress(TaskManner manner, int progress, int param) {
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
      return progress + 1;
    case Qiandao:
      return 1;  // the player can sign in only once a day
    case OneTimeJinhuaLv:
    case OneTimeFabaoShengjiReach:
    case OneTimesQianmingLvReach:
    case OneTimesCuilianLvReach:
      return std::max(progress, param);
    case SuanGuaLeijiTimes:
    case ZhurenweileLeijiTimes:
      return progress + param;
    default:
      return progress;
  }
}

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

// Gives the player his free attempts again, and forgets what he did yesterday.
void PlayerInfoManager::ResetDailyCounters() {
  for (int* counter :
       {&currentdianjinNum, &zstiaozhanTimes,       &yuanzhuTimes,     &ronglianTimesToday,
        &fenjieTimesToday,  &todayChengHeHongTimes, &joinMenpaiTimes,  &isTodayQiandao,
        &fubenBuyTimes,     &saodangBuyTimes,       &tiaozhanBuyTimes, &rumengTimes,
        &isTodayGetYueka,   &isTodayMobai,          &todayDaguaiNum,   &todayBiguanTime,
        &todayRedEquipNum,  &todayBuguaTimes,       &todayKezhanTimes, &xianzhiJiXiang})
    *counter = 0;
  chuansongMapID = 0;  // he leaves the far map to which a charm has brought him
  ++leijidengluDays;
  tumoLingjiangTimes = dazaoFreeShuaxinTimes = kezhanFreeTimes = 3;  // for free
  slefBossAtkTimes = 30;   // fights against his own bosses
  slefBossBuyTimes = 15;   // more such fights, which he can buy
  leftDushiTimes = 5000;   // rough stones that he can cut
  leftSuanguaTimes = 500;  // fortunes that he can be told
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
    // Each day he has at least one reset for each tower, and exactly one for goldenCoreGate.
    if (tower->leftChongzhiTimes <= 0 || id == goldenCoreGate) tower->leftChongzhiTimes = 1;
    if (tower->type == ChallengeType::Jindi) tower->currentFloor = 0;
  }
  for (const auto& [id, boss] : bossItem)
    if (boss->bossData->type == BossType::SelfBoss)
      boss->leftHp = FirstMonsterHp(boss->bossData->mapid);
}

// --- The golden-core gate, a tower. Hit points carry over to the next floor ---

// Sets the enemies' hit points and, with `containChar`, the characters', if they are `notComputed`.
void PlayerInfoManager::SetHpTianji(bool containChar) {
  if (hpPos01 == notComputed || hpPos02 == notComputed || hpPos03 == notComputed) SetEnemiesHp();
  if (!containChar) return;
  for (const auto& [hero, character] : characterData) {
    const BattleProperty& stats = character->battleProperty;
    if (character->tianjiHp == notComputed) character->tianjiHp = stats._hpMax;
    if (character->tianjiMp == notComputed) character->tianjiMp = stats._magicMax;
  }
}

// Gives the three enemies on the present floor their full hit points.
void PlayerInfoManager::SetEnemiesHp() {
  const CombatPoint* fight = FightOnThisFloor();
  size_t place = 0;
  for (float* hp : {&hpPos01, &hpPos02, &hpPos03}) {
    const bool isTaken = fight && place < fight->monsteridArray.size();
    const Monster* enemy = isTaken ? monster.Find(fight->monsteridArray[place]) : nullptr;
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
  hpPos01 = hpPos02 = hpPos03 = notComputed;
  for (const auto& [hero, character] : characterData)
    character->tianjiHp = character->tianjiMp = notComputed;
  SetHpTianji(/*containChar=*/true);
}

// Moves the player to a floor of a tower. If it is above the top, only returns true.
bool PlayerInfoManager::ChangeChallengeCurrentFloor(int id, int floor) {
  const ChallengeData& row = challengeData[id];
  if (floor >= row.floorMax) return true;  // the floors are numbered from 0
  ChallengeServerData& tower = *challengeServerData.at(id);
  tower.currentFloor = floor;
  if (tower.historyFloor < floor) {
    tower.historyFloor = floor;
    // The tower's map has a record of its own, which also keeps the highest floor.
    if (const auto map = Find(mapSeverData, row.mapID)) map->floor = floor;
  }
  // Only this tower stores the hit points of its enemies. Those on the new floor are unhurt.
  if (row.type == ChallengeType::Tianjizhizheng) SetEnemiesHp();
  return false;
}

// Sets a boss's hit points. When an overlord (zhuzai) dies, the next one can be fought.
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

// Counts what the player has done for all his quests of this kind. For `param` see NewProgress.
void PlayerInfoManager::ChangeTaskParam(TaskManner manner, int param) {
  for (const auto& [id, quest] : taskItemDic)
    if (quest->task->manner == manner) quest->param1 = NewProgress(manner, quest->param1, param);
}
