#include "sandbox/treasures/treasures.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "config/monster.h"
#include "config/skill.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "rules/goods.h"
#include "rules/treasures.h"
#include "sandbox/combat/abilities.h"
#include "sandbox/partners/partners.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr size_t properties = 9;

int32_t Between(Dice& dice, int32_t least, int32_t most) {
  return dice.Draw(least, std::max(least, most) + 1);
}

int32_t StarsOf(const MagicWeaponInfo& treasure) {
  return std::max(treasure.specialSkillLv - 1, 0);
}

// Draws random abilities for a treasure (fabao) until it has `count` different ones.
std::vector<int32_t> RollAbilities(GameServer& server, int32_t stars, size_t count,
                                   std::vector<int32_t> abilities = {},
                                   int32_t poolID = Treasure::skillPool) {
  // Each ability in the pool raises a skill by one level. The ability whose id is higher by 20
  // raises the same skill by two levels.
  constexpr int32_t byTwo = 20;
  const CsvManager& tables = server.tables;
  const ProPoolData& pool = tables.proPoolData[poolID];
  std::vector<int32_t> skills = pool.skillIDs, weights = pool.weight;
  while (abilities.size() < count && !skills.empty()) {
    const int32_t skill = server.dice.RandomFromWeight(skills, weights);
    const auto place = std::ranges::find(skills, skill);
    if (place == skills.end()) break;
    const int32_t ability = tables.passiveSkillData[skill].abilityID;
    const bool isKnown = std::ranges::count(abilities, ability) > 0 ||
                         std::ranges::count(abilities, ability + byTwo) > 0;
    const bool isGreat = stars > 0 && server.dice.CheckRate(std::min(15 + 10 * stars, 75), 100);
    if (!isKnown) abilities.push_back(isGreat ? ability + byTwo : ability);
    weights.erase(weights.begin() + (place - skills.begin()));
    skills.erase(place);
  }
  return abilities;
}

void RollSkills(GameServer& server, MagicWeaponInfo& treasure) {
  const int32_t stars = StarsOf(treasure);
  const int32_t level = server.dice.Draw(0, 1000), count = server.dice.Draw(0, 1000);
  treasure.magicSkillLocalLevel = level < 10 * stars              ? 4
                                  : level <= 10 * (1 + 3 * stars) ? 3
                                  : level <= 100 * (1 + stars)    ? 2
                                                                  : 1;
  treasure.abilityArray = RollAbilities(server, stars,
                                        count < 21     ? 6
                                        : count < 81   ? 5
                                        : count < 201  ? 4
                                        : count <= 400 ? 3
                                                       : 2);
}

// --- Requests of the player ---

using Numbers = const std::vector<int32_t>&;

// Draws until the result differs from the old one, because the player has paid.
template <class Draw>
void RollAnew(MagicWeaponInfo& treasure, Draw draw) {
  const int32_t level = treasure.magicSkillLocalLevel;
  const std::vector<int32_t> before = treasure.abilityArray;
  do draw();
  while (treasure.magicSkillLocalLevel == level &&
         std::ranges::is_permutation(treasure.abilityArray, before));
}

template <class Piece>
int32_t GrowthNeeded(const CsvManager& tables, const Piece& treasure) {
  return Treasure::GrowthNeeded(tables.magicWeaponUpgradeData[treasure.lv].upExp,
                                treasure.specialSkillLv);
}

void Gather(Visit& visit, MagicWeaponInfo& treasure, bool manyTimes) {
  const int32_t cap = Treasure::LastLevel(treasure.specialSkillLv);
  if (treasure.lv >= cap) throw Refusal{RET_MGAICWEAPON_JUQILVLIMIT};
  if (!CountOf(visit, Goods::dragonBlood)) throw Refusal{RET_ITEM_NOTENOUGH};
  const int32_t times =
      manyTimes ? std::min(Treasure::mostGatherings, CountOf(visit, Goods::dragonBlood)) : 1;
  int32_t used = 0;
  for (; used < times && treasure.lv < cap; ++used) {
    const int32_t needed = GrowthNeeded(visit.server.tables, treasure);
    treasure.exp += std::max(needed / 4, 1) + Between(visit.server.dice, 0, needed / 8);
    if (treasure.exp < needed) continue;
    treasure.exp -= needed;
    ++treasure.lv;
  }
  visit.Take(Goods::dragonBlood, used);
}

