#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <utility>

class CsvManager;

// The amounts of metal (金), water (水), wood (木), fire (火) and earth (土), in this order.
using Elements = std::array<int, 5>;

Elements Mix(const CsvManager& tables, std::span<const std::pair<int32_t, int32_t>> herbs);
