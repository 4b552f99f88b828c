#include "sandbox/treasures/treasures.h"

#include <algorithm>
#include <span>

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

int32_t Between(Dice& dice, int32_t least, int32_t most) {
  return dice.Draw(least, std::max(least, most) + 1);
}

int32_t StarsOf(const MagicWeaponInfo& treasure) {
  return std::max(treasure.specialSkillLv - 1, 0);
}

// Draws one of these ids, and removes it from both lists. Returns nothing if none is left.
std::optional<int32_t> DrawAndRemove(Dice& dice, std::vector<int32_t>& ids,
                                     std::vector<int32_t>& weights) {
  if (ids.empty()) return {};
  const int32_t drawn = dice.RandomFromWeight(ids, weights);
  const auto place = std::ranges::find(ids, drawn);
  if (place == ids.end()) return {};
  weights.erase(weights.begin() + (place - ids.begin()));
  ids.erase(place);
  return drawn;
}

// Draws random abilities for a treasure (fabao) until it has `count` different ones. Each raises a
// skill of its wearer by one level or, if the treasure has stars, perhaps by two.
std::vector<int32_t> DrawAbilities(const CsvManager& tables, Dice& dice, int32_t poolID,
                                   int32_t stars, size_t count, std::vector<int32_t> known = {}) {
  const int32_t percentByTwo = std::min(15 + 10 * stars, 75);  // 25 % with one star
  const ProPoolData& pool = tables.proPoolData[poolID];
  std::vector<int32_t> rows = pool.skillIDs, weights = pool.weight;  // rows of passiveSkillData
  while (known.size() < count) {
    const std::optional<int32_t> row = DrawAndRemove(dice, rows, weights);
    if (!row) break;
    // The ability that raises the same skill by two levels has an id that is higher by 20.
    const int32_t byOne = tables.passiveSkillData[*row].abilityID, byTwo = byOne + 20;
    const bool isKnown = std::ranges::count(known, byOne) || std::ranges::count(known, byTwo);
    const bool isByTwo = stars > 0 && dice.CheckRate(percentByTwo, 100);
    if (!isKnown) known.push_back(isByTwo ? byTwo : byOne);
  }
  return known;
}

// Draws the level of a treasure's skill, from 1 to 4. Stars make high levels more likely.
int32_t DrawSkillLevel(Dice& dice, int32_t stars) {
  const int32_t number = dice.Draw(0, 1000);
  if (number < 10 * stars) return 4;
  if (number <= 10 * (1 + 3 * stars)) return 3;
  return number <= 100 * (1 + stars) ? 2 : 1;
}

// Draws how many abilities a treasure gets. Most have two.
size_t DrawAbilityCount(Dice& dice) {
  const int32_t number = dice.Draw(0, 1000);
  if (number < 21) return 6;
  if (number < 81) return 5;
  if (number < 201) return 4;
  return number <= 400 ? 3 : 2;
}

void DrawSkillAndAbilities(const CsvManager& tables, Dice& dice, MagicWeaponInfo& treasure) {
  const int32_t stars = StarsOf(treasure);
  treasure.magicSkillLocalLevel = DrawSkillLevel(dice, stars);
  const size_t count = DrawAbilityCount(dice);
  treasure.abilityArray = DrawAbilities(tables, dice, Treasure::skillPool, stars, count);
}

