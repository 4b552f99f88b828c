#include "theme/People.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

enum class Hair { Knot, Long, Buns, Tail, Wild, Bald };
enum class Wears { Nothing, Flower, Crown, Band, Hat, Cap, Ears, Horns, Antlers };
enum class Holds { Nothing, Sword, Staff, Fan };

constexpr Color black = night, grey = Rgb(0x8e8880), white = Rgb(0xe4ded3), auburn = Rgb(0x5e3021);

// How a person looks.
struct Person {
  std::string_view name;
  Hair hair = Hair::Knot;
  Color hairColor = black;
  Color robe = Rgb(0x3d5a73), trim = Rgb(0xe9dcc2);
  bool isWoman = false, hasBeard = false;
  Wears wears = Wears::Nothing;
  Holds holds = Holds::Nothing;
};

// clang-format off
constexpr Person known[] = {
    {"女童", Hair::Buns, black, Rgb(0xc0625c), Rgb(0xf6e6cc), true, false, Wears::Flower},
    {"男童", Hair::Buns, black, Rgb(0x4a7f98), Rgb(0xf2ead8)},
    {"柳晚汀", Hair::Long, black, Rgb(0x6f93a6), Rgb(0xf2ead8), true, false, Wears::Flower},
    {"石阿磐", Hair::Wild, black, Rgb(0x7c6a52), Rgb(0xd8c7a2), false, false, Wears::Band, Holds::Staff},
    {"苏木槿", Hair::Long, black, Rgb(0x5f8a6a), Rgb(0xf2ead8), true, false, Wears::Flower},
    {"江十七", Hair::Tail, black, Rgb(0x3b4652), Rgb(0x9fb0ba), false, false, Wears::Hat, Holds::Sword},
    {"胡小七", Hair::Long, auburn, Rgb(0xb4623a), Rgb(0xf6e6cc), true, false, Wears::Ears},
    {"铁算盘", Hair::Knot, black, Rgb(0x6a5a34), Rgb(0xd0ab55), false, true, Wears::Cap},
    {"白无涯", Hair::Knot, white, Rgb(0xd6d2c6), Rgb(0x3d5a73), false, true, Wears::Nothing, Holds::Staff},
    {"厉红绫", Hair::Tail, black, Rgb(0x9c2f2d), Rgb(0x2b2420), true, false, Wears::Band, Holds::Sword},
    {"晏问天", Hair::Long, black, Rgb(0x4b3f68), Rgb(0xd0ab55), false, true, Wears::Crown},
    {"牛大壮", Hair::Wild, auburn, Rgb(0x6b4a33), Rgb(0xc9a878), false, false, Wears::Horns, Holds::Staff},
    {"花照晚", Hair::Long, black, Rgb(0xc27f8c), Rgb(0xf8ecdc), true, false, Wears::Flower, Holds::Fan},
    {"祝长风", Hair::Tail, black, Rgb(0x3f6f8c), Rgb(0xf2ead8), false, false, Wears::Band, Holds::Sword},
    {"阿蛮", Hair::Buns, black, Rgb(0x4f8a80), Rgb(0xe7b45c), true},
    {"慧明和尚", Hair::Bald, black, Rgb(0xa8742f), Rgb(0x7a3b24), false, false, Wears::Nothing, Holds::Staff},
    {"墨千机", Hair::Knot, black, Rgb(0x34383c), Rgb(0xb08a3c), false, false, Wears::Cap, Holds::Fan},
    {"冷疏桐", Hair::Long, black, Rgb(0xa9c3cf), Rgb(0x3d5a73), true, false, Wears::Crown, Holds::Sword},
    {"雷惊蛰", Hair::Wild, black, Rgb(0x5b4a86), Rgb(0xe0c04a), false, false, Wears::Band},
    {"赵铁柱", Hair::Wild, black, Rgb(0x5c6b4a), Rgb(0xc9b48a), false, true},
    {"沈玉书", Hair::Knot, black, Rgb(0xcfc3ae), Rgb(0x4d7060), false, false, Wears::Cap, Holds::Fan},
    {"鬼面婆婆", Hair::Knot, grey, Rgb(0x43324a), Rgb(0x7a8a4c), true, false, Wears::Nothing, Holds::Staff},
    {"敖霜", Hair::Long, white, Rgb(0x4f86a3), Rgb(0xe8f0ee), true, false, Wears::Antlers},
    {"曲疏狂", Hair::Wild, grey, Rgb(0x8a8272), Rgb(0x7a3b38), false, true, Wears::Nothing, Holds::Sword},
    {"丁香", Hair::Buns, black, Rgb(0x8f7bb0), Rgb(0xf4eadf), true, false, Wears::Flower},
    {"殷罗衣", Hair::Long, black, Rgb(0x3a2a33), Rgb(0xb3302a), true, false, Wears::Crown, Holds::Fan},
    {"钟离筹", Hair::Knot, grey, Rgb(0x5f6f78), Rgb(0xe9dcc2), false, true, Wears::Cap, Holds::Fan},
    {"金翎", Hair::Tail, auburn, Rgb(0xc08a2c), Rgb(0x7a3b24), true, false, Wears::Crown},
    {"岳沉", Hair::Knot, black, Rgb(0x3c3a3e), Rgb(0x8a6a3c), false, true, Wears::Nothing, Holds::Sword},
    {"云裳", Hair::Long, black, Rgb(0xe2cfd0), Rgb(0x9c6f86), true, false, Wears::Flower},
    {"计无双", Hair::Tail, black, Rgb(0x3f6a5c), Rgb(0xe3d3a4), true, false, Wears::Nothing, Holds::Fan},
    {"青冥子", Hair::Knot, grey, Rgb(0x3d6c70), Rgb(0xe9dcc2), false, true, Wears::Crown, Holds::Sword},
    {"素心", Hair::Long, black, Rgb(0xe8e2d4), Rgb(0x8aa39a), true, false, Wears::Band},
    {"玄归", Hair::Bald, grey, Rgb(0x4a5a44), Rgb(0x9a8a5c), false, true, Wears::Nothing, Holds::Staff},
    {"凤未眠", Hair::Long, auburn, Rgb(0xb23a2c), Rgb(0xe7b45c), true, false, Wears::Crown},
    {"dramanv001", Hair::Long, auburn, Rgb(0x7a4a6a), Rgb(0xf0dcc0), true, false, Wears::Ears},
    {"太初", Hair::Long, white, Rgb(0x2f3350), Rgb(0xd8cfa8), false, false, Wears::Crown, Holds::Staff}};
