#include "theme/Brush.h"

#include <numeric>
#include <thread>

#include "engine/Stage.h"
#include "engine/TextBlock.h"
#include "theme/Grain.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

namespace {

// Returns a value from -1 to 1 that looks random, but is always the same for the same arguments.
// The large numbers have no meaning. They only mix all bits of the arguments well.
float RandomAt(int x, int y, int seed) {
  uint32_t hash = static_cast<uint32_t>(x) * 0x8da6b343u ^ static_cast<uint32_t>(y) * 0xd8163841u ^
                  static_cast<uint32_t>(seed) * 0xcb1ab31fu;
  hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
  hash = (hash ^ hash >> 12) * 0x297a2d39u;
  return static_cast<float>(hash >> 8) / 8388608.0f - 1;
}

// Returns which part of the ink is missing at a place of a character, from 0 to 1. In some spots,
// the brush is dry and leaves light streaks between its hairs. `place` is 0, 0 at the character's
// upper left corner, and 1, 1 at the lower right one.
float MissingInk(Vec2 place) {
  // Parts of the character's height.
  constexpr float spotSize = 0.3f, streakLength = 0.3f, streakWidth = 0.013f;
  constexpr float slopeOfStreaks = 22;  // degrees
  // Noise returns values from -1 to 1, which change smoothly from place to place.
  const float dryness = Noise(place.x / spotSize, place.y / spotSize, /*seed=*/11);
  const Vec2 onStreak = Turned(place, /*around=*/{}, -slopeOfStreaks);  // x follows the streaks
  const float streak = Noise(onStreak.x / streakLength, onStreak.y / streakWidth, /*seed=*/12);
  const bool isInStreak = dryness > 0 && streak > 0;
  if (!isInStreak) return 0;                            // All the ink is there.
  constexpr float contrast = 2.5f, mostMissing = 0.9f;  // a little ink is left everywhere
  return std::min(mostMissing, contrast * dryness * streak);
}

}  // namespace

// Returns a value from -1 to 1 that looks random, but changes smoothly from point to point. Each
// point whose x and y are whole numbers has a random value of its own. In between, the four nearest
// of these values are mixed.
float Noise(float x, float y, int seed) {
  const auto roundedDown = [](float value) {  // std::floor takes longer than all the rest
    const int whole = static_cast<int>(value);
    return value < static_cast<float>(whole) ? whole - 1 : whole;
  };
  const int left = roundedDown(x), top = roundedDown(y);
  // Where the point is between the nearest four: 0 on the left or at the top, 1 at the other side.
  const float across = SmoothStep(x - static_cast<float>(left));
  const float down = SmoothStep(y - static_cast<float>(top));
  const float upper = Between(RandomAt(left, top, seed), RandomAt(left + 1, top, seed), across);
  const float lower =
      Between(RandomAt(left, top + 1, seed), RandomAt(left + 1, top + 1, seed), across);
  return Between(upper, lower, down);
}

// Returns a random value for each number. Pictures need it to look the same whenever they are
// painted.
float Random(int number, int seed) {
  return Noise(static_cast<float>(number) * 1.7f, 0, seed);
}

float Cloud(float x, float y, int seed) {
  return (Noise(x, y, seed) + Noise(2 * x, 2 * y, seed + 1) / 2 +
          Noise(4 * x, 4 * y, seed + 2) / 4 + Noise(8 * x, 8 * y, seed + 3) / 8) /
         1.6f;
}

// Divides an area into horizontal bands, and calls `paint` for each of them. The bands are painted
// at the same time, in several threads. A small area is a single band.
void Brush::InBands(const PixelArea& area, const std::function<void(const PixelArea&)>& paint) {
  constexpr int worthwhile = 100'000;  // pixels; below that, starting a thread takes longer
  constexpr int mostThreads = 4;       // since several pictures may be painted at the same time
  // Asked only once, because the answer is read from a file.
  static const int cores =
      std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, mostThreads);
  const int rows = area.bottom - area.top, pixels = rows * (area.right - area.left);
  const int count = std::clamp(pixels / worthwhile, 1, cores);
  std::vector<std::jthread> threads;  // Their destructor waits until they are finished.
  for (int i = 0; i < count; ++i) {
    PixelArea band = area;
    band.top = area.top + rows * i / count;
    band.bottom = area.top + rows * (i + 1) / count;
    const bool isLast = i + 1 == count;
    if (isLast)
      paint(band);  // needs no other thread, since this one has nothing else to do
    else
      threads.emplace_back([&paint, band] { paint(band); });
  }
}