// Draws until the result differs from the old one, because the player has paid. There is always
// another result, because there are more abilities than a treasure can have.
template <class Draw>
void DrawUntilChanged(MagicWeaponInfo& treasure, Draw draw) {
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

// Raises a treasure with dragon blood, once or, if `ask.params` isn't empty, several times.
void GatherEnergy(Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask,
                  TocMagicWeaponOp&) {
  const int32_t lastLevel = Treasure::LastLevel(treasure.specialSkillLv);
  if (treasure.lv >= lastLevel) throw Refusal{RET_MGAICWEAPON_JUQILVLIMIT};
  const int32_t owned = CountOf(visit, Goods::dragonBlood);
  if (!owned) throw Refusal{RET_ITEM_NOTENOUGH};
  const int32_t times = ask.params.empty() ? 1 : std::min(Treasure::mostGatherings, owned);
  int32_t used = 0;
  for (; used < times && treasure.lv < lastLevel; ++used) {
    const int32_t needed = GrowthNeeded(visit.server.tables, treasure);
    // Each dragon blood brings between 2/8 and 3/8 of what the next level needs.
    treasure.exp += std::max(needed / 4, 1) + Between(visit.server.dice, 0, needed / 8);
    if (treasure.exp < needed) continue;
    treasure.exp -= needed;
    ++treasure.lv;
  }
  visit.Take(Goods::dragonBlood, used);
}

// Draws a treasure's abilities, how many it has, and the level of its skill. After many draws, the
// level is certain to be high.
void RollCountAndType(Visit& visit, MagicWeaponInfo& treasure) {
  TakeAll(visit, {{.id = Goods::primalStone, .count = 1}});
  const bool isSure = treasure.guanmotimes >= Treasure::rollsUntilSure;
  DrawUntilChanged(treasure, [&] {
    DrawSkillAndAbilities(visit.server.tables, visit.server.dice, treasure);
    int32_t& level = treasure.magicSkillLocalLevel;
    if (isSure) level = std::max(level, Treasure::sureLevel);
  });
  treasure.guanmotimes = isSure ? 0 : treasure.guanmotimes + 1;
}

// Draws new abilities for a treasure, as many as it has.
void RollTypeOnly(Visit& visit, MagicWeaponInfo& treasure) {
  const size_t count = treasure.abilityArray.size();
  if (count == 0) throw Refusal{RET_FAIL};
  TakeAll(visit, {{.id = Goods::arcaneStone, .count = 1}});
  DrawUntilChanged(treasure, [&] {
    treasure.abilityArray = DrawAbilities(visit.server.tables, visit.server.dice,
                                          Treasure::skillPool, StarsOf(treasure), count);
  });
}

// Adds one of the abilities that a stone teaches. `index` is the stone's in the bag.
void Infuse(Visit& visit, MagicWeaponInfo& treasure, int64_t index) {
  const Inventory& stone = visit.KindOf(index);
  const std::vector<int32_t>& known = treasure.abilityArray;
  if (stone.InventoryType != InventoryType::GuanZhuShi || known.size() >= Treasure::mostSkills)
    throw Refusal{RET_FAIL};
  const int32_t pool = stone.values.at(0);
  // The result has no new ability if the treasure already knows all that the stone teaches.
  const std::vector<int32_t> knownAndNew = DrawAbilities(
      visit.server.tables, visit.server.dice, pool, StarsOf(treasure), known.size() + 1, known);
  if (knownAndNew.size() == known.size()) throw Refusal{RET_FAIL};
  visit.Pay(VQPROPTYPE_DIAMOND, Treasure::infusionPrice);
  visit.TakeFrom(index);
  treasure.abilityArray = knownAndNew;
}

void ChangeSkills(Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask,
                  TocMagicWeaponOp&) {
  switch (ask.params.at(0)) {
    case SkillRoll::CountAndType:
      return RollCountAndType(visit, treasure);
    case SkillRoll::TypeOnly:
      return RollTypeOnly(visit, treasure);
    case SkillRoll::Infusion:
      return Infuse(visit, treasure, ask.chuanChengEquipIndex);
    default:
      throw Refusal{RET_FAIL};
  }
}

// Treasures are refined with blood. This can fail, and the blood is lost then.
void PayForRefining(Visit& visit, int32_t kind) {
  TakeAll(visit, {{.id = Goods::treasureSoul, .count = 1},
                  {.id = Treasure::RefiningItem(kind), .count = 1}});
}

// Chooses at random which property can be refined, always another than before.
void DrawDirection(Visit& visit, MagicWeaponInfo& treasure) {
  PayForRefining(visit, BloodRefining::Direction);
  const int32_t old = treasure.xiangxingIndex;  // from 1, or 0 if none was chosen yet
  const int32_t all = int32_t(Treasure::propertyCount), others = old > 0 ? all - 1 : all;
  const int32_t drawn = Between(visit.server.dice, 1, others);
  // The draw leaves out the old property, so the numbers after it move up by one.
  const bool isAfterOld = old > 0 && drawn >= old;
  treasure.xiangxingIndex = isAfterOld ? drawn + 1 : drawn;
}

// Tries to refine the chosen property. The closer it is to its limit, the more often this succeeds.
bool RefineProperty(Visit& visit, MagicWeaponInfo& treasure) {
  if (treasure.xiangxingIndex < 1) throw Refusal{RET_MGAICWEAPON_HAVENOTXIANGXING};
  int32_t& times = treasure.groupTimesArray.at(size_t(treasure.xiangxingIndex) - 1);
  if (times >= treasure.singleProLimit) throw Refusal{RET_MGAICWEAPON_XUELIANLVLIMIT};
  PayForRefining(visit, BloodRefining::Property);
  // In ten-thousandths: at first a quarter, and near the limit success is certain.
  const int32_t rate = 2500 + 10000 * times / std::max(treasure.singleProLimit, 1);
  const bool isDone = visit.server.dice.CheckRate(rate);
  if (isDone) ++times;
  return isDone;
}

// Tries to raise the limit up to which each property can be refined.
bool RefineLimit(Visit& visit, MagicWeaponInfo& treasure) {
  if (treasure.xiangxingIndex < 1) throw Refusal{RET_MGAICWEAPON_HAVENOTXIANGXING};
  const MagicWeapon& row = visit.server.tables.magicWeapon[treasure.configID];
  const int32_t highest =
      Treasure::MostRefinings(row.singleProRandLimitMax, treasure.lv, treasure.specialSkillLv);
  if (treasure.singleProLimit >= highest) throw Refusal{RET_MGAICWEAPON_XUELIANLVLIMIT};
  PayForRefining(visit, BloodRefining::Limit);
  const bool isDone = visit.server.dice.CheckRate(4000, 10000);
  if (isDone) ++treasure.singleProLimit;
  return isDone;
}

// Raises all properties by a small percentage.
void RefinePercents(Visit& visit, MagicWeaponInfo& treasure) {
  constexpr int32_t mostAtOnce = 60;  // in hundredths of a percent
  if (visit.player.props->JingjieLevel < Treasure::firstRealmOfPercent)
    throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (Treasure::AreAllMaxed(treasure.proRateArray)) throw Refusal{RET_MGAICWEAPON_XUELIANLVLIMIT};
  PayForRefining(visit, BloodRefining::Percent);
  treasure.proRateArray.resize(Treasure::propertyCount);
  for (int32_t& rate : treasure.proRateArray)
    rate = std::min(rate + Between(visit.server.dice, 1, mostAtOnce), Treasure::mostPercent);
}

// Refines a treasure with blood in one of four ways. `reply.bDealSuccess` is already true.
void Refine(Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask,
            TocMagicWeaponOp& reply) {
  switch (ask.params.at(0)) {
    case BloodRefining::Direction:
      return DrawDirection(visit, treasure);
    case BloodRefining::Property:
      reply.bDealSuccess = RefineProperty(visit, treasure);
      return;
    case BloodRefining::Limit:
      reply.bDealSuccess = RefineLimit(visit, treasure);
      return;
    case BloodRefining::Percent:
      return RefinePercents(visit, treasure);
    default:
      throw Refusal{RET_FAIL};
  }
}

void Ascend(Visit& visit, MagicWeaponInfo& treasure) {
  if (treasure.lv != Treasure::lastLevel || treasure.specialSkillLv) throw Refusal{RET_FAIL};
  TakeAll(visit, ToItems(Treasure::ascensionPrice));
  treasure.specialSkillLv = 1;
}

// Gives an ascended treasure a star, which takes it back to the last level before its ascension.
void BeReborn(Visit& visit, MagicWeaponInfo& treasure) {
  if (treasure.lv < Treasure::lastLevelAscended || !treasure.specialSkillLv)
    throw Refusal{RET_FAIL};
  TakeAll(visit, ToItems(Treasure::rebirthPrice));
  ++treasure.specialSkillLv;  // 1 after the ascension, and one more for each star
  treasure.lv = Treasure::lastLevel;
  treasure.exp = 0;
}

void Rise(Visit& visit, MagicWeaponInfo& treasure, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
  if (ask.params[0] == TreasureRise::Ascension)
    Ascend(visit, treasure);
  else
    BeReborn(visit, treasure);
}

// Copies one of the two hidden properties of a treasure's part over the other. `ask.params` has the
// number of the one to copy, 1 or 2. IsCopyOfHidden has checked this.
void CopyHidden(Visit& visit, MagicWeaponInfo& part, const TosMagicWeaponOp& ask,
                TocMagicWeaponOp&) {
  const size_t from = size_t(ask.params[0]) - 1, to = 1 - from;
  std::vector<int32_t>& properties = part.extraProIDs;
  if (part.strengthLevel < Treasure::leastLevelToCopy || properties.size() < 2 ||
      !properties[from] || properties[from] == properties[to])
    throw Refusal{RET_FAIL};
  TakeAll(visit, {{.id = Goods::divineReforgingStone, .count = Treasure::stonesToCopy[from]}});
  properties[to] = properties[from];
  part.extraProValues.resize(2);
  part.extraProValues[to] = part.extraProValues[from];
}

// Gives the main treasure all better values of another one. Returns whether there were any.
bool TakeBetterValues(MagicWeaponInfo& main, const MagicWeaponInfo& given) {
  const std::string before = Encode(main);
  const auto keepBetter = [](std::vector<int32_t>& own, const std::vector<int32_t>& others) {
    own.resize(std::max(own.size(), others.size()));
    for (size_t i = 0; i < others.size(); ++i) own[i] = std::max(own[i], others[i]);
  };
  keepBetter(main.groupTimesArray, given.groupTimesArray);
  keepBetter(main.proRateArray, given.proRateArray);
  main.singleProLimit = std::max(main.singleProLimit, given.singleProLimit);
  main.specialSkillLv = std::max(main.specialSkillLv, given.specialSkillLv);
  // How high a treasure's level can be depends on specialSkillLv, which `main` has just taken over.
  if (std::pair(given.lv, given.exp) > std::pair(main.lv, main.exp)) {
    main.lv = std::min(given.lv, Treasure::LastLevel(main.specialSkillLv));
    main.exp = given.exp;
  }
  return Encode(main) != before;
}

// The main treasure takes over the better values of a second one from the bag, which is used up.
void Inherit(Visit& visit, MagicWeaponInfo& main, int64_t second) {
  const MagicWeaponInfo given =
      Find(visit.player.bags->MagicWeapons, &MagicWeaponInfo::index, second, RET_FAIL);
  const bool isTreasure = !given.startProArray.empty();  // it is empty for parts
  if (given.index == main.index || given.isSuoding || !isTreasure)
    throw Refusal{RET_OTHER3_ISSUODING};
  // `main` is a copy. If the player can't pay, ChangeTreasure doesn't save it.
  if (!TakeBetterValues(main, given)) throw Refusal{RET_FAIL};
  visit.Pay(VQPROPTYPE_DIAMOND, Treasure::inheritancePrice);
  visit.TakeFrom(second);
}

// Changes a treasure in the bag and tells the client. `change` may use up other treasures, so the
// treasure may be at another place of the bag afterwards.
template <class Change>
void ChangeInBag(Visit& visit, int64_t index, Change change) {
  std::vector<MagicWeaponInfo>& bag = visit.player.bags->MagicWeapons;
  MagicWeaponInfo treasure = Find(bag, &MagicWeaponInfo::index, index, RET_FAIL);
  change(treasure);
  Find(bag, &MagicWeaponInfo::index, index) = treasure;
  visit.Push(
      TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .MagicWeapons = {treasure}});
}

