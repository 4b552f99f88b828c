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
    const float rest = 1 - part;
    return rest * rest * (rest * first + 3 * part * second) +
           part * part * (3 * rest * third + part * last);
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

  // Returns how far a point is from the edge of the ink. The ink is where all of the distances
  // below are negative, so the largest one counts.
  float operator()(float x, float y) const {
    const float across = AcrossAt(x, y);
    const float toSide = (std::abs(across) - 1) * HalfWidthAt(x);
    const float distance = std::max(toSide, StartAt(across) - x);
    const float wetEnd = WetEndAt(across);
    constexpr float surely = 2;  // units inside or outside the ink
    if (distance > surely) return distance;
    if (x < wetEnd) return std::max(distance, x - wetEnd - surely);
    const float dryness = (x - wetEnd) / (end - wetEnd);
    return std::max(distance, ToHair(x, across, dryness));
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

  // Returns how far a point of the dry part is from a hair that still leaves ink. `dryness` grows
  // from 0 to 1. Hairs stick together in tufts, and the ink of each tuft lasts differently long.
  float ToHair(float x, float across, float dryness) const {
    const float down = across * halfHeight;
    const float tuft = Noise(down / 7, x / 120, seed + 1);
    const float hair = Noise(down / 1.3f, x / 40, seed + 2);
    const float ink = 0.57f + 0.42f * tuft + 0.4f * hair + 0.15f * movement.lift * across;
    constexpr float least = 0.2f, hairWidth = 2.5f;
    const float lasting = least + std::abs(ink - least);  // none ends at once, beside a word
    return (dryness - std::min(lasting, 0.9f + 0.1f * hair)) * hairWidth;
  }

  Movement movement;
  float margin, middle, halfHeight, length, end, dryLength;
  int seed;
};

// The two colours between which the hairs of a brush leave their lines.
struct Tones {
  Color dark, light;
};

// Paints a broad stroke from left to right. Each hair of the brush leaves a line with a tone of its
// own. All get lighter while the ink is used up.
void PaintBroadStroke(Brush& brush, Tones tones, const Movement& movement, float dryLength,
                      int seed) {
  const BroadStroke stroke(brush.Size(), movement, dryLength, seed);
  std::array<float, 64> hairs;  // how light each is, from the upper edge of the stroke to the lower
  for (int i = 0; i < std::ssize(hairs); ++i) {
    const float place = static_cast<float>(i);
    hairs[i] = 0.2f + 0.25f * Noise(place / 2.5f, 0, seed) + 0.2f * Noise(place / 9, 0, seed + 1);
  }
  const float length = brush.Size().x;
  brush.Fill(stroke, [&](float x, float y) {
    const float down = std::clamp((stroke.AcrossAt(x, y) + 1) / 2, 0.0f, 0.99f);
    const float lightness = hairs[static_cast<size_t>(down * hairs.size())];
    return Mix(tones.dark, tones.light, lightness + 0.4f * x / length);
  });
}

// Paints some drops that have jumped off the brush at the end of a stroke, above or below it. The
// first is the largest.
void PaintSplash(Brush& brush, Color color, int seed) {
  const Vec2 size = brush.Size();
  const bool isAbove = seed % 2 == 0;
  for (int i = 0; i < 4; ++i) {
    const int drop = 10 * seed + i;
    const float x = size.x - size.y * RandomBetween(0.06f, 0.7f, /*number=*/0, drop);
    const float fromEdge = size.y * RandomBetween(0.04f, 0.2f, /*number=*/3, drop);
    const float radius = size.y * (i == 0 ? 0.03f : RandomBetween(0.008f, 0.018f, 6, drop));
    brush.FillDisc({x, isAbove ? fromEdge : size.y - fromEdge}, radius, color);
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

void PaintTabStroke(Brush& brush, Color dark, Color light, int number) {
  const Movement& movement = calmMovements[number % std::size(calmMovements)];
  PaintBroadStroke(brush, {dark, light}, movement, ShortDryLength(brush), number);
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