// Lets the picture get transparent towards its edges, so that it blends into its background. First,
// an uneven margin is left empty, as if it were torn by hand. From there inwards, the picture
// appears little by little over this `width`.
void Brush::FadeEdges(float width) {
  const Grain& bends = Grain::OfEdges();  // an irregular pattern that changes smoothly
  const Vec2 size = Size();
  for (int row = 0; row < bitmap.height; ++row)
    for (int column = 0; column < bitmap.width; ++column) {
      const float x = UnitsAt(column), y = UnitsAt(row);
      const float toEdge = std::min({x, y, size.x - x, size.y - y});     // to the nearest one
      const float bend = bends.NormalizedAt(column, row);                // from -1 to 1
      const float emptyMargin = width / 4 * (1 + bend);                  // up to half of `width`
      const float opacity = SmoothStep((toEdge - emptyMargin) / width);  // always from 0 to 1
      Color& pixel = bitmap.At(column, row);
      pixel.a = static_cast<uint8_t>(pixel.a * opacity);
    }
}

float Brush::OpacityAt(Vec2 pixel) const {
  const int x = static_cast<int>(pixel.x), y = static_cast<int>(pixel.y);
  const bool isInside = x >= 0 && y >= 0 && x < bitmap.width && y < bitmap.height;
  return isInside ? bitmap.At(x, y).a / 255.0f : 0;
}

bool Brush::IsPainted(Vec2 pixel) const {
  constexpr float leastOpacity = 0.784f;
  return OpacityAt(pixel) >= leastOpacity;
}

// Returns one part of a colour, such as its red, after it was multiplied.
static uint8_t Times(uint8_t part, float factor) {
  return static_cast<uint8_t>(std::min(static_cast<float>(part) * factor, 255.0f));
}

// Darkens a figure towards its feet, where it also gets bluer, and brightens its head a little. So
// one looks at the head first. `figure` is its place. All that is painted beside it changes, too.
void Brush::DarkenTowardsFeet(Rect figure) {
  constexpr float headHeight = 0.3f;  // a part of the figure's height
  // What the colours are multiplied by. 1 changes nothing.
  constexpr float brightnessOfHead = 1.07f, brightnessOfFeet = 0.84f;
  for (int y = 0; y < bitmap.height; ++y) {
    const float down = (UnitsAt(y) - figure.min.y) / figure.size.y;  // 0 at its top, 1 at its feet
    // 0 on the whole head, then more and more, and 1 at the feet.
    const float belowHead = std::max(0.0f, (down - headHeight) / (1 - headHeight));
    const float brightness = Between(brightnessOfHead, brightnessOfFeet, belowHead);
    const float brightnessOfBlue = (1 + brightness) / 2;  // changes only half as much
    for (int x = 0; x < bitmap.width; ++x) {
      Color& pixel = bitmap.At(x, y);
      pixel.r = Times(pixel.r, brightness);
      pixel.g = Times(pixel.g, brightness);
      pixel.b = Times(pixel.b, brightnessOfBlue);
    }
  }
}

Color Brush::Lit(Color color, float brightness) {
  const float brightnessOfGreen = brightness - 0.3f * std::max(0.0f, 1 - brightness);
  return {Times(color.r, brightness), Times(color.g, brightnessOfGreen), Times(color.b, brightness),
          color.a};
}

