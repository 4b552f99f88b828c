#include "theme/Places.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

constexpr float turn = 6.2832f;

// Paints a box whose edge is a little uneven, such as a board.
void Block(Brush& brush, Rect rect, Color color, float radius = 1.5f) {
  const Rect region{rect.min - Vec2{2, 2}, rect.size + Vec2{4, 4}};
  brush.FillWithin(region, Rough(Box(rect, radius), 0.3f), color);
}

// Paints the end of a rolled scroll: layers of paper around a rod.
void PaintRolledScroll(Brush& brush, Vec2 middle, float radius, int seed) {
  const Vec2 reach{radius + 2, radius + 2};
  const Rect region = RectAround(middle, reach);
  const float tone = 0.5f + 0.5f * Random(seed, /*seed=*/3);  // some are older than others
  brush.FillWithin(region, Disc(middle, radius), Mix(Rgb(0xb39a6c), Rgb(0xd6c296), tone));
  brush.FillWithin(region, Outline(Disc(middle, radius - 0.6f), 1.2f), Thin(wood, 0.8f));
  brush.FillWithin(region, Outline(Disc(middle, radius * 0.55f), 1), Thin(wood, 0.55f));
  const Color rod = seed % 3 == 0 ? sealRed : wood;
  brush.FillWithin(region, Disc(middle, radius * 0.2f), rod);
}

constexpr Color covers[] = {Rgb(0x3d5563), Rgb(0x4d6155), Rgb(0x7d6a42), Rgb(0x6d3f36),
                            Rgb(0x51465a)};

// Paints a heap of three, two and one scrolls from `foot` to the right. Returns its width.
float PaintScrolls(Brush& brush, Vec2 foot, int seed) {
  constexpr float radius = 9.5f, rowHeight = 1.74f * radius;  // each lies between two below it
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < 3 - row; ++i) {
      const Vec2 middle = foot + Vec2{radius * (1 + row + 2.0f * i), -radius - rowHeight * row};
      PaintRolledScroll(brush, middle, radius, seed + row * 3 + i);
    }
  return 6 * radius + 8;  // three scrolls side by side, and a gap
}

// Paints a pile of books from `foot` to the right. Returns its width.
float PaintLyingBooks(Brush& brush, Vec2 foot, int seed) {
  constexpr float thickness = 9, width = 46;
  const int books = 3 + seed % 3;
  for (int i = 0; i < books; ++i) {
    const float shift = 3 * Random(seed + i, /*seed=*/302);
    const Rect book{foot + Vec2{3 + shift, -thickness * (i + 1)}, {width, thickness - 1}};
    const Rect label{book.min + Vec2{38, 1.5f}, {7, 5}};
    Block(brush, book, covers[(seed + i) % std::size(covers)]);
    Block(brush, label, Thin(lightPaper, 0.5f), /*radius=*/0);
  }
  return width + 10;  // with the shifts and a gap
}

// Paints a row of books from `foot` to the right, as many as the room allows. Returns its width.
float PaintStandingBooks(Brush& brush, Vec2 foot, int seed, float room) {
  constexpr float thickness = 12;
  const int books = std::min(static_cast<int>(room / thickness), 3 + seed % 3);
  const float height = 42 + 10 * Random(seed, /*seed=*/303);
  const Color cover = covers[seed % std::size(covers)];
  for (int i = 0; i < books; ++i) {
    const Rect book{foot + Vec2{thickness * i, -height}, {thickness - 1, height}};
    const Rect label{book.min + Vec2{3, 6}, {5, 17}};
    Block(brush, book, i % 2 ? Darker(cover, 0.12f) : cover);
    Block(brush, label, Thin(Rgb(0xe0d0a8), 0.75f), /*radius=*/0);
  }
  return thickness * books + 7;  // with a gap
}

// Fills a shelf from left to right with scrolls and books, as far as there is room for them. Each
// seed gives another selection.
void FillShelf(Brush& brush, float left, float right, float foot, int seed) {
  constexpr float leastRoom = 24, roomForScrolls = 66, roomForLyingBooks = 58;
  int thing = seed * 13;
  for (float x = left; x < right - leastRoom; ++thing) {
    const float room = right - x;
    const int chance = static_cast<int>(2.4f + 2.4f * Random(thing, /*seed=*/301));  // 0 to 4
    if (chance >= 3 && room > roomForScrolls)
      x += PaintScrolls(brush, {x, foot}, thing);
    else if (chance == 2 && room > roomForLyingBooks)
      x += PaintLyingBooks(brush, {x, foot}, thing);
    else
      x += PaintStandingBooks(brush, {x, foot}, thing, room);
  }
}

