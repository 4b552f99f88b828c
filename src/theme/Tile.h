#pragma once

#include <functional>
#include <string_view>

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// Paints a dark tile, and lets `paintThing` paint a thing on it. The tile's border has the colour
// of the quality, a digit.
void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& brush)>& paintThing);

// Paints a picture in a frame of this colour, which cuts off what is too large. `paintPicture` gets
// the place within the frame.
void PaintInFrame(Brush& brush, Color color,
                  const std::function<void(Brush& brush, Rect place)>& paintPicture);

// The light in a niche. Daylight is weak and has the colour of the quality. Lamplight is golden.
enum class Light { Daylight, Lamplight };
// Does the same as PaintOnTile for a niche in a cabinet, where the thing stands on a board. There
// is room for a line of text on the board's front, which is 24 high, or 45 for a treasure. `words`
// are the quality of the thing and its name, such as "4 御剑术".
void PaintOnShelf(Brush& brush, std::string_view words, Light light,
                  const std::function<void(Brush& brush, Rect place)>& paintThing);
// Paints a thing into a square.
using ThingPainter = std::function<void(Brush& brush, Rect square)>;
// Returns the square in which the thing itself gets about this size and stands on the point `foot`.
// Some drawings leave a lot of space around the thing, others none.
Rect SquareForThing(const ThingPainter& paintThing, Vec2 foot, Vec2 sizeOfThing);
// What a thing in a niche stands on: a board with room for a line of text, or only the floor.
enum class StandsOn { Board, Floor };
// Paints a dark niche with a treasure that the player doesn't own yet. The niche has the colour of
// the quality, a digit.
void PaintInDarkNiche(Brush& brush, std::string_view quality, StandsOn ground,
                      const ThingPainter& paintThing);
