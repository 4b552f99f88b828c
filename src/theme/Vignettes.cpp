#include "theme/Vignettes.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Landscape.h"
#include "theme/Layer.h"
#include "theme/Palette.h"

namespace {

using namespace Palette;

constexpr Color dark = Rgb(0x2f3836);

// Returns half of the width of a brush stroke, which is thick in the middle and thin at both ends.
// The stroke begins where `part` is 0, and ends where it is 1.
float HalfWidthOfStroke(float part) {
  constexpr float thickest = 4.6f, halfTurn = 3.1416f;
  return thickest * std::sqrt(std::sin(halfTurn * (0.06f + 0.9f * part)));
}

// Paints a ring with one stroke of a brush that runs out of ink.
void PaintInkRing(Brush& brush, Vec2 middle, float radius) {
  const auto ring = [=](float x, float y) {  // the distance from the ink, negative inside
    constexpr float fullTurn = 6.2832f, start = 0.35f, farAway = 12;
    const float dx = x - middle.x, dy = y - middle.y, away = std::hypot(dx, dy);
    if (std::abs(away - radius) > farAway) return farAway;
    const float turn = std::atan2(dy, dx) / fullTurn + start;
    const float part = turn - std::floor(turn);  // 0 where the stroke begins, 1 where it ends
    // Dry hairs of the brush leave thin, long gaps. These get wider as the ink runs out.
    const float dryHairs = std::max(0.0f, Noise(away / 1.1f, part * 9, /*seed=*/5) + 0.25f);
    const float gaps = 6 * part * part * dryHairs;
    const float drift = 2.5f * part;  // the stroke ends a little outside its beginning
    return std::abs(away - radius - drift) - HalfWidthOfStroke(part) + gaps;
  };
  brush.Fill(ring, Thin(ink, 0.55f), /*softness=*/1.4f);
}

}  // namespace

// Paints a building of a sect, with space for its name at the bottom.
void PaintHall(Brush& brush, std::string_view kind) {
  constexpr float nameHeight = 26;
  const Vec2 size = brush.Size();
  const float ground = size.y - nameHeight;
  const Rect shadow{{size.x * 0.1f, ground - 10}, {size.x * 0.8f, 10}};
  brush.Fill(Box(shadow, /*radius=*/5), Thin(Rgb(0x1f2b28), 0.5f), /*softness=*/8);
  PaintListed(brush, "halls", kind, {{0, 0}, {size.x, ground}});
}

// Paints a pine in a ring of ink.
void PaintStillness(Brush& brush) {
  const Vec2 size = brush.Size(), middle = size * 0.5f;
  const float radius = std::min(size.x, size.y) * 0.42f;
  PaintInkRing(brush, middle, radius);
  const auto at = [=](float x, float y) { return middle + Vec2{x, y} * radius; };  // 1 is the ring
  PaintPine(brush, at(-0.23f, 0.7f), /*height=*/1.17f * radius, /*lean=*/0.28f, Thin(dark, 0.85f));
  const auto ground = [&](Vec2 from, Vec2 to) {
    brush.Fill(Rough(Line(from, to, 0.043f * radius), 0.7f), Thin(dark, 0.7f));
  };
  ground(at(-0.77f, 0.68f), at(-0.2f, 0.7f));
  ground(at(-0.2f, 0.7f), at(0.5f, 0.72f));
}

// Paints the cover of an old Chinese book: blue, and sewn with thread.
void PaintThreadBound(Brush& brush) {
  const Rect cover{{4, 4}, brush.Size() - Vec2{10, 12}};
  const Rect pages{cover.min + Vec2{2, 4}, cover.size}, shadow{cover.min + Vec2{2, 5}, cover.size};
  brush.Fill(Box(shadow, /*radius=*/4), Thin(ink, 0.45f), /*softness=*/6);
  brush.Fill(Box(pages, /*radius=*/3), Mix(lightPaper, shade, 0.5f));
  brush.Fill(Rough(Box(cover, /*radius=*/3), 0.4f), Interpolated([](float x, float y) {
               const float worn = 0.5f + 0.5f * Cloud(x / 50, y / 50, /*seed=*/12);
               return Mix(Rgb(0x2f4b5c), Rgb(0x47697a), std::clamp(worn, 0.0f, 1.0f));
             }));
  const auto sew = [&](Vec2 from, Vec2 to) {
    brush.Fill(Line(from, to, /*width=*/1.2f), Thin(lightPaper, 0.8f));
  };
  const float seam = cover.Max().x - 11;
  sew({seam, cover.min.y}, {seam, cover.Max().y});
  for (const float part : {0.08f, 0.36f, 0.64f, 0.92f}) {  // stitches from the seam to the edge
    const float y = cover.min.y + part * cover.size.y;
    sew({seam, y}, {cover.Max().x, y});
  }
}

// Paints the picture on a scroll: the drawing for this word, or else some hills. It is a little
// wider than the paper, which cuts off its sides. It gets a layer of its own, or what is drawn
// would throw shadows on the paper.
void PaintVignette(Brush& brush, Rect face, std::string_view word) {
  const float width = 1.14f * face.size.x, height = 0.95f * width;  // the word stands above it
  const Rect place{{face.Center().x - width / 2, face.Max().y - height}, {width, height}};
  Layer layer(brush);
  Brush painter = layer.Painter();
  if (!PaintListed(painter, "menu", word, place)) PaintDrawing(painter, "menu/hills", place);
  brush.FillWithin(face, Box(face), [&](float x, float y) { return layer.At({x, y}); });
}
