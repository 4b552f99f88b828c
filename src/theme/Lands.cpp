#include "theme/Lands.h"

#include <charconv>
#include <span>

#include "theme/Brush.h"
#include "theme/Landscape.h"
#include "theme/Palette.h"

using namespace Palette;

namespace {

constexpr Color stone = Rgb(0x33423f), jadeStone = Rgb(0x5d8a80), water = Rgb(0x7fa5a3);

// What a map shows, as far as its words tell.
class Land {
 public:
  Land(Vec2 size, std::string_view words) : size(size) {
    const std::string_view name = words.substr(0, words.find(' '));
    for (const char letter : name) seed = (seed * 31 + letter) % 997;
    const char* at = name.data() + name.size();
    const char* const end = words.data() + words.size();
    for (Vec2 place; end - at > 1; places.push_back(place)) {
      at = std::from_chars(at + 1, end, place.x).ptr;                 // after the space
      at = std::from_chars(std::min(at + 1, end), end, place.y).ptr;  // after the comma
    }
  }

  // Returns how far a point is from the river's middle. It is negative on the left.
  float Across(float x, float y) const {
    const float askew = std::hypot(1.0f, (RiverAt(y + 4) - RiverAt(y - 4)) / 8);
    return (x - RiverAt(y)) / askew;
  }
  // Returns half of the river's width. It is narrow far away, and broad near the lower edge.
  float RiverHalf(float y) const {
    const float near = std::max(y, 0.0f) / size.y;
    return 6 + 33 * near * std::sqrt(near) + 3 * (0.4f + near) * Noise(y / 60, 7, seed);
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
    const auto body = [this](float x, float y) {
      const float above = Crest(x) - y;
      return std::abs(above) < 3 ? above * 0.5f : above / steepest;
    };
    const auto wash = [this](float x, float y) { return Wash(x, y); };
    brush.FillWithin(region, TrueDistance(body), Interpolated(wash, /*spacing=*/4, /*columns=*/2));
    DrawCrest(brush);
  }

  Vec2 foot;

 private:
  static constexpr float steepest = 4;  // how far a crest falls in one unit

  // Returns how high the crest is, as a part of the height. `out` is -1 and 1 at its ends.
  float Rise(float out) const {
    const float lean = 0.3f * Noise(0, 0, seed);  // moves the summit to one side
    const float fromSummit = out - lean * (1 - out * out);
    const float slope = 1.04f - std::sqrt(fromSummit * fromSummit + 0.0016f);  // a round summit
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
    const float spine = summit + 0.07f * half * std::sin(y / 9);  // parts light and shadow
    const float shadow = std::clamp((x - spine) / (0.16f * half) + 0.3f, 0.0f, 1.0f);
    // The strokes of the brush fan out from the summit. They are dense in the shadow.
    const float fan = (x - summit) / (y - foot.y + 1.3f * height);
    const float strokes = 1.7f * Noise(fan * 17, y / 70, seed + 1) - 0.5f;
    const float dark = std::clamp(strokes + 0.35f * shadow, 0.0f, 1.0f);
    const Color lit = Mix(jadeStone, lightPaper, 0.35f + 1.1f * down);
    const Color body = Mix(lit, stone, 0.34f * shadow * (1 - 0.6f * down));
    return Thin(Mix(body, stone, dark * (0.25f + 0.4f * shadow)), 0.96f * Seen(y));
  }

  // Draws the crest in narrow strips. In each of them it is low, so the brush has little to check.
  void DrawCrest(Brush& brush) const {
    constexpr int strip = 12;
    constexpr float thickest = 4;
    const auto faded = [this](float, float y) { return Thin(stone, 0.9f * Seen(y)); };
    for (size_t i = 0; i + strip < crests.size(); i += strip) {
      const auto [top, bottom] = std::ranges::minmax(std::span(crests).subspan(i, strip + 1));
      const float left = foot.x - half + i, right = left + strip;
      const auto line = [=, this](float x, float y) {  // no pixel belongs to two strips
        return x < left || x >= right ? thickest : ToLine(x, y);
      };
      const Vec2 corner{left, top - thickest};
      brush.FillWithin({corner, {strip, bottom - top + 2 * thickest}}, line, faded, 1.2f);
    }
  }

  // Returns the distance from the crest's line, which is drawn with an uneven brush.
  float ToLine(float x, float y) const {
    constexpr float thickest = 10;  // measured down a steep crest
    const float below = std::abs(y - Crest(x));
    if (below > thickest) return below / steepest;
    const float steep = std::hypot(1.0f, Crest(x + 1) - Crest(x));
    const float width = 1.5f + 1.3f * Noise(x / 13, 4, seed) + (x > summit ? 0.6f : 0);
    return below / steep - width;
  }

