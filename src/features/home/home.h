#pragma once

// The player's home: the valley, the garden, the cave and all that is done there.
void RegisterHome();

void RegisterValley();
void RegisterCave();
void RegisterRetreat();
void RegisterStudies();
void RegisterBed();
void RegisterEssence();
void RegisterGarden();
void RegisterQuickPlanting();
void RegisterRecipes();
void RegisterAmounts();
void RegisterZither();
void RegisterFurnaces();
void RegisterForge();
void RegisterElixirs();
