#pragma once

#include <cstdint>

// At the inn the player pays to help heroes, who are chosen at random. They thank him with items.
constexpr int32_t ticketsForHelp = 48;  // the price of helping once
constexpr int32_t helpsInARow = 10;
constexpr int32_t neverAtInn = 109;  // the id of a hero who never comes to the inn
