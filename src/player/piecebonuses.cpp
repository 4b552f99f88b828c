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

}  // namespace

std::vector<int> AbilitiesOf(const InventoryItem& it, int wearer) {
  std::vector<int> abilities;
  const auto add = [&](int skill) {
    const PassiveSkillData* passive =
        skill > 0 ? CsvManager::_instance->passiveSkillData.Find(skill) : nullptr;
    if (passive && passive->skillType == SkillType::Special)
      abilities.push_back(passive->abilityID);
  };
  add(it.invetory->specialSkill);
  for (const int skill : it.fengYinSkillIDs) add(skill);
  if (!it.magicWeaponItem) return abilities;

  using enum MagicWeaponAbilityActiveCondition;
  const MagicWeapon& kind = *it.magicWeaponItem->magicWeapon;
  for (const auto& [ability, type, number] :
       {std::tuple(kind.abilityid1, kind.activeType1, kind.activeNum1),
        std::tuple(kind.abilityid2, kind.activeType2, kind.activeNum2),
        std::tuple(kind.abilityid3, kind.activeType3, kind.activeNum3)}) {
    if (ability < 1) break;
    if ((type == MagicLevel && it.magicWeaponItem->lv >= number) ||
        (type == Charater && wearer == number))
      abilities.push_back(ability);
  }
  if (it.magicWeaponItem->specialLv >= 1)
    std::ranges::copy(kind.feishengAbilityIDs, std::back_inserter(abilities));
  return abilities;
}

int EssenceOf(const MagicWeaopnItem& treasure) {
  const int lv = treasure.lv, full = treasure.magicWeapon->xianyuanli;
  return treasure.specialLv * (lv < 40 ? full * lv / 80 : full * (lv - 40) / 10 + full / 2);
}

int GemSetLevel(const InventoryItem& it) {
  if (it.holes != Gems::mostHoles || std::ssize(it.holeIDs) != Gems::mostHoles) return -1;
  int least = 99;
  for (const int id : it.holeIDs) {
    const Inventory* gem = Kind(id);
    if (!gem) return -1;
    least = std::min(least, gem->lv);
  }
  return least;
}

float GemSetBonus(EquipType place, int level) {
  constexpr int first = 4, bonuses[] = {10, 12, 16, 24, 34, 50, 70};
  const float factor = place == EquipType::Necklace ? 2 : place == EquipType::Shenbing ? 1.5f : 1;
  return level < first
             ? 0
             : factor * float(bonuses[std::min(level - first, int(std::size(bonuses)) - 1)]);
}

int GemGain(const InventoryItem& it) {
  return it.GetBaoShiLvPro() + Sum(gemTiers, GemSetLevel(it));
}

int SoulSuitSkill(const InventoryItem& it) {
  int suit = 0;
  for (size_t slot = 0; slot < it.xueJiArr.size(); ++slot) {
    const Inventory* soul = Kind(it.xueJiArr[slot]);
    if (!soul)
      suit = -1;
    else if (static_cast<int>(slot) == soul->param2)
      suit = InventoryItem::NextXueJiSuit(suit, soul->suitID);
  }
  const auto& suits = CsvManager::_instance->lingPoEquipTypeData;
  const LingPoEquipTypeData* row = suit >= 1 ? suits.Find(it.invetory->EquipType) : nullptr;
  if (!row) return 0;
  const bool isYang = suit < 1301;
  const int grade = suit - (isYang ? 1201 : 1301);
  if (grade < 10) return (isYang ? row->yangStartSuitID : row->yinStartSuitID) + grade;
  return isYang ? row->yangStartSuitID02 + 20 * suit - 18850
                : row->yinStartSuitID02 + 20 * suit - 20850;
}

int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero) {
  constexpr size_t parts = 2, ofHero = 8, ofPartner = 1;
  const size_t all = kind == InventoryType::MagicWeaponPart ? parts : isHero ? ofHero : ofPartner;
  return levels.size() < all ? 0 : *std::ranges::min_element(levels);
}

int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute) {
  using enum BattleInfoType;
  constexpr BattleInfoType amounts[] = {Str,    Agi,    Int,  Con,   Jinm,    Gangq,
                                        AtkMin, AtkMax, Crdt, HpMax, MagicMax};
  constexpr int64_t first = Inscribing::leastLevel;
  const int64_t level = std::max<int64_t>(it.invetory->lv, first);
  return std::ranges::count(amounts, attribute)
             ? int(100 * level * level * level / (first * first * first)) - 100
             : 0;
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
