#pragma once

// The ladder consists of four rankings for players of different ranks of cultivation. Returns the
// one in which the player can fight for a place, from 1 to 4.
int LadderOfPlayer();
