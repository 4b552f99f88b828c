#include "theme/WidgetParts.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// Returns the colours of mist, which covers what the player can't use, for example because it is
// sold out.
auto Mist(Vec2 size) {
  return Interpolated([size](float x, float y) {
    const Color color = Mix(lightPaper, Rgb(0xaab2a8), 0.35f * y / size.y);
    return Thin(color, 0.80f + 0.16f * Cloud(x / 34, y / 13, /*seed=*/21));
  });
}

}  // namespace

// Paints a gem: a rhombus with a light rim. It is lit from the upper left.
void PaintStone(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f, half = Vec2{0.8f, 1.03f} * middle.y;
  const auto rhombus = [=](float x, float y) {
    const float across = std::abs(x - middle.x) / half.x, down = std::abs(y - middle.y) / half.y;
    return (across + down - 1) * 0.9f * half.x;  // nearly the distance from the edge
  };
  brush.Fill(rhombus, [=](float x, float y) {
    const float fromLight = (x + y) / (2 * middle.x) - 0.5f;  // below 0 at the upper left corner
    return Mix(Rgb(0x8fd8d2), Rgb(0x2b7f86), std::clamp(fromLight, 0.0f, 1.0f));
  });
  brush.Fill(Outline(rhombus, /*width=*/1), Rgb(0xd9f2ec));
}

void PaintCoin(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = middle.x - 1.5f;
  brush.Fill(Disc(middle, radius), Rgb(0xc99a3d));
  brush.Fill(Outline(Disc(middle, radius - 1), /*width=*/1.2f), Rgb(0xf0d48a));
  brush.Fill(Box(SquareAround(middle, 6.8f)), night);  // the hole
}

// Paints a progress bar that is empty: a dark groove.
void PaintTrack(Brush& brush) {
  const float radius = std::min(6.0f, brush.Size().y / 2 - 1);
  brush.Fill(Box(brush.Whole(0.5f), radius), Thin(Rgb(0x2a2422), 0.85f));
  brush.Fill(Outline(Box(brush.Whole(1), radius), /*width=*/1), Thin(gold, 0.5f));
}

// Paints the part of a progress bar that is full. It is so dark that white figures can be read.
void PaintProgress(Brush& brush, Color color) {
  const float height = brush.Size().y;
  const float radius = std::min(5.0f, height / 2 - 1);
  const auto streaks = [=](float x, float y) {  // like those of a brush
    const Color shaded = Darker(color, 0.1f + 0.2f * y / height);
    const float light = std::max(0.0f, 0.08f * Noise(x / 90, y / 3, /*seed=*/4));
    return Mix(shaded, lightPaper, light);
  };
  brush.Fill(Box(brush.Whole(2), radius), Interpolated(streaks, /*spacing=*/1));
}

// Paints the dark ground of a fighter's bar.
void PaintSlimTrack(Brush& brush) {
  const float height = brush.Size().y;
  brush.Fill(Box(brush.Whole(0.2f), std::min(3.0f, height / 2)), Rgb(0x241e1c));
}

// Paints the full part of a fighter's bar, within the edge of its ground. It shines in the upper
// half, and gets darker downwards in the lower one.
void PaintSlimBar(Brush& brush, Color color) {
  const float height = brush.Size().y, edge = 0.11f * height;
  const auto shining = [=](float, float y) {
    const float down = y / height;  // from 0 to 1
    const bool isUpperHalf = down < 0.5f;
    if (isUpperHalf) return Mix(color, lightPaper, 0.30f - 0.25f * down);
    return Mix(Mix(color, lightPaper, 0.04f), Darker(color, 0.4f), down - 0.5f);
  };
  brush.Fill(Box(brush.Whole(edge), std::min(2.0f, height / 2 - edge)), shining);
}

// Paints a brass padlock on a dark disc, the mark of something that is locked.
void PaintLock(Brush& brush) {
  PaintDrawing(brush, "widgets/padlock", brush.Whole());
}

void PaintVeil(Brush& brush) {
  brush.Fill(Everywhere(), Mist(brush.Size()));
}

void PaintRoundVeil(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Disc(size * 0.5f, size.x / 2), Mist(size));
}

// Paints the knob of a slider: a disc of paper with a red dot.
void PaintKnob(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = middle.x - 4;
  brush.Fill(Disc(middle + Vec2{0, 1.5f}, radius), Thin(ink, 0.4f), /*softness=*/3);  // the shadow
  brush.Fill(Rough(Disc(middle, radius), 0.4f), lightPaper);
  brush.Fill(Outline(Rough(Disc(middle, radius - 1), 0.4f), /*width=*/1.6f), ink);
  brush.Fill(Disc(middle, middle.x * 0.3f), sealRed);
}

void PaintBox(Brush& brush) {
  brush.Fill(Box(brush.Whole(3), /*radius=*/4), lightPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(4), /*radius=*/4), 0.6f), /*width=*/2), ink);
}

// Paints a light check mark on a red square.
void PaintCheck(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Rough(Box(brush.Whole(7), /*radius=*/3), 0.7f), sealRed);
  const Vec2 start = size * Vec2{0.32f, 0.52f}, corner = size * Vec2{0.45f, 0.66f};
  const Vec2 end = size * Vec2{0.70f, 0.34f};
  brush.Fill(Line(start, corner, /*width=*/2.6f), lightPaper);
  brush.Fill(Line(corner, end, /*width=*/2.6f), lightPaper);
}

