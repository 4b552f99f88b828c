#pragma once

#include "ui/Hub.h"
#include "ui/SinglePanel.h"

// The hub of encounters: a button for each, and the chosen one below.
class QiyuPanel final : public SinglePanel<QiyuPanel> {
 public:
  void Show() override;  // on the page of worship

  void OpenDaTi() { pages.Choose(1); }
  void OpenGouNian() { pages.Choose(4); }
  void YueGongKuiZeng() { pages.Choose(6); }
  void OpenZhanLing() { pages.Choose(9); }
  // Call it when the answer has come that a page was waiting for.
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void NameKeys();

  Hub pages;
  Button backBtn{this, "backBtn", [this] { Hide(); }};

 public:
  QiyuPanel();
};
