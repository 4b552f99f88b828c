#include "engine/TurnedPicture.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// A part of a texture whose pixels can be read and written as long as this exists.
class Pixels {
 public:
  Pixels(SDL_Texture* texture, const SDL_Rect& part)
      : texture(texture), width(part.w), height(part.h) {
    SDL_LockTexture(texture, &part, &first, &bytesPerRow);
  }
  Pixels(const Pixels&) = delete;
  ~Pixels() { SDL_UnlockTexture(texture); }

  uint32_t* Row(int y) const {
    return reinterpret_cast<uint32_t*>(static_cast<char*>(first) + y * bytesPerRow);
  }
  uint32_t At(int x, int y) const {  // 0, which is transparent, beside the part
    return x >= 0 && y >= 0 && x < width && y < height ? Row(y)[x] : 0;
  }

 private:
  SDL_Texture* texture;
  int width, height;
  void* first = nullptr;
  int bytesPerRow = 0;
};

// Mixes two colours. `part` is the weight of the second, from 0 to 255.
uint32_t Mixed(uint32_t a, uint32_t b, uint32_t part) {
  constexpr uint32_t even = 0x00ff00ff;
  const uint32_t rest = 256 - part;
  return (((a & even) * rest + (b & even) * part) >> 8 & even) |
         (((a >> 8 & even) * rest + (b >> 8 & even) * part) & ~even);
}

uint32_t Tinted(uint32_t color, Color tint, uint8_t alpha) {
  const auto part = [color](int shift, uint32_t strength) {
    return ((color >> shift & 0xff) * (strength + 1) >> 8) << shift;
  };
  return part(24, alpha) | part(16, tint.r) | part(8, tint.g) | part(0, tint.b);
}

// Places in a picture are counted in 65536ths of a pixel.
int Parts(double pixels) {
  return static_cast<int>(std::floor(pixels * 65536));
}

// Returns the colour at a place between the middles of four pixels. Those that are transparent have
// no colour, so they take over that of the most opaque one. With theirs, edges would get dark.
uint32_t ColorAt(const Pixels& picture, int x, int y) {
  const int left = x >> 16, top = y >> 16;
  const uint32_t upperLeft = picture.At(left, top), upperRight = picture.At(left + 1, top);
  const uint32_t lowerLeft = picture.At(left, top + 1), lowerRight = picture.At(left + 1, top + 1);
  const uint32_t mostOpaque = std::max({upperLeft, upperRight, lowerLeft, lowerRight});
  constexpr uint32_t opacity = 0xff000000;
  if ((mostOpaque & opacity) == 0) return 0;
  const auto colored = [transparent = mostOpaque & ~opacity](uint32_t pixel) {
    return pixel & opacity ? pixel : transparent;
  };
  const uint32_t partRight = x >> 8 & 0xff, partBelow = y >> 8 & 0xff;
  return Mixed(Mixed(colored(upperLeft), colored(upperRight), partRight),
               Mixed(colored(lowerLeft), colored(lowerRight), partRight), partBelow);
}

}  // namespace

void PaintTurned(SDL_Renderer* renderer, const Stroke& stroke, const SDL_Rect& within) {
  const SDL_Rect bounds = stroke.Bounds(), &source = stroke.source, &target = stroke.target;
  SDL_Rect seen{};
  const bool isSeen = target.w > 0 && target.h > 0 && SDL_IntersectRect(&bounds, &within, &seen);
  if (!isSeen) return;
  SDL_Texture* turned = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888,
                                          SDL_TEXTUREACCESS_STREAMING, seen.w, seen.h);
  if (!turned) return;
  const double angle = stroke.degrees * std::numbers::pi / 180;
  const double cos = std::cos(angle), sin = std::sin(angle);
  // How many pixels of the picture there are for each one on the screen.
  const double across = (stroke.flip & SDL_FLIP_HORIZONTAL ? -1.0 : 1.0) * source.w / target.w;
  const double down = (stroke.flip & SDL_FLIP_VERTICAL ? -1.0 : 1.0) * source.h / target.h;
  const int stepX = Parts(cos * across), stepY = Parts(-sin * down);  // for each to the right
  const bool isTinted = stroke.alpha < 255 || stroke.tint != Color{255, 255, 255};
  {
    const Pixels from(stroke.texture.get(), source), to(turned, {0, 0, seen.w, seen.h});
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
        const uint32_t color = ColorAt(from, x, y);
        *pixel = isTinted && color ? Tinted(color, stroke.tint, stroke.alpha) : color;
      }
    }
  }
  SDL_SetTextureBlendMode(turned, SDL_BLENDMODE_BLEND);
  SDL_RenderSetClipRect(renderer, &seen);
  SDL_RenderCopy(renderer, turned, nullptr, &seen);
  SDL_DestroyTexture(turned);
}
