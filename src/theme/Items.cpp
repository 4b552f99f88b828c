#include "theme/Items.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/Palette.h"
#include "theme/Tile.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// Returns a square in the middle of the picture. Its side is this part of the picture's shorter
// one.
Rect MiddleSquare(const Brush& brush, float part) {
  return SquareAround(brush.Size() * 0.5f, part * std::min(brush.Size().x, brush.Size().y));
}

// Writes the first character of a name in the middle, with a shadow behind it.
void WriteName(Brush& brush, std::string_view name) {
  const Rect place = MiddleSquare(brush, 0.5f);
  const float size = place.size.x;
  const Vec2 middle = place.Center() - Vec2{0, 0.04f * size};
  brush.Write(name, Face::Heading, size, middle + Vec2{1, 2}, WithOpacity(ink, 0.5f));
  brush.Write(name, Face::Heading, size, middle, lightPaper);
}

// Returns the level that an item's name tells: 3 for 三级赤阳石, 2 for 断岳灵剑·二转, and 0 for a
// name without a level. No item has a level above ten.
int LevelIn(std::string_view name) {
  constexpr const char* numerals[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};
  int level = 0;
  for (const char* numeral : numerals) {
    ++level;
    for (const char* word : {"级", "品", "阶", "转"})  // all mean a level
      if (name.find(fmt::format("{}{}", numeral, word)) != name.npos) return level;
  }
  return 0;
}

// Adds a colour by several names: for "level" and 3, they are level1, level2 and level3. So a
// drawing can have parts that are only painted from a certain level on.
void AddSteps(std::string_view name, int count, const std::string& color, Options& options) {
  for (int i = 1; i <= count; ++i) options.emplace(fmt::format("{}{}", name, i), color);
}

// Adds what drawings of herbs show of their age: 百年 is a hundred years, and 千年 a thousand.
void AddAge(std::string_view name, Options& options) {
  const bool isAncient = name.starts_with("千年"), isAged = isAncient || name.starts_with("百年");
  if (isAged) options.emplace("aged", "gold");
  if (isAncient) options.emplace("ancient", "gold");
}

// Returns the options of an item's drawing: colours and texts that it asks for by their names.
// `grade` is the item's quality as a digit, or empty if it has none.
Options OptionsFor(std::string_view itemName, std::string_view grade) {
  // A drawing gets the digit itself, which chooses the shape of an ore, and a colour for it, which
  // is called "quality".
  const std::string color = HexOf(Mix(ColorOfQuality(grade), lightPaper, /*part=*/0.2f));
  Options options{{"grade", std::string(grade)}, {"quality", color}};
  // Better items have more ornaments. A drawing can mark one of them with "rank3". It is only
  // painted if there is an option with this name: an item of grade 3 gets rank1, rank2 and rank3.
  AddSteps("rank", QualityOf(grade), color, options);
  // In the same way, 三级赤阳石 gets level1, level2 and level3, and an old herb gets "aged".
  AddSteps("level", LevelIn(itemName), "gold", options);
  AddAge(itemName, options);
  // An emblem is a sign for what the item is about, such as the skill that a book teaches.
  const std::string emblem = FindEmblem("item", itemName);
  if (!emblem.empty()) options.emplace("emblem", emblem);
  return options;
}

// Paints what is on an item's tile: a drawing of it, or else a medal with its emblem or with the
// first character of its name.
void PaintThing(Brush& brush, std::string_view name, std::string_view quality, Rect place) {
  const Options options = OptionsFor(name, quality);
  if (PaintDrawingFromList(brush, "items", name, place, View::Whole, options)) return;
  PaintDrawing(brush, "items/medal", place, options);
  if (!options.contains("emblem")) WriteName(brush, name);
}

// Removes the quality from words such as "4 御剑术".
std::string_view NameIn(std::string_view words) {
  return words.substr(std::min(words.size(), words.find(' ') + 1));
}

}  // namespace

