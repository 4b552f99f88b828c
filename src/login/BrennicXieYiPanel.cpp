/*
 * Fills the agreement page for the chosen type and keeps it open until its text has been read to
 * the end.
 */
#include "login/BrennicXieYiPanel.h"

#include "core/MessageManger.h"

// Shows the licence (type 1) or the privacy agreement.
void BrennicXieYiPanel::Show(int type) {
  const bool isService = type == 1;
  Text_titleName.SetText(isService ? "服 务 协 议" : "隐 私 协 议");
  Text_text.SetText(isService ? "澜汐纪游戏许可及服务协议" : "澜汐纪游戏用户隐私协议");
  Text_proText.SetText(HelpText(isService ? "brennicxukexieyi" : "brennicyinsixieyi"));
  SinglePanel::Show();
  _scrollRect.Begin();
}

// Until the scrolling is done, a tap only shows a hint.
void BrennicXieYiPanel::OnSureBtnClick() {
  if (!_scrollRect.IsDone()) return MessageManger::Show("请先阅读完协议");
  Hide();
}
