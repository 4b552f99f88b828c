#pragma once

#include <cstdint>
#include <vector>

// What the account service gives and takes. The older game that the device keeps has it.
namespace Gifts {

void Add(const std::vector<int32_t>& ids, const std::vector<int32_t>& nums);
void DeleteFiles();  // those of the account that is logged in

}  // namespace Gifts
