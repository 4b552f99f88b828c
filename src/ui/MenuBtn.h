#pragma once

#include <string>

#include "engine/Callback.h"

// The five tabs at the bottom of the game screen. Choosing a tab closes all open pages. For this,
// MyUiManger registers each page here while it is shown.
class MenuBtn {
 public:
  static void AddPanel(const std::string& name, Callback<> close);
  static void RemoveDicActive(const std::string& name);
  static void SetFalse();  // closes all registered pages

  // These functions do the same as a tap on a tab.
  static void OnHomeClick();
  static void OnCharClick();
  static void OnComBatClick();
  // These open the same screens as a tap on the tabs, but don't mark a tab as chosen.
  static void OnHomeBtnClick();
  static void OnCombatBtnClick();

  static inline bool isCobatPanelShow = false;  // whether the adventure tab is open
};
