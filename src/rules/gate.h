#pragma once

// The gate of the golden core: the least realm, the number of floors, and how many heroes fight.
constexpr int gateRealm = 19, gateFloors = 40, gateFighters = 3;
constexpr int gateFloorsForSweep = 35;  // a player who has reached this floor may sweep
