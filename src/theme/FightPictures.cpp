#include "theme/FightPictures.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Emblem.h"
#include "theme/Palette.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

// How a number that flies up is written.
struct InkLetter {
  std::string_view name;
  Color ink, edge;
};
constexpr Color cream = Rgb(0xfff8e6);
// That of a critical hit is golden with a dark edge, because it lies on dark ink.
constexpr InkLetter inkLetters[] = {
    {"red", Rgb(0xa9241f), cream},    {"gold", Rgb(0xffd677), Rgb(0x2a1210)},
    {"green", Rgb(0x2c6b4a), cream},  {"blue", Rgb(0x2b5a80), cream},
    {"purple", Rgb(0x6a3f7d), cream}, {"grey", Rgb(0x55504a), cream}};

}  // namespace

// Paints a character of a number that flies up, such as "red 7", with an edge around it.
void PaintInkLetter(Brush& brush, std::string_view words) {
  const auto [color, letter] = SplitAtSpace(words);
  const auto* look = std::ranges::find(inkLetters, color, &InkLetter::name);
  if (look == std::end(inkLetters) || letter.empty()) return;
  const Vec2 middle = brush.Size() * 0.5f;
  const float size = brush.Size().y / 1.3f;           // leaves room for the edge
  const float strokes = size / 45, edge = size / 12;  // how much wider they get on all sides
  brush.WriteThick(letter, size, middle, look->edge, edge);
  brush.WriteThick(letter, size, middle, look->edge, edge / 2);  // closes gaps in it
  brush.WriteThick(letter, size, middle, look->ink, strokes);
  const Vec2 towardsLight = Vec2{-0.01f, -0.015f} * size;
  brush.Write(letter, Face::Heading, size, middle + towardsLight, Mix(look->ink, cream, 0.10f));
}

// Paints how a fight has ended: a character in a seal, red after a victory.
void PaintVerdict(Brush& brush, std::string_view character) {
  const Color seal = character == "胜" ? sealRed : Rgb(0x4b4440);
  PaintDrawing(brush, "widgets/verdict", brush.Whole(), {{"seal", InkOf(seal)}});
  const Vec2 middle = brush.Size() * Vec2{0.508f, 0.482f};  // of the seal in the drawing
  const float size = 0.56f * brush.Size().y;
  brush.WriteLarge(character, size, middle + Vec2{2, 2.5f}, Darker(seal, 0.6f));  // the shadow
  brush.WriteLarge(character, size, middle, Rgb(0xfff1cf));
}

void PaintBlade(Brush& brush, std::string_view skill) {
  PaintListed(brush, "blades", skill, brush.Whole());
}

void PaintSpell(Brush& brush, std::string_view skill) {
  if (!PaintListed(brush, "spells", skill, brush.Whole()))
    PaintDrawing(brush, "spells/slash", brush.Whole());
}

// Paints an enemy. The inks change how his drawing usually looks.
static void PaintFoeIn(Rect place, Brush& brush, std::string_view name, const Inks& inks) {
  const bool isKnown = PaintListed(brush, "foes", name, place, View::Whole, inks);
  if (!isKnown) PaintListed(brush, "foes", /*a demon*/ "妖", place, View::Whole, inks);
  brush.DarkenTowardsFeet();
}

void PaintFoe(Brush& brush, std::string_view name) {
  PaintFoeIn(brush.Whole(), brush, name, {});
}

Rect PlaceOfMoving(const Brush& brush, RoomAt room) {
  constexpr float smaller = 0.93f, feet = 0.96f;  // parts of the picture's size
  const Vec2 size = brush.Size();
  const float left = room == RoomAt::Left ? 1 : room == RoomAt::Right ? 0 : 0.5f;
  return {size * (1 - smaller) * Vec2{left, feet}, size * smaller};
}

// Paints an enemy who leans forward to strike, and roars if he has a human face.
void PaintStrikingFoe(Brush& brush, std::string_view name) {
  // His spine bends by 13 degrees for each 100 units above the point 200, 350.
  PaintFoeIn(PlaceOfMoving(brush, RoomAt::Left), brush, name,
             {{"bend", "-13 200 350"}, {"mouth", "roar"}});
}

// Paints an enemy who is thrown back by a blow, with his eyes pressed shut.
void PaintHurtFoe(Brush& brush, std::string_view name) {
  // His spine bends backwards: by 10 degrees for each 100 units above the point 200, 350. Most
  // beasts have lids, which the ink `hurt` closes. The eyes of others get dark.
  PaintFoeIn(PlaceOfMoving(brush), brush, name,
             {{"bend", "10 200 350"},
              {"eyes", "pressed"},
              {"mouth", "ouch"},
              {"eye", "ink"},
              {"hurt", "ink"}});
}

// Paints a small round sign for something that affects a fighter. What has no emblem gets its first
// character.
void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  const float width = brush.Size().x;
  PaintDrawing(brush, "widgets/mark", brush.Whole(), {{"color", InkOf(color)}});
  if (!PaintEmblem(brush, "effect", name, SquareAround(center, 0.7f * width), lightPaper))
    brush.Write(name, Face::Heading, /*size=*/0.575f * width, center, lightPaper);
}
