#pragma once

#include "engine/Component.h"

// Works out how much of a tall phone's screen the notch covers, and passes it to Bootstrap.
class GameCanvasScale final : public Component {
 protected:
  void OnFirstFrame() override;
};
