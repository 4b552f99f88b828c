#include "features/home/Furniture.h"

#include "config/item.h"
#include "core/MessageManger.h"
#include "ui/screen.h"

void ItemJiaJuUI::OnCreate() {
  Object().GetOrAdd<TouchArea>().tapped.Add({this, &ItemJiaJuUI::onBtnClick});
}

void ItemJiaJuUI::onBtnClick() {
  if (const Inventory* row = Tables().inventory.Find(jiaJuID))
    MessageManger::Show(fmt::format("家具:{}，效果:{}", row->name, row->tips01));
}

// Shows the furniture that the player owns, and hides all other pieces.
void Furniture::Show() const {
  for (SceneObject* piece : Object().Children()) piece->SetActive(false);
  for (const int id : Player().jiajuIDs) {
    const Inventory* row = Tables().inventory.Find(id);
    SceneObject* piece = row ? Object().Find(row->icon) : nullptr;  // named after the item's icon
    if (!piece) continue;
    piece->GetOrAdd<ItemJiaJuUI>().jiaJuID = id;
    piece->SetActive(true);
  }
}
