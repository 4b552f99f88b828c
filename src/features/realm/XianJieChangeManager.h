#pragma once

#include "engine/Component.h"

// Changes the scenery when the player has moved between the mortal realm and that of the immortals.
class XianJieChangeManager final : public Component {
 public:
  static inline Ref<XianJieChangeManager> _instance;

  void CheckChangJing();
  // Plays the passage between the realms. A player who ascends for the first time is told a story
  // on the way.
  void Pass();
  // Tells that story. At its end the player founds his dojo, so a player who has left during it
  // must hear it again.
  void TellStory();

 private:
  void BeforeCreate() override { _instance = this; }

  int curXianFanMapFlag = 0;
};
