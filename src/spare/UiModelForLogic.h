#pragma once

#include <string_view>

struct ShopItemData;

// Shows messages that are the same for the replies to several types of requests.
class UiModelForLogic {
 public:
  // Shows the player's purchase. `verb` is 兑换 (exchange) or 充值 (top-up).
  static void ShowBought(const ShopItemData& row, std::string_view verb);
};
