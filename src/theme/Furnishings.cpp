#include "theme/Furnishings.h"

#include <fmt/format.h>

#include "theme/Banners.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Palette.h"

using namespace Palette;

// Returns a number for a word, by which it always gets the same colour or things.
static unsigned NumberFor(std::string_view word) {
  unsigned number = 0;
  for (const char letter : word) number = number * 13 + static_cast<unsigned char>(letter);
  return number;
}

// Paints lacquered wood with a golden rim.
void PaintPlaque(Brush& brush, std::string_view color) {
  const Color lacquer = color == "red"    ? sealRed
                        : color == "jade" ? Rgb(0x2f6b52)
                        : color == "gold" ? Rgb(0x9a7020)
                        : color == "blue" ? Rgb(0x2c5578)
                                          : Rgb(0x2f2723);
  const Vec2 size = brush.Size();
  const float radius = std::min(7.0f, size.y / 2 - 2);
  const Rect shadow{{2, 4}, size - Vec2{4, 5}};
  brush.Fill(Box(shadow, radius), Thin(ink, 0.5f), /*softness=*/3);
  const auto wood = [=](float x, float y) {  // darker downwards
    const float grain = 0.16f * Noise(x / 70, y / 3, /*seed=*/441);
    const float dark = std::clamp(y / size.y + grain, 0.0f, 1.0f);
    return Mix(Mix(lacquer, lightPaper, 0.14f), Darker(lacquer, 0.3f), dark);
  };
  brush.Fill(Box(brush.Whole(2), radius), Interpolated(wood, /*spacing=*/2));
  brush.Fill(Outline(Box(brush.Whole(3), radius), /*width=*/1.3f), Rgb(0xd0aa58));
}

namespace {

constexpr float clothRod =
    9;  // how far the upper edge of a cloth sign is below that of the picture

// A length of cloth, which hangs from a rod. Its lower edge has a notch: it is highest in the
// middle. The shape is a function that returns how far a point is from the edge, negative inside.
auto NotchedCloth(Vec2 picture) {
  return SafeDistance([=](float x, float y) {
    constexpr float sideMargin = 7, notch = 10;
    const float beyondSide = sideMargin - std::min(x, picture.x - x);
    const float toMiddle = 1 - std::abs(2 * x / picture.x - 1);  // 0 at the sides
    constexpr float lowerMargin = 4;
    const float lowerEdge = picture.y - lowerMargin - notch * toMiddle;
    const float aboveRod = clothRod - y, belowEdge = y - lowerEdge;
    return std::max({beyondSide, aboveRod, belowEdge});
  });
}

// Paints cloth with folds, a golden seam and a shadow. It hangs from a rod.
void PaintHangingCloth(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  const auto cloth = NotchedCloth(size);
  constexpr Vec2 depth{1, 4};  // how far the shadow is moved to the right and down
  const auto shadow =
      SafeDistance([=](float x, float y) { return cloth(x - depth.x, y - depth.y); });
  brush.Fill(shadow, Thin(ink, 0.4f), /*softness=*/5);
  const auto folded = [=](float x, float y) {
    const float folds = 0.30f * Noise(x / 19 + y / 260, 0, /*seed=*/452);
    const float weave = 0.10f * Cloud(x / 50, y / 40, /*seed=*/453);
    const float dark = 0.42f + folds + weave + 0.22f * y / size.y;  // more of it below
    return Mix(Mix(color, lightPaper, 0.16f), Darker(color, 0.42f), std::clamp(dark, 0.0f, 1.0f));
  };
  brush.Fill(cloth, Interpolated(folded, /*spacing=*/4));
  constexpr float toSeam = 5.5f;  // from the cloth's edge
  const auto insideSeam = SafeDistance([=](float x, float y) { return cloth(x, y) + toSeam; });
  brush.Fill(Outline(insideSeam, /*width=*/1.4f), Thin(Rgb(0xe3c27a), 0.85f));
  const Rect rod{{3, clothRod - 5}, {size.x - 6, 8}};
  brush.Fill(Box(rod, /*radius=*/3), [=](float, float y) {
    return Mix(Rgb(0x8a6448), Rgb(0x34231b), (y - rod.min.y) / rod.size.y);
  });
  for (const float end : {rod.min.x + 3, rod.Max().x - 3})
    brush.Fill(Box(RectAround({end, clothRod - 1}, {3, 5}), /*radius=*/2), gold);
}

}  // namespace

