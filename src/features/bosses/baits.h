#pragma once

#include <array>

// The names of the baits for fishing. Each bait belongs to one fishing place, and they are in the
// order of the places in the table diaoyuPoolData.
inline constexpr std::array baits = {"神仙醉", "鱼戏水", "莲叶间", "神仙倒",
                                     "天仙配", "今朝有", "水中云", "万丈钩"};