void Roll(Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask) {
  using Treasure::rollsUntilSure;
  GameServer& server = visit.server;
  switch (ask.params.at(0)) {
    case SkillRoll::CountAndType:
      TakeAll(visit, {{.id = Goods::primalStone, .count = 1}});
      RollAnew(treasure, [&] {
        RollSkills(server, treasure);
        if (treasure.guanmotimes >= rollsUntilSure)
          treasure.magicSkillLocalLevel =
              std::max(treasure.magicSkillLocalLevel, Treasure::sureLevel);
      });
      treasure.guanmotimes = treasure.guanmotimes >= rollsUntilSure ? 0 : treasure.guanmotimes + 1;
      return;
    case SkillRoll::TypeOnly:
      if (treasure.abilityArray.empty()) throw Refusal{RET_FAIL};
      TakeAll(visit, {{.id = Goods::arcaneStone, .count = 1}});
      RollAnew(treasure, [&, count = treasure.abilityArray.size()] {
        treasure.abilityArray = RollAbilities(server, StarsOf(treasure), count);
      });
      return;
    case SkillRoll::Infusion: {  // adds one of the skills that the stone teaches
      const Inventory& stone = visit.KindOf(ask.chuanChengEquipIndex);
      const size_t skills = treasure.abilityArray.size();
      if (stone.InventoryType != InventoryType::GuanZhuShi || skills >= Treasure::mostSkills)
        throw Refusal{RET_FAIL};
      const std::vector<int32_t> taught = RollAbilities(server, StarsOf(treasure), skills + 1,
                                                        treasure.abilityArray, stone.values.at(0));
      if (taught.size() == skills) throw Refusal{RET_FAIL};
      visit.Pay(VQPROPTYPE_DIAMOND, Treasure::infusionPrice);
      visit.TakeFrom(ask.chuanChengEquipIndex);
      treasure.abilityArray = taught;
      return;
    }
    default:
      throw Refusal{RET_FAIL};
  }
}

// Refines a treasure (fabao) with blood. If this fails, returns false and the blood is lost.
bool Refine(Visit& visit, MagicWeaponInfo& treasure, Numbers ask) {
  using namespace BloodRefining;
  Dice& dice = visit.server.dice;
  const int32_t kind = ask.at(0);
  const size_t place = size_t(std::max(treasure.xiangxingIndex, 1)) - 1;
  if (kind < Direction || kind > Percent) throw Refusal{RET_FAIL};
  if (kind == Percent && visit.player.props->JingjieLevel < Treasure::firstRealmOfPercent)
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if ((kind == Property || kind == Limit) && treasure.xiangxingIndex < 1)
    throw Refusal{RET_MGAICWEAPON_HAVENOTXIANGXING};
  int32_t& times = treasure.groupTimesArray.at(place);
  if (kind == Property && times >= treasure.singleProLimit)
    throw Refusal{RET_MGAICWEAPON_XUELIANLVLIMIT};
  const MagicWeapon& row = visit.server.tables.magicWeapon[treasure.configID];
  if (kind == Limit &&
      treasure.singleProLimit >=
          Treasure::MostRefinings(row.singleProRandLimitMax, treasure.lv, treasure.specialSkillLv))
    throw Refusal{RET_MGAICWEAPON_XUELIANLVLIMIT};
  if (kind == Percent && Treasure::AreAllAtMost(treasure.proRateArray))
    throw Refusal{RET_MGAICWEAPON_XUELIANLVLIMIT};
  TakeAll(visit, {{.id = Goods::treasureSoul, .count = 1},
                  {.id = Treasure::RefiningItem(kind), .count = 1}});
  switch (kind) {
    case Direction: {  // always a different one
      const int32_t others = treasure.xiangxingIndex < 1 ? properties : properties - 1;
      const int32_t drawn = Between(dice, 1, others);
      const bool isPast = treasure.xiangxingIndex >= 1 && drawn >= treasure.xiangxingIndex;
      treasure.xiangxingIndex = drawn + isPast;
      return true;
    }
    case Property:
      if (!dice.CheckRate(2500 + 10000 * times / std::max(treasure.singleProLimit, 1)))
        return false;
      ++times;
      return true;
    case Limit:
      if (!dice.CheckRate(4000)) return false;
      ++treasure.singleProLimit;
      return true;
    default:
      treasure.proRateArray.resize(properties);
      for (int32_t& rate : treasure.proRateArray)
        rate = std::min(rate + Between(dice, 1, 60), Treasure::mostPercent);
      return true;
  }
}

