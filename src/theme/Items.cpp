#include "theme/Items.h"

#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Materials.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// Returns the square in the middle of the picture, without a margin around it.
Rect Square(const Brush& brush, float margin) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y) - 2 * margin;
  return {(size - Vec2{side, side}) * 0.5f, {side, side}};
}

constexpr Color darkest = Rgb(0x0c0807);  // of shadows on a tile
constexpr float faceMargin = 6.6f;        // around the part of a tile that is inside its border

// Paints a small piece of gold on each corner of a tile.
void PaintGoldCorners(Brush& brush, Rect tile) {
  constexpr float arm = 9, width = 2.8f;
  constexpr Color bright = Rgb(0xf0d07a);
  for (const bool isLeft : {true, false})
    for (const bool isUpper : {true, false}) {
      const Vec2 corner{isLeft ? tile.min.x + 3 : tile.Max().x - 3,
                        isUpper ? tile.min.y + 3 : tile.Max().y - 3};
      const Vec2 across = corner + Vec2{isLeft ? arm : -arm, 0};
      const Vec2 down = corner + Vec2{0, isUpper ? arm : -arm};
      for (const auto& [thickness, color] :
           {std::pair{width + 2, Darker(gold, 0.75f)}, std::pair{width, bright}}) {
        brush.Fill(Line(corner, across, thickness), color);
        brush.Fill(Line(corner, down, thickness), color);
      }
    }
}

// Paints the border of a tile and its shadow. The border is brighter above, where the light is.
void PaintBorder(Brush& brush, Rect tile, Color color) {
  const Color bright = Mix(color, lightPaper, 0.5f), dim = Mix(color, lightPaper, 0.1f);
  brush.Fill(Box({tile.min + Vec2{1, 3}, tile.size}, 7), Thin(ink, 0.45f), 5);
  brush.Fill(Box(tile, 7), Darker(color, 0.6f));
  brush.Fill(Box(Square(brush, 3.8f), 6), Soft([=](float x, float y) {
               const float across = (x - tile.min.x) / tile.size.x;
               const float down = (y - tile.min.y) / tile.size.y;
               return Mix(bright, dim, 0.4f * across + 0.8f * down);
             }));
}

// Paints a dark tile. Its quality is seen from the border and from a glow that rises from below.
// The two highest qualities also have gold on the corners.
void PaintTile(Brush& brush, std::string_view quality) {
  constexpr Color middle = Rgb(0x55473c), edge = Rgb(0x1e1815);
  const Color color = PigmentOf(quality);
  const Rect tile = Square(brush, 3), face = Square(brush, faceMargin);
  PaintBorder(brush, tile, color);
  brush.Fill(Rough(Box(face, 4), 0.4f, 2), Soft([=](float x, float y) {
               const Vec2 away = Vec2{x, y} - face.Center();
               const float dark = 1.5f * std::hypot(away.x, away.y) / face.size.x;
               const Color ground = Mix(middle, edge, dark + 0.2f * Cloud(x / 22, y / 22, 7));
               const float glow = 1.4f * (y - face.min.y) / face.size.y - 0.85f;
               return Mix(ground, color, std::min(glow, 0.45f));
             }));
  if (quality.starts_with('7') || quality.starts_with('8')) PaintGoldCorners(brush, tile);
}

// Returns how much light a point of a raised shape gets, from -1 to 1. The light comes from the
// upper left, and the shape is round at its edge, but flat in the middle.
float LightOn(const Emblem& emblem, float x, float y, float roundness) {
  const float slope = std::clamp(1 + emblem(x, y) / roundness, 0.0f, 1.0f);
  const float right = emblem(x + 0.5f, y) - emblem(x - 0.5f, y);
  const float down = emblem(x, y + 0.5f) - emblem(x, y - 0.5f);
  return -slope * (0.6f * right + 0.8f * down);
}

// Returns the colour of a material in this light, which is from -1 (dark) to 1.
Color InLight(const Material& material, float light) {
  return Mix(material.body, light > 0 ? material.light : material.dark, std::abs(light));
}

// Returns how much light reaches a place on a tile, from (0, 0) in the upper left to (1, 1). The
// lower right corner is so dark that a count can be read there.
float LampAt(float across, float down) {
  const float corner = std::max(0.0f, across + down - 1.2f);
  return 0.8f - 0.6f * across - 0.8f * down - 1.3f * corner;
}

// Polished things mirror the lamp as a narrow band with sharp edges. Returns how much of it is seen
// at a place on the tile.
float MirroredAt(float across, float down) {
  const float fromBand = std::abs(across + 0.7f * down - 0.66f);
  return 0.5f * std::clamp(3 - fromBand / 0.013f, 0.0f, 1.0f);
}

