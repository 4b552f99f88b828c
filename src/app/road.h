#pragma once

class Walk;

// Plays automatically from the first start into the first fight, and saves a picture of each
// screen. Returns false if a step has failed, and writes the reason to the log.
bool GoMainRoad(Walk& walk);
