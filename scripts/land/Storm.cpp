#include "land/Storm.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "land/Field.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

namespace {

// All places are in a picture of this size, from the upper left corner.
constexpr Vec2 size{640, 1440};
constexpr Vec2 eye{326, 556};  // the middle of the whirl
constexpr float horizon = 884;

// What is seen at a point, and how much of a lightning's light falls onto it, from 0 to 1.
struct Surface {
  Color color;
  float exposure;
};

Surface Mix(Surface from, Surface to, float part) {
  return {Mix(from.color, to.color, part), Between(from.exposure, to.exposure, part)};
}

// --- The sky ---

// Returns how far the clouds of the whirl hang down at a place, from about -1 to 1. `angle` and
// `distance` are seen from its eye. The clouds are long arms, which wind around the eye.
float HeightOfWhirl(float angle, float distance) {
  const float outwards = std::log(distance + 0.12f);
  const float alongArm = angle + 1.05f * outwards;
  const float radius = 2.6f + 1.1f * outwards;
  const Vec2 place{radius * std::cos(alongArm), radius * std::sin(alongArm)};
  // Without this, the arms would be as even as threads.
  const float bendX = 0.34f * Cloud(1.7f * place.x, 1.7f * place.y, /*seed=*/31);
  const float bendY = 0.34f * Cloud(1.7f * place.x, 1.7f * place.y, /*seed=*/35);
  const Vec2 bent = place + Vec2{bendX, bendY};
  // Large bulges carry smaller ones. Between them are narrow valleys.
  float height = 0, scale = 0.8f, weight = 0.8f;
  for (int seed = 41; seed < 46; ++seed) {
    height += weight * (1 - 2 * std::abs(Noise(scale * bent.x, scale * bent.y, seed)));
    scale *= 2.1f;
    weight = std::min(0.27f, 0.6f * weight);
  }
  return height;
}

// Returns the clouds above. They are an even ceiling, which gets narrower towards the horizon.
Surface WhirlAt(Vec2 point) {
  const float distance = (horizon - eye.y) / std::max(horizon - point.y, 8.0f);  // 1 at the eye
  const Vec2 fromEye{(point.x - eye.x) * distance / 100, (distance - 1) * 7.6f};
  const float away = Length(fromEye), angle = std::atan2(fromEye.y, fromEye.x);
  const float height = HeightOfWhirl(angle, away);
  // Above 0 on slopes that face the eye, and below 0 on the others.
  const float facesEye = 1.5f * (height - HeightOfWhirl(angle, 0.9f * away));

  // What hangs down is lighter than the valleys between the clouds.
  Color color = Mix(Rgb(0x12152b), Rgb(0x2b3358), Rise(-0.5f, 0.3f, height));
  color = Mix(color, Rgb(0x47548a), 0.85f * Rise(0.25f, 0.75f, height));
  // The eye lights the slopes that face it. The others are in the shade.
  const float lightOfEye = 1 / (1 + 0.3f * away * away);
  color = Mix(color, Rgb(0x8f9fe0), Rise(0.1f, 0.6f, facesEye) * (0.18f + 0.8f * lightOfEye));
  color = Mix(color, Rgb(0x0d0f20), 0.5f * Rise(-0.15f, -0.7f, facesEye));
  // Here and there, lightning shines through the clouds.
  const float lightWithin = Rise(0.2f, 0.75f, Noise(point.x / 90, point.y / 46, /*seed=*/51));
  color = Mix(color, Rgb(0x7f63d8), 0.4f * lightWithin * Rise(-0.1f, 0.7f, height));
  // The eye itself is white, with a violet glow around it.
  color = Mix(color, Rgb(0xb9b4ff), 0.85f * Rise(1.7f, 0.35f, away + 0.3f * height));
  color = Mix(color, Rgb(0xfdf8ff), Rise(1, 0.2f, away + 0.25f * height));
  const float eveningFromBelow = Rise(640, 830, point.y) * (0.25f + 0.5f * Rise(0, 0.8f, height));
  color = Mix(color, Rgb(0xd98a6a), eveningFromBelow);
  return {color, 0.35f + 0.65f * Rise(-0.4f, 0.7f, height)};
}

// Returns the evening sky between the clouds and the horizon.
Surface EveningAt(Vec2 point) {
  Color color = Mix(Rgb(0x6d4a6b), Rgb(0xd9805a), Rise(740, 830, point.y));
  color = Mix(color, Rgb(0xffcf8a), Rise(815, horizon, point.y));
  const float sun = Rise(1.3f, 0, PartOfOval(point, {250, horizon}, {210, 70}));
  return {Mix(color, Rgb(0xfff0c4), 0.8f * sun), /*exposure=*/0.3f};
}

// Returns how much rain falls before the evening sky, from 0 to 1. The wind drives it to the left.
float RainAt(Vec2 point) {
  const float column = point.x + 0.35f * (point.y - horizon);
  const float shower = Rise(0.1f, 0.6f, Noise(column / 70, 0, /*seed=*/62));
  const float streaks = 0.7f + 0.3f * Noise(column / 3, point.y / 160, /*seed=*/63);
  return shower * streaks * Rise(770, 800, point.y) * Rise(horizon + 20, 830, point.y);
}

Surface SkyAt(Vec2 point) {
  const float shreds = 34 * Cloud(point.x / 120, point.y / 26, /*seed=*/61);
  const float isCloud = Rise(806, 772, point.y + shreds);
  Surface sky = Mix(EveningAt(point), WhirlAt(point), isCloud);
  sky.color = Mix(sky.color, Rgb(0x4b4468), 0.55f * RainAt(point));
  return sky;
}

// --- The sea of clouds ---

// A row of clouds from one side to the other. They are heaps of balls.
class RowOfClouds {
 public:
  // `nearness` is 0 at the horizon, where the evening lights the clouds, and 1 near the viewer.
  RowOfClouds(float top, float ballSize, float nearness, int seed)
      : top(top), ballSize(ballSize), nearness(nearness), seed(seed) {
    const float spacing = 0.42f * ballSize;
    const int count = static_cast<int>((size.x + 4 * ballSize) / spacing);
    for (int i = 0; i < count; ++i) {
      const float x = spacing * (static_cast<float>(i) + 0.7f * Random(i, seed)) - 2 * ballSize;
      const float heap = Noise(x / (3.6f * ballSize), 0, seed + 5);
      const float radius = ballSize * (0.5f + 0.25f * Random(i, seed + 1) + 0.18f * heap);
      const float lower = 0.7f - 0.62f * heap + 0.3f * Random(i, seed + 2);
      AddBall({{x, top + ballSize * lower}, radius}, /*number=*/i);
    }
  }