// Changes a treasure that a character wears, and tells the client.
template <class Change>
void ChangeWorn(Visit& visit, int32_t charIndex, int64_t index, Change change) {
  CharTotalData& wearer = visit.Character(charIndex);
  EquipInCharData& worn = Find(wearer.equips, &EquipInCharData::index, index, RET_FAIL);
  MagicWeaponInfo treasure;
  CopySame(worn, treasure);
  change(treasure);
  worn = {};  // because CopySame adds to lists
  CopySame(treasure, worn);
  worn.isDressed = true;
  visit.Push(TocUpdateCharInfo{
      .Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .charIndex = charIndex, .equips = {worn}});
  visit.PushStats(wearer);
}

// `charIndex` is the wearer's, or 0 for a treasure in the bag.
template <class Change>
void ChangeTreasure(Visit& visit, int32_t charIndex, int64_t index, Change change) {
  if (charIndex < 1)
    ChangeInBag(visit, index, change);
  else
    ChangeWorn(visit, charIndex, index, change);
}

// Returns a handler that lets `change` edit the treasure which the request names.
template <class Change>
auto Changing(Change change) {
  return [=](Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
    reply.bDealSuccess = true;
    ChangeTreasure(visit, ask.charIndex, ask.index,
                   [&](MagicWeaponInfo& treasure) { change(visit, treasure, ask, reply); });
  };
}

