#include "engine/AlteredPicture.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <numbers>

namespace {

// Two neighbours in a row of pixels. The left one is in the lower half.
using Pair = uint64_t;

Pair PairOf(uint32_t left, uint32_t right) {
  return left | Pair{right} << 32;
}

// A part of a texture whose pixels can be read and written as long as this exists.
class Pixels {
 public:
  Pixels(SDL_Texture* texture, const SDL_Rect& part)
      : width(part.w), height(part.h), texture(texture) {
    void* pixels = nullptr;
    int bytesPerRow = 0;
    SDL_LockTexture(texture, &part, &pixels, &bytesPerRow);
    first = static_cast<uint32_t*>(pixels);
    pixelsPerRow = bytesPerRow / static_cast<int>(sizeof(uint32_t));
  }
  Pixels(const Pixels&) = delete;
  ~Pixels() { SDL_UnlockTexture(texture); }

  uint32_t* Row(int y) const { return first + y * pixelsPerRow; }
  uint32_t At(int x, int y) const {  // 0, which is transparent, beside the part
    return x >= 0 && y >= 0 && x < width && y < height ? Row(y)[x] : 0;
  }
  // Returns this pixel and the one on its right. Both must be in the part.
  Pair PairAt(int x, int y) const {
    Pair pair;
    std::memcpy(&pair, Row(y) + x, sizeof pair);
    return pair;
  }

  const int width, height;

 private:
  SDL_Texture* texture;
  uint32_t* first = nullptr;
  int pixelsPerRow = 0;
};

// The parts of two colours. Each has 16 bits, so that all of them can be multiplied at once.
using Spread = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(8)));

// Mixes colours. `part` is the weight of the second ones, from 0 to 255.
Spread Mixed(Spread a, Spread b, uint16_t part) {
  return ((a << 8) + (b - a) * part) >> 8;
}

// Mixes four pixels. The weights are those of the right and of the lower ones, from 0 to 255.
uint32_t Mixed(Pair upper, Pair lower, uint16_t right, uint16_t below) {
  const auto a = __builtin_convertvector(std::bit_cast<Bytes>(upper), Spread),
             b = __builtin_convertvector(std::bit_cast<Bytes>(lower), Spread);
  const Spread leftOnes = __builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11),
               rightOnes = __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15);
  const Spread rows = Mixed(leftOnes, rightOnes, right);
  const Spread lowerRow = __builtin_shufflevector(rows, rows, 4, 5, 6, 7, 4, 5, 6, 7);
  const auto mixed = __builtin_convertvector(Mixed(rows, lowerRow, below), Bytes);
  return static_cast<uint32_t>(std::bit_cast<Pair>(mixed));
}

// Makes a colour darker or more translucent. `strength` has a number up to 256 for each of its
// parts.
uint32_t Tinted(uint32_t color, Spread strength) {
  const auto parts = __builtin_convertvector(std::bit_cast<Bytes>(Pair{color}), Spread);
  const auto tinted = __builtin_convertvector(parts * strength >> 8, Bytes);
  return static_cast<uint32_t>(std::bit_cast<Pair>(tinted));
}

// Places in a picture are counted in 65536ths of a pixel.
int Parts(double pixels) {
  return static_cast<int>(std::floor(pixels * 65536));
}

// Gives transparent pixels the colour of the most opaque one. They have none of their own, so edges
// would get dark.
void ColorTransparent(Pair& upper, Pair& lower) {
  const auto mostOpaqueOf = [](Pair pair) {
    return std::max(static_cast<uint32_t>(pair), static_cast<uint32_t>(pair >> 32));
  };
  constexpr uint32_t opacity = 0xff000000;
  const uint32_t color = std::max(mostOpaqueOf(upper), mostOpaqueOf(lower)) & ~opacity;
  const auto colored = [color](uint32_t pixel) { return pixel & opacity ? pixel : color; };
  for (Pair* pair : {&upper, &lower})
    *pair = PairOf(colored(static_cast<uint32_t>(*pair)), colored(*pair >> 32));
}

