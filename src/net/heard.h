#pragma once

// Returns whether the player is connected and in the game.
bool IsHeard();
