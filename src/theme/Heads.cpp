/*
 * Paints a person's head, neck and hair as filled shapes and tapering strokes, whose points are
 * measured from the middle of the face, with y growing downwards. The face is turned a little to
 * the right, so the near side has negative x and the far side is narrower. Each function at the
 * end makes a short-lived painter, which takes hair, sex and ornaments from the person and picks
 * finer features by a seed. Later paint covers earlier paint, so the hair on the back has to come
 * first, then the neck, and the face with the rest of the hair after both.
 */
#include "theme/Heads.h"

using namespace Palette;
using namespace HairColors;

namespace {

const std::vector<Vec2> womansFace = {
    {0.1f, -0.9f},   {0.45f, -0.75f},  {0.63f, -0.35f}, {0.59f, -0.06f}, {0.64f, 0.17f},
    {0.55f, 0.5f},   {0.36f, 0.82f},   {0.18f, 0.97f},  {0.0f, 0.91f},   {-0.32f, 0.67f},
    {-0.56f, 0.32f}, {-0.66f, -0.05f}, {-0.6f, -0.5f},  {-0.3f, -0.82f}};
// Nearly the same as the woman's face down to the eyes, but with a broader jaw and a lower chin
// (1.03 instead of 0.97). Eyes, nose and mouth have the same places in both, so a change of one
// outline must leave room for them.
const std::vector<Vec2> mansFace = {
    {0.1f, -0.9f},  {0.46f, -0.75f},  {0.65f, -0.35f}, {0.61f, -0.06f}, {0.66f, 0.17f},
    {0.6f, 0.54f},  {0.45f, 0.87f},   {0.22f, 1.03f},  {-0.03f, 0.99f}, {-0.4f, 0.74f},
    {-0.6f, 0.36f}, {-0.67f, -0.05f}, {-0.6f, -0.5f},  {-0.3f, -0.82f}};

const std::vector<Vec2> hairOnBack = {{-0.6f, -0.5f}, {-0.85f, 0.3f}, {-1.0f, 1.5f},
                                      {-1.0f, 2.6f},  {0, 2.8f},      {0.85f, 2.4f},
                                      {0.85f, 1.5f},  {0.75f, 0.3f},  {0.5f, -0.5f}};
const std::vector<Vec2> nearHair = {{-0.3f, -0.9f}, {-0.8f, -0.6f}, {-0.9f, 0.1f},
                                    {-1.02f, 0.9f}, {-1.12f, 1.7f}, {-0.86f, 2.7f},
                                    {-0.62f, 1.9f}, {-0.4f, 0.9f},  {-0.3f, 0}};
// Shorter and narrower than the near hair: it ends at 1.9, the other at 2.7.
const std::vector<Vec2> farHair = {{0.3f, -0.9f}, {0.72f, -0.5f}, {0.78f, 0.2f}, {0.88f, 1.0f},
                                   {0.86f, 1.9f}, {0.62f, 1.5f},  {0.44f, 0.8f}, {0.3f, 0}};
const std::vector<Vec2> mouth = {{0.07f, 0.7f},   {0.16f, 0.665f}, {0.22f, 0.68f},
                                 {0.28f, 0.665f}, {0.36f, 0.7f},   {0.22f, 0.785f}};
const std::vector<Vec2> beard = {{-0.3f, 0.72f}, {0.0f, 0.86f}, {0.22f, 0.84f},
                                 {0.5f, 0.72f},  {0.46f, 1.2f}, {0.3f, 1.9f},
                                 {0.2f, 2.3f},   {0.05f, 1.8f}, {-0.14f, 1.25f}};

// Edges of the hair on the forehead, from the far temple to the near one.
const std::vector<Vec2> partedInTheMiddle = {{0.62f, -0.1f}, {0.55f, -0.5f},  {0.2f, -0.88f},
                                             {-0.3f, -0.6f}, {-0.55f, -0.2f}, {-0.63f, 0.2f}};
const std::vector<Vec2> partedAtTheSide = {{0.62f, -0.1f},   {0.5f, -0.38f}, {0.1f, -0.56f},
                                           {-0.28f, -0.86f}, {-0.5f, -0.5f}, {-0.63f, 0.1f}};
const std::vector<Vec2> fringe = {{0.62f, -0.1f},  {0.5f, -0.32f},   {0.2f, -0.36f},
                                  {-0.12f, -0.3f}, {-0.45f, -0.28f}, {-0.63f, 0.2f}};
const std::vector<Vec2> combedBack = {{0.6f, -0.25f},  {0.5f, -0.64f},   {0.15f, -0.84f},
                                      {-0.3f, -0.76f}, {-0.54f, -0.45f}, {-0.64f, 0}};
// Runs from the near temple over the top to the far one. A hairline goes the opposite way, so that
// one list after the other makes a closed shape. A hairline in the other direction would make the
// shape cross itself.
const std::vector<Vec2> crownOfHair = {{-0.72f, 0.25f},  {-0.86f, -0.2f}, {-0.8f, -0.72f},
                                       {-0.45f, -1.14f}, {0.08f, -1.28f}, {0.52f, -1.08f},
                                       {0.76f, -0.62f},  {0.73f, -0.05f}};

struct EyeShape {
  float height, slant;  // the outer corner of a slanting eye is higher
};
// The height is that of a woman's eye. With the slant 0.11, the outer corner rises from 0.11 to 0,
// far above the inner one at 0.13. With -0.02 it sinks to 0.13, so both are level.
constexpr EyeShape eyeShapes[] = {{0.17f, 0.03f}, {0.14f, 0.08f}, {0.11f, 0.11f}, {0.15f, -0.02f}};

// A larger arch lifts the middle of the brow, and a positive slant its outer end. The width is
// that of a woman's brow; a man's is 1.9 times as thick.
struct Brow {
  float arch, slant, width;
};
constexpr Brow brows[] = {{0.1f, 0.0f, 0.05f}, {0.06f, 0.04f, 0.06f}, {0.07f, -0.05f, 0.045f}};

// Copies the sketch but only refers to the person, who must therefore outlive the painter.
class HeadPainter : Sketch {
 public:
  HeadPainter(const Sketch& head, const Person& person) : Sketch(head), person(person) {}
  // Goes from back to front. The hair comes after the face because its lower edge forms the
  // hairline on the forehead. A bald head skips both steps for hair, and PaintFace adds the crown
  // instead.
  void Paint() {
    if (person.wears == Wears::Ears) PaintFoxEars(*this, person);
    if (person.hair != Hair::Bald) PaintHairBehind();
    PaintFace();
    if (person.hair != Hair::Bald) PaintHair();
    PaintOrnament(*this, person);
  }
  void PaintHairOnBack() {
    const bool isLoose = person.hair == Hair::Long || person.hair == Hair::Knot;
    if (isLoose)  // it falls on the back, so the robe covers its end
      Fill(hairOnBack, Darker(person.hairColor, 0.35f));
  }
  void PaintNeck() {
    const float half = person.isWoman ? 0.27f : 0.36f;
    // The neck begins at 0.5, well above the chin, so that the face covers its upper edge and no
    // gap can show. For a woman it reaches from -0.22 to 0.37 there, for a man from -0.31 to 0.46.
    Fill({{0.05f - half, 0.5f},
          {0.1f + half, 0.5f},
          {0.08f + half, 1.35f},
          {0.4f, 1.62f},
          {0.05f, 2.1f},
          {-0.34f, 1.62f},
          {0.02f - half, 1.35f}},
         Skin());
    Fill({{0.06f - half, 0.5f},
          {0.08f + half, 0.5f},
          {0.07f + half, 1.2f},
          {0.2f, 1.45f},
          {0.03f - half, 1.12f}},
         SkinInShadow(), 0.08f);  // the shadow of the chin
  }

