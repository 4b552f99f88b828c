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
  if (brightest == 0) return gold;   // The picture has no colours.
  constexpr float brightness = 235;  // of 255
  const auto part = [=](float sum) { return static_cast<uint8_t>(brightness * sum / brightest); };
  return {part(red), part(green), part(blue)};
}

// Returns how much light of an emblem reaches a point, from 0 to 1. `reach` is how far it shines.
// The function looks at places in three rings around the point: the more of them lie on the emblem,
// the more light there is.
float LightAt(const Layer& emblem, Vec2 point, float reach) {
  constexpr int rings = 3, placesOnRing = 8;
  float sum = 0;
  for (int ring = 1; ring <= rings; ++ring)
    for (int i = 0; i < placesOnRing; ++i) {
      const Vec2 toRing{reach * ring / rings, 0};
      const float degrees = 360.0f * i / placesOnRing + 15 * ring;  // Each ring is turned a little.
      sum += emblem.OpacityAt(point + Turned(toRing, /*around=*/{}, degrees));
    }
  return sum / (rings * placesOnRing);
}

// Returns how deep a point is within an emblem: 1 if it is farther from the edge than `edgeWidth`,
// and less if it is nearer.
float DepthAt(const Layer& emblem, Vec2 point, float edgeWidth) {
  float sum = 0;
  for (const Vec2 way : {Vec2{1, 1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{-1, -1}})
    sum += emblem.OpacityAt(point + way * edgeWidth);
  return sum / 4;
}

// Paints the emblem of a skill as if it were made of light: white, with a coloured edge and foot.
// Around it is a coloured glow, and around that a dark one.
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
    const Color inside = Mix(lightPaper, light, /*part=*/Between(0.13f, 0.65f, down));
    const float depth = DepthAt(emblem, {x, y}, /*edgeWidth=*/0.022f * size);  // less at the edge
    const Color color = Mix(light, inside, /*part=*/Between(0.25f, 1, depth));
    return Thin(color, emblem.OpacityAt({x, y}));
  });
}

// Paints the drawing of a skill. If it has none, paints the light that surrounds its target in a
// fight, and returns false.
bool PaintDrawingOrLight(Brush& brush, std::string_view skill, Rect place) {
  if (PaintListed(brush, "skills", skill, place)) return true;
  PaintSpell(brush, skill);
  return false;
}

// Paints the picture within the ring of a skill's icon, on a dark disc of its main colour. This is
// the drawing of the skill. A skill that has none gets the light that it makes in a fight, with its
// emblem in front.
void PaintWithinRing(Brush& brush, std::string_view skill, Rect place) {
  const Vec2 middle = place.Center();
  const float radius = place.size.x / 2;
  Layer picture(brush);
  Brush onPicture = picture.Painter();
  const bool hasDrawing = PaintDrawingOrLight(onPicture, skill, place);
  const Color light = MainColor(picture, brush.Size());
  const auto disc = Disc(middle, radius);
  brush.Fill(disc, Outwards(middle, radius, Darker(light, 0.55f), Darker(light, 0.88f)));
  const float opacity = hasDrawing ? 1 : 0.6f;  // The light is fainter than the emblem on it.
  brush.Fill(disc, [&](float x, float y) { return Faded(picture.At({x, y}), opacity); });
  if (!hasDrawing) PaintEmblemOfLight(brush, skill, SquareAround(middle, 1.55f * radius), light);
}

}  // namespace

// Paints the round icon of a skill, as discs on top of each other, each a little smaller than the
// one below. So one sees a shadow, a ring in the colour of the skill's quality between two black
// ones, and the skill's picture. `words` are its quality and its name, as in "4 御剑诀".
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
  const float radiusOfPicture = 0.86f * radius;
  PaintWithinRing(brush, skill, SquareAround(middle, 2 * radiusOfPicture));
}

// Returns the main colour of a skill's picture. A small picture is enough to find it.
static Color ColorOf(std::string_view skill, const Brush& brush) {
  constexpr Vec2 size{40, 40};
  Layer picture(brush, size);
  Brush onPicture = picture.Painter();
  PaintDrawingOrLight(onPicture, skill, onPicture.Whole());
  return MainColor(picture, size);
}

// Paints a dark card for a skill, whose icon will lie at its left end. From there, rays of light
// spread, which have the colour of the skill.
void PaintSkillCard(Brush& brush, std::string_view skill) {
  PaintCard(brush);
  const Vec2 middleOfIcon{64, brush.Size().y / 2};
  constexpr float reach = 125;  // of the rays
  const Rect place = SquareAround(middleOfIcon, 2 * reach);
  Layer layer(brush, place.size);
  Brush onLayer = layer.Painter();
  PaintDrawing(onLayer, "skills/ground", onLayer.Whole(), {{"glow", InkOf(ColorOf(skill, brush))}});
  const auto withinFrame = SteppedBox(brush.WithinMargin(/*width=*/7.2f), /*step=*/6);
  brush.FillWithin(place, withinFrame, [&](float x, float y) {
    const float toEnd = 1 - Length(Vec2{x, y} - middleOfIcon) / reach;  // 0 at the end of the rays
    constexpr float fadingPart = 0.8f, opacityOfRest = 0.9f;
    return Faded(layer.At(Vec2{x, y} - place.min), opacityOfRest * Eased(toEnd / fadingPart));
  });
}
