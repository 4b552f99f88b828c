#pragma once

#include <string_view>

class Brush;

// What festivals are celebrated with.

// A paper lantern with a tassel: red, gold, or one that isn't lit.
void PaintLantern(Brush& brush, std::string_view kind);
// A lotus of paper with a candle, afloat; and the river on which they drift at night.
void PaintRiverLantern(Brush& brush);
void PaintNightRiver(Brush& brush);

// A bull in gallop: its number and the picture of its eight that make a bound, such as "2 5".
constexpr int boundPictures = 8;
void PaintBull(Brush& brush, std::string_view which);
// A part of its track, to be laid side by side, and the gate where the race ends.
void PaintRaceTrack(Brush& brush);
void PaintShade(Brush& brush);  // beneath whoever runs
void PaintRaceGate(Brush& brush, std::string_view word);

void PaintSnowman(Brush& brush, std::string_view scarf);  // red or jade
void PaintSnowfield(Brush& brush);
void PaintRedEnvelope(Brush& brush);
void PaintWishingTree(Brush& brush);
void PaintPeach(Brush& brush);
void PaintMoonPalace(Brush& brush);
// Red lines that guide the hand of whoever writes.
void PaintCopySquare(Brush& brush);
