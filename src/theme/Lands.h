#pragma once

#include <string_view>

class Brush;

// Parts of maps. Their lands are in assets/drawings/lands.
void PaintLand(Brush& brush, std::string_view name);  // from the file assets/lands/NAME.jpg
void PaintRoad(Brush& brush);         // a string of lights from the left edge to the right one
constexpr float widthOfRoad = 41.2f;  // with its bends
void PaintRingOfLight(Brush& brush);  // on the ground around the place where the player is
// Paints the slip of paper with the name of a place. The red one is for where the player is.
void PaintNameSlip(Brush& brush);
void PaintRedNameSlip(Brush& brush);
// Paint what is behind the names on a map: a stroke of pale paint, or one of ink at dangerous
// places. The red one is for where the player is. `number` chooses the shape of the stroke.
void PaintPaleStrokeForName(Brush& brush, std::string_view number);
void PaintInkStrokeForName(Brush& brush, std::string_view number);
void PaintRedStrokeForName(Brush& brush);
