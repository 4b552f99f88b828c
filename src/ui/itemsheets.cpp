#include "config/item.h"
#include "player/itemtexts.h"
#include "ui/MyLauncher.h"

// The sheet of a kind that nobody owns yet, such as a reward. It gets the id as its first
// parameter.
void ToolManager::ShowInventoryCfg(int id) {
  const Inventory* row = Tables().inventory.Find(id);
  if (!row) return Log::Error("there is no item {}", id);
  switch (row->InventoryType) {
    case InventoryType::Equip:
      return MyLauncher::BaseCreatorShow("ChakanEquipInfoPanel", id);
    case InventoryType::MagicWeapon:
      return MyLauncher::BaseCreatorShow("ChakanFabaoInfoPanel", id);
    case InventoryType::MagicWeaponPart:
      return MyLauncher::BaseCreatorShow("ChakanFabaoPartInfoPanel", id);
    default:
      return MyLauncher::BaseCreatorShow("ChakanDaoJuInfoPanel", id);
  }
}
