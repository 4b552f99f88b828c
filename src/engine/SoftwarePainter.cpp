#include "engine/SoftwarePainter.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <numbers>

#include "engine/PixelPairs.h"
#include "engine/Stretching.h"

namespace {

constexpr uint32_t opacity = 0xff000000;  // the bits of a pixel that say how opaque it is

// A part of a texture whose pixels can be read as long as this exists. Only SDL's own renderer
// allows it: it keeps the pixels of streaming textures in memory.
class Pixels {
 public:
  Pixels(SDL_Texture* texture, const SDL_Rect& part)
      : width(part.w), height(part.h), texture(texture) {
    void* pixels = nullptr;
    int bytesPerRow = 0;
    SDL_LockTexture(texture, &part, &pixels, &bytesPerRow);
    first = static_cast<const uint32_t*>(pixels);
    pixelsPerRow = bytesPerRow / static_cast<int>(sizeof(uint32_t));
  }
  Pixels(const Pixels&) = delete;
  ~Pixels() { SDL_UnlockTexture(texture); }

  const uint32_t* Row(int y) const { return first + y * pixelsPerRow; }
  uint32_t At(int x, int y) const {  // 0, which is transparent, beside the part
    return x >= 0 && y >= 0 && x < width && y < height ? Row(y)[x] : 0;
  }

  const int width, height;

 private:
  SDL_Texture* texture;
  const uint32_t* first = nullptr;
  int pixelsPerRow = 0;
};

// Returns the colour between four neighbouring pixels, of which two are above the others. Both
// weights are from 0 to 255.
uint32_t BetweenFour(Pair upper, Pair lower, uint16_t weightOfRight, uint16_t weightOfLower) {
  const Spread a = SpreadOf(upper), b = SpreadOf(lower);
  // A pixel has four parts: 0 to 3 belong to the upper left one, 4 to 7 to that on its right, and 8
  // to 15 to both lower ones.
  const Spread leftOnes = __builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11),
               rightOnes = __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15);
  const Spread rows = Mixed(leftOnes, rightOnes, weightOfRight);
  const Spread lowerRow = __builtin_shufflevector(rows, rows, 4, 5, 6, 7, 4, 5, 6, 7);
  return static_cast<uint32_t>(PairOf(Mixed(rows, lowerRow, weightOfLower)));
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
  const uint32_t color = std::max(mostOpaqueOf(upper), mostOpaqueOf(lower)) & ~opacity;
  const auto colored = [color](uint32_t pixel) { return pixel & opacity ? pixel : color; };
  for (Pair* pair : {&upper, &lower})
    *pair = PairOf(colored(static_cast<uint32_t>(*pair)), colored(*pair >> 32));
}

// Returns the colour at a place between the middles of four pixels. `x` and `y` are in 65536ths of
// a pixel: the upper 16 bits count whole ones, and the others say how near the next one is.
uint32_t ColorAt(const Pixels& picture, int x, int y) {
  const int left = x >> 16, top = y >> 16;
  if (left < -1 || top < -1 || left >= picture.width || top >= picture.height) return 0;
  const bool isInside =
      left >= 0 && top >= 0 && left + 1 < picture.width && top + 1 < picture.height;
  const auto pairAt = [&](int row) {
    return isInside ? PairAt(picture.Row(row) + left)
                    : PairOf(picture.At(left, row), picture.At(left + 1, row));
  };
  Pair upper = pairAt(top), lower = pairAt(top + 1);
  constexpr Pair opacities = PairOf(opacity, opacity);
  if (((upper | lower) & opacities) == 0) return 0;  // All four are transparent.
  const Pair common = upper & lower & opacities;
  // This can be false although all are visible, which only costs time.
  const bool areAllVisible = (common & common >> 32) != 0;
  if (!areAllVisible) ColorTransparent(upper, lower);
  return BetweenFour(upper, lower, x >> 8 & 0xff, y >> 8 & 0xff);
}