void PayAll(Visit& visit, std::span<const std::pair<int32_t, int32_t>> price) {
  std::vector<ItemInfo> items;
  for (const auto& [id, count] : price) items.push_back({.id = id, .count = count});
  TakeAll(visit, items);
}

void Ascend(Visit& visit, MagicWeaponInfo& treasure) {
  if (treasure.lv != Treasure::lastLevel || treasure.specialSkillLv) throw Refusal{RET_FAIL};
  PayAll(visit, Treasure::ascensionPrice);
  treasure.specialSkillLv = 1;
}

void BeReborn(Visit& visit, MagicWeaponInfo& treasure) {
  if (treasure.lv < Treasure::lastLevelAscended || !treasure.specialSkillLv)
    throw Refusal{RET_FAIL};
  PayAll(visit, Treasure::rebirthPrice);
  ++treasure.specialSkillLv;
  treasure.lv = Treasure::lastLevel;
  treasure.exp = 0;
}

void CopyHidden(Visit& visit, MagicWeaponInfo& part, int32_t mode) {
  const size_t from = mode == 1 ? 0 : 1;
  if (part.strengthLevel < Treasure::leastLevelToCopy || part.extraProIDs.size() < 2 ||
      !part.extraProIDs[from] || part.extraProIDs[0] == part.extraProIDs[1])
    throw Refusal{RET_FAIL};
  TakeAll(visit, {{.id = Goods::divineReforgingStone, .count = Treasure::stonesToCopy[from]}});
  part.extraProIDs[1 - from] = part.extraProIDs[from];
  part.extraProValues.resize(2);
  part.extraProValues[1 - from] = part.extraProValues[from];
}

// Gives the main treasure all better values of the second one, which is used up.
void Inherit(Visit& visit, MagicWeaponInfo& main, int64_t second) {
  const MagicWeaponInfo given =
      Find(visit.player.bags->MagicWeapons, &MagicWeaponInfo::index, second, RET_FAIL);
  if (given.index == main.index || given.isSuoding || given.startProArray.empty())
    throw Refusal{RET_OTHER3_ISSUODING};
  const auto passed = [](const MagicWeaponInfo& treasure) {
    return std::tie(treasure.groupTimesArray, treasure.proRateArray, treasure.singleProLimit,
                    treasure.specialSkillLv, treasure.lv, treasure.exp);
  };
  const MagicWeaponInfo before = main;
  const auto keepBetter = [](std::vector<int32_t>& own, const std::vector<int32_t>& given) {
    own.resize(std::max(own.size(), given.size()));
    for (size_t i = 0; i < given.size(); ++i) own[i] = std::max(own[i], given[i]);
  };
  keepBetter(main.groupTimesArray, given.groupTimesArray);
  keepBetter(main.proRateArray, given.proRateArray);
  main.singleProLimit = std::max(main.singleProLimit, given.singleProLimit);
  main.specialSkillLv = std::max(main.specialSkillLv, given.specialSkillLv);
  if (std::pair(given.lv, given.exp) > std::pair(main.lv, main.exp)) {
    main.lv = std::min(given.lv, Treasure::LastLevel(main.specialSkillLv));
    main.exp = given.exp;
  }
  if (passed(main) == passed(before)) throw Refusal{RET_FAIL};
  visit.Pay(VQPROPTYPE_DIAMOND, Treasure::inheritancePrice);
  visit.TakeFrom(second);
}

