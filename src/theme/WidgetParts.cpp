#include "theme/WidgetParts.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Looks.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

namespace {

// Returns the colours of mist, which covers what the player can't use, for example because it is
// sold out.
auto Mist(Vec2 size) {
  return CoarselySampled([size](float x, float y) {
    const Color color = Mix(lightPaper, Rgb(0xaab2a8), 0.35f * y / size.y);
    return WithOpacity(color, 0.80f + 0.16f * Cloud(x / 34, y / 13, /*seed=*/21));
  });
}

}  // namespace

// Divides a progress bar into equal parts with fine notches. Each has a bright edge on its right.
// A small bar has no room for them.
static void PaintNotches(Brush& brush) {
  const Vec2 size = brush.Size();
  const bool hasRoom = size.x > 60 && size.y > 12;
  if (!hasRoom) return;
  const int parts = size.x < 200 ? 5 : 10;
  const float foot = size.y - 3;
  constexpr Color dark = Rgb(0x0a0705), bright = Rgb(0xc9a56a);
  for (int i = 1; i < parts; ++i) {
    const float x = size.x * i / parts, right = x + 1;
    brush.DrawLine({x, 0.3f * size.y}, {x, foot}, /*width=*/1, WithOpacity(dark, 0.32f));
    brush.DrawLine({right, 0.4f * size.y}, {right, foot}, /*width=*/0.8f,
                   WithOpacity(bright, 0.16f));
  }
}

// Paints the golden rim of a progress bar.
static void PaintRimOfTrack(Brush& brush, float radius) {
  brush.Fill(Outline(Box(brush.WithinMargin(1), radius), /*width=*/1.3f),
             Downwards(brush.Whole(), Rgb(0x8a6c34), Rgb(0xd8b468), /*stains=*/0));
}

// Paints an empty progress bar: a groove of dark bronze in a golden rim. The rim throws a shadow
// into the groove, from above and from both ends.
void PaintTrack(Brush& brush) {
  const Vec2 size = brush.Size();
  const float radius = std::min(6.0f, size.y / 2 - 1);
  const auto groove = Box(brush.WithinMargin(0.5f), radius);
  brush.Fill(groove, Downwards(brush.Whole(), Rgb(0x2a2019), Rgb(0x66533c), /*stains=*/0.12f));
  const float shadowHeight = 0.55f * size.y;
  brush.Fill(groove, [=](float x, float y) {
    const float toEnd = std::min(x, size.x - x);  // to the nearer end of the bar
    const float fromAbove = 1 - SmoothStep(y / shadowHeight);
    const float fromEnd = 0.8f * (1 - SmoothStep(toEnd / 6));
    const float shadow = std::max(fromAbove, fromEnd);
    return WithOpacity(Rgb(0x0a0705), 0.8f * shadow);
  });
  PaintNotches(brush);
  PaintRimOfTrack(brush, radius);
}

// Paints an empty progress bar that is flat and nearly black. Beside it, the full part shines, so
// it suits small bars where one has to see at once how full they are.
void PaintDarkTrack(Brush& brush) {
  const float radius = std::min(6.0f, brush.Size().y / 2 - 1);
  const auto groove = Box(brush.WithinMargin(1), radius);
  brush.Fill(groove, Rgb(0x0d0a09));
  brush.Fill(Outline(groove, /*width=*/1), Rgb(0x7a6136));
}

// Paints the filled part of a progress bar, with a bright line along its upper edge. Below this
// line, it is so dark that white digits can be read on it.
void PaintProgress(Brush& brush, Color color) {
  const Rect bar = brush.WithinMargin(2);
  constexpr float radius = 5;  // of its round corners
  brush.Fill(Box(bar, radius), Downwards(bar, Mix(color, lightPaper, 0.12f), Darker(color, 0.25f)));
  const float lineY = bar.min.y + 1;
  const Vec2 start{bar.min.x + radius, lineY}, end{bar.Max().x - radius, lineY};
  brush.Fill(Line(start, end, /*width=*/1.2f), Mix(color, lightPaper, 0.6f));
}

// Paints the full part of a small progress bar: shining enamel with a pattern of waves.
void PaintEnamel(Brush& brush, Color color) {
  const Rect bar = brush.WithinMargin(2);
  const auto enamel = Box(bar, /*radius=*/4);
  // The waves keep their size when the bar gets fuller, which only shows more of the drawing.
  constexpr Vec2 sizeInFile{82, 23};  // as long as the whole bar
  const Rect waves{{0, 0}, sizeInFile * (brush.Size().y / sizeInFile.y)};
  const Options colorsOfWaves{{"wave", HexOf(Darker(color, 0.2f))},
                              {"edge", HexOf(Mix(color, lightPaper, 0.55f))},
                              {"inner-line", HexOf(Mix(color, lightPaper, 0.2f))}};
  brush.Fill(enamel, color);
  PaintWithin(brush, enamel, [&](Brush& within) {
    PaintDrawing(within, "widgets/enamel-waves", waves, colorsOfWaves);
  });
  const float lineY = bar.min.y + 1.5f;
  brush.Fill(Line({bar.min.x + 3, lineY}, {bar.Max().x - 3, lineY}, /*width=*/1.4f),
             Mix(color, lightPaper, 0.75f));
}

