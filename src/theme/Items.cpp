#include "theme/Items.h"

#include "theme/Emblem.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// Returns the square in the middle of the picture, without a margin around it.
Rect Square(const Brush& brush, float margin) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y) - 2 * margin;
  return {(size - Vec2{side, side}) * 0.5f, {side, side}};
}

constexpr float faceMargin = 7.5f;  // around the part of a tile that is inside its rim

void PaintTile(Brush& brush, Color color) {
  const Rect tile = Square(brush, 3), rim = Square(brush, 5), face = Square(brush, faceMargin);
  brush.Fill(Box({tile.min + Vec2{1, 3}, tile.size}, 7), Thin(ink, 0.4f), 5);  // the shadow
  brush.Fill(Box(tile, 7), Darker(color, 0.45f));
  brush.Fill(Box(rim, 5), Mix(color, lightPaper, 0.45f));
  const Vec2 lamp = tile.min + tile.size * 0.33f;  // the tile is lit from the upper left
  brush.Fill(Rough(Box(face, 4), 0.5f, 2), Soft([=](float x, float y) {
               const float light = 1 - std::hypot(x - lamp.x, y - lamp.y) / tile.size.x;
               return Mix(Darker(color, 0.28f), Mix(color, lightPaper, 0.18f),
                          light + 0.3f * Cloud(x / 30, y / 30, 7));
             }));
}

// Paints an emblem: a light shape with a soft, dark edge. It is lit like its tile, and so dim in
// the lower right corner that a count can be read there.
void PaintEmblem(Brush& brush, const Emblem& emblem, Color tile) {
  const Rect face = Square(brush, faceMargin);
  const auto shadow = [&](float x, float y) { return emblem(x - 1, y - 2) - 1; };
  brush.Fill(shadow, Thin(Darker(tile, 0.75f), 0.65f), /*softness=*/face.size.x / 15);
  const Vec2 lamp = face.min + face.size * 0.25f;
  const Color dim = Mix(shade, tile, 0.5f);
  brush.Fill(emblem, Soft([=](float x, float y) {
               const float away = std::hypot(x - lamp.x, y - lamp.y) / face.size.x;
               return Mix(lightPaper, dim, 1.2f * away * away + 0.25f * Cloud(x / 18, y / 18, 5));
             }));
}

// Paints the sewn edge of an old book along the right side of a tile.
void PaintBinding(Brush& brush, Color tile) {
  const Rect face = Square(brush, faceMargin);
  const float seam = face.min.x + face.size.x * 0.84f, right = face.Max().x;
  const Color thread = Thin(lightPaper, 0.8f);
  brush.Fill(Box({{seam, face.min.y}, {right - seam, face.size.y}}),
             Thin(Darker(tile, 0.6f), 0.45f));
  brush.Fill(Line({seam, face.min.y}, {seam, face.Max().y}, 1.2f), thread);
  for (const float part : {0.08f, 0.36f, 0.64f, 0.92f}) {  // the stitches
    const float y = face.min.y + face.size.y * part;
    brush.Fill(Line({seam, y}, {right, y}, 1.2f), thread);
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

// Paints a tile in this colour, and on it the emblem for a name, or the name's first character.
// `kind` says which names the emblem is chosen by: "item", "skill" or "foe".
void PaintThing(Brush& brush, std::string_view kind, std::string_view name, Color color) {
  PaintTile(brush, color);
  Rect place = Middle(brush, 0.8f);
  if (name.ends_with("》")) {  // the title of a book
    PaintBinding(brush, color);
    place = {place.min + Vec2{0, place.size.y * 0.05f}, place.size * 0.9f};
  }
  if (const auto emblem = Emblem::Find(kind, name, place))
    PaintEmblem(brush, *emblem, color);
  else
    WriteName(brush, name);
}

// Removes the quality from words such as "4 御剑术".
std::string_view NameIn(std::string_view words) {
  return words.substr(std::min(words.size(), words.find(' ') + 1));
}

}  // namespace

void PaintItem(Brush& brush, std::string_view name, Color color) {
  PaintThing(brush, "item", name, color);
}

void PaintSkill(Brush& brush, std::string_view words) {
  PaintThing(brush, "skill", NameIn(words), PigmentOf(words));
}

void PaintBeast(Brush& brush, std::string_view words) {
  PaintThing(brush, "foe", NameIn(words), PigmentOf(words));
}

void PaintTask(Brush& brush, std::string_view words) {
  PaintTile(brush, PigmentOf(words));
  if (const auto emblem = Emblem::FindWithin("task", words, Middle(brush, 0.8f)))
    PaintEmblem(brush, *emblem, PigmentOf(words));
  else
    WriteName(brush, NameIn(words));
}

void PaintDeed(Brush& brush, std::string_view name) {
  if (const auto emblem = Emblem::Find("task", name, Middle(brush, 1)))
    brush.Fill(Rough(*emblem, 0.5f), Rgb(0x1d1816));
}
