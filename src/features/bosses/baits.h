#pragma once

#include <array>

// The baits for the fishing places, in the order of the table diaoyuPoolData.
inline constexpr std::array baits = {"神仙醉", "鱼戏水", "莲叶间", "神仙倒",
                                     "天仙配", "今朝有", "水中云", "万丈钩"};
