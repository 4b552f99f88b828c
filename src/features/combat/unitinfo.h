#pragma once

class PlayerCharacterUI;

// Shows all that is known of a fighter on the field.
void ShowUnitInfo(const PlayerCharacterUI& unit);
void RegisterUnitInfo();
