#include "features/ruins/TileMapInfoPanel.h"

#include <ranges>

#include "battle/sides.h"
#include "config/monster.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/combat/combatlog.h"
#include "features/combat/rewardtexts.h"
#include "features/ruins/MyTileMapManager.h"
#include "features/ruins/panels.h"
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/fight.h"
#include "protocol/kinds.h"
#include "protocol/ruins.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The values of TileData::initState.
enum InitState { Visible, AppearsLater, Invisible };

MyTileMapManager& Map() {
  return *MyTileMapManager::_instance;
}

// Adds up the full strength of a fight's first `count` monsters. The first one gives the name.
TileMonster FullStrength(const CombatPoint& fight, size_t count) {
  TileMonster all;
  for (const int id : fight.monsteridArray | std::views::take(count)) {
    const Monster* monster = Tables().monster.Find(id);
    if (!monster) break;
    if (all.monsterName.empty()) all.monsterName = monster->name;
    ::CharData fighter;
    fighter.MonsterInit(*monster);
    all.sumHp += std::llrint(fighter.hpMax);
    all.sumMp += std::llrint(fighter.magicMax);
    all.xianyuan += monster->xps;
  }
  all.hp = all.sumHp;
  all.mp = all.sumMp;
  return all;
}

// Returns what the player gets for a fight, as lines for the log.
std::vector<std::string> LinesOf(const TocFightReward& reward) {
  std::vector<std::string> lines{ToolManager::GetRewardSourceStr(reward)};
  std::ranges::move(WonItems(reward.itemRewards), std::back_inserter(lines));
  std::ranges::move(SoldItems(reward.sellItems, /*onlyWithSetting=*/true),
                    std::back_inserter(lines));
  return lines;
}

// Takes the player to a random floor. The server has already chosen it and sent his new position.
void GoToRandomFloor() {
  const auto& visit = Player().TilePlayerPosInfo;
  const YiJiData* ruin = Tables().yijidata.Find(visit.enterYiJiID);
  if (ruin && std::ranges::count(ruin->mapIDs, visit.YiJiMinMapId) > 0)
    Map().ChangeFloor(visit.YiJiMinMapId, Cell{visit.posx, visit.posy});
}

// Lets numbers float up on the side of the blow's target, except those that are 0.
void Fly(const ::RoundInfo& blow, std::initializer_list<std::pair<FlyTextType, float>> numbers) {
  for (const auto& [type, value] : numbers)
    if (value > 0) Map().PlayFlyText(blow.damagedChar.pos, type, fmt::format("{:.0f}", value));
}

// Shows whether a blow has hit its target, and the damage. If the target has lost hit points, this
// doesn't say what else the blow has cost him, except for poison.
void ShowDamageToTarget(const ::RoundInfo& blow) {
  using enum FlyTextType;
  const int target = blow.damagedChar.pos;
  const std::string damage = blow.dHPdamged > 0 ? fmt::format("{:.0f}", blow.dHPdamged) : "";
  if (blow.damageType == CombatReultType::NoramlAttack) Map().PlayFlyText(target, Damaged, damage);
  if (blow.damageType == CombatReultType::Critcal) Map().PlayFlyText(target, Critcal, damage);
  if (blow.damageType == CombatReultType::NoHit) Map().PlayFlyText(target, Shanbi, "未命中");
  if (blow.damageType == CombatReultType::Mianyi) Map().PlayFlyText(target, Shanbi, "免疫");
  Fly(blow, {{ZhongduHp, blow.dzhongduHp}, {ZhongduMp, blow.dzhongduMp}});
  const bool hasLostHp = blow.dHPdamged != 0;
  if (!hasLostHp) Fly(blow, {{MpDamged, blow.dMPdamged}, {XpDamged, blow.dXPdamged}});
}

// Shows what a blow does to the attacker himself: reflected damage, healing and poison.
void ShowEffectOnAttacker(const ::RoundInfo& blow) {
  using enum FlyTextType;
  Fly(blow, {{Fantan, blow.dFantanValue}});
  Fly(blow, {{RelifeHp, blow.sRelifeHpValue}, {RelifeMp, blow.sRelifeMPValue}});
  Fly(blow, {{ZhongduHp, blow.szhongduHp}, {ZhongduMp, blow.szhongduMp}});
}

}  // namespace

// --- Cells ---

// Returns whether an explored object stays on the map, such as an empty chest.
static bool Stays(const TileData& tile) {
  using enum XmTileType;
  return tile.type == JiGuan || tile.type == NoMoveTreasure || tile.type == Trap;
}

