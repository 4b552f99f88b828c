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

// Returns whether the player is an immortal. Only immortals have a palace and can hold an office in
// the immortal world.
bool IsImmortal(const Player& player);

// Puts a nest of spirit beasts into the garden of the player's palace. Returns false if the item is
// no nest, or if he has no palace yet.
bool KeepNests(Visit& visit, int32_t item, int32_t count);

// Immortals can take possession of ruined mansions. Each mansion has a dungeon, which its owner can
// enter only a few times a day. LeaveMansion counts this, so call it each time he leaves the
// dungeon.
bool MayEnterMansion(const Player& player, int32_t mansion);
void LeaveMansion(Visit& visit);

// Some buildings of the palace help its owner. AddPalace adds what they do for his stats.
// PracticeBonus returns by how many percent they increase the gain from his practice.
void AddPalace(const Player& player, BattleProperty& stats);
int32_t PracticeBonus(const Player& player);
// Returns the peaches that the player gets for a task in addition to its reward. Only tasks of his
// peach garden bring some.
std::vector<GameServerMessage::ItemInfo> PeachesFor(const Task& task, const Player& player);
// A tower in the player's palace can increase the chance that a fight brings more loot. Returns by
// how many percent it does so for this fight.
int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint);
