#pragma once

#include <string>

#include "engine/Callback.h"

// The five tabs at the bottom of the game screen. Choosing one closes the pages that are open: each
// records here how, for as long as it is shown.
class MenuBtn {
 public:
  static void AddPanel(const std::string& name, Callback<> close);
  static void RemoveDicActive(const std::string& name);
  static void SetFalse();  // closes them all

  // What a tap on a tab does.
  static void OnHomeClick();
  static void OnCharClick();
  static void OnComBatClick();
  // The same without a mark on the tab, for panels that lead there.
  static void OnHomeBtnClick();
  static void OnCombatBtnClick();

  static inline bool isCobatPanelShow = false;  // the adventure is in view
};
