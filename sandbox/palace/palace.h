#pragma once

#include <cstdint>
#include <vector>

class Visit;
class BattleProperty;
struct Player;
struct Task;

namespace GameServerMessage {
struct ItemInfo;
}

bool IsImmortal(const Player& player);

// If this item is the nest of a spirit beast, puts it into the garden of the player's palace.
// Otherwise returns false, because the item belongs in his bag.
bool KeepNests(Visit& visit, int32_t item, int32_t count);

// Returns whether the player can still enter this mansion's dungeon today. LeaveMansion uses up one
// of his attempts.
bool MayEnterMansion(const Player& player, int32_t mansion);
void LeaveMansion(Visit& visit);

// Adds the stats that the player gets from his palace.
void AddPalace(const Player& player, BattleProperty& stats);
// Returns the bonus on the cultivation points that the player gains by practising, in percent.
int32_t PracticeBonus(const Player& player);
// Returns the peaches for a task in the peach garden, and none for other tasks.
std::vector<GameServerMessage::ItemInfo> PeachesFor(const Task& task, const Player& player);
// A building in the player's palace brings him more loot from the fights in one tower. Returns the
// additional chance in percent, or 0 if `combatPoint` is another fight.
int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint);
