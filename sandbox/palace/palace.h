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

// Whether the player is an immortal, who founds a palace and may hold one of the posts above.
bool IsImmortal(const Player& player);

// Puts a nest of beasts into the garden of the player's palace. False for other items, and for
// players who have no palace yet.
bool KeepNests(Visit& visit, int32_t item, int32_t count);

// Some dungeons lie in ruins that the player holds from his palace, and may be entered only so
// often each day.
bool MayEnterMansion(const Player& player, int32_t mansion);
void LeaveMansion(Visit& visit);

// What buildings of the palace do by being there: they make its owner stronger, and his practice
// brings so many percent more.
void AddPalace(const Player& player, BattleProperty& stats);
int32_t PracticeBonus(const Player& player);
// What the player's peach garden adds to the reward of its tasks.
std::vector<GameServerMessage::ItemInfo> PeachesFor(const Task& task, const Player& player);
// By how many percent a fight there is likelier to bring more, thanks to the player's tower of
// immortals.
int32_t SpoilsBonus(const Visit& visit, int32_t combatPoint);
