#pragma once

#include "ui/Hub.h"
#include "ui/SinglePanel.h"

// The panel of encounters (qiyu). Its buttons lead to activities such as the daily quiz, bosses and
// exchanges, and the chosen one is shown below them.
class QiyuPanel final : public SinglePanel<QiyuPanel> {
 public:
  void Show() override;  // Opens the page of worship.

  void OpenDaTi() { pages.Choose(1); }
  void OpenGouNian() { pages.Choose(4); }
  void YueGongKuiZeng() { pages.Choose(6); }
  void OpenZhanLing() { pages.Choose(9); }
  // Some pages need data from the server before they can be shown. Call this when the reply with
  // these data has arrived. `page` is the name of the page.
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void NameKeys();

  Hub pages;
  Button backBtn{this, "backBtn", [this] { Hide(); }};

 public:
  QiyuPanel();
};
