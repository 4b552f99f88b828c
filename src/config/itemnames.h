#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "rules/gifts.h"

namespace GameServerMessage {
struct ItemInfo;
}

// The names of items in texts, such as 聚灵丹x3. An item that the tables don't know has no name and
// is left out.
enum class Ink { Plain, Quality };  // quality: in its colour

std::string ItemName(int id, Ink ink = Ink::Plain);
std::string ItemName(int id, int64_t count, Ink ink = Ink::Plain);
std::string ItemNames(const std::vector<std::pair<int32_t, int32_t>>& counted, Ink ink = Ink::Plain,
                      std::string_view between = "、");
std::string ItemNames(const std::vector<GameServerMessage::ItemInfo>& items, Ink ink = Ink::Plain,
                      std::string_view between = "、");

// Like ItemName, for something that the player has got. A purse opens at once, so 灵石袋x3 is
// 灵石x300.
std::string GainName(int id, int64_t count);
// Fills a page's own words for gifts, which name them in their order and leave places for the
// counts: 灵石{}，金钱{}万. Gifts beyond the words are added behind them.
std::string GiftText(Gifts gifts, std::string_view words = "", int times = 1);
