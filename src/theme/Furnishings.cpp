#include "theme/Furnishings.h"

#include <fmt/format.h>

#include "theme/Banners.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

// Returns a number for a word, by which it always gets the same colour or things.
static unsigned Sum(std::string_view word) {
  unsigned sum = 0;
  for (const char letter : word) sum = sum * 13 + static_cast<unsigned char>(letter);
  return sum;
}

void PaintPlaque(Brush& brush, std::string_view color) {
  const Color wanted = color == "red"    ? sealRed
                       : color == "jade" ? Rgb(0x2f6b52)
                       : color == "gold" ? Rgb(0x9a7020)
                       : color == "blue" ? Rgb(0x2c5578)
                                         : Rgb(0x2f2723);
  const Vec2 size = brush.Size();
  const float radius = std::min(7.0f, size.y / 2 - 2);
  brush.Fill(Box({{2, 4}, size - Vec2{4, 5}}, radius), Thin(ink, 0.5f), 3);  // the shadow
  brush.Fill(Box(brush.Whole(2), radius),
             Interpolated(
                 [=](float x, float y) {
                   const float grain = 0.16f * Noise(x / 70, y / 3, /*seed=*/441);
                   return Mix(Mix(wanted, lightPaper, 0.14f), Darker(wanted, 0.3f),
                              y / size.y + grain);
                 },
                 /*spacing=*/2));
  brush.Fill(Outline(Box(brush.Whole(3), radius), 1.3f), Rgb(0xd0aa58));
}

namespace {

// Paints a length of cloth with folds. It hangs from a rod, and its lower edge has a notch.
void PaintHangingCloth(Brush& brush, Color cloth) {
  const Vec2 size = brush.Size();
  constexpr float rod = 9, side = 7, notch = 10;
  const auto shape = TrueDistance([=](float x, float y) {
    const float middle = 1 - std::abs(2 * x / size.x - 1);
    return std::max({side - x, x - size.x + side, rod - y, y - size.y + 4 + notch * middle});
  });
  const auto shadow = TrueDistance([=](float x, float y) { return shape(x - 1, y - 4); });
  brush.Fill(shadow, Thin(ink, 0.4f), 5);
  brush.Fill(shape, Interpolated(
                        [=](float x, float y) {
                          const float fold = Noise(x / 19 + y / 260, 0, /*seed=*/452);
                          const float weave = 0.10f * Cloud(x / 50, y / 40, /*seed=*/453);
                          return Mix(Mix(cloth, lightPaper, 0.16f), Darker(cloth, 0.42f),
                                     0.42f + 0.30f * fold + weave + 0.22f * y / size.y);
                        },
                        /*spacing=*/4));
  const auto seam =
      TrueDistance([=](float x, float y) { return std::abs(shape(x, y) + 5.5f) - 0.7f; });
  brush.Fill(seam, Thin(Rgb(0xe3c27a), 0.85f));
  brush.Fill(Box({{3, rod - 5}, {size.x - 6, 8}}, 3),
             [=](float, float y) { return Mix(Rgb(0x8a6448), Rgb(0x34231b), (y - rod + 5) / 8); });
  for (const float x : {3.0f, size.x - 9}) brush.Fill(Box({{x, rod - 6}, {6, 10}}, 2), gold);
}

}  // namespace

void PaintShopSign(Brush& brush, std::string_view ware) {
  constexpr Color cloths[] = {Rgb(0x8e2f2a), Rgb(0x2c4f70), Rgb(0x35694f), Rgb(0x8a6424),
                              Rgb(0x5c416f)};
  PaintHangingCloth(brush, cloths[Sum(ware) % std::size(cloths)]);
  const Vec2 size = brush.Size();
  const float radius = std::min(size.x, size.y) * 0.31f;
  const Vec2 middle{size.x / 2, 20 + radius};
  brush.Fill(Rough(Disc(middle, radius), 0.6f), Interpolated([=](float x, float y) {
               const float away = std::hypot(x - middle.x, y - middle.y) / radius;
               return Mix(lightPaper, shade, 0.7f * away * away);
             }));
  brush.Fill(Outline(Disc(middle, radius - 3), 1), Thin(gold, 0.8f));
  const Vec2 half = Vec2{1, 1} * (radius * 0.86f);
  PaintListed(brush, "items", ware, {middle - half, half * 2});
}

