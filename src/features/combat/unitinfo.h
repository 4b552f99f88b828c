#pragma once

class PlayerCharacterUI;

// All there is to know of a fighter on the field.
void ShowUnitInfo(const PlayerCharacterUI& unit);
void RegisterUnitInfo();
