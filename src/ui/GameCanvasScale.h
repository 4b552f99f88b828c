#pragma once

#include "engine/Component.h"

// Works out how much of a tall phone's screen the notch covers. Bootstrap then moves panels out of
// its way.
class GameCanvasScale final : public Component {
 protected:
  void OnFirstFrame() override;
};
