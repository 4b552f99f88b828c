#pragma once

#include <cstdint>

// The packs of last year, one for each tier. Whoever bought one is owed something, once.
constexpr int32_t packsOfLastYear[] = {4054, 4055, 4056};