// Paints a rod of wood with golden ends, as wide as the picture and twice as high as `half`.
static void PaintRod(Brush& brush, float middle, float half) {
  const float width = brush.Size().x, top = middle - half;
  const auto lit = [=](Color bright, Color dark) {  // from above
    return [=](float, float y) { return Mix(bright, dark, (y - top) / (2 * half)); };
  };
  brush.Fill(Box({{4, top + 3}, {width - 8, 2 * half - 6}}, 5), lit(Rgb(0x8d6547), Rgb(0x2e1e17)));
  for (const float x : {0.0f, width - 15})
    brush.Fill(Box({{x, top + 1}, {15, 2 * half - 2}}, 4), lit(Rgb(0xe8c878), Rgb(0x8a6424)));
}

void PaintStarScroll(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float rod = 12;  // half of its height
  const Rect silk{{12, rod}, size - Vec2{24, 2 * rod}};
  brush.Fill(Box({silk.min + Vec2{0, 5}, silk.size}, 2), Thin(ink, 0.5f), 9);
  const float milkyWay = size.x * 0.62f;
  brush.Fill(Box(silk), Interpolated([=](float x, float y) {
               const float away = std::abs(x - milkyWay + 0.28f * y - 0.1f * size.y) / size.x;
               const float clouds = Cloud(x / 95, y / 120, /*seed=*/461);
               const float glow = std::clamp(0.62f - 2.2f * away + 0.5f * clouds, 0.0f, 1.0f);
               const Color sky = Mix(Rgb(0x1a2038), Rgb(0x232c4e), y / size.y + 0.2f * clouds);
               return Mix(sky, Rgb(0x55598c), 0.55f * glow);
             }));
  // The stars stand on the left, where pages have icons. Among texts they would look like commas.
  const Rect besideTexts{silk.min, {0.2f * silk.size.x, silk.size.y}};
  constexpr float areaPerStar = 2600;
  ScatterStars(brush, besideTexts,
               static_cast<int>(besideTexts.size.x * besideTexts.size.y / areaPerStar));
  brush.Fill(Outline(Box({silk.min + Vec2{4, 0}, silk.size - Vec2{8, 0}}), 2), Rgb(0xb8924a));
  brush.Fill(Outline(Box({silk.min + Vec2{10, 0}, silk.size - Vec2{20, 0}}), 1),
             Thin(Rgb(0xb8924a), 0.6f));
  for (const float y : {rod, size.y - rod}) PaintRod(brush, y, rod);
}

void PaintGoldThread(Brush& brush) {
  const Vec2 size = brush.Size(), middle = size * 0.5f;
  brush.Fill(Line({middle.x, -4}, {middle.x, size.y + 4}, 3.4f), [](float x, float y) {
    return Mix(Rgb(0xf0d48a), Rgb(0x9a7430), 0.5f + 0.5f * std::sin((x + y) * 1.3f));
  });
}

void PaintSocket(Brush& brush, std::string_view sign) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = 0.43f * std::min(brush.Size().x, brush.Size().y);
  brush.Fill(Disc(middle + Vec2{1, 2.5f}, radius), Thin(ink, 0.45f), 5);
  brush.Fill(Disc(middle, radius),
             Interpolated(
                 [=](float x, float y) {  // dark above: it is hollow
                   const float down = (y - middle.y) / radius + 0.2f * Cloud(x / 20, y / 20, 7);
                   return Mix(Rgb(0x0f1322), Rgb(0x38405e), 0.5f + 0.5f * down);
                 },
                 /*spacing=*/4));
  brush.Fill(Outline(Disc(middle, radius), 2.2f), Rgb(0xb8924a));
  brush.Fill(Outline(Disc(middle, radius - 5), 1), Thin(Rgb(0xb8924a), 0.5f));
  if (sign != "+") return;
  for (const Vec2 arm : {Vec2{radius * 0.36f, 0}, Vec2{0, radius * 0.36f}})
    brush.Fill(Rough(Line(middle - arm, middle + arm, 4.4f), 0.6f), Rgb(0xe8cd8a));
}