// Paints the bright edge at the end of the full part. It is golden, so that white digits before it
// can be read.
void PaintProgressEdge(Brush& brush) {
  const Vec2 size = brush.Size();
  const float middle = size.x / 2, margin = 3;
  brush.FillDisc(size * 0.5f, middle, WithOpacity(Rgb(0xffd98a), 0.35f), /*softness=*/middle);
  brush.Fill(Line({middle, margin}, {middle, size.y - margin}, /*width=*/1.5f), Rgb(0xf0c468));
}

// Paints a translucent band, which fades towards its right end. Thin lines run along its upper and
// its lower edge. `ground` and `line` are the colours of the band and of the lines.
void PaintBand(Brush& brush, Color ground, Color line) {
  const Vec2 size = brush.Size();
  const auto opacityAt = [=](float x) {
    constexpr float fadingPart = 0.3f;     // of the band's length
    const float toRight = 1 - x / size.x;  // 1 at the left end, 0 at the right one
    return 0.8f * std::clamp(toRight / fadingPart, 0.0f, 1.0f);
  };
  brush.Fill(Everywhere(), [=](float x, float) { return WithOpacity(ground, opacityAt(x)); });
  for (const float y : {1.5f, size.y - 1.5f})
    brush.Fill(Line({0, y}, {size.x, y}, /*width=*/1),
               [=](float x, float) { return WithOpacity(line, opacityAt(x)); });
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
  brush.Fill(Disc(size * 0.5f, size.x / 2), WithOpacity(Rgb(0x16110e), 0.62f));
}

// Paints the box of a toggle that is off: a dark hollow in a golden rim.
void PaintBox(Brush& brush) {
  brush.Fill(Box(brush.WithinMargin(3), /*radius=*/6), Rgb(0x2a1c14));
  brush.Fill(Box(brush.WithinMargin(4), /*radius=*/5),
             Downwards(brush.Whole(), Rgb(0xe8c98a), Rgb(0x9a7230), /*stains=*/0));
  brush.Fill(Box(brush.WithinMargin(6), /*radius=*/3),
             Downwards(brush.Whole(), Rgb(0x1f1612), Rgb(0x4a3a2e)));
}

// Paints a red frame, which marks a selected item, or the input field in which the player types.
void PaintLit(Brush& brush) {
  DrawFrame(brush, /*inset=*/2.5f, /*width=*/2.2f, WithOpacity(sealRed, 0.85f), /*radius=*/5);
}

// Paints a white dot. Widgets show it in any colour by setting a tint.
void PaintPearl(Brush& brush) {
  const Vec2 center = brush.Size() * 0.5f;
  brush.Fill(Disc(center, std::min(center.x, center.y) - 2), Rgb(0xffffff));
}

void PaintField(Brush& brush) {
  brush.Fill(Box(brush.WithinMargin(2), /*radius=*/6), lightPaper);
  DrawFrame(brush, /*inset=*/3, /*width=*/1.4f, WithOpacity(ink, 0.7f), /*radius=*/6);
}

void PaintBubble(Brush& brush, Color color) {
  PaintShadow(brush, brush.WithinMargin(3), /*radius=*/12, WithOpacity(wood, 0.25f));
  brush.Fill(Box(brush.WithinMargin(3), /*radius=*/12), color);
  brush.Fill(Outline(Box(brush.WithinMargin(3.5f), /*radius=*/12), /*width=*/1),
             WithOpacity(wood, 0.45f));
}

// Paints the red dot that marks a button: a bead of coral in a bright rim, which throws a small
// shadow. The rim makes it visible on red buttons, too.
void PaintDot(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = middle.x - 1.5f, radiusInRim = radius - 1.4f;
  const Vec2 lit = middle - Vec2{0.3f, 0.4f} * radius;  // where the light falls on the bead
  brush.Fill(Disc(middle + Vec2{0, 1}, radius), WithOpacity(ink, 0.6f), /*softness=*/2.5f);
  brush.Fill(Disc(middle, radius),
             Downwards(brush.Whole(), Rgb(0xfff6dc), Rgb(0xd9b878), /*stains=*/0));
  brush.Fill(Disc(middle, radiusInRim),
             Outwards(lit, 1.5f * radiusInRim, Rgb(0xee5a48), Rgb(0x8e1a18), /*stains=*/0));
  brush.Fill(Disc(lit, 0.2f * radius), WithOpacity(Rgb(0xffe6dc), 0.85f), /*softness=*/1.2f);
}

