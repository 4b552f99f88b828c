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

// Four numbers between which a value changes smoothly along a stroke, from its beginning to its
// end.
struct Course {
  float first, second, third, last;

  // Returns the value after this part of the way, from 0 to 1. The curve only comes near the two
  // numbers in the middle.
  float At(float part) const {
    const float toEnd = 1 - part;
    return toEnd * toEnd * (toEnd * first + 3 * part * second) +
           part * part * (3 * toEnd * third + part * last);
  }
};

// How a hand leads the brush from left to right. Heights are parts of half the picture's height.
struct Movement {
  Course height;    // of the brush's middle: above 0 is further up
  Course pressure;  // how broad the stroke is; 1 fills the picture
  float slant;      // how much earlier the ink begins at the upper edge than at the lower one
  float lift;       // which hairs leave the paper last: the upper ones (-1) or the lower ones (1)
  float dryEdges;   // the part of the way on which the stroke's edges are dry
};

// Heavy strokes, for titles. Each line has the numbers of a Movement in their order.
constexpr Movement heavyMovements[] = {
    // Pressed down, drawn up a little, and lifted at the lower edge.
    {{-0.08f, 0.00f, 0.10f, 0.02f}, {0.94f, 0.90f, 0.90f, 0.90f}, 0.55f, 0.8f, 0.50f},
    // Light at first, then broader, and stopped slowly.
    {{0.08f, -0.10f, -0.08f, 0.08f}, {0.78f, 0.88f, 1.00f, 0.84f}, -0.30f, -0.5f, 0.25f},
    // A heavy head and a thin, rising tail.
    {{-0.04f, -0.04f, 0.00f, 0.14f}, {0.96f, 0.98f, 0.96f, 0.74f}, 0.70f, -0.9f, 0.45f},
    // A flat arch, which ends in the middle.
    {{-0.14f, 0.12f, 0.12f, -0.14f}, {0.86f, 0.90f, 0.94f, 0.76f}, 0.35f, 0.1f, 0.40f},
    // Sinks towards a broad end.
    {{0.12f, 0.10f, -0.08f, -0.06f}, {0.84f, 0.84f, 0.92f, 0.94f}, 0.80f, 1.0f, 0.30f},
    // A wave with a thin waist.
    {{-0.06f, 0.14f, -0.14f, 0.04f}, {0.94f, 0.88f, 0.92f, 0.86f}, -0.45f, -0.3f, 0.55f},
};

// Calm strokes, for a word on a tab. They are thinner and nearly straight.
constexpr Movement calmMovements[] = {
    {{-0.04f, 0.00f, 0.06f, 0.02f}, {0.84f, 0.80f, 0.80f, 0.76f}, 0.45f, 0.5f, 0.20f},
    {{0.02f, 0.06f, 0.02f, -0.04f}, {0.80f, 0.80f, 0.84f, 0.72f}, 0.25f, -0.6f, 0.30f},
    {{0.04f, -0.04f, 0.00f, 0.06f}, {0.86f, 0.82f, 0.78f, 0.78f}, 0.60f, 0.1f, 0.15f},
    {{-0.02f, 0.04f, -0.04f, 0.00f}, {0.82f, 0.78f, 0.82f, 0.80f}, 0.35f, 0.9f, 0.25f},
};

// A broad brush stroke from left to right, as a shape: how far a point is from the edge of the ink,
// negative inside. It begins with a slanted head. At its end, the brush runs dry, and its hairs
// leave traces of different lengths.
class BroadStroke {
 public:
  // Brush may skip pixels to the left and right, over which the distance is at least correct.
  static constexpr bool tellsDistance = true;

  // Prepares a stroke that fills a picture of this size but for a narrow margin. On its last part,
  // which is `dryLength` long, all of the brush is dry. Each seed has other hairs.
  BroadStroke(Vec2 picture, const Movement& movement, float dryLength, int seed)
      : movement(movement),
        margin(std::min(3.0f, 0.05f * picture.y)),
        middle(picture.y / 2),
        halfHeight(picture.y / 2 - margin),
        length(picture.x),
        end(picture.x - margin),
        dryLength(dryLength),
        seed(seed) {}

