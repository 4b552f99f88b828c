/*
 * Shows the player's bags as tabs above one grid of cells. UpdateShow copies the chosen bag into
 * itlist, sorts it and sets the number of cells, after which FillCell and OnCellClick find an item
 * by its cell's index. Cells beyond the end of itlist are empty.
 */
#pragma once

#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

class InventoryItemUI final : public Component {
 public:
  void SetInventoryItem(const InventoryItem& it);
  void Clear();

 private:
  ItemIcon image{this, "Image"};
  Label text{this, "Text"};  // the item's level, or that it is sealed
};

class InventoryUI final : public SinglePanel<InventoryUI> {
 public:
  void Show() override;  // Opens the tab with the equipment.
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void FillCell(InventoryItemUI& cell, int index);
  void OnCellClick(int index);
  void OnMenuBtnClick();
  void OnKuochongBtnClick();
  static std::string NoMoreRoom();
  void OnRonglianBtnClick();

  // The order must match the array in BagOf, which takes the chosen tab's number as its index.
  Choice tabs{this,
              {{"ScorollPanel/equipBtn", "装备"},
               {"ScorollPanel/inventoryBtn", "道具"},
               {"ScorollPanel/jewelBtn", "宝石"},
               {"ScorollPanel/otherBtn", "法宝"},
               {"ScorollPanel/skillBtn", "材料"}},
              &InventoryUI::OnMenuBtnClick};
  LongRows<InventoryItemUI> cells{this, "Grid", &InventoryUI::FillCell, &InventoryUI::OnCellClick,
                                  6};
  Button kuochongBtn{this, "keys/kuochongBtn", &InventoryUI::OnKuochongBtnClick, "扩充",
                     NoMoreRoom};
  // Gets its click handler in OnCreate, through YinDaoManager.
  Button ronglianBtn{this, "keys/ronglianBtn", "熔炼"};
  Button fenJieBtn{this, "keys/fenjieBtn", [] { MyLauncher::Show("YiJianFenJiePanel"); }, "分解"};

  // The items of the chosen tab, in the order of the cells.
  std::vector<Shared<InventoryItem>> itlist;
};
