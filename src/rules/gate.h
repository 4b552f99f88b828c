#pragma once

// The gate of the golden core: from which realm on, how far, and with how many at a time.
constexpr int gateRealm = 19, gateFloors = 40, gateFighters = 3;
constexpr int gateFloorsForSweep = 35;  // whoever has been so high need not fight there again
