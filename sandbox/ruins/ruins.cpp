#include "protocol/ruins.h"

#include "config/csvmanager.h"
#include "config/ruinfloor.h"
#include "config/worldmap.h"
#include "player/CharacterData.h"
#include "protocol/describe.h"
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "sandbox/GameServer.h"
#include "sandbox/combat/arena.h"
#include "sandbox/map/castles.h"
#include "sandbox/pairs.h"
#include "sandbox/stats.h"
#include "sandbox/teams/teams.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using namespace TileState;

// The player's visit to a ruin, a maze of tiles. The id is 0 while he is outside.
struct Ruin : wire::Message {
  int32_t id{}, floor{}, x{}, y{};
  Maybe<FightHpInfo> life;
  std::vector<TileInfo> tiles;  // the tiles to which something has happened
  std::vector<ItemInfo> loot;
  static const wire::Schema schema;
};
MESSAGE(Ruin, OPT(1, id), OPT(2, floor), OPT(3, x), OPT(4, y), OPT(5, life), REP(6, tiles),
        REP(7, loot));

const TileMapDatas& FloorOf(int32_t id) {
  static std::map<int32_t, std::optional<TileMapDatas>> known;
  const auto [floor, isNew] = known.try_emplace(id);
  if (isNew) floor->second = TileMapDatas::ReadData(id);
  if (!floor->second) throw Refusal{RET_FAIL};
  return *floor->second;
}

class Explorer {
 public:
  explicit Explorer(Visit& visit)
      : visit(visit), tables(visit.server.tables), ruin(visit.player.Of<Ruin>()) {
    if (!ruin.id) throw Refusal{RET_FAIL};
  }

  void TellPlace() const {
    visit.Push(TocUpdateTileMapPlayersPos{.id = visit.player.role->ActorID,
                                          .mapID = ruin.floor,
                                          .x = ruin.x,
                                          .y = ruin.y,
                                          .hpInfo = ruin.life});
  }
  void Go(int32_t floor, Cell cell) const {
    ruin.floor = floor;
    ruin.x = cell.x;
    ruin.y = cell.y;
  }
  const TileData* TileHere() const { return TileAt({ruin.x, ruin.y}); }
  // Returns the tile in this cell, or nullptr. Some tiles appear or disappear during the visit.
  const TileData* TileAt(Cell cell) const {
    const auto floor = tables.tileMapData.find(ruin.floor);
    if (floor == tables.tileMapData.end()) return nullptr;
    for (const auto [id, tile] : floor->second)
      if (CellOf(*tile) == cell && IsThere(*tile)) return tile;
    return nullptr;
  }
  void Step(int32_t dir) const;
  void Explore(const TileData& tile) const;
  void Trigger(const std::vector<int32_t>& events, DitionType condition) const;
  // Refuses an event that makes a finished tile appear again, since it would give its reward twice.
  void RefuseSecondReward(int32_t event) const {
    const EventData* row = tables.eventdata.Find(event);
    const bool summons = row && row->effectType == EffectType::SummonTile;
    if (summons && RecordOf(row->effectParam1).state == Done)
      throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  }

 private:
  TileInfo& RecordOf(int32_t tile) const { return FindOrAdd(ruin.tiles, &TileInfo::id, tile); }
  bool IsThere(const TileData& tile) const {
    const auto known = std::ranges::find(ruin.tiles, tile.tileID, &TileInfo::id);
    const int32_t state = known == ruin.tiles.end() ? int32_t(Untouched) : known->state;
    const bool appearsLater = tile.initState == 1;
    return state == Untouched ? !appearsLater : state == Appeared;
  }
  void Fight(const TileData& tile) const;
  void Pass(const TileData& way) const;
  void TakeItem(const TileData& tile) const;
  void GoToRandomFloor() const {
    const std::vector<int32_t>& floors = tables.yijidata[ruin.id].mapIDs;
    const int32_t floor = floors.at(size_t(visit.server.dice.Draw(0, int32_t(floors.size()))));
    Go(floor, FloorOf(floor).start);
  }

  Visit& visit;
  const CsvManager& tables;
  Ruin& ruin;
};

