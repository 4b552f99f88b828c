#include "theme/Places.h"

#include "theme/Brush.h"
#include "theme/Palette.h"
#include "theme/Sheet.h"

using namespace Palette;

namespace {

constexpr float turn = 6.2832f;

void Block(Brush& brush, Rect rect, Color color, float radius = 1.5f) {
  const Rect region{rect.min - Vec2{2, 2}, rect.size + Vec2{4, 4}};
  brush.FillWithin(region, Rough(Box(rect, radius), 0.3f), color);
}

void RolledScroll(Brush& brush, Vec2 at, float radius, int seed) {
  const Vec2 reach{radius + 2, radius + 2};
  const Rect region{at - reach, reach * 2};
  const Color paper = Mix(Rgb(0xb39a6c), Rgb(0xd6c296), 0.5f + 0.5f * Noise(seed * 1.7f, 0, 3));
  brush.FillWithin(region, Disc(at, radius), paper);
  brush.FillWithin(region, Outline(Disc(at, radius - 0.6f), 1.2f), Thin(wood, 0.8f));
  brush.FillWithin(region, Outline(Disc(at, radius * 0.55f), 1), Thin(wood, 0.55f));
  brush.FillWithin(region, Disc(at, radius * 0.2f), seed % 3 ? wood : sealRed);
}

void FillShelf(Brush& brush, float left, float right, float foot, int seed) {
  constexpr Color covers[] = {Rgb(0x3d5563), Rgb(0x4d6155), Rgb(0x7d6a42), Rgb(0x6d3f36),
                              Rgb(0x51465a)};
  int count = seed * 13;
  for (float x = left; x < right - 24; ++count) {
    const float room = right - x;
    const int kind = static_cast<int>((Noise(count * 1.37f, seed, 301) + 1) * 2.4f);
    if (kind >= 3 && room > 66) {  // scrolls, in a heap
      constexpr float radius = 9.5f;
      for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 3 - row; ++i)
          RolledScroll(brush,
                       {x + radius * (1 + row + 2.0f * i), foot - radius * (1 + 1.74f * row)},
                       radius, count + row * 3 + i);
      x += 6 * radius + 8;
    } else if (kind == 2 && room > 58) {  // books that lie on one another
      const int books = 3 + count % 3;
      for (int i = 0; i < books; ++i) {
        const float shift = 3 * Noise(i * 2.1f, count, 302);
        const Rect book{{x + 3 + shift, foot - 9.0f * (i + 1)}, {46, 8}};
        Block(brush, book, covers[(count + i) % std::size(covers)]);
        Block(brush, {book.min + Vec2{38, 1.5f}, {7, 5}}, Thin(lightPaper, 0.5f), 0);
      }
      x += 56;
    } else {  // volumes that stand
      const int books = std::min(static_cast<int>(room / 12), 3 + count % 3);
      const float high = 42 + 10 * Noise(count * 2.3f, 1, 303);
      const Color cover = covers[count % std::size(covers)];
      for (int i = 0; i < books; ++i) {
        const Rect book{{x + 12.0f * i, foot - high}, {11, high}};
        Block(brush, book, i % 2 ? Darker(cover, 0.12f) : cover);
        Block(brush, {book.min + Vec2{3, 6}, {5, 17}}, Thin(Rgb(0xe0d0a8), 0.75f), 0);
      }
      x += 12.0f * books + 7;
    }
  }
}

}  // namespace

void PaintLight(Brush& brush, Vec2 at, float radius, float strength) {
  const Vec2 reach{radius * 2, radius * 2};
  brush.FillWithin({at - reach, reach * 2}, Disc(at, radius * 0.5f), Thin(Rgb(0xffc266), strength),
                   radius * 1.6f);
}

