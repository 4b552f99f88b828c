#include "theme/Places.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Sheet.h"

using namespace Palette;

namespace {

constexpr float turn = 6.2832f;

void Block(Brush& brush, Rect rect, Color color, float radius = 1.5f) {
  const Rect region{rect.min - Vec2{2, 2}, rect.size + Vec2{4, 4}};
  brush.FillWithin(region, Rough(Box(rect, radius), 0.3f), color);
}

// Paints the end of a rolled scroll: layers of paper around a rod.
void PaintRolledScroll(Brush& brush, Vec2 at, float radius, int seed) {
  const Vec2 reach{radius + 2, radius + 2};
  const Rect region{at - reach, reach * 2};
  const Color paper = Mix(Rgb(0xb39a6c), Rgb(0xd6c296), 0.5f + 0.5f * Noise(seed * 1.7f, 0, 3));
  brush.FillWithin(region, Disc(at, radius), paper);
  brush.FillWithin(region, Outline(Disc(at, radius - 0.6f), 1.2f), Thin(wood, 0.8f));
  brush.FillWithin(region, Outline(Disc(at, radius * 0.55f), 1), Thin(wood, 0.55f));
  brush.FillWithin(region, Disc(at, radius * 0.2f), seed % 3 ? wood : sealRed);  // the rod
}

constexpr Color covers[] = {Rgb(0x3d5563), Rgb(0x4d6155), Rgb(0x7d6a42), Rgb(0x6d3f36),
                            Rgb(0x51465a)};

// Paints a heap of scrolls from `foot` to the right. Returns its width.
float PaintScrolls(Brush& brush, Vec2 foot, int seed) {
  constexpr float radius = 9.5f;
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < 3 - row; ++i) {
      const Vec2 at{foot.x + radius * (1 + row + 2.0f * i), foot.y - radius * (1 + 1.74f * row)};
      PaintRolledScroll(brush, at, radius, seed + row * 3 + i);
    }
  return 6 * radius + 8;
}

// Paints a pile of books from `foot` to the right. Returns its width.
float PaintLyingBooks(Brush& brush, Vec2 foot, int seed) {
  const int books = 3 + seed % 3;
  for (int i = 0; i < books; ++i) {
    const float shift = 3 * Noise(i * 2.1f, seed, 302);
    const Rect book{{foot.x + 3 + shift, foot.y - 9.0f * (i + 1)}, {46, 8}};
    Block(brush, book, covers[(seed + i) % std::size(covers)]);
    Block(brush, {book.min + Vec2{38, 1.5f}, {7, 5}}, Thin(lightPaper, 0.5f), 0);  // its label
  }
  return 56;
}

// Paints a row of books from `foot` to the right, as many as the room allows. Returns its width.
float PaintStandingBooks(Brush& brush, Vec2 foot, int seed, float room) {
  const int books = std::min(static_cast<int>(room / 12), 3 + seed % 3);
  const float high = 42 + 10 * Noise(seed * 2.3f, 1, 303);
  const Color cover = covers[seed % std::size(covers)];
  for (int i = 0; i < books; ++i) {
    const Rect book{{foot.x + 12.0f * i, foot.y - high}, {11, high}};
    Block(brush, book, i % 2 ? Darker(cover, 0.12f) : cover);
    Block(brush, {book.min + Vec2{3, 6}, {5, 17}}, Thin(Rgb(0xe0d0a8), 0.75f), 0);  // its label
  }
  return 12.0f * books + 7;
}

// Fills a shelf from left to right with scrolls and books. Each seed gives another selection.
void FillShelf(Brush& brush, float left, float right, float foot, int seed) {
  int itemSeed = seed * 13;
  for (float x = left; x < right - 24; ++itemSeed) {
    const float room = right - x;
    const int choice = static_cast<int>((Noise(itemSeed * 1.37f, seed, 301) + 1) * 2.4f);  // 0 to 4
    if (choice >= 3 && room > 66)
      x += PaintScrolls(brush, {x, foot}, itemSeed);
    else if (choice == 2 && room > 58)
      x += PaintLyingBooks(brush, {x, foot}, itemSeed);
    else
      x += PaintStandingBooks(brush, {x, foot}, itemSeed, room);
  }
}

