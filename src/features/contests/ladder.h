#pragma once

// Returns in which of the four rankings (1 to 4) the player is. His realm of cultivation decides.
int LadderOfPlayer();
