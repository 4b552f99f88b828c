#include "theme/Items.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Palette.h"
#include "theme/Tile.h"

using namespace Palette;

namespace {

// Returns a square in the middle of the picture. It covers this part of the picture's shorter side.
Rect Middle(const Brush& brush, float part) {
  const float side = part * std::min(brush.Size().x, brush.Size().y);
  return {(brush.Size() - Vec2{side, side}) * 0.5f, {side, side}};
}

// Writes the first character of a name.
void WriteName(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const float side = std::min(size.x, size.y);
  const Vec2 middle = size * 0.5f - Vec2{0, side * 0.02f};
  brush.Write(name, Face::Heading, side * 0.5f, middle + Vec2{1, 2}, Thin(ink, 0.5f));
  brush.Write(name, Face::Heading, side * 0.5f, middle, lightPaper);
}

// Returns the number before a word for levels in names such as 三级赤阳石 and 断岳灵剑·二转, or 0.
int LevelIn(std::string_view name) {
  static constexpr std::string_view numerals = "一二三四五六七八九十";
  constexpr size_t bytes = 3;  // of each of these characters
  for (const std::string_view word : {"级", "品", "阶", "转"}) {
    const size_t at = name.find(word);
    if (at == name.npos || at < bytes) continue;
    const size_t numeral = numerals.find(name.substr(at - bytes, bytes));
    if (numeral != numerals.npos) return static_cast<int>(numeral / bytes) + 1;
  }
  return 0;
}

// Returns the inks that drawings of items can use. `emblem` is the drawing of its emblem, `quality`
// the colour of the quality, and `grade` its digit. `rank3` exists if the quality is 3 or higher,
// `level3` if the name says such a level, and `aged` or `ancient` for a herb of 100 or 1,000 years,
// so that better things have more parts.
Inks InksFor(std::string_view name, std::string_view quality) {
  const Color color = Mix(PigmentOf(quality), lightPaper, 0.2f);
  Inks inks{{"grade", std::string(quality.substr(0, 1))}, {"quality", InkOf(color)}};
  if (const std::string emblem = FindEmblem("item", name); !emblem.empty())
    inks.emplace("emblem", emblem);
  const char highest = quality.empty() ? '0' : quality[0];
  for (char rank = '2'; rank <= highest; ++rank)
    inks.emplace(std::string("rank") + rank, inks.at("quality"));
  for (int level = LevelIn(name); level > 0; --level)
    inks.emplace("level" + std::to_string(level), "gold");
  const bool isAncient = name.starts_with("千年");
  if (isAncient) inks.emplace("ancient", "gold");
  if (isAncient || name.starts_with("百年")) inks.emplace("aged", "gold");
  return inks;
}

// Paints what is on an item's tile: a drawing of it, or else a medal with its emblem or with the
// first character of its name.
void PaintThing(Brush& brush, std::string_view name, std::string_view quality, Rect place) {
  const Inks inks = InksFor(name, quality);
  if (PaintListed(brush, "items", name, place, Shown::Whole, inks)) return;
  PaintDrawing(brush, "items/medal", place, inks);
  if (!inks.contains("emblem")) WriteName(brush, name);
}

// Paints a sign as a gilded relief with a shadow. Returns false if these words have none.
bool PaintRelief(Brush& brush, std::string_view kind, std::string_view words, Rect place) {
  const float depth = 0.035f * place.size.x;
  const Rect below{place.min + Vec2{0.6f, 1} * depth, place.size};
  return PaintEmblemWithin(brush, kind, words, below, Thin(Rgb(0x120c0a), 0.75f)) &&
         PaintEmblemWithin(brush, kind, words, place, Rgb(0xf6dda0));
}

// Paints a sign of this kind, or the name's first character.
void PaintLightSign(Brush& brush, std::string_view kind, std::string_view name, float part) {
  if (!PaintRelief(brush, kind, name, Middle(brush, part))) WriteName(brush, name);
}

// Removes the quality from words such as "4 御剑术".
std::string_view NameIn(std::string_view words) {
  return words.substr(std::min(words.size(), words.find(' ') + 1));
}

}  // namespace

void PaintItem(Brush& brush, std::string_view name, std::string_view quality) {
  PaintOnTile(brush, quality,
              [&](Brush& thing) { PaintThing(thing, name, quality, Middle(thing, 0.84f)); });
}

void PaintGoods(Brush& brush, std::string_view words) {
  PaintOnShelf(brush, words, [&](Brush& thing, Rect place) {
    PaintThing(thing, NameIn(words), words.substr(0, 1), place);
  });
}

void PaintGift(Brush& brush, std::string_view quality) {
  const Inks inks{{"body", InkOf(PigmentOf(quality))}, {"metal", "gold"}};
  PaintDrawing(brush, "items/chest", Middle(brush, 0.96f), inks);
}

