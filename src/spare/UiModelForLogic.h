#pragma once

#include <string_view>

struct ShopItemData;

// What several answers of the server do on the screen. The widget that asked refreshes itself: it
// says so when it asks, with Request::Then.
class UiModelForLogic {
 public:
  // After a purchase: the bonus, if there is one, and that it went well. The verb is 兑换 or 充值.
  static void ShowBought(const ShopItemData& row, std::string_view verb);
};
