#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <utility>

class CsvManager;

// How much there is of each: 金, 水, 木, 火, 土. Each feeds the next one and overcomes the one
// after that.
using Elements = std::array<int, 5>;

// What these herbs are together, by the ids of their items and how many of each.
Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs);
