#include "theme/Theme.h"

#include "theme/Battlefield.h"
#include "theme/BossPortrait.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Festivals.h"
#include "theme/FightPictures.h"
#include "theme/Gifts.h"
#include "theme/GuidePictures.h"
#include "theme/Heavens.h"
#include "theme/Items.h"
#include "theme/Lands.h"
#include "theme/Landscape.h"
#include "theme/PalaceGrounds.h"
#include "theme/Palette.h"
#include "theme/People.h"
#include "theme/Places.h"
#include "theme/RuinTiles.h"
#include "theme/Scenes.h"
#include "theme/Togetherness.h"
#include "theme/Vignettes.h"

namespace {

using namespace Palette;

// Returns the four points that are this far from the picture's edges.
std::array<Vec2, 4> Corners(const Brush& brush, float inset) {
  const Vec2 low{inset, inset}, high = brush.Size() - low;
  return {low, {high.x, low.y}, {low.x, high.y}, high};
}

// --- Backgrounds ---

// Paints a plain sheet of paper with short, faint fibres. Pages stand on it.
void PaintSheet(Brush& brush) {
  brush.Fill(Everywhere(), Soft([](float x, float y) {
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

void PaintCard(Brush& brush) {
  brush.Fill(Box({{5, 7}, brush.Size() - Vec2{10, 11}}, 6), Thin(wood, 0.30f), 7);
  brush.Fill(Box(brush.Whole(4), 5), lightPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(4.5f), 5), 0.3f), 1.1f), Thin(wood, 0.55f));
}

// Paints a sheet of paper with a shadow around it and two thin frames.
void PaintWindow(Brush& brush) {
  brush.Fill(Box({{10, 14}, brush.Size() - Vec2{20, 22}}, 10), Thin(ink, 0.5f), 14);
  brush.Fill(Box(brush.Whole(8), 6), Soft([](float x, float y) {
               return Mix(lightPaper, shade, 0.06f + 0.05f * Noise(x / 130, y / 130, 4));
             }));
  constexpr float innerFrame = 23;  // its distance from the picture's edge
  brush.Fill(Outline(Rough(Box(brush.Whole(17), 3), 0.4f), 2.2f), Thin(ink, 0.8f));
  brush.Fill(Outline(Rough(Box(brush.Whole(innerFrame), 2), 0.3f), 0.9f), Thin(ink, 0.45f));
  for (const Vec2 corner : Corners(brush, innerFrame)) {  // red squares, as on old prints
    const Rect square{corner - Vec2{7, 7}, {14, 14}}, around{corner - Vec2{9, 9}, {18, 18}};
    brush.FillWithin(around, Box(square, 1), lightPaper);
    brush.FillWithin(around, Outline(Box(square, 1), 1.4f), Thin(sealRed, 0.9f));
  }
}

// Paints a wooden rod with golden ends, as wide as the picture.
void PaintRod(Brush& brush, float y) {
  const float width = brush.Size().x;
  brush.Fill(Box({{5, y - 4.5f}, {width - 10, 9}}, 4),
             [y](float, float at) { return Mix(Rgb(0x7a5a45), Rgb(0x35241c), (at - y + 5) / 9); });
  for (const float x : {6.5f, width - 6.5f}) brush.Fill(Box({{x - 3.5f, y - 6}, {7, 12}}, 2), gold);
}

// Paints a hanging scroll with a picture for this word, for example a sword for 挑战 (challenge).
void PaintScroll(Brush& brush, std::string_view word) {
  const Vec2 size = brush.Size(), nail{size.x / 2, 3};
  const Rect silk{{12, 22}, {size.x - 24, size.y - 40}};
  const Rect face{silk.min + Vec2{6, 14}, silk.size - Vec2{12, 28}};
  brush.Fill(Box({{14, 28}, {size.x - 26, size.y - 42}}, 3), Thin(ink, 0.45f), 9);  // the shadow
  for (const float end : {18.0f, size.x - 18})                                      // the cord
    brush.FillWithin({{0, 0}, {size.x, 24}}, Line(nail, {end, 18}, 1.6f), sealRed);
  brush.Fill(Box(silk), Mix(shade, jade, 0.25f));
  brush.Fill(Box(face), Soft([](float x, float y) {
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

// --- Ink strokes ---

// Paints a broad brush stroke. Where it begins and ends, single hairs of the brush show.
void PaintStroke(Brush& brush, Color dark, Color light) {
  const Vec2 size = brush.Size();
  constexpr float endMargin = 22, sideMargin = 3;  // from the picture's edge to the stroke
  const auto stroke = [size](float x, float y) {   // negative inside the stroke
    const float hairs = 15 * Noise(x / 60, y / 2.2f, 2) + 9 * Noise(x / 20, y / 5, 3);
    const float side = y > size.y / 2 ? 1 : 0;  // the lower side has other bumps than the upper
    const float bumps = 2.2f * Noise(x / 40, side, 5);
    const float beyondEnd = endMargin - std::min(x, size.x - x) + hairs;
    const float beyondSide = sideMargin - std::min(y, size.y - y) + bumps;
    return std::max(beyondEnd, beyondSide);
  };
  const auto streaks = [=](float x, float y) {  // so thin that each line of pixels has others
    return Mix(dark, light, 0.25f + 0.35f * Noise(x / 130, y / 5, 8));
  };
  brush.Fill(stroke, Soft(streaks, /*spacing=*/1), /*softness=*/2);
}

// Paints a thin horizontal line like a brush stroke. Its ends are thin, mostly the right one.
void PaintRule(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto line = [size](float x, float y) {  // negative inside the line
    constexpr float halfTurn = 3.1416f;
    const float part = x / size.x;  // 0 at the left end, 1 at the right end
    const float thinEnds = std::pow(std::sin(part * halfTurn), 0.4f), thinRight = 1 - 0.45f * part;
    const float halfThickness = size.y * 0.36f * thinEnds * thinRight;
    const float bend = 0.4f * Noise(x / 50, 0, 4);
    return std::abs(y - size.y / 2 - bend) - halfThickness;
  };
  brush.Fill(line, Thin(ink, 0.8f));
}

// Paints a short golden stroke, which gets thinner until the brush runs dry at the right end.
void PaintGoldStroke(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto stroke = [size](float x, float y) {  // negative inside the stroke
    const float part = x / size.x;
    const float roundStart = std::min(1.0f, std::sqrt(x / 6));
    const float halfThickness = size.y * (0.30f - 0.22f * part) * roundStart;
    const float hairs = 2.5f * part * Noise(x / 22, y / 1.1f, 2);
    return std::abs(y - size.y / 2 - Noise(x / 30, 0, 4)) - halfThickness + hairs;
  };
  brush.Fill(stroke, Rgb(0xe3c06a));
}

// Paints the dark bar at the top or the bottom of the screen, with a torn edge and a golden line.
void PaintBar(Brush& brush, bool isTop) {
  const Vec2 size = brush.Size();
  constexpr float edge = 9, goldLine = 17;  // their distance from the picture's inner side
  const float goldLineY = isTop ? size.y - goldLine : goldLine;
  const auto fromInnerSide = [=](float y) { return isTop ? size.y - y : y; };
  const auto torn = [=](float x, float y) {  // negative inside the bar
    constexpr float deepestTear = 6;
    const float toEdge = edge - fromInnerSide(y);
    if (toEdge < -deepestTear) return toEdge;
    const float largeTears = 3.5f * Noise(x / 46, 0, /*seed=*/4);
    return toEdge + largeTears + 1.6f * Noise(x / 9, 1, /*seed=*/5);  // and small ones
  };
  const auto ground = [](float x, float y) {  // with long, light stains
    return Mix(night, Rgb(0x443a35), 0.35f + 0.35f * Cloud(x / 160, y / 26, /*seed=*/6));
  };
  const auto line = [=](float x, float y) {
    const float wave = 0.7f * Noise(x / 60, 0, /*seed=*/4), halfThickness = 0.6f;
    return std::abs(fromInnerSide(y) - goldLine - wave) - halfThickness;
  };
  brush.Fill(Distance(torn), Soft(ground, 2));
  const Rect aroundLine{{0, goldLineY - 3}, {size.x, 6}};
  brush.FillWithin(aroundLine, line, Thin(gold, 0.75f));
}

// Paints an artist's red seal with 修真, one character above the other.
void PaintSignature(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Rough(Box(brush.Whole(2), 4), 1.1f, 6), sealRed);
  brush.Fill(Outline(Rough(Box(brush.Whole(5), 2), 0.5f, 7), 1), Thin(lightPaper, 0.8f));
  brush.Write("修", Face::Heading, size.x * 0.62f, {size.x / 2, size.y * 0.30f}, lightPaper);
  brush.Write("真", Face::Heading, size.x * 0.62f, {size.x / 2, size.y * 0.70f}, lightPaper);
}

// --- Buttons, progress bars and inputs ---

// Returns a colour with darker stains, like sealing wax.
auto Waxen(Color color, float dark, float stain) {
  return Soft([=](float x, float y) {
    return Mix(color, Darker(color, 0.35f), dark + 0.5f * Cloud(x / stain, y / stain, 7));
  });
}

// Paints a button or a tab that looks like the print of a seal.
void PaintSeal(Brush& brush, Color color, float radius) {
  const auto rim = Box(brush.Whole(8), std::max(1.0f, radius - 4));
  brush.Fill(Box({{3, 5}, brush.Size() - Vec2{6, 7}}, radius), Thin(ink, 0.35f), 4);  // the shadow
  brush.Fill(Rough(Box(brush.Whole(3), radius), 0.8f, 2), Waxen(color, 0.25f, 45));
  brush.Fill(Outline(Rough(rim, 0.5f, 3), 1.2f), Thin(lightPaper, 0.55f));
}

void PaintOutlined(Brush& brush) {
  brush.Fill(Box({{3, 5}, brush.Size() - Vec2{6, 7}}, 6), Thin(wood, 0.30f), 4);
  brush.Fill(Rough(Box(brush.Whole(3), 6), 0.5f, 2), lightPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(4), 6), 0.7f, 2), 2), Thin(ink, 0.85f));
}

// Paints the grey picture of a button that can't be used now. `name` is that of its usual picture.
void PaintGrey(Brush& brush, std::string_view name) {
  constexpr std::string_view scroll = "scroll";
  constexpr Color greyPaper = Rgb(0xd8d0c1), greyEdge = Rgb(0x9a9184);
  if (name.starts_with(scroll)) {
    PaintScroll(brush, name.substr(std::min(scroll.size() + 1, name.size())));
    const Rect silk{{12, 22}, brush.Size() - Vec2{24, 40}};
    return brush.Fill(Box(silk), Thin(Rgb(0xbdb6aa), 0.62f));
  }
  brush.Fill(Rough(Box(brush.Whole(3), 6), 0.5f, 2), greyPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(4), 6), 0.5f, 2), 1.1f), greyEdge);
}

