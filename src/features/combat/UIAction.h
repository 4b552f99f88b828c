#pragma once

#include <any>

#include "engine/Callback.h"

// The page from which a player goes into a fight.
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
  // With None the route stays as it was.
  static void setAction(Callback<> event, UIActionPanelCallType type, std::any param = {});
  // Goes that way once, if the player is still watching the fight.
  static void Call();
  static void CheckTanSuoYiJiLeave();  // the player has left the team for a ruin
  static void Forget();                // drops the way back

  // How each way goes. A route may run the panel's own part, `event`, by itself and leave it empty.
  using Route = void (*)(const std::any& param, Callback<>& event);
  static void AddRoute(UIActionPanelCallType type, Route route);
};
