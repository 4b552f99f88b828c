#include "theme/People.h"

#include "theme/Curves.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

enum class Hair { Knot, Long, Buns, Tail, Wild, Bald };
enum class Wears {
  Nothing,
  Flower,
  Blossoms,
  Pearls,
  Tassels,
  Butterfly,
  Comb,
  Crown,
  Band,
  Hat,
  Cap,
  Ears,
  Horns,
  Antlers
};
enum class Holds { Nothing, Sword, Staff, Fan };

constexpr Color black = night, grey = Rgb(0x8e8880), white = Rgb(0xe4ded3), auburn = Rgb(0x5e3021);

struct Person {  // how somebody looks
  std::string_view name;
  Hair hair = Hair::Knot;
  Color hairColor = black;
  Color robe = Rgb(0x3d5a73), trim = Rgb(0xe9dcc2);
  bool isWoman = false, hasBeard = false;
  Wears wears = Wears::Nothing;
  Holds holds = Holds::Nothing;
};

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

// The parts of heads. All heads look a little to the right. {0, 0} is the middle of a head, and 1
// is the way from there to the chin.

constexpr Vec2 womansFace[] = {{0.1f, -0.9f},  {0.45f, -0.75f}, {0.63f, -0.35f}, {0.59f, -0.06f},
                               {0.64f, 0.17f}, {0.55f, 0.5f},   {0.36f, 0.82f},  {0.18f, 0.97f},
                               {0.0f, 0.91f},  {-0.32f, 0.67f}, {-0.56f, 0.32f}, {-0.66f, -0.05f},
                               {-0.6f, -0.5f}, {-0.3f, -0.82f}};
constexpr Vec2 mansFace[] = {{0.1f, -0.9f},   {0.46f, -0.75f}, {0.65f, -0.35f}, {0.61f, -0.06f},
                             {0.66f, 0.17f},  {0.6f, 0.54f},   {0.45f, 0.87f},  {0.22f, 1.03f},
                             {-0.03f, 0.99f}, {-0.4f, 0.74f},  {-0.6f, 0.36f},  {-0.67f, -0.05f},
                             {-0.6f, -0.5f},  {-0.3f, -0.82f}};

// The edge of the hair on the forehead, from the far temple to the near one.
constexpr Vec2 hairlines[][6] = {{{0.62f, -0.1f},
                                  {0.55f, -0.5f},
                                  {0.2f, -0.88f},
                                  {-0.3f, -0.6f},
                                  {-0.55f, -0.2f},
                                  {-0.63f, 0.2f}},
                                 {{0.62f, -0.1f},
                                  {0.5f, -0.38f},
                                  {0.1f, -0.56f},
                                  {-0.28f, -0.86f},
                                  {-0.5f, -0.5f},
                                  {-0.63f, 0.1f}},
                                 {{0.62f, -0.1f},
                                  {0.5f, -0.32f},
                                  {0.2f, -0.36f},
                                  {-0.12f, -0.3f},
                                  {-0.45f, -0.28f},
                                  {-0.63f, 0.2f}},
                                 {{0.6f, -0.25f},
                                  {0.5f, -0.64f},
                                  {0.15f, -0.84f},
                                  {-0.3f, -0.76f},
                                  {-0.54f, -0.45f},
                                  {-0.64f, 0}}};
constexpr Vec2 crownOfHair[] = {{-0.72f, 0.25f}, {-0.86f, -0.2f}, {-0.8f, -0.72f}, {-0.45f, -1.14f},
                                {0.08f, -1.28f}, {0.52f, -1.08f}, {0.76f, -0.62f}, {0.73f, -0.05f}};

struct EyeShape {
  float height, slant;  // the outer corner of a slanting eye is higher
};
constexpr EyeShape eyeShapes[] = {{0.17f, 0.03f}, {0.14f, 0.08f}, {0.11f, 0.11f}, {0.15f, -0.02f}};

struct Brow {
  float arch, slant, width;
};
constexpr Brow brows[] = {{0.1f, 0.0f, 0.05f}, {0.06f, 0.04f, 0.06f}, {0.07f, -0.05f, 0.045f}};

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

// Paints a person who is `tall` units high. `top` is above the middle of his head.
class FigurePainter {
 public:
  FigurePainter(Brush& brush, std::string_view name, Vec2 top, float tall)
      : brush(brush), person(LooksOf(name)), top(top), tall(tall) {
    // Digits don't count, so that the player keeps his face when he changes his costume.
    for (const char letter : person.name)
      if (letter > '9' || letter < 0) seed = seed * 31 + static_cast<uint8_t>(letter);
  }
  void Paint() {
    PaintBody();
    PaintHead();
    if (person.holds == Holds::Fan) PaintFan();
  }
  void PaintBody() {
    PaintShadow();
    const bool isLoose = person.hair == Hair::Long || person.hair == Hair::Knot;
    if (isLoose)  // it falls on the back, so the robe covers its end
      FillOnHead({{-0.6f, -0.5f},
                  {-0.85f, 0.3f},
                  {-1.0f, 1.5f},
                  {-1.0f, 2.6f},
                  {0, 2.8f},
                  {0.85f, 2.4f},
                  {0.85f, 1.5f},
                  {0.75f, 0.3f},
                  {0.5f, -0.5f}},
                 Darker(person.hairColor, 0.35f));
    if (person.holds == Holds::Sword) PaintSword();
    if (person.holds == Holds::Staff) PaintStaff();
    PaintRobe();
  }
  void PaintHead() {
    if (person.wears == Wears::Ears) PaintEars();  // before the hair, which covers their lower end
    if (person.hair != Hair::Bald) PaintHairBehind();
    PaintFace();
    if (person.hair != Hair::Bald) PaintHair();
    PaintOrnament();
  }