// Moves the player to the next cell. If there are monsters, he must defeat them first.
void Explorer::Step(int32_t dir) const {
  using enum XmTileType;
  if (dir < 1 || dir >= std::ssize(stepWays)) throw Refusal{RET_FAIL};
  const Cell target = Cell{ruin.x, ruin.y} + stepWays[dir];
  if (!FloorOf(ruin.floor).IsPartOf(target)) throw Refusal{};
  const TileData* tile = TileAt(target);
  const XmTileType type = tile ? tile->type : Floor;
  if (type == Wall || type == SpecialWal) throw Refusal{};
  if (type == Door || type == Border) {
    Pass(*tile);
    throw Refusal{};  // because the client answers a success by moving him one more cell
  }
  if (type == Monster) Fight(*tile);
  Go(ruin.floor, target);
  TellPlace();
}

// Takes the player through a door to another floor, or across a border to another cell.
void Explorer::Pass(const TileData& way) const {
  const int32_t otherFloor = way.param1;  // 0 for a border within the same floor
  if (way.type == XmTileType::Door)
    Go(otherFloor, FloorOf(otherFloor).start);
  else
    Go(otherFloor ? otherFloor : ruin.floor, /*cell=*/{way.param2, way.param3});
  TellPlace();
  // Some borders take him further at once, for example to a random floor. Doors have no events.
  if (way.type == XmTileType::Border) Trigger(way.eventIDs, DitionType::TransferMove);
  visit.Push(
      TocDoTileMapEvent{.doType = MeetingOf::Tile, .bSuccess = true, .tiledataID = way.tileID});
}

BattleProperty* HeroAmong(const Units& fighters) {
  for (size_t i = 0; i < fighters.Size(); ++i)
    if (fighters[i]->id == CharacterData::mainCharacter) return &fighters[i]->battleProperty;
  return nullptr;
}

// Lets a fight begin with the hit points that the hero and the monsters had left before.
void SetHitPoints(CharacterManager& sides, int64_t ofHero, const std::vector<FightHpInfo>& left) {
  if (BattleProperty* hero = HeroAmong(sides.playerCharacterDic))
    hero->_hp = std::clamp(float(ofHero), 1.0f, hero->_hpMax);
  const Units& monsters = sides.enemyCharacterDic;
  for (size_t i = 0; i < monsters.Size() && i < left.size(); ++i)
    monsters[i]->battleProperty._hp = std::max(float(left[i].hp), 1.0f);
}

std::vector<FightHpInfo> HitPointsOf(const Units& monsters) {
  std::vector<FightHpInfo> left;
  for (size_t i = 0; i < monsters.Size(); ++i) {
    const BattleProperty& monster = monsters[i]->battleProperty;
    left.push_back({.hp = std::max<int64_t>(std::llround(monster._hp), 0),
                    .mp = std::max<int64_t>(std::llround(monster._magic), 0)});
  }
  return left;
}

// The player fights the monsters of this tile. Wounds last from one fight to the next, except those
// of a player who has lost. He loses all loot from this ruin instead.
void Explorer::Fight(const TileData& tile) const {
  TileInfo& record = RecordOf(tile.tileID);
  ::Fight plan = Arena::Of(visit.server, visit.player);
  plan.combatPoint = &tables.combatPoint[tile.param2];
  int64_t hitPoints = 0;
  const auto before = [&](CharacterManager& sides) {
    SetHitPoints(sides, ruin.life->hp, record.monsters);
  };
  const auto after = [&](CharacterManager& sides) {
    if (const BattleProperty* hero = HeroAmong(sides.playerCharacterDic))
      hitPoints = std::llround(hero->_hp);
    record.monsters = HitPointsOf(sides.enemyCharacterDic);
  };
  TocFight fight = Arena::Run(plan, before, after);
  const bool isWon = fight.IsSuccess;
  TocFightTileMapMonster report{.tileDataID = tile.tileID, .fightInfo = std::move(fight)};
  if (isWon) {
    ruin.life->hp = std::max<int64_t>(hitPoints, 1);
    record.state = Done;
    report.fightReward = visit.server.RewardVictory(visit, *plan.combatPoint);
  }
  visit.Push(report);
  visit.Push(TocUpdateTileDataResultInfo{.tileDataID = tile.tileID, .info = record});
  if (isWon) return Trigger(tile.eventIDs, DitionType::MonsterDie);
  ruin.loot.clear();
  throw Refusal{};  // tells the client that he hasn't moved to this tile
}

