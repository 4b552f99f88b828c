#pragma once

#include <cstdint>

// How often a day the mirror of a palace searches, and how many small worlds it finds each time.
constexpr int32_t patrolsADay = 1, worldsOfPatrol = 6;