// clang-format on

struct Costume {
  std::string_view number;
  Color robe, trim;
};
constexpr Costume costumes[] = {{"1001", Rgb(0x4a7f78), Rgb(0xe9dcc2)},
                                {"1002", Rgb(0xe6e1d6), Rgb(0x7d8f9c)},
                                {"1003", Rgb(0xa0392f), Rgb(0xe7b45c)},
                                {"1004", Rgb(0x34373d), Rgb(0xb08a3c)},
                                {"1005", Rgb(0xb4c5d2), Rgb(0x3d5a73)}};

bool Says(std::string_view name, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(
      words, [=](std::string_view word) { return name.find(word) != std::string_view::npos; });
}

// A person's portrait and figure can have different names, for example pifuicon1001 and pifu1001.
// Returns the same name for both, so that they are painted alike.
std::string_view SameFor(std::string_view name) {
  constexpr std::pair<std::string_view, std::string_view> faces[] = {
      {"headIcon6", "nan_1"}, {"headIcon5", "nv_1"}, {"combatphoto25", "dramanv001"}};
  for (const auto& [face, figure] : faces)
    if (name == face) return figure;
  if (name.starts_with("pifu"))
    name.remove_prefix(std::min(name.find_first_of("0123456789"), name.size()));
  return name;
}

