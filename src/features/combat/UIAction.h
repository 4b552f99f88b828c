#pragma once

#include <any>

#include "engine/Callback.h"

// The panel to which the player returns after a fight.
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

// Brings the player back from a fight to the panel where he started it.
class UIAction {
 public:
  // Call it before the fight. `type` is the panel to which the player returns.
  static void setAction(Callback<> event, UIActionPanelCallType type, std::any param = {});
  // Leads the player back, unless he has already gone to another panel himself.
  static void Call();
  // Call it when the player has left his team, so that he doesn't return to its panel.
  static void CheckTanSuoYiJiLeave();
  static void Forget();  // Makes the next Call do nothing.

  // Opens a panel after a fight. Then `event` is called, unless this function has cleared it.
  using Route = void (*)(const std::any& param, Callback<>& event);
  static void AddRoute(UIActionPanelCallType type, Route route);
};
