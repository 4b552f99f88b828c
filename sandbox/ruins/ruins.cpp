#include "protocol/ruins.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/ruinfloor.h"
#include "config/worldmap.h"
#include "player/CharacterData.h"
#include "protocol/describe.h"
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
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
  void Raise(const std::vector<int32_t>& events, DitionType condition) const;
  // Some events make a tile appear on the map. Throws a Refusal if the player has already finished
  // this tile, because he could get the tile's reward twice if it appeared again.
  void CheckSummoned(int32_t event) const;

 private:
  TileInfo& Keep(int32_t tile) const { return FindOrAdd(ruin.tiles, &TileInfo::id, tile); }
  bool IsThere(const TileData& tile) const {
    const auto known = std::ranges::find(ruin.tiles, tile.tileID, &TileInfo::id);
    const int32_t state = known == ruin.tiles.end() ? int32_t(Untouched) : known->state;
    return state == Untouched ? tile.initState != 1 : state == Appeared;
  }
  void Fight(const TileData& tile) const;
  void Pass(const TileData& way) const;
  void Find(const TileData& tile) const;

  Visit& visit;
  const CsvManager& tables;
  Ruin& ruin;
};

void Explorer::Step(int32_t dir) const {
  if (dir < 1 || dir > 4) throw Refusal{RET_FAIL};
  const Cell target = Cell{ruin.x, ruin.y} + stepWays[dir];
  if (!FloorOf(ruin.floor).IsPartOf(target)) throw Refusal{};
  if (const TileData* tile = TileAt(target)) switch (tile->type) {
      case XmTileType::Wall:
      case XmTileType::SpecialWal:
        throw Refusal{};
      case XmTileType::Door:
      case XmTileType::Border:
        Pass(*tile);
        throw Refusal{};  // Pass has already moved him
      case XmTileType::Monster:
        Fight(*tile);
        break;
      default:
        break;
    }
  Go(ruin.floor, target);
  TellPlace();
}

void Explorer::Pass(const TileData& way) const {
  if (way.type == XmTileType::Door)
    Go(way.param1, FloorOf(way.param1).start);
  else
    Go(way.param1 ? way.param1 : ruin.floor, {way.param2, way.param3});
  TellPlace();
  if (way.type == XmTileType::Border) Raise(way.eventIDs, DitionType::TransferMove);
  visit.Push(
      TocDoTileMapEvent{.doType = MeetingOf::Tile, .bSuccess = true, .tiledataID = way.tileID});
}

// Fights the monsters of a tile. A defeat costs the player all loot from this ruin.
void Explorer::Fight(const TileData& tile) const {
  TileInfo& kept = Keep(tile.tileID);
  const std::vector<FightHpInfo> before = std::exchange(kept.monsters, {});
  ::Fight plan = Arena::Of(visit.server, visit.player);
  plan.combatPoint = &tables.combatPoint[tile.param2];
  int64_t life = 0;
  const auto himself = [](const Units& side) -> BattleProperty* {
    for (size_t i = 0; i < side.Size(); ++i)
      if (side[i]->id == CharacterData::mainCharacter) return &side[i]->battleProperty;
    return nullptr;
  };
  TocFight fight = Arena::Run(
      plan,
      [&](CharacterManager& sides) {
        if (BattleProperty* own = himself(sides.playerCharacterDic))
          own->_hp = std::clamp(float(ruin.life->hp), 1.0f, own->_hpMax);
        const Units& monsters = sides.enemyCharacterDic;
        for (size_t i = 0; i < monsters.Size() && i < before.size(); ++i)
          monsters[i]->battleProperty._hp = std::max(float(before[i].hp), 1.0f);
      },
      [&](CharacterManager& sides) {
        if (const BattleProperty* own = himself(sides.playerCharacterDic))
          life = std::llround(own->_hp);
        const Units& monsters = sides.enemyCharacterDic;
        for (size_t i = 0; i < monsters.Size(); ++i) {
          const BattleProperty& left = monsters[i]->battleProperty;
          kept.monsters.push_back({.hp = std::max<int64_t>(std::llround(left._hp), 0),
                                   .mp = std::max<int64_t>(std::llround(left._magic), 0)});
        }
      });
  const bool isWon = fight.IsSuccess;
  if (isWon) {
    ruin.life->hp = std::max<int64_t>(life, 1);
    kept.state = Done;
  }
  TocFightTileMapMonster told{.tileDataID = tile.tileID, .fightInfo = std::move(fight)};
  if (isWon) told.fightReward = visit.server.Pay(visit, *plan.combatPoint);
  visit.Push(told);
  visit.Push(TocUpdateTileDataResultInfo{.tileDataID = tile.tileID, .info = kept});
  if (isWon) return Raise(tile.eventIDs, DitionType::MonsterDie);
  ruin.loot.clear();
  throw Refusal{};
}

