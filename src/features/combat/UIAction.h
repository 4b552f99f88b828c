#pragma once

#include <any>

#include "engine/Callback.h"

// The panel from which the player has started a fight, and to which he returns after it.
enum class UIActionPanelCallType {
  None,
  MenPaiJinDi,
  HomeChallenge,
  XJ_HomeChallenge,
  HomeFuBen,
  HomeDuoRenFuBen,
  TanSuoYiJi,
  WuJinShiLian,
  DongFa,
  YuanZhuBoss,
  BackSingleChallenge,
};

// Brings the player back from a fight to the panel from which he has started it. The panel calls
// setAction before the fight, and can pass a callback to update itself. The class Adventure calls
// Call when the fight is over.
class UIAction {
 public:
  // `type` is the panel to which the player returns. With None, this is still the panel that was
  // set before, and only the callback and the parameter change.
  static void setAction(Callback<> event, UIActionPanelCallType type, std::any param = {});
  // Leads the player back, unless he has already gone to another panel himself. A second call does
  // nothing.
  static void Call();
  // Call it when the player has left his team for exploring ruins. Then he isn't led back to the
  // team's panel.
  static void CheckTanSuoYiJiLeave();
  static void Forget();  // Makes the next Call do nothing.

  // A function that opens a panel after a fight. Register it with AddRoute. `event` is the callback
  // that the panel has passed to setAction. It is called after this function, unless the function
  // clears it.
  using Route = void (*)(const std::any& param, Callback<>& event);
  static void AddRoute(UIActionPanelCallType type, Route route);
};
