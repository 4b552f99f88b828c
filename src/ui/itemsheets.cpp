#include "config/csvmanager.h"
#include "config/item.h"
#include "engine/Log.h"
#include "player/itemtexts.h"
#include "ui/MyLauncher.h"

// Shows the details of an item that the player doesn't own, such as a reward.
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
