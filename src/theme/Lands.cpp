#include "theme/Lands.h"

#include <fmt/format.h>

#include <sstream>

#include "theme/Brush.h"
#include "theme/Curves.h"
#include "theme/Drawing.h"
#include "theme/Outline.h"
#include "theme/Palette.h"
#include "theme/Wash.h"
#include "theme/Words.h"

using namespace Palette;

namespace {

struct Road {
  Vec2 from, to;
};

// What a map shows: a river, places that need room, and the roads between them.
class Land {
 public:
  // `words` are the map's name and the places on it, for example "青州 300,400 500,700".
  Land(Vec2 size, std::string_view words) : size(size) {
    std::istringstream text{std::string(words)};
    std::string name;
    text >> name;
    // A hash of the name, so that each map has other mountains. The remainder keeps it small.
    for (const char letter : name) seed = (seed * 31 + letter) % 997;
    char comma;
    for (Vec2 place; text >> place.x >> comma >> place.y;) places.push_back(place);
    text.clear();  // the line between places and roads has ended the loop
    text >> comma;
    for (Road road; text >> road.from.x >> comma >> road.from.y >> road.to.x >> comma >> road.to.y;)
      roads.push_back(road);
    FindRiver();
  }

  // Returns the distance from a point to the nearest place, or to the river if that is nearer.
  float RoomAt(Vec2 point) const {
    const auto& [middle, width] = RiverNear(point);
    float room = Length(point - middle) - width / 2;
    for (const Vec2 place : places) room = std::min(room, Length(point - place));
    return room;
  }

  struct PartOfRiver {
    Vec2 middle;
    float width;
  };
  // Returns the part of the river whose bank is nearest to a point.
  const PartOfRiver& RiverNear(Vec2 point) const {
    return *std::ranges::min_element(river, {}, [point](const PartOfRiver& part) {
      return Length(point - part.middle) - part.width / 2;
    });
  }

  Vec2 size;
  int seed = 5;
  std::vector<Vec2> places;
  std::vector<Road> roads;
  std::vector<PartOfRiver> river;  // from the upper to the lower edge

