#include "sandbox/Player.h"

#include <algorithm>
#include <cstring>

#include "battle/Dice.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/enhancement.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/monster.h"
#include "config/skill.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "protocol/describe.h"
#include "protocol/partner.h"
#include "sandbox/growth.h"

using namespace GameServerMessage;

MESSAGE(TopicState, REQ(1, name), REQ(2, bytes));
MESSAGE(Player, REQ(1, role), REQ(2, props), REP(3, chars), REQ(4, bags), REQ(5, lastItem),
        REP(9, pairs), OPT(14, lastSeen), REP(17, pills), OPT(18, today), OPT(19, progress),
        REP(20, begun), REP(21, saved));

std::string Player::SavedAs(const wire::Schema& schema) const {
  const auto topic = std::ranges::find(saved, schema.name, &TopicState::name);
  return topic == saved.end() ? "" : topic->bytes;
}

int32_t Player::Pair(int32_t type) const {
  const auto pair = std::ranges::find(pairs, type, &PropCoupleInfo::proType);
  return pair == pairs.end() ? 0 : pair->proNum;
}

const PropCoupleInfo& Player::SetPair(int32_t type, int32_t value) {
  PropCoupleInfo& pair = FindOrAdd(pairs, &PropCoupleInfo::proType, type);
  pair.proNum = value;
  return pair;
}

std::string Player::ToFile() {
  for (const auto& [schema, loaded] : states)
    FindOrAdd(saved, &TopicState::name, schema->name).bytes = loaded.write(loaded.state);
  return Encode(*this);
}

namespace {

// What tells the kinds of ready-made players apart.
struct Start {
  int32_t level, jingjie, partners;
  int64_t coin;
  int32_t diamond, vip, leijidengluDays;
};

constexpr Start lover{.level = 110,
                      .jingjie = 40,
                      .partners = 4,
                      .coin = 900'000'000,
                      .diamond = 20000,
                      .vip = 6,
                      .leijidengluDays = 200};
constexpr Start starts[] = {
    {.level = 1, .jingjie = 1, .coin = 1000, .vip = 1, .leijidengluDays = 1},
    {.level = 60,
     .jingjie = 31,
     .partners = 2,
     .coin = 5'000'000,
     .diamond = 3000,
     .vip = 2,
     .leijidengluDays = 40},
    {.level = 150,
     .jingjie = 100,
     .partners = 5,
     .coin = 90'000'000'000,
     .diamond = 100000,
     .vip = 10,
     .leijidengluDays = 400},
    {.level = 144,
     .jingjie = 72,
     .partners = 5,
     .coin = 9'000'000'000,
     .diamond = 50000,
     .vip = 8,
     .leijidengluDays = 300},
    {.level = 90,
     .jingjie = 45,
     .partners = 3,
     .coin = 50'000'000,
     .diamond = 5000,
     .vip = 4,
     .leijidengluDays = 100},
    lover,
    lover};

constexpr int32_t sealed = 1;  // nobody can wear it

// Some pieces ask for a realm as well.
bool MayWear(const Player& player, const Inventory& item, int32_t level) {
  return item.lv <= level && item.jingJieLv <= player.props->JingjieLevel &&
         item.specialFlag != sealed;
}

// The best piece for a place that a character of this level can wear.
const Inventory* BestGear(const CsvManager& tables, const Player& player, EquipType place,
                          bool isMainChar, int32_t level) {
  const Inventory* best = nullptr;
  const EquipJobType otherJob = isMainChar ? EquipJobType::HuoBan : EquipJobType::MainChar;
  for (const auto [id, item] : tables.inventory)
    if (item->InventoryType == InventoryType::Equip && item->EquipType == place &&
        item->job != otherJob && MayWear(player, *item, level) &&
        (!best || std::pair(item->lv, item->quality) > std::pair(best->lv, best->quality)))
      best = item;
  return best;
}

}  // namespace

CharTotalData NewCharacter(const CsvManager& tables, Player& player, int32_t hero, int32_t level) {
  const int32_t place = int32_t(player.chars.size()) + 1;
  const bool isMainChar = place == 1;
  CharTotalData made;
  made.mainData = CharMainData{.id = place,
                               .configID = hero,
                               .pos = place <= 3 ? place : 0,
                               .lv = level,
                               .skillPoint = level,
                               .daotaiLv = 1,
                               .daotaiGuijieLv = 1};
  // A beginner holds a sword and finds the rest. A partner has a place for two pieces alone.
  for (int32_t place = 0; place <= int32_t(level > 1 ? EquipType::Helm : EquipType::Weapon);
       ++place) {
    const EquipType type{place};
    const bool hasPlace = isMainChar || type == EquipType::Weapon || type == EquipType::Cloth;
    const Inventory* best = hasPlace ? BestGear(tables, player, type, isMainChar, level) : nullptr;
    if (!best) continue;
    EquipInCharData& worn = made.equips.emplace_back();
    CopySame(MakeEquip(tables, player, *best), worn);
    worn.isDressed = true;
    worn.bindFlag = 0;
    worn.pos = CmdEquipPosType(place);
  }

  int32_t slot = 0;
  for (int32_t id : tables.characterLocalInfo[hero].skillPostypeIdArray)
    if (const SkillPosTypeData* kind = tables.skillPosTypeData.Find(id))
      made.skills.push_back({.pos = slot++, .skillID = kind->skillID});
  return made;
}

