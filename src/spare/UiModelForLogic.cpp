#include "spare/UiModelForLogic.h"

#include "config/shop.h"
#include "core/MessageManger.h"
#include "player/PlayerInfoForSocket.h"

void UiModelForLogic::ShowBought(const ShopItemData& row, std::string_view verb) {
  const auto& bought = PlayerInfoForSocket::_instance->shopBuyTimesData();
  const auto times = bought.find(row.id);
  const bool isFirst = times == bought.end() || times->second->foreverTimes < 1;
  const int bonus = isFirst && row.value01 > 0 ? row.value01 : row.value02;
  if (bonus > 0) MessageManger::Show(fmt::format("灵石+{}", bonus + row.price * 10));
  MessageManger::Show(fmt::format("恭喜您，{} {} 成功！", verb, row.name));
}
