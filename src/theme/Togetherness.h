#pragma once

#include <string_view>

class Brush;

// Pictures for couples.
void PaintStarryNight(Brush& brush);  // the night sky above hills
void PaintStar(Brush& brush);
// A padlock in the shape of a heart. If `state` is "broken", it has a crack.
void PaintHeartLock(Brush& brush, std::string_view state);
// `quality` decides the colours.
void PaintOuting(Brush& brush, std::string_view quality);
void PaintPoem(Brush& brush, std::string_view quality);
