#include "theme/Lands.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

#include "theme/Brush.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/PictureFile.h"
#include "theme/Strokes.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

void PaintLand(Brush& brush, std::string_view name) {
  PaintFile(brush, fmt::format("lands/{}.jpg", name), brush.Whole());
}

// Paints the way between two places on a map, from the left to the right: a string of small lights,
// which winds a little. The map turns the picture, so that it begins at one place and ends at the
// other.
void PaintRoad(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float toNextLight = 13;
  const float lights = std::max(1.0f, std::floor(size.x / toNextLight));
  for (float i = 0.5f; i < lights; ++i) {
    const float part = i / lights;  // 0 at the start of the way, 1 at its end
    constexpr float winding = 16.6f;
    const Vec2 light{part * size.x,
                     size.y / 2 - winding * std::sin(2 * std::numbers::pi_v<float> * part)};
    // The ends of the way get no lights, since the pictures of both places lie on them.
    constexpr float underPlace = 50;
    const bool isHidden = light.x < underPlace || light.x > size.x - underPlace;
    if (isHidden) continue;
    brush.FillDisc(light, /*radius=*/5, WithOpacity(Rgb(0xffc860), 0.6f), /*softness=*/5);
    brush.FillDisc(light, /*radius=*/2.8f, Rgb(0x8a5a26));
    brush.FillDisc(light, /*radius=*/1.9f, Rgb(0xfff3c4));
  }
}

// Paints a ring of light on the ground, around the building where the player is on the map. The map
// puts this picture on top of the building. But the upper half of the ring is behind the building,
// so it fades away. The ground within the ring shines, too. Outside it, the light fades to nothing
// at the picture's edge.
void PaintRingOfLight(Brush& brush) {
  const Vec2 size = brush.Size(), half = size * 0.5f;
  constexpr float ring = 0.78f;  // its place between the middle of the picture, 0, and the edge, 1
  const auto inFront = [=](float y) {  // 0 behind the building, 1 in front of it
    constexpr float fadeBegins = 0.35f, fadeEnds = 0.65f;  // parts of the picture's height
    return SmoothStep((y / size.y - fadeBegins) / (fadeEnds - fadeBegins));
  };
  brush.Fill(Everywhere(), [=](float x, float y) {
    // 0 in the middle of the picture, 1 at its edge.
    const float away = PartOfOval({x, y}, /*middle=*/half, half);
    constexpr float ringToEdge = 1 - ring;
    const float toRing = std::abs(away - ring);
    const float nearRing = SmoothStep(1 - toRing / ringToEdge);  // 1 on the ring itself
    constexpr Color paleYellow = Rgb(0xfff3b0), orange = Rgb(0xffb52e);
    const float strength = SmoothStep((1 - away) / ringToEdge);  // 1 up to the ring, 0 at the edge
    return WithOpacity(Mix(paleYellow, orange, nearRing), 0.8f * strength * inFront(y));
  });
  brush.Fill(Outline(Oval(half, half * ring), /*width=*/3),
             [=](float, float y) { return WithOpacity(Rgb(0xfffbe6), inFront(y)); });
}

// Paints a slip of paper with uneven edges and a thin line of ink.
static void PaintSlip(Brush& brush, Color color, Color line) {
  const auto slip = Rough(Box(brush.WithinMargin(3), /*radius=*/4), /*height=*/0.5f);
  PaintShadow(brush, brush.WithinMargin(3), /*radius=*/4, WithOpacity(ink, 0.3f), /*softness=*/4);
  brush.Fill(slip, color);
  brush.Fill(Outline(slip, /*width=*/1), line);
}

void PaintNameSlip(Brush& brush) {
  PaintSlip(brush, Rgb(0xf5ecd3), WithOpacity(wood, 0.6f));
}

void PaintRedNameSlip(Brush& brush) {
  PaintSlip(brush, sealRed, Darker(sealRed, 0.45f));
}

// Paints the stroke of pale paint on which the map writes the name of a place. It has a dark edge,
// because the land around it is pale, too. `number` chooses the shape of the stroke.
void PaintPaleStrokeForName(Brush& brush, std::string_view number) {
  Layer stroke(brush);
  Brush onLayer = stroke.Painter();
  PaintCalmStroke(onLayer, Rgb(0xf3e4ba), Rgb(0xfdf6e0), NumberIn(number));
  const Mask edge = stroke.BlurredSolidShape(/*moved=*/{0, 0.6f}, /*blur=*/2);
  brush.FillMask(edge, [](int, int) { return Rgb(0x6b4a2e); });
  brush.Fill(Everywhere(), [&](float x, float y) { return stroke.At({x, y}); });
}

void PaintInkStrokeForName(Brush& brush, std::string_view number) {
  PaintCalmStroke(brush, Rgb(0x2e2a30), Rgb(0x4b4550), NumberIn(number));
}

void PaintRedStrokeForName(Brush& brush) {
  PaintCalmStroke(brush, sealRed, Mix(sealRed, Rgb(0xe0604a), 0.5f), /*number=*/0);
}