// Paints a cloth sign with one of the shop's wares on a disc of paper.
static void PaintSignOfCloth(Brush& brush, std::string_view ware, Color cloth) {
  PaintHangingCloth(brush, cloth);
  const Vec2 size = brush.Size();
  const float radius = std::min(size.x, size.y) * 0.31f;
  constexpr float belowRod = 20;
  const Vec2 middle{size.x / 2, belowRod + radius};
  brush.Fill(Rough(Disc(middle, radius), 0.6f), Interpolated([=](float x, float y) {
               const float fromMiddle = std::hypot(x - middle.x, y - middle.y) / radius;
               return Mix(lightPaper, shade, 0.7f * fromMiddle * fromMiddle);
             }));
  brush.Fill(Outline(Disc(middle, radius - 3), /*width=*/1), Thin(gold, 0.8f));
  PaintListed(brush, "items", ware, SquareAround(middle, 1.72f * radius));
}

void PaintShopSign(Brush& brush, std::string_view ware) {
  PaintSignOfCloth(brush, ware, Rgb(0x35694f));
}

void PaintBlueShopSign(Brush& brush, std::string_view ware) {
  PaintSignOfCloth(brush, ware, Rgb(0x2c4f70));
}

// Paints a thick wooden rod with golden ends, as wide as the picture. It is lit from above.
static void PaintRod(Brush& brush, float middle, float thickness) {
  const float width = brush.Size().x, top = middle - thickness / 2;
  const auto lit = [=](Color bright, Color dark) {
    return [=](float, float y) { return Mix(bright, dark, (y - top) / thickness); };
  };
  const Rect wood{{4, top + 3}, {width - 8, thickness - 6}};
  brush.Fill(Box(wood, /*radius=*/5), lit(Rgb(0x8d6547), Rgb(0x2e1e17)));
  constexpr float endWidth = 15;
  for (const float left : {0.0f, width - endWidth}) {
    const Rect end{{left, top + 1}, {endWidth, thickness - 2}};
    brush.Fill(Box(end, /*radius=*/4), lit(Rgb(0xe8c878), Rgb(0x8a6424)));
  }
}

// Returns the colours of dark silk with the Milky Way, which leads from the upper right to the
// lower left.
static auto SilkWithMilkyWay(Vec2 size) {
  return Interpolated([=](float x, float y) {
    const float atTop = 0.62f * size.x + 0.1f * size.y, toLeft = 0.28f * y;
    const float middleOfMilkyWay = atTop - toLeft;  // on this line
    const float away = std::abs(x - middleOfMilkyWay) / size.x;
    const float clouds = Cloud(x / 95, y / 120, /*seed=*/461);
    const float glow = std::clamp(0.62f - 2.2f * away + 0.5f * clouds, 0.0f, 1.0f);
    const float light = std::clamp(y / size.y + 0.2f * clouds, 0.0f, 1.0f);  // more of it below
    const Color sky = Mix(Rgb(0x1a2038), Rgb(0x232c4e), light);
    return Mix(sky, Rgb(0x55598c), 0.55f * glow);
  });
}

// Paints a hanging scroll of dark silk with stars, between two rods.
void PaintStarScroll(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float rod = 24;  // its thickness
  const Rect silk{{12, rod / 2}, size - Vec2{24, rod}}, shadow{silk.min + Vec2{0, 5}, silk.size};
  brush.Fill(Box(shadow, /*radius=*/2), Thin(ink, 0.5f), /*softness=*/9);
  brush.Fill(Box(silk), SilkWithMilkyWay(size));
  constexpr float areaForEachStar = 3600;
  ScatterStars(brush, silk, static_cast<int>(size.x * size.y / areaForEachStar));

  constexpr Color thread = Rgb(0xb8924a);
  const auto frame = [=](float inset) {  // only seen at the sides, since the rods hide the rest
    return Box({silk.min + Vec2{inset, 0}, silk.size - Vec2{2 * inset, 0}});
  };
  brush.Fill(Outline(frame(4), /*width=*/2), thread);
  brush.Fill(Outline(frame(10), /*width=*/1), Thin(thread, 0.6f));
  for (const float middle : {rod / 2, size.y - rod / 2}) PaintRod(brush, middle, rod);
}

