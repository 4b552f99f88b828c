#pragma once

class Walk;

// Plays from the start of the program to the reward of the first fight, and saves a picture of each
// screen. Returns false if a step fails.
bool GoMainRoad(Walk& walk);
