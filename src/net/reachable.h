#pragma once

// Returns whether the client is connected, and not just returning to the game after a lost
// connection. Check this before a timer sends a request.
bool IsServerReachable();
