#pragma once

#include "player/PlayerInfoForSocket.h"

// Returns whether the player is in the immortal world now. After his ascension he can travel
// between the two worlds.
inline bool IsInImmortalWorld() {
  return PlayerInfoForSocket::_instance->XianFanMapFlag != 0;
}
