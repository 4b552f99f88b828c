#pragma once

#include <string>

#include "engine/Callback.h"

// The five tabs at the bottom of the screen. Choosing one closes all open pages.
class MenuBtn {
 public:
  static void AddPanel(const std::string& name, Callback<> close);
  static void RemoveDicActive(const std::string& name);
  static void SetFalse();  // closes all registered pages

  // These functions do the same as a tap on a tab.
  static void OnHomeClick();
  static void OnCharClick();
  static void OnComBatClick();
  // Open the screen of a tab without marking the tab as chosen.
  static void OnHomeBtnClick();
  static void OnCombatBtnClick();

  static inline bool isCobatPanelShow = false;  // whether the adventure tab is open
};
