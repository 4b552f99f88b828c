#include "theme/Papers.h"

#include "theme/Backdrop.h"
#include "theme/Brush.h"
#include "theme/Furnishings.h"
#include "theme/Palette.h"
#include "theme/Vignettes.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns the colours of paper with faint stains, which are about `size` wide. `darkness` is how
// dark the paper is on the whole, from 0 to 1.
auto Stained(Color paper, float darkness, float size) {
  return Gradual([=](float x, float y) {
    return Mix(paper, shade, darkness * (1 + 0.8f * Noise(x / size, y / size, /*seed=*/3)));
  });
}

// Paints short, faint fibres all over a sheet of paper.
void PaintFibres(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float areaOfEach = 6000;  // one fibre for so many square units
  const int fibres = static_cast<int>(size.x * size.y / areaOfEach);
  for (int i = 0; i < fibres; ++i) {
    // Both ends need seeds of their own. Otherwise, all fibres would have the same direction.
    const Vec2 from = RandomPlace(brush.Whole(), /*seed=*/i);
    const Vec2 to = RandomPlace(SquareAround(from, /*side=*/30), /*seed=*/fibres + i);
    brush.DrawLine(from, to, /*width=*/0.8f, WithOpacity(wood, 0.10f));
  }
}

// Paints a wooden rod with golden ends. It is lit from above, and nearly as long as the picture is
// wide. Its middle is at the height `middleY`.
void PaintRod(Brush& brush, float middleY) {
  constexpr float thickness = 9, margin = 8;  // The margin is beside both ends.
  const Rect rod{{margin, middleY - thickness / 2}, {brush.Size().x - 2 * margin, thickness}};
  brush.Fill(Box(rod, /*radius=*/4),
             Downwards(rod, Rgb(0x7a5a45), Rgb(0x35241c), /*unevenness=*/0));
  for (const float x : {rod.min.x, rod.Max().x}) {
    const Rect end = RectAround({x, middleY}, /*half=*/{3.5f, 6});
    brush.Fill(Box(end, /*radius=*/2), gold);
  }
}

}  // namespace

// Paints the two thin frames at the edge of a page.
static void PaintFrameOfPage(Brush& brush) {
  DrawFrame(brush, /*inset=*/14, /*width=*/2.2f, WithOpacity(ink, 0.75f));
  DrawFrame(brush, /*inset=*/20, /*width=*/0.9f, WithOpacity(ink, 0.5f));
}

// Paints the background of a page that has a landscape of its own at its foot.
void PaintBarePage(Brush& brush) {
  brush.Fill(Everywhere(), Stained(paper, /*darkness=*/0.10f, /*size=*/150));
  PaintFibres(brush);
  PaintFrameOfPage(brush);
}

// Paints the background of all other pages.
void PaintPage(Brush& brush) {
  PaintBarePage(brush);
  PaintBackdrop(brush, "page-hills");  // for the room that a short list leaves on a tall screen
  PaintFrameOfPage(brush);             // also in front of the hills
}

// Paints the background of a dialog window: a sheet of paper with a shadow and two thin frames. A
// small square with a red contour covers each corner of the inner one, as on old prints.
void PaintWindow(Brush& brush) {
  const Rect sheet = brush.WithinMargin(8);
  PaintShadow(brush, sheet, /*radius=*/6, WithOpacity(ink, 0.5f), /*softness=*/9);
  brush.Fill(Box(sheet, /*radius=*/6), Stained(lightPaper, /*darkness=*/0.06f, /*size=*/130));
  constexpr float outerFrame = 17, innerFrame = 23;  // how far they are from the picture's edges
  DrawFrame(brush, outerFrame, /*width=*/2.2f, WithOpacity(ink, 0.8f));
  DrawFrame(brush, innerFrame, /*width=*/0.9f, WithOpacity(ink, 0.45f));
  for (const Vec2 corner : brush.CornersWithinMargin(innerFrame)) {
    const auto square = Box(SquareAround(corner, /*side=*/14));
    brush.Fill(square, lightPaper);
    brush.Fill(Outline(square, /*width=*/1.3f), sealRed);
  }
}