void PaintBoards(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float frame = 12, boardWidth = 74;
  brush.Fill(Box({{2, 5}, size - Vec2{4, 6}}, 5), Thin(ink, 0.5f), 7);  // the shadow
  brush.Fill(Box(brush.Whole(2), 4),
             Interpolated(
                 [=](float x, float y) {
                   const int board = static_cast<int>(x / boardWidth);
                   const float grain = Noise(x / 5, y / 130, 471 + board);
                   const float tone = 0.4f * Noise(board * 2.7f, 1, /*seed=*/472);
                   return Mix(Rgb(0x6b4936), Rgb(0x3c271d), 0.5f + 0.38f * grain + tone);
                 },
                 /*spacing=*/8, /*columns=*/2));
  for (float x = boardWidth; x < size.x - frame; x += boardWidth) {
    const Rect joint{{x - 3, frame}, {6, size.y - 2 * frame}};
    brush.FillWithin(joint, Line({x, 0}, {x, size.y}, 1.8f), Thin(Rgb(0x1c110c), 0.75f));
  }
  const Rect inside = brush.Whole(frame);
  brush.Fill(Outline(Box(inside), 10), Thin(Rgb(0x140c08), 0.45f), 9);  // shadow of the frame
  brush.Fill(Outline(Box(brush.Whole(2 + frame / 2), 3), frame),
             Interpolated(
                 [](float x, float y) {
                   const float grain = Noise(x / 60, y / 60, /*seed=*/473);
                   return Mix(Rgb(0x8a6044), Rgb(0x5a3c2b), 0.5f + 0.5f * grain);
                 },
                 /*spacing=*/4));
  brush.Fill(Outline(Box(brush.Whole(2.5f), 4), 1.4f), Rgb(0x2a1a13));
  brush.Fill(Outline(Box(brush.Whole(frame + 2)), 1.2f), Rgb(0xb08a4a));
}

void PaintCompartment(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float board = 7;  // the thickness of the lower board
  brush.Fill(Box(brush.Whole(1), 3), Rgb(0x7d563c));
  const Rect back{{4, 4}, {size.x - 8, size.y - 5 - board}};
  brush.Fill(Box(back, 2), Interpolated(
                               [=](float x, float y) {
                                 const float side = std::abs(2 * x / size.x - 1), down = y / size.y;
                                 const float toEdge = std::min({x - 4, size.x - 4 - x, y - 4}) / 16;
                                 const float shadow = std::clamp(1 - toEdge, 0.0f, 1.0f);
                                 const float light =
                                     std::clamp(0.95f - 0.8f * side - 0.55f * down, 0.0f, 1.0f);
                                 return Mix(Mix(Rgb(0x2c1c15), Rgb(0x8a6038), 0.75f * light),
                                            Rgb(0x140c09), 0.6f * shadow);
                               },
                               /*spacing=*/4));
  brush.Fill(Box({{2, size.y - 2 - board}, {size.x - 4, board}}, 1), [=](float, float y) {
    return Mix(Rgb(0xa87a52), Rgb(0x4a3022), (y - size.y + 2 + board) / board);
  });
}

void PaintVacantShelf(Brush& brush, std::string_view word) {
  constexpr const char* things[] = {"vase",   "ding",  "mirror",  "gourd", "bell",  "guqin",
                                    "pagoda", "pearl", "winepot", "ruyi",  "crown", "umbrella"};
  constexpr int shown = 4;
  PaintCompartment(brush);
  const Vec2 size = brush.Size();
  const auto [width, height] = brush.Pixels();
  Bitmap picture(width, height);
  Brush painter(picture, brush.PixelsPerUnit());
  const float room = size.x / shown, side = std::min(0.7f * room, size.y - 26);
  size_t thing = Sum(word) * shown;
  for (int i = 0; i < shown; ++i, ++thing) {
    const Vec2 corner{room * (static_cast<float>(i) + 0.5f) - side / 2, size.y - 12 - side};
    PaintDrawing(painter, fmt::format("items/{}", things[thing % std::size(things)]),
                 {corner, {side, side}});
  }
  const float scale = brush.PixelsPerUnit();
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color color = picture.At(static_cast<int>(x * scale), static_cast<int>(y * scale));
    return Thin(Mix(Rgb(0x120b08), color, 0.16f), 0.62f * static_cast<float>(color.a) / 255);
  });
}