 private:
  Color Skin() const { return SkinOf(person); }
  Color SkinInShadow() const { return ShadowOnSkinOf(person); }
  // The colour of single strands: dark in white and grey hair, light in black hair.
  Color Strand() const {
    // Compares exact colours, so any other light colour would count as dark hair and get lighter
    // strands.
    const bool isLight = person.hairColor == white || person.hairColor == grey;
    return isLight ? Darker(person.hairColor, 0.4f) : Mix(person.hairColor, Rgb(0xb9c3cc), 0.42f);
  }
  bool IsOld() const {
    // Grey hair is enough, but white hair counts as old only with a beard. So a person with white
    // hair and no beard has no wrinkles.
    return person.hairColor == grey || (person.hairColor == white && person.hasBeard);
  }

  // Paints the hair that the head and the face will partly cover.
  void PaintHairBehind() {
    // A little darker than the hair in front, so that the two layers can be told apart.
    const Color hair = Darker(person.hairColor, 0.15f);
    if (person.hair == Hair::Knot || person.hair == Hair::Long) {
      Fill(nearHair, hair);
      Fill(farHair, hair);
      // Two strands on the near side and one on the far side. They spread on their way down: the
      // first goes from -0.855 to about -0.99.
      for (const float x : {-0.95f, -0.82f, 0.76f})  // strands
        Draw({{x * 0.9f, -0.1f}, {x, 0.9f}, {x * 1.04f, 1.8f}, 0.025f, 0.01f},
             Thin(Strand(), 0.6f));
    }
    if (person.hair == Hair::Tail) {  // it swings behind the near shoulder
      // The tail consists of two strokes. The second begins 0.1 above the end of the first and is
      // equally wide there, which hides the joint.
      Draw({{-0.3f, -1.0f}, {-1.5f, -1.3f}, {-1.35f, 0.6f}, 0.4f, 0.42f}, hair);
      Draw({{-1.35f, 0.5f}, {-1.3f, 1.5f}, {-1.7f, 2.2f}, 0.42f, 0.03f}, hair);
    }
    if (person.hair == Hair::Wild)
      for (int tip = 0; tip < 9; ++tip) {
        // In radians. As y grows downwards, the nine tips go from the lower near side (2.5) over
        // the top (about 4.4 for the fifth) to the far side (about 6.3).
        const float angle = 2.5f + 0.47f * static_cast<float>(tip);
        const Vec2 way{std::cos(angle), std::sin(angle)};
        Draw({way * 0.6f, way * 1.1f, {way.x * 1.3f - 0.12f, way.y * 1.45f}, 0.5f, 0.02f}, hair);
      }
  }