// Paints a round button with a shadow and a thin ring.
void PaintMedallion(Brush& brush, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = std::min(center.x, center.y) - 4;
  brush.Fill(Disc(center + Vec2{0, 2}, radius), Thin(ink, 0.4f), 5);
  brush.Fill(Rough(Disc(center, radius - 1), 0.7f, 3), Waxen(color, 0.3f, 40));
  brush.Fill(Outline(Disc(center, radius - 5), 1.2f), Thin(lightPaper, 0.6f));
}

// Paints the disc of a tab that isn't open: dark red, without a ring.
void PaintDullMedallion(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = std::min(center.x, center.y) - 4;
  brush.Fill(Disc(center + Vec2{0, 2}, radius), Thin(ink, 0.4f), 5);
  brush.Fill(Rough(Disc(center, radius - 1), 0.7f, 3), Waxen(Darker(sealRed, 0.45f), 0.3f, 40));
}

// Paints the icon of a tab at the bottom of the screen. It is white, so that a tint can colour it.
void PaintTabIcon(Brush& brush, std::string_view tab) {
  if (const auto emblem = Emblem::Find("task", tab, brush.Whole()))
    brush.Fill(Rough(*emblem, 0.3f), Rgb(0xffffff));
}

// Paints a medallion for a place on the map. The words are its type and name, as in "镇青竹镇".
void PaintPlace(Brush& brush, std::string_view words, Color color) {
  const Vec2 center = brush.Size() * 0.5f, size = Vec2{1, 1} * (center.x * 1.35f);
  PaintMedallion(brush, color);
  if (const auto emblem = Emblem::FindWithin("place", words, {center - size * 0.5f, size}))
    brush.Fill(*emblem, lightPaper);
  else
    brush.Write(words, Face::Heading, center.x * 0.85f, center, lightPaper);
}

