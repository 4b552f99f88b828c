#pragma once

#include <cstdint>
#include <vector>

class InventoryItem;
enum class BattleInfoType : int32_t;
enum class EquipType : int32_t;
enum class InventoryType : int32_t;
struct MagicWeaopnItem;

std::vector<int> AbilitiesOf(const InventoryItem& it, int wearer);

// Returns a treasure's immortal essence, which its wearer spends on his strongest skills.
int EssenceOf(const MagicWeaopnItem& treasure);

// --- What all gems or souls of a piece give together, in addition to their own stats ---

int GemSetLevel(const InventoryItem& it);

// One step of a bonus: from this `level` on, the bonus is higher by `gain` percentage points.
struct BonusTier {
  int level, gain;
};
inline constexpr BonusTier gemTiers[] = {{4, 50}, {6, 50}, {8, 100}, {10, 100}};

// Returns the bonus in percent for four gems in one piece. `level` is the lowest of their levels.
float GemSetBonus(EquipType place, int level);

// Returns by how many percent the gems in this item are strengthened. It rises with their levels.
int GemGain(const InventoryItem& it);

// The sets of souls have consecutive ids, from grade 1 on. Those of yang begin at firstYangSet.
constexpr int firstYangSet = 1201, firstYinSet = 1301;
constexpr int GradeOfSoulSet(int set) {
  return set - (set < firstYinSet ? firstYangSet : firstYinSet) + 1;
}

int SoulSuitSkill(const InventoryItem& it);

// Returns the lowest enhancement level of a character's worn items, or 0 if a slot is empty.
// `kind` (equipment or parts of treasures) and isHero decide how many slots he has.
int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero);

int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute);

// The effect of inscriptions rises with leastLevel, the lowest enhancement level of all worn
// equipment. The steps add up: at level 20, the effect is greater by 50% + 50%.
inline constexpr BonusTier inscriptionTiers[] = {{10, 50},  {20, 50},  {30, 100},
                                                 {40, 100}, {50, 150}, {60, 150}};
int InscriptionGain(int leastLevel);

// The parts of treasures have hidden stats. These rise with leastLevel, the lowest enhancement
// level of all worn parts. The steps add up: at level 40, the stats are higher by 50% + 50%.
inline constexpr BonusTier hiddenTiers[] = {{30, 50}, {40, 50}, {50, 100}, {60, 100}};
int HiddenGain(int leastLevel);

// A blood sacrifice (xueji) increases the first stat of a piece of equipment by 5%.
constexpr float bloodShare = 0.05f;

// Holy souls (shenghun) strengthen the inscription on an item. When all souls in the item have
// reached level 10, 20 or 30, their effect increases. Returns by how many percent.
int HolySoulGain(const InventoryItem& it);
