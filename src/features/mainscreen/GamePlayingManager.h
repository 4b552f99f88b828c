#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Calls EnterGameDeal, which shows the notices of the day and submits finished tasks. This waits
// for the first frame, because all panels of the game's scene exist by then.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
