#pragma once

#include <functional>
#include <string_view>

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// Paints a dark tile in the colours of the quality, a digit. `paintThing` paints a thing, which
// gets a narrow light around it.
void PaintOnTile(Brush& brush, std::string_view quality,
                 const std::function<void(Brush& brush)>& paintThing);

// Paints a picture in a frame of this colour, which cuts off what is too large. `paintPicture` gets
// the place within the frame.
void PaintInFrame(Brush& brush, Color color,
                  const std::function<void(Brush& brush, Rect place)>& paintPicture);

// Paints a thing into a square.
using ThingPainter = std::function<void(Brush& brush, Rect square)>;
// Returns the square in which the thing itself gets about this size and stands on the point `foot`.
// Some drawings leave a lot of space around the thing, others none.
Rect SquareForThing(const ThingPainter& paintThing, Vec2 foot, Vec2 sizeOfThing);

// Does the same as PaintOnTile for a niche in a cabinet, where the thing stands on a board. There
// is room for a line of text on the board's front, which is 24 high. `words` are the quality of the
// thing and its name, such as "4 御剑术".
void PaintOnShelf(Brush& brush, std::string_view words, const ThingPainter& paintThing);

// What a treasure in a niche stands on: only the floor, or a board with room for its name, or for
// its name and its stars.
enum class StandsOn { Floor, Board, BoardWithStars };
// Paints a treasure of the player in a golden niche, which is a part of the picture. Around the
// niche, there must be some room, since the treasure is a little larger. The niche's border has the
// colour of the quality, a digit.
void PaintInGoldenNiche(Brush& brush, Rect niche, std::string_view quality, StandsOn ground,
                        const ThingPainter& paintThing);
// Paints a dark niche with a treasure that the player doesn't own yet. The niche has the colour of
// the quality, a digit.
void PaintInDarkNiche(Brush& brush, std::string_view quality, StandsOn ground,
                      const ThingPainter& paintThing);
