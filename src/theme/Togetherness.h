#pragma once

#include <string_view>

class Brush;

// Pictures for couples.

void PaintStarryNight(Brush& brush);  // the night sky above hills
void PaintStar(Brush& brush);
void PaintBaby(Brush& brush);  // in swaddling clothes
// A padlock in the shape of a heart. `state` is "broken", or anything else for a closed one.
void PaintHeartLock(Brush& brush, std::string_view state);
// Small pictures of a couple's outing and of a poem. `quality` sets the colours.
void PaintOuting(Brush& brush, std::string_view quality);
void PaintPoem(Brush& brush, std::string_view quality);