// The player gives up one treasure (`ask.index`), and another one takes over its better values.
void PassOn(Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp& reply) {
  const int32_t wearerOfMain = ask.params[0];
  ChangeTreasure(visit, wearerOfMain, ask.chuanChengEquipIndex,
                 [&](MagicWeaponInfo& main) { Inherit(visit, main, ask.index); });
  reply.params.push_back(1);  // the client knows this reply by its third parameter
}

bool IsRise(const TosMagicWeaponOp& ask) {
  return ask.opType == VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN && ask.params.size() == 1 &&
         (ask.params[0] == TreasureRise::Ascension || ask.params[0] == TreasureRise::Rebirth);
}

bool IsCopyOfHidden(const TosMagicWeaponOp& ask) {
  return ask.opType == VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU && ask.params.size() == 1 &&
         (ask.params[0] == 1 || ask.params[0] == 2);  // the number of the property
}

bool IsInheritance(const TosMagicWeaponOp& ask) {
  return ask.opType == VQMAGICWEAPONOPTYPE_CHUANCHENG && ask.params.size() == 2 &&
         ask.params[1] == Inheritance::ofTreasures;
}

// Returns the treasure that the player has got last, of those that fit, or nullptr.
template <class Fits>
MagicWeaponInfo* LastOf(Player& player, Fits fits) {
  auto& bag = player.bags->MagicWeapons;
  const auto found = std::find_if(bag.rbegin(), bag.rend(), fits);
  return found == bag.rend() ? nullptr : &*found;
}

