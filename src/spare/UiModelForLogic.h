#pragma once

#include <string_view>

struct ShopItemData;

class UiModelForLogic {
 public:
  // Tells the player what he has bought. `verb` is 兑换 (exchange) or 充值 (top-up).
  static void ShowBought(const ShopItemData& row, std::string_view verb);
};
