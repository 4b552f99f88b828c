/*
 * Declares the call that opens a fighter's details window and its registration.
 */
#pragma once

class PlayerCharacterUI;

void ShowUnitInfo(const PlayerCharacterUI& unit);
void RegisterUnitInfo();