  // Paints the row over what is behind it.
  Surface Over(Surface behind, Vec2 point) const {
    const float depth = (point.y - top) / ballSize;  // below the tops, in balls
    if (depth < -1.6f) return behind;
    const Vec2 inBalls = point * (1 / ballSize);
    const Vec2 large = Wisps(inBalls * 1.5f, seed + 6), fine = Wisps(inBalls * 5, seed + 8);
    const Seen seen = Find(point + (large * 0.2f + fine * 0.07f) * ballSize);
    const float fog = Rise(0.9f, 1.3f, depth);  // fills the gaps between the balls
    const float light =
        seen.facesUp - 0.55f * Rise(0.2f, 1.6f, depth) + 0.3f * large.x + 0.22f * fine.y;
    return Mix(behind, {ColorIn(light, depth), 0.25f + 0.75f * Rise(-0.1f, 0.8f, light)},
               std::max(seen.cover, fog));
  }

 private:
  struct Ball {
    Vec2 middle;
    float radius;
  };
  struct Seen {
    float cover, facesUp;  // how much of the point is covered, and whether the light falls onto it
  };

  // Adds a ball with smaller ones on its upper side.
  void AddBall(Ball ball, int number) {
    balls.push_back(ball);
    constexpr int smallerOnes = 4;
    for (int i = smallerOnes * number; i < smallerOnes * (number + 1); ++i) {
      constexpr float upwards = -1.57f;
      const float angle = upwards + 1.5f * Random(i, seed + 3);
      const Vec2 onEdge = Vec2{std::cos(angle), std::sin(angle)} * (0.82f * ball.radius);
      balls.push_back({ball.middle + onEdge, ball.radius * (0.34f + 0.14f * Random(i, seed + 4))});
    }
  }

