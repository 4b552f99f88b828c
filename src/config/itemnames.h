#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "rules/gifts.h"

namespace GameServerMessage {
struct ItemInfo;
}

// What is said of items: 聚灵丹x3. One that the tables don't know has no name, and is left out.
enum class Ink { Plain, Quality };  // quality: in its colour

std::string ItemName(int id, Ink ink = Ink::Plain);
std::string ItemName(int id, int64_t count, Ink ink = Ink::Plain);
std::string ItemNames(const std::vector<std::pair<int32_t, int32_t>>& counted, Ink ink = Ink::Plain,
                      std::string_view between = "、");
std::string ItemNames(const std::vector<GameServerMessage::ItemInfo>& items, Ink ink = Ink::Plain,
                      std::string_view between = "、");

// Purses open as they arrive: 灵石袋x3 brings 灵石x300.
std::string GainName(int id, int64_t count);
// Gifts in the words of a page, which name them in their order and leave places for the numbers:
// 灵石{}，金钱{}万. What they don't name stands behind them.
std::string GiftText(Gifts gifts, std::string_view words = "", int times = 1);
