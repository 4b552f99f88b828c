#include "theme/Strokes.h"

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

constexpr float hairWidth = 2.6f;  // of the lines that a brush leaves

// Paints the line of one hair of a brush. It is a little bent: its middle is higher by `rise`. Its
// ends are points, which are this long.
static void PaintHair(Brush& brush, Vec2 begin, Vec2 end, float firstPoint, float lastPoint,
                      float rise, Color color) {
  const Vec2 from = begin + Vec2{firstPoint, 0}, to = end - Vec2{lastPoint, 0};
  const Vec2 over = (from + to) * 0.5f - Vec2{0, 2 * rise};  // a curve gets half as high as this
  const Curve bent{from, over, to, hairWidth, hairWidth};
  constexpr int pieces = 8;  // straight ones are painted faster than a curve
  for (int i = 0; i < pieces; ++i) {
    const Vec2 left = bent.At(static_cast<float>(i) / pieces);
    const Vec2 right = bent.At((i + 1.0f) / pieces);
    brush.FillWithin(Around({left, right}, hairWidth), Line(left, right, hairWidth), color);
  }
  for (const auto& [root, point] : {std::pair{from, begin}, {to, end}})
    brush.FillWithin(Around({root, point}, hairWidth),
                     Stroke({root, root, point, hairWidth, /*endWidth=*/0.2f}), color);
}

// Paints a broad stroke from left to right. Some hairs of the brush begin later than others, by up
// to `startHairs`, and end earlier, by up to `endHairs`. Those at the upper and lower edge leave
// the shortest lines.
static void PaintHairs(Brush& brush, Color dark, Color light, float startHairs, float endHairs) {
  const Vec2 size = brush.Size();
  constexpr float margin = 3, toNextHair = 1.2f;  // so near that they overlap
  const float rise = 0.045f * size.y;
  int hair = 0;
  for (float y = margin + 1 + rise; y < size.y - margin; y += toNextHair, ++hair) {
    const float toEdge = std::abs(2 * y / size.y - 1);  // 0 in the middle, 1 at the edges
    const float shorter = std::pow(toEdge, 5.0f);       // nearly 0 but for the outermost hairs
    // Returns a number from 0 to 1 that is similar for neighbours, since hairs stick together.
    const auto chance = [hair](int seed) { return (Noise(hair / 3.0f, 0, seed) + 1) / 2; };
    const float begin = margin + startHairs * (chance(/*seed=*/2) + shorter);
    const float end = size.x - margin - endHairs * (chance(/*seed=*/3) + shorter);
    const Color color = Mix(dark, light, 0.8f * chance(/*seed=*/8));
    PaintHair(brush, {begin, y}, {end, y}, startHairs, endHairs, rise, color);
  }
}

void PaintStroke(Brush& brush, Color dark, Color light) {
  const float longest = 0.14f * brush.Size().x;  // so that a short stroke isn't only dry hairs
  PaintHairs(brush, dark, light, /*startHairs=*/std::min(26.0f, longest),
             /*endHairs=*/std::min(24.0f, longest));
}

void PaintWordStroke(Brush& brush, Color dark, Color light) {
  const float longest = 0.12f * brush.Size().x;  // so that a short stroke isn't only dry hairs
  PaintHairs(brush, dark, light, /*startHairs=*/4, /*endHairs=*/std::min(20.0f, longest));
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
  constexpr float tornPart = 9, toLine = 17, beyondScreen = 30;
  const Rect bar{{-beyondScreen, isTop ? -beyondScreen : tornPart},
                 {size.x + 2 * beyondScreen, size.y + beyondScreen - tornPart}};
  brush.Fill(Rough(Box(bar), 2.4f), Downwards(bar, Rgb(0x382f2b), night, /*stains=*/0.4f));
  const float line = isTop ? size.y - toLine : toLine;
  brush.FillWithin({{0, line - 2}, {size.x, 4}}, Line({0, line}, {size.x, line}, /*width=*/1.2f),
                   Thin(gold, 0.75f));
}
