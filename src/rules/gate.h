#pragma once

// The gate of the golden core is a tower. gateRealm is the realm needed to enter it.
constexpr int gateRealm = 19, gateFloors = 40, gateFighters = 3;
// From this floor on, a player can get the tower's rewards without fights.
constexpr int gateFloorsForSweep = 35;