void PaintCross(Brush& brush) {
  const Vec2 c = brush.Size() * 0.5f;
  const float r = std::min(c.x, c.y) * 0.42f;
  brush.Fill(Rough(Disc(c, r * 2), 0.5f), lightPaper);
  brush.Fill(Outline(Rough(Disc(c, r * 2), 0.5f), 2), ink);
  brush.Fill(Rough(Line(c - Vec2{r, r}, c + Vec2{r, r}, 4), 0.7f), sealRed);
  brush.Fill(Rough(Line(c + Vec2{r, -r}, c + Vec2{-r, r}, 3.4f), 0.7f), sealRed);
}

void PaintPlus(Brush& brush) {
  const Vec2 c = brush.Size() * 0.5f;
  const float r = std::min(c.x, c.y) - 3;
  brush.Fill(Rough(Disc(c, r), 0.4f), sealRed);
  brush.Fill(Outline(Disc(c, r - 0.5f), 1), gold);
  brush.Fill(Line(c - Vec2{r * 0.5f, 0}, c + Vec2{r * 0.5f, 0}, 2.6f), lightPaper);
  brush.Fill(Line(c - Vec2{0, r * 0.5f}, c + Vec2{0, r * 0.5f}, 2.6f), lightPaper);
}

void PaintTablet(Brush& brush, Color color) {
  const float radius = brush.Size().y / 2 - 2;
  brush.Fill(Box(brush.Whole(2), std::min(radius, 8.0f)), color);
  brush.Fill(Outline(Box(brush.Whole(3), std::min(radius, 8.0f)), 1.1f), Thin(gold, 0.8f));
}