// Gives a player at the end of the game some advanced treasures, and items to improve others.
void ImproveTreasures(const CsvManager& tables, Dice& dice, Player& player) {
  const auto isNewTreasure = [](const MagicWeaponInfo& piece) {
    return piece.lv == 1 && !piece.startProArray.empty();
  };
  if (MagicWeaponInfo* grown = LastOf(player, isNewTreasure)) grown->lv = Treasure::lastLevel;
  // `grown` isn't new now, so this finds another one.
  if (MagicWeaponInfo* ascended = LastOf(player, isNewTreasure)) {
    ascended->lv = Treasure::lastLevelAscended;
    ascended->specialSkillLv = 1;
  }
  const auto isPart = [&](const MagicWeaponInfo& piece) {
    return tables.magicWeaponPart.Find(piece.configID) != nullptr;
  };
  if (MagicWeaponInfo* part = LastOf(player, isPart)) {
    part->strengthLevel = 2 * Treasure::levelsPerHidden;  // for both hidden properties
    Awaken(tables, dice, *part);
  }
  constexpr int32_t plenty = 3000, treasureCompass = 545;
  constexpr int32_t items[] = {Goods::dragonBlood,    Goods::treasureSoul, Goods::primalStone,
                               Goods::arcaneStone,    Goods::goldMother,   Goods::ascensionFruit,
                               Goods::challengeCharm, treasureCompass};
  for (PackageItemInfo& stack : player.bags->Items)
    if (std::ranges::count(items, stack.configID)) stack.count = plenty;
}

void StartTreasures(GameServer& server, Player& player, Progress progress) {
  for (MagicWeaponInfo& treasure : player.bags->MagicWeapons)
    if (treasure.abilityArray.empty() && treasure.extraProIDs.empty())
      Awaken(server.tables, server.dice, treasure);
  if (progress == Progress::End) ImproveTreasures(server.tables, server.dice, player);
}

// Adds a fight's experience to a worn treasure. This raises it up to level 35. Above that, only
// dragon blood does, but the player then needs less of it, since the experience counts, too.
void Grow(const CsvManager& tables, EquipInCharData& treasure, int32_t growth) {
  constexpr int32_t lastLevelByFights = 35;
  treasure.exp += growth;
  while (treasure.lv < lastLevelByFights) {
    const int32_t needed = GrowthNeeded(tables, treasure);
    if (treasure.exp < needed) return;
    treasure.exp -= needed;
    ++treasure.lv;
  }
}