void PaintStones(Brush& brush, std::string_view quality) {
  PaintDrawing(brush, "items/crystal", Middle(brush, 0.96f), InksFor("", quality));
}

void PaintRank(Brush& brush, std::string_view place) {
  static constexpr std::string_view numerals[] = {"一", "二", "三"};
  static constexpr Color metals[] = {Rgb(0xd8a93c), Rgb(0xbcc5c8), Rgb(0xb87a4a)};
  static constexpr Color fields[] = {Rgb(0xa82e28), Rgb(0x35566e), Rgb(0x54433a)};
  const int index = std::clamp(place.empty() ? 0 : place[0] - '1', 0, 2);
  const Rect whole = Middle(brush, 1);
  const Inks inks{{"metal", InkOf(metals[index])}, {"field", InkOf(fields[index])}};
  PaintDrawing(brush, "items/rank", whole, inks);
  const Vec2 middle = whole.min + whole.size * Vec2{0.5f, 0.41f};
  brush.Write(numerals[index], Face::Heading, 0.46f * whole.size.x, middle, lightPaper);
}

// Paints a round plate in the colour of its quality, with a sign in light ink.
void PaintSkill(Brush& brush, std::string_view words) {
  const Color color = PigmentOf(words);
  const Rect plate = Middle(brush, 0.92f);
  const Vec2 middle = plate.Center();
  const float radius = plate.size.x / 2;
  brush.Fill(Disc(middle + Vec2{1, 2.5f}, radius), Thin(ink, 0.45f), 5);
  brush.Fill(Disc(middle, radius), Rgb(0x241c1a));
  brush.Fill(Disc(middle, radius - 1.6f), Mix(color, lightPaper, 0.35f));
  brush.Fill(Disc(middle, radius - 4), Interpolated([=](float x, float y) {
               const float away = std::hypot(x - middle.x, y - middle.y) / radius;
               const float stains = 0.25f * Cloud(x / 20, y / 20, 7);
               return Mix(Mix(color, ink, 0.2f), ink, 0.9f * away * away + stains);
             }));
  PaintLightSign(brush, "skill", NameIn(words), 0.62f);
}

void PaintBeast(Brush& brush, std::string_view words) {
  PaintOnTile(brush, words, [name = NameIn(words)](Brush& beast) {
    if (PaintListed(beast, "items", name, Middle(beast, 0.84f))) return;
    if (!PaintListed(beast, "foes", name, Middle(beast, 0.86f), Shown::Face))
      WriteName(beast, name);
  });
}

// Paints the print of a seal in the colour of its quality, from which a sign is left out.
void PaintTask(Brush& brush, std::string_view words) {
  const Color color = Darker(PigmentOf(words), 0.12f);
  brush.Fill(Rough(Box(Middle(brush, 0.9f), 7), 1.1f, 3), Interpolated([=](float x, float y) {
               return Mix(color, lightPaper, 0.1f + 0.12f * Cloud(x / 14, y / 14, 7));
             }));
  brush.Fill(Rough(Outline(Box(Middle(brush, 0.79f), 4), 1.2f), 0.4f, 5), Thin(lightPaper, 0.8f));
  PaintLightSign(brush, "task", NameIn(words), 0.66f);
}

void PaintNotice(Brush& brush, std::string_view words) {
  const Vec2 size = brush.Size();
  const Color color = PigmentOf(words);
  brush.Fill(Box({{2, 4}, size - Vec2{4, 5}}, 4), Thin(ink, 0.4f), 4);  // the shadow
  brush.Fill(Box(brush.Whole(2), 4), Interpolated(
                                         [=](float x, float y) {
                                           const float weave = 0.16f * Cloud(x / 30, y / 40, 7);
                                           return Mix(Mix(color, lightPaper, 0.22f),
                                                      Darker(color, 0.5f), y / size.y + weave);
                                         },
                                         /*spacing=*/4));
  brush.Fill(Outline(Box(brush.Whole(5.5f), 2), 1.2f), Rgb(0xe0bd70));
  const float side = 0.74f * std::min(size.x, size.y);
  const Rect place{{(size.x - side) / 2, 0.42f * size.y - side / 2}, {side, side}};
  if (!PaintRelief(brush, "task", words, place)) WriteName(brush, NameIn(words));
}

void PaintDeed(Brush& brush, std::string_view name) {
  PaintEmblem(brush, "task", name, Middle(brush, 1), Rgb(0x1d1816));
}

void PaintCornerSeal(Brush& brush) {
  brush.Fill(Rough(Box(brush.Whole(0.5f), 3), 0.4f, 3), Darker(gold, 0.35f));
  brush.Fill(Rough(Box(brush.Whole(1.5f), 2), 0.4f, 3), Darker(sealRed, 0.35f));
}
