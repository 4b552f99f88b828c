#include "theme/Banners.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

using namespace Palette;

namespace {

// The light at a place: the colour of its sky, and of what shines there.
struct Mood {
  std::string_view sign;  // a character in the place's name
  Color sky, light;
};
constexpr Mood moods[] = {
    {"剑", Rgb(0x4b5560), Rgb(0xe0a070)},   {"仙府", Rgb(0x2f6a72), Rgb(0xf6dfa6)},
    {"水", Rgb(0x1f5663), Rgb(0xa6e0d8)},   {"焰", Rgb(0x6a241a), Rgb(0xffa04a)},
    {"鬼", Rgb(0x33294a), Rgb(0xa58ad8)},   {"界", Rgb(0x33294a), Rgb(0xa58ad8)},
    {"魔", Rgb(0x3a2330), Rgb(0xe0685a)},   {"场", Rgb(0x571f1c), Rgb(0xf0905a)},
    {"狱", Rgb(0x6a241a), Rgb(0xffa04a)},   {"斗法", Rgb(0x2c4a68), Rgb(0xffd890)},
    {"榜", Rgb(0x6a4a1c), Rgb(0xffd778)},   {"争", Rgb(0x5a2622), Rgb(0xffc86a)},
    {"大会", Rgb(0x2a5a5e), Rgb(0xf6e0a0)}, {"援", Rgb(0x4a4a20), Rgb(0xf6c060)},
    {"星", Rgb(0x222c5c), Rgb(0xc6d0ff)},   {"灵石", Rgb(0x1f4a56), Rgb(0x8fe6e0)},
    {"窟", Rgb(0x59401f), Rgb(0xffcf62)},   {"藏", Rgb(0x3f4a2c), Rgb(0xf6c060)},
    {"园", Rgb(0x35573a), Rgb(0xe8d78a)},   {"城", Rgb(0x6a4a26), Rgb(0xf6c27a)}};
constexpr Mood evening{"", Rgb(0x33504e), Rgb(0xf0c68a)};

const Mood& MoodOf(std::string_view place) {
  for (const Mood& mood : moods)
    if (place.find(mood.sign) != place.npos) return mood;
  return evening;
}

// Paints a sky that is lit behind the place, with thin clouds, and two ranges of mountains.
void PaintBackground(Brush& brush, const Mood& mood, Vec2 shine) {
  const Vec2 size = brush.Size();
  const Color sky = mood.sky, light = mood.light;
  brush.Fill(Everywhere(), Soft([=](float x, float y) {
               const float away = std::hypot((x - shine.x) * 0.72f, y - shine.y) / size.y;
               const float glow = std::clamp(1.05f - away, 0.0f, 1.0f);
               const float bands = 0.16f * Cloud(x / 130, y / 15, /*seed=*/431);
               const Color air = Mix(Mix(night, sky, 0.35f + 0.75f * x / size.x), sky, bands);
               return Mix(air, light, glow * glow * 0.8f + bands * glow);
             }));
  const Color far = Mix(sky, light, 0.28f), near = Mix(sky, night, 0.35f);
  PaintRidge(brush, {0.74f, 0.52f, 0.30f, far, 0.85f, 27, 0.1f}, size.y / 300);
  PaintRidge(brush, {0.98f, 0.46f, 0.26f, near, 0.95f, 41, 0.3f, 0, 0.4f}, size.y / 300);
}

// Paints the place itself. It takes on the colour of the air, and its foot lies in the dusk.
void PaintPlaceInLight(Brush& brush, std::string_view place, const Mood& mood, Rect where) {
  const float scale = brush.PixelsPerUnit();
  const auto [width, height] = brush.Pixels();
  Bitmap picture(width, height);
  Brush painter(picture, scale);
  if (!PaintListed(painter, "places", place, where)) return;
  const float foot = brush.Size().y;
  brush.FillWithin(where, Everywhere(), [&](float x, float y) {
    const int column = std::min(static_cast<int>(x * scale), width - 1);
    const int row = std::min(static_cast<int>(y * scale), height - 1);
    const Color color = picture.At(column, row);
    if (color.a == 0) return color;
    const float dusk = std::clamp((y - 0.55f * foot) / (0.55f * foot), 0.0f, 1.0f);
    Color lit = Mix(Mix(color, mood.light, 0.06f), Mix(mood.sky, night, 0.3f), 0.04f + 0.8f * dusk);
    const float fromSide = std::clamp((x - where.min.x) / (0.3f * where.size.x), 0.0f, 1.0f);
    const float fromFoot = std::clamp((where.Max().y - y) / (0.22f * where.size.y), 0.0f, 1.0f);
    lit.a = static_cast<uint8_t>(color.a * fromSide * std::sqrt(fromFoot));
    return lit;
  });
}

}  // namespace