void PaintGoldThread(Brush& brush) {
  const Vec2 size = brush.Size(), middle = size * 0.5f;
  brush.Fill(Line({middle.x, -4}, {middle.x, size.y + 4}, /*width=*/3.4f), [](float x, float y) {
    return Mix(Rgb(0xf0d48a), Rgb(0x9a7430), 0.5f + 0.5f * std::sin((x + y) * 1.3f));
  });
}

// Paints an empty round hollow for a skill, with a plus if the player can fill it.
void PaintSocket(Brush& brush, std::string_view sign) {
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = 0.43f * std::min(brush.Size().x, brush.Size().y);
  brush.Fill(Disc(middle + Vec2{1, 2.5f}, radius), Thin(ink, 0.45f), /*softness=*/5);
  const auto hollow = [=](float x, float y) {    // dark above, light below
    const float down = (y - middle.y) / radius;  // from -1 to 1
    const float stains = 0.2f * Cloud(x / 20, y / 20, /*seed=*/7);
    const float light = std::clamp(0.5f + 0.5f * (down + stains), 0.0f, 1.0f);
    return Mix(Rgb(0x0f1322), Rgb(0x38405e), light);
  };
  brush.Fill(Disc(middle, radius), Interpolated(hollow, /*spacing=*/4));
  constexpr Color brass = Rgb(0xb8924a);
  brush.Fill(Outline(Disc(middle, radius), /*width=*/2.2f), brass);
  brush.Fill(Outline(Disc(middle, radius - 5), /*width=*/1), Thin(brass, 0.5f));
  if (sign != "+") return;
  for (const Vec2 arm : {Vec2{radius * 0.36f, 0}, Vec2{0, radius * 0.36f}})
    brush.Fill(Rough(Line(middle - arm, middle + arm, /*width=*/4.4f), 0.6f), Rgb(0xe8cd8a));
}

namespace {

// Paints upright boards of dark wood side by side, with joints between them.
void PaintWallOfBoards(Brush& brush, Rect wall) {
  constexpr float boardWidth = 74;
  const auto wood = [](float x, float y) {
    const int board = static_cast<int>(x / boardWidth);
    const float grain = 0.38f * Noise(x / 5, y / 130, /*seed=*/471 + board);
    const float ownTone = 0.4f * Noise(board * 2.7f, 1, /*seed=*/472);
    const float dark = std::clamp(0.5f + grain + ownTone, 0.0f, 1.0f);
    return Mix(Rgb(0x6b4936), Rgb(0x3c271d), dark);
  };
  // The grain is narrow, so colours are only interpolated between every second column.
  brush.Fill(Box(wall, /*radius=*/4), Interpolated(wood, /*spacing=*/8, /*columns=*/2));
  for (float x = boardWidth; x < wall.Max().x; x += boardWidth) {
    const auto joint = Line({x, 0}, {x, brush.Size().y}, /*width=*/1.8f);
    brush.FillWithin({{x - 3, wall.min.y}, {6, wall.size.y}}, joint, Thin(Rgb(0x1c110c), 0.75f));
  }
}

}  // namespace

