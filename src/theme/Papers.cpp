#include "theme/Papers.h"

#include "theme/Backdrop.h"
#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Palette.h"
#include "theme/Vignettes.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns a smaller rectangle within this one.
Rect Within(Rect place, Vec2 margin) {
  return {place.min + margin, place.size - margin * 2};
}

// Returns the colours of paper with faint stains, which are about `size` wide. `darkness` is how
// dark the paper is on the whole, from 0 to 1.
auto Stained(Color paper, float darkness, float size) {
  return Interpolated([=](float x, float y) {
    return Mix(paper, shade, darkness * (1 + 0.8f * Noise(x / size, y / size, /*seed=*/3)));
  });
}

// Paints short, faint fibres on a sheet of paper.
void PaintFibres(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float areaForEach = 6000;
  constexpr Vec2 longest{18, 12};  // to the right or left, and down or up
  const int fibres = static_cast<int>(size.x * size.y / areaForEach);
  for (int i = 0; i < fibres; ++i) {
    const Vec2 random{Random(i, /*seed=*/5), Random(i, /*seed=*/6)};  // both from -1 to 1
    const Vec2 from = (random + Vec2{1, 1}) * 0.5f * size;            // anywhere in the picture
    const Vec2 to = from + longest * Vec2{Random(i, /*seed=*/7), Random(i, /*seed=*/8)};
    // The brush checks only the pixels around the fibre, which saves time.
    brush.FillWithin(Around({from, to}, /*margin=*/2), Line(from, to, /*width=*/0.8f),
                     Thin(wood, 0.10f));
  }
}

// Paints a wooden rod with golden ends, as wide as the picture. It is lit from above.
void PaintRod(Brush& brush, float middle) {
  constexpr float thickness = 9, margin = 5;  // at both ends
  const Rect rod{{margin, middle - thickness / 2}, {brush.Size().x - 2 * margin, thickness}};
  brush.Fill(Box(rod, /*radius=*/4), Downwards(rod, Rgb(0x7a5a45), Rgb(0x35241c), /*stains=*/0));
  constexpr Vec2 halfOfEnd{3.5f, 6};  // a little thicker than the rod
  for (const float end : {rod.min.x, rod.Max().x})
    brush.Fill(Box(RectAround({end, middle}, halfOfEnd), /*radius=*/2), gold);
}

}  // namespace

// Paints the background of a page: paper with two thin frames.
void PaintPage(Brush& brush) {
  brush.Fill(Everywhere(), Stained(paper, /*darkness=*/0.10f, /*size=*/150));
  PaintFibres(brush);
  PaintBackdrop(brush, "page-hills");  // for the room that a short list leaves on a tall screen
  DrawFrame(brush, /*inset=*/14, /*width=*/2.2f, Thin(ink, 0.75f));
  DrawFrame(brush, /*inset=*/20, /*width=*/0.9f, Thin(ink, 0.5f));
}

// Paints a sheet of paper with a shadow, two thin frames, and red squares at the corners, as on old
// prints.
void PaintWindow(Brush& brush) {
  constexpr float margin = 8, radius = 6, outerFrame = 17, innerFrame = 23;  // from the edge
  PaintShadow(brush, brush.WithinMargin(margin), radius, Thin(ink, 0.5f), /*softness=*/9);
  brush.Fill(Box(brush.WithinMargin(margin), radius),
             Stained(lightPaper, /*darkness=*/0.06f, /*size=*/130));
  DrawFrame(brush, outerFrame, /*width=*/2.2f, Thin(ink, 0.8f));
  DrawFrame(brush, innerFrame, /*width=*/0.9f, Thin(ink, 0.45f));
  for (const Vec2 corner : brush.CornersWithinMargin(innerFrame)) {
    constexpr float side = 15, line = 1.3f;
    const Rect around = SquareAround(corner, side + 2);  // saves time
    brush.FillWithin(around, Box(SquareAround(corner, side)), Thin(sealRed, 0.9f));
    brush.FillWithin(around, Box(SquareAround(corner, side - 2 * line)), lightPaper);
  }
}

Rect SilkOfScroll(const Brush& brush) {
  return Within(brush.Whole(), /*margin=*/{12, 20});
}

// Paints the red cord by which a scroll hangs from a nail.
static void PaintCord(Brush& brush, Rect silk) {
  const Vec2 nail{silk.Center().x, 3};
  for (const float end : {silk.min.x + 6, silk.Max().x - 6})
    brush.FillWithin(Around({nail, {end, silk.min.y}}, /*margin=*/2),
                     Line(nail, {end, silk.min.y}, /*width=*/1.6f), sealRed);
}

// Paints a hanging scroll that opens a page, with a picture for its name. Without a word, it
// is blank but for a red signature.
void PaintScroll(Brush& brush, std::string_view word) {
  const Rect silk = SilkOfScroll(brush), paper = Within(silk, /*margin=*/{5, 11});
  PaintShadow(brush, silk, /*radius=*/3, Thin(ink, 0.45f), /*softness=*/9);
  PaintCord(brush, silk);
  brush.Fill(Box(silk), Mix(shade, jade, 0.25f));
  brush.Fill(Box(paper), Stained(lightPaper, /*darkness=*/0.08f, /*size=*/60));
  const Rect signature = SquareAround(paper.Max() - Vec2{14, 14}, /*side=*/12);
  if (word.empty())
    brush.Fill(Rough(Box(signature), 0.5f), sealRed);
  else
    PaintVignette(brush, paper, word);
  brush.Fill(Outline(Box(paper), /*width=*/1), Thin(wood, 0.6f));
  for (const float rod : {silk.min.y, silk.Max().y}) PaintRod(brush, rod);
}
