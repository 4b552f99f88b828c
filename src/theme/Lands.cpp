#include "theme/Lands.h"

#include <span>
#include <sstream>

#include "theme/Brush.h"
#include "theme/Landscape.h"
#include "theme/Outline.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

constexpr Color stone = Rgb(0x33423f), jadeStone = Rgb(0x5d8a80), riverWater = Rgb(0x7fa5a3);

// What a map shows, as far as its words tell.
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
  }

  // Returns how far a point is from the river's middle. It is negative on the left.
  float Across(float x, float y) const {
    const float askew = std::hypot(1.0f, (RiverAt(y + 4) - RiverAt(y - 4)) / 8);
    return (x - RiverAt(y)) / askew;
  }
  // Returns half of the river's width. It is narrow far away, and broad near the lower edge.
  float RiverHalf(float y) const {
    const float near = std::max(y, 0.0f) / size.y;  // 1 at the lower edge
    const float unevenness = 3 * (0.4f + near) * Noise(y / 60, 7, seed);
    return 6 + 33 * std::pow(near, 1.5f) + unevenness;
  }

  // Returns the x position of the river's middle.
  float RiverAt(float y) const {
    const float bend = 0.28f * Noise(y / 420, 1, seed + 1);
    return size.x * (0.5f + bend) + 24 * Noise(y / 90, 2, seed + 2);
  }

  // Returns the distance from a point to the nearest place, or to the river if that is nearer.
  float RoomAt(Vec2 point) const {
    float room = std::abs(Across(point.x, point.y)) - RiverHalf(point.y);
    for (const Vec2 place : places)
      room = std::min(room, std::hypot(point.x - place.x, point.y - place.y));
    return room;
  }

  // Returns whether something at this point would be half hidden by the name of a place, which
  // stands below the place.
  bool IsBelowPlace(Vec2 point) const {
    constexpr float halfWidth = 95, height = 105;
    return std::ranges::any_of(places, [point](Vec2 place) {
      const Vec2 away = point - place;
      return std::abs(away.x) < halfWidth && away.y > 0 && away.y < height;
    });
  }

  Vec2 size;
  int seed = 5;  // becomes a hash of the name
  std::vector<Vec2> places;
};

// A mountain in the style of old maps: an ink line as its crest, and a foot in the mist.
class Mountain {
 public:
  Mountain(Vec2 foot, float half, float height, int seed)
      : foot(foot), half(half), height(height), seed(seed) {
    for (float x = -half; x <= half + 2; ++x) crests.push_back(foot.y - height * Rise(x / half));
    summit = foot.x - half + (std::ranges::min_element(crests) - crests.begin());
  }

  void Paint(Brush& brush) const {
    const Rect region{{foot.x - half, foot.y - 1.5f * height}, {2 * half, 1.5f * height}};
    const auto body = [this](float x, float y) {  // the distance from the crest
      const float above = Crest(x) - y;
      const bool isNear = std::abs(above) < 3;       // where half of the height gives a soft edge
      return isNear ? above / 2 : above / steepest;  // a steep crest is nearer sideways than below
    };
    const auto wash = [this](float x, float y) { return Wash(x, y); };
    brush.FillWithin(region, SafeDistance(body), Interpolated(wash, /*spacing=*/4, /*columns=*/2));
    DrawCrest(brush);
  }

  Vec2 foot;

 private:
  static constexpr float steepest = 4;  // how far a crest falls in one unit

  // Returns how high the crest is, as a part of the height. `out` is -1 and 1 at its ends.
  float Rise(float out) const {
    const float lean = 0.3f * Noise(0, 0, seed);  // moves the summit to one side
    const float fromSummit = out - lean * (1 - out * out);
    const float slope = 1.04f - std::hypot(fromSummit, 0.04f);  // the summit is a little round
    const float rocks = 0.22f * Noise(out * 3.2f, 1, seed) + 0.07f * Noise(out * 11, 2, seed);
    return std::max(0.0f, slope * (0.6f + 0.4f * slope + rocks));
  }

  // Returns the y position of the crest.
  float Crest(float x) const {
    const float along = std::clamp(x - foot.x + half, 0.0f, 2 * half);
    const int column = static_cast<int>(along);
    return crests[column] + (crests[column + 1] - crests[column]) * (along - column);
  }

  // Returns 1 above the mist, and 0 at the foot.
  float Seen(float y) const { return std::clamp((foot.y - y) / (0.55f * height), 0.0f, 1.0f); }

