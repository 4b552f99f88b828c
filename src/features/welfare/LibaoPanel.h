#pragma once

#include "ui/Hub.h"
#include "ui/OlderPanel.h"

// Gifts and welfare: a key for each page. Keys come and go with the calendar and with what the
// player has claimed.
class LibaoPanel final : public OlderPanel<LibaoPanel> {
 public:
  LibaoPanel();

  void Show() override;
  void UpdateShow() override;

  // Shows that page of it, by its panel's name: also one whose key is hidden.
  void Open(const std::string& page);
  void Answered(const std::string& page) { pages.Answered(page); }

 private:
  void OnCreate() override;

  Hub pages;
};
