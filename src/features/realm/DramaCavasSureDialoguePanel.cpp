/*
 * Fills a confirmation window and remembers the caller's key, which the confirm button checks
 * before it answers.
 */
#include "features/realm/DramaCavasSureDialoguePanel.h"

#include "core/MessageManger.h"

void DramaCavasSureDialoguePanel::Show(const std::string& tipsName, const std::string& tips,
                                       const std::string& key, int about) {
  textName.SetText(tipsName);
  textTips.SetText(tips);
  methodName = key;
  parama = about;
  // This overload is inherited from SinglePanel.
  Show();
}

void DramaCavasSureDialoguePanel::OnSureBtnClick() {
  // With any other key, the window stays open.
  if (methodName != "chengxianresult") return;
  MessageManger::Show("兵解散仙功能尚未开放！");
  Hide();
}

void DramaCavasSureDialoguePanel::OnCancelBtnClick() {
  parama = 0;
  Hide();
}
