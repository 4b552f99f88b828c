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
  // Call this before a fight. After it, the function Call opens the panel `type` and runs `event`.
  static void setAction(Callback<> event, UIActionPanelCallType type, std::any param = {});
  // Opens the panel where the player started the fight, unless he has gone to another one since.
  static void Call();
  // Use this when the player has left his team: its panel then doesn't open after the fight.
  static void CheckTanSuoYiJiLeave();
  static void Forget();  // Makes the next Call do nothing.

  // A Route opens a certain panel after a fight. Then `event` runs, unless the Route clears it.
  using Route = void (*)(const std::any& param, Callback<>& event);
  static void AddRoute(UIActionPanelCallType type, Route route);
};
