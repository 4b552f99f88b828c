#include "theme/Strokes.h"

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns a number between these two that looks random, but is always the same for a number and a
// seed.
float RandomBetween(float least, float most, int number, int seed) {
  return Between(least, most, (Random(number, seed) + 1) / 2);
}

// The shape of a broad brush stroke from left to right, as a function: how far a point is from the
// edge of the ink, negative inside. The stroke begins round and wet. At its end, the brush runs
// dry: some tongues of ink are longer than others, and single hairs leave no ink.
class BroadStroke {
 public:
  // Prepares a stroke that fills a picture of this size but for a narrow margin. On its last part,
  // which is `dryLength` long, the brush runs dry: the ink ends in tongues, and there are thin gaps
  // in it.
  BroadStroke(Vec2 picture, float dryLength)
      : margin(std::min(3.0f, 0.05f * picture.y)),
        middle(picture.y / 2),
        halfHeight(picture.y / 2 - margin - /*for waves at the edge*/ 1),
        dryLength(dryLength),
        wetEnd(picture.x - margin - dryLength) {
    const int seed = static_cast<int>(picture.x);  // Strokes of other lengths have other ends.
    MakeTongues(seed);
    MakeGaps(seed);
  }

  // Returns how far a point is from the edge of the ink, negative inside. The ink is where all of
  // the distances below are negative, so the largest one counts.
  float operator()(float x, float y) const {
    const float wave = 0.8f * std::sin(x / 31) + 0.4f * std::sin(x / 11);  // as if drawn by hand
    const float halfWidth = HalfWidthAt(x);
    const float across = (y - middle - wave) / halfWidth;  // -1 at the upper edge, 1 at the lower
    const float toSide = (std::abs(across) - 1) * halfWidth;
    float distance = std::max(toSide, ToStart(x, across));
    // Up to `wetEnd`, the brush is wet, and there is ink on the whole height.
    if (x > wetEnd) distance = std::max(distance, ToEnd(x, across));
    for (const Gap& gap : gaps) distance = std::max(distance, DepthIn(gap, x, across));
    return distance;
  }

 private:
  // A part of the stroke that goes on when the brush is nearly dry. It ends in a tip. `place` is -1
  // at the upper edge of the stroke and 1 at the lower one, and `halfWidth` has the same unit.
  struct Tongue {
    float place, halfWidth, length;
  };
  // A thin line without ink, from `begin` to the right.
  struct Gap {
    float place, begin;
  };

  // Lets the stroke end in tongues of ink, one below the other. Their lengths are random, but one
  // is as long as the whole last part of the stroke, on which the brush runs dry.
  void MakeTongues(int seed) {
    const int count = std::ssize(tongues);
    for (int i = 0; i < count; ++i) {
      // Each has an equal part of the stroke's height, and lies near the middle of this part.
      const float down = (i + RandomBetween(0.3f, 0.7f, i, seed)) / count;  // from 0 to 1
      const float place = 2 * down - 1;  // -1 at the stroke's upper edge, 1 at the lower one
      tongues[i] = {.place = place,
                    .halfWidth = RandomBetween(0.22f, 0.56f, i, seed + 1),
                    .length = dryLength * RandomBetween(0.2f, 1, i, seed + 2)};
    }
    tongues[seed % count].length = dryLength;
  }
  void MakeGaps(int seed) {
    for (int i = 0; i < std::ssize(gaps); ++i)
      gaps[i] = {.place = RandomBetween(-0.9f, 0.9f, i, seed + 3),
                 .begin = wetEnd - dryLength * RandomBetween(0, 0.3f, i, seed + 4)};
  }

  // The stroke is widest at its beginning.
  float HalfWidthAt(float x) const {
    const float part = x / (wetEnd + dryLength);  // of the way
    return halfHeight * (1 - 0.08f * part);
  }

  // Returns how far a point is on the left of the stroke's beginning. This is half of a flat oval,
  // whose upper end is further to the right, as if from a slanted brush. `across` is where the
  // point is between the upper edge (-1) and the lower one (1).
  float ToStart(float x, float across) const {
    constexpr float lengthOfOval = 9, slant = 4;
    const float bulge = std::sqrt(std::max(0.0f, 1 - across * across));  // 0 at the edges, up to 1
    const float up = (1 - across) / 2;                                   // 1 at the upper edge
    const float start = margin + lengthOfOval * (1 - bulge) + slant * up;
    return start - x;
  }

  // Returns the x position at which the ink ends, on a certain height: `across` is -1 at the upper
  // edge of the stroke, and 1 at the lower one. Up to `wetEnd`, there is ink on all heights. From
  // there, it goes on in some pointed tongues. If several lie on this height, the longest counts.
  float EndAt(float across) const {
    float longest = 0;
    for (const Tongue& tongue : tongues) {
      const float aside = std::abs(across - tongue.place) / tongue.halfWidth;  // 1 at its edge
      longest = std::max(longest, tongue.length * (1 - aside));
    }
    return wetEnd + longest;
  }
  // Returns how far a point is beyond the end of the ink. The edge of a tongue is nearly parallel
  // to the stroke, so it is much nearer than the end on the same height.
  float ToEnd(float x, float across) const {
    constexpr float step = 0.02f;
    const float end = EndAt(across), slope = (EndAt(across + step) - end) / (step * halfHeight);
    return (x - end) / std::sqrt(1 + slope * slope);
  }

  // Returns how far a point is from the edge of a gap, negative beside the gap.
  float DepthIn(const Gap& gap, float x, float across) const {
    const float halfWidth = std::min(1.0f, 0.035f * (x - gap.begin));  // grows to the right
    const float fromMiddle = std::abs(across - gap.place) * HalfWidthAt(x);
    return halfWidth - fromMiddle;
  }

  float margin, middle, halfHeight, dryLength, wetEnd;
  std::array<Tongue, 5> tongues;
  std::array<Gap, 6> gaps;
};

// Paints a broad stroke from left to right. Each hair of the brush leaves a line, whose tone is
// between these two colours.
void PaintBroadStroke(Brush& brush, Color dark, Color light, float dryLength) {
  constexpr float hairWidth = 1.2f, tuftWidth = 3.6f;  // hairs of a tuft have similar tones
  std::vector<Color> hairs;
  for (float y = 0; y <= brush.Size().y; y += hairWidth) {
    const float random = Noise(y / tuftWidth, 0, /*seed=*/8);  // from -1 to 1
    const float lightness = 0.4f * (1 + random);               // up to 0.8, since ink is dark
    hairs.push_back(Mix(dark, light, lightness));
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
// a torn edge and a golden line. Its other three sides lie outside the picture.
void PaintBar(Brush& brush, bool isTop) {
  const Vec2 size = brush.Size();
  constexpr float toEdge = 9, toLine = 17;  // from the side of the picture that touches the page
  constexpr float beyond = 30;              // how far the other sides are outside
  const float top = isTop ? -beyond : toEdge;
  const float bottom = isTop ? size.y - toEdge : size.y + beyond;
  const Rect bar{{-beyond, top}, {size.x + 2 * beyond, bottom - top}};
  const auto torn = Rough(Box(bar), /*height=*/2.4f);
  brush.Fill(torn, Downwards(bar, Rgb(0x382f2b), night, /*unevenness=*/0.4f));
  const float line = isTop ? size.y - toLine : toLine;
  brush.Fill(Line({0, line}, {size.x, line}, /*width=*/1.2f), Thin(gold, 0.75f));
}
