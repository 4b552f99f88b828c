#pragma once

#include "engine/Color.h"

class Brush;

// Strokes with other numbers have other shapes, as if each were drawn by hand.
void PaintStroke(Brush& brush, Color dark, Color light, int number);  // heavy, for titles
// As heavy, but with a shorter end.
void PaintWordStroke(Brush& brush, Color dark, Color light, int number);
void PaintCalmStroke(Brush& brush, Color dark, Color light, int number);  // lighter and calmer
void PaintUnderline(Brush& brush, Color color);  // short and thin, below a word
void PaintRule(Brush& brush);                    // a long, thin line
void PaintBar(Brush& brush, bool isTop);  // the dark bar at the top or the bottom of the screen