void PaintBanner(Brush& brush, std::string_view place) {
  const Vec2 size = brush.Size();
  const Mood& mood = MoodOf(place);
  const float tall = size.y * 1.12f, wide = tall * 1.3f;
  const Vec2 middle{size.x - 0.48f * wide, 0.48f * size.y};
  PaintBackground(brush, mood, middle);
  PaintPlaceInLight(brush, place, mood, {middle - Vec2{wide, tall} * 0.5f, {wide, tall}});
  brush.Fill(Outline(Box(brush.Whole(0.8f)), 1.6f), Rgb(0x2a211c));
  brush.Fill(Outline(Box(brush.Whole(3.4f)), 1), Thin(Rgb(0xd8b468), 0.75f));
}

void PaintDimBanner(Brush& brush, std::string_view place) {
  const auto [width, height] = brush.Pixels();
  Bitmap picture(width, height);
  Brush painter(picture, brush.PixelsPerUnit());
  PaintBanner(painter, place);
  for (Color& pixel : picture.pixels) {
    const auto grey = static_cast<uint8_t>((pixel.r + 2 * pixel.g + pixel.b) / 4);
    pixel = Mix(pixel, Mix({grey, grey, grey, 255}, Rgb(0x4a443f), 0.45f), 0.85f);
  }
  brush.Copy(picture);
}

void PaintInkWash(Brush& brush) {
  const Vec2 size = brush.Size();
  brush.Fill(Everywhere(), [=](float x, float y) {
    const float streaks = 0.07f * Noise(x / 90, y / 2.4f, 6) + 0.10f * Cloud(x / 80, y / 24, 5);
    const float dry = std::clamp((x / size.x - 0.62f) / 0.38f + streaks, 0.0f, 1.0f);
    return Thin(Rgb(0x1d1917), 0.82f * (1 - dry * dry * (3 - 2 * dry)));
  });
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
             Soft(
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
  const auto shape = [=](float x, float y) {  // negative inside
    const float middle = 1 - std::abs(2 * x / size.x - 1);
    const float foot = size.y - 4 - notch * middle + 1.2f * Noise(x / 20, 1, /*seed=*/451);
    return std::max({side - x, x - size.x + side, rod - y, y - foot});
  };
  brush.Fill([=](float x, float y) { return shape(x - 1, y - 4); }, Thin(ink, 0.4f), 5);
  brush.Fill(shape, Soft(
                        [=](float x, float y) {
                          const float fold = Noise(x / 19 + y / 260, 0, /*seed=*/452);
                          const float weave = 0.10f * Cloud(x / 50, y / 40, /*seed=*/453);
                          return Mix(Mix(cloth, lightPaper, 0.16f), Darker(cloth, 0.42f),
                                     0.42f + 0.30f * fold + weave + 0.22f * y / size.y);
                        },
                        /*spacing=*/4));
  const auto seam = [=](float x, float y) { return std::abs(shape(x, y) + 5.5f) - 0.7f; };
  brush.Fill(seam, Thin(Rgb(0xe3c27a), 0.85f));
  brush.Fill(Box({{3, rod - 5}, {size.x - 6, 8}}, 3),
             [=](float, float y) { return Mix(Rgb(0x8a6448), Rgb(0x34231b), (y - rod + 5) / 8); });
  for (const float x : {3.0f, size.x - 9}) brush.Fill(Box({{x, rod - 6}, {6, 10}}, 2), gold);
}

}  // namespace

