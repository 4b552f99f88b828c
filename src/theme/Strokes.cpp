#include "theme/Strokes.h"

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

constexpr float hairWidth = 2.6f;  // of the lines that a brush leaves

// Paints the pointed end of a line: a straight piece that gets thinner towards its tip.
static void PaintTip(Brush& brush, Vec2 from, Vec2 tip, Color color) {
  const Vec2 middle = (from + tip) * 0.5f;
  brush.FillWithin(Around({from, tip}, hairWidth),
                   Stroke({from, middle, tip, hairWidth, /*endWidth=*/0.2f}), color);
}

// Paints the line that one hair of a brush leaves from `begin` to `end`, with pointed tips of these
// lengths. Between them, it is a flat arch, whose middle is higher by `arch`.
static void PaintHair(Brush& brush, Vec2 begin, Vec2 end, float firstTipLength, float lastTipLength,
                      float arch, Color color) {
  const Vec2 from = begin + Vec2{firstTipLength, 0}, to = end - Vec2{lastTipLength, 0};
  PaintTip(brush, from, /*tip=*/begin, color);
  PaintTip(brush, to, /*tip=*/end, color);
  constexpr int pieces = 8;  // straight ones, which are painted faster than a curve
  Vec2 left = from;
  for (int i = 1; i <= pieces; ++i) {
    const float part = static_cast<float>(i) / pieces;
    const float higher = arch * 4 * part * (1 - part);  // 0 at both ends, and `arch` in the middle
    const Vec2 right = from + (to - from) * part - Vec2{0, higher};
    brush.FillWithin(Around({left, right}, hairWidth), Line(left, right, hairWidth), color);
    left = right;
  }
}

// Paints a broad stroke from left to right. It consists of the lines that the hairs of the brush
// leave, one below the other. Not all are equally long, so both ends of the stroke are ragged.
// `raggedStart` is the width of the ragged part on the left, and `raggedEnd` that on the right. The
// pointed tips of the lines are as long as these parts.
static void PaintHairs(Brush& brush, Color dark, Color light, float raggedStart, float raggedEnd) {
  const Vec2 size = brush.Size();
  constexpr float margin = 3, toNextHair = 1.2f;  // so near that they overlap
  const float arch = 0.045f * size.y;             // how much higher the middle of a line is
  int hair = 0;
  for (float y = margin + arch; y < size.y - margin; y += toNextHair, ++hair) {
    // Returns a number from 0 to 1 that is similar for neighbours, since hairs stick together.
    const auto chance = [hair](int seed) { return (Noise(hair / 3.0f, 0, seed) + 1) / 2; };
    const float begin = margin + raggedStart * chance(/*seed=*/2);
    const float end = size.x - margin - raggedEnd * chance(/*seed=*/3);
    const Color color = Mix(dark, light, 0.8f * chance(/*seed=*/8));
    PaintHair(brush, {begin, y}, {end, y}, /*firstTipLength=*/raggedStart,
              /*lastTipLength=*/raggedEnd, arch, color);
  }
}

void PaintStroke(Brush& brush, Color dark, Color light) {
  const float ragged = std::min(26.0f, 0.14f * brush.Size().x);  // less in a short stroke
  PaintHairs(brush, dark, light, /*raggedStart=*/ragged, /*raggedEnd=*/ragged);
}

void PaintWordStroke(Brush& brush, Color dark, Color light) {
  const float ragged = std::min(20.0f, 0.12f * brush.Size().x);  // less in a short stroke
  PaintHairs(brush, dark, light, /*raggedStart=*/4, /*raggedEnd=*/ragged);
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
