#pragma once

#include <string_view>

class Brush;

// Pictures for the festivals.

// A paper lantern with a tassel. `kind` is "gold", "dim" for one that isn't lit, or anything else
// for a red one.
void PaintLantern(Brush& brush, std::string_view kind);
// A floating paper lotus with a candle, and the river at night on which such lanterns drift.
void PaintRiverLantern(Brush& brush);
void PaintNightRiver(Brush& brush);

// A galloping bull for the bull race. `which` holds the bull's number and the number of the picture
// in the animation, from 0 to 7, such as "2 5".
constexpr int boundPictures = 8;
void PaintBull(Brush& brush, std::string_view which);
// A part of the race track, which can be repeated side by side. PaintRaceGate paints the finish.
void PaintRaceTrack(Brush& brush);
void PaintShade(Brush& brush);  // the shadow below a bull
void PaintRaceGate(Brush& brush, std::string_view word);

void PaintSnowman(Brush& brush, std::string_view scarf);  // red or jade
void PaintSnowfield(Brush& brush);
void PaintRedEnvelope(Brush& brush);
void PaintWishingTree(Brush& brush);
void PaintPeach(Brush& brush);
void PaintMoonPalace(Brush& brush);
// A square with red guide lines, to practise writing a character.
void PaintCopySquare(Brush& brush);