// Paints a drawer with a golden knob, on whose label stands the name of a herb.
void PaintDrawer(Brush& brush, Rect face, int number) {
  constexpr const char* herbs[] = {"参", "芪", "归", "术", "苓", "芍",
                                   "草", "桂", "菊", "枸", "麻", "附"};
  const char* herb = herbs[number * 7 % std::size(herbs)];  // so that neighbours differ
  const Vec2 middle = face.Center(), knob = middle + Vec2{0, 12};
  const Rect litEdge{face.min, {face.size.x, 2}}, label{middle - Vec2{11, 15}, {22, 20}};
  const float tone = 0.5f + 0.5f * Random(number, /*seed=*/401);
  Block(brush, face, Mix(Rgb(0x8a6040), Rgb(0x6c4930), tone));
  Block(brush, litEdge, Thin(Rgb(0xc79a68), 0.7f), /*radius=*/0);
  Block(brush, label, Rgb(0xe2d0a4), /*radius=*/1);
  brush.Write(herb, Face::Heading, 15, middle - Vec2{0, 5}, ink);
  brush.FillDisc(knob, /*radius=*/3, gold);
}

}  // namespace

// Paints the soft light around a lamp.
void PaintLight(Brush& brush, Vec2 lamp, float radius, float strength) {
  brush.FillDisc(lamp, radius * 0.5f, Thin(Rgb(0xffc266), strength), /*softness=*/radius * 1.6f);
}

// Paints a chain that hangs a little in the middle. One sees every second link from its edge.
void PaintChain(Brush& brush, Vec2 from, Vec2 to, float width) {
  const Vec2 way = to - from, reach = Vec2{1.5f, 1.5f} * width;
  const float distance = 1.5f * width;  // from one link to the next
  const int links = std::max(1, static_cast<int>(std::hypot(way.x, way.y) / distance));
  for (int i = 0; i <= links; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(links);
    const Vec2 hanging{0, 4 * width * part * (1 - part)};  // nothing at both ends
    const Vec2 link = from + way * part + hanging;
    const Rect region = RectAround(link, reach);
    const bool isSeenFromEdge = i % 2;
    if (isSeenFromEdge)
      brush.FillDisc(link, width * 0.42f, Rgb(0x8c8778));
    else
      brush.FillWithin(region, Outline(Disc(link, width * 0.8f), width * 0.45f), Rgb(0x2a2a28));
  }
}

constexpr float boardThickness = 8;  // of the library's shelves

// Paints a shelf of the library, with the shadow that it casts on the books below.
static void PaintBoard(Brush& brush, float top) {
  const float width = brush.Size().x, foot = top + boardThickness;
  Block(brush, {{0, top}, {width, boardThickness}}, Rgb(0x5f4230));
  Block(brush, {{0, top}, {width, 2}}, Rgb(0x8d6746), /*radius=*/0);  // its lit edge
  brush.FillWithin({{0, foot}, {width, 20}}, Box({{0, foot}, {width, 8}}),
                   Thin(Rgb(0x0f0b0a), 0.5f), /*softness=*/14);
}

// Paints the light of a lamp in the middle of the picture. Away from it, the picture grows dark.
static void PaintLamplight(Brush& brush) {
  brush.Fill(Everywhere(), Interpolated([size = brush.Size()](float x, float y) {
               const float away = std::hypot(x / size.x - 0.5f, 0.9f * (y / size.y - 0.42f));
               return Thin(Mix(Rgb(0x6a4526), Rgb(0x120e0d), 2.2f * away),
                           std::clamp(0.30f + 0.75f * away, 0.0f, 0.78f));
             }));
}

// Paints the posts between the bays of a shelf, and at its ends. They are lit from the left.
static void PaintPosts(Brush& brush, int bays) {
  const Vec2 size = brush.Size();
  for (int i = 0; i <= bays; ++i) {
    const Vec2 corner{size.x / static_cast<float>(bays) * i - 5, 0};
    Block(brush, {corner, {10, size.y}}, Rgb(0x543a2b));
    Block(brush, {corner, {2.5f, size.y}}, Rgb(0x7d5a40), /*radius=*/0);
  }
}