  // Returns the colour of the rock: light on the left of the summit, in the shadow on the right.
  Color Wash(float x, float y) const {
    const float down = (y - Crest(x)) / height;
    const float border = summit + 0.07f * half * std::sin(y / 9);  // winds down from the summit
    const float shadow =
        std::clamp((x - border) / (0.16f * half) + 0.3f, 0.0f, 1.0f);  // 1 right of it
    const Color lit = Mix(jadeStone, lightPaper, std::min(1.0f, 0.35f + 1.1f * down));
    const Color body = Mix(lit, stone, 0.34f * shadow * (1 - 0.6f * down));
    const float dark = std::clamp(StrokeAt(x, y) + 0.35f * shadow, 0.0f, 1.0f);
    return Thin(Mix(body, stone, dark * (0.25f + 0.4f * shadow)), 0.96f * Seen(y));
  }

  // Returns how dark the strokes of the brush are, which fan out from above the summit.
  float StrokeAt(float x, float y) const {
    const float direction = (x - summit) / (y - foot.y + 1.3f * height);
    return 1.7f * Noise(direction * 17, y / 70, seed + 1) - 0.5f;
  }

  // Draws the crest in narrow strips. In each of them it is low, so the brush has little to check.
  void DrawCrest(Brush& brush) const {
    constexpr int width = 12;  // of a strip
    constexpr float thickest = 4;
    const auto faded = [this](float, float y) { return Thin(stone, 0.9f * Seen(y)); };
    for (size_t i = 0; i + width < crests.size(); i += width) {
      const auto [top, bottom] = std::ranges::minmax(std::span(crests).subspan(i, width + 1));
      const float left = foot.x - half + i, right = left + width;
      const auto line = [=, this](float x, float y) {
        const bool isInStrip = x >= left && x < right;  // no pixel belongs to two strips
        return isInStrip ? ToLine(x, y) : thickest;
      };
      const Rect strip{{left, top - thickest}, {width, bottom - top + 2 * thickest}};
      brush.FillWithin(strip, line, faded, /*softness=*/1.2f);
    }
  }

  // Returns the distance from the crest's line, which is drawn with an uneven brush. Far from the
  // crest, it returns less, which takes less time.
  float ToLine(float x, float y) const {
    const float upright = std::abs(y - Crest(x));  // the distance along a vertical line
    constexpr float far = 10;                      // much more than the line's width
    if (upright > far) return upright / steepest;  // no crest is so steep that it is nearer
    const float slope = Crest(x + 1) - Crest(x);
    const float fromCrest = upright / std::hypot(1.0f, slope);  // a steep line is nearer sideways
    const bool isInShadow = x > summit;  // on the right, since the sun is left
    const float halfWidth = (isInShadow ? 2.1f : 1.5f) + 1.3f * Noise(x / 13, 4, seed);
    return fromCrest - halfWidth;
  }

  float half, height;  // half of its width
  int seed;
  std::vector<float> crests;  // the y position of the crest for each unit of the width
  float summit;               // its x position
};

// A group of mountains.
struct MountainRange {
  Vec2 middle;
  float room;  // to all sides
};

// Returns points all over the map where a range could stand, with the room around them. More room
// than `mostRoom` doesn't count, so that no range gets too high.
std::vector<MountainRange> PossibleRanges(const Land& land, float mostRoom) {
  constexpr float step = 34;  // from one point to the next
  std::vector<MountainRange> points;
  for (float y = step * 2; y < land.size.y; y += step)
    for (float x = 0; x <= land.size.x; x += step) {
      const Vec2 point{x + 12 * Noise(x / 9, y / 9, land.seed), y};  // not in straight columns
      points.push_back({point, std::min(land.RoomAt(point), mostRoom)});
    }
  return points;
}

// Chooses where ranges stand, beginning with the one that has the most room around it. Each takes
// room from the points near it, until no point has enough.
std::vector<MountainRange> ChooseRanges(const Land& land, float leastRoom) {
  std::vector<MountainRange> points = PossibleRanges(land, /*mostRoom=*/110), chosen;
  for (;;) {
    const MountainRange best = *std::ranges::max_element(points, {}, &MountainRange::room);
    if (best.room < leastRoom) return chosen;
    chosen.push_back(best);
    // Both ranges need room, so they stay this many times further away from each other than a range
    // from a place.
    constexpr float timesFurther = 2.2f;
    for (MountainRange& point : points)
      point.room = std::min(point.room, Length(point.middle - best.middle) / timesFurther);
  }
}

