#pragma once

struct PlayerBags;

// A login tells of the bags in several messages. Until it is over they keep what lay there before,
// so that a page keeps its piece. What it hasn't told by then was used up while the connection was
// lost.
void BeginBags(const PlayerBags& bags);
void EndBags(PlayerBags& bags);
