/*
 * Lists bosses in pages; choosing one hides the list, then runs its own callback or, without one,
 * fills in its search id.
 */
#include "features/bosses/tuijian.h"

void TuiJianItemUI::SetInfo(const TuiJianItem& item) {
  shown = item;
  lair.SetPicture("boss-row " + item.boss);
  face.SetPicture("boss " + item.boss);
  posText.SetText("{}", item.pos);
  nameText.SetText(item.name);
  serchIdText.SetText(item.caption.empty() ? "搜索ID:" + item.serchId : item.caption);
}

void TuiJianItemUI::OnChoose() {
  // Copied, because the callback may refill this row and overwrite `shown`.
  const TuiJianItem item = shown;
  TuijianPanel::Instance().Hide();
  if (item.chosen) return item.chosen();
  ChooseHelpBoss(item.serchId);
}

void TuijianPanel::Show(std::vector<TuiJianItem> list) {
  // Stored before the panel opens, so that it draws the new list.
  listData = std::move(list);
  Panel::Show();
}

void TuijianPanel::UpdateShow() {
  listGo.Fill(pages.Of(listData), &TuiJianItemUI::SetInfo);
  none.SetActive(listData.empty());
}
