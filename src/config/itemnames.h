#pragma once

#include <cstdint>
#include <string>
#include <vector>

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
