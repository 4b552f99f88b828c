#pragma once

#include <cstdint>

// The ids of three gift packs that were sold last year. A player who bought one of them can claim a
// compensation for it, once.
constexpr int32_t packsOfLastYear[] = {4054, 4055, 4056};
