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

// Returns whether the player is an immortal. Only immortals have a palace.
bool IsImmortal(const Player& player);

// Puts nests of spirit beasts into the palace's garden. Returns false if that isn't possible.
bool KeepNests(Visit& visit, int32_t item, int32_t count);

// A mansion's dungeon can be entered a few times a day. LeaveMansion counts the visits.
bool MayEnterMansion(const Player& player, int32_t mansion);
void LeaveMansion(Visit& visit);

// What the palace's buildings add to the player's stats and, in percent, to his practice.
void AddPalace(const Player& player, BattleProperty& stats);
int32_t PracticeBonus(const Player& player);
// Returns the additional peaches for a task of the player's peach garden.
std::vector<GameServerMessage::ItemInfo> PeachesFor(const Task& task, const Player& player);
// Returns by how many percent the palace increases the chance of more loot.
int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint);
