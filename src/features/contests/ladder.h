#pragma once

// Returns the ranking (1 to 4) for the player's rank of cultivation.
int LadderOfPlayer();
