/*
 * Fills a row with an item's icon and its requirement.
 */
#include "features/equipment/FenJieInventoryItemUI.h"

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "player/InventoryItem.h"

void FenJieInventoryItemUI::SetInfo(const Shared<InventoryItem>& it) {
  const Inventory& row = *it->invetory;
  icon.Show(*it);
  // With jingJieLv 0 and lv 60, the text is 60级.
  itName.SetText(row.jingJieLv >= 1 ? CsvManager::_instance->jingJieData[row.jingJieLv].name
                                    : fmt::format("{}级", row.lv));
}
