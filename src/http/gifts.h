#pragma once

#include <cstdint>
#include <vector>

// Items that the account service gives. They go to the older game on the device
// (src/spare/localdb).
namespace Gifts {

void Add(const std::vector<int32_t>& ids, const std::vector<int32_t>& nums);
void DeleteFiles();  // the save of the account that is logged in

}  // namespace Gifts