 private:
  // Returns a point of the figure. Both numbers are fractions of the figure's height.
  Vec2 At(float across, float down) const { return {top.x + across * tall, top.y + down * tall}; }
  // `width` is a fraction of the figure's height. To save time, only pixels near it are computed.
  void Stroke(Vec2 begin, Vec2 end, float width, Color color) {
    const float edge = width * tall / 2 + 3;
    const Vec2 corner{std::min(begin.x, end.x) - edge, std::min(begin.y, end.y) - edge};
    const Vec2 size{std::abs(begin.x - end.x) + 2 * edge, std::abs(begin.y - end.y) + 2 * edge};
    brush.FillWithin({corner, size}, Rough(Line(begin, end, width * tall), 0.3f), color);
  }
  void Dot(Vec2 center, float radius, Color color) {
    const float reach = radius * tall, edge = reach + 3;
    brush.FillWithin({center - Vec2{edge, edge}, {2 * edge, 2 * edge}}, Disc(center, reach), color);
  }
  void StrokeBothSides(Vec2 begin, Vec2 end, float width, Color color) {
    for (const float side : {-1.0f, 1.0f})
      Stroke(At(side * begin.x, begin.y), At(side * end.x, end.y), width, color);
  }
  // Paints a piece of cloth whose edge runs through some places of the figure.
  void PaintCloth(std::vector<Vec2> corners, Color color) {
    for (Vec2& corner : corners) corner = OnBody(corner);
    const Rect region = Around(corners, 3);
    const Rect shown = Common(region, brush.Whole());  // a portrait shows only the shoulders
    if (shown.size.x <= 0 || shown.size.y <= 0) return;
    const Field shape(shown, /*step=*/{2, 2}, Blob(corners));  // computes few points, to save time
    const auto withoutSeam = Distance([=](float x, float y) { return shape(x, y) + 1.1f; });
    const auto folds = [=, tall = tall, fold = static_cast<int>(seed % 97)](float x, float y) {
      const float across = (x - region.min.x) / region.size.x;  // the light comes from the left
      const float light = 0.75f - 0.55f * across + 0.3f * Noise(x / tall * 20, y / tall * 3, fold);
      return Mix(Darker(color, 0.35f), Mix(color, lightPaper, 0.25f),
                 std::clamp(light, 0.0f, 1.0f));
    };
    brush.FillWithin(shown, Distance(shape), Darker(color, 0.7f), /*softness=*/1.5f);
    brush.FillWithin(shown, withoutSeam, Soft(folds, /*spacing=*/4));
  }
  // Women are a little slimmer.
  Vec2 OnBody(Vec2 place) const { return At(place.x * (person.isWoman ? 0.92f : 1.0f), place.y); }
  void Draw(Curve curve, Color color) {
    curve = {OnBody(curve.from), OnBody(curve.over), OnBody(curve.to), curve.startWidth * tall,
             curve.endWidth * tall};
    const float width = std::max(curve.startWidth, curve.endWidth);
    brush.FillWithin(Around({curve.from, curve.over, curve.to}, width + 1), ::Stroke(curve), color);
  }
  // A fold is a dark stroke, with a light one where the cloth rises beside it.
  void DrawFold(Vec2 from, Vec2 over, Vec2 to, Color cloth) {
    const Vec2 beside{0.008f, 0};
    Draw({from - beside, over - beside, to - beside, 0.003f, 0.007f},
         Thin(Mix(cloth, lightPaper, 0.55f), 0.4f));
    Draw({from, over, to, 0.008f, 0.0015f}, Thin(Darker(cloth, 0.6f), 0.7f));
  }

  void PaintShadow() {  // a flat oval on the ground, around the feet
    const auto oval = [foot = At(-0.02f, 0.965f), radius = tall * 0.19f](float x, float y) {
      return std::hypot(x - foot.x, (y - foot.y) * 5) - radius;  // 5 times as wide as high
    };
    brush.FillWithin(Around({At(-0.02f, 0.965f)}, tall * 0.19f + 8), oval, Thin(ink, 0.35f),
                     /*softness=*/8);
  }

