#include "theme/Mask.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#pragma GCC optimize("O3")  // computes several pixels at once, which halves the time

Mask::Mask(int left, int top, int right, int bottom)
    : left(left),
      top(top),
      width(std::max(0, right - left)),
      height(width > 0 ? std::max(0, bottom - top) : 0),  // no rows without pixels
      cover(static_cast<size_t>(Stride()) * this->height),
      usedColumns(this->height, Columns{width, 0}) {}

void Mask::AddLoop(std::span<const Vec2> corners) {
  for (size_t i = 0; i < corners.size(); ++i)
    AddSide(corners[i], corners[(i + 1) % corners.size()]);
}

constexpr int linesPerRow = 5;  // on which the sides of a shape are measured

// Returns the nearest place from 0 to `last`. Unlike std::clamp, it returns 0 if the place isn't a
// number, as in a damaged drawing.
static float NearestPlace(float place, float last) {
  return std::max(0.0f, std::min(place, last));
}

// Each row of pixels is divided into five lines, which are numbered from the top of the mask. Line
// n runs through the middle of its part, at n + 0.5. So for a height of 2.3 lines, the first one
// below it is line 2, and for 2.7, it is line 3. This is the same as rounding.
int Mask::FirstLineBelow(float y) const {
  const float lines = (y - static_cast<float>(top)) * linesPerRow;
  const float inMask = NearestPlace(lines, static_cast<float>(height * linesPerRow));
  return static_cast<int>(inMask + 0.5f);  // is faster than std::round
}

// Adds one side of a shape, a straight line between two corners. Each pixel has a number, which is
// 0 at first. In each row that the side crosses, the numbers of all pixels on its right grow by 1
// if it runs down, and fall by 1 if it runs up. Around a shape, each row is crossed as often
// downwards as upwards. So in the end, only the pixels inside it have other numbers than 0.
// To make the edge smooth, each row is divided into five thin lines, which count a fifth each.
void Mask::AddSide(Vec2 from, Vec2 to) {
  const bool runsDown = from.y < to.y;
  const float change = (runsDown ? 1.0f : -1.0f) / linesPerRow;
  const Vec2 upper = runsDown ? from : to, lower = runsDown ? to : from;
  const int firstLine = FirstLineBelow(upper.y), end = FirstLineBelow(lower.y);
  // How far the side runs to the right for each row. A horizontal one crosses no line, and so the
  // loop doesn't run.
  const float slope = (lower.x - upper.x) / (lower.y - upper.y);
  for (int line = firstLine; line < end; ++line) {
    // Where the side crosses the middle of the line.
    const float y = static_cast<float>(top) + (static_cast<float>(line) + 0.5f) / linesPerRow;
    const float x = upper.x + (y - upper.y) * slope;
    AddFrom(x, /*row=*/line / linesPerRow, change);
  }
}

// Adds a number to all pixels of a row on the right of `x`. To save time, only two pixels change:
// each stores the difference to the one on its left, and Fill() adds up these differences later.
// For example, to add 1 from x = 2.25 on, pixel 2 gets 0.75, because a quarter of it is on the left
// of `x`. Pixel 3 gets the other 0.25, so that the sum is 1 there and in all pixels after it.
void Mask::AddFrom(float x, int row, float number) {
  const float place = NearestPlace(x - static_cast<float>(left), static_cast<float>(width));
  const int column = static_cast<int>(place);
  const float partOnLeft = place - static_cast<float>(column);
  Row(row)[column] += number * (1 - partOnLeft);
  Row(row)[column + 1] += number * partOnLeft;  // A row has room for this beyond its last pixel.
  Columns& changed = usedColumns[row];          // All differences beyond these columns are still 0.
  changed.begin = std::min(changed.begin, column);
  changed.end = std::max(changed.end, std::min(column + 2, width));
}

// Finishes a shape whose sides have been added. Until now, each pixel only stores the difference to
// the one on its left. The sum of these differences is 0 outside the shape. Inside, it is 1 or -1,
// depending on the direction in which the sides run around it, and 2 or -2 where it overlaps
// itself. `toCover` turns the sum into how much of the pixel is covered, from 0 to 1.
void Mask::Fill(const auto& toCover) {
  for (int row = 0; row < height; ++row) {
    float* const pixels = Row(row);
    float sum = 0;
    for (int column = usedColumns[row].begin; column < usedColumns[row].end; ++column) {
      sum += pixels[column];
      pixels[column] = toCover(sum);
    }
  }
}

void Mask::FillInside() {
  // A sum of many small parts isn't exact: 0.9999 means that the whole pixel is covered, too. It is
  // painted faster if the number is exactly 1.
  constexpr float roundedUp = 1.001f;
  Fill([](float sum) { return std::min(std::abs(sum) * roundedUp, 1.0f); });
}

void Mask::FillEvenOdd() {
  // 0 for even numbers, 1 for odd ones
  Fill([](float sum) { return 1 - std::abs(std::fmod(std::abs(sum), 2.0f) - 1); });
}

