#include "theme/Buttons.h"

#include "theme/Banners.h"
#include "theme/Brush.h"
#include "theme/Emblem.h"
#include "theme/Palette.h"
#include "theme/Papers.h"
#include "theme/Strokes.h"

using namespace Palette;

namespace {

// Returns a colour with darker stains, like sealing wax.
auto Waxen(Color color, float dark, float stain) {
  return Interpolated([=](float x, float y) {
    return Mix(color, Darker(color, 0.35f), dark + 0.5f * Cloud(x / stain, y / stain, 7));
  });
}

// Paints a round button with a shadow and a thin ring.
void PaintMedallion(Brush& brush, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = std::min(center.x, center.y) - 4;
  brush.Fill(Disc(center + Vec2{0, 2}, radius), Thin(ink, 0.4f), 5);
  brush.Fill(Rough(Disc(center, radius - 1), 0.7f, 3), Waxen(color, 0.3f, 40));
  brush.Fill(Outline(Disc(center, radius - 5), 1.2f), Thin(lightPaper, 0.6f));
}

// Paints a box with round corners and a thin golden rim.
void PaintGoldRimmed(Brush& brush, Color color) {
  const float radius = std::min(8.0f, brush.Size().y / 2 - 2);
  brush.Fill(Box(brush.Whole(2), radius), color);
  brush.Fill(Outline(Box(brush.Whole(3), radius), 1.1f), Thin(gold, 0.8f));
}

}  // namespace

void PaintRedButton(Brush& brush) {
  const auto face = Box(brush.Whole(3), 8), innerLine = Box(brush.Whole(8), 4);
  brush.Fill(Box({{3, 5}, brush.Size() - Vec2{6, 7}}, 8), Thin(ink, 0.35f), 4);  // the shadow
  brush.Fill(Rough(face, 0.8f, 2), Waxen(sealRed, 0.25f, 45));
  brush.Fill(Outline(Rough(innerLine, 0.5f, 3), 1.2f), Thin(lightPaper, 0.55f));
}

void PaintPaperButton(Brush& brush) {
  brush.Fill(Box({{3, 5}, brush.Size() - Vec2{6, 7}}, 6), Thin(wood, 0.30f), 4);  // the shadow
  brush.Fill(Rough(Box(brush.Whole(3), 6), 0.5f, 2), lightPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(4), 6), 0.7f, 2), 2), Thin(ink, 0.85f));
}

void PaintTab(Brush& brush) {
  PaintWordStroke(brush, night, Rgb(0x5a4d44));
}

void PaintOpenTab(Brush& brush) {
  PaintWordStroke(brush, Darker(sealRed, 0.2f), Mix(sealRed, lightPaper, 0.1f));
}

// Paints a scroll behind mist, a banner in the dusk, or a button of dull paper without a shadow.
void PaintDisabled(Brush& brush, std::string_view name) {
  constexpr std::string_view scroll = "scroll", banner = "banner ";
  if (name.starts_with(banner)) return PaintDimBanner(brush, name.substr(banner.size()));
  if (name.starts_with(scroll)) {
    PaintScroll(brush, name.substr(std::min(scroll.size() + 1, name.size())));
    const Rect silk{{12, 22}, brush.Size() - Vec2{24, 40}};
    return brush.Fill(Box(silk), Thin(Rgb(0xbdb6aa), 0.62f));
  }
  brush.Fill(Rough(Box(brush.Whole(3), 6), 0.5f, 2), Mix(paper, shade, 0.25f));
  brush.Fill(Outline(Rough(Box(brush.Whole(4), 6), 0.7f, 2), 1.6f), Thin(ink, 0.4f));
}

void PaintTablet(Brush& brush) {
  PaintGoldRimmed(brush, Rgb(0x5a2a24));
}

void PaintPurse(Brush& brush) {
  PaintGoldRimmed(brush, Rgb(0x1b1715));
}

void PaintStrip(Brush& brush) {
  PaintWordStroke(brush, shade, Mix(shade, lightPaper, 0.5f));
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

void PaintBlackMedallion(Brush& brush) {
  PaintMedallion(brush, night);
}

void PaintRedMedallion(Brush& brush) {
  PaintMedallion(brush, sealRed);
}

void PaintGoldRing(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = std::min(center.x, center.y) - 4;
  brush.Fill(Outline(Disc(center, radius), 4), Thin(gold, 0.5f), 4);  // a faint shine
  brush.Fill(Outline(Rough(Disc(center, radius), 0.4f, 3), 3), Rgb(0xe3c06a));
}

void PaintPlace(Brush& brush, std::string_view words, Color color) {
  const Vec2 center = brush.Size() * 0.5f, size = Vec2{1, 1} * (center.x * 1.35f);
  PaintMedallion(brush, color);
  if (!PaintEmblemWithin(brush, "place", words, {center - size * 0.5f, size}, lightPaper))
    brush.Write(words, Face::Heading, center.x * 0.85f, center, lightPaper);
}

// Paints a red cross on a disc of paper.
void PaintClose(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float reach = std::min(middle.x, middle.y) * 0.42f;  // of the cross, to each side
  const auto disc = Rough(Disc(middle, reach * 2), 0.5f);
  brush.Fill(disc, lightPaper);
  brush.Fill(Outline(disc, 2), ink);
  const Vec2 falling{reach, reach}, rising{reach, -reach};
  brush.Fill(Rough(Line(middle - falling, middle + falling, 4), 0.7f), sealRed);
  brush.Fill(Rough(Line(middle - rising, middle + rising, 3.4f), 0.7f), sealRed);
}

// Paints a plus on a red disc with a golden rim.
void PaintPlus(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 3;
  brush.Fill(Rough(Disc(middle, radius), 0.4f), sealRed);
  brush.Fill(Outline(Disc(middle, radius - 0.5f), 1), gold);
  for (const Vec2 arm : {Vec2{radius * 0.5f, 0}, Vec2{0, radius * 0.5f}})
    brush.Fill(Line(middle - arm, middle + arm, 2.6f), lightPaper);
}

// Paints the icon of a tab at the bottom of the screen. It is white, so that a tint can colour it.
void PaintTabIcon(Brush& brush, std::string_view tab) {
  PaintEmblem(brush, "task", tab, brush.Whole(), Rgb(0xffffff));
}
