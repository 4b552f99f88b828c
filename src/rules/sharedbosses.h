#pragma once

#include <array>
#include <initializer_list>

// Bosses that the whole server fights together. All times are in seconds.

constexpr int protectedSeconds = 300;                   // in which a new boss loses nothing
constexpr int restAfterBoss = 20, restAfterDemon = 40;  // the pause between two attacks of a player

// When the bosses come: seconds of the day in China.
constexpr int dogComes = 18 * 3600, snowMonsterComes = 18 * 3600 + 30 * 60;
constexpr std::initializer_list<int> demonsCome = {12 * 3600, 21 * 3600};

// The heavenly dog consists of several bosses that come one after the other.
constexpr int firstDog = 8001, lastDog = 8003;

// The share of a boss's full hit points that a player must have struck off for each of the three
// rewards.
using DamageShares = std::array<float, 3>;
constexpr DamageShares sharesOfDog = {0.001f, 0.002f, 0.003f},
                       sharesOfDemon = {0.002f, 0.005f, 0.01f};
