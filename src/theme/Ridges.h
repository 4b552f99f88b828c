#pragma once

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// A chain of mountains, which fades downwards into mist. All sizes are parts of the picture.
struct Ridge {
  float base;           // the y position of its valleys
  float height, width;  // of its mountains
  Color color;
  float opacity;  // above the mist
  int seed;
  float gap = 0;          // how much lower the peaks in the middle are: 1 for no peaks at all
  float inkStrength = 0;  // of its lines, from 0 to 1
};

float Crest(const Ridge& ridge, Vec2 size, float x);
void PaintRidge(Brush& brush, const Ridge& ridge, float scale);
