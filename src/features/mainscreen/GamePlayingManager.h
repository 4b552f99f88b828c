#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Calls EnterGameDeal in the first frame, because it needs the panels of the main scene, which
// don't exist before.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