  // Paints the robe. The wind blows its skirt and ribbons to the left.
  void PaintRobe() {
    if (person.isWoman) PaintShawl();
    PaintRibbon({-0.03f, 0.44f}, {-0.17f, 0.58f}, {-0.25f, 0.74f});
    PaintSkirt();
    PaintCloth({{-0.03f, 0.19f},
                {-0.075f, 0.212f},
                {-0.108f, 0.25f},
                {-0.085f, 0.34f},
                {-0.064f, 0.44f},
                {0.064f, 0.44f},
                {0.085f, 0.34f},
                {0.108f, 0.25f},
                {0.075f, 0.212f},
                {0.03f, 0.19f}},
               person.robe);
    PaintBelt();
    PaintLoweredSleeve();
    const bool holdsStaff = person.holds == Holds::Staff;
    holdsStaff ? PaintSleeveAtStaff() : PaintRaisedSleeve();
    PaintNeck();
    PaintCollar();
    if (!holdsStaff) PaintHand({0.04f, 0.335f});
  }
  void PaintShawl() {  // a long thin cloth that hangs from both arms and floats in the wind
    const Color silk = Mix(person.robe, lightPaper, 0.6f), edge = Darker(silk, 0.5f);
    for (const auto& [color, wider] : {std::pair{edge, 0.004f}, {silk, 0.0f}}) {
      Draw({{0.13f, 0.4f}, {0.3f, 0.5f}, {0.2f, 0.68f}, 0.02f + wider, 0.036f + wider}, color);
      Draw({{0.2f, 0.68f}, {0.13f, 0.8f}, {0.235f, 0.9f}, 0.036f + wider, 0.012f + wider}, color);
      Draw({{-0.12f, 0.33f}, {-0.3f, 0.36f}, {-0.2f, 0.57f}, 0.02f + wider, 0.036f + wider}, color);
    }
  }
  void PaintSkirt() {
    const Color inner = Mix(person.trim, lightPaper, 0.25f);
    PaintCloth({{-0.04f, 0.46f},
                {-0.1f, 0.8f},
                {-0.13f, 0.955f},
                {-0.03f, 0.975f},
                {0.07f, 0.965f},
                {0.08f, 0.8f},
                {0.04f, 0.46f}},
               inner);
    for (const float x : {-0.06f, -0.02f, 0.02f})
      DrawFold({0.01f, 0.55f}, {x * 0.3f, 0.75f}, {x, 0.95f}, inner);
    // Two halves of the outer robe, which is open in front.
    PaintCloth({{0.01f, 0.43f},
                {0.064f, 0.43f},
                {0.095f, 0.58f},
                {0.11f, 0.76f},
                {0.14f, 0.935f},
                {0.09f, 0.955f},
                {0.045f, 0.95f},
                {0.045f, 0.78f},
                {0.03f, 0.6f}},
               person.robe);
    PaintCloth({{-0.064f, 0.43f},
                {0.03f, 0.43f},
                {0.01f, 0.6f},
                {-0.03f, 0.78f},
                {-0.085f, 0.95f},
                {-0.15f, 0.955f},
                {-0.235f, 0.915f},
                {-0.16f, 0.76f},
                {-0.095f, 0.58f}},
               person.robe);
    for (const float part : {0.0f, 0.25f, 0.5f, 0.75f})  // from the belt to the hem
      DrawFold({-0.05f + 0.05f * part, 0.45f}, {-0.07f + 0.07f * part, 0.68f},
               {-0.19f + 0.11f * part, 0.9f + 0.02f * part}, person.robe);
    for (const float x : {0.07f, 0.095f})
      DrawFold({x * 0.5f + 0.01f, 0.45f}, {x * 0.9f, 0.68f}, {x + 0.015f, 0.92f}, person.robe);
    PaintBorder({{0.022f, 0.46f}, {0.01f, 0.68f}, {-0.082f, 0.94f}, 0.012f, 0.018f});
    PaintBorder({{-0.09f, 0.942f}, {-0.155f, 0.955f}, {-0.222f, 0.908f}, 0.018f, 0.016f});
    PaintBorder({{0.03f, 0.6f}, {0.05f, 0.75f}, {0.05f, 0.94f}, 0.01f, 0.016f});
    PaintBorder({{0.052f, 0.942f}, {0.09f, 0.952f}, {0.132f, 0.928f}, 0.016f, 0.016f});
  }
  // Paints a band with a row of golden stitches.
  void PaintBorder(Curve band) {
    Draw({band.from, band.over, band.to, band.startWidth + 0.004f, band.endWidth + 0.004f},
         Darker(person.robe, 0.6f));
    Draw(band, person.trim);
    const float length = std::hypot(band.to.x - band.from.x, band.to.y - band.from.y);
    const int stitches = static_cast<int>(length / 0.02f);
    for (int i = 0; i < stitches; ++i) {
      const Vec2 place = OnBody(band.At((static_cast<float>(i) + 0.5f) / stitches));
      Dot(place, 0.0036f, Darker(gold, 0.15f));
    }
  }
  // Paints two crossing collars, each with a white one below it.
  void PaintCollar() {
    const Color seam = Darker(person.robe, 0.6f);
    const Curve below{{0.035f, 0.19f}, {0.03f, 0.245f}, {0.0f, 0.29f}, 0.012f, 0.018f};
    const Curve above{{-0.035f, 0.19f}, {-0.025f, 0.27f}, {0.036f, 0.41f}, 0.012f, 0.022f};
    for (const Curve& collar : {below, above}) {
      const Vec2 inwards{collar.from.x > 0 ? -0.011f : 0.011f, -0.004f};
      Draw({collar.from + inwards, collar.over + inwards, collar.to + inwards, 0.01f, 0.012f},
           lightPaper);
      Draw({collar.from, collar.over, collar.to, collar.startWidth + 0.005f,
            collar.endWidth + 0.005f},
           seam);
      Draw(collar, person.trim);
    }
  }
  void PaintBelt() {
    const Color belt = Darker(person.robe, 0.55f);
    Draw({{-0.062f, 0.428f}, {0, 0.445f}, {0.062f, 0.428f}, 0.036f, 0.036f}, belt);
    for (const float edge : {-0.014f, 0.014f})
      Draw({{-0.064f, 0.428f + edge}, {0, 0.445f + edge}, {0.064f, 0.428f + edge}, 0.003f, 0.003f},
           gold);
    Dot(At(0.012f, 0.437f), 0.014f, gold);
    Dot(At(0.012f, 0.437f), 0.009f, jade);
    PaintRibbon({0.015f, 0.45f}, {0.0f, 0.56f}, {-0.06f, 0.7f});
  }
  void PaintRibbon(Vec2 from, Vec2 over, Vec2 to) {
    const Vec2 end = to + Vec2{0.012f, 0.07f};
    Draw({from, over, to, 0.01f, 0.018f}, Darker(sealRed, 0.1f));
    Draw({to, to + Vec2{-0.025f, 0.03f}, end, 0.018f, 0.008f}, Darker(sealRed, 0.3f));
  }
  void PaintLoweredSleeve() {
    Dot(OnBody({-0.155f, 0.585f}), 0.014f, Skin());
    PaintCloth({{-0.035f, 0.193f},
                {-0.078f, 0.21f},
                {-0.116f, 0.25f},
                {-0.142f, 0.35f},
                {-0.18f, 0.47f},
                {-0.24f, 0.6f},
                {-0.19f, 0.635f},
                {-0.13f, 0.57f},
                {-0.1f, 0.45f},
                {-0.078f, 0.33f},
                {-0.06f, 0.25f}},
               person.robe);
    for (const float part : {0.0f, 0.4f, 0.8f})  // from the elbow
      DrawFold({-0.205f + 0.06f * part, 0.61f - 0.02f * part}, {-0.145f, 0.47f},
               {-0.122f + 0.02f * part, 0.34f + 0.05f * part}, person.robe);
    PaintBorder({{-0.23f, 0.598f}, {-0.175f, 0.635f}, {-0.128f, 0.56f}, 0.014f, 0.012f});
  }
  void PaintRaisedSleeve() {
    PaintCloth({{0.035f, 0.193f},
                {0.078f, 0.21f},
                {0.118f, 0.25f},
                {0.148f, 0.34f},
                {0.168f, 0.43f},
                {0.18f, 0.56f},
                {0.125f, 0.6f},
                {0.085f, 0.5f},
                {0.048f, 0.39f},
                {0.05f, 0.33f},
                {0.07f, 0.285f},
                {0.055f, 0.235f}},
               person.robe);
    for (const float part : {0.0f, 0.4f, 0.8f})
      DrawFold({0.165f - 0.07f * part, 0.585f - 0.05f * part}, {0.14f - 0.03f * part, 0.46f},
               {0.145f - 0.05f * part, 0.36f + 0.03f * part}, person.robe);
    DrawFold({0.066f, 0.375f}, {0.1f, 0.385f}, {0.14f, 0.35f}, person.robe);
    PaintBorder({{0.05f, 0.345f}, {0.06f, 0.47f}, {0.118f, 0.588f}, 0.012f, 0.014f});
  }
  // Two fingers are raised, as for a spell.
  void PaintHand(Vec2 place) {
    const Color edge = Darker(SkinInShadow(), 0.3f);
    for (const auto& [color, wider] : {std::pair{edge, 0.004f}, {Skin(), 0.0f}}) {
      Draw({place + Vec2{0.012f, 0.012f}, place, place + Vec2{-0.004f, -0.01f}, 0.022f + wider,
            0.02f + wider},
           color);
      for (const float finger : {-0.008f, 0.0f})
        Draw({place + Vec2{finger, -0.01f}, place + Vec2{finger, -0.03f},
              place + Vec2{finger - 0.003f, -0.045f}, 0.008f + wider, 0.005f + wider},
             color);
    }
  }
  void PaintSleeveAtStaff() {
    PaintCloth({{0.035f, 0.193f},
                {0.078f, 0.21f},
                {0.118f, 0.25f},
                {0.15f, 0.34f},
                {0.185f, 0.4f},
                {0.19f, 0.45f},
                {0.175f, 0.56f},
                {0.13f, 0.58f},
                {0.1f, 0.45f},
                {0.08f, 0.33f},
                {0.058f, 0.24f}},
               person.robe);
    for (const float part : {0.0f, 0.5f, 1.0f})
      DrawFold({0.13f + 0.03f * part, 0.565f}, {0.125f + 0.02f * part, 0.44f},
               {0.11f + 0.03f * part, 0.34f + 0.04f * part}, person.robe);
    Dot(OnBody({0.188f, 0.405f}), 0.014f, Skin());
    PaintBorder({{0.188f, 0.42f}, {0.2f, 0.5f}, {0.165f, 0.57f}, 0.012f, 0.014f});
  }

