#include "features/items/InventoryUI.h"

#include "core/TextManager.h"
#include "features/benches/smelting.h"
#include "features/equipment/equipment.h"
#include "features/guide/YinDaoManager.h"
#include "features/items/PackageInventoryInfo.h"
#include "player/InventoryItem.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "rules/bag.h"
#include "ui/MenuBtn.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

const PlayerBags::Bag& BagOf(int tab) {
  constexpr PlayerBags::Bag PlayerBags::*bags[] = {
      &PlayerBags::inventoryItemlist, &PlayerBags::daojuItemList, &PlayerBags::baoshiItemList,
      &PlayerBags::magicWeaponItemList, &PlayerBags::skillItemList};
  return Player().*bags[tab];
}

// Returns the text below an icon: an item's level, or that it is sealed.
std::string StateOf(const InventoryItem& it) {
  switch (it.invetory->InventoryType) {
    case InventoryType::Equip:
      return it.fengYinFlag == Seal::Closed ? "未鉴定" : "";
    case InventoryType::MagicWeapon:
      return it.magicWeaponItem && it.magicWeaponItem->lv > 0
                 ? fmt::format("Lv.{}", it.magicWeaponItem->lv)
                 : "";
    default:
      return "";
  }
}

// Returns what all items of this kind have in the corner of their icons: the element of a soul
// (lingpo), or a note from the table, such as the age of a herb.
std::string MarkOfKind(const Inventory& row) {
  constexpr const char* elements[] = {"金", "木", "水", "火", "土"};
  const int element = row.InventoryType == InventoryType::LingPo ? row.param2 : -1;
  if (element >= 0 && element < std::ssize(elements)) return elements[element];
  const bool isMap = row.InventoryType == InventoryType::Card && UseOf(row) == InfoType::Cangbaotu;
  const bool canHaveNote = isMap || row.InventoryType == InventoryType::Herbs;
  const bool hasNote = canHaveNote && row.tips01 != "0";  // the table has "0" for none
  return hasNote ? row.tips01 : "";
}

// Returns the text in the corner of an icon, such as +12 for enhanced equipment.
std::string MarkOf(const InventoryItem& it) {
  const bool hasSpecialSkill = it.specialSkillLv >= 1;
  // Treasures show a star for each upgrade except the first, which changes the icon itself.
  if (hasSpecialSkill && it.invetory->InventoryType == InventoryType::MagicWeapon)
    return TextManager::Stars(it.specialSkillLv - 1);
  const std::string strength = it.strengthLevel >= 1 ? fmt::format("+{}", it.strengthLevel) : "";
  if (hasSpecialSkill) return "签名" + strength;  // it has an inscription
  return strength.empty() ? MarkOfKind(*it.invetory) : strength;
}

}  // namespace

void InventoryItemUI::SetInventoryItem(const InventoryItem& it) {
  image.Show(it);
  if (std::string mark = MarkOf(it); !mark.empty()) image.SetCorner(std::move(mark));
  const std::string state = StateOf(it);
  text.SetText(state);
  text.SetActive(!state.empty());
}

void InventoryItemUI::Clear() {
  image.Clear();
  image.SetPicture("hollow");
  text.SetActive(false);
}

void InventoryUI::OnCreate() {
  YinDaoManager::AddYingDaoBtn(YinDaoBtnName::BeiBaoLianQi, ronglianBtn,
                               {this, &InventoryUI::OnRonglianBtnClick});
  UpdateOn({PlayerChange::Bag, GameServerMessage::VQPROPTYPE_INVENTORYMAX});
}

void InventoryUI::Show() {
  tabs.Choose(0);
  cells.ScrollToTop();
  SinglePanel::Show();
}

void InventoryUI::OnMenuBtnClick() {
  cells.ScrollToTop();
  UpdateShow();
}

// Shows the items of the chosen bag in their order.
void InventoryUI::UpdateShow() {
  itlist.clear();
  for (const auto& [index, it] : BagOf(tabs.Chosen())) itlist.push_back(it);
  std::ranges::stable_sort(itlist,
                           [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
  // The server puts some items even into a full bag, which then needs more cells.
  cells.SetCount(std::max(itlist.size(), size_t(std::max(0, Player().inventoryNumMax))));
  kuochongBtn.SetText("扩充 {}/{}", itlist.size(), Player().inventoryNumMax);
}

void InventoryUI::FillCell(InventoryItemUI& cell, int index) {
  if (index < std::ssize(itlist))
    cell.SetInventoryItem(*itlist[index]);
  else
    cell.Clear();
}

// Opens the window that describes this item. Equipment and treasures have windows of their own.
void InventoryUI::OnCellClick(int index) {
  if (index < 0 || index >= std::ssize(itlist)) return;
  const Shared<InventoryItem> it = itlist[index];
  switch (it->invetory->InventoryType) {
    case InventoryType::QingyuanSource:
    case InventoryType::GuBao:
      return;  // These have pages of their own.
    case InventoryType::Equip:
      // ShowPiece would reveal the hidden attributes of sealed equipment.
      if (it->fengYinFlag == Seal::Closed) break;
      [[fallthrough]];
    case InventoryType::MagicWeapon:
    case InventoryType::MagicWeaponPart:
      return ShowPiece(it);
    default:
      break;
  }
  PackageInventoryInfo::Instance().Show(it);
}

std::string InventoryUI::NoMoreRoom() {
  if (Player().inventoryNumMax >= BagRoom::most) return "扩充次数已用完！";
  const int cost = BagRoom::PriceAt(Player().inventoryNumMax);
  return Player().diamond < cost ? fmt::format("灵石不足{}，无法扩充", cost) : "";
}

// Asks whether to buy more room for the player's bags.
void InventoryUI::OnKuochongBtnClick() {
  // Each purchase raises the price, so the next one must wait for the server's reply.
  if (Model().Awaits<GameServerMessage::TosAddInventory>()) return;
  SureDialoguePanel::Show("背包扩充",
                          fmt::format("确定花费{}灵石扩充{}个背包格子吗？\n剩余可扩充次数：{}",
                                      BagRoom::PriceAt(Player().inventoryNumMax), BagRoom::step,
                                      (BagRoom::most - Player().inventoryNumMax) / BagRoom::step),
                          "kuochongbeibao");  // the name of the action that then buys them
}

// Opens the furnace on top of the home page or, while a new player has none, on top of the bag.
void InventoryUI::OnRonglianBtnClick() {
  if (YinDaoManager::IsOpen(YinDaoBtnName::Home)) MenuBtn::OnHomeBtnClick();
  ShowFurnace(Furnace::Smelt);
}
