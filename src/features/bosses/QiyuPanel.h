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
  // Some pages appear only when the server has sent their data. Call this in the handler of that
  // reply.
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void NameKeys();

  Hub pages;
  Button backBtn{this, "backBtn", [this] { Hide(); }};

 public:
  QiyuPanel();
};