void Explorer::Find(const TileData& tile) const {
  if (!tables.inventory.Find(tile.param1)) return;
  const ItemInfo found{.id = tile.param1, .count = 1};
  ruin.loot.push_back(found);
  visit.Push(TocUpdateTileDataResultInfo{.tileDataID = tile.tileID,
                                         .info = TileInfo{.id = tile.tileID, .state = Done},
                                         .treasure = TileTreasureResultInfo{.items = {found}}});
}

void Explorer::Explore(const TileData& tile) const {
  using enum XmTileType;
  DitionType condition = DitionType::None;
  switch (tile.type) {
    case Treasure:
      Find(tile);
      condition = tile.param4 == 1 ? DitionType::None : DitionType::TreasureEnable;
      break;
    case NoMoveTreasure:
    case ResourceType:
      Find(tile);
      break;
    case JiGuan:
      condition = DitionType::JiGuanOpen;
      break;
    case Trap:
      ruin.life->hp = std::max<int64_t>(1, ruin.life->hp * 4 / 5);
      TellPlace();
      break;
    default:
      return Raise(tile.eventIDs, condition);  // the tile stays as it was
  }
  Keep(tile.tileID).state = Done;
  Raise(tile.eventIDs, condition);
}

void Explorer::CheckSummoned(int32_t event) const {
  const EventData* row = tables.eventdata.Find(event);
  if (row && row->effectType == EffectType::SummonTile && Keep(row->effectParam1).state == Done)
    throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
}

void Explorer::Raise(const std::vector<int32_t>& events, DitionType condition) const {
  for (const int32_t id : events) {
    const EventData* event = id > 0 ? tables.eventdata.Find(id) : nullptr;
    if (!event || event->ditionType != condition) continue;
    if (event->effectType == EffectType::SummonTile) Keep(event->effectParam1).state = Appeared;
    if (event->effectType == EffectType::DeleTile) Keep(event->effectParam1).state = Done;
    const auto& place = event->intParam1;
    if (event->effectType == EffectType::PositionMove)
      Go(event->effectParam1,
         place.size() < 2 ? FloorOf(event->effectParam1).start : Cell{place[0], place[1]});
    if (event->effectType == EffectType::RandomMap) {
      const std::vector<int32_t>& floors = tables.yijidata[ruin.id].mapIDs;
      const int32_t floor = floors.at(size_t(visit.server.dice.Draw(0, int32_t(floors.size()))));
      Go(floor, FloorOf(floor).start);
    }
    TellPlace();
  }
}

void Enter(Visit& visit, int32_t id) {
  const CsvManager& tables = visit.server.tables;
  const YiJiData* row = tables.yijidata.Find(id);
  if (!row || visit.player.Of<Ruin>().id) throw Refusal{RET_FAIL};
  for (const auto [place, castle] : tables.castleData)
    if (castle->type == WorldMapType::SoloRelic && castle->param1 == id) {
      CheckPlace(visit, *castle);
      for (auto [item, count] : Counted(castle->ids, castle->nums)) visit.Take(item, count);
    }
  LeaveRoom(visit);  // otherwise his team could set out without him and use his attempt
  CharTotalData& hero = visit.Character(1);
  const BattleProperty stats = StatsOf(tables, visit.player, hero);
  hero.mainData->tianjiHp = int32_t(stats._hpMax);
  hero.mainData->tianjiMp = int32_t(stats._magicMax);
  visit.PushCharacter(hero);
  const Cell start = FloorOf(row->startMapID).start;
  visit.player.Of<Ruin>() = {
      .id = id,
      .floor = row->startMapID,
      .x = start.x,
      .y = start.y,
      .life = FightHpInfo{.hp = int64_t(stats._hpMax), .mp = int64_t(stats._magicMax)}};
}

