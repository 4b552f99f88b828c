#pragma once

#include <cstdint>
#include <vector>

class InventoryItem;
enum class BattleInfoType : int32_t;
enum class EquipType : int32_t;
enum class InventoryType : int32_t;
struct MagicWeaopnItem;

// What a worn piece can do by itself: its special effect, those that were put into it, and the
// secret arts of a treasure that its level, its wearer or its ascension has woken.
std::vector<int> AbilitiesOf(const InventoryItem& it, int wearer);

// The immortal essence that an ascended treasure gives its wearer.
int EssenceOf(const MagicWeaopnItem& treasure);

// What gems and souls give together, beyond each one's own.

// The lowest level among the gems of a piece, when all its four holes have one; else -1.
int GemSetLevel(const InventoryItem& it);

// From each of these levels on, all gems of such a piece gain so many percent more.
struct BonusTier {
  int level, gain;
};
inline constexpr BonusTier gemTiers[] = {{4, 50}, {6, 50}, {8, 100}, {10, 100}};

// What the special stat of such a piece gains, in percent. For some places it is more.
float GemSetBonus(EquipType place, int level);

// What each gem of the piece gains, in percent.
int GemGain(const InventoryItem& it);

// The skill that five souls of one suit wake; 0 when they don't.
int SoulSuitSkill(const InventoryItem& it);

// The level that all worn pieces of a kind have reached, given by the levels of each: 0 while too
// few are worn.
int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero);

// What an attribute of its inscription gains by the level of the piece, in percent. Amounts grow as
// those of gear do; 暴击等级 and the like don't.
int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute);

// From each of these levels on, to which all worn gear is enhanced, inscriptions gain so many
// percent more.
inline constexpr BonusTier inscriptionTiers[] = {{10, 50},  {20, 50},  {30, 100},
                                                 {40, 100}, {50, 150}, {60, 150}};
int InscriptionGain(int leastLevel);

// The same for the parts of treasures and what they hide.
inline constexpr BonusTier hiddenTiers[] = {{30, 50}, {40, 50}, {50, 100}, {60, 100}};
int HiddenGain(int leastLevel);

// The blood of a sacrifice gives such a share of the piece's first stat.
constexpr float bloodShare = 0.05f;

// What the holy souls of a piece gain, in percent, by how far the lowest of the three has come.
int HolySoulGain(const InventoryItem& it);