  // Returns how far a point is from the edge of the ink, negative inside. A point is in the ink if
  // it is within the outline of the stroke and, at the dry end, also on the trace of a hair.
  float operator()(float x, float y) const {
    const float across = AcrossAt(x, y);  // -1 at the upper edge of the stroke, 1 at the lower one
    const float aboveOrBelow = (std::abs(across) - 1) * HalfWidthAt(x);
    const float beforeStart = StartAt(across) - x;
    // Inside, distances are negative. So the largest one is that to the nearest edge.
    const float toOutline = std::max(aboveOrBelow, beforeStart);
    const float wetEnd = WetEndAt(across);  // Beyond it, the hairs run dry, with gaps between them.
    if (x < wetEnd) {
      // To save time, the caller fills all pixels that are nearer than the returned distance,
      // without asking for each. So the distance mustn't reach into the gaps of the dry part. They
      // are all behind this x position.
      const float beforeGaps = wetEnd + 2;
      return std::max(toOutline, x - beforeGaps);
    }
    const float dryness = (x - wetEnd) / (end - wetEnd);  // grows to 1 at the end of the stroke
    return std::max(toOutline, ToHair(x, across, dryness));
  }

  // Returns where a point is between the upper edge of the stroke (-1) and the lower one (1).
  float AcrossAt(float x, float y) const {
    const float middleHere = middle - halfHeight * movement.height.At(x / length);
    return (y - middleHere) / HalfWidthAt(x);
  }

 private:
  float HalfWidthAt(float x) const { return halfHeight * movement.pressure.At(x / length); }

  // Returns the x position at which the ink begins: on a slanted line with round ends.
  float StartAt(float across) const {
    const float bulge = std::sqrt(std::max(0.0f, 1 - across * across));  // 0 at the edges, up to 1
    const float slanted = std::abs(movement.slant) + movement.slant * across;
    const float unevenness = 0.08f * Noise(1.6f * across, 0, seed);
    return margin + halfHeight * (0.4f * slanted + 0.3f * (1 - bulge) + unevenness);
  }

  // Returns the x position from which the brush runs dry. This is much earlier near the edges,
  // which no word on the stroke reaches.
  float WetEndAt(float across) const {
    const float square = across * across;
    const float nearEdge = square * square * square;  // nearly 0 but for the edges, where it is 1
    return end - dryLength - nearEdge * movement.dryEdges * length;
  }

  // Returns a negative number if a hair still leaves ink at a point of the dry part. `dryness`
  // grows from 0, where the ink begins to run out, to 1 at the end of the stroke.
  float ToHair(float x, float across, float dryness) const {
    constexpr float sharpness = 2.5f;  // of the line's end
    return (dryness - LastsUntil(x, across)) * sharpness;
  }

  // Two functions change where a hair of the brush stops leaving ink: 0 is where the stroke begins
  // to run dry, and 1 is its end.

  // A title is written on the stroke and may reach into its dry part. So no hair stops before 0.2.
  // If all those hairs stopped just there, one would see a straight edge. So they stop as far
  // behind it as they would have before it: 0.1 becomes 0.3.
  static float NotWithinTitle(float stop) {
    constexpr float earliest = 0.2f;
    return stop < earliest ? earliest + (earliest - stop) : stop;
  }
  // Hairs that would last beyond the stroke's end would all be cut off there, in a straight line.
  // So those that stop after 0.6 stop earlier: the later, the more. None of them reaches 1.
  static float NotCutOffAtEnd(float stop) {
    constexpr float late = 0.6f;
    const float beyond = std::max(0.0f, stop - late);
    return std::min(stop, late) + (1 - late) * beyond / (beyond + 0.35f);
  }

