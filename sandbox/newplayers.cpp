#include "sandbox/newplayers.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/elixir.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "protocol/gearwork.h"
#include "protocol/partner.h"
#include "rules/lineup.h"
#include "sandbox/Player.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/newpieces.h"

using namespace GameServerMessage;

namespace {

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

// The specialFlag of equipment that can't be worn before its seal is opened.
constexpr int32_t sealed = 1;

// Returns whether a character of this level can wear the item. Nobody can wear sealed equipment.
bool MayWear(const Player& player, const Inventory& item, int32_t level) {
  return item.lv <= level && item.jingJieLv <= player.props->JingjieLevel &&
         item.specialFlag != sealed;
}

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

// Returns whether this is medicine or another simple item that every new player gets.
bool IsSupply(const Inventory& item) {
  return item.InventoryType == InventoryType::Drag ||
         (item.InventoryType == InventoryType::Card &&
          (item.infoTypes.at(0) == InfoType::QiFuGuoShi ||
           item.infoTypes.at(0) == InfoType::RandomNumTreature));
}

// Returns whether a herb is a hundred years old or more. No recipe needs such herbs.
bool IsOldHerb(const CsvManager& tables, const Inventory& item) {
  const YaoCaiData* herb = tables.yaocaidata.Find(item.values.empty() ? 0 : item.values[0]);
  return herb && herb->chanchuID == item.id && herb->year >= 100;
}

// Gives the player a few pieces for each slot, to compare with what he wears.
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
          bags.Equips.push_back(MakeEquip(tables, player, *item));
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
        break;  // ancient treasures have a collection of their own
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

const MapData& MapOf(const CsvManager& tables, int32_t level) {
  const MapData* last = nullptr;
  for (const auto [id, map] : tables.mapData)
    if (map->type == MapType::Tavrin && (!last || map->level <= level)) last = map;
  if (!last) throw std::runtime_error("the tables have no map to fight on");
  return *last;
}

}  // namespace

CharTotalData NewCharacter(const CsvManager& tables, Player& player, int32_t hero, int32_t level) {
  const int32_t place = int32_t(player.chars.size()) + 1;
  const bool isMainChar = place == 1;
  CharTotalData made;
  made.mainData = CharMainData{.id = place,
                               .configID = hero,
                               .pos = place <= mostFighters ? place : 0,
                               .lv = level,
                               .skillPoint = level,
                               .daotaiLv = 1,
                               .daotaiGuijieLv = 1};
  // At level 1, characters have only a weapon. At higher levels, partners also have clothes, and
  // the main character has even more equipment.
  for (int32_t place = 0; place <= int32_t(level > 1 ? EquipType::Helm : EquipType::Weapon);
       ++place) {
    const EquipType type{place};
    const bool hasPlace = isMainChar || type == EquipType::Weapon || type == EquipType::Cloth;
    const Inventory* best = hasPlace ? BestGear(tables, player, type, isMainChar, level) : nullptr;
    if (!best) continue;
    EquipInCharData& worn = made.equips.emplace_back();
    CopySame(MakeEquip(tables, player, *best), worn);
    worn.isDressed = true;
    worn.bindFlag = Binding::Bound;
    worn.pos = CmdEquipPosType(place);
  }

  int32_t slot = 0;
  for (int32_t id : tables.characterLocalInfo[hero].skillPostypeIdArray)
    if (const SkillPosTypeData* kind = tables.skillPosTypeData.Find(id))
      made.skills.push_back({.pos = slot++, .skillID = kind->skillID});
  return made;
}

void Bring(Player& player, int32_t id, int32_t count) {
  auto& bag = player.bags->Items;
  const auto stack = std::ranges::find(bag, id, &PackageItemInfo::configID);
  if (stack == bag.end())
    bag.push_back(
        {.index = ++player.lastItem, .configID = id, .count = count, .bindFlag = Binding::Unbound});
  else
    stack->count = std::max(stack->count, count);
}

Player NewPlayer(const CsvManager& tables, const TosSetChar& wish, Progress progress, int now) {
  const Start& start = starts[int(progress)];
  const int32_t jingjie = RealmUpTo(tables, start.jingjie);
  const MapData& map = MapOf(tables, start.level);
  // `beaten` is the map after the player's present one. A beginner can't enter it yet, so it is
  // nullptr for him.
  const MapData* beaten =
      progress == Progress::Beginner ? nullptr : tables.mapData.Find(map.mapID + 1);

  Player player;
  player.progress = int32_t(progress);
  // Item numbers begin with the player's id, so that no two players share one.
  player.lastItem = int64_t{wish.userID} << 32;
  player.role = RoleInfo{
      .ActorID = wish.userID, .UserID = wish.userID, .Age = 16, .HardIndex = 1, .CreateTime = now};
  player.props = ActorProps{.ActorName = wish.Name,
                            .ActorLevel = start.level,
                            .Coin = start.coin,
                            .Diamond = start.diamond,
                            .MapID = map.mapID,
                            .InventoryNumMax = 90,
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
