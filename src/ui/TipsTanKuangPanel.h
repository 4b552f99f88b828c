#pragma once

#include "ui/SinglePanel.h"

// The reason for a message from the system. For RetryLoad the button runs retryAction. For all
// others it only closes the window.
enum class TipsShowMethod { BanbenHaoGuoDi, Fenghao, Weihu, RetryLoad };

// Shows a message from the system above everything else, with a single button. It is used when the
// connection has failed, when the server is closed for maintenance, and the like.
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