  static constexpr float headSize = 0.057f;  // a fraction of the person's height
  Vec2 OnHead(Vec2 place) const {
    return At(0.002f + place.x * headSize, 0.117f + place.y * headSize);
  }
  float HeadUnits(float length) const { return length * headSize * tall; }
  // Fills a shape whose edge runs through some places on the head.
  void FillOnHead(std::vector<Vec2> corners, Color color, float softness = 0) {
    for (Vec2& corner : corners) corner = OnHead(corner);
    const float soft = HeadUnits(softness);
    brush.FillWithin(Around(corners, soft + 2), Blob(corners), color, soft);
  }
  void DrawOnHead(Curve curve, Color color) {
    curve = {OnHead(curve.from), OnHead(curve.over), OnHead(curve.to), HeadUnits(curve.startWidth),
             HeadUnits(curve.endWidth)};
    const float width = std::max(curve.startWidth, curve.endWidth);
    brush.FillWithin(Around({curve.from, curve.over, curve.to}, width + 1), ::Stroke(curve), color);
  }
  void DotOnHead(Vec2 place, float radius, Color color, float softness = 0) {
    const Vec2 middle = OnHead(place);
    const float soft = HeadUnits(softness), reach = HeadUnits(radius);
    brush.FillWithin(Around({middle}, reach + soft + 1), Disc(middle, reach), color, soft);
  }
  static Rect Common(const Rect& a, const Rect& b) {
    const Vec2 least{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
    const Vec2 most{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
    return {least, most - least};
  }
  // Returns the smallest rectangle that holds all points, and `margin` around them.
  static Rect Around(const std::vector<Vec2>& points, float margin) {
    Vec2 least = points[0], most = points[0];
    for (const Vec2 point : points) {
      least = {std::min(least.x, point.x), std::min(least.y, point.y)};
      most = {std::max(most.x, point.x), std::max(most.y, point.y)};
    }
    return {least - Vec2{margin, margin}, most - least + Vec2{2 * margin, 2 * margin}};
  }

  Color Skin() const { return person.isWoman ? Rgb(0xf6e0c8) : Rgb(0xebc9a4); }
  Color SkinInShadow() const { return person.isWoman ? Rgb(0xd9a98c) : Rgb(0xc0906a); }

  // The colour of single strands: dark in white and grey hair, light in black hair.
  Color Strand() const {
    const bool isLight = person.hairColor == white || person.hairColor == grey;
    return isLight ? Darker(person.hairColor, 0.4f) : Mix(person.hairColor, Rgb(0xb9c3cc), 0.42f);
  }
  bool IsOld() const {
    return person.hairColor == grey || (person.hairColor == white && person.hasBeard);
  }

  void PaintNeck() {
    const float half = person.isWoman ? 0.27f : 0.36f;
    FillOnHead({{0.05f - half, 0.5f},
                {0.1f + half, 0.5f},
                {0.08f + half, 1.35f},
                {0.4f, 1.62f},
                {0.05f, 2.1f},
                {-0.34f, 1.62f},
                {0.02f - half, 1.35f}},
               Skin());
    FillOnHead({{0.06f - half, 0.5f},
                {0.08f + half, 0.5f},
                {0.07f + half, 1.2f},
                {0.2f, 1.45f},
                {0.03f - half, 1.12f}},
               SkinInShadow(), 0.08f);  // the shadow of the chin
  }

  // Paints the hair that the head and the face will partly cover.
  void PaintHairBehind() {
    const Color hair = Darker(person.hairColor, 0.15f);
    if (person.hair == Hair::Knot || person.hair == Hair::Long) {
      FillOnHead({{-0.3f, -0.9f},
                  {-0.8f, -0.6f},
                  {-0.9f, 0.1f},
                  {-1.02f, 0.9f},
                  {-1.12f, 1.7f},
                  {-0.86f, 2.7f},
                  {-0.62f, 1.9f},
                  {-0.4f, 0.9f},
                  {-0.3f, 0}},
                 hair);
      FillOnHead({{0.3f, -0.9f},
                  {0.72f, -0.5f},
                  {0.78f, 0.2f},
                  {0.88f, 1.0f},
                  {0.86f, 1.9f},
                  {0.62f, 1.5f},
                  {0.44f, 0.8f},
                  {0.3f, 0}},
                 hair);
      for (const float x : {-0.95f, -0.82f, 0.76f})  // strands
        DrawOnHead({{x * 0.9f, -0.1f}, {x, 0.9f}, {x * 1.04f, 1.8f}, 0.025f, 0.01f},
                   Thin(Strand(), 0.6f));
    }
    if (person.hair == Hair::Tail) {  // it swings behind the near shoulder
      DrawOnHead({{-0.3f, -1.0f}, {-1.5f, -1.3f}, {-1.35f, 0.6f}, 0.4f, 0.42f}, hair);
      DrawOnHead({{-1.35f, 0.5f}, {-1.3f, 1.5f}, {-1.7f, 2.2f}, 0.42f, 0.03f}, hair);
    }
    if (person.hair == Hair::Wild)
      for (int tip = 0; tip < 9; ++tip) {
        const float angle = 2.5f + 0.47f * static_cast<float>(tip);
        const Vec2 way{std::cos(angle), std::sin(angle)};
        DrawOnHead({way * 0.6f, way * 1.1f, {way.x * 1.3f - 0.12f, way.y * 1.45f}, 0.5f, 0.02f},
                   hair);
      }
  }

  void PaintHair() {
    const Color hair = person.hairColor;
    PaintHairOnTop();
    const bool isCombedBack = person.hair == Hair::Knot || person.hair == Hair::Tail;
    const auto& hairline = hairlines[isCombedBack && !person.isWoman ? 3 : seed / 3 % 3];
    std::vector<Vec2> edge(std::begin(crownOfHair), std::end(crownOfHair));
    edge.insert(edge.end(), std::begin(hairline), std::end(hairline));
    FillOnHead(edge, hair);
    PaintStrands();
    // Two loose locks beside the face.
    DrawOnHead({{-0.66f, -0.2f}, {-0.86f, 0.6f}, {-0.56f, 1.35f}, 0.17f, 0.02f}, hair);
    DrawOnHead({{0.66f, -0.3f}, {0.8f, 0.35f}, {0.62f, 0.95f}, 0.1f, 0.015f}, hair);
  }
  // Paints strands from the crown to both sides. Each is lighter where the light falls on it.
  void PaintStrands() {
    constexpr int count = 14;
    const Color light = Strand();
    for (int i = 0; i < count; ++i) {
      const float part = static_cast<float>(i) / (count - 1), side = part * 2 - 1;
      const Curve strand{{0.12f + 0.2f * side, -1.2f + 0.1f * std::abs(side)},
                         {0.05f + 0.75f * side, -1.1f + 0.2f * (1 - std::abs(side))},
                         {0.02f + 0.76f * side, -0.2f - 0.75f * (1 - std::abs(side))},
                         0.02f,
                         0.01f};
      DrawOnHead(strand, Thin(light, 0.35f));
      DrawOnHead({strand.At(0.35f), strand.At(0.48f), strand.At(0.6f), 0.05f, 0.03f},
                 Thin(light, 0.7f));
    }
  }
  void PaintHairOnTop() {
    const Color hair = person.hairColor, light = Strand();
    const auto paintBun = [&](Vec2 middle, float radius) {
      DotOnHead(middle, radius, hair);
      for (const float turn : {0.35f, 0.62f, 0.85f})  // strands wound around it
        DrawOnHead({middle + Vec2{-radius * turn, radius * 0.3f},
                    middle + Vec2{-radius * 0.2f, -radius * 1.5f * turn},
                    middle + Vec2{radius * turn, radius * 0.2f}, 0.03f, 0.015f},
                   Thin(light, 0.7f));
    };
    if (person.hair == Hair::Buns)
      for (const float side : {-1.0f, 1.0f}) {
        paintBun({side * 0.78f, -1.0f}, 0.42f);
        DrawOnHead({{side * 0.84f, -0.7f}, {side * 1.1f, -0.1f}, {side * 0.95f, 0.5f}, 0.1f, 0.05f},
                   sealRed);
      }
    if (person.hair == Hair::Knot) paintBun({0.02f, -1.48f}, 0.36f);
    if (person.hair != Hair::Long) return;
    if (!person.isWoman) return paintBun({0, -1.4f}, 0.3f);
    const int shape = static_cast<int>(seed / 5 % 3);
    if (shape == 0) paintBun({-0.1f, -1.46f}, 0.42f);
    if (shape == 1) {  // two loops
      paintBun({-0.42f, -1.38f}, 0.34f);
      paintBun({0.32f, -1.42f}, 0.3f);
    }
    if (shape == 2) {  // a high bun on a lower one
      paintBun({-0.25f, -1.3f}, 0.4f);
      paintBun({0.08f, -1.66f}, 0.28f);
    }
  }

  void PaintFace() {
    const auto& shape = person.isWoman ? womansFace : mansFace;
    const std::vector<Vec2> edge(std::begin(shape), std::end(shape));
    std::vector<Vec2> outline = edge;
    for (Vec2& corner : outline) corner = corner * 1.035f;
    const bool isBald = person.hair == Hair::Bald;
    const Color dark = Darker(SkinInShadow(), 0.45f);
    if (person.hair != Hair::Long && person.hair != Hair::Knot) PaintEar();
    if (isBald) FillBaldCrown(/*margin=*/0.025f, dark);
    FillOnHead(outline, dark);
    FillOnHead(edge, Skin());
    if (isBald) PaintBaldCrown();
    DotOnHead({-0.3f, 0.42f}, 0.14f, Thin(Rgb(0xe07f6c), person.isWoman ? 0.4f : 0.22f), 0.34f);
    DotOnHead({0.48f, 0.42f}, 0.07f, Thin(Rgb(0xe07f6c), person.isWoman ? 0.4f : 0.22f), 0.24f);
    PaintEye({0.06f, 0.13f}, {-0.37f, 0.11f});
    PaintEye({0.32f, 0.13f}, {0.575f, 0.11f});
    PaintNose();
    PaintMouth();
    if (IsOld()) PaintWrinkles();
    if (person.hasBeard) PaintBeard();
    if (person.wears == Wears::Flower) DotOnHead({0.2f, -0.3f}, 0.05f, sealRed);  // a painted spot
  }
  void PaintEar() {  // the near one; the other is behind the face
    FillOnHead(
        {{-0.55f, -0.14f}, {-0.76f, -0.2f}, {-0.84f, 0.02f}, {-0.72f, 0.36f}, {-0.56f, 0.4f}},
        Darker(SkinInShadow(), 0.45f));
    FillOnHead({{-0.55f, -0.1f}, {-0.74f, -0.16f}, {-0.8f, 0.02f}, {-0.7f, 0.32f}, {-0.56f, 0.36f}},
               Skin());
    DrawOnHead({{-0.74f, -0.06f}, {-0.74f, 0.12f}, {-0.66f, 0.22f}, 0.04f, 0.03f}, SkinInShadow());
  }
  void FillBaldCrown(float margin, Color color) {
    const float m = margin;
    FillOnHead({{-0.64f - m, -0.05f},
                {-0.7f - m, -0.45f},
                {-0.5f - m, -0.93f - m},
                {0.02f, -1.14f - m},
                {0.48f + m, -0.96f - m},
                {0.66f + m, -0.5f},
                {0.6f + m, -0.15f},
                {0, 0}},
               color);
  }
  void PaintBaldCrown() {
    FillBaldCrown(/*margin=*/0, Skin());
    DotOnHead({-0.2f, -0.85f}, 0.12f, Thin(white, 0.6f), 0.2f);
    for (const float x : {0.0f, 0.2f, 0.4f}) DotOnHead({x, -0.75f}, 0.045f, Rgb(0x8a5a3c));
  }
  // Paints an eye between two corners, and the eyebrow above it.
  void PaintEye(Vec2 inner, Vec2 outer) {
    const EyeShape shape = eyeShapes[seed / 11 % std::size(eyeShapes)];
    const float open = person.isWoman ? shape.height : shape.height * 0.75f;
    outer.y -= shape.slant;
    const Vec2 middle = (inner + outer) * 0.5f, up{0, -open};
    const float width = std::abs(outer.x - inner.x);
    FillOnHead({inner, middle + up * 0.9f, outer, middle + Vec2{0, open * 0.55f}}, Rgb(0xfdf7ec));
    const Vec2 iris = middle + Vec2{0.02f, -open * 0.2f};
    DotOnHead(iris, open * 0.72f, Rgb(0x2a1c17));
    DotOnHead(iris + Vec2{0, open * 0.3f}, open * 0.32f, Rgb(0x7a5138), 0.05f);
    DotOnHead(iris + Vec2{-0.035f, -open * 0.25f}, open * 0.2f, Rgb(0xffffff));
    DrawOnHead(
        {inner, middle + up * 2.0f, outer + Vec2{0, -0.01f}, 0.03f, person.isWoman ? 0.09f : 0.07f},
        black);
    DrawOnHead(
        {middle + Vec2{0, open * 0.62f}, middle + Vec2{0, open * 0.62f}, outer, 0.012f, 0.025f},
        Thin(Rgb(0x6b4030), 0.7f));
    const Brow brow = brows[seed / 17 % std::size(brows)];
    const float thick = person.isWoman ? brow.width : brow.width * 1.9f,
                above = person.isWoman ? 0.3f : 0.25f;
    const Color color = person.hairColor == white ? grey : person.hairColor;
    DrawOnHead({inner - Vec2{0, above + 0.04f}, middle - Vec2{0, above + 2 * brow.arch},
                outer - Vec2{-0.1f * (outer.x - inner.x) / width, above - 0.08f + brow.slant},
                thick, thick * 0.3f},
               Thin(color, 0.85f));
  }
  void PaintNose() {
    DrawOnHead({{0.25f, 0.02f}, {0.3f, 0.25f}, {0.36f, 0.45f}, 0.02f, 0.05f},
               Thin(SkinInShadow(), 0.8f));
    DrawOnHead({{0.2f, 0.5f}, {0.28f, 0.54f}, {0.35f, 0.48f}, 0.02f, 0.03f},
               Darker(SkinInShadow(), 0.25f));
  }
  void PaintWrinkles() {
    const Color line = Thin(Darker(SkinInShadow(), 0.2f), 0.8f);
    DrawOnHead({{0.12f, 0.5f}, {-0.05f, 0.6f}, {-0.06f, 0.78f}, 0.015f, 0.035f}, line);
    DrawOnHead({{0.38f, 0.5f}, {0.47f, 0.6f}, {0.45f, 0.76f}, 0.015f, 0.03f}, line);
    DrawOnHead({{-0.32f, 0.24f}, {-0.16f, 0.36f}, {0.02f, 0.28f}, 0.015f, 0.025f}, line);
    DrawOnHead({{0.34f, 0.28f}, {0.44f, 0.35f}, {0.54f, 0.24f}, 0.015f, 0.025f}, line);
    for (const float y : {-0.46f, -0.56f})
      DrawOnHead({{-0.15f, y}, {0.15f, y + 0.06f}, {0.42f, y}, 0.015f, 0.02f}, line);
  }
  void PaintMouth() {
    const Color lips = person.isWoman ? Rgb(0xc0453f) : Rgb(0xb0705a);
    FillOnHead({{0.07f, 0.7f},
                {0.16f, 0.665f},
                {0.22f, 0.68f},
                {0.28f, 0.665f},
                {0.36f, 0.7f},
                {0.22f, 0.785f}},
               lips);
    DrawOnHead({{0.06f, 0.7f}, {0.2f, 0.74f}, {0.37f, 0.695f}, 0.02f, 0.015f}, Darker(lips, 0.45f));
  }
  void PaintBeard() {
    const Color hair = person.hairColor, light = Mix(hair, lightPaper, 0.3f);
    FillOnHead({{-0.3f, 0.72f},
                {0.0f, 0.86f},
                {0.22f, 0.84f},
                {0.5f, 0.72f},
                {0.46f, 1.2f},
                {0.3f, 1.9f},
                {0.2f, 2.3f},
                {0.05f, 1.8f},
                {-0.14f, 1.25f}},
               hair);
    for (const float x : {-0.1f, 0.05f, 0.2f, 0.34f})
      DrawOnHead({{x, 0.95f}, {x, 1.4f}, {x * 0.4f + 0.13f, 1.95f}, 0.03f, 0.01f},
                 Thin(light, 0.7f));
    DrawOnHead({{0.19f, 0.6f}, {0.0f, 0.62f}, {-0.12f, 0.88f}, 0.08f, 0.02f}, hair);
    DrawOnHead({{0.25f, 0.6f}, {0.4f, 0.62f}, {0.48f, 0.86f}, 0.07f, 0.02f}, hair);
  }

  void PaintOrnament() {
    switch (person.wears) {
      case Wears::Flower:
        return PaintFlower();
      case Wears::Blossoms:
        return PaintBlossoms();
      case Wears::Comb:
        return PaintComb();
      case Wears::Pearls:
        return PaintPearls();
      case Wears::Tassels:
        return PaintTassels();
      case Wears::Butterfly:
        return PaintButterfly();
      case Wears::Crown:
        return PaintCrown();
      case Wears::Band:
        return PaintHeadband();
      case Wears::Hat:
        return PaintStrawHat();
      case Wears::Cap:
        return PaintCap();
      case Wears::Horns:
        return PaintHorns();
      case Wears::Antlers:
        return PaintAntlers();
      case Wears::Ears:
        return;  // they are behind the hair
      case Wears::Nothing:
        break;
    }
    if (person.hair == Hair::Knot)  // a hairpin
      DrawOnHead({{-0.55f, -1.3f}, {0, -1.4f}, {0.62f, -1.5f}, 0.06f, 0.1f}, gold);
  }
  void PaintFlower() {  // with five petals, and a hairpin beside it
    DrawOnHead({{-0.1f, -1.3f}, {0.4f, -1.4f}, {0.95f, -1.6f}, 0.05f, 0.08f}, gold);
    PaintBlossom({-0.62f, -0.82f}, 1, Rgb(0xd97478));
  }
  void PaintBlossoms() {  // a wreath
    const Color colors[] = {Rgb(0xf0e0da), Rgb(0xd97478), Rgb(0xf0e0da), Rgb(0xb85a78)};
    for (int i = 0; i < 4; ++i) {
      const Vec2 place = Curve{{-0.74f, -0.5f}, {-0.5f, -1.25f}, {0.32f, -1.12f}}.At(i / 3.0f);
      DrawOnHead({place, place + Vec2{0.1f, 0.12f}, place + Vec2{0.24f, 0.1f}, 0.12f, 0.02f}, jade);
      PaintBlossom(place, 0.7f, colors[i]);
    }
  }
  void PaintBlossom(Vec2 middle, float size, Color color) {
    for (int petal = 0; petal < 5; ++petal) {
      const float angle = 1.257f * static_cast<float>(petal);
      const Vec2 way = Vec2{std::cos(angle), std::sin(angle)} * size;
      DotOnHead(middle + way * 0.17f, 0.16f * size, Darker(color, 0.3f));
      DotOnHead(middle + way * 0.18f, 0.12f * size, color, 0.08f);
    }
    DotOnHead(middle, 0.08f * size, Rgb(0xf0cf6a));
  }
  void PaintComb() {  // a golden one with red stones, in the middle of the hair
    DrawWithEdge({{-0.42f, -1.04f}, {0.08f, -1.42f}, {0.56f, -1.02f}, 0.16f, 0.16f}, gold);
    for (const float part : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f})
      DotOnHead(Curve{{-0.42f, -1.04f}, {0.08f, -1.42f}, {0.56f, -1.02f}}.At(part), 0.05f, sealRed);
    for (const float x : {-0.5f, 0.64f}) {  // pendants
      DrawOnHead({{x, -0.96f}, {x, -0.8f}, {x, -0.62f}, 0.03f, 0.03f}, gold);
      DotOnHead({x, -0.58f}, 0.06f, sealRed);
    }
  }
  void PaintPearls() {  // a chain across the hair
    for (int i = 0; i < 8; ++i) {
      const float part = static_cast<float>(i) / 7;
      const Vec2 place = Curve{{-0.78f, -0.5f}, {-0.2f, -1.15f}, {0.62f, -0.78f}}.At(part);
      DotOnHead(place, 0.075f, Rgb(0xa79c8c));
      DotOnHead(place - Vec2{0.015f, 0.02f}, 0.05f, Rgb(0xfffaf0));
    }
    DotOnHead({0.2f, -0.72f}, 0.08f, jade);
  }
  void PaintTassels() {  // a pin with hanging golden threads
    DrawOnHead({{0.2f, -1.25f}, {-0.4f, -1.25f}, {-1.0f, -1.1f}, 0.06f, 0.11f}, gold);
    for (const float x : {-0.98f, -0.88f, -0.78f}) {
      DrawOnHead({{x, -1.05f}, {x - 0.03f, -0.6f}, {x, -0.25f}, 0.03f, 0.025f}, gold);
      DotOnHead({x, -0.2f}, 0.05f, sealRed);
    }
  }
  void PaintButterfly() {
    for (const float side : {-1.0f, 1.0f}) {
      const Vec2 middle{-0.56f, -0.92f};
      DrawOnHead({middle, middle + Vec2{side * 0.1f, -0.2f}, middle + Vec2{side * 0.26f, -0.22f},
                  0.06f, 0.22f},
                 Rgb(0x8fc0b4));
      DrawOnHead({middle, middle + Vec2{side * 0.1f, 0.1f}, middle + Vec2{side * 0.18f, 0.14f},
                  0.05f, 0.15f},
                 Rgb(0xd8e8d8));
    }
    DrawOnHead({{-0.56f, -1.05f}, {-0.56f, -0.9f}, {-0.56f, -0.76f}, 0.05f, 0.05f}, gold);
  }
  void PaintCrown() {  // a golden ring around the knot, with leaves and a red stone
    for (const auto& [margin, color] :
         {std::pair{0.04f, Darker(gold, 0.6f)}, {0.0f, Mix(gold, lightPaper, 0.15f)}}) {
      const float m = margin;
      FillOnHead({{-0.4f - m, -1.08f + m},
                  {-0.52f - m, -1.62f - m},
                  {-0.24f, -1.34f - m},
                  {0.04f, -1.9f - m},
                  {0.3f, -1.36f - m},
                  {0.6f + m, -1.62f - m},
                  {0.48f + m, -1.06f + m},
                  {0.04f, -0.98f + m}},
                 color);
    }
    DrawOnHead({{-0.38f, -1.14f}, {0.04f, -1.04f}, {0.46f, -1.12f}, 0.04f, 0.04f},
               Darker(gold, 0.45f));
    DotOnHead({0.04f, -1.34f}, 0.12f, Darker(sealRed, 0.4f));
    DotOnHead({0.03f, -1.35f}, 0.09f, sealRed);
    DotOnHead({0.0f, -1.39f}, 0.03f, lightPaper);
  }
  void PaintHeadband() {  // its ends flutter behind the head
    DrawOnHead({{-0.72f, -0.5f}, {-1.2f, -0.5f}, {-1.5f, -0.05f}, 0.1f, 0.14f},
               Darker(person.trim, 0.2f));
    DrawOnHead({{-0.72f, -0.5f}, {-1.1f, -0.2f}, {-1.2f, 0.4f}, 0.1f, 0.13f},
               Darker(person.trim, 0.1f));
    DrawOnHead({{-0.76f, -0.52f}, {0.05f, -0.34f}, {0.72f, -0.52f}, 0.21f, 0.18f},
               Darker(person.trim, 0.55f));
    DrawOnHead({{-0.76f, -0.52f}, {0.05f, -0.34f}, {0.72f, -0.52f}, 0.16f, 0.13f}, person.trim);
    DotOnHead({0.16f, -0.43f}, 0.08f, jade);
  }
  void PaintStrawHat() {
    const Color straw = Rgb(0xb8965c);
    FillOnHead({{-1.7f, -0.48f},
                {-0.8f, -0.95f},
                {0.03f, -1.62f},
                {0.9f, -0.95f},
                {1.76f, -0.5f},
                {0.9f, -0.34f},
                {0.03f, -0.28f},
                {-0.9f, -0.34f}},
               Darker(straw, 0.6f));
    FillOnHead({{-1.62f, -0.52f},
                {-0.8f, -0.92f},
                {0.03f, -1.56f},
                {0.9f, -0.92f},
                {1.68f, -0.54f},
                {0.9f, -0.42f},
                {0.03f, -0.37f},
                {-0.9f, -0.42f}},
               straw);
    for (int i = 0; i < 11; ++i) {
      const float x = -1.4f + 0.28f * static_cast<float>(i);
      DrawOnHead({{0.03f, -1.5f}, {x * 0.45f, -0.95f}, {x, -0.46f}, 0.02f, 0.03f},
                 Thin(Darker(straw, 0.5f), 0.6f));
    }
  }
  void PaintCap() {
    const Color cloth = Rgb(0x2f3338);
    FillOnHead({{-0.74f, -0.5f},
                {-0.78f, -1.1f},
                {-0.62f, -1.62f},
                {0.0f, -1.74f},
                {0.6f, -1.6f},
                {0.74f, -1.1f},
                {0.72f, -0.5f},
                {0.05f, -0.42f}},
               cloth);
    DrawOnHead({{-0.5f, -1.5f}, {-0.62f, -1.1f}, {-0.55f, -0.7f}, 0.05f, 0.12f},
               Thin(Rgb(0x8fa0ac), 0.4f));
    DrawOnHead({{-0.76f, -0.56f}, {0.05f, -0.4f}, {0.74f, -0.56f}, 0.17f, 0.15f},
               Darker(person.trim, 0.1f));
    DotOnHead({0.14f, -0.5f}, 0.12f, jade);
    DotOnHead({0.11f, -0.53f}, 0.04f, lightPaper);
  }
  void PaintEars() {  // those of a fox
    for (const float side : {-1.0f, 1.0f}) {
      FillOnHead({{side * 0.2f, -0.9f},
                  {side * 0.45f, -1.45f},
                  {side * 0.88f, -1.95f},
                  {side * 1.0f, -1.3f},
                  {side * 0.85f, -0.6f}},
                 person.hairColor);
      FillOnHead({{side * 0.45f, -1.0f},
                  {side * 0.6f, -1.4f},
                  {side * 0.82f, -1.7f},
                  {side * 0.86f, -1.25f},
                  {side * 0.76f, -0.85f}},
                 Rgb(0xe9b39a));
    }
  }
  void PaintHorns() {  // those of an ox
    const Color horn = Rgb(0xd9cdb2);
    for (const float side : {-1.0f, 1.0f}) {
      const Curve base{
          {side * 0.6f, -0.75f}, {side * 1.3f, -0.75f}, {side * 1.35f, -1.2f}, 0.4f, 0.24f};
      const Curve tip{
          {side * 1.35f, -1.2f}, {side * 1.36f, -1.5f}, {side * 1.12f, -1.75f}, 0.24f, 0.02f};
      for (const Curve& part : {base, tip}) DrawWithEdge(part, horn);
      for (const float ring : {0.25f, 0.45f, 0.65f}) {
        const Vec2 middle = base.At(ring), half{0, 0.16f - 0.05f * ring};
        DrawOnHead({middle - half, middle + Vec2{side * 0.05f, 0}, middle + half, 0.03f, 0.03f},
                   Thin(Darker(horn, 0.5f), 0.7f));
      }
    }
  }
  void PaintAntlers() {  // those of a dragon
    for (const float side : {-1.0f, 1.0f}) {
      DrawWithEdge(
          {{side * 0.4f, -0.9f}, {side * 0.55f, -1.5f}, {side * 1.05f, -1.75f}, 0.17f, 0.04f},
          Rgb(0x9fd0dc));
      DrawWithEdge(
          {{side * 0.55f, -1.32f}, {side * 0.9f, -1.3f}, {side * 1.15f, -1.42f}, 0.1f, 0.03f},
          Rgb(0x9fd0dc));
    }
  }
  // Draws a thick curve on the head with a thin dark line around it.
  void DrawWithEdge(const Curve& curve, Color color) {
    DrawOnHead({curve.from, curve.over, curve.to, curve.startWidth + 0.05f, curve.endWidth + 0.05f},
               Darker(color, 0.6f));
    DrawOnHead(curve, color);
  }
  void PaintSword() {  // on the back
    const Vec2 tip{-0.13f, 0.64f}, guard{0.082f, 0.165f}, end{0.118f, 0.085f};
    Draw({tip, tip, guard, 0.014f, 0.022f}, Darker(wood, 0.5f));
    Draw({tip, tip, guard, 0.008f, 0.015f}, wood);
    Draw({guard, guard, end, 0.014f, 0.012f}, ink);
    for (const float part : {0.2f, 0.4f, 0.6f, 0.8f}) {  // the winding of the hilt
      const Vec2 place = guard + (end - guard) * part;
      Draw({place - Vec2{0.006f, 0}, place, place + Vec2{0.006f, 0.004f}, 0.003f, 0.003f}, gold);
    }
    Draw({guard - Vec2{0.02f, 0.012f}, guard + Vec2{0, 0.004f}, guard + Vec2{0.022f, 0.008f},
          0.012f, 0.012f},
         gold);
    Draw({end, end + Vec2{0.03f, 0.01f}, end + Vec2{0.025f, 0.07f}, 0.004f, 0.01f},
         sealRed);  // a tassel
  }
  void PaintStaff() {
    Stroke(At(0.178f, 0.12f), At(0.185f, 0.95f), 0.016f, Darker(wood, 0.4f));
    Stroke(At(0.177f, 0.12f), At(0.184f, 0.95f), 0.008f, Rgb(0x8a6546));
    brush.Fill(Outline(Disc(At(0.178f, 0.09f), 0.028f * tall), 0.012f * tall), Darker(gold, 0.4f));
    brush.Fill(Outline(Disc(At(0.178f, 0.09f), 0.028f * tall), 0.007f * tall), gold);
    Dot(At(0.178f, 0.09f), 0.011f, jade);
  }
  void PaintFan() {  // in the raised hand
    const Vec2 hand{0.04f, 0.335f};
    for (int rib = 0; rib < 9; ++rib) {
      const float angle = -2.1f + 0.2f * static_cast<float>(rib);
      const Vec2 tip = hand + Vec2{std::cos(angle), std::sin(angle)} * 0.085f;
      Draw({hand, hand, tip, 0.006f, 0.026f},
           rib % 2 ? lightPaper : Mix(lightPaper, person.trim, 0.4f));
      Draw({hand, hand, tip, 0.002f, 0.003f}, Thin(wood, 0.7f));
    }
  }

  Brush& brush;
  const Person person;
  const Vec2 top;
  const float tall;
  unsigned seed = 7;  // made from the name, chooses among the parts of a face
};

}  // namespace

