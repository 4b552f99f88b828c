/*
 * Paints hats, jewellery, horns and animal ears onto a head that is already set up as a Sketch.
 * Both entry points at the end build a short-lived painter from the head and the person. One lets
 * what the person wears choose a single paint method, and the other paints only fox ears, so that
 * these can go on at another time than the rest. Places are fixed numbers in the coordinates of
 * the head, where y grows downwards. Later shapes cover earlier ones, so the order of calls within
 * a method matters.
 */
#include "theme/Heads.h"

using namespace Palette;

namespace {

// The dark shape under `strawHat`. It has the same eight corners in the same order, a little
// further out: the top is at -1.62 instead of -1.56. What sticks out becomes the outline, so both
// lists must change together.
const std::vector<Vec2> edgeOfHat = {{-1.7f, -0.48f}, {-0.8f, -0.95f}, {0.03f, -1.62f},
                                     {0.9f, -0.95f},  {1.76f, -0.5f},  {0.9f, -0.34f},
                                     {0.03f, -0.28f}, {-0.9f, -0.34f}};
const std::vector<Vec2> strawHat = {{-1.62f, -0.52f}, {-0.8f, -0.92f}, {0.03f, -1.56f},
                                    {0.9f, -0.92f},   {1.68f, -0.54f}, {0.9f, -0.42f},
                                    {0.03f, -0.37f},  {-0.9f, -0.42f}};
// The lower edge needs no outline, since the band in PaintCap() runs along it and is 0.02 wider on
// either side.
const std::vector<Vec2> cap = {{-0.74f, -0.5f}, {-0.78f, -1.1f}, {-0.62f, -1.62f}, {0.0f, -1.74f},
                               {0.6f, -1.6f},   {0.74f, -1.1f},  {0.72f, -0.5f},   {0.05f, -0.42f}};

// Paints what somebody wears on the head.
class OrnamentPainter : Sketch {
 public:
  OrnamentPainter(const Sketch& head, const Person& person) : Sketch(head), person(person) {}
  // Every ornament returns from its case. Only Wears::Nothing breaks out of the switch and gets to
  // the hairpin, so a new case that ends with `break` would add a hairpin to a knot.
  void Paint() {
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
      Draw({{-0.55f, -1.3f}, {0, -1.4f}, {0.62f, -1.5f}, 0.06f, 0.1f}, gold);
  }
  void PaintFoxEars() {  // those of a fox
    // Multiplying x by `side` mirrors the ear: its tip is at -0.88 on one side and at 0.88 on the
    // other.
    for (const float side : {-1.0f, 1.0f}) {
      Fill({{side * 0.2f, -0.9f},
            {side * 0.45f, -1.45f},
            {side * 0.88f, -1.95f},
            {side * 1.0f, -1.3f},
            {side * 0.85f, -0.6f}},
           person.hairColor);
      // The inside of the ear, which lies within the shape above and so has to be painted after
      // it.
      Fill({{side * 0.45f, -1.0f},
            {side * 0.6f, -1.4f},
            {side * 0.82f, -1.7f},
            {side * 0.86f, -1.25f},
            {side * 0.76f, -0.85f}},
           Rgb(0xe9b39a));
    }
  }