// Paints a gem: a rhombus with a light rim.
void PaintStone(Brush& brush) {
  const Vec2 c = brush.Size() * 0.5f;
  const auto gem = [c](float x, float y) {
    return std::abs(x - c.x) * 0.9f + std::abs(y - c.y) * 0.7f - c.y * 0.72f;
  };
  brush.Fill(gem, [c](float x, float y) {
    return Mix(Rgb(0x8fd8d2), Rgb(0x2b7f86), 0.5f + (x - c.x + y - c.y) / c.x * 0.5f);
  });
  brush.Fill(Outline(gem, 1), Rgb(0xd9f2ec));
}

void PaintCoin(Brush& brush) {
  const Vec2 c = brush.Size() * 0.5f;
  brush.Fill(Disc(c, c.x - 1.5f), Rgb(0xc99a3d));
  brush.Fill(Outline(Disc(c, c.x - 2.5f), 1.2f), Rgb(0xf0d48a));
  brush.Fill(Box({c - Vec2{3.4f, 3.4f}, {6.8f, 6.8f}}), night);
}

// Paints a thin slip of paper, through which the background can be seen.
void PaintSlip(Brush& brush) {
  const auto slip = Rough(Box(brush.Whole(2), 3), 0.6f, 4);
  brush.Fill(slip, Thin(lightPaper, 0.7f));
  brush.Fill(Outline(slip, 1), Thin(ink, 0.45f));
}

// Paints a paper tag that hangs on a vertical line of ink at its right end.
void PaintTag(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float line = 5;  // its distance from the picture's right edge
  const Rect paper{{2, 3}, {size.x - line - 5, size.y - 6}};
  brush.Fill(Rough(Box(paper, 2), 0.6f, 3), Thin(lightPaper, 0.9f));
  brush.Fill(Outline(Rough(Box(paper, 2), 0.6f, 3), 1), Thin(ink, 0.4f));
  const Vec2 knot{size.x - line, size.y / 2};
  brush.Fill(Line(knot - Vec2{8, 0}, knot, 1.4f), Thin(sealRed, 0.9f));
  brush.Fill(Disc(knot, 2.6f), sealRed);
}

// Paints a vertical stroke of ink, which is thin at both ends.
void PaintUpright(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto line = [size](float x, float y) {
    const float part = y / size.y, ends = std::min({1.0f, 12 * part, 5 * (1 - part)});
    const float bend = 0.5f * Noise(y / 46, 0, /*seed=*/6);
    return std::abs(x - size.x / 2 - bend) - size.x * 0.28f * ends;
  };
  brush.Fill(line, Thin(ink, 0.8f));
}

// Paints the frame of a progress bar.
void PaintTrack(Brush& brush) {
  const float radius = brush.Size().y / 2 - 1;
  brush.Fill(Box(brush.Whole(0.5f), radius), Thin(ink, 0.55f));
  brush.Fill(Outline(Box(brush.Whole(1), radius), 1), Thin(gold, 0.7f));
}

// Paints the part of a progress bar that is full.
void PaintProgress(Brush& brush, Color color) {
  const float height = brush.Size().y;
  brush.Fill(Box(brush.Whole(2), height / 2 - 1), [=](float, float y) {
    return Mix(Mix(color, lightPaper, 0.35f), Darker(color, 0.15f), y / height);
  });
}

// Paints a slim bar in one colour: the dark ground of a fighter's bar, or its full part.
void PaintSlimBar(Brush& brush, Color color) {
  const float height = brush.Size().y;
  brush.Fill(Box(brush.Whole(0.3f), std::min(2.5f, height / 2)), [=](float, float y) {
    return Mix(Mix(color, lightPaper, 0.12f), Darker(color, 0.15f), y / height);
  });
}

// Paints a brass padlock, the mark of something that is locked.
void PaintLock(Brush& brush) {
  const Vec2 size = brush.Size(), c = size * 0.5f;
  const float u = std::min(size.x, size.y) / 28;
  brush.Fill(Disc(c + Vec2{0, u}, 13 * u), Thin(ink, 0.4f), 3);
  brush.Fill(Disc(c, 12.5f * u), night);
  brush.Fill(Outline(Disc(c, 12.5f * u), u), Thin(gold, 0.8f));
  brush.Fill(Outline(Box({c + Vec2{-4.5f, -8} * u, Vec2{9, 11} * u}, 4.4f * u), 2 * u), gold);
  brush.Fill(Box({c + Vec2{-7, -2} * u, Vec2{14, 9} * u}, 2 * u), Rgb(0xd8b056));
  brush.Fill(Disc(c + Vec2{0, 2.5f} * u, 1.8f * u), night);
}

