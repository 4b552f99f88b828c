#pragma once

#include <cstdint>

// At the inn the player pays spirit tickets to help random heroes. They thank him with items, and
// sometimes one becomes his partner.
constexpr int32_t ticketsForHelp = 48;  // the price of helping once
constexpr int32_t helpsInARow = 10;
constexpr int32_t neverAtInn = 109;  // the id of a hero who never comes to the inn
