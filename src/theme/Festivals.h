#pragma once

#include <string_view>

class Brush;

// Pictures for the festivals.

// Paints a paper lantern. `kind` is "gold", "dim" (unlit) or anything else for red.
void PaintLantern(Brush& brush, std::string_view kind);
// Paints a paper lotus with a candle, which floats on a river.
void PaintRiverLantern(Brush& brush);
void PaintNightRiver(Brush& brush);

// Paints a galloping bull. `which` is its number and the animation's step, such as "2 5".
constexpr int boundPictures = 8;
void PaintBull(Brush& brush, std::string_view which);
// Paints a part of the race track, which can be repeated side by side.
void PaintRaceTrack(Brush& brush);
void PaintShade(Brush& brush);  // the shadow below a bull
void PaintRaceGate(Brush& brush, std::string_view word);

void PaintSnowman(Brush& brush, std::string_view scarf);  // red or jade
void PaintSnowfield(Brush& brush);
void PaintRedEnvelope(Brush& brush);
void PaintWishingTree(Brush& brush);
void PaintPeach(Brush& brush);
void PaintMoonPalace(Brush& brush);
// Paints a square with red guide lines, in which players practise writing a character.
void PaintCopySquare(Brush& brush);
