/*
 * Registers three item pages by name; two also pass a title, while the third sets its layer
 * instead.
 */
#include "features/items/InventoryUI.h"
#include "features/items/PackageInventoryInfo.h"
#include "features/items/SellItemPanel.h"
#include "features/items/items.h"

void RegisterItems() {
  MyLauncher::Add<InventoryUI>("InventoryUI", "背包");
  MyLauncher::Add<PackageInventoryInfo>("PackageInventoryInfo").On(Layer::Dialog).MadeWith("003");
  MyLauncher::Add<SellItemPanel>("SellItemPanel", "出售");
}
