#pragma once

#include "engine/Component.h"

// Changes the scenery when the player has gone to the other world: 0 is that of the mortals.
class XianJieChangeManager final : public Component {
 public:
  static inline Ref<XianJieChangeManager> _instance;

  void CheckChangJing();
  // The player passes over. Whoever ascends for the first time is told a story on the way.
  void Pass();
  // At its end he founds a place of his own, so whoever left during it has to hear it again.
  void TellStory();

 private:
  void BeforeCreate() override { _instance = this; }

  int curXianFanMapFlag = 0;
};
