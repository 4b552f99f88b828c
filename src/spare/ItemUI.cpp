#include "spare/ItemUI.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "player/InventoryItem.h"

ZRController* ItemUI::GteZRController(const std::string& name) const {
  for (ZRController* controller : Object().AllBelow<ZRController>())
    if (&controller->Object() == &Object() && controller->ControllerName == name) return controller;
  return nullptr;
}

void ItemInventory::onClick(Callback<> action) {
  clicked = std::move(action);
}

void ItemInventory::onSetInfo(const std::any&, const std::any&) {
  const auto* it = std::any_cast<Shared<InventoryItem>>(&Data());
  if (!it || !*it) return HideInfo();
  _icon.SetActive(true);
  _icon.Show(**it);
  SetName((*it)->invetory->name);
}

void ItemInventory::onHideInfo() {
  _icon.SetActive(false);
  SetName("");
  SetDesc("");
}

void ItemShowIcon::SetInfo(int id, int duihuannum) {
  titleIcon.Show(CsvManager::_instance->inventory[id]);
  nameText.SetText("{}", duihuannum);
  Object().SetActive(true);
}
