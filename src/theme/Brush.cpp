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
float Lattice(int x, int y, int seed) {
  uint32_t hash = static_cast<uint32_t>(x) * 0x8da6b343u ^ static_cast<uint32_t>(y) * 0xd8163841u ^
                  static_cast<uint32_t>(seed) * 0xcb1ab31fu;
  hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
  hash = (hash ^ hash >> 12) * 0x297a2d39u;
  return static_cast<float>(hash >> 8) / 8388608.0f - 1;
}

// A dry brush leaves light streaks between its hairs. Returns which part of the ink is missing at a
// place of a character, whose corners are 0, 0 and 1, 1.
float MissingInk(Vec2 place) {
  constexpr float drySpot = 0.3f, streakLength = 0.3f, streakWidth = 0.013f;
  const float dryness = Noise(place.x / drySpot, place.y / drySpot, /*seed=*/11);
  constexpr float slope = 22;                    // of the streaks, in degrees
  place = Turned(place, /*around=*/{}, -slope);  // as if they were horizontal
  const float streak = Noise(place.x / streakLength, place.y / streakWidth, /*seed=*/12);
  const bool isWet = dryness < 0, isOnHair = streak < 0;
  constexpr float mostMissing = 0.9f;  // a little ink is left everywhere
  return isWet || isOnHair ? 0 : std::min(mostMissing, 2.5f * dryness * streak);
}

}  // namespace

// Returns a value from -1 to 1 that looks random, but changes smoothly between points.
float Noise(float x, float y, int seed) {
  const auto floor = [](float value) {  // std::floor takes longer than all the rest
    const int whole = static_cast<int>(value);
    return value < static_cast<float>(whole) ? whole - 1 : whole;
  };
  // Random values at the corners of a square are mixed, mostly that of the nearest corner.
  const int column = floor(x), row = floor(y);
  const auto ease = [](float part) { return part * part * (3 - 2 * part); };
  const auto between = [](float from, float to, float part) { return from + (to - from) * part; };
  const float across = ease(x - static_cast<float>(column));
  const float down = ease(y - static_cast<float>(row));
  const auto onRow = [&](int line) {
    return between(Lattice(column, line, seed), Lattice(column + 1, line, seed), across);
  };
  return between(onRow(row), onRow(row + 1), down);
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

// Calls a function for horizontal bands of a picture, each in a thread of its own.
void Brush::InBands(int top, int bottom, int width,
                    const std::function<void(int from, int to)>& paint) {
  constexpr int worthwhile = 100'000;  // pixels; below that, starting a thread takes longer
  // Asked only once, because the answer is read from a file.
  static const int cores = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, 4);
  const int bands = std::clamp((bottom - top) * width / worthwhile, 1, cores);
  const auto edge = [&](int band) { return top + (bottom - top) * band / bands; };
  std::vector<std::jthread> others;
  for (int band = 1; band < bands; ++band)
    others.emplace_back([&paint, from = edge(band), to = edge(band + 1)] { paint(from, to); });
  paint(edge(0), edge(1));
}

// Fades the edges unevenly, so that the picture blends into its background.
void Brush::FadeEdges(float width) {
  const auto beyondEdge = Box(Whole());  // how far a point is outside the picture, negative inside
  const Grain& grain = Grain::OfEdges();
  for (int row = 0; row < bitmap.height; ++row)
    for (int column = 0; column < bitmap.width; ++column) {
      const float inside = -beyondEdge(UnitsAt(column), UnitsAt(row)) / width;  // 0 on the edge
      const float chance = 0.5f + 0.5f * grain.At(column, row) / Grain::most;   // from 0 to 1
      Color& pixel = bitmap.At(column, row);
      pixel.a = static_cast<uint8_t>(pixel.a * Eased(inside - 0.5f * chance));
    }
}

bool Brush::IsPainted(Vec2 pixel) const {
  const int x = static_cast<int>(pixel.x), y = static_cast<int>(pixel.y);
  constexpr uint8_t leastAlpha = 200;
  return x >= 0 && y >= 0 && x < bitmap.width && y < bitmap.height &&
         bitmap.At(x, y).a >= leastAlpha;
}

