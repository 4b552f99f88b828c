#pragma once

// Dungeons for one, towers, the golden-core gate and the endless trial.
void RegisterDungeons();

void RegisterHomeTowers();  // the six of the home tab, and all rankings of towers
void RegisterOtherTowers();
