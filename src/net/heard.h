#pragma once

// Whether the game server hears the player now: he is connected, and not just on his way back into
// the game. What has taken its time waits for that, since it would be lost.
bool IsHeard();
