#include "player/piecebonuses.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/magicweapon.h"
#include "config/skill.h"
#include "player/InventoryItem.h"
#include "rules/gems.h"
#include "rules/inscriptions.h"

namespace {

const Inventory* Kind(int id) {
  return id > 0 ? CsvManager::_instance->inventory.Find(id) : nullptr;
}

int Sum(std::span<const BonusTier> tiers, int level) {
  int gain = 0;
  for (const BonusTier& tier : tiers)
    if (level >= tier.level) gain += tier.gain;
  return gain;
}

// A treasure has up to three abilities. Each awakens when the treasure reaches a level, or when a
// certain hero wears it. Ascended treasures have more abilities, which are always awake.
void AddAbilities(const MagicWeaopnItem& treasure, int wearer, std::vector<int>& abilities) {
  using enum MagicWeaponAbilityActiveCondition;
  const MagicWeapon& kind = *treasure.magicWeapon;
  for (const auto& [ability, condition, needed] :
       {std::tuple(kind.abilityid1, kind.activeType1, kind.activeNum1),
        std::tuple(kind.abilityid2, kind.activeType2, kind.activeNum2),
        std::tuple(kind.abilityid3, kind.activeType3, kind.activeNum3)}) {
    if (ability < 1) break;
    if ((condition == MagicLevel && treasure.lv >= needed) ||
        (condition == Charater && wearer == needed))
      abilities.push_back(ability);
  }
  const bool isAscended = treasure.specialLv >= 1;
  if (isAscended) std::ranges::copy(kind.feishengAbilityIDs, std::back_inserter(abilities));
}

// The souls in an item form a set if no slot is empty, and all souls are yin or all are yang. There
// is a set for each grade, and the soul with the lowest grade decides. Returns the set's id, or 0.
// Each element has its slot. Souls in a wrong slot fill it, but the set disregards them.
int SoulSuit(const InventoryItem& it) {
  int suit = 0;  // of the souls so far, or -1 if there are both yin and yang
  for (size_t slot = 0; slot < it.xueJiArr.size(); ++slot) {
    const Inventory* soul = Kind(it.xueJiArr[slot]);
    if (!soul) return 0;
    const int slotOfElement = soul->param2;
    if (int(slot) == slotOfElement) suit = InventoryItem::NextXueJiSuit(suit, soul->suitID);
  }
  return std::max(suit, 0);
}

// The table has separate columns for sets of grade 11 and higher, but no soul has such a grade yet.
// If the column has 1000, the skills of these sets have the ids 6370, 6390, 6410 and so on.
int SkillOfHigherGrade(int column, int grade) {
  constexpr int firstGrade = 11, idsPerGrade = 20;
  return column + 5370 + idsPerGrade * (grade - firstGrade);
}

}  // namespace

// Returns the ids of the abilities that an item gives to the hero with the id `wearer`.
std::vector<int> AbilitiesOf(const InventoryItem& it, int wearer) {
  std::vector<int> abilities;
  const auto addAbilityOf = [&](int skill) {
    const PassiveSkillData* passive =
        skill > 0 ? CsvManager::_instance->passiveSkillData.Find(skill) : nullptr;
    if (passive && passive->skillType == SkillType::Special)
      abilities.push_back(passive->abilityID);
  };
  addAbilityOf(it.invetory->specialSkill);
  for (const int skill : it.fengYinSkillIDs) addAbilityOf(skill);
  if (it.magicWeaponItem) AddAbilities(*it.magicWeaponItem, wearer, abilities);
  return abilities;
}

int EssenceOf(const MagicWeaopnItem& treasure) {
  const int lv = treasure.lv, full = treasure.magicWeapon->xianyuanli;
  return treasure.specialLv * (lv < 40 ? full * lv / 80 : full * (lv - 40) / 10 + full / 2);
}

// Returns the lowest level among the gems, or -1 if the item doesn't have all sockets filled.
int GemSetLevel(const InventoryItem& it) {
  if (it.holes != Gems::mostHoles || std::ssize(it.holeIDs) != Gems::mostHoles) return -1;
  int least = 99;  // above all levels
  for (const int id : it.holeIDs) {
    const Inventory* gem = Kind(id);
    if (!gem) return -1;
    least = std::min(least, gem->lv);
  }
  return least;
}

float GemSetBonus(EquipType place, int level) {
  constexpr int first = 4, bonuses[] = {10, 12, 16, 24, 34, 50, 70};
  if (level < first) return 0;
  const float factor = place == EquipType::Necklace ? 2 : place == EquipType::Shenbing ? 1.5f : 1;
  return factor * float(bonuses[std::min(level - first, int(std::size(bonuses)) - 1)]);
}

int GemGain(const InventoryItem& it) {
  return it.GetBaoShiLvPro() + Sum(gemTiers, GemSetLevel(it));
}

// Returns the id of the skill that the set of souls in an item gives, or 0 if they form no set.
int SoulSuitSkill(const InventoryItem& it) {
  const int suit = SoulSuit(it);
  const auto& rows = CsvManager::_instance->lingPoEquipTypeData;
  const LingPoEquipTypeData* row = suit >= 1 ? rows.Find(it.invetory->EquipType) : nullptr;
  if (!row) return 0;
  const int grade = GradeOfSoulSet(suit);
  const bool isYin = suit >= firstYinSet;
  const int skillOfFirstGrade = isYin ? row->yinStartSuitID : row->yangStartSuitID;
  if (grade <= 10) return skillOfFirstGrade + grade - 1;
  return SkillOfHigherGrade(isYin ? row->yinStartSuitID02 : row->yangStartSuitID02, grade);
}

int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero) {
  constexpr size_t parts = 2, ofHero = 8, ofPartner = 1;
  const size_t all = kind == InventoryType::MagicWeaponPart ? parts : isHero ? ofHero : ofPartner;
  return levels.size() < all ? 0 : *std::ranges::min_element(levels);
}

// Returns by how many percent an item's level increases the bonus from its inscription, which grows
// with the third power of the level. Only amounts grow, and no rates such as the critical rate.
int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute) {
  using enum BattleInfoType;
  constexpr BattleInfoType amounts[] = {Str,    Agi,    Int,  Con,   Jinm,    Gangq,
                                        AtkMin, AtkMax, Crdt, HpMax, MagicMax};
  if (std::ranges::count(amounts, attribute) == 0) return 0;
  constexpr int64_t first = Inscribing::leastLevel;
  const int64_t level = std::max<int64_t>(it.invetory->lv, first);
  const int64_t percent = 100 * level * level * level / (first * first * first);
  return int(percent) - 100;
}

int InscriptionGain(int leastLevel) {
  return Sum(inscriptionTiers, leastLevel);
}

int HiddenGain(int leastLevel) {
  return Sum(hiddenTiers, leastLevel);
}

int HolySoulGain(const InventoryItem& it) {
  if (it.specialProRates.size() < Inscribing::mostLines) return 0;
  return std::clamp(*std::ranges::min_element(it.specialProRates) / 10, 0, 3) * 20;
}
