#pragma once

#include "engine/Component.h"

// Shows on every screen where the player tapped.
class ClickUIManager final : public Component {
 public:
  static inline Ref<ClickUIManager> _instance;

  void LoginOut() { isLoginOut = true; }
  bool isLoginOut = false;  // somebody has logged out in this run, so the game's title stays away

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFrame(float seconds) override;

 private:
  bool isDown = false;
};
