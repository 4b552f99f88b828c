#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Calls EnterGameDeal in the first frame, before which the panels that it needs don't exist.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
