#pragma once

#include "engine/Component.h"

// Shows a short effect at the point where the player has tapped the screen.
class ClickUIManager final : public Component {
 public:
  static inline Ref<ClickUIManager> _instance;

  void LoginOut() { isLoginOut = true; }
  bool isLoginOut = false;  // the player has logged out, so the login opens at once

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnCreate() override;
  void OnFrame(float seconds) override;

 private:
  bool isDown = false;
};
