#pragma once

// The ladder on which the player stands, by his realm: 1 to 4.
int LadderOfPlayer();
