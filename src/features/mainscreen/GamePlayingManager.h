#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Calls EnterGameDeal in the first frame of the game's scene, when all its panels exist.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
