#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

// The passage between the mortal world and the realm of the immortals: the screen turns black, the
// scenery changes, the light comes back.
class PassthoughEffect final : public Component {
 public:
  static inline Ref<PassthoughEffect> _instance;

  float passThoughTime = 4;  // seconds until it is black; light returns in half of it
  // Runs the action, which changes the scenery, while the screen is black.
  void StartPassThoughEffect(Callback<> action);

 protected:
  void BeforeCreate() override { _instance = this; }

 private:
  Ref<SceneObject> maskbg;
};
