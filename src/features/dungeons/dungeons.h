#pragma once

void RegisterDungeons();

void RegisterFubens();
void RegisterHomeTowers();  // the six towers of the home tab, and the rankings of all towers
void RegisterOtherTowers();
void RegisterGate();
void RegisterEndlessTrial();