 private:
  // Lets a river wind down the map. It is narrow far away, and broad near the lower edge.
  void FindRiver() {
    constexpr float step = 14, bendLength = 420;
    for (float y = -step; y < size.y + 2 * step; y += step) {
      const float aside = 0.28f * Noise(y / bendLength, 1, seed + 1);  // a part of the map's width
      const float near = std::clamp(y / size.y, 0.0f, 1.0f);
      river.push_back({{size.x * (0.5f + aside), y}, 10 + 52 * near});
    }
  }
};

// A place for mountains or trees.
struct Spot {
  Vec2 middle;
  float room;  // to all sides
};

// Returns points all over the map, with the room around them. More room than `mostRoom` doesn't
// count, so that no mountains get too high.
std::vector<Spot> PossibleSpots(const Land& land, float mostRoom) {
  constexpr float step = 34;  // from one point to the next
  std::vector<Spot> spots;
  for (float y = step * 2; y < land.size.y; y += step)
    for (float x = 0; x <= land.size.x; x += step) {
      const Vec2 point{x + 12 * Noise(x / 9, y / 9, land.seed), y};  // not in straight columns
      spots.push_back({point, std::min(land.RoomAt(point), mostRoom)});
    }
  return spots;
}

// Chooses where mountains and trees stand, beginning with the spot that has the most room around
// it. Each takes room from the spots near it, until none has enough.
std::vector<Spot> ChooseSpots(const Land& land, float leastRoom) {
  std::vector<Spot> spots = PossibleSpots(land, /*mostRoom=*/110), chosen;
  for (;;) {
    const Spot best = *std::ranges::max_element(spots, {}, &Spot::room);
    if (best.room < leastRoom) return chosen;
    chosen.push_back(best);
    // Two neighbours share the way between them.
    for (Spot& spot : spots) spot.room = std::min(spot.room, Length(spot.middle - best.middle) / 2);
  }
}

// Paints ripples that follow the bends of a river. Each is a line along five parts of the river,
// and the next one begins four parts later.
void PaintRipples(Brush& brush, const Land& land, Color color) {
  constexpr size_t partsOfRipple = 5, step = 9;
  for (size_t i = 1; i < land.river.size(); ++i) {
    const size_t ripple = i / step;
    const bool isGap = i % step >= partsOfRipple;
    if (isGap) continue;
    const float side = 0.5f * Random(static_cast<int>(ripple), land.seed);  // left or right
    const auto placeIn = [&](const Land::PartOfRiver& part) {
      return part.middle + Vec2{side * part.width, 0};
    };
    const Vec2 from = placeIn(land.river[i - 1]), to = placeIn(land.river[i]);
    brush.FillWithin(Around({from, to}, /*margin=*/3), Line(from, to, /*width=*/1.4f), color);
  }
}

// Paints a river with an ink line along both banks. It is paler in the middle.
void PaintRiver(Brush& brush, const Land& land) {
  constexpr Color water = Rgb(0xbfd0c8), bank = Rgb(0x4d5f5b);
  // Paints a stripe in the middle of the river, as wide as this share of it.
  const auto paintStripe = [&](float share, Color color) {
    for (size_t i = 1; i < land.river.size(); ++i) {
      const auto& [to, width] = land.river[i];
      const Vec2 from = land.river[i - 1].middle;
      brush.FillWithin(Around({from, to}, /*margin=*/width), Line(from, to, share * width), color);
    }
  };
  paintStripe(1.1f, bank);  // only its edges stay in sight
  paintStripe(1, Mix(water, bank, 0.16f));
  paintStripe(0.78f, water);
  paintStripe(0.4f, Mix(water, lightPaper, 0.3f));
  PaintRipples(brush, land, Thin(bank, 0.45f));
}

// Returns the way of a road in its picture, from the left to the right. Some roads bend up and
// others down, which depends on their length.
Curve RoadIn(Vec2 picture) {
  const float middle = picture.y / 2;
  const float bend = 0.4f * picture.y * std::sin(picture.x / 6);
  return {.from = {0, middle},
          .over = {picture.x / 2, middle + bend},
          .to = {picture.x, middle},
          .startWidth = 2.6f,
          .endWidth = 2.6f};
}

// Paints a wooden bridge with planks and two rails.
void PaintBridge(Brush& brush, Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  const float length = Length(way);
  const Vec2 along = way * (1 / length), across{-along.y, along.x};
  constexpr float halfWidth = 8, plank = 5.5f;
  const Rect around = Around({from, to}, /*margin=*/halfWidth + 9);
  const auto paintPlanks = [&](float half, float thickness, Color color) {
    for (float place = 0; place <= length; place += plank) {
      const Vec2 middle = from + along * place, end = across * half;
      brush.FillWithin(around, Line(middle - end, middle + end, thickness), color);
    }
  };
  const Vec2 below{2, 5};
  brush.FillWithin(around, Line(from + below, to + below, 2 * halfWidth), Thin(ink, 0.3f),
                   /*softness=*/3);  // the shadow
  paintPlanks(halfWidth, plank + 2, ink);
  paintPlanks(halfWidth - 1, plank - 1.4f, Rgb(0xb98f60));
  for (const float side : {-halfWidth, halfWidth}) {
    const Vec2 begin = from + across * side, end = to + across * side;
    brush.FillWithin(around, Line(begin, end, /*width=*/2.6f), Rgb(0x7c2f26));
    for (const Vec2 post : {begin, end}) brush.FillWithin(around, Disc(post, 2.6f), ink);
  }
}

// Paints a bridge where a road leads across the river. `points` are on the road, close together.
void PaintBridgeOn(Brush& brush, const Land& land, const std::vector<Vec2>& points) {
  constexpr float bank = 8;            // how far a bridge reaches onto the land
  const Vec2* firstOnWater = nullptr;  // while the road is on the water
  bool beganLeft = false;
  for (const Vec2& point : points) {
    const auto [middle, width] = land.RiverNear(point);
    const bool isOnWater = Length(point - middle) < width / 2 + bank;
    const bool isLeft = point.x < middle.x;
    if (isOnWater && !firstOnWater) {
      firstOnWater = &point;
      beganLeft = isLeft;
    }
    if (isOnWater || !firstOnWater) continue;
    const bool hasCrossed = isLeft != beganLeft;  // it may also come back to the same bank
    if (hasCrossed) PaintBridge(brush, *firstOnWater, point);
    firstOnWater = nullptr;
  }
}

// Paints the bridges of all roads.
void PaintBridges(Brush& brush, const Land& land) {
  constexpr float pictureHeight = 64;  // of a road
  for (const auto& [from, to] : land.roads) {
    const Vec2 way = to - from;
    const float length = Length(way);
    // A road is painted as if it were horizontal. The page turns its picture.
    const Vec2 along = way * (1 / length), across{-along.y, along.x};
    const Curve road = RoadIn({length, pictureHeight});
    std::vector<Vec2> points;  // of the road on the map
    for (float part = 0; part < 1; part += 2 / length) {
      const Vec2 point = road.At(part) - Vec2{0, pictureHeight / 2};
      points.push_back(from + along * point.x + across * point.y);
    }
    PaintBridgeOn(brush, land, points);
  }
}

// Paints green stains on the land.
void PaintWetLand(Brush& brush, int seed) {
  brush.Fill(Everywhere(), Interpolated([seed](float x, float y) {
               const float wet = Cloud(x / 330, y / 260, seed);
               return Thin(Rgb(0xb3c3ac), std::clamp(0.45f * wet, 0.0f, 0.5f));
             }));
}

}  // namespace

