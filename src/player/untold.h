#pragma once

struct PlayerBags;

// At a login the server lists the content of the bags in several messages. Call BeginBags before
// the first one: the present stacks stay in the bags, so that open panels don't lose their items.
// Call EndBags after the last one: it removes the stacks that no message has listed, because they
// were used up while the connection was lost.
void BeginBags(const PlayerBags& bags);
void EndBags(PlayerBags& bags);