// Returns the fight against the monsters of a tile, or nullptr.
static const CombatPoint* FightOn(const TileData& tile) {
  return Tables().combatPoint.Find(tile.param2);
}

// Returns the object of a tile in this state, or nothing if it is gone or hasn't appeared yet.
static std::optional<TileInfoData> ObjectOf(const TileData& tile, int state) {
  using namespace TileState;
  if (state == Gone || (state == Done && !Stays(tile))) return {};
  if (state == Done) return TileInfoData{.data = &tile, .isDone = true};
  if (state == Appeared) return TileInfoData{.data = &tile};  // an event has brought it
  // The player has changed nothing here, so the object is as the table says. An invisible one isn't
  // drawn, but he finds it when he steps on its cell.
  if (tile.initState == AppearsLater) return {};
  return TileInfoData{.data = &tile, .isHidden = tile.initState == Invisible};
}

// Opens a floor. If the player has been there before, it is still as he left it. If not, lists the
// objects on its cells. After a reconnect, the server has sent what he had already changed there.
void TileMapInfoPanel::Init(int floor) {
  current = floor;
  const auto [entry, isNew] = floors.try_emplace(floor);
  const auto rows = Tables().tileMapData.find(floor);
  if (!isNew || rows == Tables().tileMapData.end()) return;
  Cells& objects = entry->second.objects;
  const auto& changed = Player().dic_BackMapInfo;
  for (const auto [id, tile] : rows->second) {
    const auto change = Find(changed, id);
    if (const auto object = ObjectOf(*tile, change ? change->state : TileState::Untouched))
      objects[CellOf(*tile)] = *object;
  }
  // Monsters whom he has weakened still are weak. SetMonsterEffect ignores those on other floors.
  for (const auto& [id, tile] : changed)
    if (!tile->monsters.empty()) SetMonsterEffect(id, tile->monsters);
}

const TileInfoData* TileMapInfoPanel::At(Cell cell) const {
  const TileInfoData* seen = SeenAt(cell);
  return seen && !seen->isDone ? seen : nullptr;
}

const TileInfoData* TileMapInfoPanel::SeenAt(Cell cell) const {
  const auto floor = floors.find(current);
  if (floor == floors.end()) return nullptr;
  const auto found = floor->second.objects.find(cell);
  return found == floor->second.objects.end() ? nullptr : &found->second;
}

void TileMapInfoPanel::Finish(Cell cell) {
  const TileInfoData* object = At(cell);
  if (!object) return;
  if (!Stays(*object->data)) return void(RemoveTileInfo(cell));
  floors[current].objects[cell] = {.data = object->data, .isDone = true};
  Map().DrawEvent(cell);
}

// Removes the object on this cell from the map. Returns the ids of the events that it triggers.
std::vector<int32_t> TileMapInfoPanel::RemoveTileInfo(Cell cell) {
  const TileInfoData* object = At(cell);
  if (!object) return {};
  const std::vector<int32_t> events = object->data->eventIDs;
  floors[current].objects.erase(cell);
  Map().DrawEvent(cell);
  return events;
}

// --- Events ---

void TileMapInfoPanel::DealEventDataType(DitionType condition, const std::vector<int32_t>& events) {
  for (const int id : events) {
    const EventData* event = id > 0 ? Tables().eventdata.Find(id) : nullptr;
    if (event && event->ditionType == condition && !CarryOut(*event)) return;
  }
}

// Triggers the events that a conversation or another event leads to. They happen at once, even if
// they usually wait for a dead monster or an opened chest.
void TileMapInfoPanel::NpcEvent(const std::vector<int32_t>& events) {
  using enum DitionType;
  for (const int id : events) {
    const EventData* event = id > 0 ? Tables().eventdata.Find(id) : nullptr;
    if (!event) continue;
    const DitionType cause = event->ditionType;
    // These only happen when the player pulls a lever, crosses a border or explores a cell.
    const bool needsPlayer = cause == JiGuanOpen || cause == TransferMove || cause == None;
    if (!needsPlayer) CarryOut(*event);
  }
}

