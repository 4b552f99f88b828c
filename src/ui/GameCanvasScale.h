#pragma once

#include "engine/Component.h"

// Decides how much of a tall screen panels leave free, for example for a notch.
class GameCanvasScale final : public Component {
 protected:
  void OnFirstFrame() override;
};
