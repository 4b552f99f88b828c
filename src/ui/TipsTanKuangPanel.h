#pragma once

#include "ui/SinglePanel.h"

// What the player can do about a notice: close it, or try again.
enum class TipsShowMethod { BanbenHaoGuoDi, Fenghao, Weihu, RetryLoad };

// A notice of the system, above everything else, with one button: the connection failed, the server
// is closed for repairs and the like.
class TipsTanKuangPanel final : public SinglePanel<TipsTanKuangPanel> {
 public:
  static void Show(TipsShowMethod method, const std::string& title, const std::string& str,
                   Callback<> retryAction = {});

 private:
  using Panel::Show;
  void OnSureBtnClick();

  Label titleText{this, "Image/Text"};
  Label desc{this, "Text"};
  Button sureBtn{this, "sureBtn", &TipsTanKuangPanel::OnSureBtnClick, "确定"};

  Callback<> retryAction;
};
