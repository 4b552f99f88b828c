#include "theme/People.h"

#include "theme/Heads.h"
#include "theme/Wardrobe.h"

using namespace Palette;

namespace {

// Returns the part that is in both.
Rect Common(const Rect& a, const Rect& b) {
  const Vec2 least{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
  const Vec2 most{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
  return {least, most - least};
}

// The edges of clothes. Places are parts of the person's height, as in FigurePainter.
const std::vector<Vec2> torso = {
    {-0.03f, 0.19f}, {-0.075f, 0.212f}, {-0.108f, 0.25f}, {-0.085f, 0.34f}, {-0.064f, 0.44f},
    {0.064f, 0.44f}, {0.085f, 0.34f},   {0.108f, 0.25f},  {0.075f, 0.212f}, {0.03f, 0.19f}};
const std::vector<Vec2> innerSkirt = {{-0.04f, 0.46f},  {-0.1f, 0.8f},   {-0.13f, 0.955f},
                                      {-0.03f, 0.975f}, {0.07f, 0.965f}, {0.08f, 0.8f},
                                      {0.04f, 0.46f}};
const std::vector<Vec2> rightHalfOfRobe = {{0.01f, 0.43f},  {0.064f, 0.43f}, {0.095f, 0.58f},
                                           {0.11f, 0.76f},  {0.14f, 0.935f}, {0.09f, 0.955f},
                                           {0.045f, 0.95f}, {0.045f, 0.78f}, {0.03f, 0.6f}};
const std::vector<Vec2> leftHalfOfRobe = {{-0.064f, 0.43f},  {0.03f, 0.43f},   {0.01f, 0.6f},
                                          {-0.03f, 0.78f},   {-0.085f, 0.95f}, {-0.15f, 0.955f},
                                          {-0.235f, 0.915f}, {-0.16f, 0.76f},  {-0.095f, 0.58f}};
const std::vector<Vec2> loweredSleeve = {{-0.035f, 0.193f}, {-0.078f, 0.21f}, {-0.116f, 0.25f},
                                         {-0.142f, 0.35f},  {-0.18f, 0.47f},  {-0.24f, 0.6f},
                                         {-0.19f, 0.635f},  {-0.13f, 0.57f},  {-0.1f, 0.45f},
                                         {-0.078f, 0.33f},  {-0.06f, 0.25f}};
const std::vector<Vec2> raisedSleeve = {{0.035f, 0.193f}, {0.078f, 0.21f}, {0.118f, 0.25f},
                                        {0.148f, 0.34f},  {0.168f, 0.43f}, {0.18f, 0.56f},
                                        {0.125f, 0.6f},   {0.085f, 0.5f},  {0.048f, 0.39f},
                                        {0.05f, 0.33f},   {0.07f, 0.285f}, {0.055f, 0.235f}};
const std::vector<Vec2> sleeveAtStaff = {{0.035f, 0.193f}, {0.078f, 0.21f}, {0.118f, 0.25f},
                                         {0.15f, 0.34f},   {0.185f, 0.4f},  {0.19f, 0.45f},
                                         {0.175f, 0.56f},  {0.13f, 0.58f},  {0.1f, 0.45f},
                                         {0.08f, 0.33f},   {0.058f, 0.24f}};

// Paints a person. All places and widths are parts of the person's height. {0, 0} is above the
// middle of the head.
class FigurePainter : Sketch {
 public:
  FigurePainter(Brush& brush, const Person& person, Vec2 top, float tall)
      : Sketch(brush, top, tall, /*slim=*/person.isWoman ? 0.92f : 1.0f, /*bend=*/0.014f),
        person(person) {}
  void Paint() {
    PaintBody();
    PaintHead();
    if (person.holds == Holds::Fan) PaintFan();
  }
  void PaintBody() {
    PaintShadow();
    PaintHairOnBack(Head(), person);
    if (person.holds == Holds::Sword) PaintSword();
    if (person.holds == Holds::Staff) PaintStaff();
    PaintRobe();
  }
  void PaintHead() { PaintFaceAndHair(Head(), person); }

 private:
  Sketch Head() const { return {brush, At({0.002f, 0.117f}), /*unit=*/0.057f * unit}; }

  // Paints a piece of cloth whose edge runs through some places of the figure.
  void PaintCloth(std::vector<Vec2> corners, Color color) {
    for (Vec2& corner : corners) corner = At(corner);
    const Rect region = Around(corners, 3);
    const Rect shown = Common(region, brush.Whole());  // a portrait shows only the shoulders
    if (shown.size.x <= 0 || shown.size.y <= 0) return;
    const Field field(shown, /*step=*/{2, 2}, Blob(corners));  // computes few points, to save time
    const auto shape = [=](float x, float y) {  // pixels at the edge may lie half outside
      const Vec2 least = shown.min, most = shown.Max();
      return field(std::clamp(x, least.x, most.x), std::clamp(y, least.y, most.y));
    };
    const auto withoutSeam = Distance([=](float x, float y) { return shape(x, y) + 1.1f; });
    const auto folds = [=, unit = unit, fold = static_cast<int>(seed % 97)](float x, float y) {
      const float across = (x - region.min.x) / region.size.x;  // the light comes from the left
      const float light = 0.75f - 0.55f * across + 0.3f * Noise(x / unit * 20, y / unit * 3, fold);
      return Mix(Darker(color, 0.35f), Mix(color, lightPaper, 0.25f),
                 std::clamp(light, 0.0f, 1.0f));
    };
    brush.FillWithin(shown, Distance(shape), Darker(color, 0.7f), /*softness=*/1.5f);
    brush.FillWithin(shown, withoutSeam, Soft(folds, /*spacing=*/4));
  }
  // A fold is a dark stroke, with a light one where the cloth rises beside it.
  void DrawFold(Vec2 from, Vec2 over, Vec2 to, Color cloth) {
    const Vec2 beside{0.008f, 0};
    Draw({from - beside, over - beside, to - beside, 0.003f, 0.007f},
         Thin(Mix(cloth, lightPaper, 0.55f), 0.4f));
    Draw({from, over, to, 0.008f, 0.0015f}, Thin(Darker(cloth, 0.6f), 0.7f));
  }

  void PaintShadow() {  // a flat oval on the ground, around the feet
    const auto oval = [foot = At({-0.02f, 0.965f}), radius = unit * 0.19f](float x, float y) {
      return std::hypot(x - foot.x, (y - foot.y) * 5) - radius;  // 5 times as wide as high
    };
    brush.FillWithin(Around({At({-0.02f, 0.965f})}, unit * 0.19f + 8), oval, Thin(ink, 0.35f),
                     /*softness=*/8);
  }

  // Paints the robe. The wind blows its skirt and ribbons to the left.
  void PaintRobe() {
    if (person.isWoman) PaintShawl();
    PaintRibbon({-0.03f, 0.44f}, {-0.17f, 0.58f}, {-0.25f, 0.74f});
    PaintSkirt();
    PaintCloth(torso, person.robe);
    PaintBelt();
    PaintLoweredSleeve();
    const bool holdsStaff = person.holds == Holds::Staff;
    holdsStaff ? PaintSleeveAtStaff() : PaintRaisedSleeve();
    PaintNeck(Head(), person);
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
    PaintCloth(innerSkirt, inner);
    for (const float x : {-0.06f, -0.02f, 0.02f})
      DrawFold({0.01f, 0.55f}, {x * 0.3f, 0.75f}, {x, 0.95f}, inner);
    // Two halves of the outer robe, which is open in front.
    PaintCloth(rightHalfOfRobe, person.robe);
    PaintCloth(leftHalfOfRobe, person.robe);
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
      const Vec2 place = band.At((static_cast<float>(i) + 0.5f) / stitches);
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
    Dot({0.012f, 0.437f}, 0.014f, gold);
    Dot({0.012f, 0.437f}, 0.009f, jade);
    PaintRibbon({0.015f, 0.45f}, {0.0f, 0.56f}, {-0.06f, 0.7f});
  }
  void PaintRibbon(Vec2 from, Vec2 over, Vec2 to) {
    const Vec2 end = to + Vec2{0.012f, 0.07f};
    Draw({from, over, to, 0.01f, 0.018f}, Darker(sealRed, 0.1f));
    Draw({to, to + Vec2{-0.025f, 0.03f}, end, 0.018f, 0.008f}, Darker(sealRed, 0.3f));
  }
  void PaintLoweredSleeve() {
    Dot({-0.155f, 0.585f}, 0.014f, SkinOf(person));
    PaintCloth(loweredSleeve, person.robe);
    for (const float part : {0.0f, 0.4f, 0.8f})  // from the elbow
      DrawFold({-0.205f + 0.06f * part, 0.61f - 0.02f * part}, {-0.145f, 0.47f},
               {-0.122f + 0.02f * part, 0.34f + 0.05f * part}, person.robe);
    PaintBorder({{-0.23f, 0.598f}, {-0.175f, 0.635f}, {-0.128f, 0.56f}, 0.014f, 0.012f});
  }
  void PaintRaisedSleeve() {
    PaintCloth(raisedSleeve, person.robe);
    for (const float part : {0.0f, 0.4f, 0.8f})
      DrawFold({0.165f - 0.07f * part, 0.585f - 0.05f * part}, {0.14f - 0.03f * part, 0.46f},
               {0.145f - 0.05f * part, 0.36f + 0.03f * part}, person.robe);
    DrawFold({0.066f, 0.375f}, {0.1f, 0.385f}, {0.14f, 0.35f}, person.robe);
    PaintBorder({{0.05f, 0.345f}, {0.06f, 0.47f}, {0.118f, 0.588f}, 0.012f, 0.014f});
  }
  // Two fingers are raised, as for a spell.
  void PaintHand(Vec2 place) {
    const Color edge = Darker(ShadowOnSkinOf(person), 0.3f);
    for (const auto& [color, wider] : {std::pair{edge, 0.004f}, {SkinOf(person), 0.0f}}) {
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
    PaintCloth(sleeveAtStaff, person.robe);
    for (const float part : {0.0f, 0.5f, 1.0f})
      DrawFold({0.13f + 0.03f * part, 0.565f}, {0.125f + 0.02f * part, 0.44f},
               {0.11f + 0.03f * part, 0.34f + 0.04f * part}, person.robe);
    Dot({0.188f, 0.405f}, 0.014f, SkinOf(person));
    PaintBorder({{0.188f, 0.42f}, {0.2f, 0.5f}, {0.165f, 0.57f}, 0.012f, 0.014f});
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
    Draw({{0.178f, 0.12f}, {0.178f, 0.12f}, {0.185f, 0.95f}, 0.016f, 0.016f}, Darker(wood, 0.4f));
    Draw({{0.177f, 0.12f}, {0.177f, 0.12f}, {0.184f, 0.95f}, 0.008f, 0.008f}, Rgb(0x8a6546));
    brush.Fill(Outline(Disc(At({0.178f, 0.09f}), 0.028f * unit), 0.012f * unit),
               Darker(gold, 0.4f));
    brush.Fill(Outline(Disc(At({0.178f, 0.09f}), 0.028f * unit), 0.007f * unit), gold);
    Dot({0.178f, 0.09f}, 0.011f, jade);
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

  const Person& person;
  const unsigned seed = SeedOf(person);
};

}  // namespace

void PaintFighter(Brush& brush, std::string_view name) {
  PaintDrawing(brush, "people/fighter", brush.Whole(), InksOf(name));
}

void PaintFigure(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const float tall = std::min(size.y, size.x * 1.9f), middle = size.x / 2, top = size.y - tall;
  const Person person = LooksOf(name);
  if (!IsChild(name)) return FigurePainter(brush, person, {middle, top}, tall).Paint();
  // A child has a smaller body, moved down to the ground, and a larger head, moved to its neck.
  FigurePainter(brush, person, {middle, top + 0.29f * tall}, 0.7f * tall).PaintBody();
  FigurePainter(brush, person, {middle, top + 0.17f * tall}, 1.45f * tall).PaintHead();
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
  PaintDrawing(brush, "people/portrait", brush.Whole(), InksOf(name));
  constexpr float frameWidth = 5;
  const auto inside = Box(brush.Whole(frameWidth), 2);
  brush.Fill([=](float x, float y) { return -inside(x, y); }, Darker(frame, 0.35f));  // around it
  brush.Fill(Outline(Box(brush.Whole(frameWidth + 0.5f), 3), 1.2f), Thin(lightPaper, 0.6f));
}

// Paints a person from the head to the chest, without a background. Ink hides where he ends.
void PaintBust(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const float tall = size.y * 2.75f;  // so large that the picture ends at his chest
  FigurePainter(brush, LooksOf(name), {size.x / 2, size.y * 0.06f}, tall).Paint();
  const Vec2 chest{size.x / 2, size.y * 0.93f};
  const auto stroke = [=](float x, float y) {  // a dry stroke, whose hairs end at different places
    const float hairs = 0.12f * Noise(x / 50, y / 2, /*seed=*/5);
    const float across = std::abs(x - chest.x) / size.y + hairs, down = std::abs(y - chest.y);
    return std::max((across - 0.45f) * size.y, down - size.y * 0.09f * (1 - across));
  };
  brush.Fill(stroke, Thin(ink, 0.8f), /*softness=*/2);
  brush.FadeEdges(size.y * 0.07f);
}
