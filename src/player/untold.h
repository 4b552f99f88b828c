#pragma once

struct PlayerBags;

// A login lists the content of the bags in several messages. BeginBags notes the present stacks,
// which stay meanwhile so that an open page keeps its piece. EndBags removes those that no message
// has listed: they were used up while the connection was lost.
void BeginBags(const PlayerBags& bags);
void EndBags(PlayerBags& bags);
