#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <utility>

class CsvManager;

// The amount of each element, in the order metal (金), water (水), wood (木), fire (火), earth
// (土). Each element strengthens the next one and weakens the one after that.
using Elements = std::array<int, 5>;

// Returns the elements of a mixture of herbs. Each herb is given by its item id and its count.
Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs);
