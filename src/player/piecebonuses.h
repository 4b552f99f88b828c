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

// Returns how much immortal essence (xianyuan) a treasure gives its wearer, who spends it on his
// strongest skills in fights. Only an ascended treasure gives any.
int EssenceOf(const MagicWeaopnItem& treasure);

// --- What all gems or souls of a piece give together, in addition to their own stats ---

// Returns the lowest level among the gems in a piece of equipment, or -1 if it has fewer than four
// gems.
int GemSetLevel(const InventoryItem& it);

// One step of a bonus that depends on a level: from `level` on, the bonus is higher by `gain`
// percent. The gains of all reached steps add up. For example, gemTiers makes the gems in a piece
// of equipment 100% stronger if the lowest of them has level 6.
struct BonusTier {
  int level, gain;
};
inline constexpr BonusTier gemTiers[] = {{4, 50}, {6, 50}, {8, 100}, {10, 100}};

// Returns the additional bonus for a piece of equipment with four gems, in percent. Each type of
// equipment has its own stat for this bonus, such as the critical rate for rings. level is the
// lowest level among the four gems.
float GemSetBonus(EquipType place, int level);

// Returns by how many percent the gems in a piece of equipment become stronger. Both the sum of
// their levels and the lowest of these levels count.
int GemGain(const InventoryItem& it);

// Returns the id of the passive skill that a piece of equipment gives when its five slots contain
// souls that belong to the same suit. Otherwise returns 0.
int SoulSuitSkill(const InventoryItem& it);

// Returns the lowest enhancement level among the worn items of a type, or 0 if a slot is empty.
// levels has the level of each worn item. isHero is true for the main character, who has more slots
// than a partner.
int LeastEnhanced(const std::vector<int>& levels, InventoryType kind, bool isHero);

// Returns by how many percent the level of a piece of equipment strengthens an attribute of its
// inscription. Only plain amounts become stronger, such as attack or hit points. For rates, such as
// the critical rating (暴击等级), the result is 0.
int InscriptionGainOfLevel(const InventoryItem& it, BattleInfoType attribute);

// Enhanced equipment makes all inscriptions stronger. The worn piece with the lowest enhancement
// level decides: 50% from level 10 on, another 50% from level 20 on, and so on.
inline constexpr BonusTier inscriptionTiers[] = {{10, 50},  {20, 50},  {30, 100},
                                                 {40, 100}, {50, 150}, {60, 150}};
int InscriptionGain(int leastLevel);

// Enhanced parts of a treasure have stronger hidden stats. The worn part with the lowest
// enhancement level decides: 50% from level 30 on, another 50% from level 40 on, and so on.
inline constexpr BonusTier hiddenTiers[] = {{30, 50}, {40, 50}, {50, 100}, {60, 100}};
int HiddenGain(int leastLevel);

// A blood sacrifice (xueji) increases the first stat of a piece of equipment by 5%.
constexpr float bloodShare = 0.05f;

// Returns by how many percent the holy souls (shenghun) in an inscription are strengthened. There
// are three of them, and the one with the lowest level decides: 20% for every ten levels, but at
// most 60%.
int HolySoulGain(const InventoryItem& it);
