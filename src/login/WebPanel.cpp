/*
 * Opens the guide page between the corners `lt` and `rb`, and disposes of the web view when the
 * panel is disabled.
 */
#include "login/WebPanel.h"

#include "config/NetManager.h"
#include "core/Bootstrap.h"
#include "login/WebViewHelper.h"

void WebPanel::OnCreate() {
  Bootstrap::SetWindowHeight(Object(), 0);
}

void WebPanel::UpdateShow() {
  WebViewHelper::Open(NetManager::host + "guide/", lt, rb);
}

void WebPanel::OnDisable() {
  WebViewHelper::Dispose();
}
