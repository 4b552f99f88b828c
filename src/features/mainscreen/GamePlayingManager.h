#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Begins the game once its scene stands.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
