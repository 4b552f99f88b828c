#pragma once

#include "ui/Hub.h"
#include "ui/SinglePanel.h"

// The panel of encounters (qiyu), with pages for a daily quiz, bosses and exchanges.
class QiyuPanel final : public SinglePanel<QiyuPanel> {
 public:
  QiyuPanel();
  void Show() override;  // Opens the page of worship.

  void OpenDaTi() { pages.Choose(1); }
  void OpenGouNian() { pages.Choose(4); }
  void YueGongKuiZeng() { pages.Choose(6); }
  void OpenZhanLing() { pages.Choose(9); }
  // Shows the page when the server has replied, unless the player has chosen another page.
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void NameButtons();

  Hub pages;
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};
