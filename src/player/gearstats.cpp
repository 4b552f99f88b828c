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

// Adds the attributes that the equipment `it` gets from its inscription. Each star adds their
// values once more. These rise with the level of the equipment, with the holy souls in it, and with
// leastLevel, the lowest enhancement level among all worn equipment.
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

// A blood sacrifice (xueji) raises the first stat of the equipment by a share of it. If that is the
// attack, AddStat raises the highest and the lowest attack, both by a share of the lowest.
void AddSacrifice(const Inventory& kind, BattleProperty& stats) {
  if (kind.proTypes.empty() || kind.proNums.empty()) return;
  const bool isAttack = kind.proTypes[0] == BattleInfoType::AtkMax && kind.proNums.size() > 1;
  const int32_t stat = kind.proNums[isAttack ? 1 : 0];  // the lowest attack is the second number
  AddStat(stats, kind.proTypes[0], bloodShare * float(stat));
}

// Adds the stats of the souls in the equipment, and what they give as a set.
void AddSouls(const CsvManager& tables, const InventoryItem& it, BattleProperty& stats) {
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
  constexpr std::pair<EquipType, BattleInfoType> raises[] = {
      {EquipType::Weapon, DamageDeepen},      {EquipType::Ring, CritRate},
      {EquipType::Bracelet, HitRate},         {EquipType::Necklace, CritDamageUp},
      {EquipType::Cloth, PhysicalDamageDown}, {EquipType::Cloth, MagicDamageDown},
      {EquipType::Trousers, ToughRate},       {EquipType::Shoes, DodgeRate},
      {EquipType::Helm, CritDamageDown},      {EquipType::Shenbing, DamageDeepen},
      {EquipType::Shenbing, HitRate}};
  const float percent = GemSetBonus(it.invetory->EquipType, GemSetLevel(it));
  const int thousandths = int(10 * percent);  // the unit of these stats
  if (thousandths == 0) return;
  for (const auto& [place, type] : raises)
    if (place == it.invetory->EquipType) stats.ChangeCharacterPro(type, thousandths);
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
  if (it.xueJiFlag != 1) return;  // souls only have an effect after a blood sacrifice
  AddSacrifice(*it.invetory, stats);
  AddSouls(tables, it, stats);
}

// Adds the stats from the passive skills of a piece of equipment. Its kind can have one, and others
// are drawn for each piece. Returns by how many thousandths they increase the piece's own stats.
int32_t AddPassives(const CsvManager& tables, const InventoryItem& it, BattleProperty& stats) {
  int32_t thousandths = 0;
  const auto add = [&](const PassiveSkillData& passive, int32_t value) {
    if (passive.skillType == SkillType::AddPro)
      stats.ChangeCharacterPro(passive.battleType, value);
    else if (passive.skillType != SkillType::Special)  // those give abilities and no stats
      thousandths += passive.value1;  // not a drawn value; no equipment has such a skill yet
  };
  if (const PassiveSkillData* own = tables.passiveSkillData.Find(it.invetory->specialSkill))
    add(*own, own->value1);
  for (size_t i = 0; i < it.extraProIDs.size() && i < it.extraProValues.size(); ++i)
    if (const PassiveSkillData* extra = tables.passiveSkillData.Find(it.extraProIDs[i]))
      add(*extra, it.extraProValues[i]);  // this value was drawn for the piece
  return thousandths;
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
  const float byPassives = float(AddPassives(tables, it, stats)) / 1000;
  AddImprovements(tables, it, leastLevel, stats);

  const Inventory& kind = *it.invetory;
  const float factor = 1 + byPassives + ShareByEnhancement(tables, it.strengthLevel);
  for (size_t i = 0; i < kind.proTypes.size() && i < kind.proNums.size(); ++i)
    stats.ChangeCharacterPro(kind.proTypes[i], int(factor * float(kind.proNums[i])));
}