void PaintChain(Brush& brush, Vec2 from, Vec2 to, float width) {
  const Vec2 way = to - from;
  const int links = static_cast<int>(std::hypot(way.x, way.y) / width / 1.5f);
  for (int i = 0; i <= links; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(links);
    // The links are a little lower in the middle of the chain, because of their weight.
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
  constexpr float pitch = 88, board = 8;
  brush.Fill(Everywhere(), Soft([](float x, float y) {
               return Mix(Rgb(0x2b201b), Rgb(0x1a1412), 0.5f + 0.6f * Cloud(x / 90, y / 40, 304));
             }));
  const int bays = std::max(1, static_cast<int>(size.x / 200 + 0.5f));
  const float bay = size.x / static_cast<float>(bays);
  int row = 0;
  for (float foot = size.y - 12; foot > -board; foot -= pitch, ++row) {
    for (int i = 0; i < bays; ++i)
      FillShelf(brush, bay * i + 12, bay * (i + 1) - 10, foot, row * 5 + i + 1);
    Block(brush, {{0, foot}, {size.x, board}}, Rgb(0x5f4230));
    Block(brush, {{0, foot}, {size.x, 2}}, Rgb(0x8d6746), 0);
    brush.FillWithin({{0, foot + board}, {size.x, 20}}, Box({{0, foot + board}, {size.x, 8}}),
                     Thin(Rgb(0x0f0b0a), 0.5f), 14);
  }
  for (int i = 0; i <= bays; ++i) {
    const float x = bay * i;
    Block(brush, {{x - 5, 0}, {10, size.y}}, Rgb(0x543a2b));
    Block(brush, {{x - 5, 0}, {2.5f, size.y}}, Rgb(0x7d5a40), 0);
  }
  // The room grows dark where the lamp doesn't reach.
  const Vec2 lamp{size.x * 0.5f, size.y * 0.42f};
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               const float away = std::hypot((x - lamp.x) / size.x, (y - lamp.y) / size.y * 0.9f);
               return Thin(Mix(Rgb(0x6a4526), Rgb(0x120e0d), away * 2.2f),
                           std::clamp(0.30f + 0.75f * away, 0.0f, 0.78f));
             }));
}

