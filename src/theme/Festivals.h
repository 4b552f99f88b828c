#pragma once

#include <string_view>

class Brush;

// Pictures for the festivals.

// Paints a paper lantern with a tassel. `kind` is "gold" or "dim", which isn't lit. Any other word
// gives a red one.
void PaintLantern(Brush& brush, std::string_view kind);
// PaintRiverLantern paints a paper lotus with a candle, and PaintNightRiver the river on which such
// lanterns float.
void PaintRiverLantern(Brush& brush);
void PaintNightRiver(Brush& brush);

// Paints a galloping bull for the bull race. `which` holds the bull's number and the number of the
// picture in the animation, from 0 to 7, such as "2 5".
constexpr int boundPictures = 8;
void PaintBull(Brush& brush, std::string_view which);
// PaintRaceTrack paints a part of the track, which can be repeated side by side. PaintRaceGate
// paints the finish.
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