// Paints a map of mountains, groves and a river, which leave room for the map's places.
void PaintRanges(Brush& brush, std::string_view words) {
  const std::string_view name = SplitAtSpace(words).first;
  if (PaintDrawing(brush, fmt::format("lands/{}", name), brush.Whole())) return;
  const Land land(brush.Size(), words);
  PaintWetLand(brush, land.seed);
  PaintRiver(brush, land);
  PaintBridges(brush, land);
  std::vector<Spot> spots = ChooseSpots(land, /*leastRoom=*/55);
  std::ranges::sort(spots, {}, [](const Spot& spot) { return spot.middle.y; });  // far ones first
  int number = land.seed;
  for (const auto& [middle, room] : spots) {
    constexpr float roomForMountains = 61;  // less is only enough for trees
    constexpr int drawings = 4;             // of mountains
    const Vec2 mountains = Vec2{2.7f, 1.2f} * room, trees{72, 52};
    if (room > roomForMountains)
      PaintDrawing(brush, fmt::format("lands/mountains{}", 1 + number++ % drawings),
                   RectAround(middle, mountains * 0.5f));
    else
      PaintDrawing(brush, "lands/grove", RectAround(middle, trees * 0.5f));
  }
}

void PaintLand(Brush& brush, std::string_view words) {
  const Color dryLand = Mix(Mix(paper, shade, 0.22f), Rgb(0xc3cdb8), 0.2f);
  brush.Fill(Everywhere(), dryLand);
  if (!words.empty()) PaintWetLand(brush, Land(brush.Size(), words).seed);
}

// Paints a dashed line from the left to the right, which bends like a path on a map.
void PaintRoad(Brush& brush) {
  const Vec2 size = brush.Size();
  const Curve road = RoadIn(size);
  const int dashes = std::max(1, static_cast<int>(size.x / 13));
  for (int i = 0; i < dashes; ++i) {
    const Vec2 start = road.At((i + 0.2f) / dashes), end = road.At((i + 0.8f) / dashes);
    brush.FillWithin(Around({start, end}, /*margin=*/4), Line(start, end, road.startWidth),
                     Thin(Rgb(0x4a3a30), 0.75f), /*softness=*/1);
  }
}

// Paints the edge of a map, where the land fades into paper, with two ink lines around it.
void PaintMapEdge(Brush& brush) {
  constexpr float fade = 24;  // over this width
  const auto inner = Box(brush.Whole(fade), /*radius=*/6);
  brush.Fill(Everywhere(), [=](float x, float y) {
    return Thin(paper, std::clamp(inner(x, y) / fade, 0.0f, 1.0f));  // 1 on the picture's edge
  });
  DrawFrame(brush, /*inset=*/3, /*width=*/2.4f, Thin(ink, 0.85f));
  DrawFrame(brush, /*inset=*/9, /*width=*/1, Thin(ink, 0.6f));
}