// Paints a round stone door with chains, which leads to a sect's forbidden ground.
void PaintSealedGate(Brush& brush) {
  const Vec2 size = brush.Size();
  const float radius = std::min(size.x * 0.26f, size.y * 0.34f), unit = radius / 100;
  const Vec2 middle{size.x / 2, size.y * 0.95f - radius * 1.25f};
  const float ground = size.y * 0.95f;
  // The rock around the gate.
  brush.Fill(
      [=](float x, float y) {
        const float out = std::abs(x - middle.x) / (radius * 1.92f);
        const float top = middle.y + radius * (2.57f * out * out * out - 1.3f) +
                          7 * unit * Noise(x / (16 * unit), 0, 311) +
                          12 * unit * Noise(x / (40 * unit), 2, 312);
        return std::max((top - y) * 0.6f, y - ground);
      },
      Soft([=](float x, float y) {
        const float crack = 0.5f * Noise(x / (9 * unit), y / (50 * unit), 313);
        return Mix(Rgb(0x7b8b85), Rgb(0x1d2625),
                   std::clamp((y - middle.y) / radius * 0.42f + 0.55f + 0.4f * crack, 0.0f, 1.0f));
      }),
      6 * unit);
  brush.Fill(Rough(Disc(middle, radius * 1.13f), 2 * unit, 5), Rgb(0x141a1a), 4 * unit);
  PaintLight(brush, middle, radius * 0.95f, 0.55f);
  brush.Fill(Rough(Disc(middle, radius), unit, 6), Soft([=](float x, float y) {
               const float light = (x + y - middle.x - middle.y) / radius / 2.6f + 0.5f;
               return Mix(Rgb(0xa7afa2), Rgb(0x4c5753),
                          light + 0.35f * Cloud(x / (26 * unit), y / (26 * unit), 314));
             }));
  for (const float ring : {0.94f, 0.72f, 0.68f})
    brush.Fill(Rough(Outline(Disc(middle, radius * ring), 2.2f * unit), 0.4f * unit),
               Thin(Rgb(0x2c3634), 0.75f));
  for (int i = 0; i < 12; ++i) {
    const float angle = (static_cast<float>(i) + 0.5f) / 12 * turn;
    const Vec2 at = middle + Vec2{std::cos(angle), std::sin(angle)} * (radius * 0.83f);
    brush.Fill(Disc(at, 4.6f * unit), Rgb(0x5f5030));
    brush.Fill(Disc(at - Vec2{1, 1} * unit, 2.4f * unit), Rgb(0xc9a75a));
  }
  // Light shines through between the two halves of the gate.
  const Vec2 half{0, radius * 0.97f};
  brush.Fill(Line(middle - half, middle + half, 3 * unit), Thin(Rgb(0xff9a4a), 0.8f), 9 * unit);
  brush.Fill(Line(middle - half, middle + half, 1.6f * unit), Rgb(0xffe2a0));
  for (const float side : {-1.0f, 1.0f})
    PaintChain(brush, middle + Vec2{side * 92, -62} * unit, middle + Vec2{-side * 92, 52} * unit,
               8 * unit);
  const Rect charm{middle + Vec2{-21, -56} * unit, Vec2{42, 108} * unit};
  brush.Fill(Box({charm.min + Vec2{2, 4} * unit, charm.size}, 2), Thin(ink, 0.5f), 5 * unit);
  brush.Fill(Rough(Box(charm, unit), 0.8f * unit), Soft([=](float x, float y) {
               return Mix(Rgb(0xf0d27c), Rgb(0xc99a3d),
                          0.4f + 0.5f * Cloud(x / (20 * unit), y / (20 * unit), 315));
             }));
  brush.Fill(Rough(Outline(Box({charm.min + Vec2{4, 4} * unit, charm.size - Vec2{8, 8} * unit}),
                           1.6f * unit),
                   0.5f * unit),
             sealRed);
  brush.Write("封", Face::Heading, 34 * unit, charm.Center() - Vec2{0, 22} * unit, sealRed);
  brush.Write("禁", Face::Heading, 34 * unit, charm.Center() + Vec2{0, 20} * unit, sealRed);
  for (int step = 0; step < 3; ++step) {
    const float wide = (74.0f + 17 * step) * unit;
    brush.Fill(Rough(Box({{middle.x - wide, ground - (22.0f - 9 * step) * unit},
                          Vec2{2 * wide, 10 * unit}},
                         1.5f * unit),
                     0.5f * unit),
               Mix(Rgb(0x98a298), Rgb(0x55615d), 0.33f * static_cast<float>(step)));
  }
  for (const float side : {-1.0f, 1.0f}) {
    const Vec2 fire = middle + Vec2{side * 142, 62} * unit;
    brush.Fill(Line(fire + Vec2{0, 12} * unit, {fire.x, ground}, 7 * unit), Rgb(0x2a2f2d));
    brush.Fill(Line(fire + Vec2{-12, 8} * unit, fire + Vec2{12, 8} * unit, 9 * unit),
               Rgb(0x3c4341));
    PaintLight(brush, fire - Vec2{0, 10} * unit, 34 * unit, 0.7f);
    brush.Fill(
        [=](float x, float y) {
          const float up = (fire.y + 6 * unit - y) / (36 * unit);
          if (up < 0 || up > 1) return 9.0f;
          const float sway = 4 * unit * std::sin(up * 5 + side);
          return std::abs(x - fire.x - sway) - 11 * unit * std::sqrt(up + 0.08f) * (1 - up);
        },
        [=](float, float y) {
          return Mix(Rgb(0xd8472c), Rgb(0xffdf8e), (y - fire.y + 30 * unit) / (34 * unit));
        },
        2 * unit);
  }
}

