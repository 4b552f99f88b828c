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
  // Use setAction before a fight. After the fight, the function Call below opens the panel `type`
  // and runs `event`.
  static void setAction(Callback<> event, UIActionPanelCallType type, std::any param = {});
  // Call this after a fight. It opens the panel in which the player started the fight, unless he
  // has gone to another panel.
  static void Call();
  // Use this when the player has left his team, so that the team's panel doesn't open after the
  // fight.
  static void CheckTanSuoYiJiLeave();
  static void Forget();  // Makes the next Call do nothing.

  // A Route is a function that opens a certain panel after a fight. When it has returned, the
  // callback `event` runs. If `event` mustn't run, the Route clears it.
  using Route = void (*)(const std::any& param, Callback<>& event);
  static void AddRoute(UIActionPanelCallType type, Route route);
};
