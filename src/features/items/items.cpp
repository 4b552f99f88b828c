#include "features/items/items.h"

#include "core/scenes.h"
#include "features/items/InventoryUI.h"
#include "features/items/PackageInventoryInfo.h"
#include "features/items/SellItemPanel.h"
#include "player/InventoryItem.h"
#include "rules/bag.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

// Registers the pages about the items in the bags, and what happens after the player has confirmed
// a question about them.
void RegisterItems() {
  MyLauncher::Add<InventoryUI>("InventoryUI", "背包");
  MyLauncher::Add<PackageInventoryInfo>("PackageInventoryInfo")
      .On(Layer::Dialog)
      .MadeWith(gameScene);
  MyLauncher::Add<SellItemPanel>("SellItemPanel", "出售");
  RegisterItemToRead();
  AddItemUses();
  SureDialoguePanel::AddAction("kuochongbeibao", [] { Model().CTosAddInventory(BagRoom::step); });
  for (const char* key : {"LinghunshiFenjie", "FenJieDanYao"})
    SureDialoguePanel::AddAction(key, [](const Question& about) {
      Model().CTosItemFenJie(about.it->invetory->id, /*times=*/1);
    });
}
