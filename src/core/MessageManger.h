#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace GameServerMessage {
struct ItemInfo;
}

// Toasts: short notes that float over everything for a few seconds.
class MessageManger {
 public:
  static void Show(std::string_view text);
  static void ShowRed(std::string_view text);  // for what has changed about a character
  // Shows "获得…x…", after the title.
  static void ShowAddItem(int id, int64_t count, std::string_view title = {});
  static void ShowInventory(const std::vector<GameServerMessage::ItemInfo>& items,
                            std::string_view title = {});
};
