#include "spare/ItemUI.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/item.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/treasure.h"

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

void ItemTagGuBao::onSetInfo(const std::any& treasures, const std::any&) {
  const int* quality = std::any_cast<int>(&Data());
  const auto* ids = std::any_cast<std::vector<int>>(&treasures);
  if (!quality || *quality < 1 || *quality > 4 || !ids) return;
  const auto& records = PlayerInfoForSocket::_instance->gubaoInfos;
  const auto active = std::ranges::count_if(*ids, [&](int id) {
    const auto own = records.find(id);
    return own != records.end() && own->second->bActive;
  });
  title.SetText("古宝({}/{})", active, ids->size());
}

void ItemShowIcon::SetInfo(int id, int duihuannum) {
  titleIcon.Show(CsvManager::_instance->inventory[id]);
  nameText.SetText("{}", duihuannum);
  Object().SetActive(true);
}