// Paints a street with stalls below tiled roofs, for pages on which players trade.
void PaintMarketStreet(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr Color dark = Rgb(0x2f3836), gray = Rgb(0x66736d);
  constexpr Color cloths[] = {Rgb(0x9c3f34), Rgb(0x3f6378), Rgb(0x8d7440), Rgb(0x4d7160)};
  constexpr const char* signs[] = {"茶", "药", "酒", "当", "书"};
  const float unit = std::min(size.y * 0.8f, size.x * 0.3f) / 100, ground = size.y * 0.93f;
  const int stalls = std::max(1, static_cast<int>(size.x / (112 * unit) + 0.5f));
  const float step = size.x / static_cast<float>(stalls);
  const auto block = [&](float x, float y, float wide, float tall, Color color) {
    Block(brush, {{x, ground - y * unit}, Vec2{wide, tall} * unit}, color);
  };
  brush.Fill(Rough(Line({6, ground + 2}, {size.x - 6, ground}, 2.4f), 0.6f), Thin(dark, 0.8f));
  for (int i = 0; i < stalls; ++i) {
    const float middle = step * (static_cast<float>(i) + 0.5f), left = middle - 40 * unit;
    const float top = 78 + 8 * Noise(i * 2.7f, 0, 321);  // of the stall's walls
    block(left, top, 80, top, Mix(Rgb(0xcbbd9f), gray, 0.3f));
    for (const float window : {-27.0f, 5.0f}) {
      block(middle + window * unit, top - 17, 22, 21, Rgb(0x4a3428));
      block(middle + (window + 1.5f) * unit, top - 18.5f, 19, 18, Rgb(0xefbf74));
      for (const float bar : {6.0f, 12.0f})
        block(middle + (window + bar) * unit, top - 18.5f, 1.4f, 18, Rgb(0x4a3428));
    }
    for (const float side : {-41.0f, 37.0f}) block(middle + side * unit, top, 4, top, wood);
    // The counter of the stall, and the goods on it.
    block(left - 4 * unit, 24, 88, 24, Rgb(0x6b4a36));
    block(left - 6 * unit, 27, 92, 4, Rgb(0x8d6746));
    for (int good = 0; good < 8; ++good) {
      const float tall = 6 + 4 * std::abs(Noise(good * 1.9f, i, 324));
      block(left + (3 + 9.7f * good) * unit, 27 + tall, 7, tall,
            Mix(cloths[(i + good * 3) % std::size(cloths)], Rgb(0xcbbd9f), 0.25f));
    }
    const Sheet sheet{brush, {{middle - 50 * unit, 0}, {100 * unit, ground}}};
    sheet.Roof({50, 150 - top - 13}, 50, 26, dark);
    sheet.Block({41, 150 - top - 14}, {18, 8}, dark, 2);  // its ridge
    for (const float side : {-32.0f, 32.0f}) {
      const Vec2 lamp{middle + side * unit, ground - (top - 10) * unit};
      PaintLight(brush, lamp, 9 * unit, 0.5f);
      brush.FillWithin({lamp - Vec2{8, 8} * unit, Vec2{16, 16} * unit}, Disc(lamp, 4.4f * unit),
                       Rgb(0xcf4630));
    }
    const float pole = middle + 51 * unit;
    brush.Fill(Line({pole, ground}, {pole, ground - 84 * unit}, 2.2f * unit), wood);
    const Rect flag{{pole - 16 * unit, ground - 80 * unit}, Vec2{15, 31} * unit};
    Block(brush, flag, cloths[i % std::size(cloths)]);
    brush.Write(signs[i % std::size(signs)], Face::Heading, 13 * unit, flag.Center(), lightPaper);
  }
  // People who walk by, some with a straw hat.
  for (int i = 0; i < stalls * 2; ++i) {
    const float x = step * (0.5f * static_cast<float>(i) + 0.28f) + 12 * Noise(i * 1.9f, 0, 322);
    const float tall = (30 + 3 * Noise(i * 3.1f, 1, 323)) * unit, foot = ground + 4 * unit;
    const Color robe = Mix(cloths[(i * 3 + 1) % std::size(cloths)], dark, 0.62f);
    const float shoulder = foot - tall * 0.80f;
    brush.FillWithin(
        {{x - 14 * unit, foot - tall}, {28 * unit, tall + 2}},
        [=](float px, float py) {
          const float down = (py - shoulder) / (foot - shoulder);
          const float half = 3.2f + 2.4f * std::min(1.0f, down * 6) + 2.4f * down * down;
          return std::max({std::abs(px - x) - half * unit, py - foot, shoulder - py});
        },
        robe);
    const Vec2 head{x, shoulder - 2.4f * unit};
    const Rect region{head - Vec2{12, 12} * unit, Vec2{24, 24} * unit};
    brush.FillWithin(region, Disc(head, 3 * unit), Rgb(0xd3b189));
    brush.FillWithin(region, Disc(head - Vec2{0, 1.8f} * unit, 2.8f * unit), ink);
    if (i % 3 != 1) continue;
    brush.FillWithin(
        region,
        [=](float px, float py) {
          return std::max(std::abs(px - x) * 0.5f - (py - head.y + 6 * unit),
                          py - head.y + 1.4f * unit);
        },
        Rgb(0xa98a55));
  }
}

