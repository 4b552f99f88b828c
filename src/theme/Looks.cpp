#include "theme/Looks.h"

#include <algorithm>

using namespace Palette;
using namespace HairColors;

namespace {

struct Costume {
  std::string_view number;
  Color robe, trim = Rgb(0xe9dcc2);
};

// clang-format off
constexpr Costume costumes[] = {{"1001", Rgb(0x4a7f78)}, {"1002", Rgb(0xe6e1d6), Rgb(0x7d8f9c)},
    {"1003", Rgb(0xa0392f), Rgb(0xe7b45c)}, {"1004", Rgb(0x34373d), Rgb(0xb08a3c)},
    {"1005", Rgb(0xb4c5d2), Rgb(0x3d5a73)}};
constexpr Costume usualClothes[] = {{"", Rgb(0x3d5a73)}, {"", Rgb(0x7a3b38)}, {"", Rgb(0x4d7060)},
    {"", Rgb(0x5f4d74)}, {"", Rgb(0x8a6a3c)}, {"", Rgb(0xcfc3ae), Rgb(0x3d5a73)}};
constexpr Person known[] = {
    {"女童", Hair::Buns, black, Rgb(0xc0625c), Rgb(0xf6e6cc), true, false, Wears::Flower},
    {"男童", Hair::Buns, black, Rgb(0x4a7f98), Rgb(0xf2ead8)},
    {"柳晚汀", Hair::Long, black, Rgb(0x6f93a6), Rgb(0xf2ead8), true, false, Wears::Pearls},
    {"石阿磐", Hair::Wild, black, Rgb(0x7c6a52), Rgb(0xd8c7a2), false, false, Wears::Band, Holds::Staff},
    {"苏木槿", Hair::Long, black, Rgb(0x5f8a6a), Rgb(0xf2ead8), true, false, Wears::Butterfly},
    {"江十七", Hair::Tail, black, Rgb(0x3b4652), Rgb(0x9fb0ba), false, false, Wears::Hat, Holds::Sword},
    {"胡小七", Hair::Long, auburn, Rgb(0xb4623a), Rgb(0xf6e6cc), true, false, Wears::Ears},
    {"铁算盘", Hair::Knot, black, Rgb(0x6a5a34), Rgb(0xd0ab55), false, true, Wears::Cap},
    {"白无涯", Hair::Knot, white, Rgb(0xd6d2c6), Rgb(0x3d5a73), false, true, Wears::Nothing, Holds::Staff},
    {"厉红绫", Hair::Tail, black, Rgb(0x9c2f2d), Rgb(0x2b2420), true, false, Wears::Band, Holds::Sword},
    {"晏问天", Hair::Long, black, Rgb(0x4b3f68), Rgb(0xd0ab55), false, true, Wears::Crown},
    {"牛大壮", Hair::Wild, auburn, Rgb(0x6b4a33), Rgb(0xc9a878), false, false, Wears::Horns, Holds::Staff},
    {"花照晚", Hair::Long, black, Rgb(0xc27f8c), Rgb(0xf8ecdc), true, false, Wears::Blossoms, Holds::Fan},
    {"祝长风", Hair::Tail, black, Rgb(0x3f6f8c), Rgb(0xf2ead8), false, false, Wears::Band, Holds::Sword},
    {"阿蛮", Hair::Buns, black, Rgb(0x4f8a80), Rgb(0xe7b45c), true},
    {"慧明和尚", Hair::Bald, black, Rgb(0xa8742f), Rgb(0x7a3b24), false, false, Wears::Nothing, Holds::Staff},
    {"墨千机", Hair::Knot, black, Rgb(0x34383c), Rgb(0xb08a3c), false, false, Wears::Cap, Holds::Fan},
    {"冷疏桐", Hair::Long, black, Rgb(0xa9c3cf), Rgb(0x3d5a73), true, false, Wears::Crown, Holds::Sword},
    {"雷惊蛰", Hair::Tail, black, Rgb(0x5b4a86), Rgb(0xe0c04a), false, false, Wears::Crown},
    {"赵铁柱", Hair::Wild, black, Rgb(0x5c6b4a), Rgb(0xc9b48a), false, true},
    {"沈玉书", Hair::Knot, black, Rgb(0xcfc3ae), Rgb(0x4d7060), false, false, Wears::Band, Holds::Fan},
    {"鬼面婆婆", Hair::Knot, grey, Rgb(0x43324a), Rgb(0x7a8a4c), true, false, Wears::Nothing, Holds::Staff},
    {"敖霜", Hair::Long, white, Rgb(0x4f86a3), Rgb(0xe8f0ee), true, false, Wears::Antlers},
    {"曲疏狂", Hair::Wild, grey, Rgb(0x8a8272), Rgb(0x7a3b38), false, true, Wears::Nothing, Holds::Sword},
    {"丁香", Hair::Buns, black, Rgb(0x8f7bb0), Rgb(0xf4eadf), true, false, Wears::Pearls},
    {"殷罗衣", Hair::Long, black, Rgb(0x3a2a33), Rgb(0xb3302a), true, false, Wears::Comb, Holds::Fan},
    {"钟离筹", Hair::Knot, grey, Rgb(0x5f6f78), Rgb(0xe9dcc2), false, true, Wears::Cap, Holds::Fan},
    {"金翎", Hair::Tail, auburn, Rgb(0xc08a2c), Rgb(0x7a3b24), true, false, Wears::Crown},
    {"岳沉", Hair::Knot, black, Rgb(0x3c3a3e), Rgb(0x8a6a3c), false, true, Wears::Nothing, Holds::Sword},
    {"云裳", Hair::Long, black, Rgb(0xe2cfd0), Rgb(0x9c6f86), true, false, Wears::Tassels},
    {"计无双", Hair::Tail, black, Rgb(0x3f6a5c), Rgb(0xe3d3a4), true, false, Wears::Nothing, Holds::Fan},
    {"青冥子", Hair::Knot, grey, Rgb(0x3d6c70), Rgb(0xe9dcc2), false, true, Wears::Crown, Holds::Sword},
    {"素心", Hair::Long, black, Rgb(0xe8e2d4), Rgb(0x8aa39a), true, false, Wears::Band},
    {"玄归", Hair::Bald, grey, Rgb(0x4a5a44), Rgb(0x9a8a5c), false, true, Wears::Nothing, Holds::Staff},
    {"凤未眠", Hair::Long, auburn, Rgb(0xb23a2c), Rgb(0xe7b45c), true, false, Wears::Crown},
    {"dramanv001", Hair::Long, auburn, Rgb(0x7a4a6a), Rgb(0xf0dcc0), true, false, Wears::Ears},
    {"太初", Hair::Long, white, Rgb(0x2f3350), Rgb(0xd8cfa8), false, false, Wears::Crown, Holds::Staff}};
// clang-format on

bool Says(std::string_view name, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(words, [=](auto word) { return name.find(word) != name.npos; });
}

// Returns whom a picture shows. A person's portrait can have another name than his figure.
std::string_view PersonIn(std::string_view picture) {
  if (picture == "headIcon6") return "nan_1";
  if (picture == "headIcon5") return "nv_1";
  if (picture == "combatphoto25") return "dramanv001";
  if (picture.starts_with("pifu"))  // pifuicon1001 and pifu1001 both show 1001
    picture.remove_prefix(std::min(picture.find_first_of("0123456789"), picture.size()));
  return picture;
}

// Only the player's own figures have names that aren't Chinese, such as nan_1 or 1001.
bool IsPlayer(std::string_view name) {
  return name.empty() || static_cast<uint8_t>(name[0]) < 0x80;
}

// Chooses a haircut. Most men get theirs by the seed, which is computed from their name.
Hair HairOf(std::string_view name, bool isWoman, unsigned seed) {
  const bool isMonk = Says(name, {"和尚", "僧", "方丈", "净", "慧"});
  if (isMonk) return Hair::Bald;
  if (isWoman) return Hair::Long;
  if (IsPlayer(name)) return Hair::Knot;
  constexpr Hair haircuts[] = {Hair::Knot, Hair::Tail, Hair::Wild, Hair::Knot};
  return haircuts[seed / 7 % 4];  // without / 7, it would depend on the colour of the robe
}

// Chooses an ornament by the seed. The player always wears the same.
Wears OrnamentOf(const Person& person, unsigned seed) {
  constexpr Wears forWomen[] = {Wears::Flower, Wears::Pearls,    Wears::Tassels,
                                Wears::Comb,   Wears::Butterfly, Wears::Blossoms};
  constexpr Wears forMen[] = {Wears::Nothing, Wears::Band, Wears::Nothing, Wears::Cap};
  const unsigned choice = IsPlayer(person.name) ? 0 : seed / 29;
  return person.isWoman ? forWomen[choice % std::size(forWomen)]
                        : forMen[choice % std::size(forMen)];
}

// Sets what depends on sex and age, which some words in the name tell. "nv" means 女 (woman).
void AddSexAndAge(Person& person, unsigned seed) {
  const bool isOld = Says(person.name, {"老", "婆", "翁", "爷", "掌门"});
  person.isWoman =
      Says(person.name, {"nv", "女", "娘", "婆", "姑", "姐", "妹", "仙子", "嫂", "夫人"});
  person.hair = HairOf(person.name, person.isWoman, seed);
  if (isOld) person.hairColor = grey;
  person.hasBeard = isOld && !person.isWoman;
  if (!isOld && person.hair != Hair::Bald) person.wears = OrnamentOf(person, seed);
}

}  // namespace

