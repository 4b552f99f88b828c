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
      spans(this->height, Span{width, 0}) {}

void Mask::AddLoop(std::span<const Vec2> corners) {
  for (size_t i = 0; i < corners.size(); ++i)
    AddSide(corners[i], corners[(i + 1) % corners.size()]);
}

// Adds one side of a shape, a straight line between two corners. What matters is where it crosses
// each row of pixels. This is found out on five lines within the row, so that the edge gets smooth.
// Each of them counts a fifth.
void Mask::AddSide(Vec2 from, Vec2 to) {
  constexpr int linesPerRow = 5;
  const bool runsDown = from.y < to.y;
  const Vec2 upper = runsDown ? from : to, lower = runsDown ? to : from;
  // The lines are numbered from the top of the mask. Each runs through the middle of its fifth:
  // line n is at n + 0.5, so that rounding gives the first one below y.
  const auto firstLineBelow = [&](float y) {
    const float line = std::round((y - static_cast<float>(top)) * linesPerRow);
    return static_cast<int>(std::clamp(line, 0.0f, static_cast<float>(height * linesPerRow)));
  };
  const int end = firstLineBelow(lower.y);
  for (int line = firstLineBelow(upper.y); line < end; ++line) {
    const float y = static_cast<float>(top) + (static_cast<float>(line) + 0.5f) / linesPerRow;
    const float part = (y - upper.y) / (lower.y - upper.y);  // of the way down the side
    const float x = upper.x + (lower.x - upper.x) * part;
    AddCrossing(/*row=*/line / linesPerRow, x, (runsDown ? 1.0f : -1.0f) / linesPerRow);
  }
}

// Adds a number to all pixels of a row that are on the right of `x`, where a side of the shape
// crosses the row. Sides that run down add as much as those that run up subtract, so that only the
// pixels between them keep something.
// To save time, each pixel only stores how much more it has than the one on its left, until Fill()
// adds this up. So only two pixels change: the one at `x`, of which just a part is on the right of
// `x`, and the next one, which gets the rest.
void Mask::AddCrossing(int row, float x, float number) {
  const float place = std::clamp(x - static_cast<float>(left), 0.0f, static_cast<float>(width));
  const int column = static_cast<int>(place);
  const float partOnLeft = place - static_cast<float>(column);
  Row(row)[column] += number * (1 - partOnLeft);
  Row(row)[column + 1] += number * partOnLeft;  // has room at the end of the row, too
  Span& changed = spans[row];
  changed.begin = std::min(changed.begin, column);
  changed.end = std::max(changed.end, std::min(column + 2, width));
}

// Finishes a shape whose sides have been added. Until now, each pixel stores how much more it has
// than the one on its left. `toCover` turns what it really has into how much of it is covered.
void Mask::Fill(const auto& toCover) {
  for (int row = 0; row < height; ++row) {
    float* const pixels = Row(row);
    float sum = 0;  // of all differences up to this pixel, which is what it has
    for (int column = spans[row].begin; column < spans[row].end; ++column) {
      sum += pixels[column];
      pixels[column] = toCover(sum);
    }
  }
}

void Mask::FillInside() {
  Fill([](float sum) { return std::min(std::abs(sum), 1.0f); });
}

void Mask::FillEvenOdd() {
  // 0 for even numbers, 1 for odd ones
  Fill([](float sum) { return 1 - std::abs(std::fmod(std::abs(sum), 2.0f) - 1); });
}

// Cuts off what the other shape doesn't cover. The other mask has at least the pixels of this one.
void Mask::KeepInside(const Mask& other) {
  for (int row = 0; row < height; ++row) {
    float* const pixels = Row(row);
    const float* const others = other.From(left, top + row);  // its values for the same pixels
    for (int column = spans[row].begin; column < spans[row].end; ++column)
      pixels[column] *= others[column];
  }
}

// Lets the shape fade: at `visible` it covers as much as before, at `gone` and beyond it nothing.
void Mask::FadeOut(Vec2 visible, Vec2 gone) {
  const Vec2 way = visible - gone;
  const float squareOfLength = way.x * way.x + way.y * way.y;
  if (squareOfLength == 0) return;
  const Vec2 step = way * (1 / squareOfLength);  // how much more is left, one pixel further
  for (int row = 0; row < height; ++row) {
    float* const pixels = Row(row);
    const float down = static_cast<float>(top + row) - gone.y;
    const float firstRight = static_cast<float>(left) - gone.x;
    for (int column = spans[row].begin; column < spans[row].end; ++column) {
      const float right = firstRight + static_cast<float>(column);
      pixels[column] *= std::clamp(right * step.x + down * step.y, 0.0f, 1.0f);
    }
  }
}

// Returns the same shape with more pixels around it.
Mask Mask::WithMargin(int margin) const {
  Mask larger(left - margin, top - margin, Right() + margin, Bottom() + margin);
  for (int row = 0; row < height; ++row) {
    std::copy_n(Row(row), width, larger.Row(row + margin) + margin);
    larger.spans[row + margin] = {spans[row].begin + margin, spans[row].end + margin};
  }
  return larger;
}

// Blurs the shape, so that its edge fades over this many pixels to both sides.
void Mask::Blur(float radius) {
  const int reach = static_cast<int>(std::lround(radius / 2));  // of each of the two averages
  if (reach < 1) return;
  for (int time = 0; time < 2; ++time) BlurRows(reach);  // after only one, corners would be seen
  for (int time = 0; time < 2; ++time) BlurColumns(reach);
  std::ranges::fill(spans, Span{0, width});  // now the shape may cover all pixels a little
}

// Replaces each value by the average of its neighbours in the same row, up to `reach` away on both
// sides. Beyond the ends of the row, all values are 0. Rows that the shape doesn't touch are
// skipped, so this must come before BlurColumns(), which spreads the shape to some of them.
void Mask::BlurRows(int reach) {
  const int neighbours = 2 * reach + 1;
  const float weight = 1 / static_cast<float>(neighbours);
  // The row, with zeros before and after it. There is one more before it, so that sums[column] is
  // the sum of all values before the first neighbour.
  const int zerosBefore = reach + 1;
  std::vector<float> padded(width + neighbours);
  std::vector<float> sums(padded.size());  // of all values up to each one
  for (int row = 0; row < height; ++row) {
    const bool isEmpty = spans[row].begin >= spans[row].end;
    if (isEmpty) continue;
    float* const pixels = Row(row);
    std::copy_n(pixels, width, padded.begin() + zerosBefore);
    std::partial_sum(padded.begin(), padded.end(), sums.begin());
    // What is between two of the sums is the sum of the neighbours.
    for (int column = 0; column < width; ++column)
      pixels[column] = (sums[column + neighbours] - sums[column]) * weight;
  }
}

// Replaces each value by the average of its neighbours in the same column, up to `reach` away above
// and below. All columns are done at once, row by row, since that is faster.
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
}