// Returns how a person looks. People who aren't in the table `known` get their looks from their
// name: some of its words tell sex and age, and a number computed from it (`seed`) chooses the
// rest.
Person Looks(std::string_view name) {
  name = SameFor(name);
  for (const Person& hero : known)
    if (hero.name == name) return hero;
  // The name of a costume is a number, and can end in "nv" (woman) or "yao" (demon). Costumes with
  // the same number have the same clothes.
  const size_t digits = name.find_first_not_of("0123456789");
  const std::string_view clothes = digits ? name.substr(0, digits) : name;
  static constexpr Color robes[] = {Rgb(0x3d5a73), Rgb(0x7a3b38), Rgb(0x4d7060),
                                    Rgb(0x5f4d74), Rgb(0x8a6a3c), Rgb(0xcfc3ae)};
  unsigned seed = 7;
  for (const char letter : clothes) seed = seed * 31 + static_cast<uint8_t>(letter);
  constexpr size_t paleRobe = 5;  // needs a dark trim
  const size_t robe = seed % std::size(robes);
  Person person{.name = name, .robe = robes[robe]};
  if (robe == paleRobe) person.trim = robes[0];
  for (const Costume& costume : costumes)
    if (costume.number == clothes) person.robe = costume.robe, person.trim = costume.trim;
  person.isWoman = Says(name, {"nv", "女", "娘", "婆", "姑", "姐", "妹", "仙子", "嫂", "夫人"});
  const bool isOld = Says(name, {"老", "婆", "翁", "爷", "长老", "掌门"});
  // Only the player's own figures have other names, such as nan_1 or 1001.
  const bool isChinese = !name.empty() && static_cast<uint8_t>(name[0]) >= 0x80;
  const unsigned haircut = seed / 7 % 4;
  if (Says(name, {"和尚", "僧", "方丈", "净", "慧"}))
    person.hair = Hair::Bald;
  else if (person.isWoman)
    person.hair = Hair::Long;
  else if (isChinese)
    person.hair = haircut == 1 ? Hair::Tail : haircut == 2 ? Hair::Wild : Hair::Knot;
  if (isOld) person.hairColor = grey;
  person.hasBeard = isOld && !person.isWoman;
  if (person.isWoman && !isOld) person.wears = Wears::Flower;
  if (digits && name.ends_with("yao")) {  // a demon has the same face in any costume
    person.isWoman = true;
    person.hair = Hair::Long;
    person.hairColor = auburn;
    person.wears = Wears::Ears;
  }
  return person;
}

// Paints a person who is `tall` units high, with the head at `from`.
class FigurePainter {
 public:
  FigurePainter(Brush& brush, std::string_view name, Vec2 from, float tall)
      : brush(brush), person(Looks(name)), from(from), tall(tall) {
    for (const char letter : name) folds = (folds * 31 + static_cast<uint8_t>(letter)) % 97;
  }
  void Paint(bool isChild = false) {
    const Vec2 top = from;
    const float whole = tall;
    if (isChild) {
      from.y = top.y + 0.29f * whole;
      tall = 0.7f * whole;
    }
    PaintShadow();
    if (person.hair == Hair::Long) PaintLongHair();
    if (person.holds == Holds::Sword) PaintSword();
    if (person.holds == Holds::Staff) PaintStaff();
    PaintRobe();
    if (isChild) {  // a child's head is larger, on a neck at the same height
      from.y = top.y + 0.17f * whole;
      tall = 1.45f * whole;
    }
    PaintHead();
    if (person.holds == Holds::Fan) PaintFan();
  }

 private:
  // Returns a point of the figure. Both numbers are fractions of the figure's height.
  Vec2 At(float across, float down) const { return {from.x + across * tall, from.y + down * tall}; }
  // Stroke and Dot compute only the pixels close to the painted shape, because the whole picture
  // would take longer.
  void Stroke(Vec2 begin, Vec2 end, float width, Color color) {
    const float edge = width * tall / 2 + 3;
    const Vec2 corner{std::min(begin.x, end.x) - edge, std::min(begin.y, end.y) - edge};
    const Vec2 size{std::abs(begin.x - end.x) + 2 * edge, std::abs(begin.y - end.y) + 2 * edge};
    brush.FillWithin({corner, size}, Rough(Line(begin, end, width * tall), 0.3f), color);
  }
  void Dot(Vec2 center, float radius, Color color) {
    const float edge = radius * tall + 3;
    brush.FillWithin({center - Vec2{edge, edge}, {2 * edge, 2 * edge}}, Disc(center, radius * tall),
                     color);
  }
  auto Cloth(float darker) const {
    return Soft(
        [=, robe = person.robe, tall = tall, folds = folds](float x, float y) {
          const float fold = Noise(x / tall * 22, y / tall * 2.5f, folds);
          return Mix(Darker(robe, 0.38f + darker), Mix(robe, lightPaper, 0.22f),
                     0.5f + 0.5f * fold);
        },
        2);
  }

  void PaintShadow() {
    brush.Fill(
        [foot = At(0.02f, 0.965f), tall = tall](float x, float y) {
          const Vec2 here = Vec2{x, y} - foot;
          return std::hypot(here.x, here.y * 5) - tall * 0.19f;
        },
        Thin(ink, 0.35f), 8);
  }