// Paints mist, which covers what the player can't use, for example because it is sold out.
void PaintVeil(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([size](float x, float y) {
               const float drift = 0.16f * Cloud(x / 34, y / 13, 21);
               return Thin(Mix(lightPaper, Rgb(0xaab2a8), 0.35f * y / size.y),
                           std::clamp(0.80f + drift, 0.0f, 1.0f));
             }));
}

void PaintKnob(Brush& brush) {
  const Vec2 c = brush.Size() * 0.5f;
  brush.Fill(Disc(c + Vec2{0, 1.5f}, c.x - 4), Thin(ink, 0.4f), 3);
  brush.Fill(Rough(Disc(c, c.x - 4), 0.4f), lightPaper);
  brush.Fill(Outline(Rough(Disc(c, c.x - 5), 0.4f), 1.6f), ink);
  brush.Fill(Disc(c, c.x * 0.3f), sealRed);
}

void PaintBox(Brush& brush) {
  brush.Fill(Box(brush.Whole(3), 4), lightPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(4), 4), 0.6f), 2), ink);
}

void PaintCheck(Brush& brush) {
  const Vec2 s = brush.Size();
  brush.Fill(Rough(Box(brush.Whole(7), 3), 0.7f), sealRed);
  brush.Fill(Line({s.x * 0.32f, s.y * 0.52f}, {s.x * 0.45f, s.y * 0.66f}, 2.6f), lightPaper);
  brush.Fill(Line({s.x * 0.45f, s.y * 0.66f}, {s.x * 0.70f, s.y * 0.34f}, 2.6f), lightPaper);
}

// Paints a red frame, which marks a selected item, or the input field in which the player types.
void PaintLit(Brush& brush) {
  brush.Fill(Outline(Rough(Box(brush.Whole(2.5f), 5), 0.4f), 2.2f), Thin(sealRed, 0.85f));
}

// Paints a white dot. Widgets show it in any colour by setting a tint.
void PaintPearl(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  brush.Fill(Disc(center, std::min(center.x, center.y) - 2), Rgb(0xffffff));
}

void PaintField(Brush& brush) {
  brush.Fill(Box(brush.Whole(2), 6), lightPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(3), 6), 0.4f), 1.4f), Thin(ink, 0.7f));
}

void PaintBubble(Brush& brush, Color color) {
  brush.Fill(Box({{3, 4}, brush.Size() - Vec2{6, 6}}, 12), Thin(wood, 0.25f), 4);
  brush.Fill(Box(brush.Whole(3), 12), color);
  brush.Fill(Outline(Box(brush.Whole(3.5f), 12), 1), Thin(wood, 0.45f));
}

// --- Red dots, items and frames ---

// Paints the red dot that marks a button. Its light rim makes it visible on red buttons, too.
void PaintDot(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = middle.x - 0.5f;
  brush.Fill(Disc(middle, radius), lightPaper);
  brush.Fill(Disc(middle, radius - 1.5f), sealRed);
}

// Paints a red frame for the button that a hint points at. It has a light rim for the same reason.
void PaintHintFrame(Brush& brush) {
  const auto frame = Box(brush.Whole(5), 22);
  brush.Fill(Outline(frame, 8), lightPaper, 2);
  brush.Fill(Outline(frame, 4), sealRed, 1);
}

// Paints an empty place for an item. It is sunken: dark above and on the left, light below.
void PaintSlot(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto hollow = Box(brush.Whole(3), 6);
  brush.Fill(Box({{3, 4.5f}, size - Vec2{6, 6}}, 6), lightPaper);  // the light lower edge
  const auto ground = [size](float x, float y) {
    const float depth = std::exp(-std::min(x, y) / (0.11f * size.x));
    return Mix(Mix(shade, lightPaper, 0.15f), wood, 0.10f + 0.50f * depth);
  };
  brush.Fill(hollow, Soft(ground, 2));
  brush.Fill(Outline(Rough(hollow, 0.3f), 1.1f), Thin(wood, 0.55f));
}

// Paints an empty place with the faint outline of what belongs there, or a plus for a skill.
void PaintSlotFor(Brush& brush, std::string_view thing) {
  PaintSlot(brush);
  const Vec2 size = brush.Size(), center = size * 0.5f;
  if (thing == "+") {
    const float reach = size.x * 0.19f;
    const auto stroke = [&](Vec2 way) {
      brush.Fill(Rough(Line(center - way, center + way, size.x * 0.075f), 1.3f), Thin(ink, 0.55f));
    };
    stroke({reach, -reach * 0.08f});
    stroke({reach * 0.05f, reach});
  } else if (const auto emblem = Emblem::Find("item", thing, brush.Whole(size.x * 0.14f))) {
    brush.Fill(*emblem, Thin(wood, 0.28f));
  }
}

void PaintLarge(Brush& brush, std::string_view character, Color color) {
  const Vec2 size = brush.Size();
  brush.WriteLarge(character, std::min(size.x, size.y) * 0.9f, size * 0.5f, color);
}