// Adds the mountains of a range: a main peak between shoulders, which get lower to both sides and
// stand a little before it. Shoulders that would cover a place or the river are left out.
void AddMountains(std::vector<Mountain>& mountains, const Land& land, const MountainRange& range) {
  struct Peak {
    float aside, height;  // as parts of the main peak's height
  };
  constexpr Peak peaks[] = {
      {0, 1}, {-0.62f, 0.62f}, {0.66f, 0.55f}, {-1.15f, 0.42f}, {1.2f, 0.36f}};
  int seed = land.seed + static_cast<int>(range.middle.x + range.middle.y);
  const float mainHeight = 22 + range.room + 12 * Noise(0, 5, seed);
  const float slant = 0.2f * Noise(0, 6, seed);  // one end of the range is lower on the map
  for (const Peak& peak : peaks) {
    const bool isMain = peak.aside == 0;
    const float aside = peak.aside * mainHeight, height = peak.height * mainHeight;
    const float before = isMain ? 0 : 9;
    const Vec2 foot = range.middle + Vec2{aside, 0.35f * mainHeight + slant * aside + before};
    const Vec2 middle = foot - Vec2{0, 0.4f * height};
    const bool hasRoom = land.RoomAt(middle) >= 45 + 0.25f * height;
    if (isMain || hasRoom) mountains.push_back({foot, /*half=*/0.72f * height + 12, height, seed});
    ++seed;
  }
}

// Paints a tree as on old maps: three round tufts of leaves with an ink edge, on a thin trunk.
void PaintMapTree(Brush& brush, Vec2 foot, float height) {
  const Rect region{foot - Vec2{0.6f, 1.25f} * height, Vec2{1.2f, 1.3f} * height};
  brush.FillWithin(region, Line(foot, foot - Vec2{0, 0.5f} * height, /*width=*/2), stone);
  for (const Vec2 tuft : {Vec2{0.03f, -0.96f}, {-0.22f, -0.66f}, {0.20f, -0.60f}}) {
    const Vec2 middle = foot + tuft * height;
    const float radius = 0.23f * height;
    const auto leaves = [=](float, float y) {  // darker below
      return Mix(Rgb(0xb9c9b4), Rgb(0x5f8578), 0.5f + 0.37f * (y - middle.y) / radius);
    };
    brush.FillWithin(region, Disc(middle, radius + 1.1f), stone);
    brush.FillWithin(region, Disc(middle, radius), leaves);
  }
}

// Paints three trees, of which the nearest is the largest.
void PaintGrove(Brush& brush, Vec2 middle, int seed) {
  const float side = Noise(middle.x, middle.y, seed) > 0 ? 1 : -1;
  PaintMapTree(brush, middle + Vec2{19 * side, 2}, 22);
  PaintMapTree(brush, middle + Vec2{-21 * side, 8}, 27);
  PaintMapTree(brush, middle + Vec2{2 * side, 15}, 35);
}

constexpr float rippleDistance = 88;  // from one ripple of a river to the next, down the map

// What a river looks like at one height of the map.
struct Reach {
  Reach(const Land& land, float y) : middle(land.RiverAt(y)), half(land.RiverHalf(y)) {
    const float slant = (land.RiverAt(y + 4) - land.RiverAt(y - 4)) / 8;
    perUnit = 1 / std::hypot(1.0f, slant);
    leftBank = BankWidth(land, y, /*seed=*/0);
    rightBank = BankWidth(land, y, /*seed=*/9);
    ripple = 0.55f * half * Noise(std::floor(y / rippleDistance) * 1.7f, 3, land.seed);
  }

  // Returns half of the width of a bank's ink line. It is negative where the brush was dry.
  static float BankWidth(const Land& land, float y, float seed) {
    const float wet = 0.35f + 1.3f * Noise(y / 38, seed, land.seed + 3);
    const float near = 0.35f + y / land.size.y;
    return wet > 0 ? 2.2f * near * std::sqrt(std::min(wet, 0.8f)) : -2;
  }

  // Returns how far x is from the river's middle. It is negative on the left.
  float Across(float x) const { return (x - middle) * perUnit; }
  // Returns how far x is from the nearest bank. It is negative in the water.
  float ToBank(float x) const { return std::abs(Across(x)) - half; }
  // Returns how far x is from the ink line of the nearest bank. It is negative on the line.
  float ToInk(float x) const {
    const bool isLeft = x < middle;
    return std::abs(ToBank(x)) - (isLeft ? leftBank : rightBank);
  }
  // Returns how far x is from a ripple, which ends in two points. It is negative on the ripple.
  // `part` is the way from the ripple's upper end to here, from 0 to 1.
  float ToRipple(float x, float part) const {
    const float along = 2.6f * (part - 0.5f);  // -1 and 1 at the points; beyond them is a gap
    const float thickness = 0.4f + half / 22;  // thicker in a wide river
    return std::abs(Across(x) - ripple) - thickness * (1 - along * along);
  }

  float middle, half;  // the x position, and half of the width
  float perUnit;       // how much nearer a slanting bank is than it seems at this height
  float leftBank, rightBank;
  float ripple;  // how far to the right of the middle
};

