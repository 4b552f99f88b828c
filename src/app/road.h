#pragma once

class Walk;

// Plays into the first fight, and saves a picture of each screen. Returns false if a step fails.
bool GoMainRoad(Walk& walk);