// Carries out an event. Returns false if the events after it must not be triggered.
bool TileMapInfoPanel::CarryOut(const EventData& event) {
  using enum EffectType;
  const EffectType effect = event.effectType;
  const bool removesChest = effect == OpenTreasure && event.effectParam2 == 1;
  if (removesChest) return RemoveChest();
  if (effect == PositionMove) return Teleport(event);
  if (effect == RandomMap) GoToRandomFloor();
  if (effect == SummonTile) AddThing(event);
  if (effect == DeleTile) RemoveThing(event);
  if (effect == EnterMap) OnClosaeBtnClick();  // the player leaves the ruin
  return true;
}

// Removes the chest that the player has opened on his cell. Returns false if there is none.
bool TileMapInfoPanel::RemoveChest() {
  const bool isThere = At(Map().Position());
  if (isThere) RemoveTileInfo(Map().Position());
  if (!isThere) MessageManger::Show("操作错误");
  return isThere;
}

// Takes the player to another floor: to the event's cell, or to the floor's start if it names none.
// By a rule of the game, a move to the start is the last event. Returns whether others can follow.
bool TileMapInfoPanel::Teleport(const EventData& event) {
  const int floor = event.effectParam1;
  if (floor == 0) {
    MessageManger::Show("当前地图不存在");
    return false;
  }
  const auto& cell = event.intParam1;
  const bool isToStart = cell.size() < 2;
  Map().ChangeFloor(floor, isToStart ? std::nullopt : std::optional(Cell{cell[0], cell[1]}));
  return !isToStart;
}

// Adds an object, such as a chest, to the map. If its first event has no condition, its events
// begin at once, unless it adds an object too: two objects could then add each other endlessly.
void TileMapInfoPanel::AddThing(const EventData& event) {
  const TileData* tile = Tables().tiledata.Find(event.effectParam1);
  if (!tile || tile->tileMapid != current) return;
  floors[current].objects[CellOf(*tile)] = {tile};
  Map().DrawEvent(CellOf(*tile));
  const EventData* first =
      tile->eventIDs.empty() ? nullptr : Tables().eventdata.Find(tile->eventIDs[0]);
  const bool addsAnother = first && first->effectType == EffectType::SummonTile;
  if (first && !addsAnother && first->ditionType == DitionType::NoHave) NpcEvent(tile->eventIDs);
}

// Removes an object from the map, and triggers its own events.
void TileMapInfoPanel::RemoveThing(const EventData& event) {
  const TileData* tile = Tables().tiledata.Find(event.effectParam1);
  if (tile) NpcEvent(RemoveTileInfo(CellOf(*tile)));
}

// --- Monsters and fights ---

// Saves what the monsters of a tile have left after a fight.
void TileMapInfoPanel::SetMonsterEffect(int id, const std::vector<FightHpInfo>& left) {
  const TileData* tile = Tables().tiledata.Find(id);
  const CombatPoint* fight = tile ? FightOn(*tile) : nullptr;
  // Init calls this for all that the server has sent, also for defeated ones or on other floors.
  if (!fight || tile->tileMapid != current || !At(CellOf(*tile))) return;
  const auto [entry, isNew] = floors[current].monsters.try_emplace(CellOf(*tile));
  TileMonster& group = entry->second;
  if (isNew) group = FullStrength(*fight, left.size());
  // The group keeps its name and its full strength. What it has left is added up anew.
  group.hp = group.mp = group.xianyuan = 0;
  group.each.clear();
  for (const FightHpInfo& monster : left) {
    group.each.emplace_back(monster.hp, monster.mp);
    group.hp += monster.hp;
    group.mp += monster.mp;
    group.xianyuan += monster.xp;
  }
}

// Returns the strength of the monsters on a cell, which earlier fights may have reduced.
std::optional<TileMonster> TileMapInfoPanel::GetMonsterInfo(Cell cell) const {
  const TileInfoData* object = At(cell);
  if (!object || object->isHidden) return {};
  const auto& monsters = floors.at(current).monsters;
  if (const auto known = monsters.find(cell); known != monsters.end()) return known->second;
  if (object->data->type != XmTileType::Monster) return {};
  const CombatPoint* fight = FightOn(*object->data);
  if (!fight) return {};
  return FullStrength(*fight, fight->monsteridArray.size());
}