// Paints a wall of dark boards in a wooden frame.
void PaintBoards(Brush& brush) {
  constexpr float margin = 2, frame = 12;
  const Rect shadow{{2, 5}, brush.Size() - Vec2{4, 6}};
  brush.Fill(Box(shadow, /*radius=*/5), Thin(ink, 0.5f), /*softness=*/7);
  PaintWallOfBoards(brush, brush.Whole(margin));
  const auto innerEdge = Box(brush.Whole(margin + frame));
  constexpr Color dusk = Rgb(0x140c08), darkEdge = Rgb(0x2a1a13), brass = Rgb(0xb08a4a);
  brush.Fill(Outline(innerEdge, /*width=*/6), Thin(dusk, 0.45f),
             /*softness=*/9);
  const auto frameWood = [](float x, float y) {
    const float grain = 0.5f * Noise(x / 60, y / 60, /*seed=*/473);
    return Mix(Rgb(0x8a6044), Rgb(0x5a3c2b), 0.5f + grain);
  };
  const auto middleOfFrame = Box(brush.Whole(margin + frame / 2), /*radius=*/3);
  brush.Fill(Outline(middleOfFrame, frame), Interpolated(frameWood, /*spacing=*/4));
  brush.Fill(Outline(Box(brush.Whole(2.5f), /*radius=*/4), /*width=*/1.4f), darkEdge);
  brush.Fill(Outline(innerEdge, /*width=*/1.2f), brass);
}

// Paints a dark place in a cabinet, with a light from above and the edge of a board at its foot.
void PaintCompartment(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float sideBoard = 4, lowerBoard = 7;  // how thick they are
  brush.Fill(Box(brush.Whole(1), /*radius=*/3), Rgb(0x7d563c));
  const Rect back{{sideBoard, sideBoard}, {size.x - 2 * sideBoard, size.y - 5 - lowerBoard}};
  const auto lit = [=](float x, float y) {  // from above in the middle
    const float fromMiddle = std::abs(2 * x / size.x - 1), down = y / size.y;
    const float light = std::clamp(0.95f - 0.8f * fromMiddle - 0.55f * down, 0.0f, 1.0f);
    const float toBoard = std::min({x, size.x - x, y}) - sideBoard;
    constexpr float shadowWidth = 16;  // along the boards at the sides and above
    const float shadow = std::clamp(1 - toBoard / shadowWidth, 0.0f, 1.0f);
    const Color wood = Mix(Rgb(0x2c1c15), Rgb(0x8a6038), 0.75f * light);
    return Mix(wood, Rgb(0x140c09), 0.6f * shadow);
  };
  brush.Fill(Box(back, /*radius=*/2), Interpolated(lit, /*spacing=*/4));
  const Rect front{{2, size.y - 2 - lowerBoard}, {size.x - 4, lowerBoard}};
  brush.Fill(Box(front, /*radius=*/1), [=](float, float y) {
    return Mix(Rgb(0xa87a52), Rgb(0x4a3022), (y - front.min.y) / front.size.y);
  });
}

// Paints a place in a cabinet with the dim shapes of four treasures that aren't there yet. The word
// decides which.
void PaintVacantShelf(Brush& brush, std::string_view word) {
  constexpr const char* treasures[] = {"vase",   "ding",  "mirror",  "gourd", "bell",  "guqin",
                                       "pagoda", "pearl", "winepot", "ruyi",  "crown", "umbrella"};
  constexpr int shown = 4;
  PaintCompartment(brush);
  const Vec2 size = brush.Size();
  constexpr float shelf = 12, above = 14;  // what is left free below and above the treasures
  const float room = size.x / shown, side = std::min(0.7f * room, size.y - shelf - above);
  Layer layer(brush);
  Brush painter = layer.Painter();
  const size_t first = NumberFor(word) * shown;
  for (int i = 0; i < shown; ++i) {
    const std::string_view treasure = treasures[(first + i) % std::size(treasures)];
    const Vec2 middle{room * (static_cast<float>(i) + 0.5f), size.y - shelf - side / 2};
    PaintDrawing(painter, fmt::format("items/{}", treasure), SquareAround(middle, side));
  }
  brush.Fill(Everywhere(), [&](float x, float y) {
    const Color color = layer.At({x, y});
    const float opacity = static_cast<float>(color.a) / 255;
    return Thin(Mix(Rgb(0x120b08), color, 0.16f), 0.62f * opacity);  // dark and translucent
  });
}