// Paints a red frame for the button that a hint points at. It has a light rim for the same reason.
void PaintHintFrame(Brush& brush) {
  const auto frame = Box(brush.WithinMargin(5), /*radius=*/22);
  brush.Fill(Outline(frame, /*width=*/8), lightPaper, 2);
  brush.Fill(Outline(frame, /*width=*/4), sealRed, 1);
}

// Paints the soft shadow on which the number of items stands, in the lower right corner of their
// icon. It fades towards the left and the top.
void PaintCount(Brush& brush) {
  const Vec2 size = brush.Size();
  const float fade = 0.6f * size.y;
  brush.Fill(Everywhere(), [=](float x, float y) {
    return WithOpacity(Rgb(0x120d0b), 0.72f * SmoothStep(x / fade) * SmoothStep(y / fade));
  });
}

// Paints the dark ground of a small text in the lower right corner of an item, such as its level.
void PaintCornerTag(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float radius = 5;
  // It reaches beyond the picture on the right and below, so only its upper left corner is round.
  const auto tag = Box({{1, 1}, size + Vec2{radius, radius}}, radius);
  brush.Fill(tag, WithOpacity(Rgb(0x2c221c), 0.85f));
  brush.Fill(Outline(tag, /*width=*/1), WithOpacity(Rgb(0xd8b468), 0.45f));
}

// The colours of the grey stone into which empty places are carved: where it is in shadow, where it
// is lit, and in the grooves of what is engraved there.
constexpr Color shadedStone = Rgb(0x14222a), litStone = Rgb(0x9db3b8), groove = Rgb(0x1f323c);

// Paints a niche in grey stone. The light comes from above, so its upper and left edges throw a
// shadow into it. `paintInside` paints what is carved there.
static void PaintNiche(Brush& brush, const std::function<void(Brush&)>& paintInside) {
  const Rect place = brush.WithinMargin(4);
  const auto niche = Box(place, /*radius=*/5);
  brush.Fill(niche, Downwards(place, Rgb(0x3f5661), Rgb(0x6a8590), /*stains=*/0.1f));
  PaintWithin(brush, niche, [&](Brush& within) {
    // The shadow is a soft outline of the same box, but a little lower and further to the right. So
    // only its upper and left sides lie within the niche.
    const auto movedBox = Box({place.min + Vec2{2, 5}, place.size}, /*radius=*/5);
    within.Fill(Outline(movedBox, /*width=*/8), WithOpacity(shadedStone, 0.75f), /*softness=*/8);
    paintInside(within);
  });
  brush.Fill(Outline(niche, /*width=*/3), shadedStone);
  brush.Fill(Outline(niche, /*width=*/1.4f), Rgb(0xb9a878));
}

// Paints an empty place for an item.
void PaintSlot(Brush& brush) {
  PaintNiche(brush, [](Brush&) {});
}

// Paints an empty place in a bag: a flat hollow in the paper. The light comes from above. So the
// hollow's edges throw a soft shadow into it, most of all the upper one, and its lower edge is
// bright.
void PaintHollow(Brush& brush) {
  const Vec2 size = brush.Size() - Vec2{8, 8};
  // The same box at three heights, each a little lower than the one before.
  const auto boxAt = [=](float top) { return Box({{4, top}, size}, /*radius=*/6); };
  const auto hollow = boxAt(4), brightEdge = boxAt(5.5f), litPart = boxAt(10);
  brush.Fill(brightEdge, WithOpacity(lightPaper, 0.9f));  // Only its lowest part stays visible.
  brush.Fill(hollow, [=](float x, float y) {
    const float toLitPart = litPart(x, y);  // negative within it
    // The shadow is 1 outside the lit part. Within it, the shadow fades over 10 units.
    const float shadow = SmoothStep(1 + toLitPart / 10);
    return Mix(Rgb(0xdfd1b0), Rgb(0xbda985), shadow);
  });
  brush.Fill(Outline(hollow, /*width=*/1), WithOpacity(wood, 0.4f));
}

// Paints a plus, the sign of a place that the player can fill. Its two strokes lean a little, as if
// painted by hand.
static void PaintPlus(Brush& brush) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float halfLength = 0.19f * brush.Size().x, width = 0.075f * brush.Size().x;
  const auto stroke = [=](Vec2 fromMiddleToEnd) {
    const auto straight = Line(middle - fromMiddleToEnd, middle + fromMiddleToEnd, width);
    return Rough(straight, /*height=*/1.3f);  // gives its edge small bumps
  };
  const auto across = stroke({halfLength, -0.08f * halfLength});
  const auto upright = stroke({0.05f * halfLength, halfLength});
  // Both are painted as one shape. Otherwise, the translucent colour would be stronger where they
  // cross. A shape is a function that returns how far a point is from it. The nearer stroke counts.
  const auto plus = [=](float x, float y) { return std::min(across(x, y), upright(x, y)); };
  brush.Fill(plus, Rgb(0xd9c48e));
}

