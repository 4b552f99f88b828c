#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Opens the notice board and continues the tutorials after a login. This happens in the first
// frame, because the panels of the main scene don't exist before.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
