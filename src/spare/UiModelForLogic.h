#pragma once

#include <string_view>

struct ShopItemData;

// What several kinds of answers show. The widget that asked redraws itself, by Request::Then.
class UiModelForLogic {
 public:
  // Tells the player about a purchase and its bonus. The verb is 兑换 or 充值.
  static void ShowBought(const ShopItemData& row, std::string_view verb);
};
