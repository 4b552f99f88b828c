#include "theme/Papers.h"

#include "theme/Brush.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"
#include "theme/Vignettes.h"

using namespace Palette;

namespace {

// Paints a plain sheet of paper with short, faint fibres. Pages stand on it.
void PaintSheet(Brush& brush) {
  brush.Fill(Everywhere(), Interpolated([](float x, float y) {
               return Mix(paper, shade, 0.10f + 0.08f * Noise(x / 150, y / 150, 3));
             }));
  const Vec2 size = brush.Size();
  const int fibres = static_cast<int>(size.x * size.y / 6000);
  for (int i = 0; i < fibres; ++i) {
    // Noise gives the random numbers, so that the paper looks the same whenever it is painted.
    const float across = (Noise(i * 1.7f, 0, 5) + 1) / 2, down = (Noise(i * 2.3f, 9, 6) + 1) / 2;
    const Vec2 from{across * size.x, down * size.y};
    const Vec2 to = from + Vec2{18 * Noise(i * 3.1f, 4, 7), 12 * Noise(i * 1.3f, 2, 8) + 1};
    const Vec2 low{std::min(from.x, to.x) - 2, std::min(from.y, to.y) - 2};
    const Vec2 high{std::max(from.x, to.x) + 2, std::max(from.y, to.y) + 2};
    const Rect around{low, high - low};  // the brush checks only this part, which saves time
    brush.FillWithin(around, Line(from, to, 0.8f), Thin(wood, 0.10f));
  }
}

// Paints a wooden rod with golden ends, as wide as the picture.
void PaintRod(Brush& brush, float y) {
  const float width = brush.Size().x;
  brush.Fill(Box({{5, y - 4.5f}, {width - 10, 9}}, 4),
             [y](float, float at) { return Mix(Rgb(0x7a5a45), Rgb(0x35241c), (at - y + 5) / 9); });
  for (const float x : {6.5f, width - 6.5f}) brush.Fill(Box({{x - 3.5f, y - 6}, {7, 12}}, 2), gold);
}

}  // namespace

// Paints the background of a page: paper with two thin frames.
void PaintPage(Brush& brush) {
  PaintSheet(brush);
  // On a tall screen, a short list leaves room at the bottom. Faint hills fill it.
  constexpr float menu = 112;
  if (const Vec2 size = brush.Size(); size.y > size.x) PaintFarHills(brush, size.y - menu);
  const auto outer = Box(brush.Whole(14), 2), inner = Box(brush.Whole(20), 2);
  brush.Fill(Outline(Rough(outer, 0.4f), 2.2f), Thin(ink, 0.75f));
  brush.Fill(Outline(Rough(inner, 0.3f), 0.9f), Thin(ink, 0.5f));
}

namespace {

// Paints a card with these colours in its upper left and lower right corner. A thin golden line
// runs around a large one, which steps inwards at the corners.
void PaintCardIn(Brush& brush, Color bright, Color warm) {
  const Vec2 size = brush.Size();
  brush.Fill(Box({{5, 7}, size - Vec2{10, 11}}, 6), Thin(wood, 0.38f), 7);
  brush.Fill(Box(brush.Whole(4), 5), Interpolated([=](float x, float y) {
               const float warmth = 0.5f * x / size.x + 0.5f * y / size.y;
               return Mix(bright, warm, warmth + 0.12f * Cloud(x / 90, y / 60, 5));
             }));
  brush.Fill(Outline(Rough(Box(brush.Whole(4.5f), 5), 0.3f), 1.3f), Thin(wood, 0.75f));
  if (size.y < 64) return;
  const auto stepped = TrueDistance([=](float x, float y) {
    constexpr float inset = 9.5f, step = 6;
    const float toSide = std::min(x, size.x - x) - inset, toEnd = std::min(y, size.y - y) - inset;
    return -std::min({toSide, toEnd, std::max(toSide, toEnd) - step});
  });
  brush.Fill(Outline(stepped, 1), Thin(gold, 0.7f));
}

}  // namespace

void PaintCard(Brush& brush) {
  PaintCardIn(brush, Rgb(0xfefaf0), Rgb(0xf4e6c6));
}

void PaintGoldenCard(Brush& brush) {
  PaintCardIn(brush, Rgb(0xfff8dc), Rgb(0xf5cf7a));
  brush.Fill(Outline(Box(brush.Whole(5.5f), 4), 3), Rgb(0xcf9a32));
}

// Paints a sheet of paper with a shadow around it and two thin frames.
void PaintWindow(Brush& brush) {
  brush.Fill(Box({{10, 14}, brush.Size() - Vec2{20, 22}}, 10), Thin(ink, 0.5f), 14);
  brush.Fill(Box(brush.Whole(8), 6), Interpolated([](float x, float y) {
               return Mix(lightPaper, shade, 0.06f + 0.05f * Noise(x / 130, y / 130, 4));
             }));
  constexpr float innerFrame = 23;  // its distance from the picture's edge
  brush.Fill(Outline(Rough(Box(brush.Whole(17), 3), 0.4f), 2.2f), Thin(ink, 0.8f));
  brush.Fill(Outline(Rough(Box(brush.Whole(innerFrame), 2), 0.3f), 0.9f), Thin(ink, 0.45f));
  for (const Vec2 corner : brush.Corners(innerFrame)) {  // red squares, as on old prints
    const Rect square{corner - Vec2{7, 7}, {14, 14}}, around{corner - Vec2{9, 9}, {18, 18}};
    brush.FillWithin(around, Box(square, 1), lightPaper);
    brush.FillWithin(around, Outline(Box(square, 1), 1.4f), Thin(sealRed, 0.9f));
  }
}

void PaintScroll(Brush& brush, std::string_view word) {
  const Vec2 size = brush.Size(), nail{size.x / 2, 3};
  const Rect silk{{12, 22}, {size.x - 24, size.y - 40}};
  const Rect face{silk.min + Vec2{6, 14}, silk.size - Vec2{12, 28}};
  brush.Fill(Box({{14, 28}, {size.x - 26, size.y - 42}}, 3), Thin(ink, 0.45f), 9);  // the shadow
  for (const float end : {18.0f, size.x - 18})                                      // the cord
    brush.FillWithin({{0, 0}, {size.x, 24}}, Line(nail, {end, 18}, 1.6f), sealRed);
  brush.Fill(Box(silk), Mix(shade, jade, 0.25f));
  brush.Fill(Box(face), Interpolated([](float x, float y) {
               return Mix(lightPaper, shade, 0.08f + 0.1f * Cloud(x / 60, y / 60, 9));
             }));
  if (word.empty()) {
    const Rect signature{face.Max() - Vec2{19, 21}, {12, 14}};
    brush.Fill(Rough(Box(signature, 2), 0.5f), Thin(sealRed, 0.9f));
  } else {
    PaintVignette(brush, face, word);
  }
  brush.Fill(Outline(Box(face), 1), Thin(wood, 0.6f));
  for (const float y : {20.0f, size.y - 17}) PaintRod(brush, y);
}
