#include "player/gearstats.h"

#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/inscription.h"
#include "config/skill.h"
#include "player/InventoryItem.h"
#include "player/piecebonuses.h"
#include "player/records/BattleProperty.h"
#include "rules/reforging.h"

void AddStat(BattleProperty& stats, BattleInfoType type, float value) {
  using enum BattleInfoType;
  if (type == AtkMax) stats.ChangeCharacterPro(AtkMin, int(value));
  stats.ChangeCharacterPro(type, int(value));
}

namespace {

void AddPassive(const CsvManager& tables, int32_t id, float factor, BattleProperty& stats) {
  const PassiveSkillData* passive = id > 0 ? tables.passiveSkillData.Find(id) : nullptr;
  if (passive && passive->skillType == SkillType::AddPro)
    stats.ChangeCharacterPro(passive->battleType, int(factor * float(passive->value1)));
}

// Adds the attributes that the equipment `it` gets from its inscription. They grow with leastLevel,
// the lowest enhancement level among all worn equipment.
void AddInscription(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
                    BattleProperty& stats) {
  float factor = 1 + float(InscriptionGain(leastLevel)) / 100;
  const auto percentOfSouls = float(100 + HolySoulGain(it));
  for (const int32_t level : it.specialProRates)
    if (const ShenghunLvData* soul = level > 0 ? tables.shenghunLvData.Find(level) : nullptr)
      factor += float(soul->proRate) / 10000 * percentOfSouls / 100;
  const int32_t stars = it.specialSkillLv;
  for (const int32_t id : it.specialSkillIDs)
    if (const PassiveSkillData* attribute = id > 0 ? tables.passiveSkillData.Find(id) : nullptr) {
      const float byLevel = float(InscriptionGainOfLevel(it, attribute->battleType)) / 100;
      stats.ChangeCharacterPro(attribute->battleType,
                               int((factor + byLevel) * float(stars * attribute->value1)));
    }
}

// Adds the stats from a blood sacrifice (xueji), and those of the souls in the equipment. Souls
// have an effect only after this sacrifice.
void AddBlood(const CsvManager& tables, const InventoryItem& it, BattleProperty& stats) {
  const Inventory& kind = *it.invetory;
  if (it.xueJiFlag != 1) return;
  if (!kind.proTypes.empty() && !kind.proNums.empty()) {
    // A weapon's first number is its highest attack, and the second one its lowest.
    const bool isWeapon = kind.proTypes[0] == BattleInfoType::AtkMax && kind.proNums.size() > 1;
    AddStat(stats, kind.proTypes[0], bloodShare * float(kind.proNums[isWeapon ? 1 : 0]));
  }
  for (const int32_t id : it.xueJiArr)
    if (const Inventory* soul = id > 0 ? tables.inventory.Find(id) : nullptr)
      for (size_t i = 0; i < soul->proTypes.size() && i < soul->proNums.size(); ++i)
        stats.ChangeCharacterPro(soul->proTypes[i], soul->proNums[i]);
  AddPassive(tables, SoulSuitSkill(it), /*factor=*/1, stats);
}

// Equipment with gems in all four sockets gives the hero another bonus, for example critical rate
// for rings. Adds this bonus to `stats`.
void AddGemSet(const InventoryItem& it, BattleProperty& stats) {
  using enum BattleInfoType;
  struct Raise {
    EquipType place;
    BattleInfoType type;
  };
  constexpr Raise raises[] = {
      {EquipType::Weapon, DamageDeepen},      {EquipType::Ring, CritRate},
      {EquipType::Bracelet, HitRate},         {EquipType::Necklace, CritDamageUp},
      {EquipType::Cloth, PhysicalDamageDown}, {EquipType::Cloth, MagicDamageDown},
      {EquipType::Trousers, ToughRate},       {EquipType::Shoes, DodgeRate},
      {EquipType::Helm, CritDamageDown},      {EquipType::Shenbing, DamageDeepen},
      {EquipType::Shenbing, HitRate}};
  const float percent = GemSetBonus(it.invetory->EquipType, GemSetLevel(it));
  const int thousandths = int(10 * percent);  // the unit of these stats
  if (thousandths == 0) return;
  for (const Raise& raise : raises)
    if (raise.place == it.invetory->EquipType) stats.ChangeCharacterPro(raise.type, thousandths);
}

void AddGems(const CsvManager& tables, const InventoryItem& it, BattleProperty& stats) {
  const int64_t percent = 100 + GemGain(it);
  for (const int32_t id : it.holeIDs)
    if (const Inventory* gem = id > 0 ? tables.inventory.Find(id) : nullptr;
        gem && !gem->proTypes.empty() && !gem->proNums.empty())
      stats.ChangeCharacterPro(gem->proTypes[0], int(percent * gem->proNums[0] / 100));
}

// Adds the stats from everything that the player has done to the equipment, such as reforging it or
// adding gems.
void AddWork(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats) {
  if (it.strengthLevel >= Reforging::awake)  // reforged stats only count from this level on
    for (const int32_t id : {it.chongzhuExtraProid, it.chongzhuProAddID})
      AddPassive(tables, id, /*factor=*/1, stats);
  AddGems(tables, it, stats);
  AddGemSet(it, stats);
  AddInscription(tables, it, leastLevel, stats);
  AddBlood(tables, it, stats);
}

}  // namespace

float ShareOf(const CsvManager& tables, int32_t strengthLevel) {
  const StrongData* strength = tables.strongData.Find(strengthLevel);
  return strength ? float(strength->proRate) / 10000 : 0;
}

// Adds everything that a worn piece of equipment gives. leastLevel is the lowest enhancement level
// among all worn pieces.
void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats) {
  const Inventory& kind = *it.invetory;
  int32_t thousandths = 0;  // the increase of the piece's own stats
  // `value` is the amount that was drawn for this piece. Without it, the amount is from the table.
  const auto addPassive = [&](int32_t id, const int32_t* value) {
    const PassiveSkillData* passive = tables.passiveSkillData.Find(id);
    if (!passive) return;
    if (passive->skillType == SkillType::AddPro)
      stats.ChangeCharacterPro(passive->battleType, value ? *value : passive->value1);
    else if (passive->skillType != SkillType::Special)
      thousandths += passive->value1;
  };
  addPassive(kind.specialSkill, /*value=*/nullptr);
  for (size_t i = 0; i < it.extraProIDs.size() && i < it.extraProValues.size(); ++i)
    addPassive(it.extraProIDs[i], &it.extraProValues[i]);
  AddWork(tables, it, leastLevel, stats);

  const float share = 1 + float(thousandths) / 1000 + ShareOf(tables, it.strengthLevel);
  for (size_t i = 0; i < kind.proTypes.size() && i < kind.proNums.size(); ++i)
    stats.ChangeCharacterPro(kind.proTypes[i], int(share * float(kind.proNums[i])));
}
