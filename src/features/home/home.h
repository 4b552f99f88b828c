#pragma once

// The player's own place: the valley with the ways to it, the cave and what is done in there.
void RegisterHome();

void RegisterValley();
void RegisterCave();
void RegisterRetreat();
void RegisterStudies();
void RegisterBed();
void RegisterEssence();
