#pragma once

class Walk;

// Plays up to the first fight's reward, and saves each screen. Returns false if a step fails.
bool GoMainRoad(Walk& walk);
