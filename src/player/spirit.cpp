#include "player/spirit.h"

#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/magicweapon.h"
#include "core/numbers.h"
#include "player/itemtexts.h"
#include "player/piecebonuses.h"
#include "player/textparts.h"
#include "rules/breakthrough.h"

using namespace itemtext;
using enum BattleInfoType;

namespace {

// Adds up the spirit power that stats give.
struct SpiritSum {
  float sum = 0;

  void Add(BattleInfoType type, float value) { sum += ToolManager::ComputDuJieLingQi(type, value); }
  // Gems and souls have only one stat.
  void AddFirstStat(const Inventory& kind) {
    if (!kind.proTypes.empty() && !kind.proNums.empty())
      Add(kind.proTypes[0], float(kind.proNums[0]));
  }
};

const Inventory* Row(int item) {
  return CsvManager::_instance->inventory.Find(item);
}

// Some bonuses depend on the sword of an item's series. Its id has a 1 as the third digit: 5016135
// is the sword for the bracelet 5036135. Items that have this 1 themselves are their own "sword".
const Inventory* SwordOfSeries(int item) {
  return Row(item - item % 100000 + 10000 + item % 10000);
}

// Adds the stats that all equipment of this kind has. Enhancement, a blood sacrifice (xueji) and a
// broken seal raise them. Then adds the random stats of this piece, which never grow.
void AddOwnStats(const InventoryItem& it, SpiritSum& spirit) {
  const Inventory& kind = *it.invetory;
  const float fromSacrifice = bloodShare * float(it.xueJiFlag);  // the flag is 1 after a sacrifice
  const float growth = 1 + StrengthRate(it.strengthLevel) + fromSacrifice;
  const float unsealed = 1 + float(it.fengYinPro) / 10000;  // fengYinPro is the gain in 1/10000
  for (size_t i = 0; i < kind.proTypes.size(); ++i)
    spirit.Add(kind.proTypes[i], float(kind.proNums.at(i)) * unsealed * growth);
  for (size_t i = 0; i < it.extraProIDs.size(); ++i)
    if (const auto* extra = CsvManager::_instance->passiveSkillData.Find(it.extraProIDs[i]))
      spirit.Add(extra->battleType, float(it.extraProValues.at(i)));
}

void AddGems(const InventoryItem& it, SpiritSum& spirit) {
  for (const int gem : it.holeIDs) {
    if (gem == 0) break;
    if (const Inventory* kind = Row(gem)) spirit.AddFirstStat(*kind);
  }
}

// Adds the stats of each soul. The souls up to the first empty slot also form a set. While they are
// all yin or all yang, each adds a bonus to the attack, which depends on the lowest grade so far:
// souls of the grades 3, 5 and 2 bring the bonuses for the grades 3, 3 and 2. Each element has its
// slot, and the set disregards souls in a wrong one.
void AddSouls(const InventoryItem& it, int attackUnit, SpiritSum& spirit) {
  int set = 0;  // the id of the set for the lowest grade so far, or -1 for yin and yang together
  bool hasEmptySlot = false;
  for (size_t slot = 0; slot < it.xueJiArr.size(); ++slot) {
    const int id = it.xueJiArr[slot];
    if (id < 1) hasEmptySlot = true;
    const Inventory* soul = id < 1 ? nullptr : Row(id);
    if (!soul) continue;
    spirit.AddFirstStat(*soul);
    const int slotOfElement = soul->param2;
    if (hasEmptySlot || int(slot) != slotOfElement) continue;  // it doesn't count for the set
    set = InventoryItem::NextXueJiSuit(set, soul->suitID);
    const int bonus = set < 0 ? 0 : ToolManager::GetXueJiSuitRate(GradeOfSoulSet(set));
    spirit.Add(AtkMax, float(attackUnit * bonus));
  }
}

// leastLevel is the lowest enhancement level among all worn equipment.
float InscriptionFactor(int leastLevel) {
  if (leastLevel >= 40) return 4;
  if (leastLevel >= 30) return 3;
  if (leastLevel >= 20) return 2;
  return leastLevel >= 10 ? 1.5f : 1;
}

void AddInscription(const InventoryItem& it, int attackUnit, int leastLevel, SpiritSum& spirit) {
  const int stars = it.specialSkillLv;
  if (stars > 0)
    spirit.Add(AtkMax, float(stars) * (float(attackUnit) * InscriptionFactor(leastLevel)) *
                           float(it.specialSkillIDs.size()));
}

}  // namespace

// Returns the main character's spirit power without equipment and skills. It comes from his insight
// and from each realm above the first. A better spirit root (linggen) raises the latter.
float SpiritOfBody(int insight, int realm, const LingGenData* root) {
  SpiritSum spirit;
  if (const XiuweiData* row = CsvManager::_instance->xiuweiData.Find(insight)) {
    spirit.Add(Str, float(row->_str));
    spirit.Add(Agi, float(row->_agi));
    spirit.Add(Int, float(row->_int));
    spirit.Add(Con, float(row->_con));
  }
  const float rootFactor = 1 + float(root ? root->jingjieRate : 0) / 10000;
  for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
    spirit.Add(type, rootFactor * float(attributesPerRealm * (realm - 1)));
  return spirit.sum;
}

// Returns the spirit power that the player has from pills of this kind.
float SpiritOfPills(const DanYaoData& pill, int swallowed) {
  constexpr uint32_t raisesStats = 1;
  if (pill.type != raisesStats) return 0;
  SpiritSum spirit;
  for (size_t i = 0; i < pill.proTypes.size(); ++i)
    spirit.Add(ToolManager::ProType(pill.proTypes[i]), float(pill.proNums.at(i) * swallowed));
  return spirit.sum;
}

// Returns the spirit power (see spirit.h) that a worn piece of equipment gives. leastLevel is the
// lowest enhancement level among all worn pieces, which strengthens the inscription.
int SpiritOfGear(const InventoryItem& it, int leastLevel) {
  // The unit for souls and inscriptions is a quarter of the attack of the sword in the series.
  const Inventory* sword = SwordOfSeries(it.invetory->id);
  if (!sword) return 0;  // a mistake in the table, since each series has a sword
  const int attackUnit = sword->proNums.empty() ? 0 : sword->proNums[0] / 4;

  SpiritSum spirit;
  AddOwnStats(it, spirit);
  AddGems(it, spirit);
  AddSouls(it, attackUnit, spirit);
  AddInscription(it, attackUnit, leastLevel, spirit);
  return Truncate(spirit.sum);
}

// Returns the spirit power of a treasure's part. From +10 on, each realm of the player adds some.
int SpiritOfPart(const InventoryItem& it, int realm) {
  const MagicWeaponPart& part = *it.magicWeaponPartItem->magicweaponPart;
  const int enhanced = it.strengthLevel;
  const int stat = Truncate((1 + StrengthRate(enhanced)) * float(part.proValue));
  const int perRealm = enhanced >= 40   ? 300
                       : enhanced >= 30 ? 150
                       : enhanced >= 20 ? 100
                       : enhanced >= 10 ? 50
                                        : 0;
  return Truncate(ToolManager::ComputDuJieLingQi(part.battleType, float(stat)) +
                  float(realm * perRealm));
}
