#include "theme/WidgetParts.h"

#include "theme/Brush.h"
#include "theme/Emblem.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// Returns the colours of mist, which covers what the player can't use, for example because it is
// sold out.
auto Mist(Vec2 size) {
  return Interpolated([size](float x, float y) {
    const float drift = 0.16f * Cloud(x / 34, y / 13, 21);
    return Thin(Mix(lightPaper, Rgb(0xaab2a8), 0.35f * y / size.y),
                std::clamp(0.80f + drift, 0.0f, 1.0f));
  });
}

}  // namespace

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

// Paints a progress bar that is empty: a dark groove.
void PaintTrack(Brush& brush) {
  const float radius = std::min(6.0f, brush.Size().y / 2 - 1);
  brush.Fill(Box(brush.Whole(0.5f), radius), Thin(Rgb(0x2a2422), 0.85f));
  brush.Fill(Outline(Box(brush.Whole(1), radius), 1), Thin(gold, 0.5f));
}

// Paints the part of a progress bar that is full. It is so dark that white figures can be read.
void PaintProgress(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const float radius = std::min(5.0f, size.y / 2 - 1);
  const auto streaks = [=](float x, float y) {  // like those of a brush
    return Mix(Darker(color, 0.1f + 0.2f * y / size.y), lightPaper,
               0.08f * Noise(x / 90, y / 3, 4));
  };
  brush.Fill(Box(brush.Whole(2), radius), Interpolated(streaks, /*spacing=*/1));
}

// Paints the dark ground of a fighter's bar.
void PaintSlimTrack(Brush& brush) {
  const float height = brush.Size().y;
  brush.Fill(Box(brush.Whole(0.2f), std::min(3.0f, height / 2)), Rgb(0x241e1c));
}

// Paints the full part of such a bar, within the edge of its ground. It shines in the upper half.
void PaintSlimBar(Brush& brush, Color color) {
  const float height = brush.Size().y, edge = 0.11f * height;
  brush.Fill(Box(brush.Whole(edge), std::min(2.0f, height / 2 - edge)), [=](float, float y) {
    const float down = y / height;
    const float light = down < 0.45f ? 0.30f - 0.25f * down : 0.04f;
    return Mix(Mix(color, lightPaper, light), Darker(color, 0.4f), std::max(0.0f, down - 0.5f));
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

void PaintVeil(Brush& brush) {
  brush.Fill(Everywhere(), Mist(brush.Size()));
}

void PaintRoundVeil(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Disc(size * 0.5f, size.x / 2), Mist(size));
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

// Paints a red ribbon that hangs down, with a notch at its lower end.
void PaintRibbon(Brush& brush) {
  const Vec2 size = brush.Size();
  const auto ribbon = [size](float x, float y) {  // negative inside the ribbon
    const float notch = size.x * 0.3f * (1 - std::abs(2 * x / size.x - 1));
    return std::max(1.5f - std::min(x, size.x - x), y - size.y + 2 + notch);
  };
  brush.Fill(ribbon, Thin(ink, 0.35f), 4);  // the shadow
  brush.Fill(ribbon, Interpolated([size](float, float y) {
               return Mix(sealRed, Darker(sealRed, 0.25f), y / size.y);
             }));
}

// Paints the dark lower right corner of an item's icon, on which the number of items stands.
void PaintCount(Brush& brush) {
  const Vec2 size = brush.Size(), beyond{8, 8};  // only the upper left corner is round
  brush.Fill(Box({{0, 0}, size + beyond}, 7), Thin(Rgb(0x120d0b), 0.85f));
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
  brush.Fill(hollow, Interpolated(ground, 2));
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
  } else {
    PaintEmblem(brush, "task", thing, brush.Whole(size.x * 0.14f), Thin(wood, 0.28f));
  }
}

// Paints the frame of a portrait. Players in a high realm get ornaments at its corners.
void PaintPortraitFrame(Brush& brush, Color color, bool hasCorners) {
  brush.Fill(Outline(Box(brush.Whole(2.5f), 6), 4), Darker(color, 0.3f), 1);
  brush.Fill(Outline(Box(brush.Whole(2.5f), 6), 1.4f), Mix(color, lightPaper, 0.5f));
  if (!hasCorners) return;
  for (const Vec2 corner : brush.Corners(6)) {
    brush.Fill(Disc(corner, 5), Darker(color, 0.3f));
    brush.Fill(Disc(corner, 3), Mix(color, lightPaper, 0.45f));
  }
}
