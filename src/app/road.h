#pragma once

class Walk;

// The way from the first start into a fight, as far as a player can go. It saves a picture of each
// screen. False when a step failed; the log says which.
bool GoMainRoad(Walk& walk);
