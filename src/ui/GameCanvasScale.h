#pragma once

#include "engine/Component.h"

// Notes how much of a tall phone's screen its notch takes, for Bootstrap::SetWindowHeight.
class GameCanvasScale final : public Component {
 protected:
  void OnFirstFrame() override;
};
