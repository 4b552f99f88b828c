#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <utility>

class CsvManager;

// How much there is of each element: 金 metal, 水 water, 木 wood, 火 fire, 土 earth. Each feeds the
// next one and overcomes the one after that.
using Elements = std::array<int, 5>;

// Mixes herbs, given by the ids of their items and how many of each.
Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs);
