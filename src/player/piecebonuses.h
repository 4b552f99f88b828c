#pragma once

#include <cstdint>
#include <vector>

class InventoryItem;
enum class BattleInfoType : int32_t;
enum class EquipType : int32_t;
enum class InventoryType : int32_t;
struct MagicWeaopnItem;

// Returns the ids of the abilities that an item gives its wearer (a hero id).
std::vector<int> AbilitiesOf(const InventoryItem& it, int wearer);

// Returns a treasure's immortal essence, which its wearer spends on his strongest skills.
int EssenceOf(const MagicWeaopnItem& treasure);

// --- What all gems or souls of a piece give together, in addition to their own stats ---

// Returns the lowest level of the four gems in equipment, or -1 if there are fewer.
int GemSetLevel(const InventoryItem& it);

// From this level on, a bonus is higher by `gain` percent. All reached tiers add up.
struct BonusTier {
  int level, gain;
};
inline constexpr BonusTier gemTiers[] = {{4, 50}, {6, 50}, {8, 100}, {10, 100}};

// Returns the bonus for four gems in percent. level is the lowest of their levels.
float GemSetBonus(EquipType place, int level);

// Returns the bonus for high gem levels in percent. It strengthens all gems in the equipment.
int GemGain(const InventoryItem& it);

// Returns the id of the passive skill for five souls of the same suit, or 0.
int SoulSuitSkill(const InventoryItem& it);

// Returns the lowest of the worn items' levels, or 0 if a slot is empty. The main character
// (isHero) has more slots than a partner.
int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero);

// Returns by how many percent the equipment's level strengthens an attribute of its inscription.
int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute);

// The bonus for inscriptions, by the lowest enhancement level among worn equipment.
inline constexpr BonusTier inscriptionTiers[] = {{10, 50},  {20, 50},  {30, 100},
                                                 {40, 100}, {50, 150}, {60, 150}};
int InscriptionGain(int leastLevel);

// The bonus for hidden stats, by the lowest enhancement level among worn treasure parts.
inline constexpr BonusTier hiddenTiers[] = {{30, 50}, {40, 50}, {50, 100}, {60, 100}};
int HiddenGain(int leastLevel);

// A blood sacrifice (xueji) increases the first stat of a piece of equipment by 5%.
constexpr float bloodShare = 0.05f;

// Returns the bonus for holy souls (shenghun): 20% for every ten levels of the lowest, at most 60%.
int HolySoulGain(const InventoryItem& it);
