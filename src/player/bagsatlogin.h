#pragma once

struct PlayerBags;

// Call it at a login, before the server lists the items in the bags.
void BeginBags(const PlayerBags& bags);
// Call it after the server has listed the bags. It removes the items that weren't listed.
void EndBags(PlayerBags& bags);
