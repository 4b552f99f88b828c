/*
 * Shows one of two legal pages from the game's host in the shared web view. The view is disposed
 * of when the panel is disabled.
 */
#include "login/XieYiPanel.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "login/WebViewHelper.h"

void XieYiPanel::OnCreate() {
  Bootstrap::SetWindowHeight(Object(), 0);
}

void XieYiPanel::ShowType(int type) {
  const bool isPrivacy = type == 1;
  titleText.SetText(isPrivacy ? "用户隐私政策" : "用户使用许可及服务协议");
  // Comes before Open, which measures the corners at once.
  SinglePanel::Show();
  const char* page = isPrivacy ? "guide/yinsitiaokuan/" : "guide/fuwutiaokuan/";
  WebViewHelper::Open(NetManager::host + page, lt, rb);
}

void XieYiPanel::OnDisable() {
  WebViewHelper::Dispose();
}

void XieYiPanel::OnBackBtnClick() {
  // Goes back through the links the player followed, and closes the panel on the first page.
  if (!WebViewHelper::CheckGoBack()) Hide();
}
