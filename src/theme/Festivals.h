#pragma once

#include <string_view>

class Brush;

void PaintLantern(Brush& brush, std::string_view kind);  // "red", "gold" or "dim" (not lit)
void PaintFloatingLantern(Brush& brush, std::string_view words);  // "lit 鲤鱼灯", or "unlit 鲤鱼灯"

constexpr int picturesPerLeap = 4;  // the animation of a galloping bull has so many
void PaintBull(Brush& brush, std::string_view words);  // "2 3" is bull 2, picture 3
void PaintRaceGate(Brush& brush, std::string_view word);

// Paints a firework whose sparks fly apart. `picture` is its place in the animation, from 0 to 7.
void PaintFirework(Brush& brush, std::string_view picture);

void PaintSnowman(Brush& brush, std::string_view scarf);  // red or jade