// Paints a drawer with a knob, on which stands the name of a herb.
void PaintDrawer(Brush& brush, Rect face, int number) {
  constexpr const char* herbs[] = {"参", "芪", "归", "术", "苓", "芍",
                                   "草", "桂", "菊", "枸", "麻", "附"};
  const Vec2 middle = face.Center(), knob = middle + Vec2{0, 12};
  const float tone = 0.5f + 0.5f * Noise(number * 1.9f, 0, /*seed=*/401);
  Block(brush, face, Mix(Rgb(0x8a6040), Rgb(0x6c4930), tone));
  Block(brush, {face.min, {face.size.x, 2}}, Thin(Rgb(0xc79a68), 0.7f), 0);  // its lit edge
  Block(brush, {middle - Vec2{11, 15}, {22, 20}}, Rgb(0xe2d0a4), 1);         // its label
  const char* herb = herbs[number * 7 % std::size(herbs)];                   // * 7 mixes them
  brush.Write(herb, Face::Heading, 15, middle - Vec2{0, 5}, ink);
  brush.FillWithin({knob - Vec2{5, 5}, {10, 10}}, Disc(knob, 3), gold);
}

}  // namespace

void PaintLight(Brush& brush, Vec2 at, float radius, float strength) {
  const Vec2 reach = Vec2{1.4f, 1.4f} * radius;  // with the soft edge
  brush.FillWithin({at - reach, reach * 2}, Disc(at, radius * 0.5f), Thin(Rgb(0xffc266), strength),
                   radius * 1.6f);
}

// Paints a chain that hangs a little in the middle. Every second link is seen from its edge.
void PaintChain(Brush& brush, Vec2 from, Vec2 to, float width) {
  const Vec2 way = to - from;
  const int links = std::max(1, static_cast<int>(std::hypot(way.x, way.y) / width / 1.5f));
  for (int i = 0; i <= links; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(links);
    const Vec2 at = from + way * part + Vec2{0, width * 4 * part * (1 - part)};
    const Rect region{at - Vec2{width, width} * 1.5f, Vec2{width, width} * 3};
    if (i % 2)
      brush.FillWithin(region, Disc(at, width * 0.42f), Rgb(0x8c8778));
    else
      brush.FillWithin(region, Outline(Disc(at, width * 0.8f), width * 0.45f), Rgb(0x2a2a28));
  }
}

// Paints shelves with scrolls and books, for pages about books and techniques.
void PaintLibrary(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float distance = 88, thickness = 8;  // of the boards
  brush.Fill(Everywhere(), Interpolated([](float x, float y) {
               return Mix(Rgb(0x2b201b), Rgb(0x1a1412), 0.5f + 0.6f * Cloud(x / 90, y / 40, 304));
             }));
  const int bays = std::max(1, static_cast<int>(size.x / 200 + 0.5f));
  const float bay = size.x / static_cast<float>(bays);
  int row = 0;
  for (float foot = size.y - 12; foot > -thickness; foot -= distance, ++row) {
    for (int i = 0; i < bays; ++i)  // the seed gives each shelf other books
      FillShelf(brush, bay * i + 12, bay * (i + 1) - 10, foot, /*seed=*/row * 5 + i + 1);
    Block(brush, {{0, foot}, {size.x, thickness}}, Rgb(0x5f4230));        // the board below
    Block(brush, {{0, foot}, {size.x, 2}}, Rgb(0x8d6746), /*radius=*/0);  // its lit edge
    const Rect shadow{{0, foot + thickness}, {size.x, 8}};
    brush.FillWithin({shadow.min, {size.x, 20}}, Box(shadow), Thin(Rgb(0x0f0b0a), 0.5f), 14);
  }
  for (int i = 0; i <= bays; ++i) {  // the posts between the bays, lit from the left
    const float left = bay * i - 5;
    Block(brush, {{left, 0}, {10, size.y}}, Rgb(0x543a2b));
    Block(brush, {{left, 0}, {2.5f, size.y}}, Rgb(0x7d5a40), /*radius=*/0);
  }
  // The room grows dark where the lamp doesn't reach.
  const Vec2 lamp{size.x * 0.5f, size.y * 0.42f};
  brush.Fill(Everywhere(), Interpolated([=](float x, float y) {
               const float away = std::hypot((x - lamp.x) / size.x, (y - lamp.y) / size.y * 0.9f);
               return Thin(Mix(Rgb(0x6a4526), Rgb(0x120e0d), away * 2.2f),
                           std::clamp(0.30f + 0.75f * away, 0.0f, 0.78f));
             }));
}