  static Vec2 Wisps(Vec2 place, int seed) {
    return {Cloud(place.x, place.y, seed), Cloud(place.x, place.y, seed + 1)};
  }

  // Returns what is seen of the balls. Where two of them meet, their light is mixed.
  Seen Find(Vec2 point) const {
    Seen seen{0, 0};
    float weights = 0;
    for (const Ball& ball : balls) {
      const Vec2 away = (point - ball.middle) * (1 / ball.radius);
      const float distance = Length(away);
      if (distance > 1.05f) continue;
      seen.cover =
          std::max(seen.cover, std::clamp(0.5f + (1 - distance) * ball.radius, 0.0f, 1.0f));
      const float bulge = std::sqrt(std::max(0.0f, 1 - distance * distance)) * ball.radius;
      const float towardsViewer = bulge - 0.3f * (ball.middle.y - top);
      const float weight = std::exp(towardsViewer / (0.05f * ballSize));  // the nearest counts most
      seen.facesUp += weight * (-0.9f * away.y - 0.3f * away.x);
      weights += weight;
    }
    if (weights > 0) seen.facesUp /= weights;
    return seen;
  }

  Color ColorIn(float light, float depth) const {
    const Color bright = Mix(Rgb(0xffd9a6), Rgb(0x9aa6dd), Rise(0, 0.55f, nearness));
    const Color middle = Mix(Rgb(0xd8927c), Rgb(0x4c5488), Rise(0, 0.5f, nearness));
    const Color dark = Mix(Rgb(0x8d5a74), Rgb(0x1f2447), Rise(0, 0.6f, nearness));
    Color color = Mix(dark, middle, Rise(-0.65f, 0.15f, light));
    color = Mix(color, bright, 0.9f * Rise(0.25f, 0.85f, light));
    return Mix(color, dark, 0.7f * Rise(0.9f, 2.2f, depth));
  }

