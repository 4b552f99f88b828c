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

// Returns the row with this number, or null. Numbers below 1 stand for an empty place.
auto* RowAt(const auto& table, int32_t number) {
  return number > 0 ? table.Find(number) : nullptr;
}

void AddPassive(const CsvManager& tables, int32_t id, BattleProperty& stats) {
  const PassiveSkillData* passive = RowAt(tables.passiveSkillData, id);
  if (passive && passive->skillType == SkillType::AddPro)
    stats.ChangeCharacterPro(passive->battleType, passive->value1);
}

// Returns by which factor the holy souls in this piece and leastLevel, the lowest enhancement level
// of all worn pieces, strengthen the inscription: 1.5 means 50% more.
float InscriptionFactor(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel) {
  float factor = 1 + float(InscriptionGain(leastLevel)) / 100;
  // Each soul adds proRate ten-thousandths, and more if all souls have high levels.
  const auto percentOfSouls = float(100 + HolySoulGain(it));
  for (const int32_t soulLevel : it.specialProRates)
    if (const ShenghunLvData* soul = RowAt(tables.shenghunLvData, soulLevel))
      factor += float(soul->proRate) / 10000 * percentOfSouls / 100;
  return factor;
}

// Adds the attributes from the inscription on a piece of equipment, once for each of its stars.
// Holy souls in the piece strengthen them, and so does leastLevel, the lowest enhancement level of
// all worn pieces. The piece's own level strengthens amounts such as the attack, but no rates.
void AddInscription(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
                    BattleProperty& stats) {
  const float factor = InscriptionFactor(tables, it, leastLevel);
  const int32_t stars = it.specialSkillLv;
  for (const int32_t id : it.specialSkillIDs)
    if (const PassiveSkillData* attribute = RowAt(tables.passiveSkillData, id)) {
      const float byPieceLevel = float(InscriptionGainOfLevel(it, attribute->battleType)) / 100;
      stats.ChangeCharacterPro(attribute->battleType,
                               int((factor + byPieceLevel) * float(stars * attribute->value1)));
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
    if (const Inventory* soul = RowAt(tables.inventory, id))
      for (size_t i = 0; i < soul->proTypes.size() && i < soul->proNums.size(); ++i)
        stats.ChangeCharacterPro(soul->proTypes[i], soul->proNums[i]);
  AddPassive(tables, SoulSuitSkill(it), stats);
}

// Adds the bonus for equipment with gems in all four sockets, such as critical rate for rings.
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
    if (const Inventory* gem = RowAt(tables.inventory, id);
        gem && !gem->proTypes.empty() && !gem->proNums.empty())
      stats.ChangeCharacterPro(gem->proTypes[0], int(percent * gem->proNums[0] / 100));
}

// Adds the stats from what the player has done to the equipment, such as reforging or adding gems.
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

using Passives = std::vector<std::pair<const PassiveSkillData*, int32_t>>;

// Returns the passive skills of a piece of equipment, and their values. Its kind can have one, with
// a fixed value. The others were drawn for this piece, and so were their values.
Passives PassivesOf(const CsvManager& tables, const InventoryItem& it) {
  Passives passives;
  if (const PassiveSkillData* own = tables.passiveSkillData.Find(it.invetory->specialSkill))
    passives.emplace_back(own, own->value1);
  for (size_t i = 0; i < it.extraProIDs.size() && i < it.extraProValues.size(); ++i)
    if (const PassiveSkillData* drawn = tables.passiveSkillData.Find(it.extraProIDs[i]))
      passives.emplace_back(drawn, it.extraProValues[i]);
  return passives;
}

// Passive skills that neither add to a stat (AddPro) nor give an ability (Special) increase all own
// stats of the equipment. Returns by how much: 0.5 means 50% more. No equipment has one yet.
float ShareByPassives(const Passives& passives) {
  int32_t thousandths = 0;
  for (const auto& [skill, value] : passives)
    if (skill->skillType != SkillType::AddPro && skill->skillType != SkillType::Special)
      thousandths += skill->value1;
  return float(thousandths) / 1000;
}

}  // namespace

float ShareByEnhancement(const CsvManager& tables, int32_t strengthLevel) {
  const StrongData* strength = tables.strongData.Find(strengthLevel);
  return strength ? float(strength->proRate) / 10000 : 0;
}

// Adds all that a worn piece gives. leastLevel is the lowest enhancement level of all worn pieces.
void AddGear(const CsvManager& tables, const InventoryItem& it, int32_t leastLevel,
             BattleProperty& stats) {
  const Passives passives = PassivesOf(tables, it);
  for (const auto& [skill, value] : passives)
    if (skill->skillType == SkillType::AddPro) stats.ChangeCharacterPro(skill->battleType, value);
  AddImprovements(tables, it, leastLevel, stats);

  // The equipment's own stats. Enhancement and some passive skills increase them.
  const Inventory& kind = *it.invetory;
  const float factor = 1 + ShareByPassives(passives) + ShareByEnhancement(tables, it.strengthLevel);
  for (size_t i = 0; i < kind.proTypes.size() && i < kind.proNums.size(); ++i)
    stats.ChangeCharacterPro(kind.proTypes[i], int(factor * float(kind.proNums[i])));
}
