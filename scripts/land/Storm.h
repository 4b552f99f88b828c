#pragma once

#include "engine/Screen.h"

enum class StormLight { Evening, Lightning, Golden };

// Paints the scene of a tribulation: a whirl of clouds, and below it a peak of black rock in a sea
// of clouds. A bolt of lightning lights it up, and after a victory it is golden.
Bitmap PaintStorm(float pixelsPerUnit, StormLight light);
