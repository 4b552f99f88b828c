#pragma once

#include "ui/SinglePanel.h"

// Reasons for a message: the client is too old, the account is banned, the server is closed for
// maintenance, or something has failed. Only the last one lets the button run retryAction.
enum class TipsShowMethod { BanbenHaoGuoDi, Fenghao, Weihu, RetryLoad };

// Shows a message above everything else, for example when the connection has failed.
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
