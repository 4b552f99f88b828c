#include "theme/Gifts.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

void PaintGift(Brush& brush, std::string_view quality) {
  const size_t known = quality.empty() ? 0 : static_cast<size_t>(quality[0] - '0');
  const Color lacquer = pigments[std::min(known, std::size(pigments) - 1)];
  const Vec2 size = brush.Size();
  const float u = std::min(size.x, size.y) / 88;
  const auto at = [=](float x, float y) { return size * 0.5f + Vec2{x - 44, y - 44} * u; };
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
  brush.Fill(box(10, 74, 68, 9, 4), Thin(ink, 0.45f), 6 * u);
  brush.Fill(box(13, 41, 62, 38, 4), shine(lacquer, 41, 38));
  brush.Fill(Outline(box(13, 41, 62, 38, 4), 1.6f * u), Darker(lacquer, 0.5f));
  brush.Fill(box(13, 44, 62, 5, 0), Thin(ink, 0.28f), 3 * u);
  // The cord and its bow.
  const Color cord = known == 7 ? sealRed : Rgb(0xd8b056);
  brush.Fill(box(39, 42, 10, 37, 0), cord);
  brush.Fill(box(9, 27, 70, 17, 4), shine(Mix(lacquer, lightPaper, 0.10f), 27, 17));
  brush.Fill(Outline(box(9, 27, 70, 17, 4), 1.6f * u), Darker(lacquer, 0.5f));
  brush.Fill(box(39, 28, 10, 15, 0), cord);
  for (const float side : {-1.0f, 1.0f}) {
    const auto loop = Line(at(44 + side * 5, 23), at(44 + side * 17, 14), 13 * u);
    brush.Fill(loop, cord);
    brush.Fill(Outline(loop, 1.2f * u), Darker(cord, 0.35f));
    brush.Fill(Line(at(44 + side * 9, 20), at(44 + side * 16, 15), 4 * u), Darker(cord, 0.3f));
  }
  brush.Fill(Disc(at(44, 24), 6.5f * u), Mix(cord, lightPaper, 0.25f));
  brush.Fill(Outline(Disc(at(44, 24), 6.5f * u), 1.2f * u), Darker(cord, 0.35f));
}

void PaintDrum(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Box({{3, 5}, size - Vec2{6, 7}}, 8), Thin(ink, 0.5f), 5);
  brush.Fill(Box(brush.Whole(3), 7), gold);
  // Round: its upper and lower edge turn away from the light.
  brush.Fill(Box(brush.Whole(6), 5), [=](float, float y) {
    const float away = std::abs(y / size.y - 0.46f) * 2;
    return Mix(lightPaper, Rgb(0x8a7458), away * away * away);
  });
  for (const float y : {0.2f, 0.8f})
    brush.Fill(Line({8, size.y * y}, {size.x - 8, size.y * y}, 1), Thin(wood, 0.35f));
  brush.Fill(Outline(Box(brush.Whole(6), 5), 1.4f), Thin(ink, 0.8f));
}