 private:
  void PaintFlower() {  // with five petals, and a hairpin beside it
    Draw({{-0.1f, -1.3f}, {0.4f, -1.4f}, {0.95f, -1.6f}, 0.05f, 0.08f}, gold);
    PaintBlossom({-0.62f, -0.82f}, 1, Rgb(0xd97478));
  }
  void PaintBlossoms() {  // a wreath
    const Color colors[] = {Rgb(0xf0e0da), Rgb(0xd97478), Rgb(0xf0e0da), Rgb(0xb85a78)};
    for (int i = 0; i < 4; ++i) {
      // Four blossoms have three gaps, so dividing by 3 puts them at 0, 1/3, 2/3 and 1, with one
      // at each end of the curve. Another number of blossoms needs another divisor and as many
      // colours.
      const Vec2 place = Curve{{-0.74f, -0.5f}, {-0.5f, -1.25f}, {0.32f, -1.12f}}.At(i / 3.0f);
      Draw({place, place + Vec2{0.1f, 0.12f}, place + Vec2{0.24f, 0.1f}, 0.12f, 0.02f}, jade);
      PaintBlossom(place, 0.7f, colors[i]);
    }
  }
  void PaintBlossom(Vec2 middle, float size, Color color) {
    for (int petal = 0; petal < 5; ++petal) {
      // A fifth of a full turn in radians, 2π / 5.
      const float angle = 1.257f * static_cast<float>(petal);
      // Includes the size, so that petals move inwards as they shrink: at size 0.7, they are 0.119
      // from the middle instead of 0.17.
      const Vec2 way = Vec2{std::cos(angle), std::sin(angle)} * size;
      Dot(middle + way * 0.17f, 0.16f * size, Darker(color, 0.3f));
      // Smaller than the dark dot and 0.01 further out, which leaves a rim that is widest towards
      // the middle.
      Dot(middle + way * 0.18f, 0.12f * size, color, 0.08f);
    }
    Dot(middle, 0.08f * size, Rgb(0xf0cf6a));
  }
  void PaintComb() {  // a golden one with red stones, in the middle of the hair
    DrawWithEdge({{-0.42f, -1.04f}, {0.08f, -1.42f}, {0.56f, -1.02f}, 0.16f, 0.16f}, gold);
    // The stones sit on the curve of the comb, which is repeated here. If one is moved, the other
    // must follow.
    for (const float part : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f})
      Dot(Curve{{-0.42f, -1.04f}, {0.08f, -1.42f}, {0.56f, -1.02f}}.At(part), 0.05f, sealRed);
    // Each hangs 0.08 beyond an end of the comb, which reaches from -0.42 to 0.56.
    for (const float x : {-0.5f, 0.64f}) {  // pendants
      Draw({{x, -0.96f}, {x, -0.8f}, {x, -0.62f}, 0.03f, 0.03f}, gold);
      Dot({x, -0.58f}, 0.06f, sealRed);
    }
  }
  void PaintPearls() {  // a chain across the hair
    for (int i = 0; i < 8; ++i) {
      const float part = static_cast<float>(i) / 7;
      const Vec2 place = Curve{{-0.78f, -0.5f}, {-0.2f, -1.15f}, {0.62f, -0.78f}}.At(part);
      Dot(place, 0.075f, Rgb(0xa79c8c));
      // Shifted up and to the left, so that the grey below remains widest at the lower right, like
      // a shadow.
      Dot(place - Vec2{0.015f, 0.02f}, 0.05f, Rgb(0xfffaf0));
    }
    Dot({0.2f, -0.72f}, 0.08f, jade);
  }
  void PaintTassels() {  // a pin with hanging golden threads
    Draw({{0.2f, -1.25f}, {-0.4f, -1.25f}, {-1.0f, -1.1f}, 0.06f, 0.11f}, gold);
    // The threads hang from the thick end of the pin, at x = -1.
    for (const float x : {-0.98f, -0.88f, -0.78f}) {
      Draw({{x, -1.05f}, {x - 0.03f, -0.6f}, {x, -0.25f}, 0.03f, 0.025f}, gold);
      Dot({x, -0.2f}, 0.05f, sealRed);
    }
  }
  void PaintButterfly() {
    for (const float side : {-1.0f, 1.0f}) {
      // Not multiplied by `side`: both pairs of wings spread from this one point beside the middle
      // of the head, and the body covers where they meet.
      const Vec2 middle{-0.56f, -0.92f};
      Draw({middle, middle + Vec2{side * 0.1f, -0.2f}, middle + Vec2{side * 0.26f, -0.22f}, 0.06f,
            0.22f},
           Rgb(0x8fc0b4));
      Draw({middle, middle + Vec2{side * 0.1f, 0.1f}, middle + Vec2{side * 0.18f, 0.14f}, 0.05f,
            0.15f},
           Rgb(0xd8e8d8));
    }
    Draw({{-0.56f, -1.05f}, {-0.56f, -0.9f}, {-0.56f, -0.76f}, 0.05f, 0.05f}, gold);
  }
  void PaintCrown() {  // a golden ring around the knot, with leaves and a red stone
    // Paints the same shape twice: first dark and 0.04 larger, then in gold. The signs of `m` push
    // the corners outwards, such as -0.4, -1.08 to -0.44, -1.04.
    for (const auto& [margin, color] :
         {std::pair{0.04f, Darker(gold, 0.6f)}, {0.0f, Mix(gold, lightPaper, 0.15f)}}) {
      const float m = margin;
      Fill({{-0.4f - m, -1.08f + m},
            {-0.52f - m, -1.62f - m},
            {-0.24f, -1.34f - m},
            {0.04f, -1.9f - m},
            {0.3f, -1.36f - m},
            {0.6f + m, -1.62f - m},
            {0.48f + m, -1.06f + m},
            {0.04f, -0.98f + m}},
           color);
    }
    Draw({{-0.38f, -1.14f}, {0.04f, -1.04f}, {0.46f, -1.12f}, 0.04f, 0.04f}, Darker(gold, 0.45f));
    Dot({0.04f, -1.34f}, 0.12f, Darker(sealRed, 0.4f));
    Dot({0.03f, -1.35f}, 0.09f, sealRed);
    Dot({0.0f, -1.39f}, 0.03f, lightPaper);
  }
  void PaintHeadband() {  // its ends flutter behind the head
    // Both loose ends come first, so that the band covers where they begin.
    Draw({{-0.72f, -0.5f}, {-1.2f, -0.5f}, {-1.5f, -0.05f}, 0.1f, 0.14f},
         Darker(person.trim, 0.2f));
    Draw({{-0.72f, -0.5f}, {-1.1f, -0.2f}, {-1.2f, 0.4f}, 0.1f, 0.13f}, Darker(person.trim, 0.1f));
    Draw({{-0.76f, -0.52f}, {0.05f, -0.34f}, {0.72f, -0.52f}, 0.21f, 0.18f},
         Darker(person.trim, 0.55f));
    Draw({{-0.76f, -0.52f}, {0.05f, -0.34f}, {0.72f, -0.52f}, 0.16f, 0.13f}, person.trim);
    Dot({0.16f, -0.43f}, 0.08f, jade);
  }
  void PaintStrawHat() {
    const Color straw = Rgb(0xb8965c);
    Fill(edgeOfHat, Darker(straw, 0.6f));
    Fill(strawHat, straw);
    for (int i = 0; i < 11; ++i) {
      // Runs from -1.4 to 1.4 in steps of 0.28, which keeps the straws within the brim.
      const float x = -1.4f + 0.28f * static_cast<float>(i);
      Draw({{0.03f, -1.5f}, {x * 0.45f, -0.95f}, {x, -0.46f}, 0.02f, 0.03f},
           Thin(Darker(straw, 0.5f), 0.6f));
    }
  }
  void PaintCap() {
    const Color cloth = Rgb(0x2f3338);
    Fill(cap, cloth);
    Draw({{-0.5f, -1.5f}, {-0.62f, -1.1f}, {-0.55f, -0.7f}, 0.05f, 0.12f},
         Thin(Rgb(0x8fa0ac), 0.4f));
    Draw({{-0.76f, -0.56f}, {0.05f, -0.4f}, {0.74f, -0.56f}, 0.17f, 0.15f},
         Darker(person.trim, 0.1f));
    Dot({0.14f, -0.5f}, 0.12f, jade);
    Dot({0.11f, -0.53f}, 0.04f, lightPaper);
  }
  void PaintHorns() {  // those of an ox
    const Color horn = Rgb(0xd9cdb2);
    for (const float side : {-1.0f, 1.0f}) {
      const Curve base{
          {side * 0.6f, -0.75f}, {side * 1.3f, -0.75f}, {side * 1.35f, -1.2f}, 0.4f, 0.24f};
      // Begins where `base` ends, with the same width of 0.24, so that both look like one horn.
      const Curve tip{
          {side * 1.35f, -1.2f}, {side * 1.36f, -1.5f}, {side * 1.12f, -1.75f}, 0.24f, 0.02f};
      for (const Curve& part : {base, tip}) DrawWithEdge(part, horn);
      for (const float ring : {0.25f, 0.45f, 0.65f}) {
        // The rings get shorter as the horn narrows: `half` is 0.1475 long at the first and 0.1275
        // at the last.
        const Vec2 middle = base.At(ring), half{0, 0.16f - 0.05f * ring};
        Draw({middle - half, middle + Vec2{side * 0.05f, 0}, middle + half, 0.03f, 0.03f},
             Thin(Darker(horn, 0.5f), 0.7f));
      }
    }
  }
  void PaintAntlers() {  // those of a dragon
    for (const float side : {-1.0f, 1.0f}) {
      DrawWithEdge(
          {{side * 0.4f, -0.9f}, {side * 0.55f, -1.5f}, {side * 1.05f, -1.75f}, 0.17f, 0.04f},
          Rgb(0x9fd0dc));
      // A branch that starts on the stem above, and has to move with it.
      DrawWithEdge(
          {{side * 0.55f, -1.32f}, {side * 0.9f, -1.3f}, {side * 1.15f, -1.42f}, 0.1f, 0.03f},
          Rgb(0x9fd0dc));
    }
  }
  // Draws a thick curve on the head with a thin dark line around it.
  void DrawWithEdge(const Curve& curve, Color color) {
    // Adds the same 0.05 to both widths, so the edge is as strong at a thin tip as at a thick
    // root: 0.17 and 0.04 become 0.22 and 0.09.
    Draw({curve.from, curve.over, curve.to, curve.startWidth + 0.05f, curve.endWidth + 0.05f},
         Darker(color, 0.6f));
    Draw(curve, color);
  }

  // Belongs to the caller and must outlive the painter.
  const Person& person;
};

}  // namespace

void PaintOrnament(const Sketch& head, const Person& person) {
  OrnamentPainter(head, person).Paint();
}
// Doesn't look at what the person wears, so the caller must decide who has such ears. It has to
// run before the hair is painted, which would otherwise end up behind them.
void PaintFoxEars(const Sketch& head, const Person& person) {
  OrnamentPainter(head, person).PaintFoxEars();
}
