#pragma once

struct PlayerBags;

// After a reconnect, the client still shows items that the player may have lost. Call BeginBags
// before the server lists his current items, and EndBags afterwards, which removes the others.
void BeginBags(const PlayerBags& bags);
void EndBags(PlayerBags& bags);