  void PaintHair() {
    const Color hair = person.hairColor;
    // Buns come before the crown of hair, which then covers their lower edges, so that they seem
    // to grow out of it.
    PaintHairOnTop();
    const bool isCombedBack = person.hair == Hair::Knot || person.hair == Hair::Tail;
    const std::vector<Vec2>* const styles[] = {&partedInTheMiddle, &partedAtTheSide, &fringe};
    // Men with a knot or a tail have their hair combed back. For all others the seed decides: 0 to
    // 2 gives the first style, 3 to 5 the second, 6 to 8 the third, and 9 the first again.
    const std::vector<Vec2>& hairline =
        isCombedBack && !person.isWoman ? combedBack : *styles[seed / 3 % std::size(styles)];
    std::vector<Vec2> edge = crownOfHair;
    edge.insert(edge.end(), hairline.begin(), hairline.end());
    Fill(edge, hair);
    PaintStrands();
    // Two loose locks beside the face.
    Draw({{-0.66f, -0.2f}, {-0.86f, 0.6f}, {-0.56f, 1.35f}, 0.17f, 0.02f}, hair);
    Draw({{0.66f, -0.3f}, {0.8f, 0.35f}, {0.62f, 0.95f}, 0.1f, 0.015f}, hair);
  }
  // Paints strands from the crown to both sides. Each is lighter where the light falls on it.
  void PaintStrands() {
    constexpr int count = 14;
    const Color light = Strand();
    for (int i = 0; i < count; ++i) {
      // Dividing by count - 1 lets `side` reach both ends, -1 and 1. The outermost strands end at
      // -0.2 beside the temples, while those next to the middle end at about -0.89, high on the
      // head.
      const float part = static_cast<float>(i) / (count - 1), side = part * 2 - 1;
      const Curve strand{{0.12f + 0.2f * side, -1.2f + 0.1f * std::abs(side)},
                         {0.05f + 0.75f * side, -1.1f + 0.2f * (1 - std::abs(side))},
                         {0.02f + 0.76f * side, -0.2f - 0.75f * (1 - std::abs(side))},
                         0.02f,
                         0.01f};
      Draw(strand, Thin(light, 0.35f));
      // A wider and stronger piece over the same strand, from 35 to 60 percent of its way, serves
      // as the gleam.
      Draw({strand.At(0.35f), strand.At(0.48f), strand.At(0.6f), 0.05f, 0.03f}, Thin(light, 0.7f));
    }
  }
  void PaintHairOnTop() {
    const Color hair = person.hairColor, light = Strand();
    const auto paintBun = [&](Vec2 middle, float radius) {
      Dot(middle, radius, hair);
      for (const float turn : {0.35f, 0.62f, 0.85f})  // strands wound around it
        Draw({middle + Vec2{-radius * turn, radius * 0.3f},
              middle + Vec2{-radius * 0.2f, -radius * 1.5f * turn},
              middle + Vec2{radius * turn, radius * 0.2f}, 0.03f, 0.015f},
             Thin(light, 0.7f));
    };
    if (person.hair == Hair::Buns)
      for (const float side : {-1.0f, 1.0f}) {
        paintBun({side * 0.78f, -1.0f}, 0.42f);
        Draw({{side * 0.84f, -0.7f}, {side * 1.1f, -0.1f}, {side * 0.95f, 0.5f}, 0.1f, 0.05f},
             sealRed);
      }
    if (person.hair == Hair::Knot) paintBun({0.02f, -1.48f}, 0.36f);
    // What follows is only for long hair: one bun for a man, and one of three shapes for a woman,
    // chosen by the seed.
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
    const std::vector<Vec2>& edge = person.isWoman ? womansFace : mansFace;
    std::vector<Vec2> outline = edge;
    // Enlarges the outline around the origin, which lies within the face. Filled with a dark
    // colour below the real face, it leaves a thin rim, about 0.03 wide at the chin.
    for (Vec2& corner : outline) corner = corner * 1.035f;
    const bool isBald = person.hair == Hair::Bald;
    const Color dark = Darker(SkinInShadow(), 0.45f);
    // With long or knotted hair, locks hang where the ear would be. Otherwise the ear comes before
    // the face, which covers its inner edge.
    if (person.hair != Hair::Long && person.hair != Hair::Knot) PaintEar();
    if (isBald) FillBaldCrown(/*margin=*/0.025f, dark);
    Fill(outline, dark);
    Fill(edge, Skin());
    // The crown has to follow the face, because it hides the dark rim that would otherwise cross
    // the bald head at the forehead. It reaches down to the middle of the face, so eyes and brows
    // come later.
    if (isBald) PaintBaldCrown();
    Dot({-0.3f, 0.42f}, 0.14f, Thin(Rgb(0xe07f6c), person.isWoman ? 0.4f : 0.22f), 0.34f);
    Dot({0.48f, 0.42f}, 0.07f, Thin(Rgb(0xe07f6c), person.isWoman ? 0.4f : 0.22f), 0.24f);
    // The near eye is 0.43 wide, and the far one only about 0.26, as the head is turned. The inner
    // corner comes first in both calls, because PaintEye raises the second one.
    PaintEye({0.06f, 0.13f}, {-0.37f, 0.11f});
    PaintEye({0.32f, 0.13f}, {0.575f, 0.11f});
    PaintNose();
    PaintMouth();
    if (IsOld()) PaintWrinkles();
    if (person.hasBeard) PaintBeard();
    if (person.wears == Wears::Flower) Dot({0.2f, -0.3f}, 0.05f, sealRed);  // a painted spot
  }
  void PaintEar() {  // the near one; the other is behind the face
    Fill({{-0.55f, -0.14f}, {-0.76f, -0.2f}, {-0.84f, 0.02f}, {-0.72f, 0.36f}, {-0.56f, 0.4f}},
         Darker(SkinInShadow(), 0.45f));
    Fill({{-0.55f, -0.1f}, {-0.74f, -0.16f}, {-0.8f, 0.02f}, {-0.7f, 0.32f}, {-0.56f, 0.36f}},
         Skin());
    Draw({{-0.74f, -0.06f}, {-0.74f, 0.12f}, {-0.66f, 0.22f}, 0.04f, 0.03f}, SkinInShadow());
  }
  // The margin moves only the outer points. The lower corner stays in the middle of the face,
  // where the face covers the dark version.
  void FillBaldCrown(float margin, Color color) {
    const float m = margin;
    Fill({{-0.64f - m, -0.05f},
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
    Dot({-0.2f, -0.85f}, 0.12f, Thin(white, 0.6f), 0.2f);
    for (const float x : {0.0f, 0.2f, 0.4f}) Dot({x, -0.75f}, 0.045f, Rgb(0x8a5a3c));
  }
  // Paints an eye between two corners, and the eyebrow above it.
  void PaintEye(Vec2 inner, Vec2 outer) {
    // Both eyes get the same shape, since the seed is that of the person.
    const EyeShape shape = eyeShapes[seed / 11 % std::size(eyeShapes)];
    const float open = person.isWoman ? shape.height : shape.height * 0.75f;
    // Must precede the computation of the middle, so that iris, lids and brow follow the slant
    // too.
    outer.y -= shape.slant;
    const Vec2 middle = (inner + outer) * 0.5f, up{0, -open};
    const float width = std::abs(outer.x - inner.x);
    Fill({inner, middle + up * 0.9f, outer, middle + Vec2{0, open * 0.55f}}, Rgb(0xfdf7ec));
    // The iris sits above the middle: its lower edge, at 0.52 of the opening, stays just within
    // the white, which ends at 0.55. The upper lid is painted after it and covers its top.
    const Vec2 iris = middle + Vec2{0.02f, -open * 0.2f};
    Dot(iris, open * 0.72f, Rgb(0x2a1c17));
    Dot(iris + Vec2{0, open * 0.3f}, open * 0.32f, Rgb(0x7a5138), 0.05f);
    Dot(iris + Vec2{-0.035f, -open * 0.25f}, open * 0.2f, Rgb(0xffffff));
    Draw(
        {inner, middle + up * 2.0f, outer + Vec2{0, -0.01f}, 0.03f, person.isWoman ? 0.09f : 0.07f},
        black);
    // Start and bend are the same point, so this is a straight line, and only under the outer half
    // of the eye.
    Draw({middle + Vec2{0, open * 0.62f}, middle + Vec2{0, open * 0.62f}, outer, 0.012f, 0.025f},
         Thin(Rgb(0x6b4030), 0.7f));
    const Brow brow = brows[seed / 17 % std::size(brows)];
    const float thick = person.isWoman ? brow.width : brow.width * 1.9f,
                above = person.isWoman ? 0.3f : 0.25f;
    const Color color = person.hairColor == white ? grey : person.hairColor;
    // The quotient is -1 for the near eye and 1 for the far one, so that each brow ends 0.1 beyond
    // the outer corner of its eye: at -0.47 and at 0.675. The two corners must differ in x, or the
    // width would be 0.
    Draw({inner - Vec2{0, above + 0.04f}, middle - Vec2{0, above + 2 * brow.arch},
          outer - Vec2{-0.1f * (outer.x - inner.x) / width, above - 0.08f + brow.slant}, thick,
          thick * 0.3f},
         Thin(color, 0.85f));
  }
  void PaintNose() {
    Draw({{0.25f, 0.02f}, {0.3f, 0.25f}, {0.36f, 0.45f}, 0.02f, 0.05f}, Thin(SkinInShadow(), 0.8f));
    Draw({{0.2f, 0.5f}, {0.28f, 0.54f}, {0.35f, 0.48f}, 0.02f, 0.03f},
         Darker(SkinInShadow(), 0.25f));
  }
  void PaintWrinkles() {
    const Color line = Thin(Darker(SkinInShadow(), 0.2f), 0.8f);
    Draw({{0.12f, 0.5f}, {-0.05f, 0.6f}, {-0.06f, 0.78f}, 0.015f, 0.035f}, line);
    Draw({{0.38f, 0.5f}, {0.47f, 0.6f}, {0.45f, 0.76f}, 0.015f, 0.03f}, line);
    Draw({{-0.32f, 0.24f}, {-0.16f, 0.36f}, {0.02f, 0.28f}, 0.015f, 0.025f}, line);
    Draw({{0.34f, 0.28f}, {0.44f, 0.35f}, {0.54f, 0.24f}, 0.015f, 0.025f}, line);
    // The hair is painted later, so a fringe, which ends at about -0.3, covers these lines on the
    // forehead.
    for (const float y : {-0.46f, -0.56f})
      Draw({{-0.15f, y}, {0.15f, y + 0.06f}, {0.42f, y}, 0.015f, 0.02f}, line);
  }
  void PaintMouth() {
    const Color lips = person.isWoman ? Rgb(0xc0453f) : Rgb(0xb0705a);
    Fill(mouth, lips);
    Draw({{0.06f, 0.7f}, {0.2f, 0.74f}, {0.37f, 0.695f}, 0.02f, 0.015f}, Darker(lips, 0.45f));
  }
  void PaintBeard() {
    const Color hair = person.hairColor, light = Mix(hair, lightPaper, 0.3f);
    // The upper edge of the beard sinks to about 0.85 in the middle. The mouth ends at 0.785, so
    // it stays visible although the beard is painted after it.
    Fill(beard, hair);
    // The strands draw together towards the tip: their ends are 0.4 times as far apart as their
    // starts.
    for (const float x : {-0.1f, 0.05f, 0.2f, 0.34f})
      Draw({{x, 0.95f}, {x, 1.4f}, {x * 0.4f + 0.13f, 1.95f}, 0.03f, 0.01f}, Thin(light, 0.7f));
    Draw({{0.19f, 0.6f}, {0.0f, 0.62f}, {-0.12f, 0.88f}, 0.08f, 0.02f}, hair);
    Draw({{0.25f, 0.6f}, {0.4f, 0.62f}, {0.48f, 0.86f}, 0.07f, 0.02f}, hair);
  }

  const Person& person;
  // Must stay below `person`, because members are initialized in the order of their declaration.
  // Each feature divides the seed by another number, so that they don't all change together. A
  // woman with long hair and the seed 100 gets hair parted in the middle (33 % 3 = 0), a high bun
  // on a lower one (20 % 3 = 2), the second eye shape (9 % 4 = 1) and the third brow (5 % 3 = 2).
  const unsigned seed = SeedOf(person);
};

}  // namespace

// Has to be called before the robe is painted. It paints nothing unless the hair is long or in a
// knot.
void PaintHairOnBack(const Sketch& head, const Person& person) {
  HeadPainter(head, person).PaintHairOnBack();
}
// Has to be called before PaintFaceAndHair, or the neck would cover the chin.
void PaintNeck(const Sketch& head, const Person& person) {
  HeadPainter(head, person).PaintNeck();
}
void PaintFaceAndHair(const Sketch& head, const Person& person) {
  HeadPainter(head, person).Paint();
}