void PaintDrawers(Brush& brush) {
  const Vec2 size = brush.Size();
  const int columns = 4, rows = std::max(1, static_cast<int>(size.y / 72));
  const Vec2 room{size.x / columns, size.y / static_cast<float>(rows)};
  for (int i = 0; i < rows * columns; ++i) {
    const Vec2 corner{room.x * static_cast<float>(i % columns),
                      room.y * static_cast<float>(i / columns)};
    const Rect front{corner + Vec2{4, 4}, room - Vec2{8, 8}};
    const Vec2 ring = front.Center() + Vec2{0, 4};
    const auto wood = Interpolated(
        [=](float x, float y) {
          const float grain = Noise(x / 90, y / 4, 481 + i);
          return Mix(Rgb(0x8a6044), Rgb(0x573a2a), (y - corner.y) / room.y + 0.35f * grain);
        },
        /*spacing=*/2);
    brush.FillWithin({corner, room}, Box({front.min + Vec2{0, 2}, front.size}, 3),
                     Thin(Rgb(0x140c08), 0.7f), 4);
    brush.FillWithin({corner, room}, Box(front, 3), wood);
    const Rect panel{front.min + Vec2{7, 7}, front.size - Vec2{14, 14}};
    brush.FillWithin({corner, room}, Outline(Box(panel, 2), 1.4f), Thin(Rgb(0x2a1a13), 0.7f));
    const Rect around{ring - Vec2{16, 18}, {32, 36}};
    brush.FillWithin(around, Disc(ring - Vec2{0, 8}, 5), Rgb(0xd8b060));
    brush.FillWithin(around, Outline(Disc(ring, 8), 2.6f), Rgb(0x5a3d18));
    brush.FillWithin(around, Outline(Disc(ring - Vec2{0.5f, 0.7f}, 8), 1.6f), Rgb(0xe8c878));
  }
}

void PaintBrocade(Brush& brush, std::string_view dye) {
  static constexpr std::pair<std::string_view, Color> dyes[] = {{"jade", Rgb(0x2a5848)},
                                                                {"indigo", Rgb(0x2a3a5e)},
                                                                {"purple", Rgb(0x4a3054)},
                                                                {"ochre", Rgb(0x74542a)}};
  const auto found = std::ranges::find(dyes, dye, [](auto& each) { return each.first; });
  const Color silk = found == std::end(dyes) ? Rgb(0x7c2620) : found->second;
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               const float side = std::abs(2 * x / size.x - 1), down = y / size.y;
               const float folds = 0.10f * Noise(x / 60, y / 900, /*seed=*/501);
               return Mix(silk, Darker(silk, 0.6f),
                          0.12f + 0.45f * side * side + 0.45f * down * down + folds);
             }));
  // Circles that overlap so far that the shapes between them look like coins.
  constexpr float step = 52, radius = step * 0.7071f;
  const auto coins = [=](float x, float y) {
    const float across = x - step * std::floor(x / step), down = y - step * std::floor(y / step);
    float toLine = radius;
    for (const Vec2 corner : {Vec2{0, 0}, {step, 0}, {0, step}, {step, step}}) {
      const float dx = across - corner.x, dy = down - corner.y;
      // Near the line, this is the distance to it. It takes less time than a root.
      toLine = std::min(toLine, std::abs(dx * dx + dy * dy - radius * radius) / (2 * radius));
    }
    return toLine - 0.6f;
  };
  brush.Fill(coins, Thin(Rgb(0xe0b060), 0.26f));
}
