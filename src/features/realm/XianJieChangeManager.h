#pragma once

#include "engine/Component.h"

// Changes the backgrounds when the player travels between the mortal and the immortal world.
class XianJieChangeManager final : public Component {
 public:
  static inline Ref<XianJieChangeManager> _instance;

  void CheckChangJing();  // does nothing if the player is still in the same world
  void Pass();            // plays the animation of the journey between the worlds
  void TellStory();       // of the player's first ascension, after which he founds his palace

 private:
  void BeforeCreate() override { _instance = this; }

  int curXianFanMapFlag = 0;  // the world that the backgrounds show: 0 mortal, 1 immortal
};
