#include "theme/Buttons.h"

#include "theme/Banners.h"
#include "theme/Brush.h"
#include "theme/Emblem.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Papers.h"
#include "theme/Roundels.h"
#include "theme/Strokes.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// Paints a round button of lacquer in a golden ring.
void PaintMedallion(Brush& brush, Color color) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 3;  // leaves room for the ring's shadow
  // PaintGoldenRing() returns how much room there is within the ring.
  const float radiusInRing = PaintGoldenRing(brush, SquareAround(middle, /*side=*/2 * radius));
  // The lacquer is brightest above its middle, as if lit from there.
  const Vec2 brightest = middle - Vec2{0, 0.4f * radius};
  const Color light = Mix(color, lightPaper, 0.14f), dark = Darker(color, 0.4f);
  brush.Fill(Disc(middle, radiusInRing),
             Outwards(brightest, /*radius=*/1.4f * radius, light, dark));
}

// Paints a box with round corners and a thin golden rim.
void PaintGoldRimmed(Brush& brush, Color color) {
  const float radius = std::min(8.0f, brush.Size().y / 2 - 2);
  brush.Fill(Box(brush.WithinMargin(2), radius), color);
  brush.Fill(Outline(Box(brush.WithinMargin(3), radius), /*width=*/1.1f), WithOpacity(gold, 0.8f));
}

}  // namespace

// The colours of a button. It is darker towards its foot, and has a thin line inside its edge.
struct ButtonColors {
  Color top, foot, edge, line;
};

static void PaintButton(Brush& brush, const ButtonColors& colors) {
  brush.Fill(Box(brush.WithinMargin(3), /*radius=*/8), colors.edge);
  brush.Fill(Box(brush.WithinMargin(4.5f), /*radius=*/6.5f),
             Downwards(brush.WithinMargin(4.5f), colors.top, colors.foot));
  brush.Fill(Outline(Box(brush.WithinMargin(8), /*radius=*/4), /*width=*/1), colors.line);
}

static void PaintRaisedButton(Brush& brush, const ButtonColors& colors) {
  PaintShadow(brush, brush.WithinMargin(3), /*radius=*/8, WithOpacity(ink, 0.5f));
  PaintButton(brush, colors);
}

// Paints the button for the main action of a page.
void PaintRedButton(Brush& brush) {
  PaintRaisedButton(brush, {.top = Rgb(0xc8443a),
                            .foot = Rgb(0x8c221f),
                            .edge = Rgb(0x4c1512),
                            .line = WithOpacity(Rgb(0xf4c987), 0.7f)});
}

// Paints the button for all other actions: parchment with a brown edge.
void PaintPaperButton(Brush& brush) {
  PaintRaisedButton(brush, {.top = Rgb(0xefd8a8),
                            .foot = Rgb(0xc39a5f),
                            .edge = Rgb(0x38251a),
                            .line = WithOpacity(Rgb(0x4a2f18), 0.5f)});
}

void PaintTab(Brush& brush, std::string_view number) {
  PaintCalmStroke(brush, Rgb(0x4a413b), Rgb(0x75695e), NumberIn(number));
}

void PaintOpenTab(Brush& brush, std::string_view number) {
  PaintCalmStroke(brush, Darker(sealRed, 0.2f), Mix(sealRed, lightPaper, 0.1f), NumberIn(number));
}

// Returns how a colour looks at night, when the moon still shows all shapes.
static Color InMoonlight(Color color) {
  const Color night = Mix(Rgb(0x1f1c2c), Rgb(0x8a8398), /*part=*/BrightnessOf(color));
  return Mix(color, night, /*part=*/0.75f);
}