  float top, ballSize, nearness;
  int seed;
  std::vector<Ball> balls;
};

// Returns the rows from the horizon to the viewer.
std::vector<RowOfClouds> SeaOfClouds() {
  constexpr Vec2 topsAndBalls[] = {{888, 15},  {898, 22},  {914, 30},   {938, 42},  {970, 52},
                                   {1012, 64}, {1064, 80}, {1150, 100}, {1260, 130}};
  std::vector<RowOfClouds> rows;
  for (const auto [top, ballSize] : topsAndBalls) {
    const int number = static_cast<int>(rows.size());
    rows.emplace_back(top, ballSize, /*nearness=*/static_cast<float>(number) / 8,
                      /*seed=*/100 + 10 * number);
  }
  return rows;
}

// --- Rocks ---

// One of the planes of a rock, or a slab of the ground.
struct Facet {
  float tone = 0;    // from -1 to 1; each has its own
  float toEdge = 0;  // how far away the next one is
  Vec2 fromMiddle;   // in parts of its size
};

// Returns the facet at a point. All are about as large as `cell`.
Facet FacetAt(Vec2 point, Vec2 cell, int seed) {
  const Vec2 place{point.x / cell.x, point.y / cell.y};
  const int column = static_cast<int>(std::floor(place.x));
  const int row = static_cast<int>(std::floor(place.y));
  Facet facet;
  float nearest = 9, second = 9;  // distances to the middles of facets
  for (int y = row - 1; y <= row + 1; ++y)
    for (int x = column - 1; x <= column + 1; ++x) {
      const int number = 131 * y + x;
      const Vec2 shift{Random(number, seed), Random(number, seed + 1)};
      const Vec2 away = place - (Vec2{x + 0.5f, y + 0.5f} + shift * 0.46f);
      const float distance = Length(away);
      second = std::min(second, std::max(nearest, distance));
      if (distance >= nearest) continue;
      nearest = distance;
      facet.tone = Random(number, seed + 2);
      facet.fromMiddle = away;
    }
  facet.toEdge = (second - nearest) * std::min(cell.x, cell.y);
  return facet;
}

struct Rock {
  std::vector<Vec2> edge;  // the points of its upper edge, from left to right
  float haze;              // from 0 to 1
  int seed;
};

const Rock farRocks{{{-10, 700},
                     {14, 690},
                     {26, 730},
                     {40, 716},
                     {56, 800},
                     {70, 792},
                     {92, 880},
                     {120, 960},
                     {505, 960},
                     {540, 880},
                     {556, 826},
                     {566, 838},
                     {584, 742},
                     {596, 730},
                     {606, 768},
                     {618, 660},
                     {630, 640},
                     {650, 690}},
                    /*haze=*/0.25f,
                    /*seed=*/300};
const Rock peak{
    {{-90, 1440}, {48, 1180},  {84, 1090},  {110, 1070}, {126, 1010}, {140, 1018}, {152, 940},
     {163, 915},  {172, 950},  {184, 934},  {196, 980},  {214, 972},  {226, 982},  {420, 982},
     {432, 966},  {446, 976},  {458, 900},  {470, 862},  {480, 896},  {490, 884},  {506, 990},
     {522, 1000}, {536, 1062}, {560, 1084}, {596, 1180}, {730, 1440}},
    /*haze=*/0,
    /*seed=*/400};

// Returns how low the upper edge of a rock is.
float EdgeAt(const Rock& rock, float x) {
  const auto next = std::ranges::find_if(rock.edge, [x](Vec2 point) { return point.x > x; });
  if (next == rock.edge.begin()) return rock.edge.front().y;
  if (next == rock.edge.end()) return rock.edge.back().y;
  const Vec2 before = next[-1];
  return Between(before.y, next->y, (x - before.x) / (next->x - before.x));
}

// Returns how much light falls onto a plane of a rock, from about -1 to 1.
float LightOnRock(const Facet& large, const Facet& small, float stain) {
  return 0.55f * large.tone + 0.3f * small.tone - 0.45f * large.fromMiddle.x -
         0.25f * large.fromMiddle.y + 0.12f * stain;
}

// Paints a rock over what is behind it. Large planes are divided into small ones, and the evening
// lights its edge.
Surface WithRock(Surface behind, const Rock& rock, Vec2 point) {
  const int seed = rock.seed;
  const float x = point.x + 3.5f * Noise(point.x / 5, point.y / 30, seed + 9);
  const float below = point.y - EdgeAt(rock, x);
  const float slope = (EdgeAt(rock, x + 2) - EdgeAt(rock, x - 2)) / 4;
  const float toEdge = below / std::hypot(1.0f, slope);
  if (toEdge <= -0.5f) return behind;

  const Vec2 bent{point.x + 7 * Cloud(point.x / 30, point.y / 40, seed + 5), point.y};
  const Facet large = FacetAt(bent + Vec2{0.3f * point.y, 0}, {40, 150}, seed);
  const Facet small = FacetAt(bent - Vec2{0.16f * point.y, 0}, {17, 46}, seed + 20);
  // Planes in the light are bluish, and cracks run between the large ones.
  const float light = LightOnRock(large, small, Cloud(point.x / 9, point.y / 26, seed + 4));
  Color color = Mix(Rgb(0x0c0e1a), Rgb(0x2a3050), Rise(-0.6f, 0.35f, light));
  color = Mix(color, Rgb(0x6a78ac), 0.75f * Rise(0.25f, 0.75f, light));
  const float crack = Rise(-0.3f, 0.3f, Noise(point.x / 14, point.y / 40, seed + 6));
  color = Mix(color, Rgb(0x06070e), 0.5f * crack * Rise(1.6f, 0.2f, large.toEdge));
  // The upper part is brighter, and its edge orange from the evening.
  color = Mix(color, Rgb(0x7f8cc4), 0.3f * Rise(60, 0, below) * Rise(-0.2f, 0.4f, light));
  color = Mix(color, Rgb(0xe7a27c), 0.55f * Rise(5, 0.8f, toEdge) * Rise(0, 0.8f, toEdge));
  color = Mix(color, Rgb(0x05060c), 0.9f * Rise(1.6f, 0.4f, toEdge));  // the contour
  color = Mix(color, Rgb(0x8a6f8c), rock.haze);
  const float exposure = 0.15f + 0.8f * Rise(-0.1f, 0.6f, light);
  return Mix(behind, {color, exposure}, std::min(0.5f + toEdge, 1.0f));
}

// Paints the even ground on the peak, where the cultivator stands.
Surface WithGround(Surface behind, Vec2 point) {
  const float rough = 0.1f * Noise(point.x / 10, point.y / 4, /*seed=*/91);
  const float part = PartOfOval(point, /*middle=*/{322, 990}, /*half=*/{112, 17}) + rough;
  if (part > 1.03f) return behind;
  const Facet slab = FacetAt(point, {34, 8}, /*seed=*/92);
  Color color = Mix(Rgb(0x3c456c), Rgb(0x7c88b8), 0.5f + 0.5f * slab.tone);
  color = Mix(color, Rgb(0xb9c0e6), 0.5f * Rise(0.9f, 0, part));
  color = Mix(color, Rgb(0x10121f), 0.8f * Rise(1, 0.2f, slab.toEdge));
  return Mix(behind, {color, /*exposure=*/0.9f}, Rise(1.03f, 0.97f, part));
}

// --- Light ---

// Makes a colour golden. Rays fall out of the eye of the whirl onto the peak.
Color InGoldenLight(Color color, Vec2 point) {
  const float brightness = (0.3f * color.r + 0.59f * color.g + 0.11f * color.b) / 255;
  Color golden = Mix(Rgb(0x4a2438), Rgb(0xb4624a), Rise(0, 0.3f, brightness));
  golden = Mix(golden, Rgb(0xf6b866), Rise(0.2f, 0.55f, brightness));
  golden = Mix(golden, Rgb(0xfff1c8), Rise(0.5f, 0.85f, brightness));
  golden = Mix(golden, color, 0.22f);

  const Vec2 fromEye = point - eye;
  const float slope = fromEye.x / (std::abs(fromEye.y) + 60);
  const float rays =
      0.55f + 0.45f * Noise(9 * slope, 0, /*seed=*/701) + 0.2f * Noise(31 * slope, 0, /*seed=*/702);
  const float reach = Rise(-20, 60, fromEye.y) * Rise(620, 400, fromEye.y);
  golden = Mix(golden, Rgb(0xfff3cf), 0.75f * rays * reach * Rise(0.62f, 0, std::abs(slope)));
  return Mix(golden, Rgb(0xfffbe9), 0.75f * Rise(1, 0, PartOfOval(point, eye, {330, 190})));
}

Color InLight(StormLight light, const Surface& seen, Vec2 point) {
  switch (light) {
    case StormLight::Evening:
      return seen.color;
    case StormLight::Lightning:
      return Mix(seen.color, Rgb(0xd9d6ff), 0.6f * seen.exposure * seen.exposure);
    case StormLight::Golden:
      return InGoldenLight(seen.color, point);
  }
  return seen.color;
}

}  // namespace

