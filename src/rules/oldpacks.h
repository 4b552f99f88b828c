#pragma once

#include <cstdint>

// The ids of gift packs that were sold last year. For each of these packs that a player bought, he
// can claim an additional present.
constexpr int32_t packsOfLastYear[] = {4054, 4055, 4056};