// Brightens the colours between black and white, because small things on a dark ground look dull.
void Brush::Brighten() {
  static constexpr auto brighter = [] {  // for each value of red, green and blue
    std::array<uint8_t, 256> values{};
    for (int part = 0; part < 256; ++part)  // Black and white stay. In the middle, 23 are added.
      values[part] = static_cast<uint8_t>(part + (255 - part) * part / 700);
    return values;
  }();
  for (Color& pixel : bitmap.pixels)
    pixel = {brighter[pixel.r], brighter[pixel.g], brighter[pixel.b], pixel.a};
}

// Lets the upper part of the picture, which is `height` high, get transparent towards the top. So
// it blends into what is above.
void Brush::FadeTop(float height) {
  for (int row = 0; row < bitmap.height; ++row) {
    const float opacity = SmoothStep(UnitsAt(row) / height);
    if (opacity >= 1) return;
    for (int column = 0; column < bitmap.width; ++column) {
      Color& pixel = bitmap.At(column, row);
      pixel.a = static_cast<uint8_t>(pixel.a * opacity);
    }
  }
}

// Writes the first character of a text, as high as `size`, with its middle at `center`.
void Brush::Write(std::string_view character, Face face, float size, Vec2 center, Color color) {
  if (character.empty()) return;
  Font& font = Stage::Get().fonts.Get(face, static_cast<int>(size * pixelsPerUnit));
  const Glyph& glyph = font.Get(TakeCharacter(character));  // the picture of the character
  const int left = static_cast<int>(center.x * pixelsPerUnit) - glyph.width / 2;
  const int top = static_cast<int>(center.y * pixelsPerUnit) - glyph.height / 2;
  for (int row = 0; row < glyph.height; ++row)
    for (int column = 0; column < glyph.width; ++column) {
      const int x = left + column, y = top + row;
      const bool isInPicture = x >= 0 && y >= 0 && x < bitmap.width && y < bitmap.height;
      const uint8_t cover = glyph.coverage[row * glyph.width + column];  // from 0 to 255
      if (isInPicture) Blend(bitmap.At(x, y), color, cover / 255.0f);
    }
}

// Writes a text from top to bottom, in the middle of a place and as large as it fits there.
void Brush::WriteDownwards(std::string_view text, Rect place, Color color) {
  int count = 0;  // of its characters
  for (std::string_view rest = text; !rest.empty(); TakeCharacter(rest)) ++count;
  if (count == 0) return;
  const float side = std::min(place.size.x, place.size.y / count);
  const float top = place.Center().y - side * count / 2;
  for (int i = 0; i < count; ++i) {
    const Vec2 middle{place.Center().x, top + side * (i + 0.5f)};
    Write(text, Face::Heading, side, middle, color);  // only writes the first character
    TakeCharacter(text);                              // removes it from the text
  }
}

// Writes a character with thicker strokes: they are wider by `thicker` on all sides. To do so, it
// is written many times in a small circle around its place.
void Brush::WriteThick(std::string_view character, float size, Vec2 center, Color color,
                       float thicker) {
  constexpr float leastPixels = 0.6f;  // less would only blur the character
  if (thicker * pixelsPerUnit < leastPixels)
    return Write(character, Face::Heading, size, center, color);
  constexpr int times = 12;
  for (int i = 0; i < times; ++i) {
    const float degrees = 360.0f * i / times;
    const Vec2 onCircle = center + Turned({thicker, 0}, /*around=*/{}, degrees);
    Write(character, Face::Heading, size, onCircle, color);
  }
}

// Writes a character as if with a big brush: with thick, round strokes, where ink is missing in
// places.
void Brush::WriteLarge(std::string_view character, float size, Vec2 center, Color color) {
  const float thicker = size / 160;  // on each side of a stroke
  Layer layer(*this);  // it is written there first, so that some of its ink can be taken away
  layer.Painter().WriteThick(character, size, center, color, thicker);
  const Rect place = SquareAround(center, 1.2f * size);  // has room for wide characters
  FillRect(place, [&](float x, float y) {
    const Vec2 onCharacter = (Vec2{x, y} - place.min) * (1 / place.size.x);  // from 0, 0 to 1, 1
    return Palette::WithOpacityTimes(layer.At({x, y}), 1 - MissingInk(onCharacter));
  });
}