// Paints a button that looks like a hanging scroll, and can't be tapped now. The picture on the
// scroll is that for a word, such as a cauldron for 炼器 (crafting). Here, it is night in it.
static void PaintDisabledScroll(Brush& brush, std::string_view word) {
  Layer scroll(brush);
  Brush onLayer = scroll.Painter();
  PaintScroll(onLayer, word);
  const Rect paper = PlaceOfPaper(brush);  // where the picture is; all around it stays as it is
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color color = scroll.At({x, y});
    return paper.Contains({x, y}) ? InMoonlight(color) : color;
  });
}

// The dull colours of buttons that can't be tapped. Only those on dark cards have others.
constexpr ButtonColors disabledColors{.top = Rgb(0xbfb096),
                                      .foot = Rgb(0xa9987c),
                                      .edge = Rgb(0x7d6c56),
                                      .line = WithOpacity(Rgb(0x7d6c56), 0.45f)};

// Paints a disabled round button. As all disabled ones, it is flat and has no shadow.
static void PaintDisabledMedallion(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 4;
  brush.Fill(Disc(middle, radius), disabledColors.edge);
  brush.Fill(Disc(middle, radius - 1.5f),
             Downwards(brush.Whole(), disabledColors.top, disabledColors.foot));
  brush.Fill(Outline(Disc(middle, radius - 5), /*width=*/1), disabledColors.line);
}

// Paints how something looks that can't be tapped now. `name` is that of its usual picture, such as
// "red-button". In "scroll 炼器", the word 炼器 says which scroll it is. Any other name gives a
// dull button.
void PaintDisabled(Brush& brush, std::string_view name) {
  const auto [kind, word] = SplitAtSpace(name);
  if (kind == "banner") return PaintDisabledBanner(brush, word);
  if (kind == "scroll") return PaintDisabledScroll(brush, word);
  if (kind == "roundel") return PaintDisabledRoundel(brush, word);
  if (kind == "card") return PaintDisabledCard(brush);
  if (kind.ends_with("medallion")) return PaintDisabledMedallion(brush);
  if (kind == "card-button") return PaintSunkButton(brush);
  PaintButton(brush, disabledColors);
}

void PaintTablet(Brush& brush) {
  PaintGoldRimmed(brush, Rgb(0x4c3a28));
}

void PaintGoldenPurse(Brush& brush) {
  PaintGoldRimmed(brush, Rgb(0xf0c25e));
}

constexpr Color insideOfPurse = Rgb(0x1b1715);

void PaintPurse(Brush& brush) {
  PaintGoldRimmed(brush, insideOfPurse);
}

void PaintInsideOfPurse(Brush& brush) {
  brush.Fill(Everywhere(), insideOfPurse);
}

void PaintStrip(Brush& brush, std::string_view number) {
  PaintWordStroke(brush, shade, Mix(shade, lightPaper, 0.5f), NumberIn(number));
}

void PaintBlackMedallion(Brush& brush) {
  PaintMedallion(brush, night);
}

// Paints a medallion for what is less important: a thin dark disc.
void PaintQuietMedallion(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = std::min(center.x, center.y) - 4;
  brush.Fill(Disc(center, radius), WithOpacity(Rgb(0x2b2321), 0.86f));
  brush.Fill(Outline(Disc(center, radius - 4), /*width=*/1), WithOpacity(lightPaper, 0.35f));
}

void PaintRedMedallion(Brush& brush) {
  PaintMedallion(brush, sealRed);
}

void PaintGoldRing(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  const float radius = std::min(center.x, center.y) - 4;
  brush.Fill(Outline(Disc(center, radius), /*width=*/4), WithOpacity(gold, 0.5f),
             /*softness=*/4);  // a shine
  brush.Fill(Outline(Rough(Disc(center, radius), /*height=*/0.4f), /*width=*/3), Rgb(0xe3c06a));
}

// Paints the icon of a tab at the bottom of the screen. It is white, so that a tint can colour it.
void PaintTabIcon(Brush& brush, std::string_view tab) {
  PaintEmblem(brush, "task", tab, brush.Whole(), Rgb(0xffffff));
}
