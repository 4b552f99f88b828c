#pragma once

#include <cstdint>

// The packs of last year, one for each tier. Players who bought one get a compensation, once.
constexpr int32_t packsOfLastYear[] = {4054, 4055, 4056};