// Returns the colour at a place between the middles of four pixels.
uint32_t ColorAt(const Pixels& picture, int x, int y) {
  const int left = x >> 16, top = y >> 16;
  if (left < -1 || top < -1 || left >= picture.width || top >= picture.height) return 0;
  const bool isInside =
      left >= 0 && top >= 0 && left + 1 < picture.width && top + 1 < picture.height;
  const auto pairAt = [&](int row) {
    return isInside ? picture.PairAt(left, row)
                    : PairOf(picture.At(left, row), picture.At(left + 1, row));
  };
  Pair upper = pairAt(top), lower = pairAt(top + 1);
  constexpr Pair opacity = 0xff000000ff000000;
  if (((upper | lower) & opacity) == 0) return 0;
  const Pair common = upper & lower & opacity;
  const bool areAllVisible =
      (common & common >> 32) != 0;  // this misses some, which takes time only
  if (!areAllVisible) ColorTransparent(upper, lower);
  return Mixed(upper, lower, x >> 8 & 0xff, y >> 8 & 0xff);
}

}  // namespace

void PaintAltered(SDL_Renderer* renderer, const Stroke& stroke, const SDL_Rect& within) {
  const SDL_Rect bounds = stroke.Bounds(), &source = stroke.source, &target = stroke.target;
  SDL_Rect seen{};
  const bool isSeen = target.w > 0 && target.h > 0 && SDL_IntersectRect(&bounds, &within, &seen);
  if (!isSeen) return;
  SDL_Texture* altered = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888,
                                           SDL_TEXTUREACCESS_STREAMING, seen.w, seen.h);
  if (!altered) return;
  const double angle = stroke.degrees * std::numbers::pi / 180;
  const double cos = std::cos(angle), sin = std::sin(angle);
  // How many pixels of the picture there are for each one on the screen.
  const double across = (stroke.flip & SDL_FLIP_HORIZONTAL ? -1.0 : 1.0) * source.w / target.w;
  const double down = (stroke.flip & SDL_FLIP_VERTICAL ? -1.0 : 1.0) * source.h / target.h;
  const int stepX = Parts(cos * across), stepY = Parts(-sin * down);  // for each to the right
  const auto strength = [](uint8_t part) { return static_cast<uint16_t>(part + 1); };
  const Spread tint{strength(stroke.tint.b), strength(stroke.tint.g), strength(stroke.tint.r),
                    strength(stroke.alpha)};
  const bool isUpright = stroke.degrees == 0 && !stroke.IsScaled();
  {
    const Pixels from(stroke.texture.get(), source), to(altered, {0, 0, seen.w, seen.h});
    for (int row = 0; row < seen.h; ++row) {
      // Begins at the left bound, even if that isn't seen, so that all is rounded equally.
      const double right = bounds.x + 0.5 - target.x - target.w / 2.0;  // from the middle
      const double below = seen.y + row + 0.5 - target.y - target.h / 2.0;
      const int hidden = seen.x - bounds.x;
      int x = Parts((cos * right + sin * below) * across + (source.w - 1) / 2.0) + hidden * stepX;
      int y = Parts((cos * below - sin * right) * down + (source.h - 1) / 2.0) + hidden * stepY;
      uint32_t* pixel = to.Row(row);
      for (const uint32_t* const end = pixel + seen.w; pixel < end;
           ++pixel, x += stepX, y += stepY) {
        const uint32_t color = isUpright ? from.Row(y >> 16)[x >> 16] : ColorAt(from, x, y);
        *pixel = Tinted(color, tint);
      }
    }
  }
  SDL_SetTextureBlendMode(altered, SDL_BLENDMODE_BLEND);
  SDL_RenderSetClipRect(renderer, &seen);
  SDL_RenderCopy(renderer, altered, nullptr, &seen);
  SDL_DestroyTexture(altered);
}