// Paints the front of a drawer with a brass ring. Each `seed` gives another grain.
static void PaintDrawer(Brush& brush, Rect room, int seed) {
  const Rect front{room.min + Vec2{4, 4}, room.size - Vec2{8, 8}};
  const auto wood = [=](float x, float y) {
    const float grain = 0.35f * Noise(x / 90, y / 4, seed);
    const float down = (y - room.min.y) / room.size.y;
    return Mix(Rgb(0x8a6044), Rgb(0x573a2a), std::clamp(down + grain, 0.0f, 1.0f));
  };
  const Rect shadow{front.min + Vec2{0, 2}, front.size};
  brush.FillWithin(room, Box(shadow, /*radius=*/3), Thin(Rgb(0x140c08), 0.7f), /*softness=*/4);
  brush.FillWithin(room, Box(front, /*radius=*/3), Interpolated(wood, /*spacing=*/2));
  const Rect panel{front.min + Vec2{7, 7}, front.size - Vec2{14, 14}};
  brush.FillWithin(room, Outline(Box(panel, /*radius=*/2), /*width=*/1.4f),
                   Thin(Rgb(0x2a1a13), 0.7f));

  const Vec2 ring = front.Center() + Vec2{0, 4}, knob = ring - Vec2{0, 8};
  const Rect around = SquareAround(ring, 36);
  brush.FillWithin(around, Disc(knob, 5), Rgb(0xd8b060));
  brush.FillWithin(around, Outline(Disc(ring, 8), /*width=*/2.6f), Rgb(0x5a3d18));  // its dark edge
  brush.FillWithin(around, Outline(Disc(ring - Vec2{0.5f, 0.7f}, 8), /*width=*/1.6f),
                   Rgb(0xe8c878));
}

// Paints rows of four drawers. There are as many rows as fit.
void PaintDrawers(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float leastHeight = 72;  // of a drawer
  const int columns = 4, rows = std::max(1, static_cast<int>(size.y / leastHeight));
  const Vec2 room{size.x / columns, size.y / static_cast<float>(rows)};
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const Vec2 corner = room * Vec2{static_cast<float>(column), static_cast<float>(row)};
      PaintDrawer(brush, {corner, room}, /*seed=*/481 + row * columns + column);
    }
}

// Returns how far a point is from the lines of a pattern: circles that overlap so far that the
// shapes between them look like old coins with a square hole. Their middles are the corners of
// squares, and they cross in the middle of each square. So only the four corners of the square
// around the point matter.
static float ToLineOfCoins(float x, float y) {
  constexpr float step = 52, radius = step * 0.7071f;  // half of a square's diagonal
  // The point's place in its square.
  const float across = x - step * std::floor(x / step), down = y - step * std::floor(y / step);
  float toLine = radius;
  for (const Vec2 middle : {Vec2{0, 0}, {step, 0}, {0, step}, {step, step}}) {
    const float dx = across - middle.x, dy = down - middle.y;
    // Near the line, this is the distance to it. It takes less time than a root.
    toLine = std::min(toLine, std::abs(dx * dx + dy * dy - radius * radius) / (2 * radius));
  }
  return toLine;
}

// Paints dark silk with a golden pattern of coins. It is red if the dye is unknown.
void PaintBrocade(Brush& brush, std::string_view dye) {
  const Color silk = dye == "jade"     ? Rgb(0x2a5848)
                     : dye == "indigo" ? Rgb(0x2a3a5e)
                     : dye == "purple" ? Rgb(0x4a3054)
                     : dye == "ochre"  ? Rgb(0x74542a)
                                       : Rgb(0x7c2620);
  const Vec2 size = brush.Size();
  const auto folded = [=](float x, float y) {  // darker at the sides and below
    const float fromMiddle = std::abs(2 * x / size.x - 1), down = y / size.y;
    const float folds = 0.10f * Noise(x / 60, y / 900, /*seed=*/501);
    const float dark = 0.12f + 0.45f * fromMiddle * fromMiddle + 0.45f * down * down + folds;
    return Mix(silk, Darker(silk, 0.6f), std::clamp(dark, 0.0f, 1.0f));
  };
  brush.Fill(Everywhere(), Interpolated(folded));
  constexpr float halfThickness = 0.6f;
  const auto lines = [](float x, float y) { return ToLineOfCoins(x, y) - halfThickness; };
  brush.Fill(lines, Thin(Rgb(0xe0b060), 0.26f));
}