// Reads the rows of a picture that may be stretched and mirrored, but not turned.
class UprightRows {
 public:
  // Finds which pixels of the picture are needed for the part of the screen where it is `seen`.
  UprightRows(const Pixels& picture, const Stroke& stroke, const SDL_Rect& seen)
      : picture(picture),
        width(seen.w),
        isStretchedAcross(IsStretched(stroke, picture.width, stroke.target.w)),
        isCopied(picture.width == stroke.target.w && !(stroke.flip & SDL_FLIP_HORIZONTAL)),
        firstColumn(seen.x - stroke.target.x),
        rows(SamplesFor(seen.y - stroke.target.y, seen.h, picture.height, stroke.target.h,
                        stroke.flip & SDL_FLIP_VERTICAL,
                        IsStretched(stroke, picture.height, stroke.target.h))),
        mixed(picture.height == stroke.target.h ? 0 : width) {
    if (isCopied) return;
    columns = SamplesFor(firstColumn, width, picture.width, stroke.target.w,
                         stroke.flip & SDL_FLIP_HORIZONTAL, isStretchedAcross);
    for (WideRow& row : wideRows) row.pixels.resize(width);
  }

  // Returns the picture's pixels for a row of the screen.
  const uint32_t* Read(int row) {
    const Sample& sample = rows[row];
    const uint32_t* upper = AsWideAsSeen(sample.first);
    if (sample.part == 0) return upper;
    MixRows(upper, AsWideAsSeen(sample.first + 1), sample.part, mixed.data(), width);
    return mixed.data();
  }

 private:
  static bool IsStretched(const Stroke& stroke, int from, int to) {
    return stroke.isSmooth && from != to && from > 1;
  }

  // Returns a row of the picture, as wide as it is on the screen. When a picture is enlarged,
  // several rows of the screen need the same one, so the last two are kept.
  const uint32_t* AsWideAsSeen(int row) {
    const uint32_t* source = picture.Row(row);
    if (isCopied) return source + firstColumn;
    WideRow& wide = wideRows[row % 2];
    if (wide.row == row) return wide.pixels.data();
    wide.row = row;
    if (isStretchedAcross)
      StretchRow(source, columns, wide.pixels.data());
    else
      for (int i = 0; i < width; ++i) wide.pixels[i] = source[columns[i].first];  // the nearest
    return wide.pixels.data();
  }

  struct WideRow {
    int row = -1;  // of the picture
    std::vector<uint32_t> pixels;
  };

  const Pixels& picture;
  const int width;
  const bool isStretchedAcross, isCopied;
  const int firstColumn;
  const std::vector<Sample> rows;
  std::vector<Sample> columns;
  std::array<WideRow, 2> wideRows;
  std::vector<uint32_t> mixed;
};

// Reads the rows of a turned picture.
class TurnedRows {
 public:
  // Finds how to get from a pixel of the screen to its place in the picture.
  TurnedRows(const Pixels& picture, const Stroke& stroke, const SDL_Rect& seen)
      : picture(picture), stroke(stroke), seen(seen), result(seen.w + 1) {
    const double angle = stroke.degrees * std::numbers::pi / 180;
    cos = std::cos(angle);
    sin = std::sin(angle);
    // How many pixels of the picture there are for each one on the screen.
    across = (stroke.flip & SDL_FLIP_HORIZONTAL ? -1.0 : 1.0) * picture.width / stroke.target.w;
    down = (stroke.flip & SDL_FLIP_VERTICAL ? -1.0 : 1.0) * picture.height / stroke.target.h;
  }

  // Returns the picture's pixels for a row of the screen. `x` and `y` are the place in the picture
  // for the first of them, in 65536ths of a pixel.
  const uint32_t* Read(int row) {
    const SDL_Rect &bounds = stroke.bounds, &target = stroke.target;
    // Begins at the left bound, even if that isn't seen, so that all is rounded equally.
    const double right = bounds.x + 0.5 - target.x - target.w / 2.0;  // from the middle
    const double below = seen.y + row + 0.5 - target.y - target.h / 2.0;
    const int hidden = seen.x - bounds.x;
    const int stepX = Parts(cos * across), stepY = Parts(-sin * down);  // for each to the right
    int x =
        Parts((cos * right + sin * below) * across + (picture.width - 1) / 2.0) + hidden * stepX;
    int y = Parts((cos * below - sin * right) * down + (picture.height - 1) / 2.0) + hidden * stepY;
    int first = 0, end = seen.w;
    Narrow(first, end, x, stepX, picture.width);
    Narrow(first, end, y, stepY, picture.height);
    std::ranges::fill(result, 0);
    for (int i = first; i < end; ++i) result[i] = ColorAt(picture, x + i * stepX, y + i * stepY);
    return result.data();
  }