// Paints an emblem as a solid thing of this material, with its shadow on the tile.
void PaintEmblem(Brush& brush, const Emblem& emblem, const Material& material) {
  const Rect face = Square(brush, faceMargin);
  const float size = face.size.x;
  const auto shadow = [&](float x, float y) {
    return emblem(x - size * 0.025f, y - size * 0.05f) - 1;
  };
  const auto contour = [&](float x, float y) { return emblem(x, y) - size * 0.008f; };
  brush.Fill(shadow, Thin(darkest, 0.75f), /*softness=*/size / 14);
  brush.Fill(contour, Darker(material.dark, 0.45f));
  brush.Fill(emblem, [&](float x, float y) {
    const float across = (x - face.min.x) / size, down = (y - face.min.y) / size;
    const float stains = Cloud((x + y) / 9, (x - y) / 9 * material.fibre, 5);
    const float relief = LightOn(emblem, x, y, /*roundness=*/size * 0.06f);
    const float light =
        LampAt(across, down) + 0.22f * stains + (0.7f + 0.5f * material.gloss) * relief;
    return Mix(InLight(material, light), material.light, material.gloss * MirroredAt(across, down));
  });
}

// Paints a closed book, sewn along its right side.
void PaintBook(Brush& brush) {
  constexpr Color cover = Rgb(0x34506a), thread = Thin(shade, 0.45f);
  const Rect face = Square(brush, faceMargin);
  const Rect book{face.min + face.size * 0.1f, {face.size.x * 0.78f, face.size.y * 0.82f}};
  const float seam = book.min.x + book.size.x * 0.86f, right = book.Max().x;
  brush.Fill(Box({book.min + Vec2{2, 4}, book.size}, 2), Thin(darkest, 0.7f), 5);
  brush.Fill(Box({book.min + Vec2{1.5f, 2}, book.size}, 1.5f), Darker(shade, 0.4f));  // the pages
  brush.Fill(Box(book, 1.5f), Soft([=](float x, float y) {
               const float down = (x + y - book.min.x - book.min.y) / (2 * book.size.x);
               return Mix(Mix(cover, lightPaper, 0.22f), Darker(cover, 0.5f),
                          1.2f * down + 0.3f * Cloud(x / 12, y / 12, 7));
             }));
  brush.Fill(Line({seam, book.min.y}, {seam, book.Max().y}, 1), thread);
  for (const float part : {0.08f, 0.36f, 0.64f, 0.92f}) {  // the stitches
    const float y = book.min.y + book.size.y * part;
    brush.Fill(Line({seam, y}, {right, y}, 1), thread);
  }
}

// Writes the first character of a name.
void WriteName(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y);
  const Vec2 middle = size * 0.5f - Vec2{0, side * 0.02f};
  brush.Write(name, Face::Heading, side * 0.57f, middle + Vec2{1, 2}, Thin(ink, 0.5f));
  brush.Write(name, Face::Heading, side * 0.57f, middle, lightPaper);
}

// Returns a square in the middle of the picture. It covers this part of the picture's shorter side.
Rect Middle(const Brush& brush, float part) {
  const float side = part * std::min(brush.Size().x, brush.Size().y);
  return {(brush.Size() - Vec2{side, side}) * 0.5f, {side, side}};
}

// Paints a tile of this quality, and on it the emblem for a name, or the name's first character.
// `kind` says which names the emblem is chosen by: "item", "skill" or "foe".
void PaintThing(Brush& brush, std::string_view kind, std::string_view name,
                std::string_view quality) {
  PaintTile(brush, quality);
  if (kind == "item" && PaintListed(brush, "items", name, Middle(brush, 0.84f))) return;
  Rect place = Middle(brush, 0.86f);
  if (name.ends_with("》")) {  // the title of a book
    PaintBook(brush);
    place = {place.min + Vec2{place.size.x * 0.13f, place.size.y * 0.16f}, place.size * 0.64f};
  }
  if (const auto emblem = Emblem::Find(kind, name, place))
    PaintEmblem(brush, *emblem, MaterialOf(name));
  else
    WriteName(brush, name);
}

// Removes the quality from words such as "4 御剑术".
std::string_view NameIn(std::string_view words) {
  return words.substr(std::min(words.size(), words.find(' ') + 1));
}

}  // namespace

void PaintItem(Brush& brush, std::string_view name, std::string_view quality) {
  PaintThing(brush, "item", name, quality);
}

void PaintSkill(Brush& brush, std::string_view words) {
  PaintThing(brush, "skill", NameIn(words), words);
}

void PaintBeast(Brush& brush, std::string_view words) {
  PaintThing(brush, "foe", NameIn(words), words);
}

void PaintTask(Brush& brush, std::string_view words) {
  PaintTile(brush, words);
  if (const auto emblem = Emblem::FindWithin("task", words, Middle(brush, 0.8f)))
    PaintEmblem(brush, *emblem, MaterialOf(NameIn(words)));
  else
    WriteName(brush, NameIn(words));
}

void PaintDeed(Brush& brush, std::string_view name) {
  if (const auto emblem = Emblem::Find("task", name, Middle(brush, 1)))
    brush.Fill(Rough(*emblem, 0.5f), Rgb(0x1d1816));
}

void PaintCornerSeal(Brush& brush) {
  brush.Fill(Rough(Box(brush.Whole(0.5f), 3), 0.4f, 3), Darker(gold, 0.35f));
  brush.Fill(Rough(Box(brush.Whole(1.5f), 2), 0.4f, 3), Darker(sealRed, 0.35f));
}
