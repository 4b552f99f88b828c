#pragma once

#include <algorithm>
#include <cstdlib>
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Screen.h"

// Each pixel is the mean of a square of so many by so many.
inline Bitmap Shrink(const Bitmap& picture, int by) {
  Bitmap small(picture.width / by, picture.height / by);
  for (int y = 0; y < small.height; ++y)
    for (int x = 0; x < small.width; ++x) {
      int red = 0, green = 0, blue = 0;
      for (int row = y * by; row < (y + 1) * by; ++row)
        for (int column = x * by; column < (x + 1) * by; ++column) {
          const Color& pixel = picture.pixels[size_t(row * picture.width + column)];
          red += pixel.r, green += pixel.g, blue += pixel.b;
        }
      const int count = by * by;
      small.At(x, y) = {uint8_t(red / count), uint8_t(green / count), uint8_t(blue / count)};
    }
  return small;
}

// Pictures of one size side by side, to be read like a film.
inline Bitmap Sheet(const std::deque<Bitmap>& pictures, int columns) {
  constexpr int gap = 4;
  const int count = int(pictures.size()), width = pictures[0].width + gap,
            height = pictures[0].height + gap;
  Bitmap sheet(std::min(columns, count) * width, (count + columns - 1) / columns * height);
  std::ranges::fill(sheet.pixels, Color{255, 255, 255});
  for (int i = 0; i < count; ++i)
    for (int y = 0; y < pictures[size_t(i)].height; ++y)
      std::copy_n(&pictures[size_t(i)].pixels[size_t(y * pictures[size_t(i)].width)],
                  pictures[size_t(i)].width,
                  &sheet.At(i % columns * width, i / columns * height + y));
  return sheet;
}

// Finds what is on the screen for one to three frames, and then as before.
class Flashes {
 public:
  // The last frames, when a flash has just passed; the first and the last of them look alike.
  std::deque<Bitmap> Take(const Bitmap& frame) {
    constexpr int cell = 7;
    frames.push_back(frame);
    cells.push_back(Shrink(frame, cell));
    if (frames.size() > most) frames.pop_front(), cells.pop_front();
    for (size_t length = 3; length <= frames.size(); ++length) {
      const size_t first = frames.size() - length;
      if (CountFlashing(first) < 2) continue;
      std::deque<Bitmap> found(frames.begin() + std::ptrdiff_t(first), frames.end());
      Forget();
      frames.push_back(frame);
      cells.push_back(Shrink(frame, cell));
      return found;
    }
    return {};
  }
  void Forget() {
    frames.clear();
    cells.clear();
  }

 private:
  static constexpr size_t most = 5;

  // The places that look in the last frame as they did in the first, and otherwise in between.
  int CountFlashing(size_t first) const {
    const auto gap = [&](size_t one, size_t other, size_t at) {
      const Color &a = cells[one].pixels[at], &b = cells[other].pixels[at];
      return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
    };
    int count = 0;
    const size_t last = cells.size() - 1;
    for (size_t at = 0; at < cells[last].pixels.size(); ++at) {
      bool flashes = gap(first, last, at) <= 6;
      for (size_t between = first + 1; between < last && flashes; ++between)
        flashes = gap(between, last, at) >= 36;
      count += flashes;
    }
    return count;
  }

  std::deque<Bitmap> frames, cells;
};