// Paints the eight trigrams in a ring. The middle stays free for a written character.
void PaintTrigrams(Brush& brush) {
  // The eight trigrams, clockwise from the top. Each has three lines, which are either whole (true)
  // or broken (false).
  constexpr bool whole[8][3] = {{true, true, true},   {false, true, true},   {false, true, false},
                                {false, false, true}, {false, false, false}, {true, false, false},
                                {true, false, true},  {true, true, false}};
  const Vec2 middle = brush.Size() * 0.5f;
  const float radius = std::min(middle.x, middle.y) - 3;
  const Color line = Thin(ink, 0.72f);
  for (const float ring : {0.985f, 0.60f})
    brush.Fill(Rough(Outline(Disc(middle, radius * ring), radius * 0.016f), 0.5f),
               Thin(ink, 0.45f));
  for (int sign = 0; sign < 8; ++sign) {
    const float angle = static_cast<float>(sign) / 8 * turn;
    const Vec2 out{std::sin(angle), -std::cos(angle)}, along{-out.y, out.x};
    for (int i = 0; i < 3; ++i) {
      const Vec2 at = middle + out * (radius * (0.69f + 0.095f * static_cast<float>(i)));
      const float half = radius * 0.155f, gap = whole[sign][i] ? 0 : radius * 0.06f;
      for (const float side : {-1.0f, 1.0f})
        brush.Fill(
            Rough(Line(at + along * (side * gap), at + along * (side * half), radius * 0.042f),
                  0.4f),
            line);
    }
  }
}

