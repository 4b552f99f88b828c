#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "rules/gifts.h"

namespace GameServerMessage {
struct ItemInfo;
}

enum class Ink { Plain, Quality };  // Quality: with the colour of the quality

std::string ItemName(int id, Ink ink = Ink::Plain);
std::string ItemName(int id, int64_t count, Ink ink = Ink::Plain);
std::string ItemNames(const std::vector<std::pair<int32_t, int32_t>>& counted, Ink ink = Ink::Plain,
                      std::string_view between = "、");
std::string ItemNames(const std::vector<GameServerMessage::ItemInfo>& items, Ink ink = Ink::Plain,
                      std::string_view between = "、");

// Like ItemName, but a purse is shown as its content: 灵石袋x3 becomes 灵石x300.
std::string GainName(int id, int64_t count);
std::string GiftText(Gifts gifts, std::string_view words = "", int times = 1);
