#pragma once

// The gate of the golden core is a tower. A player needs the realm of cultivation gateRealm to
// enter it, and sends gateFighters heroes to fight on its gateFloors floors.
constexpr int gateRealm = 19, gateFloors = 40, gateFighters = 3;
// A player who has reached this floor can sweep the gate: he gets the rewards without the fights.
constexpr int gateFloorsForSweep = 35;
