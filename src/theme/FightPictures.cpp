#include "theme/FightPictures.h"

#include "theme/Brush.h"
#include "theme/Palette.h"

using namespace Palette;

void PaintSlash(Brush& brush, Color color) {
  const Vec2 size = brush.Size();
  brush.Fill(
      [size](float x, float y) {
        const float part = x / size.x;
        const float body =
            std::pow(part, 0.8f) * std::sqrt(std::max(0.0f, 1 - std::pow(part, 9.0f)));
        const float hairs =
            7 * (1 - part) * Noise(x / 55, y / 1.7f, 2) + 3 * Noise(x / 30, y / 4, 3);
        return std::abs(y - size.y / 2) - size.y * 0.40f * body - hairs + 2;
      },
      Soft(
          [color](float x, float y) {
            return Mix(Darker(color, 0.25f), Mix(color, lightPaper, 0.25f),
                       0.35f + 0.5f * Noise(x / 90, y / 4, 8));
          },
          1),
      1.6f);
}

void PaintBurst(Brush& brush, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  for (int i = 0; i < 22; ++i) {
    const float angle = i * 2.4f + Noise(i * 1.7f, 0, 4);
    const Vec2 way{std::cos(angle), std::sin(angle)};
    const float near = center.x * 0.26f, far = center.x * (0.66f + 0.26f * Noise(i * 3.1f, 2, 6));
    const float width = 5 + 2.5f * Noise(i * 1.1f, 3, 7);
    const Vec2 tip = center + way * far;
    const Rect region{{std::min(center.x, tip.x) - 8, std::min(center.y, tip.y) - 8},
                      {std::abs(tip.x - center.x) + 16, std::abs(tip.y - center.y) + 16}};
    brush.FillWithin(
        region,
        [=](float x, float y) {
          const Vec2 here = Vec2{x, y} - center;
          const float along = here.x * way.x + here.y * way.y;
          const float part = (along - near) / (far - near);
          if (part < 0 || part > 1) return 9.0f;
          return std::abs(here.x * way.y - here.y * way.x) - width * (1 - part) * std::sqrt(part);
        },
        Thin(color, 0.9f));
    const float drop = 1.6f + 1.5f * std::abs(Noise(i * 1.9f, 4, 8));
    brush.FillWithin({tip - Vec2{9, 9} + way * 7, {18, 18}}, Disc(tip + way * 7, drop), color);
  }
}

void PaintFoe(Brush& brush, std::string_view name) {
  const Vec2 center = brush.Size() * 0.5f;
  const int seed = static_cast<uint8_t>(name.empty() ? 0 : name.back());
  const auto blot = [=](float x, float y) {
    const Vec2 here = Vec2{x, y} - center;
    const float length = std::hypot(here.x, here.y) + 0.01f;
    const Vec2 way = here * (1 / length);
    const float arms = Noise(way.x * 3.1f + 5, way.y * 3.1f, seed);
    const float radius =
        center.x * (0.76f + 0.17f * arms + 0.05f * Noise(way.x * 9, way.y * 9, seed));
    return length - radius;
  };
  brush.Fill(blot, Thin(ink, 0.25f), 9);
  brush.Fill(blot, Soft([=](float x, float y) {
               return Mix(Rgb(0x1f1a19), Rgb(0x57413c), 0.3f + 0.55f * Cloud(x / 34, y / 34, seed));
             }));
  for (int i = 0; i < 7; ++i) {
    const float angle = i * 0.9f + seed;
    const float away = center.x * (0.90f + 0.06f * Noise(i * 1.7f, 0, seed));
    brush.Fill(Disc(center + Vec2{std::cos(angle), std::sin(angle)} * away, 1.2f + (i % 3)), ink);
  }
  brush.Write(name, Face::Heading, center.x * 0.98f, center + Vec2{1, 2}, Thin(ink, 0.6f));
  brush.Write(name, Face::Heading, center.x * 0.98f, center, Rgb(0xf6d9c8));
}