// Cuts off what the other shape doesn't cover. The other mask has at least the pixels of this one.
// Only the used columns of each row must change, since this shape covers nothing beyond them.
void Mask::KeepInside(const Mask& other) {
  for (int row = 0; row < height; ++row) {
    float* const pixels = Row(row);
    const float* const others = other.From(left, top + row);  // its values for the same pixels
    for (int column = usedColumns[row].begin; column < usedColumns[row].end; ++column)
      pixels[column] *= others[column];
  }
}

// Lets the shape fade in one direction: at the point `visible`, it covers as much as before, and at
// the point `gone` and beyond, nothing.
void Mask::FadeOut(Vec2 visible, Vec2 gone) {
  const Vec2 way = visible - gone;  // from nothing to full strength
  const float squaredLength = way.x * way.x + way.y * way.y;
  if (squaredLength == 0) return;
  for (int row = 0; row < height; ++row) {
    float* const pixels = Row(row);
    for (int column = usedColumns[row].begin; column < usedColumns[row].end; ++column) {
      const float right = static_cast<float>(left + column) - gone.x;
      const float down = static_cast<float>(top + row) - gone.y;
      // How far the pixel is on the way: 0 at the point `gone`, 1 at the point `visible`.
      const float strength = (right * way.x + down * way.y) / squaredLength;
      pixels[column] *= std::clamp(strength, 0.0f, 1.0f);
    }
  }
}

// Returns the same shape with more empty pixels around it, into which it can be blurred.
Mask Mask::WithMargin(int margin) const {
  Mask larger(left - margin, top - margin, Right() + margin, Bottom() + margin);
  for (int row = 0; row < height; ++row) {
    std::copy_n(Row(row), width, larger.Row(row + margin) + margin);
    larger.usedColumns[row + margin] = {usedColumns[row].begin + margin,
                                        usedColumns[row].end + margin};
  }
  return larger;
}

// Blurs the shape, so that its edge fades over this many pixels to both sides.
void Mask::Blur(float radius) {
  constexpr float mostPixels = 4096;  // as wide as the largest picture; a damaged file wants more
  radius = std::min(radius, mostPixels);
  const int reach = static_cast<int>(std::lround(radius / 2));  // of each of the two averages
  if (reach < 1) return;
  for (int time = 0; time < 2; ++time) BlurRows(reach);  // after only one, corners would be seen
  for (int time = 0; time < 2; ++time) BlurColumns(reach);
}

// Replaces each value by the average of its neighbours in the same row, up to `reach` away on both
// sides. Beyond the ends of the row, all values are 0.
void Mask::BlurRows(int reach) {
  const int neighbours = 2 * reach + 1;  // on both sides, and the pixel itself
  const float weight = 1 / static_cast<float>(neighbours);
  std::vector<float> values(width + 2 * reach);  // those of a row, with zeros before and after them
  for (int row = 0; row < height; ++row) {
    Columns& covered = usedColumns[row];
    if (covered.begin >= covered.end) continue;  // an empty row
    float* const pixels = Row(row);
    // Since the zeros come first, the neighbours of a pixel begin at values[column].
    std::copy_n(pixels, width, values.begin() + reach);
    // The shape gets wider on both sides. What is farther away stays 0.
    covered = {std::max(covered.begin - reach, 0), std::min(covered.end + reach, width)};
    const float* const first = &values[covered.begin];
    float sum = std::accumulate(first, first + neighbours, 0.0f);
    pixels[covered.begin] = sum * weight;
    for (int column = covered.begin + 1; column < covered.end; ++column) {
      // One pixel further, there is a new neighbour on the right, and the leftmost one is gone.
      sum += values[column - 1 + neighbours] - values[column - 1];
      pixels[column] = sum * weight;
    }
  }
}

// Replaces each value by the average of its neighbours in the same column, up to `reach` away above
// and below. Beyond the ends of the column, all values are 0. To save time, this first works out
// for each pixel the sum of all values above it. The sum of its neighbours is then the difference
// between two of these sums.
void Mask::BlurColumns(int reach) {
  const float weight = 1 / static_cast<float>(2 * reach + 1);  // of each neighbour
  std::vector<float> sums(static_cast<size_t>(width) * (height + 1));
  // Returns the sums of all values above a row, one for each column.
  const auto sumsAbove = [&](int row) { return &sums[static_cast<size_t>(width) * row]; };
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width; ++column)
      sumsAbove(row + 1)[column] = sumsAbove(row)[column] + Row(row)[column];
  for (int row = 0; row < height; ++row) {
    const float* const upToLast = sumsAbove(std::min(row + reach + 1, height));
    const float* const beforeFirst = sumsAbove(std::max(row - reach, 0));
    for (int column = 0; column < width; ++column)
      Row(row)[column] = (upToLast[column] - beforeFirst[column]) * weight;
  }
  // Each row now also covers a little of what was only above or below it. Which columns these are
  // would take long to find out, so all of them count as used.
  std::ranges::fill(usedColumns, Columns{0, width});
}