// Paints the frame of a portrait. Players in a high realm get ornaments at its corners.
void PaintFrame(Brush& brush, Color color, bool hasCorners) {
  brush.Fill(Outline(Box(brush.Whole(2.5f), 6), 4), Darker(color, 0.3f), 1);
  brush.Fill(Outline(Box(brush.Whole(2.5f), 6), 1.4f), Mix(color, lightPaper, 0.5f));
  if (!hasCorners) return;
  for (const Vec2 corner : Corners(brush, 6)) {
    brush.Fill(Disc(corner, 5), Darker(color, 0.3f));
    brush.Fill(Disc(corner, 3), Mix(color, lightPaper, 0.45f));
  }
}

float Number(std::string_view word) {
  return static_cast<float>(std::atoi(std::string(word).c_str()));
}

constexpr std::pair<std::string_view, void (*)(Brush&)> pictures[] = {
    {"hills", PaintHills},
    {"moon-step", PaintMoonStep},
    {"festival", PaintFestival},
    {"view", PaintView},
    {"valley", PaintValley},
    {"cavern", PaintCavern},
    {"heaven", PaintHeaven},
    {"storm", PaintStorm},
    {"stars", PaintStars},
    {"glow", PaintGlow},
    {"white", [](Brush& brush) { brush.Fill(Everywhere(), Rgb(0xf4efff)); }},
    {"shield", PaintShield},
    {"flames", PaintFlames},
    {"heart-demon", PaintHeartDemon},
    {"wheel", PaintWheel},
    {"soil", PaintSoil},
    {"wilds", PaintWilds},
    {"folding-screen", PaintFoldingScreen},
    {"starry", PaintStarryNight},
    {"star", PaintStar},
    {"baby", PaintBaby},
    {"lake", PaintLake},
    {"lake glitter", PaintSunGlitter},
    {"lake rocks left", [](Brush& brush) { PaintRocks(brush, true); }},
    {"lake rocks right", [](Brush& brush) { PaintRocks(brush, false); }},
    {"lake shore", PaintShore},
    {"lake mist", PaintMist},
    {"lake boat", PaintBoat},
    {"lake ripple", PaintRipple},
    {"lotus-lantern", PaintRiverLantern},
    {"night-river", PaintNightRiver},
    {"race-track", PaintRaceTrack},
    {"shade", PaintShade},
    {"snowfield", PaintSnowfield},
    {"red-envelope", PaintRedEnvelope},
    {"wishing-tree", PaintWishingTree},
    {"peach", PaintPeach},
    {"moon-palace", PaintMoonPalace},
    {"copy-square", PaintCopySquare},
    {"library", PaintLibrary},
    {"sealed-gate", PaintSealedGate},
    {"beacons", PaintBeacons},
    {"market-street", PaintMarketStreet},
    {"trigrams", PaintTrigrams},
    {"meditation", PaintMeditation},
    {"four-beasts", PaintFourBeasts},
    {"camp", PaintCamp},
    {"spirit-root", PaintSpiritRoot},
    {"stage", PaintStage},
    {"pharmacy", PaintPharmacy},
    {"lovers-chain", PaintLoversChain},
    {"curios", PaintCurios},
    {"mine", PaintMine},
    {"workshop", PaintWorkshop},
    {"cauldron", PaintFurnace},
    {"book", PaintThreadBound},
    {"stillness", PaintStillness},
    {"page", PaintPage},
    {"card", PaintCard},
    {"window", PaintWindow},
    {"scroll", [](Brush& brush) { PaintScroll(brush, ""); }},
    {"mask", [](Brush& brush) { brush.Fill(Everywhere(), Rgb(0x191412)); }},
    {"ink", [](Brush& brush) { PaintStroke(brush, night, Rgb(0x4c433d)); }},
    {"red-ink", [](Brush& brush) { PaintStroke(brush, Rgb(0x8e1f1b), Rgb(0xc94a3c)); }},
    {"rule", PaintRule},
    {"gold-stroke", PaintGoldStroke},
    {"signature", PaintSignature},
    {"top-bar", [](Brush& brush) { PaintBar(brush, true); }},
    {"bottom-bar", [](Brush& brush) { PaintBar(brush, false); }},
    {"button", PaintOutlined},
    {"tab", [](Brush& brush) { PaintSeal(brush, Rgb(0x54483f), 8); }},
    {"red-button", [](Brush& brush) { PaintSeal(brush, sealRed, 8); }},
    {"jade-button", [](Brush& brush) { PaintSeal(brush, jade, 8); }},
    {"medallion", [](Brush& brush) { PaintMedallion(brush, night); }},
    {"red-medallion", [](Brush& brush) { PaintMedallion(brush, sealRed); }},
    {"dull-medallion", PaintDullMedallion},
    {"close", PaintCross},
    {"plus", PaintPlus},
    {"tablet", [](Brush& brush) { PaintTablet(brush, Rgb(0x5a2a24)); }},
    {"slip", PaintSlip},
    {"tag", PaintTag},
    {"red-tag", [](Brush& brush) { brush.Fill(Rough(Box(brush.Whole(1), 3), 0.5f), sealRed); }},
    {"upright", PaintUpright},
    {"purse", [](Brush& brush) { PaintTablet(brush, Rgb(0x1b1715)); }},
    {"stone", PaintStone},
    {"coin", PaintCoin},
    {"track", PaintTrack},
    {"track-jade", [](Brush& brush) { PaintProgress(brush, jade); }},
    {"track-gold", [](Brush& brush) { PaintProgress(brush, gold); }},
    {"road", PaintRoad},
    {"map-edge", PaintMapEdge},
    {"track-red", [](Brush& brush) { PaintProgress(brush, sealRed); }},
    {"track-blue", [](Brush& brush) { PaintProgress(brush, pigments[2]); }},
    {"dark-track", [](Brush& brush) { PaintSlimBar(brush, Rgb(0x2a2422)); }},
    {"fill-jade", [](Brush& brush) { PaintSlimBar(brush, Rgb(0x3a7257)); }},
    {"fill-red", [](Brush& brush) { PaintSlimBar(brush, Rgb(0x9c2b25)); }},
    {"fill-blue", [](Brush& brush) { PaintSlimBar(brush, Rgb(0x5f93b5)); }},
    {"fill-gold", [](Brush& brush) { PaintSlimBar(brush, Rgb(0xc9a04a)); }},
    {"foot-shadow", PaintFootShadow},
    {"haze", PaintHaze},
    {"fallen", PaintFallen},
    {"slash", [](Brush& brush) { PaintSlash(brush, Rgb(0x1b4a4c)); }},
    {"red-slash", [](Brush& brush) { PaintSlash(brush, sealRed); }},
    {"jade-slash", [](Brush& brush) { PaintSlash(brush, jade); }},
    {"trail", [](Brush& brush) { PaintTrail(brush, ink); }},
    {"red-trail", [](Brush& brush) { PaintTrail(brush, Darker(sealRed, 0.2f)); }},
    {"jade-trail", [](Brush& brush) { PaintTrail(brush, jade); }},
    {"burst", [](Brush& brush) { PaintBurst(brush, ink); }},
    {"red-burst", [](Brush& brush) { PaintBurst(brush, sealRed); }},
    {"jade-burst", [](Brush& brush) { PaintBurst(brush, jade); }},
    {"ring",
     [](Brush& brush) {
       brush.Fill(Outline(Disc(brush.Size() * 0.5f, brush.Size().x / 2 - 4), 3), sealRed, 2);
     }},
    {"hint-frame", PaintHintFrame},
    {"kuang_fan", [](Brush& brush) { PaintFrame(brush, wood, false); }},
    {"kuang_default", [](Brush& brush) { PaintFrame(brush, wood, false); }},
    {"kuang_sanxian", [](Brush& brush) { PaintFrame(brush, jade, true); }},
    {"kuang_xian", [](Brush& brush) { PaintFrame(brush, gold, true); }},
    {"spotlight", PaintSpotlight},
    {"finger", PaintFinger},
    {"flash", [](Brush& brush) { brush.Fill(Box(brush.Whole(3), 9), lightPaper, 3); }},
    {"BlackXian", [](Brush& brush) { brush.Fill(Everywhere(), Rgb(0xa79d8c)); }},
    {"LightXian", [](Brush& brush) { brush.Fill(Everywhere(), sealRed); }},
    {"knob", PaintKnob},
    {"lock", PaintLock},
    {"veil", PaintVeil},
    {"box", PaintBox},
    {"check", PaintCheck},
    {"field", PaintField},
    {"lit", PaintLit},
    {"pearl", PaintPearl},
    {"night", [](Brush& brush) { brush.Fill(Everywhere(), night); }},
    {"bubble", [](Brush& brush) { PaintBubble(brush, lightPaper); }},
    {"own-bubble", [](Brush& brush) { PaintBubble(brush, Rgb(0xdfe9d6)); }},
    {"slot", PaintSlot},
    {"corner-seal", PaintCornerSeal},
    {"drum", PaintDrum},
    {"lots", PaintLots},
    {"dot", PaintDot},
};

