#include "theme/Mask.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#pragma GCC optimize("O3")  // computes several pixels at once, which halves the time

// While a shape is added, `cover` doesn't have what its pixels are covered by, but how much that
// changes from each pixel to the next one on the right. AddUp makes the one from the other,
// and calls a function that says how much of a pixel such a sum covers.

Mask::Mask(int left, int top, int right, int bottom)
    : left(left),
      top(top),
      width(std::max(0, right - left)),
      height(width > 0 ? std::max(0, bottom - top) : 0),  // or lines would begin beside the picture
      cover(static_cast<size_t>(Stride()) * this->height),
      spans(this->height, Span{width, 0}) {}

void Mask::AddLoop(std::span<const Vec2> corners) {
  for (size_t i = 0; i < corners.size(); ++i)
    AddSide(corners[i], corners[(i + 1) % corners.size()]);
}

// Adds a side of a shape. The idea: every pixel to the right of a side that runs down counts 1
// more, and to the right of one that runs up 1 less. What isn't 0 in the end is inside the shape.
// Pixels only store how much more they count than the one on their left. So only those on the side
// change.
void Mask::AddSide(Vec2 from, Vec2 to) {
  const Vec2 origin{static_cast<float>(left), static_cast<float>(top)};
  from = from - origin;
  to = to - origin;
  const float direction = from.y < to.y ? 1.0f : -1.0f;
  if (from.y > to.y) std::swap(from, to);
  const float begin = std::max(from.y, 0.0f), end = std::min(to.y, static_cast<float>(height));
  const bool isOutsideOrLevel = begin >= end;
  if (isOutsideOrLevel) return;
  const float slope = (to.x - from.x) / (to.y - from.y);
  const auto across = [&](float y) {
    return std::clamp(from.x + (y - from.y) * slope, 0.0f, static_cast<float>(width));
  };
  for (int row = static_cast<int>(begin); static_cast<float>(row) < end; ++row) {
    const float upper = std::max(begin, static_cast<float>(row));
    const float lower = std::min(end, static_cast<float>(row) + 1);
    AddPiece(row, across(upper), across(lower), direction * (lower - upper));
  }
}

// Adds the piece of a side that is in one row of pixels, between two places across. Its height is
// up to 1, and negative if it runs up. All pixels on its right count that much more. In the pixels
// that the piece crosses, only the part on its right does, and the next pixel gets the rest.
void Mask::AddPiece(int rowNumber, float from, float to, float height) {
  if (from > to) std::swap(from, to);
  const int first = static_cast<int>(from), last = static_cast<int>(to);
  // The rest of the last pixel is outside the span: there, the sides of a closed loop cancel each
  // other. A row has room for it, even beyond its last pixel.
  Span& span = spans[rowNumber];
  span = {std::min(span.begin, first), std::max(span.end, std::min(last + 1, width))};
  // Adds the part of the piece that is in one pixel.
  const auto add = [row = Row(rowNumber)](int column, float from, float to, float height) {
    const float partOnLeft = (from + to) / 2 - static_cast<float>(column);
    row[column] += height * (1 - partOnLeft);
    row[column + 1] += height * partOnLeft;
  };
  if (first == last) return add(first, from, to, height);
  const float heightPerPixel = height / (to - from);
  for (int column = first; column <= last; ++column) {
    const float begin = std::max(from, static_cast<float>(column));
    const float end = std::min(to, static_cast<float>(column) + 1);
    add(column, begin, end, (end - begin) * heightPerPixel);
  }
}

// Finishes a shape whose lines have been added. Until now, each pixel only stores how much more it
// counts than the one on its left. Their sum from the left says what a pixel counts itself, and
// `toCover` how much of it is covered then.
void Mask::AddUp(const auto& toCover) {
  for (int row = 0; row < height; ++row) {
    const auto [begin, end] = spans[row];
    if (begin >= end) continue;
    float* const pixels = Row(row);
    float sum = 0;
    for (int column = begin; column < end; ++column) {
      sum += pixels[column];
      pixels[column] = toCover(sum);
    }
    // The shape ends there. What is left are changes that cancelled each other.
    pixels[end] = pixels[std::min(end + 1, width + 1)] = 0;
  }
}

void Mask::FillInside() {
  AddUp([](float sum) { return std::min(std::abs(sum), 1.0f); });
}

void Mask::FillEvenOdd() {
  AddUp([](float sum) { return 1 - std::abs(std::fmod(std::abs(sum), 2.0f) - 1); });
}

// Cuts off what the other shape doesn't cover. It has at least the pixels that this one has.
void Mask::KeepInside(const Mask& other) {
  for (int row = 0; row < height; ++row) {
    float* const pixels = Row(row);
    const float* const covers = other.From(left, top + row);
    for (int column = spans[row].begin; column < spans[row].end; ++column)
      pixels[column] *= covers[column];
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

// Averages the pixels, so that the edge fades over about this radius to both sides.
void Mask::Blur(float radius) {
  constexpr float fade = 1.6f;  // how many times further than one average both together reach
  const int reach = static_cast<int>(std::lround(radius / fade));
  if (reach < 1) return;
  for (int i = 0; i < 2; ++i) {  // after only one, corners would be seen
    BlurRows(reach);
    BlurColumns(reach);
    std::ranges::fill(spans, Span{0, width});
  }
}

// Averages each value with its neighbours in the same row, up to `reach` away on both sides.
void Mask::BlurRows(int reach) {
  const int window = 2 * reach + 1;  // the values of each average
  const float weight = 1 / static_cast<float>(window);
  std::vector<float> padded(width + window);  // those beyond the ends are 0
  for (int row = 0; row < height; ++row) {
    if (spans[row].begin >= spans[row].end) continue;  // the shape is above or below
    float* const pixels = Row(row);
    std::copy_n(pixels, width, padded.begin() + reach + 1);
    float sum = std::accumulate(padded.begin(), padded.begin() + window, 0.0f);
    for (int column = 0; column < width; ++column) {
      sum += padded[column + window] - padded[column];  // the window moves on by one
      pixels[column] = sum * weight;
    }
  }
}

// Averages each value with its neighbours in the same column, up to `reach` away above and below.
// All columns are done at once, row by row, since that is faster.
void Mask::BlurColumns(int reach) {
  const float weight = 1 / static_cast<float>(2 * reach + 1);
  const std::vector<float> before = cover;
  std::vector<float> sums(width);  // of the rows around the current one
  const auto add = [&](int row, float sign) {
    if (row < 0 || row >= height) return;  // there, all values are 0
    const float* const pixels = &before[static_cast<size_t>(row) * Stride()];
    for (int column = 0; column < width; ++column) sums[column] += sign * pixels[column];
  };
  for (int row = 0; row < reach; ++row) add(row, 1);
  for (int row = 0; row < height; ++row) {
    add(row + reach, 1);
    add(row - reach - 1, -1);
    for (int column = 0; column < width; ++column) Row(row)[column] = sums[column] * weight;
  }
}
