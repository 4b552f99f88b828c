#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "engine/Geometry.h"

// Says how much of each pixel a shape covers, from 0 to 1. It only has the pixels of a rectangle,
// and all others are outside the shape.
class Mask {
 public:
  Mask(int left, int top, int right, int bottom);

  // First add all lines of a shape, then call one of the two functions below. Places are in pixels.
  void AddLoop(std::span<const Vec2> corners);
  void FillInside();   // a loop within a loop that runs the other way is a hole
  void FillEvenOdd();  // each loop within another one is a hole

  // Covers the pixels for which `isCovered` returns true. This is for a shape that comes from a
  // picture, and has no lines to add.
  void CoverWhere(const auto& isCovered) {
    for (int row = 0; row < height; ++row) {
      Columns used{width, 0};  // none yet
      for (int column = 0; column < width; ++column) {
        if (!isCovered(left + column, top + row)) continue;
        Row(row)[column] = 1;
        used = {std::min(used.begin, column), column + 1};
      }
      usedColumns[row] = used;
    }
  }

  void Blur(float radius);
  // Cuts off what the other shape doesn't cover. Its rectangle is around that of this one.
  void KeepInside(const Mask& other);
  // Lets the shape fade: at `visible` it covers as much as before, at `gone` and beyond it nothing.
  void FadeOut(Vec2 visible, Vec2 gone);
  Mask WithMargin(int margin) const;  // the same shape, with more pixels around it
  void MoveBy(int right, int down) {
    left += right;
    top += down;
  }

  int Left() const { return left; }
  int Top() const { return top; }
  int Right() const { return left + width; }
  int Bottom() const { return top + height; }
  float At(int x, int y) const { return Row(y - top)[x - left]; }
  // Returns how much of the pixel at this place is covered. Beyond the mask, this is 0.
  float At(Vec2 place) const {
    const int x = static_cast<int>(place.x), y = static_cast<int>(place.y);
    const bool isInMask = x >= left && x < Right() && y >= top && y < Bottom();
    return isInMask ? At(x, y) : 0;
  }
  // Returns the values of a pixel and of those on its right.
  const float* From(int x, int y) const { return Row(y - top) + (x - left); }

  // The part of a row that the shape may cover: from a column to the one before `end`.
  struct Columns {
    int begin, end;
  };
  Columns Covered(int y) const {
    return {left + usedColumns[y - top].begin, left + usedColumns[y - top].end};
  }

 private:
  void AddSide(Vec2 from, Vec2 to);
  int FirstLineBelow(float y) const;
  void AddFrom(float x, int row, float number);
  void Fill(const auto& toCover);
  void BlurRows(int reach);
  void BlurColumns(int reach);
  // Each row has two more values than pixels, because a shape may end on its right edge.
  int Stride() const { return width + 2; }
  float* Row(int row) { return &cover[static_cast<size_t>(row) * Stride()]; }
  const float* Row(int row) const { return &cover[static_cast<size_t>(row) * Stride()]; }

  int left, top, width, height;
  std::vector<float> cover;
  std::vector<Columns> usedColumns;  // of each row, from its first pixel on; all others are 0
};
