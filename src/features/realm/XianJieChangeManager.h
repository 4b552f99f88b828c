#pragma once

#include "engine/Component.h"

// Changes the backgrounds when the player has moved between the mortal realm and the immortal
// realm.
class XianJieChangeManager final : public Component {
 public:
  static inline Ref<XianJieChangeManager> _instance;

  void CheckChangJing();
  // Plays the animation for the way to the other realm. When a player ascends for the first time, a
  // story follows.
  void Pass();
  // Shows the story of the first ascension. At its end the player founds his palace. If he has left
  // the story before that, he has to read it again.
  void TellStory();

 private:
  void BeforeCreate() override { _instance = this; }

  int curXianFanMapFlag = 0;
};
