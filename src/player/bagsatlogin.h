#pragma once

struct PlayerBags;

// Call it before the server lists the bags at a login. Open panels keep their items.
void BeginBags(const PlayerBags& bags);
// Call it after the list. It removes the stacks that the server hasn't listed.
void EndBags(PlayerBags& bags);
