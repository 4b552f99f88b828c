#pragma once

#include <string_view>

class Brush;

void PaintLantern(Brush& brush, std::string_view kind);  // "red", "gold" or "dim" (not lit)
void PaintNightRiver(Brush& brush);

constexpr int picturesPerLeap = 4;  // the animation of a galloping bull has so many
void PaintBull(Brush& brush, std::string_view which);  // "2 5" is bull 2, picture 5
void PaintRaceTrack(Brush& brush);  // a piece of it; several side by side look like a long track
void PaintShade(Brush& brush);      // the shadow below a bull
void PaintRaceGate(Brush& brush, std::string_view word);

void PaintSnowman(Brush& brush, std::string_view scarf);  // red or jade
void PaintSnowfield(Brush& brush);
void PaintRedEnvelope(Brush& brush);
void PaintDrum(Brush& brush);  // of the lottery; its digit is a separate label
void PaintMoonPalace(Brush& brush);
void PaintCopySquare(Brush& brush);  // with guide lines, for one character of a copybook
