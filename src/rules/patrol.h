#pragma once

#include <cstdint>

// How often a day the player can search for small worlds, and how many he finds each time.
constexpr int32_t patrolsADay = 1, worldsOfPatrol = 6;