  float half, height;  // half of its width
  int seed;
  std::vector<float> crests;  // the y position of the crest for each unit of the width
  float summit;               // its x position
};

// A group of mountains.
struct Range {
  Vec2 middle;
  float room;  // to all sides
};

// Chooses where ranges stand, beginning with the one that has the most room around it.
std::vector<Range> ChooseRanges(const Land& land, float leastRoom) {
  constexpr float step = 34, most = 110;
  std::vector<Range> points;  // with the room that is left there
  for (float y = step * 2; y < land.size.y; y += step)
    for (float x = 0; x <= land.size.x; x += step) {
      const Vec2 point{x + 12 * Noise(x / 9, y / 9, land.seed), y};
      points.push_back({point, std::min(land.RoomAt(point), most)});
    }
  std::vector<Range> chosen;
  for (;;) {
    const Range best = *std::ranges::max_element(points, {}, &Range::room);
    if (best.room < leastRoom) return chosen;
    chosen.push_back(best);
    constexpr float distance = 2.2f;  // ranges stay further away from each other than from places
    for (Range& point : points) {
      const Vec2 way = point.middle - best.middle;
      point.room = std::min(point.room, std::hypot(way.x, way.y) / distance);
    }
  }
}

// Adds the mountains of a range: a main peak between shoulders, which get lower to both sides.
void AddMountains(std::vector<Mountain>& mountains, const Land& land, const Range& range) {
  constexpr float parts[] = {1, 0.62f, 0.55f, 0.42f, 0.36f};    // of the main peak's height
  constexpr float shifts[] = {0, -0.62f, 0.66f, -1.15f, 1.2f};  // to the side
  const int seed = land.seed + static_cast<int>(range.middle.x + range.middle.y);
  const float height = 22 + range.room + 12 * Noise(0, 5, seed);
  const float fall = 0.2f * Noise(0, 6, seed);  // one end of the range is lower on the map
  for (int i = 0; i < 5; ++i) {
    const float side = shifts[i] * height, high = height * parts[i];
    const Vec2 foot = range.middle + Vec2{side, 0.35f * height + side * fall + (i ? 9.0f : 0.0f)};
    constexpr float free = 45;  // around each place
    if (i > 0 && land.RoomAt(foot - Vec2{0, high * 0.4f}) < free + high * 0.25f) continue;
    mountains.push_back({foot, high * 0.72f + 12, high, seed + i});
  }
}

// Paints a tree as on old maps: three round tufts of leaves with an ink edge, on a thin trunk.
void PaintMapTree(Brush& brush, Vec2 foot, float height) {
  const Rect region{foot - Vec2{0.6f, 1.25f} * height, Vec2{1.2f, 1.3f} * height};
  constexpr Vec2 tufts[] = {{0.03f, -0.96f}, {-0.22f, -0.66f}, {0.20f, -0.60f}};
  brush.FillWithin(region, Line(foot, foot - Vec2{0, 0.5f} * height, 2), stone);
  for (const Vec2 tuft : tufts) {
    const Vec2 middle = foot + tuft * height;
    const auto leaves = [=](float, float y) {
      return Mix(Rgb(0xb9c9b4), Rgb(0x5f8578), (y - middle.y) / height * 1.6f + 0.5f);
    };
    brush.FillWithin(region, Disc(middle, 0.23f * height + 1.1f), stone);
    brush.FillWithin(region, Disc(middle, 0.23f * height), leaves);
  }
}

// Paints three trees, of which the nearest is the largest.
void PaintGrove(Brush& brush, Vec2 middle, int seed) {
  const float side = Noise(middle.x, middle.y, seed) > 0 ? 1 : -1;
  PaintMapTree(brush, middle + Vec2{19 * side, 2}, 22);
  PaintMapTree(brush, middle + Vec2{-21 * side, 8}, 27);
  PaintMapTree(brush, middle + Vec2{2 * side, 15}, 35);
}

// What a river looks like at one height of the map.
struct Reach {
  float middle, half;         // its x position, and half of its width
  float perUnit;              // how much its banks are nearer than a look to the side tells
  float bankWidths[2], lane;  // the ink on the left and right bank, and where the ripple is
};

// Paints a river whose ink banks are broken, where the brush was dry, and some long ripples.
void PaintRiver(Brush& brush, const Land& land) {
  constexpr float rippleDistance = 88;  // from one to the next, down the map
  std::vector<Reach> reaches;           // for each unit down the map
  for (float y = 0; y < land.size.y + 2; ++y) {
    const float steep = (land.RiverAt(y + 4) - land.RiverAt(y - 4)) / 8;
    Reach reach{land.RiverAt(y), land.RiverHalf(y), 1 / std::hypot(1.0f, steep)};
    for (const int side : {0, 1}) {  // the banks are broken at different places
      const float wet = 0.35f + 1.3f * Noise(y / 38, 9.0f * side, land.seed + 3);
      const float width = 2.2f * std::sqrt(std::clamp(wet, 0.0f, 0.8f));
      reach.bankWidths[side] = wet > 0 ? width * (0.35f + y / land.size.y) : -2;
    }
    const float ripple = std::floor(y / rippleDistance);
    reach.lane = 0.55f * Noise(ripple * 1.7f, 3, land.seed) * reach.half;
    reaches.push_back(reach);
  }
  const auto at = [&](float y) -> const Reach& { return reaches[static_cast<int>(y)]; };
  const auto across = [&](float x, float y) { return (x - at(y).middle) * at(y).perUnit; };
  const auto toBank = [&](float x, float y) {  // negative in the water
    return std::abs(across(x, y)) - at(y).half;
  };
  const auto stream = [&](float x, float y) {  // paler in the middle
    const float depth = std::clamp(-toBank(x, y) / (0.7f * at(y).half), 0.0f, 1.0f);
    return Thin(Mix(water, lightPaper, 0.12f + 0.55f * depth), 0.85f);
  };
  const auto bank = [&](float x, float y) {
    return std::abs(toBank(x, y)) - at(y).bankWidths[x < at(y).middle ? 0 : 1];
  };
  const auto ripple = [&](float x, float y) {  // follows the river, and ends in two points
    const float part = std::fmod(y, rippleDistance) / rippleDistance, along = 2.6f * (part - 0.5f);
    return std::abs(across(x, y) - at(y).lane) - (0.4f + at(y).half / 22) * (1 - along * along);
  };
  brush.Fill(TrueDistance(toBank), stream, /*softness=*/2);
  brush.Fill(TrueDistance(bank), Thin(stone, 0.8f), /*softness=*/1.5f);
  brush.Fill(TrueDistance(ripple), Thin(stone, 0.42f), /*softness=*/1.5f);
}

// Paints green stains on the land.
void PaintWetLand(Brush& brush, int seed) {
  brush.Fill(Everywhere(), Interpolated([seed](float x, float y) {
               const float wet = Cloud(x / 330, y / 260, seed);
               return Thin(Rgb(0xb3c3ac), std::clamp(0.45f * wet, 0.0f, 0.5f));
             }));
}

}  // namespace

