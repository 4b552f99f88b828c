#pragma once

#include <cstdint>
#include <vector>

class InventoryItem;
enum class BattleInfoType : int32_t;
enum class EquipType : int32_t;
enum class InventoryType : int32_t;
struct MagicWeaopnItem;

// The abilities of a worn piece: its special effect, those that were sealed in it, and the secret
// arts of a treasure that its level, its wearer or its ascension has unlocked. wearer is the id of
// a hero.
std::vector<int> AbilitiesOf(const InventoryItem& it, int wearer);

// The immortal essence that an ascended treasure gives its wearer.
int EssenceOf(const MagicWeaopnItem& treasure);

// What the gems or souls of a piece give together, besides their own stats.

// The lowest level among the gems of a piece, or -1 unless all four holes have one.
int GemSetLevel(const InventoryItem& it);

// From each of these levels on, all gems of the piece gain so many percent more.
struct BonusTier {
  int level, gain;
};
inline constexpr BonusTier gemTiers[] = {{4, 50}, {6, 50}, {8, 100}, {10, 100}};

// How many percent four gems of that level add to the stat of their place. It is more for some
// places.
float GemSetBonus(EquipType place, int level);

// By how many percent the gems of a piece are strengthened.
int GemGain(const InventoryItem& it);

// The passive skill that five souls of one suit give, or 0.
int SoulSuitSkill(const InventoryItem& it);

// The enhancement level that all worn pieces of a kind have reached, or 0 while too few are worn.
// levels has that of each worn piece.
int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero);

// By how many percent the level of a piece strengthens an attribute of its inscription. Only
// amounts grow, like those of gear. Ratings such as 暴击等级 don't.
int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute);

// From each of these enhancement levels on, if all worn gear has reached it, inscriptions gain so
// many percent more.
inline constexpr BonusTier inscriptionTiers[] = {{10, 50},  {20, 50},  {30, 100},
                                                 {40, 100}, {50, 150}, {60, 150}};
int InscriptionGain(int leastLevel);

// The same for the parts of treasures and their hidden stats.
inline constexpr BonusTier hiddenTiers[] = {{30, 50}, {40, 50}, {50, 100}, {60, 100}};
int HiddenGain(int leastLevel);

// The share of a piece's first stat that a blood sacrifice adds.
constexpr float bloodShare = 0.05f;

// By how many percent the holy souls of a piece are strengthened. The lowest of the three counts.
int HolySoulGain(const InventoryItem& it);