// Returns how the person in a picture looks. People who aren't in the table `known` get their looks
// from their name. A player in a costume is named after its number, with "nv" for a woman and "yao"
// for a demon, such as 1001nv.
Person LooksOf(std::string_view picture) {
  const std::string_view name = PersonIn(picture);
  for (const Person& hero : known)
    if (hero.name == name) return hero;
  const std::string_view costume = name.substr(0, name.find_first_not_of("0123456789"));
  // The seed chooses among the usual clothes and haircuts. A costume has the same colours on men,
  // women and demons, so only its number counts.
  unsigned seed = 7;
  for (const char letter : costume.empty() ? name : costume) seed = seed * 31 + uint8_t(letter);
  const auto found = std::ranges::find(costumes, costume, &Costume::number);
  const Costume& clothes =
      found != std::end(costumes) ? *found : usualClothes[seed % std::size(usualClothes)];
  Person person{.name = name, .robe = clothes.robe, .trim = clothes.trim};
  const bool isDemon = !costume.empty() && name.ends_with("yao");
  if (!isDemon) {
    AddSexAndAge(person, seed);
    return person;
  }
  person.isWoman = true;  // a woman with the ears of a fox
  person.hair = Hair::Long;
  person.hairColor = auburn;
  person.wears = Wears::Ears;
  return person;
}

bool IsChild(std::string_view name) {
  return Says(name, {"童"});
}

// Digits don't count, so that the player keeps his face when he changes his costume.
unsigned SeedOf(const Person& person) {
  unsigned seed = 7;
  for (const char letter : person.name)
    if (const auto byte = static_cast<uint8_t>(letter); byte > '9') seed = seed * 31 + byte;
  return seed;
}

Color SkinOf(const Person& person) {
  return person.isWoman ? Rgb(0xf6e0c8) : Rgb(0xebc9a4);
}
Color ShadowOnSkinOf(const Person& person) {
  return person.isWoman ? Rgb(0xd9a98c) : Rgb(0xc0906a);
}