void PaintFigure(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const float tall = std::min(size.y, size.x * 1.9f), middle = size.x / 2, top = size.y - tall;
  const bool isChild = Says(name, {"童"});
  if (!isChild) return FigurePainter(brush, name, {middle, top}, tall).Paint();
  // A child has a smaller body, moved down to the ground, and a larger head, moved to its neck.
  FigurePainter(brush, name, {middle, top + 0.29f * tall}, 0.7f * tall).PaintBody();
  FigurePainter(brush, name, {middle, top + 0.17f * tall}, 1.45f * tall).PaintHead();
}

// Paints a portrait. The name "3 nan_1" means nan_1 with quality 3, which colours the frame.
void PaintHead(Brush& brush, std::string_view name) {
  Color frame = Rgb(0x6b5a48);
  const bool hasQuality = name.size() > 2 && name[1] == ' ' && name[0] >= '0' && name[0] <= '9';
  if (hasQuality) {
    frame = PigmentOf(name);
    name.remove_prefix(2);
  }
  const Vec2 size = brush.Size();
  const auto background = [=](float x, float y) {  // cloudy, and darker towards the lower edge
    const float dark = 0.25f + 0.4f * y / size.y + 0.2f * Cloud(x / 30, y / 30, 7);
    return Mix(Mix(lightPaper, frame, 0.25f), Darker(frame, 0.2f), dark);
  };
  brush.Fill(Everywhere(), Soft(background));
  const float tall = size.y * 4.1f;  // so large that only the head and the shoulders fit
  FigurePainter(brush, name, {size.x / 2, size.y * -0.01f}, tall).Paint();
  constexpr float frameWidth = 5;
  const auto inside = Box(brush.Whole(frameWidth), 2);
  brush.Fill([=](float x, float y) { return -inside(x, y); }, Darker(frame, 0.35f));  // around it
  brush.Fill(Outline(Box(brush.Whole(frameWidth + 0.5f), 3), 1.2f), Thin(lightPaper, 0.6f));
}
