#pragma once

#include <array>
#include <initializer_list>

// Bosses that the whole server fights together. All times are in seconds.

constexpr int protectedSeconds = 300;                   // in which a new one loses nothing
constexpr int restAfterBoss = 20, restAfterDemon = 40;  // until the same player may attack again

// When they come, by the clocks of China.
constexpr int dogComes = 18 * 3600, snowMonsterComes = 18 * 3600 + 30 * 60;
constexpr std::initializer_list<int> demonsCome = {12 * 3600, 21 * 3600};

// The heavenly dog is several bosses, one after the other.
constexpr int firstDog = 8001, lastDog = 8003;

// What one must have struck off a boss, of its full hit points, for each of its rewards.
using DamageShares = std::array<float, 3>;
constexpr DamageShares sharesOfDog = {0.001f, 0.002f, 0.003f},
                       sharesOfDemon = {0.002f, 0.005f, 0.01f};