void Explorer::TakeItem(const TileData& tile) const {
  const int32_t item = tile.param1;
  if (!tables.inventory.Find(item)) return;
  const ItemInfo found{.id = item, .count = 1};
  ruin.loot.push_back(found);
  visit.Push(TocUpdateTileDataResultInfo{.tileDataID = tile.tileID,
                                         .info = TileInfo{.id = tile.tileID, .state = Done},
                                         .treasure = TileTreasureResultInfo{.items = {found}}});
}

// The player touches the tile where he stands, such as a chest, a lever or a trap.
void Explorer::Explore(const TileData& tile) const {
  using enum XmTileType;
  const XmTileType type = tile.type;
  const bool hasItem = type == Treasure || type == NoMoveTreasure || type == ResourceType;
  if (hasItem) TakeItem(tile);
  if (type == Trap) {  // it costs a fifth of his hit points
    ruin.life->hp = std::max<int64_t>(1, ruin.life->hp * 4 / 5);
    TellPlace();
  }
  const bool worksOnce = hasItem || type == Trap || type == JiGuan;
  if (worksOnce) RecordOf(tile.tileID).state = Done;
  // Some events wait for an open chest. A chest that disappears when he takes its item never opens.
  DitionType condition = DitionType::None;
  const bool chestDisappears = tile.param4 == 1;
  if (type == Treasure && !chestDisappears) condition = DitionType::TreasureEnable;
  if (type == JiGuan) condition = DitionType::JiGuanOpen;
  Trigger(tile.eventIDs, condition);
}

// Lets those of the events happen that wait for this condition.
void Explorer::Trigger(const std::vector<int32_t>& events, DitionType condition) const {
  for (const int32_t id : events) {
    const EventData* event = id > 0 ? tables.eventdata.Find(id) : nullptr;
    if (!event || event->ditionType != condition) continue;
    const EffectType effect = event->effectType;
    const int32_t target = event->effectParam1;           // a tile or a floor
    const std::vector<int32_t>& cell = event->intParam1;  // its column and row, or empty
    if (effect == EffectType::SummonTile) RecordOf(target).state = Appeared;
    if (effect == EffectType::DeleTile) RecordOf(target).state = Done;
    if (effect == EffectType::PositionMove)
      Go(target, cell.size() < 2 ? FloorOf(target).start : Cell{cell[0], cell[1]});
    if (effect == EffectType::RandomMap) GoToRandomFloor();
    TellPlace();
  }
}

// Takes what it costs to enter this ruin from the map, for each place that leads there.
void PayForRuin(Visit& visit, int32_t id) {
  for (const auto [castleID, place] : visit.server.tables.castleData)
    if (place->type == WorldMapType::SoloRelic && place->param1 == id) PayForEntry(visit, *place);
}

// Returns the hero's full strength. Also saves it: the client compares what he has left with it.
FightHpInfo SaveFullStrength(Visit& visit) {
  CharTotalData& hero = visit.MainCharacter();
  const BattleProperty stats = StatsOf(visit.server.tables, visit.player, hero);
  hero.mainData->tianjiHp = int32_t(stats._hpMax);
  hero.mainData->tianjiMp = int32_t(stats._magicMax);
  visit.PushCharacter(hero);
  return {.hp = int64_t(stats._hpMax), .mp = int64_t(stats._magicMax)};
}

// The player enters a ruin, which is a maze of tiles. He begins with all his hit points.
void Enter(Visit& visit, const TosEnterYiJi& ask, TocEnterYiJi&) {
  const YiJiData* row = visit.server.tables.yijidata.Find(ask.yijiId);
  if (!row || visit.player.Of<Ruin>().id != 0) throw Refusal{RET_FAIL};  // he is in one already
  PayForRuin(visit, ask.yijiId);
  // Otherwise, a team that he has joined could fight without him and use up one of his attempts.
  LeaveRoom(visit);
  const FightHpInfo life = SaveFullStrength(visit);
  const Cell start = FloorOf(row->startMapID).start;
  visit.player.Of<Ruin>() = {
      .id = ask.yijiId, .floor = row->startMapID, .x = start.x, .y = start.y, .life = life};
  Explorer(visit).TellPlace();
}

