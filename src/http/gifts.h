#pragma once

#include <cstdint>
#include <vector>

// Adds items to the offline version of the game, which is kept on the device.
namespace Gifts {

void Add(const std::vector<int32_t>& ids, const std::vector<int32_t>& nums);
void DeleteFiles();  // deletes the offline game of the current account

}  // namespace Gifts
