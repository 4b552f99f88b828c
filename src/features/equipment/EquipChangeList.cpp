#include "features/equipment/EquipChangeList.h"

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

bool EquipChangeList::IsForTreasures() const {
  return type >= EquipType::MagicWeapon && type <= EquipType::MagicWeaponPart02;
}

// Returns the pieces in the bag that belong into the chosen slot.
std::vector<Shared<InventoryItem>> EquipChangeList::PiecesForSlot() const {
  using enum EquipType;
  std::vector<Shared<InventoryItem>> pieces = Player().GetCanEquipItemList(type, character.get());
  if (type != Weapon && type != Shenbing) return pieces;
  // Divine weapons (shenbing) use the same slot as common weapons.
  std::ranges::copy(
      Player().GetCanEquipItemList(type == Weapon ? Shenbing : Weapon, character.get()),
      std::back_inserter(pieces));
  return pieces;
}

// Lists what the character can wear in the chosen slot, in place of the piece that is there now.
void EquipChangeList::UpdateShow() {
  if (!character) return Hide();
  std::vector<Shared<InventoryItem>> itemList = PiecesForSlot();
  // The best come first, and what the character can't wear yet comes last.
  std::ranges::stable_sort(itemList, std::greater(), [this](const auto& it) {
    return std::pair(MayWear(*it, *character),
                     IsForTreasures() ? it->invetory->orderIndex : it->ComputePower());
  });
  ShowWorn();
  noneText.SetActive(itemList.empty());
  noneText.SetText(IsForTreasures() ? "没有可换的，个人首领与野外首领会掉落"
                                    : "没有可换的装备，历练与副本会掉落");
  rows.Fill(pages.Of(itemList), [this](UnEquipedInfoInChangeList& row, const auto& it) {
    row.Show(it, {this, [this, it] { OnEquipBtnClick(it); }});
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

// Puts the chosen piece on the character. If that makes it untradable, asks the player first.
void EquipChangeList::OnEquipBtnClick(const Shared<InventoryItem>& piece) {
  const auto putOn = [this, piece] {
    constexpr int wearingGear = 2;  // a step of the tutorial
    if (!PutOn(*piece, *character)) return;
    if (piece->invetory->InventoryType == InventoryType::Equip)
      PlayerInfoForSocket::_instance->CheckSendYinDaoStep(wearingGear);
    Hide();
  };
  AskToWear(*piece, *character, {this, putOn});
}
