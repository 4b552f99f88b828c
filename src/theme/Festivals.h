#pragma once

#include <string_view>

class Brush;

// Pictures for the festivals.

// Paints a paper lantern. `kind` is "gold" or "dim" (not lit). For all other words the lantern is
// red.
void PaintLantern(Brush& brush, std::string_view kind);
// Paints a paper lotus with a candle, which floats on a river.
void PaintRiverLantern(Brush& brush);
void PaintNightRiver(Brush& brush);

// The animation of a galloping bull consists of this many pictures.
constexpr int boundPictures = 8;
// Paints a galloping bull. `which` has the number of the bull, and the number of the picture in its
// animation, for example "2 5".
void PaintBull(Brush& brush, std::string_view which);
// Paints a piece of the race track. Several of these pictures side by side look like a long track.
void PaintRaceTrack(Brush& brush);
void PaintShade(Brush& brush);  // the shadow below a bull
void PaintRaceGate(Brush& brush, std::string_view word);

void PaintSnowman(Brush& brush, std::string_view scarf);  // red or jade
void PaintSnowfield(Brush& brush);
void PaintRedEnvelope(Brush& brush);
void PaintWishingTree(Brush& brush);
void PaintPeach(Brush& brush);
void PaintMoonPalace(Brush& brush);
// Paints a square with red guide lines. It shows one Chinese character of a copybook.
void PaintCopySquare(Brush& brush);
