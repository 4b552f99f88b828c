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

void AddPassive(const CsvManager& tables, int32_t id, BattleProperty& stats) {
  const PassiveSkillData* passive = tables.passiveSkillData.Find(id);
  if (passive && passive->skillType == SkillType::AddPro)
    stats.ChangeCharacterPro(passive->battleType, passive->value1);
}

// Returns by which factor an inscription's attributes grow. That depends on leastLevel, the lowest
// enhancement level among all worn equipment, and on the holy souls in this piece.
float InscriptionFactor(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel) {
  float factor = 1 + float(InscriptionGain(leastLevel)) / 100;
  // Each soul adds proRate ten-thousandths, and more if all souls have high levels.
  const auto percentOfSouls = float(100 + HolySoulGain(it));
  for (const int32_t soulLevel : it.specialProRates)
    if (const ShenghunLvData* soul = tables.shenghunLvData.Find(soulLevel))
      factor += float(soul->proRate) / 10000 * percentOfSouls / 100;
  return factor;
}

// Adds the attributes that the equipment `it` gets from its inscription. Each star of the
// inscription adds their values once more.
void AddInscription(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
                    BattleProperty& stats) {
  const float factor = InscriptionFactor(tables, it, leastLevel);
  const int32_t stars = it.specialSkillLv;
  for (const int32_t id : it.specialSkillIDs)
    if (const PassiveSkillData* attribute = tables.passiveSkillData.Find(id)) {
      const float byLevel = float(InscriptionGainOfLevel(it, attribute->battleType)) / 100;
      stats.ChangeCharacterPro(attribute->battleType,
                               int((factor + byLevel) * float(stars * attribute->value1)));
    }
}

// Adds the stats from a blood sacrifice (xueji), and those of the souls in the equipment. Souls
// have an effect only after this sacrifice.
void AddBlood(const CsvManager& tables, const InventoryItem& it, BattleProperty& stats) {
  const Inventory& kind = *it.invetory;
  if (it.xueJiFlag != 1) return;  // no sacrifice yet
  if (!kind.proTypes.empty() && !kind.proNums.empty()) {
    // The sacrifice raises the first stat by a share of it. An attack has two numbers, the highest
    // and the lowest. Both rise by a share of the lowest.
    const bool isAttack = kind.proTypes[0] == BattleInfoType::AtkMax && kind.proNums.size() > 1;
    AddStat(stats, kind.proTypes[0], bloodShare * float(kind.proNums[isAttack ? 1 : 0]));
  }
  for (const int32_t id : it.xueJiArr)
    if (const Inventory* soul = tables.inventory.Find(id))
      for (size_t i = 0; i < soul->proTypes.size() && i < soul->proNums.size(); ++i)
        stats.ChangeCharacterPro(soul->proTypes[i], soul->proNums[i]);
  AddPassive(tables, SoulSuitSkill(it), stats);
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
    if (const Inventory* gem = tables.inventory.Find(id);
        gem && !gem->proTypes.empty() && !gem->proNums.empty())
      stats.ChangeCharacterPro(gem->proTypes[0], int(percent * gem->proNums[0] / 100));
}

// Adds the stats from everything that the player has done to the equipment, such as reforging it or
// adding gems. leastLevel is the lowest enhancement level among all worn equipment.
void AddImprovements(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
                     BattleProperty& stats) {
  if (it.strengthLevel >= Reforging::activeFrom)  // reforged stats only count from this level on
    for (const int32_t id : {it.chongzhuExtraProid, it.chongzhuProAddID})
      AddPassive(tables, id, stats);
  AddGems(tables, it, stats);
  AddGemSet(it, stats);
  AddInscription(tables, it, leastLevel, stats);
  AddBlood(tables, it, stats);
}

}  // namespace

float ShareByEnhancement(const CsvManager& tables, int32_t strengthLevel) {
  const StrongData* strength = tables.strongData.Find(strengthLevel);
  return strength ? float(strength->proRate) / 10000 : 0;
}

// Adds everything that a worn piece of equipment gives. leastLevel is the lowest enhancement level
// among all worn pieces.
void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats) {
  const Inventory& kind = *it.invetory;
  int32_t thousandths = 0;  // by which passive skills increase the piece's own stats
  const auto addPassive = [&](const PassiveSkillData& passive, int32_t value) {
    if (passive.skillType == SkillType::AddPro)
      stats.ChangeCharacterPro(passive.battleType, value);
    else if (passive.skillType != SkillType::Special)  // those give abilities and no stats
      thousandths += passive.value1;
  };
  if (const PassiveSkillData* own = tables.passiveSkillData.Find(kind.specialSkill))
    addPassive(*own, own->value1);
  for (size_t i = 0; i < it.extraProIDs.size() && i < it.extraProValues.size(); ++i)
    if (const PassiveSkillData* extra = tables.passiveSkillData.Find(it.extraProIDs[i]))
      addPassive(*extra, it.extraProValues[i]);  // this value was drawn for the piece
  AddImprovements(tables, it, leastLevel, stats);

  const float byEnhancement = ShareByEnhancement(tables, it.strengthLevel);
  const float factor = 1 + float(thousandths) / 1000 + byEnhancement;
  for (size_t i = 0; i < kind.proTypes.size() && i < kind.proNums.size(); ++i)
    stats.ChangeCharacterPro(kind.proTypes[i], int(factor * float(kind.proNums[i])));
}
