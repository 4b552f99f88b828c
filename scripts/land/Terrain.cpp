#include "land/Terrain.h"

#include "land/Yunze.h"
#include "theme/Wash.h"

namespace {

constexpr float farAway = 1000;

// Returns a field as large as the land, with the ground below the picture.
Field OverLand(const auto& valueAt) {
  return {static_cast<int>(Yunze::size.x), static_cast<int>(Yunze::size.y) + Terrain::below,
          valueAt};
}

float DistanceToWay(Vec2 point, const Way& way) {
  float nearest = farAway;
  for (size_t i = 1; i < way.size(); ++i)
    nearest = std::min(nearest, DistanceToTaperedLine(point, way[i - 1], way[i]));
  return nearest;
}

float DistanceToNearest(Vec2 point, const std::vector<Way>& ways) {
  float nearest = farAway;
  for (const Way& way : ways) nearest = std::min(nearest, DistanceToWay(point, way));
  return nearest;
}

float DistanceToArea(Vec2 point, const Yunze::Area& area) {
  return Oval(area.middle, area.half)(point.x, point.y);
}

// Returns the smaller one of two numbers. Where they are about equal it is even less, so that two
// shapes flow into one another without a corner.
float SmoothMin(float a, float b, float softness) {
  const float weight = std::clamp(0.5f + 0.5f * (b - a) / softness, 0.0f, 1.0f);
  return Between(b, a, weight) - softness * weight * (1 - weight);
}

// Moves a point a little, so that shapes get irregular edges. The bends are `length` units long.
Vec2 Shifted(Vec2 point, float length, float distance, int seed) {
  const Vec2 place = point * (1 / length);
  return point + Vec2{Cloud(place.x, place.y, seed), Cloud(place.x, place.y, seed + 10)} * distance;
}

Way WayOf(const Yunze::River& river) {
  const std::vector<Vec2> points = ReadPath(river.path).at(0).points;
  Way way;
  for (const Vec2 point : points) {
    const float part = static_cast<float>(way.size()) / static_cast<float>(points.size());
    way.push_back({point, Between(river.sourceWidth, river.mouthWidth, part)});
  }
  return way;
}

// Returns how far a point is from the coast, as a negative number for points in the sea.
float DistanceToSea(Vec2 point, const std::vector<Vec2>& coast) {
  float nearest = farAway;
  bool isInSea = false;
  for (size_t i = 1; i < coast.size(); ++i) {
    const Vec2 from = coast[i - 1], to = coast[i];
    nearest = std::min(nearest, DistanceToTaperedLine(point, {from, 0}, {to, 0}));
    const bool isBeside = point.y >= from.y && point.y < to.y;
    const float part = (point.y - from.y) / (to.y - from.y);
    if (isBeside) isInSea = point.x > Between(from.x, to.x, part);
  }
  return isInSea ? -nearest : nearest;
}

Field DistancesToWater() {
  std::vector<Way> rivers;
  for (const Yunze::River& river : Yunze::rivers) rivers.push_back(WayOf(river));
  const std::vector<Vec2> coast = ReadPath(Yunze::coast).at(0).points;
  return OverLand([&](Vec2 place) {
    const Vec2 point = Shifted(place, /*length=*/60, /*distance=*/11, /*seed=*/5);
    float water = DistanceToNearest(point, rivers);
    for (const Yunze::Area& lake : Yunze::lakes)
      water = SmoothMin(water, DistanceToArea(point, lake), /*softness=*/18);
    water = SmoothMin(water, DistanceToSea(point, coast), /*softness=*/46);
    for (const Yunze::Area& island : Yunze::islands)
      water = std::max(water, -DistanceToArea(point, island));
    return water;
  });
}

Field DistancesToRoads(const std::vector<Way>& roads) {
  return OverLand([&](Vec2 place) {
    return DistanceToNearest(Shifted(place, /*length=*/18, /*distance=*/2, /*seed=*/3), roads);
  });
}

// Returns a landscape of narrow crests, from 0 in the valleys to 1.
float Crests(Vec2 point, int seed) {
  float sum = 0, weight = 0.55f;
  for (int layer = 0; layer < 4; ++layer) {  // each has smaller crests than the one before
    const float crest = 1 - std::abs(Noise(point.x, point.y, seed + layer));
    sum += weight * crest * crest * crest;
    point = point * 2.1f;
    weight /= 2;
  }
  return sum;
}

// Lowers the numbers of a row that are too large: each may be larger than that of its neighbour by
// a small step only. So a field that is 0 somewhere rises evenly with the distance from there.
void LimitRow(Field& field, int y, int rowBefore, float step) {
  constexpr float sideways = 0.9f;
  const auto limit = [&](int x, float most) {
    field.Value(x, y) = std::min(field.Value(x, y), most);
  };
  for (int x = 0; x < field.width; ++x) limit(x, field.Value(x, rowBefore) + step);
  for (int x = 1; x < field.width; ++x) limit(x, field.Value(x - 1, y) + sideways);
  for (int x = field.width - 2; x >= 0; --x) limit(x, field.Value(x + 1, y) + sideways);
}

// Returns how high the ground may be, so that no mountain hides a place, a road or water. `isFree`
// says whether a point belongs to one of these.
Field HighestAllowed(const auto& isFree) {
  constexpr float highest = 200;
  Field allowed = OverLand([&](Vec2 point) { return isFree(point) ? 0 : highest; });
  // A mountain covers what is behind it, which is above it in the picture. So the ground may rise
  // faster behind something free than in front of it.
  constexpr float stepInFront = 0.9f, stepBehind = 1.7f;
  for (int y = 1; y < allowed.height; ++y) LimitRow(allowed, y, y - 1, stepInFront);
  for (int y = allowed.height - 2; y >= 0; --y) LimitRow(allowed, y, y + 1, stepBehind);
  return allowed;
}

// Returns how high the mountains would be if there were room everywhere.
float WantedHeight(Vec2 place) {
  const Vec2 point = Shifted(place, /*length=*/70, /*distance=*/26, /*seed=*/31);
  float range = 0;
  for (const auto& [area, height] : Yunze::ranges) {
    const Vec2 away = point - area.middle;
    const float distance = Length({away.x / area.half.x, away.y / area.half.y});  // 1 on its edge
    range = std::max(range, height * Eased((1.25f - distance) / 0.7f));
  }
  constexpr float highest = 170;
  return highest * range * (0.2f + Crests({point.x / 150, point.y / 125}, /*seed=*/51));
}

}  // namespace

