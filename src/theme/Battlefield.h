#pragma once

#include <string_view>

#include "engine/Geometry.h"

class Brush;

// The background of a fight: the picture of a place, and the page's paper below it. `words` are
// where the fight begins, its size in percent, and the name of the place, as in "176 100 青竹山".
// All may be missing.
void PaintBattlefield(Brush& brush, std::string_view words);
void PaintCloudBattlefield(Brush& brush, std::string_view words);  // in the immortal world

// The land around a place, or where an opponent lives. `middle` is a point on its horizon. The
// picture goes on beyond the width.
void PaintLandOf(Brush& brush, std::string_view name, Vec2 middle, float width);

// A wide card of dark lacquer with the land around a place on its right, for lists of such places.
void PaintLandCard(Brush& brush, std::string_view place);

// The same land in a golden frame, as wide as the picture.
void PaintFramedLand(Brush& brush, std::string_view place);
