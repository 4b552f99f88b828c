#include "features/equipment/EquipChangeList.h"

#include <algorithm>
#include <functional>

#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "ui/screen.h"

void EquipChangeList::OnCreate() {
  UpdateOn({PlayerChange::Bag, PlayerChange::Level});
}

void EquipChangeList::Show(EquipType place, const Shared<CharacterData>& wearer) {
  type = place;
  character = wearer;
  pages.ToFirst();
  rows.ScrollToTop();
  Show();
}

void EquipChangeList::UpdateShow() {
  if (!character) return Hide();
  itemList = Player().GetCanEquipItemList(type, character.get());
  // Divine weapons (shenbing) use the same slot as common weapons, so the list has both.
  using enum EquipType;
  if (type == Weapon || type == Shenbing)
    std::ranges::copy(
        Player().GetCanEquipItemList(type == Weapon ? Shenbing : Weapon, character.get()),
        std::back_inserter(itemList));
  const bool isTreasure = type >= EquipType::MagicWeapon && type <= EquipType::MagicWeaponPart02;
  std::ranges::stable_sort(itemList, std::greater(), [&](const auto& it) {
    return std::pair(MayWear(*it, *character),
                     isTreasure ? it->invetory->orderIndex : it->ComputePower());
  });

  ShowWorn();
  noneText.SetActive(itemList.empty());
  noneText.SetText(isTreasure ? "没有可换的，个人首领与野外首领会掉落"
                              : "没有可换的装备，历练与副本会掉落");
  rows.Fill(pages.Of(itemList), [this](UnEquipedInfoInChangeList& row, const auto& it) {
    row.Show(it, {this, &EquipChangeList::OnEquipBtnClick});
    row.SetReady(MayWear(*it, *character));
  });
}

void EquipChangeList::ShowWorn() const {
  const Shared<InventoryItem>* worn = character->SlotOf(type);
  const bool hasWorn = worn && *worn;
  equipShow.SetActive(hasWorn);
  noEquipText.SetActive(!hasWorn);
  if (hasWorn) equipShow->Show(**worn);
}

void EquipChangeList::OnTurn() {
  rows.ScrollToTop();
  UpdateShow();
}

void EquipChangeList::OnEquipBtnClick(const InventoryItem& piece) {
  constexpr int wearingGear = 2;
  const auto chosen = std::ranges::find(itemList, &piece, &Shared<InventoryItem>::get);
  if (chosen == itemList.end()) return;
  AskToWear(piece, *character,
            {this, [this, it = *chosen] {
               if (!PutOn(*it, *character)) return;
               if (it->invetory->InventoryType == InventoryType::Equip)
                 PlayerInfoForSocket::_instance->CheckSendYinDaoStep(wearingGear);
               Hide();
             }});
}
