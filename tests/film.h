#pragma once

#include <algorithm>
#include <cstdlib>
#include <deque>
#include <utility>
#include <vector>

#include "engine/Screen.h"

// Makes a picture smaller. Each of its pixels is the mean of a square of the old ones.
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

// Puts pictures of one size side by side, to be read like a film.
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

// Finds flashes: changes of the screen that last for one to three frames and then disappear.
class Flashes {
 public:
  // Adds a frame. If a flash has just ended, returns its frames with the one before and the one
  // after it, and otherwise nothing.
  std::deque<Bitmap> Take(const Bitmap& frame) {
    constexpr size_t longest = 5;
    frames.push_back(frame);
    if (frames.size() > longest) frames.pop_front();
    if (frames.size() < 3 || frames.end()[-2].pixels == frame.pixels) return {};
    for (size_t length = 3; length <= frames.size(); ++length)
      if (EndsWithFlash(length)) {
        std::deque<Bitmap> found(frames.end() - std::ptrdiff_t(length), frames.end());
        frames = {frame};
        return found;
      }
    return {};
  }
  void Forget() { frames.clear(); }

 private:
  // Returns whether the last `length` frames are a flash. If most of the screen has changed,
  // another page has opened, which may look like the old one in some places.
  bool EndsWithFlash(size_t length) const {
    constexpr int cell = 7;  // the frames are compared in squares of this size
    // How many pixels of a square may differ until it counts as changed, and how many must differ
    // until it counts as another picture.
    constexpr int asBefore = 2, clearlyOther = cell * cell / 3;
    constexpr int leastFlashing = 6, mostChangedPerFlashing = 4;  // squares
    const auto first = frames.end() - std::ptrdiff_t(length);
    const Bitmap& last = frames.back();
    int flashing = 0, changed = 0;
    for (int top = 0; top + cell <= last.height; top += cell)
      for (int left = 0; left + cell <= last.width; left += cell) {
        const auto different = [&](const Bitmap& frame) {
          int count = 0;
          for (int y = top; y < top + cell; ++y)
            for (int x = left; x < left + cell; ++x) count += Differs(frame, x, y);
          return count;
        };
        if (different(*first) > asBefore)
          ++changed;
        else
          flashing += std::all_of(first + 1, frames.end() - 1, [&](const Bitmap& between) {
            return different(between) > clearlyOther;
          });
      }
    return flashing >= leastFlashing && changed <= mostChangedPerFlashing * flashing;
  }
  // Returns whether a pixel differs from the last frame. An edge that has moved by a pixel doesn't
  // count: buttons shrink beneath the finger, and windows grow as they open.
  bool Differs(const Bitmap& frame, int x, int y) const {
    constexpr int visible = 24;
    const Bitmap& last = frames.back();
    const size_t at = size_t(y * last.width + x);
    const Color& wanted = last.pixels[at];
    if (frame.pixels[at] == wanted) return false;
    constexpr std::pair<int, int> places[] = {{0, 0}, {0, -1}, {0, 1}, {-1, 0}, {1, 0}};
    return std::ranges::none_of(places, [&](const auto& place) {
      const int column = std::clamp(x + place.first, 0, last.width - 1),
                row = std::clamp(y + place.second, 0, last.height - 1);
      const Color& found = frame.pixels[size_t(row * last.width + column)];
      return std::abs(found.r - wanted.r) + std::abs(found.g - wanted.g) +
                 std::abs(found.b - wanted.b) <=
             visible;
    });
  }

  std::deque<Bitmap> frames;
};
