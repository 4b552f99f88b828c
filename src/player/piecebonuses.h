#pragma once

#include <cstdint>
#include <vector>

class InventoryItem;
enum class BattleInfoType : int32_t;
enum class EquipType : int32_t;
enum class InventoryType : int32_t;
struct MagicWeaopnItem;

// Returns the ids of the abilities that a worn item gives its wearer: its special effects, and the
// secret techniques of a treasure that are unlocked. wearer is the hero id, because some techniques
// only work for one hero.
std::vector<int> AbilitiesOf(const InventoryItem& it, int wearer);

// Returns the immortal essence (xianyuan) that an ascended treasure gives its wearer.
int EssenceOf(const MagicWeaopnItem& treasure);

// --- What all gems or souls of a piece give together, in addition to their own stats ---

// Returns the lowest level among the gems of a piece, or -1 if it has fewer than four gems.
int GemSetLevel(const InventoryItem& it);

// A level from which a bonus is higher by `gain` percent. The gains of all reached levels add up.
// gemTiers strengthens the gems of a piece, depending on the lowest level among them.
struct BonusTier {
  int level, gain;
};
inline constexpr BonusTier gemTiers[] = {{4, 50}, {6, 50}, {8, 100}, {10, 100}};

// Returns how many percent four gems add to the stat that belongs to this type of equipment. level
// is the lowest level among the gems. Some types get a higher bonus.
float GemSetBonus(EquipType place, int level);

// Returns by how many percent the gems of a piece are strengthened.
int GemGain(const InventoryItem& it);

// Returns the passive skill that five souls of one suit give together, or 0.
int SoulSuitSkill(const InventoryItem& it);

// Returns the lowest enhancement level among the worn items of a type, or 0 if a slot is empty.
// levels has the level of each worn item.
int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero);

// Returns by how many percent the level of a piece strengthens an attribute of its inscription. It
// is 0 for ratings, such as 暴击等级. Only amounts grow, such as attack or hit points.
int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute);

// Bonuses in percent for all inscriptions. Each one counts when all worn equipment has reached its
// enhancement level.
inline constexpr BonusTier inscriptionTiers[] = {{10, 50},  {20, 50},  {30, 100},
                                                 {40, 100}, {50, 150}, {60, 150}};
int InscriptionGain(int leastLevel);

// Bonuses in percent for the hidden stats of treasure parts. Each one counts when all worn parts
// have reached its enhancement level.
inline constexpr BonusTier hiddenTiers[] = {{30, 50}, {40, 50}, {50, 100}, {60, 100}};
int HiddenGain(int leastLevel);

// The share of the first stat of a piece that a blood sacrifice (xueji) adds.
constexpr float bloodShare = 0.05f;

// Returns by how many percent the holy souls in an inscription are strengthened. The lowest of the
// three souls decides.
int HolySoulGain(const InventoryItem& it);
