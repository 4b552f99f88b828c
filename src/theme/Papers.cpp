#include "theme/Papers.h"

#include "theme/Backdrop.h"
#include "theme/Brush.h"
#include "theme/Furnishings.h"
#include "theme/Palette.h"
#include "theme/Vignettes.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Paints short, faint fibres all over a sheet of paper.
void PaintFibres(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float areaOfEach = 6000;  // one fibre for so many square units
  const int fibres = static_cast<int>(size.x * size.y / areaOfEach);
  for (int i = 0; i < fibres; ++i) {
    // Each end needs a seed of its own. A seed stands for the same place in any area, such as far
    // on the left. So with only one, all fibres on the left of the sheet would point to the left.
    const Vec2 from = RandomPlace(brush.Whole(), /*seed=*/i);
    const Vec2 to = RandomPlace(SquareAround(from, /*side=*/30), /*seed=*/fibres + i);
    brush.DrawLine(from, to, /*width=*/0.8f, WithOpacity(wood, 0.10f));
  }
}

// Paints a golden part of a rod, such as a ring or a knob: a box with round corners, which is lit
// from above and has a dark contour.
void PaintGoldenPart(Brush& brush, Rect place, float radius) {
  constexpr float contour = 0.9f;
  const Rect larger = RectAround(place.Center(), place.size + Vec2{2 * contour, 2 * contour});
  brush.Fill(Box(larger, radius + contour), Rgb(0x3a2415));
  brush.FillBox(place, radius, Downwards(place, Rgb(0xeed090), Rgb(0x84581f), /*stains=*/0));
}

// Paints a rod of dark, polished wood, which is nearly as long as the picture is wide. Its middle
// is at the height `middleY`. At both ends, it has a golden ring and a short cap.
void PaintRod(Brush& brush, float middleY) {
  constexpr float thickness = 9, margin = 11;  // The margin has room for the golden ends.
  const Rect rod{{margin, middleY - thickness / 2}, {brush.Size().x - 2 * margin, thickness}};
  PaintShadow(brush, rod, /*radius=*/3, WithOpacity(ink, 0.4f), /*softness=*/5);
  brush.FillBox(rod, /*radius=*/0, Downwards(rod, Rgb(0x84503a), Rgb(0x2c1a14), /*stains=*/0));
  const float lightY = middleY - 0.24f * thickness;  // where the polish shines
  brush.DrawLine({rod.min.x, lightY}, {rod.Max().x, lightY}, /*width=*/1.1f,
                 WithOpacity(Rgb(0xf0c8a0), 0.55f));
  for (const float outwards : {-1.0f, 1.0f}) {
    const float end = outwards < 0 ? rod.min.x : rod.Max().x;
    const auto at = [&](float away) { return Vec2{end + outwards * away, middleY}; };
    const Rect cap = RectAround(at(4.4f), /*size=*/{6.8f, 8});
    const Rect ring = RectAround(at(0.5f), /*size=*/{3.6f, 11.2f});
    PaintGoldenPart(brush, cap, /*radius=*/2.4f);
    PaintGoldenPart(brush, ring, /*radius=*/1);
  }
}

}  // namespace

// Paints the two thin frames at the edge of a page.
static void PaintFrameOfPage(Brush& brush) {
  DrawFrame(brush, /*inset=*/14, /*width=*/2.2f, WithOpacity(ink, 0.75f));
  DrawFrame(brush, /*inset=*/20, /*width=*/0.9f, WithOpacity(ink, 0.5f));
}

// Paints the paper of pages without any frame.
void PaintPlainPage(Brush& brush) {
  brush.Fill(Everywhere(), PaperOfPages());
  PaintFibres(brush);
}

// Paints the background of a page that has a landscape of its own at its foot.
void PaintBarePage(Brush& brush) {
  PaintPlainPage(brush);
  PaintFrameOfPage(brush);
}

// Paints the background of all other pages.
void PaintPage(Brush& brush) {
  PaintBarePage(brush);
  PaintBackdrop(brush, "page-hills");  // for the room that a short list leaves on a tall screen
  PaintFrameOfPage(brush);             // also in front of the hills
}

// Paints a sheet of paper whose lower edge is torn and throws a shadow. It lies on the upper part
// of the world map.
void PaintTornPaper(Brush& brush) {
  constexpr float shadowHeight = 14;
  const Vec2 size = brush.Size();
  const float edge = size.y - shadowHeight;
  // Rough() tears all four sides. So the other three lie outside the picture.
  constexpr float outside = 30;
  const auto sheet =
      Rough(Box({{-outside, -outside}, {size.x + 2 * outside, edge + outside}}), /*height=*/3);
  brush.Fill(sheet, WithOpacity(ink, 0.5f), /*softness=*/9);
  brush.Fill(sheet, PaperOfPages());
}

