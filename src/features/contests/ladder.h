#pragma once

// Returns which of the four rankings (1 to 4) is for the player's rank of cultivation.
int LadderOfPlayer();
