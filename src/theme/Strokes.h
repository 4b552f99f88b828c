#pragma once

#include "engine/Color.h"

class Brush;

void PaintStroke(Brush& brush, Color dark, Color light);      // broad and long
void PaintWordStroke(Brush& brush, Color dark, Color light);  // broad and short, behind a word
void PaintUnderline(Brush& brush, Color color);               // short and thin, below a word
void PaintRule(Brush& brush);                                 // a long, thin line
void PaintBar(Brush& brush, bool isTop);  // the dark bar at the top or the bottom of the screen
