#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
}

// Toasts: short messages that appear above everything else for a few seconds.
class MessageManger {
 public:
  static void Show(std::string_view text);
  static void ShowRed(std::string_view text);  // for changes of a character's values
  // Shows that the player has got an item, such as 获得灵石袋x3.
  static void ShowAddItem(int id, int64_t count, std::string_view title = {});
  static void ShowInventory(const std::vector<GameServerMessage::ItemInfo>& items,
                            std::string_view title = {});
};