  // Towards its end, a stroke runs dry: one hair of the brush after another stops leaving ink. This
  // returns where the hair at a point stops: 0 is where the stroke begins to run dry, and 1 is its
  // end. `across` is -1 at the stroke's upper edge and 1 at the lower one. The result also changes
  // a little with `x`. So a hair may leave ink again for a short way after it has stopped.
  float LastsUntil(float x, float across) const {
    const float down = across * halfHeight;
    // Two random numbers from -1 to 1. Hairs stick together in tufts, so the first is similar for
    // neighbours.
    const float tuft = Noise(down / 7, x / 120, seed + 1);
    const float hair = Noise(down / 1.3f, x / 40, seed + 2);
    // Above 0 near the edge of the brush that the hand lifts last, and below 0 near the other one.
    const float liftedLate = movement.lift * across;
    const float stop = 0.57f + 0.42f * tuft + 0.4f * hair + 0.15f * liftedLate;
    // A title is written on the stroke and may reach into its dry part, so hairs that would stop
    // within the title last longer. Those that would reach the stroke's end stop earlier, or they
    // would all be cut off there in a straight line.
    return NotCutOffAtEnd(NotWithinTitle(stop));
  }

  Movement movement;
  float margin, middle, halfHeight, length, end, dryLength;
  int seed;
};

// The two colours between which the hairs of a brush leave their lines.
struct Tones {
  Color dark, light;
};

// Returns how light the line is that each hair of the brush leaves: 0 or less is the dark tone of
// the stroke, and 1 its light one. The first line is at the upper edge of the stroke, and the last
// one at the lower edge.
std::array<float, 64> LightnessOfHairLines(int seed) {
  std::array<float, 64> lightness;
  for (int i = 0; i < std::ssize(lightness); ++i) {
    const float place = static_cast<float>(i);
    const float hair = Noise(place / 2.5f, 0, seed);   // from -1 to 1
    const float tuft = Noise(place / 9, 0, seed + 1);  // similar for neighbours
    // At most 0.65, so that each line can still get lighter towards the end of the stroke.
    lightness[i] = 0.2f + 0.25f * hair + 0.2f * tuft;
  }
  return lightness;
}

// Paints a broad stroke of ink from left to right. `movement` says how the hand leads the brush. At
// its end, the brush runs dry over a length of `dryLength`. Each hair of the brush leaves a line
// with a tone of its own, which gets lighter while the ink is used up. Each seed has other hairs.
void PaintBroadStroke(Brush& brush, Tones tones, const Movement& movement, float dryLength,
                      int seed) {
  const BroadStroke stroke(brush.Size(), movement, dryLength, seed);
  const auto lightness = LightnessOfHairLines(seed);
  const int lastHair = static_cast<int>(lightness.size()) - 1;
  const float length = brush.Size().x;
  brush.Fill(stroke, [&](float x, float y) {
    const float down = (stroke.AcrossAt(x, y) + 1) / 2;  // 0 at the upper edge, 1 at the lower one
    const int hair = std::clamp(static_cast<int>(down * lightness.size()), 0, lastHair);
    const float usedInk = 0.4f * x / length;  // makes the end of the stroke lighter
    // Below 0, Mix() returns the dark tone, and above 1 the light one.
    return Mix(tones.dark, tones.light, lightness[hair] + usedInk);
  });
}

// Paints four drops of ink that have jumped off the brush near the right end of a stroke. All are
// above it, or all below it. The first is the largest.
void PaintSplash(Brush& brush, Color color, int seed) {
  const Vec2 size = brush.Size();
  const bool isAbove = seed % 2 == 0;
  for (int i = 0; i < 4; ++i) {
    // Returns a random length, as parts of the height. Each number gives another one, which is
    // always the same for this drop.
    const auto random = [=](float least, float most, int number) {
      return size.y * RandomBetween(least, most, number, /*seed=*/10 * seed + i);
    };
    const float fromEnd = random(0.06f, 0.7f, /*number=*/0);
    const float fromEdge = random(0.04f, 0.2f, /*number=*/1);
    const float smallRadius = random(0.008f, 0.018f, /*number=*/2);
    const Vec2 place{size.x - fromEnd, isAbove ? fromEdge : size.y - fromEdge};
    brush.FillDisc(place, i == 0 ? 0.03f * size.y : smallRadius, color);
  }
}

// Returns how long the dry end of a stroke is that has hardly more room than its word needs.
float ShortDryLength(const Brush& brush) {
  return std::min(24.0f, 0.14f * brush.Size().x);
}

}  // namespace

