/*
 * Prices items for sale, where only equipment gains from active titles.
 */
#include "player/sales.h"

#include "config/item.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/dress.h"
#include "rules/titlegains.h"

int64_t SalePrice(const Inventory& kind) {
  int percent = 100;
  if (kind.InventoryType == InventoryType::Equip)
    for (const auto& [id, title] : PlayerInfoForSocket::_instance->chenghaoItem)
      if (title->isActive) percent += GainsOf(id).sale;
  // Bonuses add up: two titles of 5 make 110 percent, and a price of 15 then gives 16.
  return int64_t{kind.salePrice} * percent / 100;
}