// Paints an item on a tile. It stands a little above the middle and to the left, because pages show
// its count or its level in the lower right corner.
void PaintItem(Brush& brush, std::string_view name, std::string_view quality) {
  PaintOnTile(brush, quality, [&](Brush& tile) {
    Rect place = MiddleSquare(tile, 0.76f);
    place.min = place.min - Vec2{0.025f, 0.035f} * place.size.x;
    PaintThing(tile, name, quality, place);
  });
}

// Paints the emblem of a title or of a stage of experience on silk of its own colour. `words` are
// the quality, which decides the colour of the frame, and the name, as in "5 百战不殆".
void PaintHonour(Brush& brush, std::string_view words) {
  const std::string_view name = NameIn(words);
  PaintInFrame(brush, ColorOfQuality(words), [&](Brush& picture, Rect place) {
    PaintDrawingFromList(picture, "honours", name, place, View::Whole, OptionsFor(name, ""));
  });
}

// Paints the emblem of an office in a sect, large enough for a list. `words` are its rank, whose
// colour the frame has, and its name, such as "4 护法".
void PaintOffice(Brush& brush, std::string_view words) {
  PaintDrawing(brush, "widgets/office", brush.Whole(), {{"color", HexOf(ColorOfQuality(words))}});
  PaintEmblem(brush, "item", NameIn(words), MiddleSquare(brush, 0.76f), Rgb(0xfff2d2));
}

// Returns a function that paints a thing into a place. `words` are its quality and its name, as in
// "4 御剑术".
static auto PainterOf(std::string_view words) {
  return [=](Brush& brush, Rect place) {
    PaintThing(brush, NameIn(words), /*quality=*/words.substr(0, 1), place);
  };
}

// Paints one of a shop's goods on a shelf. `words` are its quality and its name.
void PaintGoods(Brush& brush, std::string_view words) {
  PaintOnShelf(brush, words, PainterOf(words));
}

// Returns the part of a treasure's picture that its niche takes. The treasures of the player are
// larger than that. The page leaves the same room around the niche.
static Rect NicheOfTreasure(const Brush& brush) {
  constexpr float aside = 6, above = 12;
  return {{aside, above}, brush.Size() - Vec2{2 * aside, above}};
}

// Paints a treasure of the player that has no stars yet. `words` are its quality and its name, such
// as "4 尝草鼎".
void PaintTreasure(Brush& brush, std::string_view words) {
  PaintInGoldenNiche(brush, NicheOfTreasure(brush), /*quality=*/words, StandsOn::Board,
                     PainterOf(words));
}

// Does the same for a treasure with stars, for which it leaves room above the name.
void PaintTreasureWithStars(Brush& brush, std::string_view words) {
  PaintInGoldenNiche(brush, NicheOfTreasure(brush), /*quality=*/words, StandsOn::BoardWithStars,
                     PainterOf(words));
}

// Paints a treasure that the player doesn't own yet.
void PaintMissingTreasure(Brush& brush, std::string_view words) {
  PaintPictureIn(brush, NicheOfTreasure(brush), [=](Brush& niche) {
    PaintInDarkNiche(niche, /*quality=*/words, StandsOn::BoardWithStars, PainterOf(words));
  });
}

// Paints a chest with a reward. `rank` says how precious it is, from "1" to "7".
void PaintGift(Brush& brush, std::string_view rank) {
  constexpr const char* kinds[] = {"wood",   "bronze", "silver",  "lacquer",
                                   "golden", "jade",   "imperial"};
  const int number = std::clamp(NumberIn(rank), 1, static_cast<int>(std::size(kinds)));
  PaintDrawing(brush, "widgets/reward-chest", brush.Whole(), {{kinds[number - 1], switchedOn}});
}

// Paints an egg in a nest. `kind` is 铁 (iron), 木 (wood) or another, and decides its colour.
void PaintNest(Brush& brush, std::string_view kind) {
  const char* shell = kind == "铁" ? "#6f8ca8" : kind == "木" ? "#78a877" : "#cf9158";
  PaintDrawing(brush, "places/nest", brush.Whole(), {{"shell", shell}});
}

// Paints a thing without a tile. `words` are its quality and its name, as in "5 一船灵石".
void PaintWithoutTile(Brush& brush, std::string_view words) {
  PainterOf(words)(brush, MiddleSquare(brush, 0.96f));
}