// Changes a treasure and tells the client. `charIndex` is its wearer, or 0 for the bag.
template <class Change>
void Work(Visit& visit, int32_t charIndex, int64_t index, Change change) {
  if (charIndex < 1) {
    MagicWeaponInfo treasure =
        Find(visit.player.bags->MagicWeapons, &MagicWeaponInfo::index, index, RET_FAIL);
    change(treasure);
    Find(visit.player.bags->MagicWeapons, &MagicWeaponInfo::index, index) = treasure;
    return visit.Push(
        TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .MagicWeapons = {treasure}});
  }
  CharTotalData& wearer = visit.Character(charIndex);
  EquipInCharData& worn = Find(wearer.equips, &EquipInCharData::index, index, RET_FAIL);
  MagicWeaponInfo treasure;
  CopySame(worn, treasure);
  change(treasure);
  EquipInCharData changed;
  CopySame(treasure, changed);
  changed.isDressed = true;
  changed.pos = worn.pos;
  worn = changed;
  visit.Push(TocUpdateCharInfo{
      .Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .charIndex = charIndex, .equips = {worn}});
  visit.PushStats(wearer);
}

template <class Fits>
MagicWeaponInfo* LastOf(Player& player, Fits fits) {
  auto& bag = player.bags->MagicWeapons;
  const auto found = std::find_if(bag.rbegin(), bag.rend(), fits);
  return found == bag.rend() ? nullptr : &*found;
}

}  // namespace

const EquipInCharData* TreasureOf(const CsvManager& tables, const CharTotalData& character) {
  const auto worn = std::ranges::find_if(character.equips, [&](const EquipInCharData& piece) {
    return tables.magicWeapon.Find(piece.configID) != nullptr;
  });
  return worn == character.equips.end() ? nullptr : &*worn;
}

void GrowTreasures(Visit& visit, int32_t growth, bool isSeen) {
  constexpr int32_t mostByFights = 35;
  const CsvManager& tables = visit.server.tables;
  if (growth < 1 || !TreasureOf(tables, visit.Character(1))) return;
  const std::vector<int32_t> party = LineUp(visit.player);
  for (CharTotalData& character : visit.player.chars) {
    const EquipInCharData* worn = TreasureOf(tables, character);
    if (!worn || !std::ranges::count(party, character.mainData->configID)) continue;
    EquipInCharData& treasure = Find(character.equips, &EquipInCharData::index, worn->index);
    const int32_t before = treasure.lv;
    treasure.exp += growth;
    for (int32_t needed;
         treasure.lv < mostByFights && treasure.exp >= (needed = GrowthNeeded(tables, treasure));
         ++treasure.lv)
      treasure.exp -= needed;
    const bool hasRisen = treasure.lv > before;
    if (hasRisen) visit.PushStats(character);
    if (isSeen && !hasRisen) continue;
    // Sends the treasure only after the reply about the fight. When the client gets that reply, it
    // adds the new experience to the treasure itself. If it already had this message, the
    // experience would count twice.
    visit.Later(
        [index = character.mainData->id](Visit& visit) {
          if (const EquipInCharData* now = TreasureOf(visit.server.tables, visit.Character(index)))
            visit.Push(TocUpdateCharInfo{
                .Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .charIndex = index, .equips = {*now}});
        },
        0);
  }
}

void Awaken(GameServer& server, MagicWeaponInfo& treasure) {
  if (server.tables.magicWeapon.Find(treasure.configID)) {
    RollSkills(server, treasure);
  } else {
    Unlock(server, treasure.configID, treasure.strengthLevel, treasure.extraProIDs,
           treasure.extraProValues);
  }
}

void Unlock(GameServer& server, int32_t kind, int32_t strengthLevel, std::vector<int32_t>& skills,
            std::vector<int32_t>& values) {
  const CsvManager& tables = server.tables;
  const MagicWeaponPart* part = tables.magicWeaponPart.Find(kind);
  if (!part) return;
  const int32_t pools[] = {part->proRandmmPoolID1, part->proRandmmPoolID2};
  for (size_t i = skills.size(); i < std::size(pools); ++i) {
    if (strengthLevel < Treasure::levelsPerHidden * int32_t(i + 1)) return;
    const ProPoolData& pool = tables.proPoolData[pools[i]];
    skills.push_back(server.dice.RandomFromWeight(pool.skillIDs, pool.weight));
    values.push_back(tables.passiveSkillData[skills.back()].value1);
  }
}

int32_t CountOf(const Visit& visit, int32_t id) {
  int32_t count = 0;
  const TocPackageAll& bags = *visit.player.bags;
  for (const auto* bag : {&bags.Items, &bags.BaoShis, &bags.skillBooks})
    for (const PackageItemInfo& stack : *bag)
      if (stack.configID == id) count += stack.count;
  return count;
}

