#pragma once

#include "engine/Component.h"
#include "player/PlayerInfoForSocket.h"

// Waits for the first frame, because EnterGameDeal needs all panels of the game's scene.
class GamePlayingManager final : public Component {
 protected:
  void OnFirstFrame() override { PlayerInfoForSocket::_instance->EnterGameDeal(); }
};
