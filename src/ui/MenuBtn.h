#pragma once

#include <string>

#include "engine/Callback.h"

// The five tabs at the bottom of the screen. A tap on a tab first closes all open pages, which have
// registered with AddPanel. Then it opens the tab's own page.
class MenuBtn {
 public:
  static void AddPanel(const std::string& name, Callback<> close);
  static void RemoveDicActive(const std::string& name);
  static void SetFalse();  // closes all registered pages

  // These functions do the same as a tap on a tab.
  static void OnHomeClick();
  static void OnCharClick();
  static void OnComBatClick();
  // Open the home or the adventure screen, for example for a fight that another page has started.
  // Unlike a tap on a tab, these functions don't highlight the tab.
  static void OnHomeBtnClick();
  static void OnCombatBtnClick();

  static inline bool isCobatPanelShow = false;  // whether the adventure tab is open
};
