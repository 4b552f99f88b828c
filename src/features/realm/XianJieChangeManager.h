#pragma once

#include "engine/Component.h"

// Changes the backgrounds when the player has travelled from the world of mortals to that of the
// immortals, or back.
class XianJieChangeManager final : public Component {
 public:
  static inline Ref<XianJieChangeManager> _instance;

  void CheckChangJing();
  // Plays the animation of the journey between the two worlds. After a player's first ascension a
  // story follows.
  void Pass();
  // Shows the story of the first ascension. At its end the player founds his palace. If he leaves
  // the story earlier, he has to read it again.
  void TellStory();

 private:
  void BeforeCreate() override { _instance = this; }

  int curXianFanMapFlag = 0;
};
