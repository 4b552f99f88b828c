#pragma once

#include "engine/Component.h"

// Measures the screen's notch, so that Bootstrap can move panels out of its way.
class GameCanvasScale final : public Component {
 protected:
  void OnFirstFrame() override;
};