namespace {

// As tall as said, from the middle of its upper end.
void PaintFigure(Brush& brush, std::string_view name, Vec2 from, float tall) {
  static constexpr Color robes[] = {Rgb(0x3d5a73), Rgb(0x7a3b38), Rgb(0x4d7060),
                                    Rgb(0x5f4d74), Rgb(0x8a6a3c), Rgb(0xcfc3ae)};
  unsigned seed = 7;
  for (const char letter : name) seed = seed * 31 + static_cast<uint8_t>(letter);
  const Color robe = robes[seed % std::size(robes)];
  const Color trim = seed % std::size(robes) == 5 ? Rgb(0x3d5a73) : Rgb(0xe9dcc2);
  const float left = from.x, top = from.y;
  // Parts of the height, from the middle and from the top.
  const auto at = [=](float across, float down) {
    return Vec2{left + across * tall, top + down * tall};
  };
  const auto cloth = [=](float darker) {
    return Soft(
        [=](float x, float y) {
          const float fold = Noise(x / tall * 22, y / tall * 2.5f, static_cast<int>(seed % 97));
          return Mix(Darker(robe, 0.38f + darker), Mix(robe, lightPaper, 0.22f),
                     0.5f + 0.5f * fold);
        },
        2);
  };
  const auto sleeve = [=](float side) {
    const Vec2 shoulder = at(side * 0.085f, 0.25f), hand = at(side * 0.155f, 0.54f),
               way = hand - shoulder;
    const float squared = way.x * way.x + way.y * way.y;
    return [=](float x, float y) {
      const Vec2 here = Vec2{x, y} - shoulder;
      const float part = std::clamp((here.x * way.x + here.y * way.y) / squared, 0.0f, 1.0f);
      const Vec2 off = here - way * part;
      return std::hypot(off.x, off.y) - tall * (0.036f + 0.045f * part * part);
    };
  };
  const auto gown = [=](float x, float y) {
    const float down = (y - top) / tall;
    // Shoulders, waist and hem, with a wind from the left.
    const float drawn =
        down < 0.24f   ? 0.045f + 0.06f * std::sqrt(std::max(0.0f, (down - 0.19f) / 0.05f))
        : down < 0.45f ? 0.105f - 0.14f * (down - 0.24f)
                       : 0.0756f + 0.21f * std::pow((down - 0.45f) / 0.52f, 1.4f) * 0.62f;
    const float wind = 0.035f * std::max(0.0f, down - 0.5f);
    const float hem = 0.965f + 0.008f * Noise(x / tall * 14, 1, 3);
    const float side = std::abs((x - left) / tall - wind) - drawn;
    return std::max({side, 0.19f - down, down - hem}) * tall;
  };
  brush.Fill(
      [=](float x, float y) {
        const Vec2 here = Vec2{x, y} - at(0.02f, 0.965f);
        return std::hypot(here.x, here.y * 5) - tall * 0.19f;
      },
      Thin(ink, 0.35f), 8);
  brush.Fill(gown, Thin(ink, 0.85f), 3);
  brush.Fill([=](float x, float y) { return gown(x, y) + 1.4f; }, cloth(0));
  for (const float side : {-1.0f, 1.0f}) {
    const auto arm = sleeve(side);
    brush.Fill(arm, Thin(ink, 0.85f), 2);
    brush.Fill([=](float x, float y) { return arm(x, y) + 1.4f; }, cloth(side > 0 ? 0.1f : 0));
    brush.Fill(Disc(at(side * 0.15f, 0.612f), tall * 0.013f), Rgb(0xe8c9a8));
  }
  const auto stroke = [&](Vec2 from, Vec2 to, float width, Color color) {
    brush.Fill(Rough(Line(from, to, width * tall), 0.3f), color);
  };
  stroke(at(-0.045f, 0.2f), at(0.012f, 0.36f), 0.016f, trim);
  stroke(at(0.045f, 0.2f), at(-0.005f, 0.33f), 0.016f, trim);
  stroke(at(0.012f, 0.42f), at(0.03f, 0.95f), 0.014f, trim);
  stroke(at(-0.074f, 0.435f), at(0.076f, 0.435f), 0.034f, Darker(robe, 0.55f));
  stroke(at(0.03f, 0.45f), at(0.045f, 0.64f), 0.011f, sealRed);

  brush.Fill(Box({at(-0.016f, 0.155f), {0.032f * tall, 0.05f * tall}}, 2), Rgb(0xd9b794));
  stroke(at(-0.045f, 0.1f), at(-0.062f, 0.3f), 0.022f, night);  // hair that falls on the shoulder
  brush.Fill(Disc(at(0, 0.112f), tall * 0.056f), night);
  brush.Fill(Disc(at(0, 0.035f), tall * 0.024f), night);
  brush.Fill(
      [=](float x, float y) {
        const Vec2 here = Vec2{x, y} - at(0.004f, 0.125f);
        return std::hypot(here.x * 1.16f, here.y) - tall * 0.045f;
      },
      Rgb(0xecd0b0));
  stroke(at(-0.045f, 0.036f), at(0.05f, 0.03f), 0.007f, gold);
  for (const float side : {-1.0f, 1.0f})
    stroke(at(0.004f + side * 0.012f, 0.124f), at(0.004f + side * 0.027f, 0.121f), 0.006f, night);
}

}  // namespace

void PaintFigure(Brush& brush, std::string_view name) {
  const Vec2 size = brush.Size();
  const float tall = std::min(size.y, size.x * 1.9f);
  PaintFigure(brush, name, {size.x / 2, size.y - tall}, tall);
}

void PaintHead(Brush& brush, std::string_view name) {
  Color frame = Rgb(0x6b5a48);
  if (name.size() > 2 && name[1] == ' ' && name[0] >= '0' && name[0] <= '9') {
    frame = pigments[std::min<size_t>(name[0] - '0', std::size(pigments) - 1)];
    name.remove_prefix(2);
  }
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               return Mix(Mix(lightPaper, frame, 0.25f), Darker(frame, 0.2f),
                          0.25f + 0.4f * y / size.y + 0.2f * Cloud(x / 30, y / 30, 7));
             }));
  PaintFigure(brush, name, {size.x / 2, size.y * 0.05f}, size.y * 3.1f);
  brush.Fill(Outline(Box(brush.Whole(2.5f), 4), 5), Darker(frame, 0.35f));
  brush.Fill(Outline(Box(brush.Whole(5.5f), 3), 1.2f), Thin(lightPaper, 0.6f));
}

void PaintMark(Brush& brush, std::string_view name, Color color) {
  const Vec2 center = brush.Size() * 0.5f;
  brush.Fill(Disc(center, center.x - 1), color);
  brush.Fill(Outline(Disc(center, center.x - 1.6f), 1), Thin(lightPaper, 0.8f));
  brush.Write(name, Face::Heading, center.x * 1.25f, center, lightPaper);
}
