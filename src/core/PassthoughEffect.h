#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

// Turns the screen black while the player travels between the mortal and the immortal world.
class PassthoughEffect final : public Component {
 public:
  static inline Ref<PassthoughEffect> _instance;

  float passThoughTime = 4;  // seconds until the screen is black; the picture returns twice as fast
  // Fades the screen to black and back. `action` runs while the screen is black.
  void StartPassThoughEffect(Callback<> action);

 protected:
  void BeforeCreate() override { _instance = this; }

 private:
  Ref<SceneObject> maskbg;
};