void PaintShopSign(Brush& brush, std::string_view ware) {
  constexpr Color cloths[] = {Rgb(0x8e2f2a), Rgb(0x2c4f70), Rgb(0x35694f), Rgb(0x8a6424),
                              Rgb(0x5c416f)};
  unsigned sum = 0;  // each ware always has the same colour
  for (const char letter : ware) sum = sum * 13 + static_cast<unsigned char>(letter);
  PaintHangingCloth(brush, cloths[sum % std::size(cloths)]);
  const Vec2 size = brush.Size();
  const float radius = std::min(size.x, size.y) * 0.31f;
  const Vec2 middle{size.x / 2, 20 + radius};
  brush.Fill(Rough(Disc(middle, radius), 0.6f), Soft([=](float x, float y) {
               const float away = std::hypot(x - middle.x, y - middle.y) / radius;
               return Mix(lightPaper, shade, 0.7f * away * away);
             }));
  brush.Fill(Outline(Disc(middle, radius - 3), 1), Thin(gold, 0.8f));
  const Vec2 half = Vec2{1, 1} * (radius * 0.86f);
  PaintListed(brush, "items", ware, {middle - half, half * 2});
}

void PaintStarScroll(Brush& brush) {
  const Vec2 size = brush.Size();
  constexpr float rod = 12;  // half of its height
  const Rect silk{{12, rod}, size - Vec2{24, 2 * rod}};
  brush.Fill(Box({silk.min + Vec2{0, 5}, silk.size}, 2), Thin(ink, 0.5f), 9);
  const float milkyWay = size.x * 0.62f;
  brush.Fill(Box(silk), Soft([=](float x, float y) {
               const float away = std::abs(x - milkyWay + 0.28f * y - 0.1f * size.y) / size.x;
               const float clouds = Cloud(x / 95, y / 120, /*seed=*/461);
               const float glow = std::clamp(0.62f - 2.2f * away + 0.5f * clouds, 0.0f, 1.0f);
               const Color sky = Mix(Rgb(0x1a2038), Rgb(0x232c4e), y / size.y + 0.2f * clouds);
               return Mix(sky, Rgb(0x55598c), 0.55f * glow);
             }));
  const int stars = static_cast<int>(size.x * size.y / 3600);
  for (int i = 0; i < stars; ++i) {
    const Vec2 at = silk.min + Vec2{(Noise(i * 1.7f, 3, 462) + 1) / 2 * silk.size.x,
                                    (Noise(i * 2.3f, 8, 463) + 1) / 2 * silk.size.y};
    const float radius = i % 9 == 0 ? 1.7f : 0.9f;
    const Rect around{at - Vec2{4, 4}, {8, 8}};
    brush.FillWithin(around, Disc(at, radius), Thin(Rgb(0xfff2d0), i % 9 == 0 ? 0.9f : 0.55f), 1);
  }
  brush.Fill(Outline(Box({silk.min + Vec2{4, 0}, silk.size - Vec2{8, 0}}), 2), Rgb(0xb8924a));
  brush.Fill(Outline(Box({silk.min + Vec2{10, 0}, silk.size - Vec2{20, 0}}), 1),
             Thin(Rgb(0xb8924a), 0.6f));
  for (const float y : {rod, size.y - rod}) {
    brush.Fill(Box({{4, y - rod + 3}, {size.x - 8, 2 * rod - 6}}, 5), [=](float, float at) {
      return Mix(Rgb(0x8d6547), Rgb(0x2e1e17), (at - y + rod) / (2 * rod));
    });
    for (const float x : {0.0f, size.x - 15})
      brush.Fill(Box({{x, y - rod + 1}, {15, 2 * rod - 2}}, 4), [=](float, float at) {
        return Mix(Rgb(0xe8c878), Rgb(0x8a6424), (at - y + rod) / (2 * rod));
      });
  }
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
             Soft(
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