// Paints a sheet of light paper with a contour of ink, for texts on a page. If the sheet is high
// enough, there is a second, thinner frame, whose corners are cut out like steps.
void PaintSheet(Brush& brush) {
  const Rect sheet = brush.WithinMargin(3);
  PaintShadow(brush, sheet, /*radius=*/4, WithOpacity(wood, 0.28f));
  brush.Fill(Box(sheet, /*radius=*/4),
             Stained(Mix(lightPaper, paper, 0.3f), /*darkness=*/0.07f, /*size=*/90));
  DrawFrame(brush, /*inset=*/3.5f, /*width=*/1.6f, WithOpacity(ink, 0.75f));
  const bool isHigh = brush.Size().y >= 56;
  if (isHigh) {
    const auto steppedFrame = SteppedBox(brush.WithinMargin(6.5f), /*step=*/6);
    brush.Fill(Outline(steppedFrame, /*width=*/0.9f), WithOpacity(wood, 0.45f));
  }
}

static Rect SilkOfScroll(const Brush& brush) {
  return WithoutMargin(brush.Whole(), {14, 20});
}
Rect PaperOfScroll(const Brush& brush) {
  return WithoutMargin(SilkOfScroll(brush), {4, 11});
}

// Paints a bamboo pole from side to side, from which scrolls can hang. Its ends lie outside the
// picture, and there is room for its shadow below it.
void PaintPole(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float outside = 9;  // how far each end is outside the picture
  const Rect pole{{-outside, 1}, {size.x + 2 * outside, size.y - 4}};
  PaintShadow(brush, pole, /*radius=*/0, WithOpacity(ink, 0.4f), /*softness=*/3);
  brush.Fill(Box(pole), Downwards(pole, Rgb(0x8f8a52), Rgb(0x4a4a2c), /*unevenness=*/0.1f));
  constexpr float firstKnot = 48, toNextKnot = 77.5f;
  for (float x = firstKnot; x < size.x; x += toNextKnot) {
    const Rect knot{{x, 0.5f}, {2, size.y - 3}};  // a little thicker than the pole
    brush.FillRect(knot, Rgb(0x33331e));
  }
}

// Paints the red cord by which a scroll hangs from a nail.
static void PaintCord(Brush& brush, Rect silk) {
  const Vec2 nail{silk.Center().x, 3};
  for (const float end : {silk.min.x + 6, silk.Max().x - 6})
    brush.DrawLine(nail, {end, silk.min.y}, /*width=*/1.6f, sealRed);
}

// Paints a small red square near the lower right corner of a sheet.
static void PaintSignature(Brush& brush, Rect paper) {
  const Vec2 middle = paper.Max() - Vec2{14, 14};
  brush.Fill(Rough(Box(SquareAround(middle, /*side=*/12)), /*height=*/0.5f), sealRed);
}

// Paints a hanging scroll: paper on a larger piece of silk, between two rods. On it is a picture
// for a word, such as a cauldron for 炼器 (crafting). Without a word, it only has a red signature.
void PaintScroll(Brush& brush, std::string_view word) {
  const Rect silk = SilkOfScroll(brush), paper = PaperOfScroll(brush);
  PaintShadow(brush, silk, /*radius=*/3, WithOpacity(ink, 0.45f), /*softness=*/9);
  PaintCord(brush, silk);
  brush.Fill(Box(silk), Mix(shade, jade, 0.25f));
  brush.Fill(Box(paper), Stained(lightPaper, /*darkness=*/0.08f, /*size=*/60));
  if (word.empty())
    PaintSignature(brush, paper);
  else
    PaintVignette(brush, paper, word);
  brush.Fill(Outline(Box(paper), /*width=*/1), WithOpacity(wood, 0.6f));
  PaintRod(brush, silk.min.y);
  PaintRod(brush, silk.Max().y);
}