// Begins the replay of a fight, whose result the server has already sent.
void TileMapInfoPanel::Show(const TocFightTileMapMonster& fought) {
  const TileData* row = Tables().tiledata.Find(fought.tileDataID);
  if (!row) return;
  const TocFight& fight = *fought.fightInfo;
  tileDataID = fought.tileDataID;
  gains.clear();
  if (const auto& reward = fought.fightReward) {
    GrowTreasures(*reward);  // a victory gives the player's treasures experience
    gains = LinesOf(*reward);
  }
  combatInfo = {};
  combatInfo.SerServerInfo(fight);
  index = 0;
  timer = 0;
  fightStart = true;
  Map().SetTileMapFightShowStart(*row);
  const CombatPoint* point = Tables().combatPoint.Find(fight.combatpointID);
  YijiComBatInfoTextPanel::Add("你遇见了" + (point ? point->name : row->name));
  YijiComBatInfoTextPanel::Instance().Show();
}

// Replays the fight, blow by blow.
void TileMapInfoPanel::OnFrame(float seconds) {
  if (!fightStart) return;
  // The player can't move before the end, so long fights are replayed faster.
  constexpr float usualPause = 0.7f, longestFight = 25;  // in seconds
  const size_t blows = combatInfo.infos.size();
  const float pause = std::min(usualPause, longestFight / float(blows + 1));
  timer += seconds;
  if (timer < pause) return;
  timer -= pause;
  if (index < blows) DmagedShow(combatInfo.infos[index++]);
  if (index >= blows) EndFight();
}

// Shows a blow, and adds it to the log. All its numbers float up in one place, beside the target.
void TileMapInfoPanel::DmagedShow(const ::RoundInfo& info) const {
  using enum FlyTextType;
  ShowDamageToTarget(info);
  ShowEffectOnAttacker(info);
  // If the attacker is his own target, ShowEffectOnAttacker has already shown this healing.
  const bool isOnHimself = info.attackChar.pos == info.damagedChar.pos;
  if (!isOnHimself) Fly(info, {{RelifeHp, info.dRelifeHpValue}, {RelifeMp, info.dRelifeMPValue}});
  YijiComBatInfoTextPanel::Add(GetOutPut(info));
}

// Adds the result of the fight to the log: the rewards, or the monsters that are still alive.
void TileMapInfoPanel::DealCombatFinishStr() const {
  if (combatInfo.IsSuccess) {
    YijiComBatInfoTextPanel::Add(TextManager::SetColor("战斗胜利", ColorMySelf::Battle_Orange));
    for (const std::string& line : gains) YijiComBatInfoTextPanel::Add(line);
    return;
  }
  YijiComBatInfoTextPanel::Add(TextManager::SetColor("战斗失败", ColorMySelf::Battle_Red));
  LogMonsters();
}

// Adds a line for each monster to the log, with its position in the fight and what it has left.
void TileMapInfoPanel::LogMonsters() const {
  // combatInfo has the monsters' health from before the fight, so this looks up the present one.
  const auto monsters = GetMonsterInfo(CellOf(Tables().tiledata[tileDataID]));
  for (size_t i = 0; i < combatInfo.targetIDs.size(); ++i) {
    const ::CharData& enemy = *combatInfo.targetIDs[i];
    auto [hp, mp] = std::pair<int64_t, int64_t>(enemy.hp, enemy.magic);
    if (monsters && i < monsters->each.size()) std::tie(hp, mp) = monsters->each[i];
    YijiComBatInfoTextPanel::AddSmall(
        fmt::format("{}({})，{}{}/{:.0f}，{}{}/{:.0f}", PlainText(enemy.name), firstOpponent + i,
                    TextManager::SetColor("气血：", ColorMySelf::Red), hp, enemy.hpMax,
                    TextManager::SetColor("真元：", ColorMySelf::Blue), mp, enemy.magicMax));
  }
}

// Ends the replay of a fight, and shows its result.
void TileMapInfoPanel::EndFight() {
  DealCombatFinishStr();
  fightStart = false;
  Map().FinishTileMapFight();
  const TileData& tile = Tables().tiledata[tileDataID];
  auto& loot = PlayerInfoForSocket::_instance->yijiwarItemList;
  if (combatInfo.IsSuccess) {
    DealEventDataType(DitionType::MonsterDie, RemoveTileInfo(CellOf(tile)));
  } else if (!loot.empty()) {
    // With a defeat, the player loses all that he has found in this ruin.
    loot.clear();
    MessageManger::Show("战利品尽失");
  }
  // The player stood still during the replay. Now he makes the moves that the server has allowed.
  Model().ClearCacheMoveMsgList();
  constexpr size_t widthOfPanel = 67;
  YijiComBatInfoTextPanel::Add(std::string(widthOfPanel, '-'));  // a line below the fight
  TileInfoPanel::Instance().UpdateShow();
}
