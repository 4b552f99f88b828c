#pragma once

#include <string_view>

class Brush;

// What festivals are celebrated with.

// A paper lantern with a tassel: red, gold, or one that isn't lit.
void PaintLantern(Brush& brush, std::string_view kind);
// A lotus of paper with a candle, afloat; and the river on which they drift at night.
void PaintRiverLantern(Brush& brush);
void PaintNightRiver(Brush& brush);

// A galloping bull. `which` has its number and which of the eight pictures of a leap it is, such as
// "2 5".
constexpr int boundPictures = 8;
void PaintBull(Brush& brush, std::string_view which);
// A piece of the race track, which fits to itself side by side, and the gate where the race ends.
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
