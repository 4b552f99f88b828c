#include "theme/Gifts.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

// A drawing of a given size, which is scaled to the picture and stands in its middle.
struct Drawing {
  Vec2 picture, size;  // the picture's size and that of the drawing
  float unit = std::min(picture.x / size.x, picture.y / size.y);  // the scale

  Vec2 At(float x, float y) const { return picture * 0.5f + (Vec2{x, y} - size * 0.5f) * unit; }
  auto BoxAt(Rect rect, float radius = 0) const {
    return Box({At(rect.min.x, rect.min.y), rect.size * unit}, radius * unit);
  }
};

// Paints the lower part of a gift box, or its lid. Its lacquer shines at the top.
void PaintLacquer(Brush& brush, const Drawing& gift, Rect part, Color color, Color edge) {
  const auto shine = [=](float x, float y) {
    const float down = (y - gift.At(0, part.min.y).y) / (part.size.y * gift.unit);
    const float grain = 0.06f * Cloud(x / (14 * gift.unit), y / (14 * gift.unit), 5);
    return Mix(Mix(color, lightPaper, 0.22f), Darker(color, 0.35f), down + grain);
  };
  brush.Fill(gift.BoxAt(part, 4), Soft(shine));
  brush.Fill(Outline(gift.BoxAt(part, 4), 1.6f * gift.unit), edge);
}

// Paints the brass lock on the front of a chest: a round plate with a bolt across it.
void PaintClasp(Brush& brush, const Drawing& gift, Color brass) {
  const Color edge = Darker(brass, 0.5f);
  const auto plate = Disc(gift.At(44, 43), 12 * gift.unit);
  const auto bolt = gift.BoxAt({{40, 36}, {8, 19}}, 3);
  brush.Fill(plate, brass);
  brush.Fill(Outline(plate, 1.5f * gift.unit), edge);
  brush.Fill(bolt, Mix(brass, lightPaper, 0.45f));
  brush.Fill(Outline(bolt, 1.3f * gift.unit), edge);
}

}  // namespace

// Paints a lacquer chest with brass bands. Its colour shows the quality of the gift, a digit.
void PaintGift(Brush& brush, std::string_view quality) {
  const Color lacquer = PigmentOf(quality), brass = Rgb(0xd8b056);
  const Color edge = Darker(lacquer, 0.5f), lidColor = Mix(lacquer, lightPaper, 0.10f);
  const Drawing gift{brush.Size(), {88, 88}};
  // The shadow on the ground, the chest with the shadow of its lid, the lid, and the brass.
  brush.Fill(gift.BoxAt({{8, 72}, {72, 10}}, 4), Thin(ink, 0.45f), /*softness=*/6 * gift.unit);
  PaintLacquer(brush, gift, {{11, 36}, {66, 41}}, lacquer, edge);
  brush.Fill(gift.BoxAt({{11, 42}, {66, 5}}), Thin(ink, 0.3f), /*softness=*/3 * gift.unit);
  PaintLacquer(brush, gift, {{7, 17}, {74, 25}}, lidColor, edge);
  for (const float left : {17.0f, 66.0f})
    brush.Fill(gift.BoxAt({{left, 18}, {5, 58}}), Mix(brass, lacquer, 0.15f));
  PaintClasp(brush, gift, brass);
}

// Paints a drum of the lottery, which turns like that of a slot machine.
void PaintDrum(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Box({{3, 5}, size - Vec2{6, 7}}, 8), Thin(ink, 0.5f), 5);
  brush.Fill(Box(brush.Whole(3), 7), gold);
  // Seen from the side, the drum is a box. Its dark upper and lower edges make it look round.
  brush.Fill(Box(brush.Whole(6), 5), [=](float, float y) {
    constexpr float brightest = 0.46f;  // above the middle, because light falls from above
    const float away = std::abs(y / size.y - brightest) * 2;
    return Mix(lightPaper, Rgb(0x8a7458), away * away * away);
  });
  for (const float y : {0.2f, 0.8f})  // thin lines above and below the digit
    brush.Fill(Line({8, size.y * y}, {size.x - 8, size.y * y}, 1), Thin(wood, 0.35f));
  brush.Fill(Outline(Box(brush.Whole(6), 5), 1.4f), Thin(ink, 0.8f));
}