// Paints a drawing in one colour, with strong lines. All that isn't a line gets the opacity of
// surfaces, from 0 to 1.
static void PaintInLines(Brush& brush, Color color, float opacityOfSurfaces,
                         const std::function<void(Brush&)>& paint) {
  constexpr float opacityOfLines = 0.85f;
  PaintRecolored(brush, paint, [=](Color drawn) {
    // What is dark in the drawing is a line.
    const float lineness = SmoothStep((0.5f - BrightnessOf(drawn)) / 0.3f);
    const float opacity = Between(opacityOfSurfaces, opacityOfLines, lineness);
    return WithOpacity(color, opacity * drawn.a / 255.0f);
  });
}

// Paints a drawing as if it were engraved: its lines are dark grooves with a bright lower edge, and
// its surfaces only a little darker than the stone. To do so, `paint` paints it twice: first in a
// light colour and a little lower, then in a dark one at its `place`.
static void PaintEngraved(Brush& brush, Rect place,
                          const std::function<void(Brush&, Rect place)>& paint) {
  const Rect lower{place.min + Vec2{0.8f, 1.1f}, place.size};
  PaintInLines(brush, litStone, /*opacityOfSurfaces=*/0,
               [&](Brush& onLayer) { paint(onLayer, lower); });
  PaintInLines(brush, groove, /*opacityOfSurfaces=*/0.35f,
               [&](Brush& onLayer) { paint(onLayer, place); });
}

// Paints an engraved portrait into an empty slot, to show that a hero belongs there.
static void PaintEngravedPortrait(Brush& brush) {
  PaintEngraved(brush, brush.WithinMargin(5), [](Brush& engraving, Rect place) {
    constexpr std::string_view firstMan = "nan_1";  // "nan" is Chinese and means a man
    PaintDrawing(engraving, "people/portrait", place, LooksOf(firstMan));
  });
}

// Paints an empty place with an engraving of what belongs there, such as 剑 (a sword) or the head
// of a beast. "hero" gives a portrait, and "+" a plus.
void PaintSlotFor(Brush& brush, std::string_view thing) {
  PaintNiche(brush, [=](Brush& within) {
    if (thing == "+") return PaintPlus(within);
    if (thing == "hero") return PaintEngravedPortrait(within);
    const Rect placeOfThing = within.WithinMargin(0.16f * within.Size().x);
    PaintEngraved(within, placeOfThing, [=](Brush& engraving, Rect place) {
      const bool isItem = PaintDrawingFromList(engraving, "items", thing, place);
      if (!isItem) PaintDrawingFromList(engraving, "foes", thing, place, View::Portrait);
    });
  });
}

// Paints an empty slot for a piece of equipment that somebody doesn't wear, in which a simple
// drawing of what belongs there is carved.
void PaintUnwornSlot(Brush& brush, std::string_view thing) {
  PaintNiche(brush, [=](Brush& within) {
    // The drawing is painted twice: dark for the grooves, and before that a little lower in a light
    // colour, which stays visible as their lit lower edges. The slot's name covers its lower right
    // corner, so both are a little above the middle.
    const Rect carving = within.WithinMargin(0.17f * within.Size().x);
    const auto carve = [&](Color color, Vec2 moved) {
      PaintDrawingFromList(within, "carvings", thing, {carving.min + moved, carving.size},
                           View::Whole, {{"line", HexOf(color)}});
    };
    carve(litStone, /*moved=*/{0.5f, -1.8f});
    carve(groove, /*moved=*/{0, -3});
  });
}

// Paints the frame of a player's portrait. That of an immortal has a round ornament at each corner.
void PaintPortraitFrame(Brush& brush, Color color, bool hasOrnaments) {
  const Color dark = Darker(color, 0.3f), light = Mix(color, lightPaper, 0.5f);
  const auto frame = Box(brush.WithinMargin(2.5f), /*radius=*/6);
  brush.Fill(Outline(frame, /*width=*/4), dark);
  brush.Fill(Outline(frame, /*width=*/1.4f), light);
  if (!hasOrnaments) return;
  for (const Vec2 corner : brush.CornersWithinMargin(6)) {
    brush.Fill(Disc(corner, /*radius=*/5), dark);
    brush.Fill(Disc(corner, /*radius=*/3), light);
  }
}
