#pragma once

// Players are ranked in four separate lists, depending on their realm of cultivation. Returns the
// number of the player's list (1 to 4).
int LadderOfPlayer();