// Lights a whole figure, so that one looks at the head first: it gets a little brighter, and what
// is below darker and cooler.
void Brush::DarkenTowardsFeet() {
  constexpr float headEnds = 0.3f;                          // a part of the height
  constexpr float lightOnHead = 0.07f, darkAtFeet = 0.16f;  // parts of a colour's brightness
  const auto times = [](uint8_t part, float factor) {
    return static_cast<uint8_t>(std::min(static_cast<float>(part) * factor, 255.0f));
  };
  for (int y = 0; y < bitmap.height; ++y) {
    const float down = static_cast<float>(y) / static_cast<float>(bitmap.height);
    const float belowHead = std::max(0.0f, (down - headEnds) / (1 - headEnds));  // 1 at the feet
    const float change = lightOnHead - (lightOnHead + darkAtFeet) * belowHead;
    for (int x = 0; x < bitmap.width; ++x) {
      Color& pixel = bitmap.At(x, y);
      if (pixel.a == 0) continue;
      pixel.r = times(pixel.r, 1 + change);
      pixel.g = times(pixel.g, 1 + change);
      pixel.b = times(pixel.b, 1 + change / 2);  // a shadow is bluer than the light
    }
  }
}

// Brightens the colours between black and white, because small things on a dark ground look dull.
void Brush::Brighten() {
  const auto brighter = [](uint8_t part) {
    return static_cast<uint8_t>(part + (255 - part) * part / 700);
  };
  for (Color& pixel : bitmap.pixels)
    pixel = {brighter(pixel.r), brighter(pixel.g), brighter(pixel.b), pixel.a};
}

// Fades the upper part of the picture, so that it blends into what is above.
void Brush::FadeTop(float height) {
  const int rows = std::min(static_cast<int>(height * pixelsPerUnit), bitmap.height);
  for (int row = 0; row < rows; ++row) {
    const float shown = Eased(static_cast<float>(row) / static_cast<float>(rows));  // from 0 to 1
    for (int column = 0; column < bitmap.width; ++column) {
      Color& pixel = bitmap.At(column, row);
      pixel.a = static_cast<uint8_t>(pixel.a * shown);
    }
  }
}

// Writes the first character of the text.
void Brush::Write(std::string_view character, Face face, float size, Vec2 center, Color color) {
  if (character.empty()) return;
  Font& font = Stage::Get().fonts.Get(face, static_cast<int>(size * pixelsPerUnit));
  const Glyph& glyph = font.Get(TakeCharacter(character));
  const int left = static_cast<int>(center.x * pixelsPerUnit) - glyph.width / 2;
  const int top = static_cast<int>(center.y * pixelsPerUnit) - glyph.height / 2;
  for (int row = 0; row < glyph.height; ++row)
    for (int column = 0; column < glyph.width; ++column) {
      const int x = left + column, y = top + row;
      if (x < 0 || y < 0 || x >= bitmap.width || y >= bitmap.height) continue;
      const int coverage = glyph.coverage[row * glyph.width + column];  // from 0 to 255
      Blend(bitmap.At(x, y), color, coverage * opaque / 255);
    }
}

void Brush::WriteDownwards(std::string_view text, Rect place, Color color) {
  constexpr size_t bytes = 3;  // of each character
  const float characters = std::max(1.0f, static_cast<float>(text.size() / bytes));
  const float height = std::min(place.size.x, place.size.y / characters);
  Vec2 middle = place.Center() - Vec2{0, height * (characters - 1) / 2};  // of the first one
  for (; text.size() >= bytes; text.remove_prefix(bytes)) {
    Write(text, Face::Heading, height, middle, color);
    middle.y += height;
  }
}

// Writes a character many times around its place, so that its strokes are wider by `more` on all
// sides.
void Brush::WriteThick(std::string_view character, float size, Vec2 center, Color color,
                       float more) {
  const bool isSeen = more * pixelsPerUnit > 0.6f;  // less than about a pixel would only be blurred
  if (!isSeen) return Write(character, Face::Heading, size, center, color);
  constexpr int times = 12;
  for (int i = 0; i < times; ++i) {
    const Vec2 beside = Turned({more, 0}, /*around=*/{}, 360.0f * i / times);
    Write(character, Face::Heading, size, center + beside, color);
  }
}

// Writes a character as if with a big brush: with thick, round strokes, where ink is missing in
// places.
void Brush::WriteLarge(std::string_view character, float size, Vec2 center, Color color) {
  constexpr float wider = 0.006f;  // the strokes are, on all sides, as a part of the size
  Layer layer(*this);
  layer.Painter().WriteThick(character, size, center, color, wider * size);
  const Rect place = SquareAround(center, 1.2f * size);  // has room for wide characters
  FillWithin(place, Everywhere(), [&](float x, float y) {
    const Vec2 onCharacter = (Vec2{x, y} - place.min) * (1 / size);
    return Palette::Faded(layer.At({x, y}), 1 - MissingInk(onCharacter));
  });
}
