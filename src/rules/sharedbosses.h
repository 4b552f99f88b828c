#pragma once

#include <array>
#include <initializer_list>

// Bosses that all players of a server fight together. All times are in seconds.

constexpr int protectedSeconds = 300;  // for this long a new boss can't lose hit points
constexpr int restAfterBoss = 20, restAfterDemon = 40;  // the pause between two attacks of a player

// When the bosses appear, in seconds of the day in Chinese time.
constexpr int dogComes = 18 * 3600, snowMonsterComes = 18 * 3600 + 30 * 60;
constexpr std::initializer_list<int> demonsCome = {12 * 3600, 21 * 3600};

// The heavenly dog is fought in several stages. Each stage is a boss with its own id.
constexpr int firstDog = 8001, lastDog = 8003;

// A player can claim three rewards for taking these shares of the boss's hit points himself.
using DamageShares = std::array<float, 3>;
constexpr DamageShares sharesOfDog = {0.001f, 0.002f, 0.003f},
                       sharesOfDemon = {0.002f, 0.005f, 0.01f};