// Paints one of the pictures above. Returns false if none has this name.
bool PaintNamed(Brush& brush, std::string_view name) {
  const auto found = std::ranges::find(pictures, name, [](auto& each) { return each.first; });
  if (found == std::end(pictures)) return false;
  found->second(brush);
  return true;
}

// Paints the landscape with this name. Its upper part fades into the page.
void PaintMisty(Brush& brush, std::string_view name) {
  if (PaintNamed(brush, name)) brush.FadeTop(brush.Size().y * 0.4f);
}

// Paints a place, such as a dungeon, so that its edges run out into the paper.
void PaintScene(Brush& brush, std::string_view place) {
  if (PaintListed(brush, "places", place, brush.Whole())) brush.FadeEdges(brush.Size().x * 0.12f);
}

// Pictures in many versions. A word or number follows their name, for example "scroll 炼器".
constexpr std::pair<std::string_view, void (*)(Brush&, std::string_view word)> wordedPictures[] = {
    {"scroll", PaintScroll},
    {"arena", PaintBattlefield},
    {"cloud-arena", PaintCloudBattlefield},
    {"hall", PaintHall},
    {"heart-lock", PaintHeartLock},
    {"outing", PaintOuting},
    {"poem", PaintPoem},
    {"island", PaintIsland},
    {"spring", PaintSpring},
    {"nest", PaintNest},
    {"misty", PaintMisty},
    {"large", [](Brush& brush, auto word) { PaintLarge(brush, word, Rgb(0x1d1816)); }},
    {"verdict", [](Brush& brush, auto word) { PaintLarge(brush, word, sealRed); }},
    {"land", PaintLand},
    {"ranges", PaintRanges},
    {"cloud-land", PaintCloudLand},
    {"cloud", PaintWhiteCloud},
    {"thundercloud", PaintThundercloud},
    {"bolt", PaintBolt},
    {"foe", PaintFoe},
    {"boss", PaintBoss},
    {"boss-portrait", PaintBossPortrait},
    {"boss-mark", PaintBossMark},
    {"standing-foe", PaintStandingFoe},
    {"gift", PaintGift},
    {"skill", PaintSkill},
    {"beast", PaintBeast},
    {"stones", PaintStones},
    {"figure", PaintFigure},
    {"head", PaintHead},
    {"fighter", PaintFighter},
    {"ink-letter", PaintInkLetter},
    {"good", [](Brush& brush, auto word) { PaintMark(brush, word, jade); }},
    {"bad", [](Brush& brush, auto word) { PaintMark(brush, word, Rgb(0x7a2f6e)); }},
    {"bird", [](Brush& brush, auto word) { PaintBirdInFlight(brush, 1 - Number(word) / 1.5f); }},
    {"gather", [](Brush& brush, auto word) { PaintGather(brush, Number(word) / 29); }},
    {"task", PaintTask},
    {"deed", PaintDeed},
    {"place", [](Brush& brush, auto words) { PaintPlace(brush, words, night); }},
    {"own-place", [](Brush& brush, auto words) { PaintPlace(brush, words, sealRed); }},
    {"tab-icon", PaintTabIcon},
    {"slot", PaintSlotFor},
    {"drawing", [](Brush& brush, auto word) { PaintDrawing(brush, word, brush.Whole()); }},
    {"scene", PaintScene},
    {"grey", PaintGrey},
    {"tile", PaintTile},
    {"lantern", PaintLantern},
    {"bull", PaintBull},
    {"race-gate", PaintRaceGate},
    {"snowman", PaintSnowman},
    {"leaf", [](Brush& brush, auto word) { PaintLeaf(brush, Number(word) / 8); }},
};

}  // namespace

