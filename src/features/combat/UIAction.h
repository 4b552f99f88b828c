#pragma once

#include <any>

#include "engine/Callback.h"

// The panel from which a player has started a fight.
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

// Brings the player back from a fight to the panel from which he started it. The panel calls
// setAction before the fight, and may pass a callback of its own. The adventure calls Call when the
// fight is over.
class UIAction {
 public:
  // With None only the callback and the parameter change.
  static void setAction(Callback<> event, UIActionPanelCallType type, std::any param = {});
  // Leads the player back, if he is still watching the fight. A second call does nothing.
  static void Call();
  // Call it when the player has left the team with which he explored a ruin.
  static void CheckTanSuoYiJiLeave();
  static void Forget();  // Makes the next Call do nothing.

  // A function that leads the player back to a panel. Register it with AddRoute. `event` is the
  // panel's own callback, which is called after the route unless the route has cleared it.
  using Route = void (*)(const std::any& param, Callback<>& event);
  static void AddRoute(UIActionPanelCallType type, Route route);
};