// Paints the wall of drawers in a shop for herbs.
void PaintPharmacy(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr const char* herbs[] = {"参", "芪", "归", "术", "苓", "芍",
                                   "草", "桂", "菊", "枸", "麻", "附"};
  const int columns = std::max(3, static_cast<int>(size.x / 62));
  const float wide = size.x / static_cast<float>(columns), high = 46;
  const float rows = std::floor((size.y - 80) / high) + 1, top = size.y - 6 - rows * high;
  Block(brush, {{0, top}, {size.x, size.y - top}}, Rgb(0x3d281d));
  int count = 0;
  for (float foot = size.y - 6; foot > 74; foot -= high)
    for (int column = 0; column < columns; ++column, ++count) {
      const Rect face{{wide * column + 3, foot - high + 3}, {wide - 6, high - 6}};
      const Color front =
          Mix(Rgb(0x8a6040), Rgb(0x6c4930), 0.5f + 0.5f * Noise(count * 1.9f, 0, 401));
      Block(brush, face, front);
      Block(brush, {face.min, {face.size.x, 2}}, Thin(Rgb(0xc79a68), 0.7f), 0);
      const Vec2 middle = face.Center();
      Block(brush, {middle - Vec2{11, 15}, {22, 20}}, Rgb(0xe2d0a4), 1);
      brush.Write(herbs[count * 7 % std::size(herbs)], Face::Heading, 15, middle - Vec2{0, 5}, ink);
      const Vec2 knob = middle + Vec2{0, 12};
      brush.FillWithin({knob - Vec2{5, 5}, {10, 10}}, Disc(knob, 3), gold);
    }
  Block(brush, {{0, top - 6}, {size.x, 8}}, Rgb(0x94694a));
  for (int i = 0; i * 58 + 50 < size.x; ++i) {
    const Vec2 foot{30.0f + 58 * i, top - 6};
    const float half = 15 + 4 * Noise(i * 1.9f, 2, 402);
    const Rect region{foot - Vec2{24, 56}, {48, 58}};
    const Color jar = i % 3 == 1 ? Rgb(0x7d4a33) : i % 3 ? Rgb(0x567a70) : Rgb(0xdfe3dc);
    brush.FillWithin(region, Oval(foot - Vec2{0, 19}, {half, 20}), Soft([=](float x, float) {
                       return Mix(Mix(jar, Rgb(0xffffff), 0.3f), Darker(jar, 0.35f),
                                  0.5f + (x - foot.x) / half / 2);
                     }));
    Block(brush, {foot - Vec2{9, 43}, {18, 8}}, sealRed, 3);
  }
}

