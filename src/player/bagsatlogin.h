#pragma once

struct PlayerBags;

// After a reconnect, the client still shows items that the player may have lost. Call BeginBags
// before the server lists his current items, so that EndBags can remove the others.
void BeginBags(const PlayerBags& bags);
// Call this after the server has listed all items. It removes those that the server hasn't listed.
void EndBags(PlayerBags& bags);
