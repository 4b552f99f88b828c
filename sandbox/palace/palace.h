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

// Puts the nest of a spirit beast into the palace's garden. Returns false for other items.
bool KeepNests(Visit& visit, int32_t item, int32_t count);

// Returns whether the player can still enter this mansion's dungeon today. LeaveMansion counts it.
bool MayEnterMansion(const Player& player, int32_t mansion);
void LeaveMansion(Visit& visit);

void AddPalace(const Player& player, BattleProperty& stats);
// Returns the bonus on the cultivation points that the player gains by practising, in percent.
int32_t PracticeBonus(const Player& player);
// Returns the peaches for a task in the peach garden, and none for other tasks.
std::vector<GameServerMessage::ItemInfo> PeachesFor(const Task& task, const Player& player);
int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint);
