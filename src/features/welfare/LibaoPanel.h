#pragma once

#include "ui/Hub.h"
#include "ui/SinglePanel.h"

// Gifts and welfare: a button for each page. Buttons come and go with the calendar and with what
// the player has claimed.
class LibaoPanel final : public SinglePanel<LibaoPanel> {
 public:
  LibaoPanel();

  void Show() override;
  void UpdateShow() override;

  // Shows the page with that panel's name, even when its button is hidden.
  void Open(const std::string& page);
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void OnCreate() override;

  Hub pages;
};
