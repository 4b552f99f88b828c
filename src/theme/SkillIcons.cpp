#include "theme/SkillIcons.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/Spells.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

constexpr Color black = Rgb(0x1d1512);

// Returns the most striking colour of a picture, in a bright tone, since it becomes the colour of a
// light. It is an average in which pure colours count more than grey and white.
Color MainColor(const Layer& picture, Vec2 size) {
  constexpr float step = 3;  // It is enough to look at every third point.
  float red = 0, green = 0, blue = 0;
  for (float y = 0; y < size.y; y += step)
    for (float x = 0; x < size.x; x += step) {
      const auto [r, g, b, opacity] = picture.At({x, y});
      // 0 for grey, where all three are equal, and largest for pure colours.
      const auto purity = static_cast<float>(std::max({r, g, b}) - std::min({r, g, b}));
      red += purity * opacity * r;
      green += purity * opacity * g;
      blue += purity * opacity * b;
    }
  const float largest = std::max({red, green, blue});
  if (largest == 0) return gold;  // The picture has no colours.
  // Turns the largest of the three sums into 235 of 255, and the others in proportion.
  const auto bright = [=](float sum) { return static_cast<uint8_t>(235.0f * sum / largest); };
  return {bright(red), bright(green), bright(blue)};
}

// Returns how much light of an emblem reaches a point, from 0 to 1. `reach` is how far it shines.
// The function looks at 24 places around the point, on three rings. The more of them lie on the
// emblem, the more light there is.
float GlowAt(const Layer& emblem, Vec2 point, float reach) {
  constexpr int rings = 3, placesOnRing = 8;
  float sum = 0;
  for (int ring = 1; ring <= rings; ++ring)
    for (int i = 0; i < placesOnRing; ++i) {
      const Vec2 toRing{reach * ring / rings, 0};
      // Each ring is turned a little further, so that all 24 places lie in different directions.
      const float degrees = 360.0f * i / placesOnRing + 15 * ring;
      sum += emblem.OpacityAt(point + Turned(toRing, /*around=*/{}, degrees));
    }
  return sum / (rings * placesOnRing);
}

// Returns how deep a point is within an emblem: 1 if it is farther from the edge than `edgeWidth`,
// and less if it is nearer. Far outside the emblem, it is 0.
float DepthAt(const Layer& emblem, Vec2 point, float edgeWidth) {
  float sum = 0;
  for (const Vec2 way : {Vec2{1, 1}, Vec2{1, -1}, Vec2{-1, 1}, Vec2{-1, -1}})
    sum += emblem.OpacityAt(point + way * edgeWidth);
  return sum / 4;
}

// Returns the colour of a point in an emblem that seems to be made of light: nearly white at the
// top, more colourful towards the foot, and most of all at the edge. `light` is the colour of this
// light. `down` is 0 at the top of the emblem and 1 at its foot. `depth` is 1 inside the emblem,
// and less near its edge.
Color ColorInLight(Color light, float down, float depth) {
  const Color inside = Mix(lightPaper, light, /*part=*/Between(0.13f, 0.65f, down));
  return Mix(light, inside, /*part=*/Between(0.25f, 1, depth));
}

// Paints the emblem of a skill, if it has one, as if it were made of light: nearly white, and more
// colourful towards its foot and its edge. Around it is a glow in the colour `light`, and around
// that a dark one.
void PaintEmblemOfLight(Brush& brush, std::string_view skill, Rect place, Color light) {
  Layer emblem(brush);  // Only its shape is used, not its colour.
  Brush onLayer = emblem.Painter();
  if (!PaintEmblem(onLayer, "skill", skill, place, lightPaper)) return;
  const float size = place.size.x;
  const auto paintGlow = [&](Color color, float opacity, float reach) {
    brush.Fill(Everywhere(), [&](float x, float y) {
      return WithOpacity(color, opacity * GlowAt(emblem, {x, y}, reach));
    });
  };
  paintGlow(Darker(light, 0.75f), /*opacity=*/1, /*reach=*/0.16f * size);
  paintGlow(light, /*opacity=*/0.9f, /*reach=*/0.11f * size);
  brush.FillRect(place, [&](float x, float y) {
    const float down = (y - place.min.y) / size;  // 0 at the top, 1 at the foot
    // 1 inside the emblem, and less near its edge.
    const float depth = DepthAt(emblem, {x, y}, /*edgeWidth=*/0.022f * size);
    return WithOpacity(ColorInLight(light, down, depth), emblem.OpacityAt({x, y}));
  });
}

// Paints the drawing of a skill. If it has none, paints the light that surrounds its target in a
// fight, and returns false.
bool PaintDrawingOrLight(Brush& brush, std::string_view skill, Rect place) {
  if (PaintDrawingFromList(brush, "skills", skill, place)) return true;
  PaintSpell(brush, skill);
  return false;
}

