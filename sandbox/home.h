#pragma once

#include "sandbox/Visit.h"

// What a push tells of the player's home: a part of it, or all.
enum class HomePart { Garden = 1, Furnace, Bed = 7, Servant, Zither, Furniture, All = 101 };

void TellHome(Visit& visit, HomePart part);