// Paints a river whose ink banks are broken, where the brush was dry, and some long ripples.
void PaintRiver(Brush& brush, const Land& land) {
  std::vector<Reach> reaches;  // for each unit down the map
  for (float y = 0; y < land.size.y + 2; ++y) reaches.emplace_back(land, y);
  const auto at = [&](float y) -> const Reach& { return reaches[static_cast<int>(y)]; };

  const auto water = [&](float x, float y) { return at(y).ToBank(x); };
  const auto paleInMiddle = [&](float x, float y) {
    const float depth = std::clamp(-at(y).ToBank(x) / (0.7f * at(y).half), 0.0f, 1.0f);
    return Thin(Mix(riverWater, lightPaper, 0.12f + 0.55f * depth), 0.85f);
  };
  const auto banks = [&](float x, float y) { return at(y).ToInk(x); };
  const auto ripples = [&](float x, float y) {  // one after the other, down the river
    return at(y).ToRipple(x, /*part=*/std::fmod(y, rippleDistance) / rippleDistance);
  };
  brush.Fill(SafeDistance(water), paleInMiddle, /*softness=*/2);
  brush.Fill(SafeDistance(banks), Thin(stone, 0.8f), /*softness=*/1.5f);
  brush.Fill(SafeDistance(ripples), Thin(stone, 0.42f), /*softness=*/1.5f);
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
  const Land land(brush.Size(), words);
  PaintWetLand(brush, land.seed);
  PaintRiver(brush, land);
  constexpr float roomForMountains = 62, roomForTrees = 52;
  std::vector<Mountain> mountains;
  std::vector<Vec2> groves;
  for (const MountainRange& range : ChooseRanges(land, roomForTrees))
    if (range.room > roomForMountains)
      AddMountains(mountains, land, range);
    else if (!land.IsBelowPlace(range.middle))
      groves.push_back(range.middle);
  const auto footOf = [](const Mountain& mountain) { return mountain.foot.y; };
  std::ranges::sort(mountains, {}, footOf);  // from back to front
  brush.InParallel([&](Brush& part) {
    for (const Mountain& mountain : mountains) mountain.Paint(part);
    for (const Vec2 grove : groves) PaintGrove(part, grove, land.seed);
  });
}

void PaintLand(Brush& brush, std::string_view words) {
  const Color dryLand = Mix(Mix(paper, shade, 0.22f), Rgb(0xc3cdb8), 0.2f);
  brush.Fill(Everywhere(), dryLand);
  if (!words.empty()) PaintWetLand(brush, Land(brush.Size(), words).seed);
}

// Paints a dashed line from the left to the right, which bends like a path on a map.
void PaintRoad(Brush& brush) {
  const Vec2 size = brush.Size();
  const float side = Noise(size.x / 7, 0, 3) > 0 ? 1 : -1;  // to which it bends first
  const float bend = side * std::min(size.y * 0.4f, size.x * 0.16f);
  const auto middle = [=](float x) {
    constexpr float halfTurn = 3.1416f;
    const float part = x / size.x;                // 0 at the beginning, 1 at the end
    const float bow = std::sin(halfTurn * part);  // 0 at both ends, which stay where they are
    const float dent = std::sin(1.5f * halfTurn * part);  // so that the road isn't a regular bow
    return size.y / 2 + bend * bow * (1 - 0.9f * dent);
  };
  const auto dashes = [=](float x, float y) {
    constexpr float step = 13, half = 4, halfWidth = 1.3f;  // of the dashes
    const float fromDash = std::abs(std::fmod(x, step) - step / 2) - half;
    return std::max(fromDash, std::abs(y - middle(x)) - halfWidth);
  };
  brush.Fill(Rough(dashes, 0.6f), Thin(Rgb(0x4a3a30), 0.75f), /*softness=*/1);
}

// Paints the edge of a map, where the land fades into paper, with two ink lines around it.
void PaintMapEdge(Brush& brush) {
  constexpr float fade = 24;  // over this width
  const auto inner = Box(brush.Whole(fade), /*radius=*/6);
  brush.Fill(Everywhere(), [=](float x, float y) {
    return Thin(paper, std::clamp(inner(x, y) / fade, 0.0f, 1.0f));  // 1 on the picture's edge
  });
  const auto outerLine = Rough(Box(brush.Whole(/*inset=*/3), /*radius=*/3), 0.6f);
  const auto innerLine = Rough(Box(brush.Whole(/*inset=*/9), /*radius=*/2), 0.4f, /*seed=*/5);
  brush.Fill(Outline(outerLine, /*width=*/2.4f), Thin(ink, 0.85f));
  brush.Fill(Outline(innerLine, /*width=*/1), Thin(ink, 0.6f));
}
