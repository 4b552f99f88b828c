#include "theme/SkillIcons.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/FightPictures.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

constexpr Color black = Rgb(0x1d1512);

// Returns the most striking colour of a picture, in a bright tone, since it becomes the colour of a
// light. It is an average in which pure colours count more than grey and white.
Color MainColor(const Layer& picture, Vec2 size) {
  constexpr float step = 3;  // Not every pixel is needed.
  float red = 0, green = 0, blue = 0;
  for (float y = 0; y < size.y; y += step)
    for (float x = 0; x < size.x; x += step) {
      const auto [r, g, b, opacity] = picture.At({x, y});
      const auto purity = static_cast<float>(std::max({r, g, b}) - std::min({r, g, b}));
      red += purity * opacity * r;
      green += purity * opacity * g;
      blue += purity * opacity * b;
    }
  const float brightest = std::max({red, green, blue});
  if (brightest == 0) return gold;
  constexpr float brightness = 235;  // of 255
  const auto part = [=](float sum) { return static_cast<uint8_t>(brightness * sum / brightest); };
  return {part(red), part(green), part(blue)};
}

// Returns how much light of an emblem reaches a point, from 0 to 1. `reach` is how far it shines.
float LightAt(const Layer& emblem, Vec2 point, float reach) {
  constexpr int rings = 3, perRing = 8;  // of places around the point that may shine
  float sum = 0;
  for (int ring = 1; ring <= rings; ++ring)
    for (int i = 0; i < perRing; ++i) {
      const Vec2 away{reach * ring / rings, 0};
      const float degrees = 360.0f * i / perRing + 15 * ring;  // Each ring is turned a little.
      sum += emblem.OpacityAt(point + Turned(away, /*around=*/{}, degrees));
    }
  return sum / (rings * perRing);
}

// Returns whether a point is within an emblem (1) or at its edge (less).
float DepthAt(const Layer& emblem, Vec2 point, float edge) {
  float sum = 0;
  for (const Vec2 way : {Vec2{1, 1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{-1, -1}})
    sum += emblem.OpacityAt(point + way * edge);
  return sum / 4;
}

// Paints the emblem of a skill as if it were made of light: white, with a coloured edge and foot.
// It has a coloured glow, with darkness around it.
void PaintEmblemOfLight(Brush& brush, std::string_view skill, Rect place, Color light) {
  Layer emblem(brush);  // Only its shape matters.
  Brush onLayer = emblem.Painter();
  if (!PaintEmblem(onLayer, "skill", skill, place, lightPaper)) return;
  const float size = place.size.x;
  const auto paintAround = [&](Color color, float opacity, float reach) {
    brush.Fill(Everywhere(), [&](float x, float y) {
      return Thin(color, opacity * LightAt(emblem, {x, y}, reach));
    });
  };
  paintAround(Darker(light, 0.75f), /*opacity=*/1, /*reach=*/0.16f * size);
  paintAround(light, /*opacity=*/0.9f, /*reach=*/0.11f * size);
  brush.FillRect(place, [&](float x, float y) {
    const float down = (y - place.min.y) / size;  // 0 at the top, 1 at the foot
    const Color inside = Mix(lightPaper, Mix(light, lightPaper, 0.35f), 0.2f + 0.8f * down);
    const float depth = DepthAt(emblem, {x, y}, 0.022f * size);
    return Thin(Mix(light, inside, 0.25f + 0.75f * depth), emblem.OpacityAt({x, y}));
  });
}

// Paints the drawing of a skill. If it has none, paints the light that surrounds its target in a
// fight, and returns false.
bool PaintPicture(Brush& brush, std::string_view skill, Rect place) {
  if (PaintListed(brush, "skills", skill, place)) return true;
  PaintSpell(brush, skill);
  return false;
}

// Paints the picture within the ring of a skill's icon. Skills without a drawing also show their
// emblem.
void PaintWithinRing(Brush& brush, std::string_view skill, Rect place) {
  const Vec2 middle = place.Center();
  const float radius = place.size.x / 2;
  Layer picture(brush);
  Brush onPicture = picture.Painter();
  const bool isDrawn = PaintPicture(onPicture, skill, place);
  const Color light = MainColor(picture, brush.Size());
  const auto disc = Disc(middle, radius);
  brush.Fill(disc, Outwards(middle, radius, Darker(light, 0.55f), Darker(light, 0.88f)));
  const float strength = isDrawn ? 1 : 0.6f;  // The emblem is brighter than what is behind it.
  brush.Fill(disc, [&](float x, float y) { return Faded(picture.At({x, y}), strength); });
  if (!isDrawn) PaintEmblemOfLight(brush, skill, SquareAround(middle, 1.55f * radius), light);
}

}  // namespace

// Paints the round icon of a skill, as discs on top of each other: a shadow, a ring in the colour
// of its quality between two black ones, and its picture. `words` are its quality and its name, as
// in "4 御剑诀".
void PaintSkill(Brush& brush, std::string_view words) {
  const auto [quality, skill] = SplitAtSpace(words);
  const float side = std::min(brush.Size().x, brush.Size().y), radius = 0.45f * side;
  const Vec2 middle = brush.Size() * 0.5f;
  const Rect ring = SquareAround(middle, 2 * radius);
  const Color color = PigmentOf(quality);
  brush.Fill(Disc(middle + Vec2{0, 0.03f * side}, radius), Thin(ink, 0.5f),
             /*softness=*/0.06f * side);
  brush.Fill(Disc(middle, radius), black);
  brush.Fill(Disc(middle, 0.974f * radius), Downwards(ring, Mix(color, lightPaper, 0.55f), color));
  brush.Fill(Disc(middle, 0.885f * radius), black);
  PaintWithinRing(brush, skill, SquareAround(middle, 2 * 0.86f * radius));
}

void PaintSkillCard(Brush& brush, std::string_view skill) {
  PaintCard(brush);
  constexpr float iconX = 64, side = 250, frame = 8;
  const Rect place = SquareAround({iconX, brush.Size().y / 2}, side);
  constexpr Vec2 small{40, 40};  // enough to find the colour of the skill
  Layer picture(brush, small), rays(brush, place.size);
  Brush onPicture = picture.Painter(), onRays = rays.Painter();
  PaintPicture(onPicture, skill, onPicture.Whole());
  PaintDrawing(onRays, "skills/ground", onRays.Whole(),
               {{"glow", InkOf(MainColor(picture, small))}});
  brush.FillWithin(place, Box(brush.WithinMargin(frame)), [&](float x, float y) {
    const float away =
        Length(Vec2{x, y} - place.Center()) / (side / 2);  // 1 at the end of the rays
    return Faded(rays.At(Vec2{x, y} - place.min), 0.9f * Eased(1.25f * (1 - away)));
  });
}
