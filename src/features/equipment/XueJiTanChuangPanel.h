/*
 * Holds the pieces on offer and the callback of one shared dialog between Show and Hide. Show
 * replaces both and returns to the first page, and UpdateShow fills the rows from the current
 * page. A choice goes to OnChoose, which looks the piece up in itemDic to get its shared pointer.
 */
#pragma once

#include <vector>

#include "features/equipment/UnEquipedInfoInChangeList.h"
#include "player/state/PlayerBags.h"
#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A dialog in which the player chooses one of the given pieces of equipment:
//
//   XueJiTanChuangPanel::Show("解封", PiecesOf(Player().inventoryItemlist, IsSealed),
//                             {this, &JieFengPanel::Lay});
class XueJiTanChuangPanel final : public SinglePanel<XueJiTanChuangPanel> {
 public:
  using Pieces = std::vector<Shared<InventoryItem>>;
  using Action = Callback<const Shared<InventoryItem>&>;

  static void Show(const std::string& title, Pieces pieces, Action action);
  void UpdateShow() override;
  void Hide() override;

 private:
  using Panel::Show;
  void OnChoose(const InventoryItem& piece);

  Label tileText{this, "title"};
  Label noneText{this, "noneText"};
  Rows<UnEquipedInfoInChangeList> rows{this, "list"};
  Pager pages{this, 10, "keys/lastBtn", "keys/pageText", "keys/nextBtn", rows};

  Pieces itemDic;
  Action action;
};

// Keeps the bag's order. The result is a snapshot that shares ownership of the pieces.
template <class Fits>
XueJiTanChuangPanel::Pieces PiecesOf(const PlayerBags::Bag& bag, Fits fits) {
  XueJiTanChuangPanel::Pieces pieces;
  for (const auto& [index, piece] : bag)
    if (fits(*piece)) pieces.push_back(piece);
  return pieces;
}
