/*
 * Fills the icon and the caption below it, either from an owned item or from the configuration row
 * `id`.
 */
#include "features/equipment/SetEquipIcon.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "player/InventoryItem.h"

void SetEquipIcon::SetEquipIconShow(const InventoryItem& it) {
  equipedIcon.Show(it);
  SetText(it.invetory->equipTypeName);
}

void SetEquipIcon::SetEquipIconShow(int id) {
  const Inventory& row = CsvManager::_instance->inventory[id];
  equipedIcon.Show(row);
  SetText(row.equipTypeName);
}
