#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Enters the game with the first frame of its scene.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