// Paints a round door with chains and a paper charm, on which stands 封禁 (sealed).
void PaintSealedGate(Brush& brush) {
  constexpr Vec2 drawing{360, 290}, charm{180, 162};
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x / drawing.x, size.y / drawing.y);
  const Vec2 middle = size * 0.5f + (charm - drawing * 0.5f) * unit;
  PaintDrawing(brush, "places/sealed-door", brush.Whole());
  brush.Write("封", Face::Heading, 28 * unit, middle - Vec2{0, 18} * unit, sealRed);
  brush.Write("禁", Face::Heading, 28 * unit, middle + Vec2{0, 18} * unit, sealRed);
}

// Paints the eight trigrams in a ring. The middle stays free for a written character.
void PaintTrigrams(Brush& brush) {
  // Clockwise from the top. "=" is a whole line and "-" a broken one, from the inside outwards.
  constexpr const char* trigrams[] = {"===", "-==", "-=-", "--=", "---", "=--", "=-=", "==-"};
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 3;
  for (const float ring : {0.985f, 0.60f})
    brush.Fill(Rough(Outline(Disc(middle, radius * ring), radius * 0.016f), 0.5f),
               Thin(ink, 0.45f));
  for (int sign = 0; sign < 8; ++sign) {
    const float angle = static_cast<float>(sign) / 8 * turn;
    const Vec2 out{std::sin(angle), -std::cos(angle)}, along{-out.y, out.x};
    for (int i = 0; i < 3; ++i) {
      const Vec2 at = middle + out * (radius * (0.69f + 0.095f * i));  // the middle of the line
      const float half = radius * 0.155f, gap = trigrams[sign][i] == '=' ? 0 : radius * 0.06f;
      for (const float side : {-1.0f, 1.0f}) {
        const Vec2 from = at + along * (side * gap), to = at + along * (side * half);
        brush.Fill(Rough(Line(from, to, radius * 0.042f), 0.4f), Thin(ink, 0.72f));
      }
    }
  }
}

// Paints the wall of drawers in a shop for herbs, with a row of jars on top.
void PaintPharmacy(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float mostRoomAbove = 74, jarDistance = 64, leastDrawerWidth = 62;
  const int columns = std::max(3, static_cast<int>(size.x / leastDrawerWidth));
  const float wide = size.x / static_cast<float>(columns), high = 46;  // of a drawer
  const float ground = size.y - 6;
  // There are so many rows that at most `mostRoomAbove` is left for the jars above them.
  const float rows = std::floor((ground - mostRoomAbove) / high) + 1;
  const float top = ground - rows * high;
  Block(brush, {{0, top}, {size.x, size.y - top}}, Rgb(0x3d281d));
  int drawer = 0;
  for (float foot = ground; foot > mostRoomAbove; foot -= high)
    for (int column = 0; column < columns; ++column, ++drawer)
      PaintDrawer(brush, {{wide * column + 3, foot - high + 3}, {wide - 6, high - 6}}, drawer);
  Block(brush, {{0, top - 6}, {size.x, 8}}, Rgb(0x94694a));  // a board, on which stand round jars
  constexpr const char* jars[] = {"jar", "vase", "gourd", "winepot"};
  for (int i = 0; i * jarDistance + 62 < size.x; ++i) {  // while there is room for a whole jar
    const float side = std::min(54.0f, top - 7), left = 39.0f + jarDistance * i - side / 2;
    PaintDrawing(brush, fmt::format("items/{}", jars[i % 4]),
                 {{left, top - 5 - side}, {side, side}});
  }
}

