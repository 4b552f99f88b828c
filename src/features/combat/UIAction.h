#pragma once

#include <any>

#include "engine/Callback.h"

// Where the player comes from when he goes into a fight.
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

// Brings the player back from a fight to the panel that he started it from. The panel says so
// before the fight, and may add something of its own; the combat screen calls when the fight is
// over.
class UIAction {
 public:
  // With None the way back stays as it was.
  static void setAction(Callback<> event, UIActionPanelCallType type, std::any param = {});
  // Takes that way once, if the player is still watching the fight. Otherwise he stays where he is.
  static void Call();
  static void CheckTanSuoYiJiLeave();  // he has left the expedition's team
  static void Forget();                // he has left the game

  // How each way goes. It may run the panel's own part itself, and then that doesn't follow.
  using Route = void (*)(const std::any& param, Callback<>& event);
  static void AddRoute(UIActionPanelCallType type, Route route);
};
