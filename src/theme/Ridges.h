#pragma once

#include "engine/Color.h"
#include "engine/Geometry.h"

class Brush;

// A chain of mountains, which fades downwards into mist.
struct Ridge {
  float top, height, width;  // as parts of the picture
  Color color;
  float strength;
  int seed;
  float valley = 0;   // how much lower it is in the middle
  float pagoda = 0;   // where one stands, from the left; 0 for none
  float strokes = 0;  // how strongly a brush has drawn its rocks
};

float Crest(const Ridge& ridge, Vec2 size, float x);
void PaintRidge(Brush& brush, const Ridge& ridge, float unit);
void PaintRidgeInUnits(Brush& brush, Ridge ridge, float unit = 1);
