#pragma once

// Returns whether requests reach the game server now. It is false without a connection, and while
// the player is still entering the game again after a reconnect. Call it before you send a request
// from a timer, or the request may be lost.
bool IsHeard();
