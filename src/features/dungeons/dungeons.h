#pragma once

// Dungeons for one, towers, the golden-core gate and the endless trial.
void RegisterDungeons();

void RegisterFubens();
void RegisterHomeTowers();  // the six of the home tab, and all rankings of towers
void RegisterOtherTowers();
void RegisterGate();
void RegisterEndlessTrial();
