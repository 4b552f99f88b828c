#pragma once

#include <cstdint>

// The offices that a player can hold in a sect, from the lowest to the highest.
namespace Post {
constexpr int32_t handyman = 1101;        // 杂役
constexpr int32_t outerDisciple = 1102;   // 外门弟子
constexpr int32_t innerDisciple = 1201;   // 内门弟子
constexpr int32_t steward = 1202;         // 执事
constexpr int32_t chosenDisciple = 1301;  // 真传弟子
constexpr int32_t protector = 1302;       // 护法
constexpr int32_t elder = 1401;           // 长老
constexpr int32_t guest = 1402;           // 客卿
constexpr int32_t deputy = 1501;          // 副掌门
constexpr int32_t highElder = 1502;       // 太上长老
constexpr int32_t head = 1601;            // 掌门
}  // namespace Post
