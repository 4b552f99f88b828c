#pragma once

#include <string>

#include "engine/Callback.h"

// The five tabs at the bottom of the screen. A tap closes all other pages and opens the tab's own.
class MenuBtn {
 public:
  static void AddPanel(const std::string& name, Callback<> close);
  static void RemoveDicActive(const std::string& name);
  static void SetFalse();  // closes all pages that were added with AddPanel

  // These functions do the same as a tap on a tab.
  static void OnHomeClick();
  static void OnCharClick();
  static void OnComBatClick();
  // Open the home or the adventure screen, for example for a fight.
  static void OnHomeBtnClick();
  static void OnCombatBtnClick();

  static inline bool isCobatPanelShow = false;  // whether the adventure tab is open
};
