#pragma once

#include <string_view>

#include "theme/Options.h"

// The colours of drawings.
namespace Pigments {

constexpr Color blackInk = Rgb(0x241c1a);
// What makes a colour darker or lighter, and how much of it.
constexpr Color shadow = Rgb(0x1c1420), sunlight = Rgb(0xfff4dc);

// Returns the colour that a drawing calls `name`, such as "red", "robe-dark" or "#7a3b38".
Color ColorNamed(std::string_view name, const Options& options);
// Returns the colour of a contour around this one: much darker, and more colourful than ink.
Color ContourAround(Color color);

}  // namespace Pigments
