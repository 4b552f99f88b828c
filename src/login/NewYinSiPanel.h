#pragma once

#include "engine/Stage.h"
#include "login/XieYiPanel.h"
#include "ui/SinglePanel.h"

// Asks for consent to the privacy policy before the game does anything else on this device.
class NewYinSiPanel final : public SinglePanel<NewYinSiPanel> {
 private:
  void OnSureBtnClick();

  Label text{this, "Text"};
  Button proText{this, "#proText", [] { XieYiPanel::Instance().ShowType(0); }, "《用户服务协议》"};
  Button proText02{this, "#proText02", [] { XieYiPanel::Instance().ShowType(1); },
                   "《用户隐私政策》"};
  Button cacheBtn{this, "#cacheBtn", [] { Stage::Get().Quit(); }, "不同意"};
  Button sureBtn{this, "#sureBtn", &NewYinSiPanel::OnSureBtnClick, "同意"};
};