// Paints shelves with scrolls and books, for pages about books and techniques.
void PaintLibrary(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Interpolated([](float x, float y) {
               return Mix(Rgb(0x2b201b), Rgb(0x1a1412), 0.5f + 0.6f * Cloud(x / 90, y / 40, 304));
             }));
  constexpr float usualWidth = 200;                                            // of a bay
  const int bays = std::max(1, static_cast<int>(size.x / usualWidth + 0.5f));  // side by side
  const float bay = size.x / static_cast<float>(bays);
  constexpr float distance = 88;  // from one shelf to the next
  int row = 0;
  for (float top = size.y - 12; top > -boardThickness; top -= distance, ++row) {
    for (int i = 0; i < bays; ++i)
      FillShelf(brush, /*left=*/bay * i + 12, /*right=*/bay * (i + 1) - 10, /*foot=*/top,
                /*seed=*/row * 5 + i + 1);
    PaintBoard(brush, top);
  }
  PaintPosts(brush, bays);
  PaintLamplight(brush);
}

// Paints a round door with chains and a paper charm, on which stands 封禁 (sealed).
void PaintSealedGate(Brush& brush) {
  PaintDrawing(brush, "places/sealed-door", brush.Whole());
  constexpr Vec2 drawing{360, 290}, charm{180, 162};  // its size, and the charm's place on it
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x / drawing.x, size.y / drawing.y);
  // The drawing keeps its shape, and stands in the middle of the picture.
  const Vec2 middle = size * 0.5f + (charm - drawing * 0.5f) * unit;  // of the charm
  brush.Write("封", Face::Heading, 28 * unit, middle - Vec2{0, 18} * unit, sealRed);
  brush.Write("禁", Face::Heading, 28 * unit, middle + Vec2{0, 18} * unit, sealRed);
}

// Paints a trigram: three lines, one outside the other. `kinds` has a character for each, from the
// inside outwards: "=" is a whole line, and "-" one with a gap. `outwards` is its direction.
static void PaintTrigram(Brush& brush, std::string_view kinds, Vec2 outwards, float radius) {
  const Vec2 along{-outwards.y, outwards.x};
  Vec2 middle = brush.Size() * 0.5f + outwards * (0.69f * radius);  // of a line
  for (const char kind : kinds) {
    const float halfGap = kind == '-' ? 0.06f * radius : 0, halfLength = 0.155f * radius;
    for (const float side : {-1.0f, 1.0f}) {
      const Vec2 from = middle + along * (side * halfGap);
      const Vec2 to = middle + along * (side * halfLength);
      brush.Fill(Rough(Line(from, to, radius * 0.042f), 0.4f), Thin(ink, 0.72f));
    }
    middle = middle + outwards * (0.095f * radius);
  }
}

// Paints the eight trigrams in a ring. The middle stays free for a written character.
void PaintTrigrams(Brush& brush) {
  // Clockwise from the top.
  constexpr std::string_view trigrams[] = {"===", "-==", "-=-", "--=", "---", "=--", "=-=", "==-"};
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 3;
  for (const float ring : {0.985f, 0.60f})
    brush.Fill(Rough(Outline(Disc(middle, radius * ring), radius * 0.016f), 0.5f),
               Thin(ink, 0.45f));
  float angle = 0;
  for (const std::string_view trigram : trigrams) {
    PaintTrigram(brush, trigram, /*outwards=*/{std::sin(angle), -std::cos(angle)}, radius);
    angle += turn / 8;
  }
}

// Paints a row of jars, which stand on a board.
static void PaintJars(Brush& brush, float board) {
  constexpr const char* jars[] = {"jar", "vase", "gourd", "winepot"};
  constexpr float distance = 64;
  const float side = std::min(54.0f, board - 1);  // as much as there is room above the board
  int jar = 0;
  for (float middle = 39; middle + 23 < brush.Size().x; middle += distance, ++jar)
    PaintDrawing(brush, fmt::format("items/{}", jars[jar % 4]),
                 {{middle - side / 2, board + 1 - side}, {side, side}});
}