// Paints a shelf of vases, tripods and mirrors, for the pages about ancient treasures.
void PaintCurios(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr Color frame = Rgb(0x5d3a28);
  constexpr Color bronze = Rgb(0x4f7565), celadon = Rgb(0x9fc0ad), white = Rgb(0xe6e8df);
  const int rows = std::max(1, static_cast<int>(size.y / 104));
  const float high = (size.y - 12) / static_cast<float>(rows);
  brush.Fill(Box({{0, 0}, size}, 3), Soft([=](float x, float y) {
               return Mix(Rgb(0xd9c49a), Rgb(0xb4976a), 0.5f + 0.5f * Cloud(x / 80, y / 60, 411));
             }));
  const auto thing = [&](Vec2 foot, float unit, int kind) {
    const Rect region{foot - Vec2{46, 80} * unit, Vec2{92, 84} * unit};
    const auto fill = [&](auto shape, Color color) {
      brush.FillWithin(region, shape, Soft([=](float x, float) {
                         return Mix(Mix(color, Rgb(0xffffff), 0.35f), Darker(color, 0.35f),
                                    0.5f + (x - foot.x) / (46 * unit));
                       }));
    };
    const auto at = [=](float x, float y) { return foot + Vec2{x, -y} * unit; };
    switch (kind % 6) {
      case 0:  // a vase
        fill(Cone(at(0, 62), at(0, 40), 6 * unit, 9 * unit), white);
        fill(Oval(at(0, 28), Vec2{20, 22} * unit), white);
        fill(Cone(at(0, 10), at(0, 0), 12 * unit, 10 * unit), white);
        fill(Line(at(-17, 28), at(17, 28), 3 * unit), Rgb(0x41669a));
        fill(Line(at(-13, 40), at(13, 40), 2 * unit), Rgb(0x41669a));
        break;
      case 1:  // a tripod
        for (const float leg : {-14.0f, 0.0f, 14.0f})
          fill(Line(at(leg, 22), at(leg * 1.2f, 2), 5 * unit), bronze);
        fill(Oval(at(0, 30), Vec2{24, 15} * unit), bronze);
        fill(Line(at(-23, 40), at(23, 40), 5 * unit), bronze);
        for (const float ear : {-18.0f, 18.0f})
          fill(Outline(Box({at(ear - 5, 54), Vec2{10, 13} * unit}, 2 * unit), 3 * unit), bronze);
        break;
      case 2:  // a mirror on its stand
        fill(Line(at(-15, 2), at(15, 2), 5 * unit), wood);
        fill(Line(at(0, 2), at(0, 14), 5 * unit), wood);
        fill(Disc(at(0, 36), 23 * unit), gold);
        fill(Disc(at(0, 36), 18 * unit), Rgb(0xb9d3cf));
        break;
      case 3:  // a gourd
        fill(Oval(at(0, 17), Vec2{19, 17} * unit), Rgb(0xb9803c));
        fill(Oval(at(0, 42), Vec2{12, 12} * unit), Rgb(0xb9803c));
        fill(Line(at(0, 52), at(3, 60), 4 * unit), wood);
        fill(Line(at(-10, 32), at(10, 32), 4 * unit), sealRed);
        break;
      case 4:  // a bell
        fill(Cone(at(0, 54), at(0, 6), 11 * unit, 21 * unit, 0.7f), bronze);
        fill(Line(at(-21, 7), at(21, 7), 5 * unit), Darker(bronze, 0.2f));
        fill(Line(at(-17, 26), at(17, 26), 2 * unit), gold);
        fill(Outline(Disc(at(0, 59), 6 * unit), 3 * unit), bronze);
        break;
      default:  // a bowl with a pearl
        fill(Disc(at(0, 34), 12 * unit), Rgb(0xf4e6b4));
        fill(Cone(at(0, 26), at(0, 6), 26 * unit, 10 * unit, 0.6f), celadon);
        fill(Line(at(-11, 3), at(11, 3), 6 * unit), celadon);
    }
  };
  int kind = 0;
  for (int row = 0; row < rows; ++row) {
    const float foot = 6 + high * static_cast<float>(row + 1);
    float left = 0;
    for (int cell = 0; left < size.x - 60; ++cell) {
      float wide = 118 + 34 * Noise(row * 3.7f + cell * 1.9f, 1, 412);
      if (size.x - left - wide < 90) wide = size.x - left;
      // Some compartments of the shelf have a second board in the middle, so the objects in them
      // are smaller.
      const bool isLow = (row + cell) % 3 == 1;
      const float unit = std::min(high * (isLow ? 0.55f : 0.8f) / 70, 1.3f);
      brush.FillWithin({{left, foot - high}, {wide, high}},
                       Outline(Box({{left + 5, foot - high + 2}, {wide - 10, high - 4}}), 10),
                       Thin(Rgb(0x2d1c12), 0.45f), 16);
      if (isLow) Block(brush, {{left, foot - high * 0.66f}, {wide, 5}}, frame);
      thing({left + wide / 2, foot - 3}, unit, kind);
      kind += 1 + (row + cell) % 2 * 3;
      left += wide;
      Block(brush, {{left - 4, foot - high}, {7, high}}, frame);
    }
    Block(brush, {{0, foot - 4}, {size.x, 9}}, frame);
    Block(brush, {{0, foot - 4}, {size.x, 2}}, Rgb(0x93684a), 0);
  }
  Block(brush, {{0, 0}, {size.x, 9}}, frame);
  Block(brush, {{0, 0}, {7, size.y}}, frame);
}