// How the first three places of a ranking look: the metal of the medal, and the colour of the field
// on it, which the silk behind it has, too.
struct Medal {
  std::string_view numeral;
  Color metal, field;
};

static const Medal& MedalFor(std::string_view place) {
  static constexpr Medal gold{"一", Rgb(0xd8a93c), Rgb(0xa82e28)};
  static constexpr Medal silver{"二", Rgb(0xbcc5c8), Rgb(0x35566e)};
  static constexpr Medal bronze{"三", Rgb(0xb87a4a), Rgb(0x6b4a34)};
  return place == "3" ? bronze : place == "2" ? silver : gold;
}

// Paints the medal for one of the first three players of a ranking: a round mirror of gold, silver
// or bronze between clouds, with the rank on it. `rank` is "1", "2" or "3".
void PaintRank(Brush& brush, std::string_view rank) {
  const Medal& medal = MedalFor(rank);
  const Rect square = MiddleSquare(brush, /*part=*/1);
  PaintDrawing(brush, "items/rank", square,
               {{"metal", HexOf(medal.metal)}, {"field", HexOf(medal.field)}});
  // The field is the disc on the medal. Its middle is above that of the square, since the drawing
  // also has clouds below the disc.
  const Vec2 middleOfField = square.min + square.size * Vec2{0.5f, 0.41f};
  brush.Write(medal.numeral, Face::Heading, 0.46f * square.size.x, middleOfField, lightPaper);
}

// Paints the silk behind one of the first three players of a ranking, or behind a leader of a sect.
// `rank` is "1", "2" or "3". Pages put a medal on its left end. Light comes out from behind the
// medal, and has faded where the texts begin.
void PaintRankRow(Brush& brush, std::string_view rank) {
  const Medal& medal = MedalFor(rank);
  const float height = brush.Size().y;
  const Vec2 middleOfMedal{44, 0.46f * height};  // on all pages, or almost there
  PaintFramed(brush, [&](Brush& silk) {
    const Color dye = Mix(medal.field, medal.metal, 0.12f);
    const Color above = Mix(dye, ink, 0.3f), below = Mix(dye, ink, 0.65f);
    silk.Fill(Everywhere(), Downwards(silk.Whole(), above, below, /*stains=*/0.08f));
    const Rect light = SquareAround(middleOfMedal, /*side=*/0.75f * height);
    const std::string color = HexOf(Mix(medal.metal, lightPaper, 0.4f));
    PaintDrawing(silk, "places/radiance", light, {{"light", color}});
  });
}

// Paints a beast on a tile: a drawing of it, or else a portrait of its head within the border of
// the tile. `words` are its quality and its name, as in "4 雪狼".
void PaintBeast(Brush& brush, std::string_view words) {
  PaintOnTile(brush, words, [name = NameIn(words)](Brush& tile) {
    const bool hasDrawing = PaintDrawingFromList(tile, "items", name, MiddleSquare(tile, 0.84f));
    if (hasDrawing) return;
    const Rect inside = MiddleSquare(tile, 0.8f);
    PaintWithin(tile, Box(inside, /*radius=*/4), [&](Brush& portrait) {
      const bool isDrawn = PaintDrawingFromList(portrait, "foes", name, inside, View::Portrait);
      if (!isDrawn) WriteName(portrait, name);
    });
  });
}

void PaintDeed(Brush& brush, std::string_view name) {
  PaintEmblem(brush, "task", name, MiddleSquare(brush, 1), Rgb(0xe3c88c));
}

// Paints a small red seal. A dark line around its golden rim sets it off from the thing behind it.
void PaintCornerSeal(Brush& brush) {
  brush.Fill(Rough(Box(brush.Whole(), /*radius=*/3.5f), 0.4f), ink);
  brush.Fill(Rough(Box(brush.WithinMargin(1), /*radius=*/2.5f), 0.4f), Mix(gold, lightPaper, 0.3f));
  brush.Fill(Rough(Box(brush.WithinMargin(2), /*radius=*/2), 0.4f), Darker(sealRed, 0.25f));
}
