#include "theme/Strokes.h"

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns a random number from 0 to 1.
float Chance(int number, int seed) {
  return (Random(number, seed) + 1) / 2;
}

// The shape of a broad brush stroke from left to right, as a function: how far a point is from the
// edge of the ink, negative inside. The stroke begins round and wet. At its end, the brush runs
// dry: some tongues of ink are longer than others, and single hairs leave no ink. Strokes of
// different lengths have different ends.
class BroadStroke {
 public:
  BroadStroke(Vec2 size, float dryLength)
      : margin(std::min(3.0f, 0.05f * size.y)),
        middle(size.y / 2),
        halfHeight(size.y / 2 - margin - 1),
        dryLength(dryLength) {
    const int seed = static_cast<int>(size.x);
    wetEnd = size.x - margin - dryLength;
    for (int i = 0; i < std::ssize(tongues); ++i) {
      // They lie one below the other, from the upper edge (-1) to the lower one (1).
      const float place = (2 * i + 0.6f + 0.8f * Chance(i, seed)) / std::ssize(tongues) - 1;
      tongues[i] = {place, /*halfWidth=*/0.22f + 0.34f * Chance(i, seed + 1),
                    /*length=*/dryLength * (0.2f + 0.8f * Chance(i, seed + 2))};
    }
    const size_t longest = seed % tongues.size();
    tongues[longest].length = dryLength;
    for (int i = 0; i < std::ssize(gaps); ++i)
      gaps[i] = {/*place=*/1.8f * Chance(i, seed + 3) - 0.9f,
                 /*begin=*/wetEnd - 0.3f * dryLength * Chance(i, seed + 4)};
  }

  float operator()(float x, float y) const {
    // The edges of the stroke are a little wavy. It is thickest at its beginning.
    const float wave = 0.8f * std::sin(x / 31) + 0.4f * std::sin(x / 11);
    const float thickness = halfHeight * (1 - 0.08f * x / (wetEnd + dryLength));
    const float across = (y - middle - wave) / thickness;  // -1 at the upper edge, 1 at the lower
    const float toSide = (std::abs(across) - 1) * thickness;
    // The start is a flat half of an oval, which leans a little, as a slanted brush leaves it.
    const float bulge = std::sqrt(std::max(0.0f, 1 - across * across));  // 1 in the middle
    const float toStart = margin + roundness * (1 - bulge) + 2 * (1 - across) - x;
    float distance = std::max(toSide, toStart);
    if (x > wetEnd) distance = std::max(distance, ToEnd(x, across));
    for (const Gap& gap : gaps) {
      const float halfWidth = std::min(1.0f, 0.035f * (x - gap.begin));  // grows from 0
      distance = std::max(distance, halfWidth - std::abs(across - gap.place) * thickness);
    }
    return distance;
  }

 private:
  // Places and widths are parts of half the stroke's height.
  struct Tongue {
    float place, halfWidth, length;
  };
  struct Gap {
    float place, begin;
  };

  // Returns where the ink ends on a line along the stroke.
  float EndAt(float across) const {
    float longest = 0;
    for (const Tongue& tongue : tongues) {
      const float aside = (across - tongue.place) / tongue.halfWidth;
      longest = std::max(longest, tongue.length * (1 - std::abs(aside)));
    }
    return wetEnd + longest;
  }
  // The sides of a tongue are nearly parallel to the stroke, so the way to them is much shorter
  // than that to the right.
  float ToEnd(float x, float across) const {
    constexpr float step = 0.02f;
    const float end = EndAt(across), slope = (EndAt(across + step) - end) / (step * halfHeight);
    return (x - end) / std::sqrt(1 + slope * slope);
  }

  static constexpr float roundness = 9;
  float margin, middle, halfHeight, dryLength, wetEnd;
  std::array<Tongue, 5> tongues;
  std::array<Gap, 6> gaps;
};

// Paints a broad stroke, whose hairs have left ink between these two tones.
void PaintBroadStroke(Brush& brush, Color dark, Color light, float dryLength) {
  constexpr float hairWidth = 1.2f;
  std::vector<Color> hairs;
  for (float y = 0; y <= brush.Size().y; y += hairWidth) {
    const float tone = (Noise(y / 3.6f, 0, /*seed=*/8) + 1) / 2;  // is similar for neighbours
    hairs.push_back(Mix(dark, light, 0.8f * tone));
  }
  brush.Fill(BroadStroke(brush.Size(), dryLength),
             [&](float, float y) { return hairs[static_cast<size_t>(y / hairWidth)]; });
}

}  // namespace

void PaintStroke(Brush& brush, Color dark, Color light) {
  PaintBroadStroke(brush, dark, light, /*dryLength=*/std::min(42.0f, 0.17f * brush.Size().x));
}

void PaintWordStroke(Brush& brush, Color dark, Color light) {
  PaintBroadStroke(brush, dark, light, /*dryLength=*/std::min(24.0f, 0.14f * brush.Size().x));
}

void PaintRule(Brush& brush) {  // a very flat oval
  brush.Fill(Oval(brush.Size() * 0.5f, brush.Size() * Vec2{0.5f, 0.34f}), Thin(ink, 0.8f));
}

// Paints a short line, which gets thinner to the right. It is a little bent, as if drawn by hand.
void PaintUnderline(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const float middle = size.y / 2, thickness = 0.65f * size.y;
  const Vec2 from{thickness / 2, middle}, bend{size.x / 2, middle + 1}, to{size.x - 1, middle};
  brush.Fill(Stroke({from, bend, to, thickness, /*endWidth=*/0.5f}), color);
}

// Paints the dark bar at the top or the bottom of the screen. Its inner side, towards the page, has
// a torn edge and a golden line.
void PaintBar(Brush& brush, bool isTop) {
  const Vec2 size = brush.Size();
  constexpr float toEdge = 9, toLine = 17;  // from the inner side of the picture
  constexpr float beyond = 30;              // the other edges aren't seen, so they are outside
  const float top = isTop ? -beyond : toEdge;
  const float bottom = isTop ? size.y - toEdge : size.y + beyond;
  const Rect bar{{-beyond, top}, {size.x + 2 * beyond, bottom - top}};
  const auto torn = Rough(Box(bar), /*height=*/2.4f);
  brush.Fill(torn, Downwards(bar, Rgb(0x382f2b), night, /*unevenness=*/0.4f));
  const float line = isTop ? size.y - toLine : toLine;
  brush.Fill(Line({0, line}, {size.x, line}, /*width=*/1.2f), Thin(gold, 0.75f));
}