// Paints a red frame, which marks a selected item, or the input field in which the player types.
void PaintLit(Brush& brush) {
  brush.Fill(Outline(Rough(Box(brush.Whole(2.5f), /*radius=*/5), 0.4f), /*width=*/2.2f),
             Thin(sealRed, 0.85f));
}

// Paints a white dot. Widgets show it in any colour by setting a tint.
void PaintPearl(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  brush.Fill(Disc(center, std::min(center.x, center.y) - 2), Rgb(0xffffff));
}

void PaintField(Brush& brush) {
  brush.Fill(Box(brush.Whole(2), /*radius=*/6), lightPaper);
  brush.Fill(Outline(Rough(Box(brush.Whole(3), /*radius=*/6), 0.4f), /*width=*/1.4f),
             Thin(ink, 0.7f));
}

void PaintBubble(Brush& brush, Color color) {
  const Rect shadow{{3, 4}, brush.Size() - Vec2{6, 6}};
  brush.Fill(Box(shadow, /*radius=*/12), Thin(wood, 0.25f), /*softness=*/4);
  brush.Fill(Box(brush.Whole(3), /*radius=*/12), color);
  brush.Fill(Outline(Box(brush.Whole(3.5f), /*radius=*/12), /*width=*/1), Thin(wood, 0.45f));
}

// Paints the red dot that marks a button. Its light rim makes it visible on red buttons, too.
void PaintDot(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = middle.x - 0.5f;
  brush.Fill(Disc(middle, radius), lightPaper);
  brush.Fill(Disc(middle, radius - 1.5f), sealRed);
}

// Paints a red frame for the button that a hint points at. It has a light rim for the same reason.
void PaintHintFrame(Brush& brush) {
  const auto frame = Box(brush.Whole(5), /*radius=*/22);
  brush.Fill(Outline(frame, /*width=*/8), lightPaper, 2);
  brush.Fill(Outline(frame, /*width=*/4), sealRed, 1);
}

// Paints a red ribbon that hangs down, with a notch at its lower end.
void PaintRibbon(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto ribbon = [size](float x, float y) {  // the distance from its edge, negative inside
    constexpr float sideMargin = 1.5f, lowerMargin = 2;  // from the picture's edge
    const float beyondSide = sideMargin - std::min(x, size.x - x);
    const float toMiddle = 1 - std::abs(2 * x / size.x - 1);  // 0 at the sides
    const float notch = 0.3f * size.x * toMiddle;
    const float lowerEnd = size.y - lowerMargin - notch;
    return std::max(beyondSide, y - lowerEnd);
  };
  brush.Fill(ribbon, Thin(ink, 0.35f), /*softness=*/4);  // the shadow
  brush.Fill(ribbon,
             [size](float, float y) { return Mix(sealRed, Darker(sealRed, 0.25f), y / size.y); });
}

// Paints the dark lower right corner of an item's icon, on which the number of items stands.
void PaintCount(Brush& brush) {
  const Vec2 size = brush.Size(), beyond{8, 8};  // only the upper left corner is round
  brush.Fill(Box({{0, 0}, size + beyond}, /*radius=*/7), Thin(Rgb(0x120d0b), 0.85f));
}

// Paints an empty place for an item: a sunken tile of the same dark stone as below the items. It is
// darkest above and on the left, and its lower edge catches the light.
void PaintSlot(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto hollow = Box(brush.Whole(4), /*radius=*/5);
  brush.Fill(Box(brush.Whole(2.5f), /*radius=*/6), Rgb(0x8a7350));
  const auto ground = [size](float x, float y) {
    const float fromDarkSides = std::min(x, y) / size.x;
    const float shadow = 0.15f + 0.85f * std::exp(-7 * fromDarkSides);
    return Mix(Rgb(0x54473b), Rgb(0x1d1613), shadow);
  };
  brush.Fill(hollow, Interpolated(ground, /*spacing=*/2));
  brush.Fill(Outline(hollow, /*width=*/1), Rgb(0x1c1512));
}

constexpr Color paleGold = Rgb(0xe8cd8a);  // of the signs on empty places

// Paints a plus with two strokes of a brush, which aren't quite straight.
static void PaintInkPlus(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float reach = 0.19f * brush.Size().x, width = 0.075f * brush.Size().x;
  for (const Vec2 arm : {Vec2{reach, -0.08f * reach}, Vec2{0.05f * reach, reach}})
    brush.Fill(Rough(Line(middle - arm, middle + arm, width), 1.3f), Thin(paleGold, 0.6f));
}

// Paints an empty place with the faint outline of what belongs there, or a plus for a skill.
void PaintSlotFor(Brush& brush, std::string_view thing) {
  PaintSlot(brush);
  if (thing == "+") return PaintInkPlus(brush);
  PaintEmblem(brush, "task", thing, brush.Whole(brush.Size().x * 0.16f), Thin(paleGold, 0.34f));
}

// Paints the frame of a portrait. Players in a high realm get ornaments at its corners.
void PaintPortraitFrame(Brush& brush, Color color, bool hasCorners) {
  const auto frame = Box(brush.Whole(2.5f), /*radius=*/6);
  brush.Fill(Outline(frame, /*width=*/4), Darker(color, 0.3f), /*softness=*/1);
  brush.Fill(Outline(frame, /*width=*/1.4f), Mix(color, lightPaper, 0.5f));
  if (!hasCorners) return;
  for (const Vec2 corner : brush.Corners(6)) {
    brush.Fill(Disc(corner, 5), Darker(color, 0.3f));
    brush.Fill(Disc(corner, 3), Mix(color, lightPaper, 0.45f));
  }
}