Terrain::Terrain(std::vector<Vec2> places, std::vector<Way> roads)
    : places(std::move(places)),
      roads(std::move(roads)),
      fromWater(DistancesToWater()),
      fromRoad(DistancesToRoads(this->roads)),
      height(Heights()) {}

// Returns how high the land is. Mountains need room: near places, roads and water they are low.
Field Terrain::Heights() const {
  const Field allowed = HighestAllowed([this](Vec2 point) {
    const float unevenEdge = 10 + 12 * Noise(point.x / 24, point.y / 24, /*seed=*/61);
    return FromPlace(point) < unevenEdge || FromRoad(point) < 7 || FromWater(point) < 7;
  });
  return OverLand([&](Vec2 point) {
    const float crests = Crests({point.x / 55, point.y / 45}, /*seed=*/57);
    const float room = allowed.At(point) * (0.5f + 0.5f * crests);
    return std::max(0.0f, SmoothMin(WantedHeight(point), room, /*softness=*/20));
  });
}

// Returns how far a point is from the nearest place's picture and name.
float Terrain::FromPlace(Vec2 point) const {
  constexpr Vec2 half{58, 56};
  float nearest = farAway;
  for (const Vec2 place : places)
    nearest = std::min(nearest, Box(RectAround(place, half), /*radius=*/24)(point.x, point.y));
  return nearest;
}

// Returns how high the land is on average, within some steps of a point.
float Terrain::HeightAround(Vec2 point) const {
  constexpr int samples = 24;
  constexpr float reach = 40, turn = 2.4f;  // The samples are on a spiral, so they fill a disc.
  float sum = 0;
  for (int i = 0; i < samples; ++i) {
    const float away = reach * std::sqrt((i + 0.5f) / samples);
    sum += HeightAt(point + Vec2{std::cos(turn * i), std::sin(turn * i)} * away);
  }
  return sum / samples;
}

// Returns how much the land rises for each unit to the right, and for each unit down the map.
// It is measured between points at this distance on both sides.
Vec2 Terrain::SlopeAt(Vec2 point, float reach) const {
  const Vec2 right{reach, 0}, down{0, reach};
  return Vec2{HeightAt(point + right) - HeightAt(point - right),
              HeightAt(point + down) - HeightAt(point - down)} *
         (0.5f / reach);
}

bool Terrain::IsHidden(Vec2 point) const {
  // High ground is seen further up in the picture, at y minus its height.
  const auto seenAt = [this](Vec2 ground) { return ground.y - HeightAt(ground); };
  constexpr float farthest = 200, step = 3, tolerance = 2;
  for (float inFront = step; inFront < farthest; inFront += step)
    if (seenAt(point + Vec2{0, inFront}) < seenAt(point) - tolerance) return true;
  return false;
}
