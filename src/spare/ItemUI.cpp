/*
 * Fills cells from values whose type is known only at run time. The public functions of ItemUI
 * store or clear the std::any first and then call the hooks here, which read it through Data().
 * They cast by pointer, so a wrong type gives null instead of an exception. ItemShowIcon works
 * without these hooks and takes plain numbers.
 */
#include "spare/ItemUI.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "player/state/Find.h"
#include "protocol/treasure.h"
#include "rules/quality.h"

ZRController* ItemUI::GteZRController(const std::string& name) const {
  // A controller with the right name further down, such as one in a nested cell, doesn't count.
  for (ZRController* controller : Object().AllBelow<ZRController>())
    if (&controller->Object() == &Object() && controller->ControllerName == name) return controller;
  return nullptr;
}

void ItemInventory::onClick(Callback<> action) {
  clicked = std::move(action);
}

void ItemInventory::onSetInfo(const std::any&, const std::any&) {
  const auto* item = std::any_cast<Shared<InventoryItem>>(&Data());
  // HideInfo also clears the stored data, so `item` must not be used after it.
  if (!item || !*item) return HideInfo();
  _icon.SetActive(true);
  _icon.Show(**item);
  SetName((*item)->invetory->name);
}

void ItemInventory::onHideInfo() {
  _icon.SetActive(false);
  SetName("");
  SetDesc("");
}

// Shows how many of the ancient treasures with these ids the player has activated. `Data()` is the
// quality of the whole group. Groups above violet have no heading.
void ItemTagGuBao::onSetInfo(const std::any& treasures, const std::any&) {
  const int* quality = std::any_cast<int>(&Data());
  const auto* ids = std::any_cast<std::vector<int>>(&treasures);
  const bool hasHeading = quality && *quality >= Quality::White && *quality <= Quality::Violet;
  // The title keeps its previous text here.
  if (!hasHeading || !ids) return;
  // An id the player has no entry for counts as inactive but stays in the total: two active of
  // five ids give 2/5.
  const auto active = std::ranges::count_if(*ids, [](int id) {
    const auto treasure = Find(PlayerInfoForSocket::_instance->gubaoInfos, id);
    return treasure && treasure->bActive;
  });
  title.SetText("古宝({}/{})", active, ids->size());
}

void ItemShowIcon::SetInfo(int id, int duihuannum) {
  titleIcon.Show(CsvManager::_instance->inventory[id]);
  nameText.SetText("{}", duihuannum);
  Object().SetActive(true);
}
