#include "theme/Mask.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#pragma GCC optimize("O3")  // computes several pixels at once, which halves the time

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

// Adds a side of a shape. All pixels on its right count 1 more if it runs down, and 1 less if it
// runs up. So in the end, those inside the shape count more or less than 0. Until then, each pixel
// only stores how much more it counts than the one on its left, which saves most of the work.
void Mask::AddSide(Vec2 from, Vec2 to) {
  constexpr int linesPerRow = 5;  // the edge gets smooth, since a row of pixels has several lines
  const float count = (from.y < to.y ? 1.0f : -1.0f) / linesPerRow;
  if (from.y > to.y) std::swap(from, to);  // from now on, it runs down
  const auto firstLineBelow = [&](float y) {
    const float line = std::round((y - static_cast<float>(top)) * linesPerRow);
    return static_cast<int>(std::clamp(line, 0.0f, static_cast<float>(height * linesPerRow)));
  };
  const int end = firstLineBelow(to.y);
  for (int line = firstLineBelow(from.y); line < end; ++line) {
    const float y = static_cast<float>(top) + (static_cast<float>(line) + 0.5f) / linesPerRow;
    const float part = (y - from.y) / (to.y - from.y);  // of the way along the side
    const float x = from.x + (to.x - from.x) * part - static_cast<float>(left);
    AddCrossing(line / linesPerRow, std::clamp(x, 0.0f, static_cast<float>(width)), count);
  }
}

// Lets all pixels of a row that are on the right of a place count more. To do so, only the pixel at
// this place is changed, since the others will also count what those on their left do. But in this
// pixel, only the part on the right of the place counts, so the next one gets the rest.
void Mask::AddCrossing(int row, float x, float count) {
  const int column = static_cast<int>(x);
  const float partOnLeft = x - static_cast<float>(column);
  Row(row)[column] += count * (1 - partOnLeft);
  Row(row)[column + 1] += count * partOnLeft;
  Span& span = spans[row];
  span = {std::min(span.begin, column), std::max(span.end, std::min(column + 1, width))};
}

// Finishes a shape whose sides have been added. The sum of all numbers from the left says how much
// a pixel counts, and `toCover` how much of it is covered then.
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
    // The shape ends there. What is left are numbers that cancelled each other.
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
