#pragma once

#include <cstdint>

// The inn, where heroes are helped one by one or many in a row.
constexpr int32_t ticketsForHelp = 48;  // each time
constexpr int32_t helpsInARow = 10;
constexpr int32_t neverAtInn = 109;  // a hero
