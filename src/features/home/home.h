/*
 * Declares what registers the pages of the player's home. RegisterHome itself calls the others
 * here, except RegisterQuickPlanting.
 */
#pragma once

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