// Paints what is within the ring of a skill's icon: the drawing of the skill, on a dark disc that
// has the drawing's main colour. A skill without a drawing gets the light that it makes in a fight,
// and its emblem in front of it.
void PaintWithinRing(Brush& brush, std::string_view skill, Rect place) {
  const Vec2 middle = place.Center();
  const float radius = place.size.x / 2;
  Layer picture(brush);
  Brush onPicture = picture.Painter();
  const bool hasDrawing = PaintDrawingOrLight(onPicture, skill, place);
  const Color mainColor = MainColor(picture, brush.Size());
  const Color dark = Darker(mainColor, 0.55f), darkest = Darker(mainColor, 0.88f);
  const auto disc = Disc(middle, radius);
  brush.Fill(disc, Outwards(middle, radius, /*inside=*/dark, /*outside=*/darkest));
  const float opacity = hasDrawing ? 1 : 0.6f;  // The light is fainter than the emblem on it.
  brush.Fill(disc, [&](float x, float y) { return WithOpacityTimes(picture.At({x, y}), opacity); });
  const Rect placeOfEmblem = SquareAround(middle, /*side=*/1.55f * radius);
  if (!hasDrawing) PaintEmblemOfLight(brush, skill, placeOfEmblem, mainColor);
}

}  // namespace

// Paints the round icon of a skill: its picture, and around it a ring in the colour of its quality
// between two narrow black ones. To do so, it fills discs on top of each other, each a little
// smaller than the one below. `words` are the quality and the name, as in "4 御剑诀".
void PaintSkill(Brush& brush, std::string_view words) {
  const auto [quality, skill] = SplitAtSpace(words);
  const float side = std::min(brush.Size().x, brush.Size().y), radius = 0.45f * side;
  const Vec2 middle = brush.Size() * 0.5f;
  const Rect ring = SquareAround(middle, /*side=*/2 * radius);
  const Color color = ColorOfQuality(quality);
  const auto shadow = Disc(middle + Vec2{0, 0.03f * side}, radius);
  brush.Fill(shadow, WithOpacity(ink, 0.5f), /*softness=*/0.06f * side);
  brush.Fill(Disc(middle, radius), black);
  brush.Fill(Disc(middle, 0.974f * radius), Downwards(ring, Mix(color, lightPaper, 0.55f), color));
  brush.Fill(Disc(middle, 0.885f * radius), black);
  const float radiusOfPicture = 0.86f * radius;
  PaintWithinRing(brush, skill, SquareAround(middle, /*side=*/2 * radiusOfPicture));
}

// Returns the colour of the light that a skill makes. The list of skills, or the skill's
// drawing, has it under the name "glow". If neither has it, this is the main colour of the skill's
// picture. A small sketch of the picture is enough to find it.
static std::string HexOfLight(std::string_view skill) {
  const std::string glow = OptionFromList("skills", skill, "glow");
  if (!glow.empty()) return glow;
  constexpr Vec2 size{40, 40};
  Layer sketch(size, /*pixelsPerUnit=*/1);
  Brush onSketch = sketch.Painter();
  PaintDrawingOrLight(onSketch, skill, onSketch.Whole());
  return HexOf(MainColor(sketch, size));
}

// Returns which drawing is behind the texts on the card of a skill, such as a sword before the
// moon. Skills without a scene of their own have one of three streams of light.
static std::string SceneOf(std::string_view skill) {
  const std::string scene = OptionFromList("skills", skill, "scene");
  if (!scene.empty()) return scene;
  constexpr unsigned streams = 3;
  return fmt::format("stream{}", HashOf(skill) % streams);
}

// Returns where the scene of a skill lies on its card. It is as wide as the card. A low card only
// shows its middle. On a high one, it begins at the top, and the drawing goes on below this place.
static Rect PlaceOfScene(Vec2 card) {
  constexpr Vec2 sizeInFile{582, 150};
  const Vec2 size = sizeInFile * (card.x / sizeInFile.x);
  const float cutOffAbove = std::max(0.0f, (size.y - card.y) / 2);
  return {{0, -cutOffAbove}, size};
}

// Paints a dark card for a skill, whose icon will lie at its left end. Behind the texts is a large
// scene in the colour of the skill's light.
void PaintSkillCard(Brush& brush, std::string_view skill) {
  PaintCard(brush);
  const Options options{{"glow", HexOfLight(skill)}, {"scene", SceneOf(skill)}};
  const Rect place = PlaceOfScene(/*card=*/brush.Size());
  // The card's golden line steps inwards at the corners. The scene ends at this line.
  const auto withinFrame = SteppedBox(brush.WithinMargin(/*width=*/7.2f), /*step=*/6);
  PaintWithin(brush, withinFrame,
              [&](Brush& inside) { PaintDrawing(inside, "skills/card", place, options); });
}