 private:
  // Leaves out pixels of a row that lie beside the picture. `place` is that of the first one.
  static void Narrow(int& first, int& end, int place, int step, int length) {
    if (step == 0) return;
    const int64_t least = -(1 << 16), most = int64_t{length} << 16;
    const auto [from, to] = std::minmax({(least - place) / step, (most - place) / step});
    first = static_cast<int>(std::clamp<int64_t>(from - 1, first, end));
    end = static_cast<int>(std::clamp<int64_t>(to + 2, first, end));
  }

  const Pixels& picture;
  const Stroke& stroke;
  const SDL_Rect seen;
  double cos = 1, sin = 0, across = 1, down = 1;
  std::vector<uint32_t> result;
};

// Makes colours darker or more translucent.
class Tint {
 public:
  explicit Tint(const Stroke& stroke)
      : isNeeded(stroke.alpha < 255 || stroke.tint != Color{255, 255, 255}) {
    const auto strength = [](uint8_t part) { return static_cast<uint16_t>(part + 1); };
    const uint16_t r = strength(stroke.tint.r), g = strength(stroke.tint.g),
                   b = strength(stroke.tint.b), a = strength(stroke.alpha);
    strengths = Spread{b, g, r, a, b, g, r, a};
  }

  Spread Apply(Spread colors) const { return colors * strengths >> 8; }
  const bool isNeeded;

 private:
  Spread strengths{};
};

// Returns how opaque two pixels are, from 0 to 256.
Spread WeightOf(Spread colors) {
  const Spread alphas = __builtin_shufflevector(colors, colors, 3, 3, 3, 3, 7, 7, 7, 7);
  return alphas + (alphas >> 7);
}

// Blends two pixels with those below.
Spread Blended(Spread above, Spread below) {
  return Mixed(below, above, WeightOf(above));
}

// Four neighbours in a row of pixels.
using Four = uint8_t __attribute__((vector_size(16)));

Four FourAt(const uint32_t* pixel) {
  Four four;
  std::memcpy(&four, pixel, sizeof four);
  return four;
}

Spread LeftOnes(Four four) {
  return std::bit_cast<Spread>(__builtin_shufflevector(four, Four{}, 0, 16, 1, 17, 2, 18, 3, 19, 4,
                                                       20, 5, 21, 6, 22, 7, 23));
}

Spread RightOnes(Four four) {
  return std::bit_cast<Spread>(__builtin_shufflevector(four, Four{}, 8, 24, 9, 25, 10, 26, 11, 27,
                                                       12, 28, 13, 29, 14, 30, 15, 31));
}

Four Joined(Spread left, Spread right) {
  return __builtin_shufflevector(std::bit_cast<Four>(left), std::bit_cast<Four>(right), 0, 2, 4, 6,
                                 8, 10, 12, 14, 16, 18, 20, 22, 24, 26, 28, 30);
}

