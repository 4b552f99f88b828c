#pragma once

#include "engine/Component.h"

// Changes the backgrounds when the player travels between the mortal and the immortal world.
class XianJieChangeManager final : public Component {
 public:
  static inline Ref<XianJieChangeManager> _instance;

  void CheckChangJing();  // does nothing if the player is still in the same world
  // Plays the animation of the journey between the mortal and the immortal world.
  void Pass();
  // Shows the story of the player's first ascension, after which he founds his palace.
  void TellStory();

 private:
  void BeforeCreate() override { _instance = this; }

  int curXianFanMapFlag = 0;  // the world that the backgrounds show: 0 mortal, 1 immortal
};