void PaintRanges(Brush& brush, std::string_view words) {
  const Land land(brush.Size(), words);
  PaintWetLand(brush, land.seed);
  PaintRiver(brush, land);
  constexpr float roomForMountains = 62, roomForTrees = 52;
  std::vector<Mountain> mountains;
  std::vector<Vec2> groves;
  for (const Range& range : ChooseRanges(land, roomForTrees))
    if (range.room > roomForMountains)
      AddMountains(mountains, land, range);
    else
      groves.push_back(range.middle);
  std::ranges::sort(mountains, {}, [](const Mountain& mountain) { return mountain.foot.y; });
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

void PaintRoad(Brush& brush) {
  const Vec2 size = brush.Size();
  const float turns = Noise(size.x / 7, 0, 3) > 0 ? 1 : -1;
  const float bend = turns * std::min(size.y * 0.4f, size.x * 0.16f);
  const auto dashes = [=](float x, float y) {
    constexpr float step = 13, half = 4, halfTurn = 3.1416f;
    const float part = x / size.x;  // 0 at the beginning, 1 at the end
    const float way =
        bend * std::sin(halfTurn * part) * (1 - 0.9f * std::sin(halfTurn * 1.5f * part));
    const float along = std::abs(std::fmod(x, step) - step / 2) - half;
    return std::max(along, std::abs(y - size.y / 2 - way) - 1.3f);
  };
  brush.Fill(Rough(dashes, 0.6f), Thin(Rgb(0x4a3a30), 0.75f), /*softness=*/1);
}

void PaintMapEdge(Brush& brush) {
  constexpr float fade = 24;
  const auto toEdge = [inner = Box(brush.Whole(fade), 6)](float x, float y) {
    return std::clamp(inner(x, y) / fade, 0.0f, 1.0f);  // 1 on the picture's edge
  };
  brush.Fill(Everywhere(), [&](float x, float y) { return Thin(paper, toEdge(x, y)); });
  brush.Fill(Outline(Rough(Box(brush.Whole(3), 3), 0.6f), 2.4f), Thin(ink, 0.85f));
  brush.Fill(Outline(Rough(Box(brush.Whole(9), 2), 0.4f, 5), 1), Thin(ink, 0.6f));
}
