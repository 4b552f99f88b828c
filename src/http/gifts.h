#pragma once

#include <cstdint>
#include <vector>

// Changes the offline game, which is saved on the device. Add gives items to its player.
namespace Gifts {
void Add(const std::vector<int32_t>& ids, const std::vector<int32_t>& nums);
void DeleteFiles();  // deletes the offline game of the current account
}  // namespace Gifts
