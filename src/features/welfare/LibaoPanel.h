#pragma once

#include "ui/Hub.h"
#include "ui/SinglePanel.h"

// The panel of gifts and offers, with a button for each page.
class LibaoPanel final : public SinglePanel<LibaoPanel> {
 public:
  LibaoPanel();
  void Show() override;
  void UpdateShow() override;

  // Shows the page with this panel name, such as YueKaPanel, even if its button is hidden.
  void Open(const std::string& page);
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void OnCreate() override;

  Hub pages;
};