// Blends a row of pixels with those on the screen, which stay opaque: first four at a time, which
// is faster, and then the rest.
template <bool isTinted>
void BlendRow(const uint32_t* above, uint32_t* screen, int width, const Tint& tint) {
  constexpr Pair opacities = PairOf(opacity, opacity);
  const auto blend = [&](Spread colors, Spread below) {
    return Blended(isTinted ? tint.Apply(colors) : colors, below);
  };
  int i = 0;
  for (; i + 3 < width; i += 4) {
    const Pair left = PairAt(above + i), right = PairAt(above + i + 2);
    const bool areInvisible = ((left | right) & opacities) == 0;
    if (areInvisible) continue;
    Four colors = FourAt(above + i);
    const bool areOpaque = (left & right & opacities) == opacities;
    if (isTinted || !areOpaque) {  // Otherwise, they just replace those on the screen.
      const Four below = FourAt(screen + i);
      colors = Joined(blend(LeftOnes(colors), LeftOnes(below)),
                      blend(RightOnes(colors), RightOnes(below))) |
               std::bit_cast<Four>(std::array{opacities, opacities});
    }
    std::memcpy(screen + i, &colors, sizeof colors);
  }
  for (; i < width; ++i)
    screen[i] =
        static_cast<uint32_t>(PairOf(blend(SpreadOf(above[i]), SpreadOf(screen[i])))) | opacity;
}

// Returns the pixels on the screen where a row of a picture is seen.
uint32_t* ScreenRow(SDL_Surface& surface, const SDL_Rect& seen, int row) {
  auto* pixels = static_cast<uint8_t*>(surface.pixels) + (seen.y + row) * surface.pitch;
  return reinterpret_cast<uint32_t*>(pixels) + seen.x;
}

// Blends one colour with a row of pixels on the screen, which stay opaque.
void BlendColor(Spread color, uint32_t* screen, int width) {
  constexpr Pair opacities = PairOf(opacity, opacity);
  const Spread weight = WeightOf(color), part = color * weight, rest = 256 - weight;
  const auto blend = [&](Spread below) { return (below * rest + part) >> 8; };
  int i = 0;
  for (; i + 3 < width; i += 4) {
    const Four below = FourAt(screen + i);
    const Four colors = Joined(blend(LeftOnes(below)), blend(RightOnes(below))) |
                        std::bit_cast<Four>(std::array{opacities, opacities});
    std::memcpy(screen + i, &colors, sizeof colors);
  }
  for (; i < width; ++i)
    screen[i] = static_cast<uint32_t>(PairOf(blend(SpreadOf(screen[i])))) | opacity;
}

// Paints a picture of a single pixel, such as the dark layer behind dialogs. This takes a third of
// the time that other pictures need.
void PaintEven(SDL_Surface& surface, const Stroke& stroke, const SDL_Rect& seen) {
  const uint32_t pixel = Pixels(stroke.texture.get(), stroke.source).At(0, 0);
  const Spread color = Tint(stroke).Apply(SpreadOf(PairOf(pixel, pixel)));
  for (int y = 0; y < seen.h; ++y) BlendColor(color, ScreenRow(surface, seen, y), seen.w);
}

// Paints the part of a picture that is seen. `Rows` reads it: UprightRows or TurnedRows.
template <class Rows>
void PaintRows(SDL_Surface& surface, const Stroke& stroke, const SDL_Rect& seen) {
  const Pixels picture(stroke.texture.get(), stroke.source);
  const Tint tint(stroke);
  const bool copies = stroke.copies && stroke.degrees == 0 && !tint.isNeeded;
  Rows rows(picture, stroke, seen);
  for (int y = 0; y < seen.h; ++y) {
    const uint32_t* row = rows.Read(y);
    uint32_t* screen = ScreenRow(surface, seen, y);
    if (copies)
      std::copy_n(row, seen.w, screen);
    else if (tint.isNeeded)
      BlendRow</*isTinted=*/true>(row, screen, seen.w, tint);
    else
      BlendRow</*isTinted=*/false>(row, screen, seen.w, tint);
  }
}

}  // namespace

void PaintOnSurface(SDL_Surface& surface, const Stroke& stroke, const SDL_Rect& within) {
  SDL_Rect seen{};
  const bool isEmpty = SDL_RectEmpty(&stroke.source);
  if (isEmpty || !SDL_IntersectRect(&stroke.bounds, &within, &seen)) return;
  if (stroke.degrees != 0)
    PaintRows<TurnedRows>(surface, stroke, seen);
  else if (stroke.source.w == 1 && stroke.source.h == 1)
    PaintEven(surface, stroke, seen);
  else
    PaintRows<UprightRows>(surface, stroke, seen);
}