void PaintStroke(Brush& brush, Color dark, Color light, int number) {
  const Movement& movement = heavyMovements[number % std::size(heavyMovements)];
  const float dryLength = std::min(42.0f, 0.17f * brush.Size().x);
  PaintBroadStroke(brush, {dark, light}, movement, dryLength, number);
  PaintSplash(brush, dark, number);
}

void PaintWordStroke(Brush& brush, Color dark, Color light, int number) {
  const Movement& movement = heavyMovements[number % std::size(heavyMovements)];
  PaintBroadStroke(brush, {dark, light}, movement, ShortDryLength(brush), number);
}

void PaintCalmStroke(Brush& brush, Color dark, Color light, int number) {
  const Movement& movement = calmMovements[number % std::size(calmMovements)];
  PaintBroadStroke(brush, {dark, light}, movement, ShortDryLength(brush), number);
}

void PaintRule(Brush& brush) {  // a very flat oval
  brush.Fill(Oval(brush.Size() * 0.5f, brush.Size() * Vec2{0.5f, 0.34f}), WithOpacity(ink, 0.8f));
}

// Paints a short line, which gets thinner to the right. It is a little bent, as if drawn by hand.
void PaintUnderline(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const float middle = size.y / 2, thickness = 0.65f * size.y;
  const Vec2 from{thickness / 2, middle}, bend{size.x / 2, middle + 1}, to{size.x - 1, middle};
  brush.Fill(Stroke({from, bend, to, thickness, /*endWidth=*/0.5f}), color);
}

// Returns how far a number is from the nearest multiple of a step.
static float ToNearestMultiple(float number, float step) {
  const float steps = number / step;
  return std::abs(steps - std::floor(steps + 0.5f)) * step;
}

// Paints pale rows of waves, as on old lacquer, onto the dark bar between two heights.
static void PaintWaves(Brush& brush, float top, float bottom) {
  constexpr float radius = 17, toNextRow = radius / 2, lineWidth = 1.1f;
  brush.FillRect({{0, top}, {brush.Size().x, bottom - top}}, [=](float x, float y) {
    // Each wave is a disc with three rings, and every second row of discs is shifted by half a
    // disc. This function returns how far the point is from the middle of the nearest disc in a
    // row.
    const auto distanceIn = [=](int row) {
      const float across = ToNearestMultiple(row % 2 == 0 ? x : x + radius, 2 * radius);
      const float down = y - static_cast<float>(row) * toNextRow;
      return std::sqrt(across * across + down * down);
    };
    // The discs of a row cover those of the rows above it. So the lowest row counts that has a disc
    // at this point.
    int row = static_cast<int>((y + radius) / toNextRow);  // All rows below this one are too low.
    float distance = distanceIn(row);
    while (distance > radius) distance = distanceIn(--row);
    const float toRing = ToNearestMultiple(distance, /*step=*/radius / 3);
    return WithOpacity(gold, 0.13f * std::max(0.0f, lineWidth - toRing));
  });
}

// Paints the dark bar at the top or the bottom of the screen. Its inner side, towards the page, has
// a torn edge and a golden line.
void PaintBar(Brush& brush, bool isTop) {
  const Vec2 size = brush.Size();
  // Heights in the picture. The page is below the bar at the top, and above the one at the bottom.
  const float tornEdge = isTop ? size.y - 9 : 9;
  const float goldenLine = isTop ? size.y - 17 : 17;
  // Rough() tears all four sides. So the other three lie outside the picture, where nobody sees
  // them.
  constexpr float outside = 30;
  const float top = isTop ? -outside : tornEdge;
  const float bottom = isTop ? tornEdge : size.y + outside;
  const Rect bar{{-outside, top}, {size.x + 2 * outside, bottom - top}};
  brush.Fill(Rough(Box(bar), /*height=*/2.4f),
             Downwards(bar, Rgb(0x46302a), Rgb(0x2a1d1c), /*stains=*/0.4f));
  PaintWaves(brush, isTop ? 0 : goldenLine, isTop ? goldenLine : size.y);
  brush.DrawLine({0, goldenLine}, {size.x, goldenLine}, /*width=*/1.2f, WithOpacity(gold, 0.75f));
}
