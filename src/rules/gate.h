#pragma once

// The gate of the golden core is a tower. These are the realm that the player needs, the number of
// floors, and how many heroes fight.
constexpr int gateRealm = 19, gateFloors = 40, gateFighters = 3;
// A player who has reached this floor can sweep the gate: he gets the rewards without the fights.
constexpr int gateFloorsForSweep = 35;
