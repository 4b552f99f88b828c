#pragma once

class Walk;

// Plays from the first start into a fight, and saves a picture of each screen. Returns false when a
// step failed; the log says which.
bool GoMainRoad(Walk& walk);
