#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <utility>
#include <vector>

// Pairs the ids in one column with the counts in another one. Entries with the id 0 are left out:
//
//   for (auto [id, count] : Counted(chest.inventoryIDs, chest.inventoryNums)) …
inline std::vector<std::pair<int32_t, int32_t>> Counted(std::span<const int32_t> ids,
                                                        std::span<const int32_t> counts) {
  std::vector<std::pair<int32_t, int32_t>> counted;
  for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
    if (ids[i] != 0) counted.emplace_back(ids[i], counts[i]);
  return counted;
}
