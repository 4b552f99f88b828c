#pragma once

#include "engine/Component.h"

// Changes the scenery when the player has gone to the other world: 0 is that of the mortals.
class XianJieChangeManager final : public Component {
 public:
  static inline Ref<XianJieChangeManager> _instance;

  void CheckChangJing();
  // The player passes over. Whoever does so for the first time is told a story on the way.
  void Pass();

 private:
  void BeforeCreate() override { _instance = this; }

  int curXianFanMapFlag = 0;
};