// Sends the treasure that a character wears, but only after the reply about the fight. With that
// reply, the client adds the fight's experience itself, so otherwise it would count twice.
void SendTreasureAfterReply(Visit& visit, int32_t charIndex) {
  const auto send = [charIndex](Visit& later) {
    if (const EquipInCharData* now = TreasureOf(later.server.tables, later.Character(charIndex)))
      later.Push(TocUpdateCharInfo{
          .Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .charIndex = charIndex, .equips = {*now}});
  };
  visit.Later(send, /*seconds=*/0);
}

}  // namespace

const EquipInCharData* TreasureOf(const CsvManager& tables, const CharTotalData& character) {
  const auto worn = std::ranges::find_if(character.equips, [&](const EquipInCharData& piece) {
    return tables.magicWeapon.Find(piece.configID) != nullptr;
  });
  return worn == character.equips.end() ? nullptr : &*worn;
}

// Lets the treasures of the party grow after a fight. If the player has seen this fight (`isSeen`),
// his client has added the experience itself, and only needs to hear of new levels.
void GrowTreasures(Visit& visit, int32_t growth, bool isSeen) {
  const CsvManager& tables = visit.server.tables;
  // Partners' treasures grow only while the main character wears one, too.
  if (growth < 1 || !TreasureOf(tables, visit.MainCharacter())) return;
  const std::vector<int32_t> party = LineUp(visit.player);
  for (CharTotalData& character : visit.player.chars) {
    const EquipInCharData* worn = TreasureOf(tables, character);
    if (!worn || !std::ranges::count(party, character.mainData->configID)) continue;
    EquipInCharData& treasure = Find(character.equips, &EquipInCharData::index, worn->index);
    const int32_t before = treasure.lv;
    Grow(tables, treasure, growth);
    const bool hasRisen = treasure.lv > before;
    if (hasRisen) visit.PushStats(character);
    if (!isSeen || hasRisen) SendTreasureAfterReply(visit, character.mainData->id);
  }
}

void Awaken(const CsvManager& tables, Dice& dice, MagicWeaponInfo& treasure) {
  if (tables.magicWeapon.Find(treasure.configID))
    DrawSkillAndAbilities(tables, dice, treasure);
  else
    Unlock(tables, dice, treasure.configID, treasure.strengthLevel, treasure.extraProIDs,
           treasure.extraProValues);
}

// Adds the hidden properties that a treasure's part has at this level: one at 10, another at 20.
void Unlock(const CsvManager& tables, Dice& dice, int32_t kind, int32_t strengthLevel,
            std::vector<int32_t>& skills, std::vector<int32_t>& values) {
  const MagicWeaponPart* part = tables.magicWeaponPart.Find(kind);
  if (!part) return;
  const int32_t pools[] = {part->proRandmmPoolID1, part->proRandmmPoolID2};
  for (size_t i = skills.size(); i < std::size(pools); ++i) {
    if (strengthLevel < Treasure::levelsPerHidden * int32_t(i + 1)) return;
    const ProPoolData& pool = tables.proPoolData[pools[i]];
    skills.push_back(dice.RandomFromWeight(pool.skillIDs, pool.weight));
    values.push_back(tables.passiveSkillData[skills.back()].value1);
  }
}

// Returns how many items with this id the player has in his bags.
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

// Registers the handlers of requests about treasures (fabao), which grow with victories.
void AnswerTreasures(GameServer& server) {
  server.AtStart(
      [&server](Player& player, Progress progress) { StartTreasures(server, player, progress); });
  server.AtVictory([](Visit& visit, const CombatPoint& point) {
    GrowTreasures(visit, point.magicExp, /*isSeen=*/true);
  });
  // Each treasure lends its wearer a skill. Any request may have changed who wears which one.
  server.AfterAnswers(LendArts);
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_JUQI, Changing(GatherEnergy));
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_GUANMO, Changing(ChangeSkills));
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_XUELIAN, Changing(Refine));
  // benches/gear.cpp handles requests with the same `opType` as these, but with other parameters.
  server.On(IsRise, Changing(Rise));
  server.On(IsCopyOfHidden, Changing(CopyHidden));
  server.On(IsInheritance, PassOn);  // changes another treasure than the request names
}
