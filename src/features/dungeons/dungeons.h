#pragma once

// Registers the panels of dungeons and of towers, including two special towers: the golden-core
// gate and the endless trial.
void RegisterDungeons();

void RegisterFubens();
void RegisterHomeTowers();  // the six towers of the home tab, and the rankings of all towers
void RegisterOtherTowers();
void RegisterGate();
void RegisterEndlessTrial();
