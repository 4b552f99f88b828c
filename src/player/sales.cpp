#include "player/sales.h"

#include "config/item.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/dress.h"

int SaleGainOf(int title) {
  constexpr int profiteer = 1033, pedlar = 1051;
  return title == profiteer ? 100 : title == pedlar ? 10 : 0;
}

int64_t SalePrice(const Inventory& kind) {
  int percent = 100;
  if (kind.InventoryType == InventoryType::Equip)
    for (const auto& [id, title] : PlayerInfoForSocket::_instance->chenghaoItem)
      if (title->isActive) percent += SaleGainOf(id);
  return int64_t{kind.salePrice} * percent / 100;
}
