#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <utility>
#include <vector>

// Joins the ids and counts of two columns. The id 0 is left out:
//
//   for (auto [id, count] : Counted(chest.inventoryIDs, chest.inventoryNums)) …
inline std::vector<std::pair<int32_t, int32_t>> Counted(std::span<const int32_t> ids,
                                                        std::span<const int32_t> counts) {
  std::vector<std::pair<int32_t, int32_t>> counted;
  for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
    if (ids[i] != 0) counted.emplace_back(ids[i], counts[i]);
  return counted;
}
