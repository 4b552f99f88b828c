#pragma once

class PlayerCharacterUI;

// Opens a window with everything that is known about a fighter.
void ShowUnitInfo(const PlayerCharacterUI& unit);
void RegisterUnitInfo();
