#include "features/ruins/TileMapInfoPanel.h"

#include "config/monster.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/combat/combatlog.h"
#include "features/combat/rewardtexts.h"
#include "features/ruins/MyTileMapManager.h"
#include "features/ruins/panels.h"
#include "player/terms.h"
#include "protocol/fight.h"
#include "protocol/kinds.h"
#include "protocol/ruins.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

MyTileMapManager& Map() {
  return *MyTileMapManager::_instance;
}

std::string Whole(float value) {
  return value > 0 ? fmt::format("{:.0f}", value) : "";
}

// Adds up the full health and mana of the first `count` monsters of a fight.
TileMonster Whole(const CombatPoint& fight, size_t count) {
  TileMonster all;
  for (const int id : fight.monsteridArray) {
    const Monster* monster = count-- > 0 ? Tables().monster.Find(id) : nullptr;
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

}  // namespace

// --- Cells ---

// Returns whether an explored object stays on the map, such as an empty chest.
static bool Stays(const TileData& tile) {
  using enum XmTileType;
  return tile.type == JiGuan || tile.type == NoMoveTreasure || tile.type == Trap;
}

void TileMapInfoPanel::Init(int floor) {
  using namespace TileState;
  current = floor;
  const auto [known, isNew] = floors.try_emplace(floor);
  const auto rows = Tables().tileMapData.find(floor);
  if (!isNew || rows == Tables().tileMapData.end()) return;
  const auto& told = Player().dic_BackMapInfo;
  for (const auto [id, tile] : rows->second) {
    const auto state = told.find(id);
    const int of = state == told.end() ? int{Untouched} : state->second->state;
    if (of == Done && Stays(*tile)) {
      known->second.waiting[CellOf(*tile)] = {.data = tile, .isDone = true};
      continue;
    }
    if (of == Done || of == Gone || (of != Appeared && tile->initState == 1)) continue;
    known->second.waiting[CellOf(*tile)] = {tile, of != Appeared && tile->initState != 0};
  }
  for (const auto& [id, tile] : told)
    if (!tile->monsters.empty()) SetMonsterEffect(id, tile->monsters);
}

const TileInfoData* TileMapInfoPanel::At(Cell cell) const {
  const TileInfoData* seen = SeenAt(cell);
  return seen && !seen->isDone ? seen : nullptr;
}

const TileInfoData* TileMapInfoPanel::SeenAt(Cell cell) const {
  const auto floor = floors.find(current);
  if (floor == floors.end()) return nullptr;
  const auto waiting = floor->second.waiting.find(cell);
  return waiting == floor->second.waiting.end() ? nullptr : &waiting->second;
}

void TileMapInfoPanel::Finish(Cell cell) {
  const TileInfoData* waiting = At(cell);
  if (!waiting) return;
  if (!Stays(*waiting->data)) return void(RemoveTileInfo(cell));
  floors[current].waiting[cell] = {.data = waiting->data, .isDone = true};
  Map().DrawEvent(cell);
}

std::vector<int32_t> TileMapInfoPanel::RemoveTileInfo(Cell cell) {
  const TileInfoData* waiting = At(cell);
  if (!waiting) return {};
  const std::vector<int32_t> events = waiting->data->eventIDs;
  floors[current].waiting.erase(cell);
  Map().DrawEvent(cell);
  return events;
}

// --- Events ---

void TileMapInfoPanel::DealEventDataType(DitionType condition, const std::vector<int32_t>& events) {
  for (const int id : events) {
    const EventData* event = id > 0 ? Tables().eventdata.Find(id) : nullptr;
    if (event && event->ditionType == condition && !Carry(*event)) return;
  }
}

void TileMapInfoPanel::NpcEvent(const std::vector<int32_t>& events) {
  using enum DitionType;
  for (const int id : events) {
    const EventData* event = Tables().eventdata.Find(id);
    if (!event) continue;
    const DitionType condition = event->ditionType;
    if (condition == NoHave || condition == MonsterDie || condition == TreasureEnable ||
        condition == Npc)
      DealEventDataType(condition, {id});
  }
}

bool TileMapInfoPanel::Carry(const EventData& event) {
  using enum EffectType;
  const auto& visit = Player().TilePlayerPosInfo;
  switch (event.effectType) {
    case SummonTile:
      this->SummonTile(event);
      return true;
    case DeleTile:
      if (const TileData* tile = Tables().tiledata.Find(event.effectParam1))
        NpcEvent(RemoveTileInfo(CellOf(*tile)));
      return true;
    case PositionMove: {
      if (event.effectParam1 == 0) return MessageManger::Show("当前地图不存在"), false;
      const auto& place = event.intParam1;
      const bool hasPlace = place.size() >= 2;
      Map().ChangeFloor(event.effectParam1,
                        hasPlace ? std::optional(Cell{place[0], place[1]}) : std::nullopt);
      return hasPlace;
    }
    case RandomMap: {
      // This event takes the player to a random floor. The server has already chosen it and sent
      // the player's new position.
      const YiJiData* ruin = Tables().yijidata.Find(visit.enterYiJiID);
      if (ruin && std::ranges::count(ruin->mapIDs, visit.YiJiMinMapId) > 0)
        Map().ChangeFloor(visit.YiJiMinMapId, Cell{visit.posx, visit.posy});
      return true;
    }
    case OpenTreasure:
      if (event.effectParam2 != 1) return true;
      if (!At(Map().Position())) return MessageManger::Show("操作错误"), false;
      RemoveTileInfo(Map().Position());
      return true;
    case EnterMap:
      OnClosaeBtnClick();
      return true;
    default:
      return true;
  }
}

// Adds an object, such as a chest, to the map. If its first event has no condition, its events
// begin immediately, unless this first event adds an object too.
void TileMapInfoPanel::SummonTile(const EventData& event) {
  const TileData* tile = Tables().tiledata.Find(event.effectParam1);
  if (!tile || tile->tileMapid != current) return;
  floors[current].waiting[CellOf(*tile)] = {tile};
  Map().DrawEvent(CellOf(*tile));
  const EventData* first =
      tile->eventIDs.empty() ? nullptr : Tables().eventdata.Find(tile->eventIDs[0]);
  if (first && first->effectType != event.effectType && first->ditionType == DitionType::NoHave)
    NpcEvent(tile->eventIDs);
}

// --- Monsters ---

void TileMapInfoPanel::SetMonsterEffect(int id, const std::vector<FightHpInfo>& left) {
  const TileData* tile = Tables().tiledata.Find(id);
  const CombatPoint* fight = tile ? Tables().combatPoint.Find(tile->param2) : nullptr;
  if (!fight || tile->tileMapid != current || !At(CellOf(*tile))) return;
  auto& monsters = floors[current].monsters;
  const auto [known, isNew] = monsters.try_emplace(CellOf(*tile));
  if (isNew) known->second = Whole(*fight, left.size());
  known->second.hp = known->second.mp = known->second.xianyuan = 0;
  known->second.each.clear();
  for (const FightHpInfo& monster : left) {
    known->second.each.emplace_back(monster.hp, monster.mp);
    known->second.hp += monster.hp;
    known->second.mp += monster.mp;
    known->second.xianyuan += monster.xp;
  }
}

std::optional<TileMonster> TileMapInfoPanel::GetMonsterInfo(Cell cell) const {
  const TileInfoData* waiting = At(cell);
  if (!waiting || waiting->isHidden) return {};
  const auto& monsters = floors.at(current).monsters;
  if (const auto known = monsters.find(cell); known != monsters.end()) return known->second;
  const CombatPoint* fight = Tables().combatPoint.Find(waiting->data->param2);
  if (!fight || waiting->data->type != XmTileType::Monster) return {};
  return Whole(*fight, fight->monsteridArray.size());
}

// --- A fight ---

void TileMapInfoPanel::Show(const TocFightTileMapMonster& fought) {
  const TileData* row = Tables().tiledata.Find(fought.tileDataID);
  if (!row) return;
  const TocFight& fight = *fought.fightInfo;
  tileDataID = fought.tileDataID;
  gains.clear();
  if (fought.fightReward) {
    GrowTreasures(*fought.fightReward);
    gains = WonItems(fought.fightReward->itemRewards);
    std::ranges::move(SoldItems(fought.fightReward->sellItems, true), std::back_inserter(gains));
    gains.insert(gains.begin(), ToolManager::GetRewardSourceStr(*fought.fightReward));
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

void TileMapInfoPanel::OnFrame(float seconds) {
  // The player can't move before the end, so long fights are replayed faster.
  constexpr float usual = 0.7f, longest = 25;
  const float speed = std::min(usual, longest / float(combatInfo.infos.size() + 1));
  if (!fightStart || (timer += seconds) < speed) return;
  timer -= speed;
  if (index < combatInfo.infos.size()) DmagedShow(combatInfo.infos[index++]);
  if (index >= combatInfo.infos.size()) EndFight();
}

void TileMapInfoPanel::DmagedShow(const ::RoundInfo& info) const {
  using enum FlyTextType;
  const int pos = info.damagedChar.pos;
  const auto fly = [pos](FlyTextType type, const std::string& text) {
    Map().PlayFlyText(pos, type, text);
  };
  switch (info.damageType) {
    case CombatReultType::NoramlAttack:
      fly(Damaged, Whole(info.dHPdamged));
      break;
    case CombatReultType::Critcal:
      fly(Critcal, Whole(info.dHPdamged));
      break;
    case CombatReultType::NoHit:
      fly(Shanbi, "未命中");
      break;
    case CombatReultType::Mianyi:
      fly(Shanbi, "免疫");
      break;
    default:
      break;
  }
  fly(ZhongduHp, Whole(info.dzhongduHp));
  fly(ZhongduMp, Whole(info.dzhongduMp));
  if (info.dHPdamged == 0) {
    fly(MpDamged, Whole(info.dMPdamged));
    fly(XpDamged, Whole(info.dXPdamged));
  }
  fly(Fantan, Whole(info.dFantanValue));
  fly(RelifeHp, Whole(info.sRelifeHpValue));
  fly(RelifeMp, Whole(info.sRelifeMPValue));
  fly(ZhongduHp, Whole(info.szhongduHp));
  fly(ZhongduMp, Whole(info.szhongduMp));
  if (info.attackChar.pos != pos) {
    fly(RelifeHp, Whole(info.dRelifeHpValue));
    fly(RelifeMp, Whole(info.dRelifeMPValue));
  }
  YijiComBatInfoTextPanel::Add(GetOutPut(info));
}

void TileMapInfoPanel::DealCombatFinishStr() const {
  if (combatInfo.IsSuccess) {
    YijiComBatInfoTextPanel::Add(TextManager::SetColor("战斗胜利", ColorMySelf::Battle_Orange));
    for (const std::string& line : gains) YijiComBatInfoTextPanel::Add(line);
    return;
  }
  YijiComBatInfoTextPanel::Add(TextManager::SetColor("战斗失败", ColorMySelf::Battle_Red));
  // combatInfo contains the monsters' health from before the fight, so this looks up their present
  // health.
  const auto monsters = GetMonsterInfo(CellOf(Tables().tiledata[tileDataID]));
  for (size_t i = 0; i < combatInfo.targetIDs.size(); ++i) {
    const ::CharData& enemy = *combatInfo.targetIDs[i];
    const auto [hp, mp] = monsters && i < monsters->each.size()
                              ? monsters->each[i]
                              : std::pair<int64_t, int64_t>(enemy.hp, enemy.magic);
    YijiComBatInfoTextPanel::AddSmall(
        fmt::format("{}({})，{}{}/{:.0f}，{}{}/{:.0f}", PlainText(enemy.name), i + 4,
                    TextManager::SetColor("气血：", ColorMySelf::Red), hp, enemy.hpMax,
                    TextManager::SetColor("真元：", ColorMySelf::Blue), mp, enemy.magicMax));
  }
}

// Ends the replay of a fight. The player stands still during a replay, so moves that the server has
// allowed in the meantime are carried out now.
void TileMapInfoPanel::EndFight() {
  DealCombatFinishStr();
  fightStart = false;
  Map().FinishTileMapFight();
  const TileData& tile = Tables().tiledata[tileDataID];
  if (combatInfo.IsSuccess) {
    DealEventDataType(DitionType::MonsterDie, RemoveTileInfo(CellOf(tile)));
  } else if (!Player().yijiwarItemList.empty()) {
    PlayerInfoForSocket::_instance->yijiwarItemList.clear();
    MessageManger::Show("战利品尽失");
  }
  Model().ClearCacheMoveMsgList();
  YijiComBatInfoTextPanel::Add(std::string(67, '-'));
  TileInfoPanel::Instance().UpdateShow();
}
