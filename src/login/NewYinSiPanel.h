#pragma once

#include "ui/SinglePanel.h"

// Asks for consent to the privacy policy before the game does anything else on this device.
class NewYinSiPanel final : public SinglePanel<NewYinSiPanel> {
 private:
  void OnSureBtnClick();
  void OnCacheBtnClick();
  void OnProTextClick(int type);

  Label text{this, "Text"};
  Button proText{this, "#proText", [this] { OnProTextClick(0); }, "《用户服务协议》"};
  Button proText02{this, "#proText02", [this] { OnProTextClick(1); }, "《用户隐私政策》"};
  Button cacheBtn{this, "#cacheBtn", &NewYinSiPanel::OnCacheBtnClick, "不同意"};
  Button sureBtn{this, "#sureBtn", &NewYinSiPanel::OnSureBtnClick, "同意"};
};
