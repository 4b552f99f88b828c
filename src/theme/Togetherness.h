#pragma once

#include <string_view>

class Brush;

// What two people see and own together.

void PaintStarryNight(Brush& brush);  // the sky from the tower, with the hills below
void PaintStar(Brush& brush);
void PaintBaby(Brush& brush);  // in swaddling clothes
// Closed, or "broken".
void PaintHeartLock(Brush& brush, std::string_view state);
// Small paintings of an outing and of a poem. The number tells how precious it is.
void PaintOuting(Brush& brush, std::string_view quality);
void PaintPoem(Brush& brush, std::string_view quality);
