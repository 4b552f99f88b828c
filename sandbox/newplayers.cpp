#include "sandbox/newplayers.h"

#include <algorithm>

#include "config/character.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/monster.h"
#include "config/skill.h"
#include "player/CharacterData.h"
#include "protocol/gearwork.h"
#include "rules/lineup.h"
#include "sandbox/Player.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/newpieces.h"

using namespace GameServerMessage;

namespace {

// What a new player has. `days` is on how many days he seems to have played.
struct Start {
  int32_t level, realm, partners, vip, days, stones;
  int64_t coins;
};
constexpr Start starts[] = {{1, 1, 0, 1, 1, 0, 1'000},                        // Progress::Beginner
                            {60, 31, 2, 2, 40, 3'000, 5'000'000},             // Middle
                            {150, 100, 5, 10, 400, 100'000, 90'000'000'000},  // End
                            {144, 72, 5, 8, 300, 50'000, 9'000'000'000},      // Thunder
                            {90, 45, 3, 4, 100, 5'000, 50'000'000},           // Pupil
                            {110, 40, 4, 6, 200, 20'000, 900'000'000},        // Wife
                            {110, 40, 4, 6, 200, 20'000, 900'000'000}};       // Husband

// Returns whether a character of this level can wear the item. Nobody can wear sealed equipment.
bool MayWear(const Player& player, const Inventory& item, int32_t level) {
  return item.lv <= level && item.jingJieLv <= player.props->JingjieLevel &&
         item.specialFlag != sealedGear;
}

// Returns the best equipment that the character can wear in this place, or nullptr.
const Inventory* BestGear(const CsvManager& tables, const Player& player, EquipType place,
                          bool isMainChar, int32_t level) {
  const Inventory* best = nullptr;
  const EquipJobType jobOfOthers = isMainChar ? EquipJobType::HuoBan : EquipJobType::MainChar;
  for (const auto [id, item] : tables.inventory) {
    const bool fits = item->InventoryType == InventoryType::Equip && item->EquipType == place &&
                      item->job != jobOfOthers && MayWear(player, *item, level);
    if (fits && (!best || std::pair(item->lv, item->quality) > std::pair(best->lv, best->quality)))
      best = item;
  }
  return best;
}

// Gives a new character the best equipment that he can wear. At level 1, he gets only a weapon.
void DressWell(const CsvManager& tables, Player& player, CharTotalData& character,
               bool isMainChar) {
  using enum EquipType;
  const int32_t level = character.mainData->lv;
  const std::vector<EquipType> ofBeginner{Weapon}, ofPartner{Weapon, Cloth};
  const std::vector<EquipType> all{Weapon, Ring, Bracelet, Necklace, Cloth, Trousers, Shoes, Helm};
  for (const EquipType place : level <= 1 ? ofBeginner : isMainChar ? all : ofPartner) {
    const Inventory* best = BestGear(tables, player, place, isMainChar, level);
    if (!best) continue;
    EquipInCharData& worn = character.equips.emplace_back();
    CopySame(MakeEquip(tables, player, *best), worn);
    worn.isDressed = true;
    worn.bindFlag = Binding::Bound;
    worn.pos = CmdEquipPosType(place);
  }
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
  constexpr size_t mostPerPlace = 5;
  std::map<EquipType, std::vector<const Inventory*>> places;
  for (const auto [id, item] : tables.inventory) {
    if (item->InventoryType != InventoryType::Equip || !MayWear(player, *item, level)) continue;
    // There are so many divine weapons for partners that they would leave no room for others.
    const bool isDivineForPartner = item->job == EquipJobType::HuoBan && item->specialFlag != 0;
    if (!isDivineForPartner) places[item->EquipType].push_back(item);
  }
  for (auto& [place, pieces] : places) {
    std::ranges::stable_sort(pieces, std::greater(), [](const Inventory* item) {
      return std::pair(item->quality, item->lv);
    });
    pieces.resize(std::min(pieces.size(), mostPerPlace));
    for (const Inventory* item : pieces)
      player.bags->Equips.push_back(MakeEquip(tables, player, *item));
  }
}

PackageItemInfo NewStack(Player& player, int32_t id, int32_t count) {
  return {.index = ++player.lastItem, .configID = id, .count = count};
}

// Gives a beginner some supplies and his first clothes.
void FillBagsOfBeginner(const CsvManager& tables, Player& player) {
  constexpr int32_t supplies = 5, firstRealm = 1, firstLevel = 1;
  TocPackageAll& bags = *player.bags;
  for (const auto [id, item] : tables.inventory) {
    const bool isCloth =
        item->InventoryType == InventoryType::Equip && item->EquipType == EquipType::Cloth;
    if (IsSupply(*item) && item->jingJieLv <= firstRealm)
      bags.Items.push_back(NewStack(player, id, supplies));
    else if (isCloth && item->lv <= firstLevel)
      bags.Equips.push_back(MakeEquip(tables, player, *item));
  }
}

// Gives an advanced player nearly everything that there is, so that he can try out all pages.
void FillBagsOfAdvanced(const CsvManager& tables, Player& player, int32_t level) {
  constexpr int32_t supplies = 50, gems = 9, books = 20, others = 99;
  TocPackageAll& bags = *player.bags;
  AddSpareGear(tables, player, level);
  for (const auto [id, item] : tables.inventory) {
    if (IsSupply(*item)) {
      bags.Items.push_back(NewStack(player, id, supplies));
      continue;
    }
    switch (item->InventoryType) {
      case InventoryType::Equip:  // AddSpareGear has added some
      case InventoryType::GuBao:  // ancient treasures have a collection of their own
        break;
      case InventoryType::Jewel:
      case InventoryType::LingPo:
        bags.BaoShis.push_back(NewStack(player, id, gems));
        break;
      case InventoryType::Herbs:
      case InventoryType::SkillBook:
        if (!IsOldHerb(tables, *item)) bags.skillBooks.push_back(NewStack(player, id, books));
        break;
      case InventoryType::MagicWeapon:
      case InventoryType::MagicWeaponPart:
        bags.MagicWeapons.push_back(MakeTreasure(tables, player, id));
        break;
      case InventoryType::Haorenka:
        // Cards can be merged, so the player gets only the lowest ones.
        if (item->lv <= 1) bags.Items.push_back(NewStack(player, id, others));
        break;
      default:
        bags.Items.push_back(NewStack(player, id, others));
    }
  }
}

// Returns the last map whose enemies suit a character of this level.
const MapData& MapFor(const CsvManager& tables, int32_t level) {
  const MapData* last = nullptr;
  for (const auto [id, map] : tables.mapData)
    if (map->type == MapType::Tavrin && (!last || map->level <= level)) last = map;
  if (!last) throw std::runtime_error("the tables have no map to fight on");
  return *last;
}

// Gives an advanced player a part of what the next level takes. An immortal also gets a part of the
// essence (xianyuan) for the next realm.
void AddProgress(const CsvManager& tables, Player& player) {
  CharMainData& hero = *player.chars.at(0).mainData;
  hero.exp = tables.upGradeData[hero.lv].upExp * 64 / 100;
  hero.xianyuan = tables.jingJieData[player.props->JingjieLevel].reqXianYuan * 42 / 100;
}

}  // namespace

// Creates a character in the best equipment. The caller adds him to the player's characters.
CharTotalData NewCharacter(const CsvManager& tables, Player& player, int32_t hero, int32_t level) {
  const int32_t place = int32_t(player.chars.size()) + 1;
  const bool isMainChar = place == 1;
  CharTotalData made;
  made.mainData = CharMainData{.id = place,
                               .configID = hero,
                               .pos = place <= mostFighters ? place : 0,  // 0: he doesn't fight
                               .lv = level,
                               .skillPoint = level,
                               .daotaiLv = 1,
                               .daotaiGuijieLv = 1};
  DressWell(tables, player, made, isMainChar);
  int32_t slot = 0;
  for (int32_t id : tables.characterLocalInfo[hero].skillPostypeIdArray)
    if (const SkillPosTypeData* kind = tables.skillPosTypeData.Find(id))
      made.skills.push_back({.pos = slot++, .skillID = kind->skillID});
  return made;
}

void EnsureAtLeast(Player& player, int32_t id, int32_t count) {
  auto& bag = player.bags->Items;
  const auto stack = std::ranges::find(bag, id, &PackageItemInfo::configID);
  if (stack == bag.end())
    bag.push_back(
        {.index = ++player.lastItem, .configID = id, .count = count, .bindFlag = Binding::Unbound});
  else
    stack->count = std::max(stack->count, count);
}

// Creates the player of a new account. `progress` says how far in the game he starts. It also says
// whether he is the wife or the husband of a married couple, as some test accounts are.
Player NewPlayer(const CsvManager& tables, const TosSetChar& wish, Progress progress, int now) {
  const Start& start = starts[int(progress)];
  const MapData& map = MapFor(tables, start.level);
  // Everybody but a beginner has already opened the way to the next map, if there is one.
  const bool hasNextMap = progress != Progress::Beginner && tables.mapData.Find(map.mapID + 1);
  constexpr int32_t man = 0, woman = 1, age = 16, roomInBags = 90;
  const int32_t sex = progress == Progress::Wife      ? woman
                      : progress == Progress::Husband ? man
                                                      : wish.Head;

  Player player;
  player.progress = int32_t(progress);
  // Item numbers begin with the player's id, so that no two players share one.
  player.lastItem = int64_t{wish.userID} << 32;
  player.role = RoleInfo{
      .ActorID = wish.userID, .UserID = wish.userID, .Age = age, .HardIndex = 1, .CreateTime = now};
  player.props = ActorProps{.ActorName = wish.Name,
                            .ActorLevel = start.level,
                            .Coin = start.coins,
                            .Diamond = start.stones,
                            .MapID = map.mapID,
                            .InventoryNumMax = roomInBags,
                            .VipLevel = start.vip,
                            .LeijidengluDays = start.days,
                            .JingjieLevel = RealmUpTo(tables, start.realm),
                            .SexIndex = sex,
                            .BaoguiIndex = wish.BaoGui,
                            .ChushengIndex = wish.ChuSheng,
                            .XiayiLv = 1,
                            .IsAotoUpgrade = true,
                            .QishuIndex = 1,  // the first master whom he asks for advice
                            .MaxMapID = hasNextMap ? map.mapID + 1 : map.mapID,
                            .NianLing = age,
                            .WorldLevel = 155,  // the client shows it, but it has no effect
                            .ActorCreateTime = now};

  for (const auto [hero, row] : tables.characterLocalInfo)
    if (std::ssize(player.chars) < 1 + start.partners)  // his own character comes first
      player.chars.push_back(NewCharacter(tables, player, hero, start.level));
  player.bags.Make();
  if (progress == Progress::Beginner) {
    FillBagsOfBeginner(tables, player);
  } else {
    FillBagsOfAdvanced(tables, player, start.level);
    AddProgress(tables, player);
  }
  return player;
}
