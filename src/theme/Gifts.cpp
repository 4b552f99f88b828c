#include "theme/Gifts.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

// Paints a lacquer box with a cord. Its colour shows the quality of the gift, whose number is the
// first character of `quality`.
void PaintGift(Brush& brush, std::string_view quality) {
  constexpr size_t golden = 7;
  const size_t number = quality.empty() ? 0 : static_cast<size_t>(quality[0] - '0');
  const Color lacquer = pigments[std::min(number, std::size(pigments) - 1)];
  const Color cord = number == golden ? sealRed : Rgb(0xd8b056);  // gold, except on a golden box
  constexpr Vec2 drawn{88, 88};  // the size of the drawing, which is scaled to the picture
  const Vec2 size = brush.Size();
  const float u = std::min(size.x / drawn.x, size.y / drawn.y);
  const auto at = [=](float x, float y) { return size * 0.5f + (Vec2{x, y} - drawn * 0.5f) * u; };
  const auto box = [=](float x, float y, float width, float height, float radius) {
    return Box({at(x, y), Vec2{width, height} * u}, radius * u);
  };
  const auto shine = [=](Color color, float top, float height) {
    return Soft([=](float x, float y) {
      const float down = (y - at(0, top).y) / (height * u);
      const float grain = 0.06f * Cloud(x / (14 * u), y / (14 * u), 5);
      return Mix(Mix(color, lightPaper, 0.22f), Darker(color, 0.35f), down + grain);
    });
  };
  const auto body = box(13, 41, 62, 38, 4), lid = box(9, 27, 70, 17, 4);
  brush.Fill(box(10, 74, 68, 9, 4), Thin(ink, 0.45f), 6 * u);  // the shadow on the ground
  brush.Fill(body, shine(lacquer, 41, 38));
  brush.Fill(Outline(body, 1.6f * u), Darker(lacquer, 0.5f));
  brush.Fill(box(13, 44, 62, 5, 0), Thin(ink, 0.28f), 3 * u);  // the shadow of the lid
  brush.Fill(box(39, 42, 10, 37, 0), cord);
  brush.Fill(lid, shine(Mix(lacquer, lightPaper, 0.10f), 27, 17));
  brush.Fill(Outline(lid, 1.6f * u), Darker(lacquer, 0.5f));
  brush.Fill(box(39, 28, 10, 15, 0), cord);
  for (const float way : {-1.0f, 1.0f}) {  // the bow
    const auto loop = Line(at(44 + way * 5, 23), at(44 + way * 17, 14), 13 * u);
    brush.Fill(loop, cord);
    brush.Fill(Outline(loop, 1.2f * u), Darker(cord, 0.35f));
    brush.Fill(Line(at(44 + way * 9, 20), at(44 + way * 16, 15), 4 * u), Darker(cord, 0.3f));
  }
  const auto knot = Disc(at(44, 24), 6.5f * u);
  brush.Fill(knot, Mix(cord, lightPaper, 0.25f));
  brush.Fill(Outline(knot, 1.2f * u), Darker(cord, 0.35f));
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
  constexpr Vec2 drawn{88, 88};  // the size of the drawing, which is scaled to the picture
  const Vec2 size = brush.Size();
  const float u = std::min(size.x / drawn.x, size.y / drawn.y);
  const auto at = [=](float x, float y) { return size * 0.5f + (Vec2{x, y} - drawn * 0.5f) * u; };
  brush.Fill(Box({at(10, 72), Vec2{68, 9} * u}, 4 * u), Thin(ink, 0.4f), 6 * u);
  // Where the stones of the heap lie. Those at the back come first, because later ones are painted
  // over them.
  constexpr Vec2 places[] = {{44, 24}, {30, 38}, {58, 38}, {22, 56},
                             {66, 56}, {44, 54}, {34, 66}, {55, 67}};
  const int wanted = quality.empty() ? 1 : 2 + (quality[0] - '0');
  const int count = std::clamp(wanted, 1, static_cast<int>(std::size(places)));
  const float wide = 13 * u, high = 15 * u;  // half of a stone's size
  for (int i = static_cast<int>(std::size(places)) - count; i < std::ssize(places); ++i) {
    const Vec2 middle = at(places[i].x, places[i].y), tip = Vec2{0, high * 0.8f};
    const auto crystal = Distance([=](float x, float y) {
      return (std::abs(x - middle.x) / wide + std::abs(y - middle.y) / high - 1) * wide * 0.75f;
    });
    const auto facets = [=](float x, float y) {  // the right one is darker
      const float darkness = x < middle.x ? 0.15f : 0.55f;
      return Mix(Rgb(0xbfeeee), Rgb(0x2c7f8e), darkness + 0.35f * (y - middle.y) / high);
    };
    brush.Fill(crystal, facets);
    brush.Fill(Outline(crystal, 1.3f * u), Rgb(0x1d5560));
    brush.Fill(Line(middle - tip, middle + tip, 0.9f * u), Thin(lightPaper, 0.5f));
  }
}

// Paints a bamboo tube with fortune sticks, whose upper ends are red.
void PaintLots(Brush& brush) {
  constexpr Vec2 drawn{140, 200};  // the size of the drawing, which is scaled to the picture
  const Vec2 size = brush.Size();
  const float u = std::min(size.x / drawn.x, size.y / drawn.y);
  const auto at = [=](float x, float y) { return size * 0.5f + (Vec2{x, y} - drawn * 0.5f) * u; };
  brush.Fill(Box({at(30, 184), Vec2{82, 12} * u}, 5 * u), Thin(ink, 0.45f), 7 * u);  // the shadow
  for (int stick = 0; stick < 7; ++stick) {
    const float lean = (stick - 3) * 9.0f, end = 18.0f + 7 * (stick % 3);
    const Vec2 top = at(70 + lean * 1.5f, end), foot = at(70 + lean * 0.75f, 110);
    brush.Fill(Line(top, foot, 10 * u), Rgb(0x8a6a3c));
    brush.Fill(Line(top, foot, 8 * u), Rgb(0xe6c98c));
    brush.Fill(Line(top, top + (foot - top) * 0.16f, 8 * u), sealRed);
  }
  const auto tube = Box({at(34, 84), Vec2{72, 106} * u}, 7 * u);
  brush.Fill(tube, [=](float x, float) {
    const float round = std::abs(x - at(66, 0).x) / (38 * u);
    return Mix(Rgb(0xc08a4a), Rgb(0x55341c), round * round);
  });
  brush.Fill(Outline(tube, 2 * u), Rgb(0x3a2414));
  for (const float ring : {98.0f, 174.0f})
    brush.Fill(Box({at(34, ring), Vec2{72, 5} * u}), Thin(gold, 0.9f));
  brush.Write("签", Face::Heading, 46 * u, at(70, 137), Rgb(0xf6e3b4));
}