Bitmap PaintStorm(float pixelsPerUnit, StormLight light) {
  const std::vector<RowOfClouds> sea = SeaOfClouds();
  const auto colorAt = [&](Vec2 point) {
    constexpr size_t beforeFarRocks = 2, beforePeak = 7;  // rows that lie behind them
    Surface seen = SkyAt(point);
    for (size_t i = 0; i < sea.size(); ++i) {
      if (i == beforeFarRocks) seen = WithRock(seen, farRocks, point);
      if (i == beforePeak) seen = WithGround(WithRock(seen, peak, point), point);
      seen = sea[i].Over(seen, point);
    }
    return InLight(light, seen, point);
  };
  Bitmap picture(static_cast<int>(size.x * pixelsPerUnit),
                 static_cast<int>(size.y * pixelsPerUnit));
  ForEachInParallel(picture.height, [&](int row) {
    for (int column = 0; column < picture.width; ++column) {
      const auto at = [&](float x, float y) {
        return colorAt(Vec2{column + x, row + y} * (1 / pixelsPerUnit));
      };
      // The average of four points makes all edges smooth.
      picture.At(column, row) = Mix(Mix(at(0.25f, 0.25f), at(0.75f, 0.25f), 0.5f),
                                    Mix(at(0.25f, 0.75f), at(0.75f, 0.75f), 0.5f), 0.5f);
    }
  });
  return picture;
}