// Paints the background of a dialog window: a sheet of paper with a shadow and two thin frames. At
// each corner, the inner one makes a step around a red stud.
void PaintWindow(Brush& brush) {
  const Rect sheet = brush.WithinMargin(8);
  PaintShadow(brush, sheet, /*radius=*/6, WithOpacity(ink, 0.5f), /*softness=*/9);
  brush.Fill(Box(sheet, /*radius=*/6), Stained(lightPaper, /*darkness=*/0.06f, /*size=*/130));
  constexpr float outerFrame = 17, innerFrame = 23;  // how far they are from the picture's edges
  DrawFrame(brush, outerFrame, /*width=*/2.2f, WithOpacity(ink, 0.8f));
  constexpr float step = 13;
  const auto steppedFrame = SteppedBox(brush.WithinMargin(innerFrame), step);
  brush.Fill(Outline(steppedFrame, /*width=*/1.1f), WithOpacity(ink, 0.6f));
  for (const Vec2 corner : brush.CornersWithinMargin(innerFrame + 0.3f * step))
    brush.Fill(Box(SquareAround(corner, /*side=*/7)), sealRed);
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

// Paints the slip for a short message, of lacquer. It is as large as the box with text in the
// status bar, which it covers. At its left end is a red seal with 告: a notice.
static void PaintSlip(Brush& brush, Color above, Color below) {
  const Rect slip = brush.WithinMargin(2);
  const auto shape = Box(slip, /*radius=*/8);
  brush.Fill(shape, Downwards(slip, above, below, /*stains=*/0.08f));
  brush.Fill(Outline(shape, /*width=*/1.6f), Downwards(slip, Rgb(0xffe09a), Rgb(0xc8923c)));
  const Vec2 middle{slip.min.x + 22, slip.Center().y};
  const auto seal = Box(SquareAround(middle, /*side=*/19), /*radius=*/3);
  brush.Fill(Rough(seal, /*height=*/0.3f), sealRed);
  brush.Write("告", Face::Heading, /*size=*/15, middle, lightPaper);
}
void PaintNotice(Brush& brush) {
  PaintSlip(brush, Rgb(0x6e5428), Rgb(0x3a2a15));
}

// Paints the slip that tells the player what he has lost. It is red.
void PaintRedNotice(Brush& brush) {
  PaintSlip(brush, Rgb(0x7c2a20), Rgb(0x43130f));
}

// Above the silk is room for the cord, and at the sides for the ends of the rods.
static Rect PlaceOfSilk(const Brush& brush) {
  constexpr float side = 11, above = 18, below = 11;
  return {{side, above}, brush.Size() - Vec2{2 * side, above + below}};
}
Rect PlaceOfPaper(const Brush& brush) {
  return WithoutMargin(PlaceOfSilk(brush), {4, 11});
}

// A scroll hangs from a golden nail by a cord, whose ends are tied to its upper rod.
constexpr float cordFromEdge = 12;  // how far these ends are from the edges of the silk
constexpr Color cordColor = Rgb(0xa8483a), cordContour = Rgb(0x3d1613);

// Paints the golden nail and the cord by which a scroll hangs from it. `silk` is the place of the
// scroll's silk. A rod will lie on its upper edge, and cover both ends of the cord.
static void PaintCord(Brush& brush, Rect silk) {
  const Vec2 nail{silk.Center().x, 5};
  for (const float x : {silk.min.x + cordFromEdge, silk.Max().x - cordFromEdge}) {
    const Vec2 end{x, silk.min.y - 4};
    brush.DrawLine(nail, end, /*width=*/2.6f, cordContour);
    brush.DrawLine(nail, end, /*width=*/1.3f, cordColor);
  }
  brush.FillDisc(nail, /*radius=*/4, Rgb(0x3a2415));
  brush.FillDisc(nail, /*radius=*/3.1f, gold);
  brush.FillDisc(nail - Vec2{0.8f, 0.9f}, /*radius=*/1.1f, Rgb(0xfff0c0));
}

// Paints the two loops of the cord around the scroll's upper rod.
static void PaintLoops(Brush& brush, Rect silk) {
  for (const float x : {silk.min.x + cordFromEdge, silk.Max().x - cordFromEdge}) {
    const Rect loop = RectAround({x, silk.min.y}, /*size=*/{3, 10});
    const Rect withContour = RectAround(loop.Center(), loop.size + Vec2{1.4f, 1.4f});
    brush.Fill(Box(withContour, /*radius=*/1.5f), cordContour);
    brush.FillRect(loop, cordColor);
  }
}

// Paints a small red square near the lower right corner of a sheet.
static void PaintSignature(Brush& brush, Rect paper) {
  const Vec2 middle = paper.Max() - Vec2{14, 14};
  brush.Fill(Rough(Box(SquareAround(middle, /*side=*/12)), /*height=*/0.5f), sealRed);
}

// Paints a hanging scroll: paper on a larger piece of silk, between two rods. On it is a picture
// for a word, such as a cauldron for 炼器 (crafting). Without a word, it only has a red signature.
void PaintScroll(Brush& brush, std::string_view word) {
  const Rect silk = PlaceOfSilk(brush), paper = PlaceOfPaper(brush);
  PaintShadow(brush, silk, /*radius=*/3, WithOpacity(Rgb(0x0b0810), 0.7f), /*softness=*/11);
  PaintCord(brush, silk);
  const Color silkColor = word.empty() ? Mix(shade, jade, 0.25f) : ColorOfSilk(word);
  brush.Fill(Box(silk), Stained(silkColor, /*darkness=*/0.1f, /*size=*/24));
  if (word.empty()) {
    brush.Fill(Box(paper), Stained(lightPaper, /*darkness=*/0.08f, /*size=*/60));
    PaintSignature(brush, paper);
  } else {
    PaintVignette(brush, paper, word);
  }
  brush.Fill(Outline(Box(paper), /*width=*/1), WithOpacity(wood, 0.6f));
  PaintRod(brush, silk.min.y);
  PaintRod(brush, silk.Max().y);
  PaintLoops(brush, silk);
}
