#pragma once

#include <cstdint>

// What is recharged is counted in the stones that it buys.
constexpr int32_t stonesPerYuan = 10;
