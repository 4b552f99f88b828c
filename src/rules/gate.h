#pragma once

// The golden-core gate is a tower. Players can enter it when they have reached the realm gateRealm.
constexpr int gateRealm = 19, gateFloors = 40, gateFighters = 3;
constexpr int gateResetsADay = 2;
// After once reaching this floor, a player can collect the tower's rewards without fighting.
constexpr int gateFloorsForSweep = 35;