// A player who left the game inside a ruin continues there.
void Resume(Visit& visit) {
  const Ruin& ruin = visit.player.Of<Ruin>();
  if (!ruin.id) return;
  Explorer(visit).TellPlace();
  visit.Push(TocEnterYiJi{.yijiId = ruin.id, .bSuccess = true, .items = ruin.loot});
}

void Leave(Visit& visit, const TosYiJiOp&, TocYiJiOp& reply) {
  Ruin& ruin = visit.player.Of<Ruin>();
  if (!ruin.id) throw Refusal{RET_FAIL};
  reply.items = ruin.loot;
  visit.Give(ruin.loot, /*areBound=*/true);
  ruin = {};
}

void ListTiles(Visit& visit, const TosUpdateTileInfos& ask, TocUpdateTileInfos& reply) {
  for (const TileInfo& tile : visit.player.Of<Ruin>().tiles) {
    const TileData* row = visit.server.tables.tiledata.Find(tile.id);
    if (row && row->tileMapid == ask.mapID) reply.infos.push_back(tile);
  }
}

void ExploreTile(Visit& visit, const TosDoTileMapEvent& ask, TocDoTileMapEvent&) {
  const Explorer explorer(visit);
  const TileData* tile = explorer.TileHere();
  if (!tile || tile->tileID != ask.tiledataID) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  explorer.Explore(*tile);
}

// The player has talked to somebody in the ruin. What he has chosen to say causes an event.
void TalkToPerson(Visit& visit, const TosDoTileMapEvent& ask, TocDoTileMapEvent&) {
  const Explorer explorer(visit);
  const TileData* tile = explorer.TileHere();
  const bool isPersonHere = tile && std::ranges::count(tile->npcIDs, ask.npcID) > 0;
  const npcDialogueData* words = visit.server.tables.npcDialogueData.Find(ask.chosenID);
  if (!isPersonHere || !words || words->param.empty()) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  const int32_t event = words->param[0];
  explorer.RefuseSecondReward(event);
  explorer.Trigger({event}, DitionType::NoHave);  // such an event waits for nothing else
}

// Returns what part of the hit points this medicine restores, in percent, or 0 for other items.
int32_t HealingOf(int32_t item) {
  constexpr int32_t vigourPowder = 1005, largeBitterPill = 1002;
  if (item == largeBitterPill) return 30;
  if (item == vigourPowder) return 20;
  return item == Goods::bitterPill ? 10 : 0;
}

// Uses medicines, but no more than are needed.
void Heal(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  const Explorer explorer(visit);
  int64_t& hitPoints = visit.player.Of<Ruin>().life->hp;
  const int64_t whole = visit.MainCharacter().mainData->tianjiHp;
  const int64_t each = std::max<int64_t>(whole * HealingOf(ask.configID) / 100, 1);
  const int64_t needed = (whole - hitPoints + each - 1) / each;
  const int64_t count = std::min<int64_t>(ask.count, needed);
  constexpr int errorNotHurt = 1640;
  if (count < 1) throw Refusal{errorNotHurt};
  visit.TakeFrom(ask.index, int32_t(count));
  hitPoints = std::min(hitPoints + count * each, whole);
  explorer.TellPlace();  // also tells his hit points
}

}  // namespace

void AnswerRuins(GameServer& server) {
  constexpr int32_t placesForLoot = 20;
  server.AtStart(
      [](Player& player, Progress) { player.SetValue(Paired::yijipackAgeNumMax, placesForLoot); });
  server.AtLogin(Resume);
  server.On(Enter);
  server.On(&TosYiJiOp::optype, VisitOp::Leave, Leave);
  server.On(ListTiles);
  server.On([](Visit& visit, const TosTileMapPlayerMove& ask, TocTileMapPlayerMove&) {
    Explorer(visit).Step(ask.dir);
  });
  server.On(&TosDoTileMapEvent::doType, MeetingOf::Tile, ExploreTile);
  server.On(&TosDoTileMapEvent::doType, MeetingOf::Person, TalkToPerson);
  server.On([](const TosUsePackageItem& ask) { return HealingOf(ask.configID) > 0; }, Heal);
}