  void PaintRobe() {
    const auto gown = [from = from, tall = tall, isWoman = person.isWoman](float x, float y) {
      const float down = (y - from.y) / tall;
      // Half of the robe's width at this height. It is narrow at the waist, and wide at the
      // shoulders and the hem.
      const float slim = isWoman ? 0.9f : 1.0f;
      const float drawn =
          slim * (down < 0.24f ? 0.045f + 0.06f * std::sqrt(std::max(0.0f, (down - 0.19f) / 0.05f))
                  : down < 0.45f
                      ? 0.105f - 0.14f * (down - 0.24f)
                      : 0.0756f + 0.21f * std::pow((down - 0.45f) / 0.52f, 1.4f) * 0.62f);
      const float wind = 0.035f * std::max(0.0f, down - 0.5f);
      const float hem = 0.965f + 0.008f * Noise(x / tall * 14, 1, 3);
      const float side = std::abs((x - from.x) / tall - wind) - drawn;
      return std::max({side, 0.19f - down, down - hem}) * tall;
    };
    brush.Fill(gown, Thin(ink, 0.85f), 3);
    brush.Fill([=](float x, float y) { return gown(x, y) + 1.4f; }, Cloth(0));
    for (const float side : {-1.0f, 1.0f}) PaintSleeve(side);
    const Color trim = person.trim;
    Stroke(At(-0.045f, 0.2f), At(0.012f, 0.36f), 0.016f, trim);
    Stroke(At(0.045f, 0.2f), At(-0.005f, 0.33f), 0.016f, trim);
    Stroke(At(0.012f, 0.42f), At(0.03f, 0.95f), 0.014f, trim);
    Stroke(At(-0.07f, 0.435f), At(0.072f, 0.435f), 0.034f, Darker(person.robe, 0.55f));
    Stroke(At(0.03f, 0.45f), At(0.045f, 0.64f), 0.011f, sealRed);
  }

  void PaintSleeve(float side) {
    const Vec2 shoulder = At(side * 0.085f, 0.25f), hand = At(side * 0.155f, 0.54f),
               way = hand - shoulder;
    const float squared = way.x * way.x + way.y * way.y;
    const auto arm = [=, tall = tall](float x, float y) {
      const Vec2 here = Vec2{x, y} - shoulder;
      const float part = std::clamp((here.x * way.x + here.y * way.y) / squared, 0.0f, 1.0f);
      const Vec2 off = here - way * part;
      return std::hypot(off.x, off.y) - tall * (0.036f + 0.045f * part * part);
    };
    brush.Fill(arm, Thin(ink, 0.85f), 2);
    brush.Fill([=](float x, float y) { return arm(x, y) + 1.4f; }, Cloth(side > 0 ? 0.1f : 0));
    Dot(At(side * 0.15f, 0.612f), 0.013f, Rgb(0xe8c9a8));
  }

  void PaintLongHair() {
    for (const float side : {-1.0f, 1.0f})
      Stroke(At(side * 0.036f, 0.11f), At(side * 0.068f, 0.33f), 0.044f, person.hairColor);
  }

  void PaintHead() {
    const Color hair = person.hairColor;
    const Color skin = person.hairColor == black ? Rgb(0xecd0b0) : Rgb(0xe6c8a8);
    brush.Fill(Box({At(-0.016f, 0.155f), {0.032f * tall, 0.05f * tall}}, 2), Rgb(0xd9b794));
    if (person.hair == Hair::Knot)  // some of the hair falls on the shoulder
      Stroke(At(-0.045f, 0.1f), At(-0.062f, 0.3f), 0.022f, hair);
    if (person.hair == Hair::Tail) {
      Stroke(At(0.03f, 0.05f), At(0.082f, 0.1f), 0.026f, hair);
      Stroke(At(0.082f, 0.1f), At(0.092f, 0.26f), 0.022f, hair);
    }
    if (person.wears == Wears::Ears)
      for (const float side : {-1.0f, 1.0f}) {
        Stroke(At(side * 0.036f, 0.082f), At(side * 0.056f, 0.026f), 0.03f, hair);
        Stroke(At(side * 0.04f, 0.072f), At(side * 0.053f, 0.036f), 0.012f, Rgb(0xe9b39a));
      }
    if (person.hair != Hair::Bald) Dot(At(0, 0.112f), 0.056f, hair);
    if (person.hair == Hair::Wild)
      for (const auto& [x, y] : {std::pair{-0.064f, 0.116f},
                                 {-0.062f, 0.082f},
                                 {-0.04f, 0.05f},
                                 {-0.008f, 0.04f},
                                 {0.026f, 0.042f},
                                 {0.054f, 0.062f},
                                 {0.066f, 0.098f}})
        Stroke(At(x * 0.5f, 0.1f), At(x, y), 0.03f, hair);
    if (person.hair == Hair::Knot) Dot(At(0, 0.035f), 0.024f, hair);
    if (person.hair == Hair::Long) Dot(At(0.012f, 0.054f), 0.028f, hair);
    if (person.hair == Hair::Buns)
      for (const float side : {-1.0f, 1.0f}) {
        Dot(At(side * 0.05f, 0.062f), 0.028f, hair);
        Stroke(At(side * 0.056f, 0.088f), At(side * 0.066f, 0.15f), 0.01f, person.trim);
      }
    PaintFace(skin);
    PaintHeadgear();
  }

