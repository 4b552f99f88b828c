#pragma once

#include "sandbox/Player.h"

// Whether the player wants to hear nothing of him, or as a censor has silenced him.
bool IsBlocked(const Player& player, int32_t actorID);
bool IsMuted(const Player& player, int32_t actorID);
