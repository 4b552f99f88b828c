#pragma once

#include "player/PlayerInfoForSocket.h"

// After his ascension, the player can travel between the mortal and the immortal world.
inline bool IsInImmortalWorld() {
  return PlayerInfoForSocket::_instance->XianFanMapFlag != 0;
}
