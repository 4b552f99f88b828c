#pragma once

struct PlayerBags;

// Call it before the server lists the bags at a login. Open panels keep their items.
void BeginBags(const PlayerBags& bags);
// Call it after the server has listed the bags. It removes the items that weren't listed.
void EndBags(PlayerBags& bags);