  void PaintFace(Color skin) {
    const bool isBald = person.hair == Hair::Bald;
    brush.Fill(
        [center = At(0.004f, isBald ? 0.113f : 0.125f), tall = tall, isBald](float x, float y) {
          const Vec2 here = Vec2{x, y} - center;
          return std::hypot(here.x * 1.16f, here.y) - tall * (isBald ? 0.055f : 0.045f);
        },
        skin);
    if (isBald && !person.hasBeard)  // the marks of a monk
      for (const float x : {-0.016f, 0.004f, 0.024f}) Dot(At(x, 0.078f), 0.0042f, Rgb(0x8a5a3c));
    if (person.hasBeard) {
      Stroke(At(0.004f, 0.162f), At(0.008f, 0.222f), 0.03f, person.hairColor);
      Stroke(At(0.006f, 0.2f), At(0.01f, 0.25f), 0.014f, person.hairColor);
      for (const float side : {-1.0f, 1.0f})
        Stroke(At(0.004f + side * 0.004f, 0.149f), At(0.004f + side * 0.022f, 0.156f), 0.006f,
               person.hairColor);
    }
    for (const float side : {-1.0f, 1.0f}) {
      const Vec2 inner = At(0.004f + side * 0.012f, 0.124f),
                 outer = At(0.004f + side * 0.027f, 0.121f);
      Stroke(inner, outer, person.isWoman ? 0.007f : 0.006f, black);
      if (!person.isWoman)
        Stroke(inner - Vec2{0, 0.012f * tall}, outer - Vec2{0, 0.014f * tall}, 0.005f,
               person.hairColor == white ? grey : person.hairColor);
    }
    if (person.isWoman) {
      Stroke(At(-0.003f, 0.15f), At(0.011f, 0.15f), 0.007f, Rgb(0xb8433c));
      Dot(At(0.004f, 0.1f), 0.0045f, sealRed);
    }
  }

