#pragma once

#include <cstdint>

// What the mirror of a palace finds.
constexpr int32_t patrolsADay = 1, worldsOfPatrol = 6;