constexpr Color shelfWood = Rgb(0x5d3a28);

// What stands on the shelves for ancient treasures. The names are those of drawings of items.
constexpr const char* curios[] = {"vase", "ding",    "gourd",  "bell", "jar",   "incense",
                                  "ruyi", "winepot", "pagoda", "seal", "pixiu", "beast-mask"};

// Paints a compartment of a shelf from its lower left corner (`foot`), and an object in it.
static void PaintCompartment(Brush& brush, Vec2 foot, Vec2 size, bool hasSecondBoard,
                             std::string_view curio) {
  const Rect all{{foot.x, foot.y - size.y}, size};
  const Rect shadow{{foot.x + 5, foot.y - size.y + 2}, {size.x - 10, size.y - 4}};
  brush.FillWithin(all, Outline(Box(shadow), 10), Thin(Rgb(0x2d1c12), 0.45f), /*softness=*/16);
  if (hasSecondBoard) Block(brush, {{foot.x, foot.y - size.y * 0.66f}, {size.x, 5}}, shelfWood);
  const float room = size.y * (hasSecondBoard ? 0.55f : 0.8f);
  const float side = std::min(room, 88.0f);
  PaintDrawing(brush, fmt::format("items/{}", curio),
               {{foot.x + (size.x - side) / 2, foot.y - side - 1}, {side, side}});
  Block(brush, {{foot.x + size.x - 4, all.min.y}, {7, size.y}}, shelfWood);  // the board beside it
}

// Paints a shelf of vases, tripods and mirrors, for the pages about ancient treasures.
void PaintCurios(Brush& brush) {
  constexpr float leastHeight = 104, leastWidth = 90;  // of a compartment
  const Vec2 size = brush.Size();
  const int rows = std::max(1, static_cast<int>(size.y / leastHeight));
  const float high = (size.y - 12) / static_cast<float>(rows);
  brush.Fill(Box({{0, 0}, size}, 3), Interpolated([=](float x, float y) {
               return Mix(Rgb(0xd9c49a), Rgb(0xb4976a), 0.5f + 0.5f * Cloud(x / 80, y / 60, 411));
             }));
  size_t next = 0;
  for (int row = 0; row < rows; ++row) {
    const float foot = 6 + high * static_cast<float>(row + 1);
    float left = 0;
    for (int cell = 0; left < size.x - 60; ++cell) {  // until the row is full
      float wide = 118 + 34 * Noise(row * 3.7f + cell * 1.9f, 1, /*seed=*/412);
      if (size.x - left - wide < leastWidth) wide = size.x - left;  // no room for another
      const bool hasSecondBoard = (row + cell) % 3 == 1;
      PaintCompartment(brush, {left, foot}, {wide, high}, hasSecondBoard, curios[next]);
      next = (next + 5) % std::size(curios);  // so that the rows differ
      left += wide;
    }
    Block(brush, {{0, foot - 4}, {size.x, 9}}, shelfWood);  // the board below, and its light edge
    Block(brush, {{0, foot - 4}, {size.x, 2}}, Rgb(0x93684a), /*radius=*/0);
  }
  Block(brush, {{0, 0}, {size.x, 9}}, shelfWood);  // the upper and the left board
  Block(brush, {{0, 0}, {7, size.y}}, shelfWood);
}

// Paints a tunnel with a barrow full of ore, for the page of the palace's gold mine.
void PaintMine(Brush& brush) {
  brush.Fill(Everywhere(), Rgb(0x5e5040));  // in case the picture is wider or higher
  PaintDrawing(brush, "places/mine", brush.Whole());
}
