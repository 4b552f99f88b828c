#pragma once

#include "ui/Hub.h"
#include "ui/SinglePanel.h"

// The panel of gifts and offers, with a button for each page. Some buttons are only shown on
// certain days, or until the player has claimed the gift.
class LibaoPanel final : public SinglePanel<LibaoPanel> {
 public:
  LibaoPanel();

  void Show() override;
  void UpdateShow() override;

  // Shows a page, even if its button is hidden. `page` is the name of its panel, such as
  // YueKaPanel.
  void Open(const std::string& page);
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void OnCreate() override;

  Hub pages;
};