// Paints the wall of drawers in a shop for herbs, with a row of jars on top.
void PaintPharmacy(Brush& brush) {
  const Vec2 size = brush.Size();
  // There are so many rows of drawers that the jars above them have at most this much room.
  constexpr float mostRoomForJars = 74, leastDrawerWidth = 62;
  const int columns = std::max(3, static_cast<int>(size.x / leastDrawerWidth));
  const Vec2 drawer{size.x / static_cast<float>(columns), 46};
  const float foot = size.y - 6;
  const int rows = static_cast<int>((foot - mostRoomForJars) / drawer.y) + 1;
  const float top = foot - rows * drawer.y;
  Block(brush, {{0, top}, {size.x, size.y - top}}, Rgb(0x3d281d));
  for (int i = 0; i < rows * columns; ++i) {  // from the lower left to the upper right
    const int row = i / columns, column = i % columns;
    const Vec2 corner{drawer.x * column, foot - drawer.y * (row + 1)};
    PaintDrawer(brush, {corner + Vec2{3, 3}, drawer - Vec2{6, 6}}, i);
  }
  Block(brush, {{0, top - 6}, {size.x, 8}}, Rgb(0x94694a));  // the board on top
  PaintJars(brush, top - 6);
}

constexpr Color shelfWood = Rgb(0x5d3a28);

// What stands on the shelves for ancient treasures. The names are those of drawings of items.
constexpr const char* curios[] = {"vase", "ding",    "gourd",  "bell", "jar",   "incense",
                                  "ruyi", "winepot", "pagoda", "seal", "pixiu", "beast-mask"};

// Paints an object in a compartment of a shelf, and the board on its right. Some objects stand
// below a second board.
static void PaintCompartment(Brush& brush, Rect place, std::string_view curio,
                             bool hasSecondBoard) {
  const auto [width, height] = place.size;
  const Rect shadow{place.min + Vec2{5, 2}, place.size - Vec2{10, 4}};
  brush.FillWithin(place, Outline(Box(shadow), /*width=*/10), Thin(Rgb(0x2d1c12), 0.45f),
                   /*softness=*/16);
  const Rect secondBoard{place.min + Vec2{0, 0.34f * height}, {width, 5}};
  if (hasSecondBoard) Block(brush, secondBoard, shelfWood);
  const float side = std::min(88.0f, height * (hasSecondBoard ? 0.55f : 0.8f));  // of the object
  const Vec2 corner = place.min + Vec2{(width - side) / 2, height - side - 1};
  PaintDrawing(brush, fmt::format("items/{}", curio), {corner, {side, side}});
  Block(brush, {place.min + Vec2{width - 4, 0}, {7, height}}, shelfWood);
}

// Paints a row of compartments of different widths, with an object in each. The first is
// curios[first].
static void PaintRowOfCurios(Brush& brush, int row, float top, float height, size_t first) {
  constexpr float leastWidth = 90;
  const float right = brush.Size().x;
  size_t curio = first;
  int cell = 0;
  for (float left = 0; left < right; ++cell, ++curio) {
    float width = 118 + 34 * Random(9 * row + cell, /*seed=*/412);
    const bool isLast = right - left - width < leastWidth;
    if (isLast) width = right - left;
    PaintCompartment(brush, {{left, top}, {width, height}}, curios[curio % std::size(curios)],
                     /*hasSecondBoard=*/(row + cell) % 3 == 1);
    left += width;
  }
  const float foot = top + height;  // where the board below is, with its lit edge
  Block(brush, {{0, foot - 4}, {right, 9}}, shelfWood);
  Block(brush, {{0, foot - 4}, {right, 2}}, Rgb(0x93684a), /*radius=*/0);
}

// Paints a shelf of vases, tripods and mirrors, for the pages about ancient treasures.
void PaintCurios(Brush& brush) {
  constexpr float leastHeight = 104;  // of a row
  constexpr int shift = 5;            // so that each row begins with another curio
  const Vec2 size = brush.Size();
  const int rows = std::max(1, static_cast<int>(size.y / leastHeight));
  const float height = (size.y - 12) / static_cast<float>(rows);
  brush.Fill(Box({{0, 0}, size}, /*radius=*/3), Interpolated([](float x, float y) {
               return Mix(Rgb(0xd9c49a), Rgb(0xb4976a), 0.5f + 0.5f * Cloud(x / 80, y / 60, 411));
             }));
  for (int row = 0; row < rows; ++row)
    PaintRowOfCurios(brush, row, /*top=*/6 + height * row, height, /*firstCurio=*/shift * row);
  Block(brush, {{0, 0}, {size.x, 9}}, shelfWood);  // the upper and the left board
  Block(brush, {{0, 0}, {7, size.y}}, shelfWood);
}

// Paints a tunnel with a barrow full of ore, for the page of the palace's gold mine.
void PaintMine(Brush& brush) {
  brush.Fill(Everywhere(), Rgb(0x5e5040));  // in case the picture is wider or higher
  PaintDrawing(brush, "places/mine", brush.Whole());
}