void TakeAll(Visit& visit, const std::vector<ItemInfo>& items) {
  for (const ItemInfo& item : items)
    if (CountOf(visit, item.id) < item.count) throw Refusal{RET_ITEM_NOTENOUGH};
  for (const ItemInfo& item : items) visit.Take(item.id, item.count);
}

void AnswerTreasures(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    for (MagicWeaponInfo& treasure : player.bags->MagicWeapons)
      if (treasure.abilityArray.empty() && treasure.extraProIDs.empty()) Awaken(server, treasure);
    if (progress != Progress::End) return;
    const auto isTreasure = [](const MagicWeaponInfo& piece) {
      return piece.lv == 1 && !piece.startProArray.empty();
    };
    if (MagicWeaponInfo* grown = LastOf(player, isTreasure)) grown->lv = Treasure::lastLevel;
    if (MagicWeaponInfo* ascended = LastOf(player, isTreasure)) {
      ascended->lv = Treasure::lastLevelAscended;
      ascended->specialSkillLv = 1;
    }
    const auto isPart = [&server](const MagicWeaponInfo& piece) {
      return server.tables.magicWeaponPart.Find(piece.configID) != nullptr;
    };
    if (MagicWeaponInfo* part = LastOf(player, isPart)) {
      part->strengthLevel = 2 * Treasure::levelsPerHidden;
      Awaken(server, *part);
    }
    for (PackageItemInfo& stack : player.bags->Items)
      for (const int32_t id : {111, 112, 113, 114, 402, 440, 441, 545})
        if (stack.configID == id) stack.count = 3000;
  });

  server.AtVictory([](Visit& visit, const CombatPoint& point) {
    constexpr bool isSeen = true;
    GrowTreasures(visit, point.magicExp, isSeen);
  });
  server.AfterAnswers(LendArts);

  // Registers a handler for an operation on treasures. `fits` selects requests by their parameters,
  // because benches/gear.cpp handles other requests with the same `op`.
  const auto on = [&server](CmdMagicWeaponOpType op, auto fits, auto work) {
    server.On([=](const TosMagicWeaponOp& ask) { return ask.opType == op && fits(ask.params); },
              true,
              [=](Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
                reply.bDealSuccess = true;
                Work(visit, ask.charIndex, ask.index,
                     [&](MagicWeaponInfo& treasure) { work(visit, treasure, ask, reply); });
              });
  };
  const auto any = [](Numbers) { return true; };
  const auto only = [](int32_t first, int32_t second) {
    return [=](Numbers params) {
      return params.size() == 1 && (params[0] == first || params[0] == second);
    };
  };
  on(VQMAGICWEAPONOPTYPE_JUQI, any,
     [](Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
       Gather(visit, treasure, !ask.params.empty());
     });
  on(VQMAGICWEAPONOPTYPE_GUANMO, any,
     [](Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
       Roll(visit, treasure, ask);
     });
  on(VQMAGICWEAPONOPTYPE_XUELIAN, any,
     [](Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask,
        TocMagicWeaponOp& reply) { reply.bDealSuccess = Refine(visit, treasure, ask.params); });
  on(VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN, only(TreasureRise::Ascension, TreasureRise::Rebirth),
     [](Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
       ask.params[0] == TreasureRise::Ascension ? Ascend(visit, treasure)
                                                : BeReborn(visit, treasure);
     });
  on(VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, only(1, 2),
     [](Visit& visit, MagicWeaponInfo& part, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
       CopyHidden(visit, part, ask.params[0]);
     });

  // The player gives up one treasure (`index`), and another one takes over its better values
  // (chuancheng).
  const auto isOfTreasures = [](const TosMagicWeaponOp& ask) {
    return ask.opType == VQMAGICWEAPONOPTYPE_CHUANCHENG && ask.params.size() == 2 &&
           ask.params[1] == Inheritance::ofTreasures;
  };
  server.On(isOfTreasures, true,
            [](Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
              Work(visit, ask.params[0], ask.chuanChengEquipIndex,
                   [&](MagicWeaponInfo& main) { Inherit(visit, main, ask.index); });
              reply.params.push_back(1);
            });
}
