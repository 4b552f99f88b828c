#pragma once

// Whether the game server hears the player now: he is connected, and not just on his way back into
// the game. Requests that follow after some time of waiting are lost otherwise, so ask first.
bool IsHeard();