// Paints a tunnel with a cart, for the page of the palace's gold mine.
void PaintMine(Brush& brush) {
  const Vec2 size = brush.Size();
  const float unit = std::min(size.x / 600, size.y / 300), ground = size.y - 34 * unit;
  const Vec2 deep{size.x * 0.5f, ground - 92 * unit};
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               const float away = std::hypot((x - deep.x) / size.x, (y - deep.y) / size.y);
               const float crack = Noise(x / (26 * unit), y / (15 * unit), 421);
               return Mix(Rgb(0x7a6a55), Rgb(0x211d1c), away * 1.5f + 0.22f * crack + 0.12f);
             }));
  // The tunnel leads into the dark behind three frames of beams.
  for (int i = 0; i < 3; ++i) {
    const float near = 1 - 0.27f * static_cast<float>(i), half = 132 * unit * near;
    const float foot = ground - 16 * unit * static_cast<float>(i), top = foot - 172 * unit * near;
    brush.Fill(Rough(Box({{deep.x - half, top}, {2 * half, foot - top}}, 10 * unit), 2, i),
               Mix(Rgb(0x3a2f28), Rgb(0x0f0d0d), 0.45f * static_cast<float>(i)));
    const Color beam = Mix(Rgb(0x9a6f45), Rgb(0x3a2a1e), 0.4f * static_cast<float>(i));
    const float thick = 15 * unit * near;
    for (const float side : {-1.0f, 1.0f})
      brush.Fill(
          Rough(Line({deep.x + side * half, foot}, {deep.x + side * half * 0.94f, top}, thick), 1),
          beam);
    brush.Fill(
        Rough(Line({deep.x - half * 1.08f, top}, {deep.x + half * 1.08f, top}, thick * 1.1f), 1),
        beam);
  }
  for (const float side : {-1.0f, 1.0f}) {
    const Vec2 lamp{deep.x + side * 112 * unit, ground - 128 * unit};
    PaintLight(brush, lamp, 46 * unit, 0.8f);
    brush.Fill(Disc(lamp, 6 * unit), Rgb(0xffe9b0), 3);
    // Rails.
    brush.Fill(Line({deep.x + side * 66 * unit, size.y},
                    {deep.x + side * 12 * unit, ground - 34 * unit}, 4 * unit),
               Rgb(0x8a8f8c));
  }
  // Veins of gold in the rock.
  for (int i = 0; i < 10; ++i) {
    const float side = i % 2 ? 1.0f : -1.0f;
    Vec2 at{deep.x + side * (170 + 112 * std::abs(Noise(i * 2.9f, 0, 422))) * unit,
            size.y * (0.16f + 0.075f * static_cast<float>(i))};
    PaintLight(brush, at, 16 * unit, 0.35f);
    for (int step = 0; step < 5; ++step) {
      const Vec2 next =
          at + Vec2{side * (10 + 9 * Noise(step, i, 423)), 12 * Noise(step * 1.7f, i, 424)} * unit;
      brush.Fill(Line(at, next, (7 - static_cast<float>(step)) * unit),
                 step % 2 ? Rgb(0xf3d272) : Rgb(0xc9973a));
      at = next;
    }
  }
  const Vec2 cart{deep.x + 4 * unit, ground + 12 * unit};
  for (int i = 0; i < 11; ++i) {
    const float x = 9.0f * static_cast<float>(i - 5);
    brush.Fill(
        Rough(Disc(cart + Vec2{x, -62 - 9 * (1 - x * x / 2600)} * unit, 11 * unit), 2 * unit, i),
        i % 3 ? Rgb(0xe0b24e) : Rgb(0xf8e08e));
  }
  brush.Fill(
      Rough(Cone(cart - Vec2{0, 62} * unit, cart - Vec2{0, 16} * unit, 58 * unit, 44 * unit), 1),
      Soft([=](float x, float) {
        return Mix(Rgb(0x6a7673), Rgb(0x2b3131), 0.5f + (x - cart.x) / (120 * unit));
      }));
  brush.Fill(Line(cart + Vec2{-60, -61} * unit, cart + Vec2{60, -61} * unit, 6 * unit),
             Rgb(0x8f9a96));
  for (const float wheel : {-28.0f, 28.0f}) {
    brush.Fill(Disc(cart + Vec2{wheel, -10} * unit, 14 * unit), Rgb(0x1e2222));
    brush.Fill(Disc(cart + Vec2{wheel, -10} * unit, 6 * unit), Rgb(0x9aa39f));
  }
}
