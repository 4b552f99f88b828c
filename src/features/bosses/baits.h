#pragma once

#include <array>

// The names of the baits for fishing. Their order is that of the fishing places in diaoyuPoolData.
inline constexpr std::array baits = {"神仙醉", "鱼戏水", "莲叶间", "神仙倒",
                                     "天仙配", "今朝有", "水中云", "万丈钩"};