// Each medicine restores `percent` of the hit points. Takes no more medicines than are needed.
void Heal(Visit& visit, const TosUsePackageItem& ask, int32_t percent) {
  const Explorer explorer(visit);
  int64_t& life = visit.player.Of<Ruin>().life->hp;
  const int64_t whole = visit.Character(1).mainData->tianjiHp;
  const int64_t each = std::max<int64_t>(whole * percent / 100, 1);
  const int64_t needed = (whole - life + each - 1) / each;
  const int64_t count = std::min<int64_t>(ask.count, needed);
  constexpr int isWhole = 1640;
  if (count < 1) throw Refusal{isWhole};
  visit.TakeFrom(ask.index, int32_t(count));
  life = std::min(life + count * each, whole);
  explorer.TellPlace();
}

}  // namespace

void AnswerRuins(GameServer& server) {
  constexpr int32_t bagSize = Paired::yijipackAgeNumMax, places = 20;
  server.AtStart([](Player& player, Progress) { player.SetPair(bagSize, places); });
  // A player who left the game inside a ruin continues there.
  server.AtLogin([](Visit& visit) {
    const Ruin& ruin = visit.player.Of<Ruin>();
    if (!ruin.id) return;
    Explorer(visit).TellPlace();
    visit.Push(TocEnterYiJi{.yijiId = ruin.id, .bSuccess = true, .items = ruin.loot});
  });
  server.On([](Visit& visit, const TosEnterYiJi& ask, TocEnterYiJi&) {
    Enter(visit, ask.yijiId);
    Explorer(visit).TellPlace();
  });
  server.On([](Visit& visit, const TosTileMapPlayerMove& ask, TocTileMapPlayerMove&) {
    Explorer(visit).Step(ask.dir);
  });
  server.On([](Visit& visit, const TosUpdateTileInfos& ask, TocUpdateTileInfos& reply) {
    for (const TileInfo& tile : visit.player.Of<Ruin>().tiles) {
      const TileData* row = visit.server.tables.tiledata.Find(tile.id);
      if (row && row->tileMapid == ask.mapID) reply.infos.push_back(tile);
    }
  });
  server.On(&TosDoTileMapEvent::doType, MeetingOf::Tile,
            [](Visit& visit, const TosDoTileMapEvent& ask, TocDoTileMapEvent&) {
              const Explorer explorer(visit);
              const Ruin& ruin = visit.player.Of<Ruin>();
              const TileData* tile = explorer.TileAt({ruin.x, ruin.y});
              if (!tile || tile->tileID != ask.tiledataID)
                throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
              explorer.Explore(*tile);
            });
  server.On(
      &TosDoTileMapEvent::doType, MeetingOf::Person,
      [&server](Visit& visit, const TosDoTileMapEvent& ask, TocDoTileMapEvent&) {
        const Explorer explorer(visit);
        const Ruin& ruin = visit.player.Of<Ruin>();
        const TileData* tile = explorer.TileAt({ruin.x, ruin.y});
        const npcDialogueData* words = server.tables.npcDialogueData.Find(ask.chosenID);
        if (!tile || !words || words->param.empty() || !std::ranges::count(tile->npcIDs, ask.npcID))
          throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
        explorer.CheckSummoned(words->param[0]);
        explorer.Raise({words->param[0]}, DitionType::NoHave);
      });
  constexpr std::pair<int32_t, int32_t> medicines[] = {{1001, 10}, {1005, 20}, {1002, 30}};
  for (const auto& [id, percent] : medicines)
    server.On(&TosUsePackageItem::configID, id,
              [percent = percent](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
                Heal(visit, ask, percent);
              });
  server.On(&TosYiJiOp::optype, VisitOp::Leave,
            [](Visit& visit, const TosYiJiOp&, TocYiJiOp& reply) {
              Ruin& ruin = visit.player.Of<Ruin>();
              if (!ruin.id) throw Refusal{RET_FAIL};
              reply.items = ruin.loot;
              visit.Give(ruin.loot, true);
              ruin = {};
            });
}
