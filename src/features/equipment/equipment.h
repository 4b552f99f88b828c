#pragma once

#include "engine/Shared.h"

class CharacterData;
enum class EquipType : int32_t;

// What characters wear.
void RegisterEquipment();

// What a tap on one of a character's places does: shows the piece, or what could be worn there.
void ShowEquipPlace(EquipType place, const Shared<CharacterData>& character);
