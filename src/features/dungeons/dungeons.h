#pragma once

// Registers the panels of dungeons for one player, of towers, of the golden-core gate and of the
// endless trial.
void RegisterDungeons();

void RegisterFubens();
void RegisterHomeTowers();  // the six towers of the home tab, and the rankings of all towers
void RegisterOtherTowers();
void RegisterGate();
void RegisterEndlessTrial();