namespace {

// What everybody sets out with: medicine, and boxes to open.
bool IsSupply(const Inventory& item) {
  return item.InventoryType == InventoryType::Drag ||
         (item.InventoryType == InventoryType::Card &&
          (item.infoTypes.at(0) == InfoType::QiFuGuoShi ||
           item.infoTypes.at(0) == InfoType::RandomNumTreature));
}

// Of a hundred years and more: for collectors, no furnace takes them.
bool IsOldHerb(const CsvManager& tables, const Inventory& item) {
  const YaoCaiData* herb = tables.yaocaidata.Find(item.values.empty() ? 0 : item.values[0]);
  return herb && herb->chanchuID == item.id && herb->year >= 100;
}

// Something to compare, and room for more: the best for each place that he may wear.
void AddSpareGear(const CsvManager& tables, Player& player, int32_t level) {
  constexpr size_t most = 5;
  std::map<EquipType, std::vector<const Inventory*>> places;
  for (const auto [id, item] : tables.inventory)
    if (item->InventoryType == InventoryType::Equip && MayWear(player, *item, level) &&
        (item->job != EquipJobType::HuoBan || item->specialFlag == 0))
      places[item->EquipType].push_back(item);
  for (auto& [place, pieces] : places) {
    std::ranges::stable_sort(pieces, std::greater(), [](const Inventory* item) {
      return std::pair(item->quality, item->lv);
    });
    pieces.resize(std::min(pieces.size(), most));
    for (const Inventory* item : pieces)
      player.bags->Equips.push_back(MakeEquip(tables, player, *item));
  }
}

void FillBags(const CsvManager& tables, Player& player, Progress progress) {
  TocPackageAll& bags = player.bags.Make();
  if (progress != Progress::Beginner) AddSpareGear(tables, player, starts[int(progress)].level);
  for (const auto [id, item] : tables.inventory) {
    if (IsSupply(*item)) {
      constexpr int32_t firstRealm = 1;
      if (progress == Progress::Beginner && item->jingJieLv > firstRealm) continue;
      const int32_t count = progress == Progress::Beginner ? 5 : 50;
      bags.Items.push_back({.index = ++player.lastItem, .configID = id, .count = count});
      continue;
    }
    switch (item->InventoryType) {
      case InventoryType::Equip:
        if (progress == Progress::Beginner && item->lv <= 1 && item->EquipType == EquipType::Cloth)
          bags.Equips.push_back(MakeEquip(tables, player, *item));  // something to put on at once
        break;
      case InventoryType::Jewel:
      case InventoryType::LingPo:
        if (progress != Progress::Beginner)
          bags.BaoShis.push_back({.index = ++player.lastItem, .configID = id, .count = 9});
        break;
      case InventoryType::Herbs:
      case InventoryType::SkillBook:
        if (progress != Progress::Beginner && !IsOldHerb(tables, *item))
          bags.skillBooks.push_back({.index = ++player.lastItem, .configID = id, .count = 20});
        break;
      case InventoryType::MagicWeapon:
      case InventoryType::MagicWeaponPart:
        if (progress != Progress::Beginner)
          bags.MagicWeapons.push_back(MakeTreasure(tables, player, id));
        break;
      case InventoryType::GuBao:
        break;  // kept with the collection
      case InventoryType::Haorenka:
        if (progress != Progress::Beginner && item->lv <= 1)
          bags.Items.push_back({.index = ++player.lastItem, .configID = id, .count = 99});
        break;
      default:
        if (progress != Progress::Beginner)
          bags.Items.push_back({.index = ++player.lastItem, .configID = id, .count = 99});
    }
  }
}

// The last one of the road that a player of this level has come to.
const MapData& MapOf(const CsvManager& tables, int32_t level) {
  const MapData* last = nullptr;
  for (const auto [id, map] : tables.mapData)
    if (map->type == MapType::Tavrin && (!last || map->level <= level)) last = map;
  if (!last) throw std::runtime_error("the tables have no map to fight on");
  return *last;
}

// Two numbers bound what is drawn; a single one is the most, with nothing as the least.
int32_t DrawWithin(Dice& dice, const std::vector<int32_t>& bounds) {
  if (bounds.empty()) return 0;
  const int32_t least = bounds.size() > 1 ? bounds[0] : 0;
  return dice.Draw(least, std::max(least, bounds.back()) + 1);
}

// No property comes twice.
void DrawExtras(const CsvManager& tables, Dice& dice, const Inventory& kind, EquipInfo& piece) {
  const ProPoolData* pool = tables.proPoolData.Find(kind.extraProRandmmPoolID);
  if (!pool) return;
  std::vector<int32_t> left = pool->skillIDs, weights = pool->weight;
  const int32_t count =
      kind.extraProNums.size() == 1 ? kind.extraProNums[0] : DrawWithin(dice, kind.extraProNums);
  for (int32_t i = 0; i < count && !left.empty(); ++i) {
    const int32_t drawn = dice.RandomFromWeight(left, weights);
    const auto place = std::ranges::find(left, drawn) - left.begin();
    left.erase(left.begin() + place);
    weights.erase(weights.begin() + place);
    const PassiveSkillData* property = tables.passiveSkillData.Find(drawn);
    if (!property) continue;
    piece.extraProIDs.push_back(drawn);
    piece.extraProValues.push_back(DrawWithin(dice, {property->value1, property->value2}));
  }
}

}  // namespace

