#include "features/equipment/XueJiTanChuangPanel.h"

#include "player/InventoryItem.h"

// Lets the player choose one of these pieces of equipment. Then calls `action` with it.
void XueJiTanChuangPanel::Show(const std::string& title, Pieces pieces, Action action) {
  XueJiTanChuangPanel& panel = Instance();
  panel.itemDic = std::move(pieces);
  panel.action = std::move(action);
  panel.tileText.SetText(title);
  panel.pages.ToFirst();
  panel.rows.ScrollToTop();
  panel.Show();
}

void XueJiTanChuangPanel::UpdateShow() {
  noneText.SetActive(itemDic.empty());
  rows.Fill(pages.Of(itemDic), [this](UnEquipedInfoInChangeList& row, const auto& piece) {
    row.Show(piece, {this, &XueJiTanChuangPanel::OnChoose});
  });
}

void XueJiTanChuangPanel::Hide() {
  action = {};
  Panel::Hide();
}

// Closes the dialog, and passes the chosen piece to whoever has opened it.
void XueJiTanChuangPanel::OnChoose(const InventoryItem& piece) {
  const auto chosen = std::ranges::find(itemDic, &piece, &Shared<InventoryItem>::get);
  if (chosen == itemDic.end()) return;
  const Shared<InventoryItem> it = *chosen;
  const Action chosenFor = action;  // Hide empties `action`
  Hide();  // Hide comes first, because the callback may open this dialog again.
  chosenFor(it);
}
