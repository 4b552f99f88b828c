#pragma once

#include <cstdint>

// How often a day the player can search for small worlds, and how many he finds.
constexpr int32_t patrolsADay = 1, worldsOfPatrol = 6;
