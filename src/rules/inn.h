#pragma once

#include <cstdint>

// At the inn the player helps heroes, one by one or many in a row.
constexpr int32_t ticketsForHelp = 48;  // the price of helping once
constexpr int32_t helpsInARow = 10;
constexpr int32_t neverAtInn = 109;  // a hero who never comes there