// Returns the text style with this name. For unknown names it is the style "body".
TextStyle Theme::TextStyleOf(std::string_view name) {
  static constexpr Color plain = Rgb(0xffffff), faint = Rgb(0x8a8a8a);
  static constexpr std::pair<std::string_view, TextStyle> styles[] = {
      {"heading", {Face::Heading, 40, plain}}, {"title", {Face::Heading, 30, plain}},
      {"button", {Face::Heading, 26, plain}},  {"body", {Face::Body, 22, plain}},
      {"small", {Face::Body, 18, plain}},      {"faint", {Face::Body, 20, faint}}};
  for (const auto& [known, style] : styles)
    if (known == name) return style;
  return TextStyleOf("body");
}

// Paints a picture by its name. What has no picture of its own gets an item's icon.
Bitmap Theme::Paint(std::string_view name, int width, int height, float pixelsPerUnit) {
  Bitmap bitmap(width, height);
  Brush brush(bitmap, pixelsPerUnit);
  if (PaintNamed(brush, name) || PaintPalaceBuilding(brush, name)) return bitmap;
  const size_t space = std::min(name.find(' '), name.size());
  for (const auto& [kind, paint] : wordedPictures) {
    if (kind != name.substr(0, space)) continue;
    paint(brush, name.substr(std::min(space + 1, name.size())));
    return bitmap;
  }
  // An item's picture is called "item3 剑" (a sword of quality 3), or only "剑".
  const bool hasQuality = name.starts_with("item") && name.size() > 6 && name[5] == ' ';
  PaintItem(brush, hasQuality ? name.substr(6) : name, hasQuality ? name.substr(4, 1) : "");
  return bitmap;
}