// Paints a heap of spirit stones (crystals). The higher the quality, the more stones it has.
void PaintStones(Brush& brush, std::string_view quality) {
  const Drawing heap{brush.Size(), {88, 88}};
  brush.Fill(heap.BoxAt({{10, 72}, {68, 9}}, 4), Thin(ink, 0.4f), 6 * heap.unit);  // the shadow
  // The stones at the back come first, because later ones are painted over them.
  constexpr Vec2 places[] = {{44, 24}, {30, 38}, {58, 38}, {22, 56},
                             {66, 56}, {44, 54}, {34, 66}, {55, 67}};
  const int wanted = quality.empty() ? 1 : 2 + (quality[0] - '0');
  const int count = std::clamp(wanted, 1, static_cast<int>(std::size(places)));
  const float wide = 13 * heap.unit, high = 15 * heap.unit;  // half of a stone's size
  for (int i = static_cast<int>(std::size(places)) - count; i < std::ssize(places); ++i) {
    const Vec2 middle = heap.At(places[i].x, places[i].y), tip = Vec2{0, high * 0.8f};
    const auto crystal = Distance([=](float x, float y) {
      return (std::abs(x - middle.x) / wide + std::abs(y - middle.y) / high - 1) * wide * 0.75f;
    });
    brush.Fill(crystal, [=](float x, float y) {  // the right facet is darker
      const float darkness = x < middle.x ? 0.15f : 0.55f;
      return Mix(Rgb(0xbfeeee), Rgb(0x2c7f8e), darkness + 0.35f * (y - middle.y) / high);
    });
    brush.Fill(Outline(crystal, 1.3f * heap.unit), Rgb(0x1d5560));
    brush.Fill(Line(middle - tip, middle + tip, 0.9f * heap.unit), Thin(lightPaper, 0.5f));
  }
}

// Paints a bamboo tube with fortune sticks, whose upper ends are red.
void PaintLots(Brush& brush) {
  const Drawing lots{brush.Size(), {140, 200}};
  brush.Fill(lots.BoxAt({{30, 184}, {82, 12}}, 5), Thin(ink, 0.45f), 7 * lots.unit);  // the shadow
  for (int stick = 0; stick < 7; ++stick) {
    const float lean = (stick - 3) * 9.0f, end = 18.0f + 7 * (stick % 3);
    const Vec2 top = lots.At(70 + lean * 1.5f, end), foot = lots.At(70 + lean * 0.75f, 110);
    brush.Fill(Line(top, foot, 10 * lots.unit), Rgb(0x8a6a3c));
    brush.Fill(Line(top, foot, 8 * lots.unit), Rgb(0xe6c98c));
    brush.Fill(Line(top, top + (foot - top) * 0.16f, 8 * lots.unit), sealRed);
  }
  const auto tube = lots.BoxAt({{34, 84}, {72, 106}}, 7);
  brush.Fill(tube, [=](float x, float) {
    const float round = std::abs(x - lots.At(66, 0).x) / (38 * lots.unit);
    return Mix(Rgb(0xc08a4a), Rgb(0x55341c), round * round);
  });
  brush.Fill(Outline(tube, 2 * lots.unit), Rgb(0x3a2414));
  for (const float ring : {98.0f, 174.0f})
    brush.Fill(lots.BoxAt({{34, ring}, {72, 5}}), Thin(gold, 0.9f));
  brush.Write("签", Face::Heading, 46 * lots.unit, lots.At(70, 137), Rgb(0xf6e3b4));
}
