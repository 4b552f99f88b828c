#pragma once

// The ladder consists of four rankings. This returns the one in which the player can fight for a
// place, from 1 to 4. It depends on his realm.
int LadderOfPlayer();
