#pragma once

#include "engine/Component.h"

// Measures the notch of the screen, so that Bootstrap can keep panels away from it.
class GameCanvasScale final : public Component {
 protected:
  void OnFirstFrame() override;
};