  void PaintHeadgear() {
    switch (person.wears) {
      case Wears::Flower:
        for (const auto& [x, y] : {std::pair{-0.046f, 0.07f},
                                   {-0.056f, 0.08f},
                                   {-0.036f, 0.08f},
                                   {-0.052f, 0.092f},
                                   {-0.04f, 0.092f}})
          Dot(At(x, y), 0.01f, Rgb(0xd9646a));
        Dot(At(-0.046f, 0.082f), 0.006f, Rgb(0xf0cf6a));
        Stroke(At(0.0f, 0.05f), At(0.062f, 0.036f), 0.006f, gold);
        break;
      case Wears::Crown:
        Stroke(At(-0.03f, 0.068f), At(0.034f, 0.068f), 0.012f, gold);
        for (const float x : {-0.024f, 0.002f, 0.028f})
          Stroke(At(x, 0.066f), At(x * 1.25f, x > 0 && x < 0.01f ? 0.018f : 0.036f), 0.01f, gold);
        Dot(At(0.002f, 0.06f), 0.007f, sealRed);
        break;
      case Wears::Band:
        Stroke(At(-0.046f, 0.094f), At(0.052f, 0.092f), 0.014f, person.trim);
        Stroke(At(0.05f, 0.092f), At(0.086f, 0.13f), 0.009f, person.trim);
        break;
      case Wears::Hat:
        brush.Fill(
            [tip = At(0.003f, 0.022f), tall = tall](float x, float y) {
              const float down = (y - tip.y) / tall;
              return std::max(std::abs(x - tip.x) / tall - down * 1.45f, down - 0.068f) * tall;
            },
            Rgb(0xa98a55));
        Stroke(At(-0.1f, 0.09f), At(0.106f, 0.086f), 0.016f, Rgb(0x8a6c3e));
        break;
      case Wears::Cap:
        brush.Fill(Box({At(-0.044f, 0.022f), {0.094f * tall, 0.062f * tall}}, 0.012f * tall),
                   Rgb(0x2f3338));
        Stroke(At(-0.046f, 0.084f), At(0.052f, 0.084f), 0.012f, Darker(person.trim, 0.1f));
        break;
      case Wears::Horns:
        for (const float side : {-1.0f, 1.0f}) {
          Stroke(At(side * 0.044f, 0.075f), At(side * 0.085f, 0.06f), 0.022f, Rgb(0xd9cdb2));
          Stroke(At(side * 0.085f, 0.06f), At(side * 0.096f, 0.022f), 0.014f, Rgb(0xe9dfc8));
        }
        break;
      case Wears::Antlers:
        for (const float side : {-1.0f, 1.0f}) {
          Stroke(At(side * 0.03f, 0.07f), At(side * 0.056f, 0.012f), 0.01f, Rgb(0x9fd0dc));
          Stroke(At(side * 0.044f, 0.042f), At(side * 0.074f, 0.034f), 0.008f, Rgb(0x9fd0dc));
        }
        break;
      default:
        if (person.hair == Hair::Knot) Stroke(At(-0.045f, 0.036f), At(0.05f, 0.03f), 0.007f, gold);
    }
  }

  void PaintSword() {  // on his back
    Stroke(At(0.075f, 0.16f), At(-0.15f, 0.62f), 0.02f, Rgb(0x4a342a));
    Stroke(At(0.075f, 0.16f), At(0.105f, 0.1f), 0.016f, Rgb(0x2b2420));
    Stroke(At(0.055f, 0.148f), At(0.1f, 0.172f), 0.014f, gold);
  }
  void PaintStaff() {
    Stroke(At(0.17f, 0.16f), At(0.185f, 0.94f), 0.016f, Rgb(0x6b4a33));
    brush.Fill(Outline(Disc(At(0.17f, 0.13f), 0.026f * tall), 0.01f * tall), gold);
  }
  void PaintFan() {
    for (int rib = 0; rib < 9; ++rib) {
      const float angle = -2.5f + 0.2f * static_cast<float>(rib);
      Stroke(At(0.14f, 0.61f), At(0.14f + 0.1f * std::cos(angle), 0.61f + 0.1f * std::sin(angle)),
             0.018f, rib % 2 ? lightPaper : Mix(lightPaper, person.trim, 0.3f));
    }
  }

  Brush& brush;
  const Person person;
  Vec2 from;
  float tall;
  int folds = 7;
};

}  // namespace

void PaintFigure(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const float tall = std::min(size.y, size.x * 1.9f);
  FigurePainter(brush, name, {size.x / 2, size.y - tall}, tall).Paint(Says(name, {"童"}));
}

// Paints a person's portrait. A digit before the name is the hero's quality, which colours the
// frame.
void PaintHead(Brush& brush, std::string_view name) {
  Color frame = Rgb(0x6b5a48);
  if (name.size() > 2 && name[1] == ' ' && name[0] >= '0' && name[0] <= '9') {
    frame = pigments[std::min<size_t>(name[0] - '0', std::size(pigments) - 1)];
    name.remove_prefix(2);
  }
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               return Mix(Mix(lightPaper, frame, 0.25f), Darker(frame, 0.2f),
                          0.25f + 0.4f * y / size.y + 0.2f * Cloud(x / 30, y / 30, 7));
             }));
  FigurePainter(brush, name, {size.x / 2, size.y * 0.05f}, size.y * 3.1f).Paint();
  const auto inside = Box(brush.Whole(5), 2);
  brush.Fill([=](float x, float y) { return -inside(x, y); }, Darker(frame, 0.35f));
  brush.Fill(Outline(Box(brush.Whole(5.5f), 3), 1.2f), Thin(lightPaper, 0.6f));
}