void Bring(Player& player, int32_t id, int32_t count) {
  constexpr int32_t unbound = 1;
  auto& bag = player.bags->Items;
  const auto stack = std::ranges::find(bag, id, &PackageItemInfo::configID);
  if (stack == bag.end())
    bag.push_back(
        {.index = ++player.lastItem, .configID = id, .count = count, .bindFlag = unbound});
  else
    stack->count = std::max(stack->count, count);
}

EquipInfo MakeEquip(const CsvManager& tables, Player& player, const Inventory& kind) {
  EquipInfo piece{.index = ++player.lastItem, .configID = kind.id, .count = 1};
  Dice dice(uint32_t(piece.index ^ piece.index >> 32));
  DrawExtras(tables, dice, kind, piece);
  piece.strengthMax = DrawWithin(dice, kind.strengthNums);
  piece.holes = DrawWithin(dice, kind.holeNums);
  piece.holeIDs.resize(size_t(piece.holes));
  // Few can be traded: what is dressed by one key has to be bound.
  piece.bindFlag = kind.bTrade && dice.Draw(0, 4) == 0;  // 1: not bound
  piece.fengYinFlag = kind.specialFlag == 1;
  return piece;
}

MagicWeaponInfo MakeTreasure(const CsvManager& tables, Player& player, int32_t id) {
  MagicWeaponInfo piece{
      .index = ++player.lastItem, .configID = id, .count = 1, .lv = 1, .magicSkillLocalLevel = 1};
  const MagicWeapon* row = tables.magicWeapon.Find(id);
  if (!row) return piece;  // a part of one
  Dice dice(uint32_t(piece.index ^ piece.index >> 32));
  constexpr size_t properties = 9;
  piece.singleProLimit = DrawWithin(dice, {row->singleProRandLimitMin, row->singleProRandLimitMax});
  piece.content = piece.singleProLimit * row->contentRate / 10000;
  for (size_t i = 0; i < properties; ++i) {
    piece.startProArray.push_back(DrawWithin(dice, {row->startProTimesMin, row->startProTimesMax}));
    piece.groupTimesArray.push_back(
        DrawWithin(dice, {row->initGroupTimesRandmLimitMin, row->initGroupTimesRandmLimitMax}));
  }
  return piece;
}

void AddUp(std::vector<ItemInfo>& sums, const ItemInfo& item) {
  FindOrAdd(sums, &ItemInfo::id, item.id).count += item.count;
}

Player NewPlayer(const CsvManager& tables, const TosSetChar& wish, Progress progress, int now) {
  const Start& start = starts[int(progress)];
  const int32_t jingjie = RealmUpTo(tables, start.jingjie);
  const MapData& map = MapOf(tables, start.level);
  // Whoever has come far has beaten the lord of his map.
  const MapData* beaten =
      progress == Progress::Beginner ? nullptr : tables.mapData.Find(map.mapID + 1);

  Player player;
  player.progress = int32_t(progress);
  player.lastItem = int64_t{wish.userID} << 32;  // no two players' items share an index
  player.role = RoleInfo{
      .ActorID = wish.userID, .UserID = wish.userID, .Age = 16, .HardIndex = 1, .CreateTime = now};
  player.props = ActorProps{.ActorName = wish.Name,
                            .ActorLevel = start.level,
                            .Coin = start.coin,
                            .Diamond = start.diamond,
                            .MapID = map.mapID,
                            .InventoryNumMax = 60,
                            .VipLevel = start.vip,
                            .LeijidengluDays = start.leijidengluDays,
                            .JingjieLevel = jingjie,
                            .SexIndex = progress == Progress::Wife      ? 1
                                        : progress == Progress::Husband ? 0
                                                                        : wish.Head,
                            .BaoguiIndex = wish.BaoGui,
                            .ChushengIndex = wish.ChuSheng,
                            .XiayiLv = 1,
                            .IsAotoUpgrade = true,
                            .QishuIndex = 1,
                            .MaxMapID = beaten ? beaten->mapID : map.mapID,
                            .NianLing = 16,
                            .WorldLevel = 155,
                            .ActorCreateTime = now};

  for (const auto [hero, row] : tables.characterLocalInfo)
    if (int32_t(player.chars.size()) <= start.partners)
      player.chars.push_back(NewCharacter(tables, player, hero, start.level));
  FillBags(tables, player, progress);
  return player;
}
