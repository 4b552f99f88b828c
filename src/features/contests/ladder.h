#pragma once

// Returns the number (1 to 4) of the ranking for players of this rank of cultivation.
int LadderOfPlayer();
