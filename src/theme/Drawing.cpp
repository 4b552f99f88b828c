#include "theme/Drawing.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <optional>
#include <pugixml.hpp>

#include "engine/Assets.h"
#include "theme/Brush.h"
#include "theme/Coats.h"
#include "theme/DryStroke.h"
#include "theme/Mask.h"
#include "theme/NameList.h"
#include "theme/Outline.h"
#include "theme/Palette.h"

namespace {

// Moves, turns and scales points: those of a shape to their places in the picture.
struct Transform {
  float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;  // a matrix, named as in SVG files

  Vec2 operator()(Vec2 point) const {
    return {a * point.x + c * point.y + x, b * point.x + d * point.y + y};
  }
  // Returns a transformation that does `first` before this one: the product of both matrices.
  Transform After(const Transform& first) const {
    const Vec2 place = (*this)({first.x, first.y});
    return {a * first.a + c * first.b,
            b * first.a + d * first.b,
            a * first.c + c * first.d,
            b * first.c + d * first.d,
            place.x,
            place.y};
  }
  float Scale() const { return std::sqrt(std::abs(a * d - b * c)); }
};

// Returns all numbers in a text, whatever is between them.
std::vector<float> NumbersIn(std::string_view text) {
  std::vector<float> numbers;
  const std::string copy(text);
  for (const char* at = copy.c_str(); *at;) {
    char* end = nullptr;
    const float number = std::strtof(at, &end);
    const bool isNumber = end != at;
    if (isNumber) numbers.push_back(number);
    at = isNumber ? end : at + 1;
  }
  return numbers;
}

Transform MovedBy(Vec2 way) {
  return {.x = way.x, .y = way.y};
}

Transform ScaledBy(Vec2 factors) {
  return {.a = factors.x, .d = factors.y};
}

Transform TurnedBy(float degrees) {
  const Vec2 right = Turned({1, 0}, {}, degrees);
  return {.a = right.x, .b = right.y, .c = -right.y, .d = right.x};
}

// Returns one of the steps in the attribute `transform`, such as rotate(30 50 50).
Transform StepNamed(std::string_view name, std::vector<float> numbers) {
  const bool hasOneNumber = numbers.size() == 1;
  numbers.resize(6);  // missing ones are 0
  const Vec2 first{numbers[0], numbers[1]};
  if (name == "translate") return MovedBy(first);
  if (name == "scale") return ScaledBy(hasOneNumber ? Vec2{first.x, first.x} : first);
  if (name == "matrix")
    return {numbers[0], numbers[1], numbers[2], numbers[3], numbers[4], numbers[5]};
  if (name != "rotate") return {};
  const Vec2 center{numbers[1], numbers[2]};  // is moved to 0, 0 before the turn, and back after it
  return MovedBy(center).After(TurnedBy(numbers[0])).After(MovedBy(center * -1));
}

// Reads the attribute `transform`. Its last step is done first.
Transform ReadTransform(std::string_view text) {
  Transform whole;
  for (size_t open = text.find('('); open != text.npos; open = text.find('(')) {
    const size_t close = std::min(text.find(')', open), text.size());
    const size_t start = std::min(text.find_first_not_of(" ,"), open);
    const std::string_view name = text.substr(start, open - start);
    const std::string_view numbers = text.substr(open + 1, close - open - 1);
    whole = whole.After(StepNamed(name, NumbersIn(numbers)));
    text.remove_prefix(std::min(close + 1, text.size()));
  }
  return whole;
}

// Returns an oval as a closed line with many short sides.
std::vector<Polyline> OvalAround(Vec2 middle, Vec2 radius) {
  constexpr int sides = 48;
  constexpr float fullTurn = 6.2831853f;
  Polyline line{{}, /*isClosed=*/true};
  for (int i = 0; i < sides; ++i) {
    const float angle = fullTurn * i / sides;
    line.points.push_back(middle + Vec2{radius.x * std::cos(angle), radius.y * std::sin(angle)});
  }
  return {line};
}

// Returns the lines of a shape, or nothing if the element isn't a shape.
std::vector<Polyline> LinesOf(const pugi::xml_node& element) {
  const std::string_view kind = element.name();
  const auto number = [&](const char* name) { return element.attribute(name).as_float(); };
  if (kind == "path") return ReadPath(element.attribute("d").value());
  if (kind == "circle") return OvalAround({number("cx"), number("cy")}, {number("r"), number("r")});
  if (kind == "ellipse")
    return OvalAround({number("cx"), number("cy")}, {number("rx"), number("ry")});
  if (kind == "rect") {
    const Vec2 corner{number("x"), number("y")}, size{number("width"), number("height")};
    return {{{corner, corner + Vec2{size.x, 0}, corner + size, corner + Vec2{0, size.y}}, true}};
  }
  return {};
}

// The colours that all drawings can name. Each also exists with -dark and -light at its end.
constexpr std::pair<std::string_view, Color> pigments[] = {
    {"ink", Rgb(0x241c1a)},    {"night", Rgb(0x3a322e)},   {"paper", Rgb(0xf3e8d0)},
    {"cream", Rgb(0xfbf4e3)},  {"red", Rgb(0xb3302a)},     {"wine", Rgb(0x74211f)},
    {"rose", Rgb(0xc47c78)},   {"orange", Rgb(0xc0691d)},  {"ochre", Rgb(0xb5833a)},
    {"gold", Rgb(0xd2a24a)},   {"moss", Rgb(0x6f8048)},    {"jade", Rgb(0x4a8a6b)},
    {"teal", Rgb(0x2f5f60)},   {"sky", Rgb(0x8fb3bd)},     {"blue", Rgb(0x3a668c)},
    {"indigo", Rgb(0x34405f)}, {"purple", Rgb(0x6a4a80)},  {"bronze", Rgb(0x8a7a48)},
    {"wood", Rgb(0x80553a)},   {"leather", Rgb(0x9a6a3e)}, {"stone", Rgb(0x8f877a)},
    {"steel", Rgb(0x8fa0a8)},  {"bone", Rgb(0xd8c8aa)},    {"skin", Rgb(0xf0cfae)}};

// What makes a colour darker or lighter, and how much of it.
constexpr Color shadow = Rgb(0x1c1420), sunlight = Rgb(0xfff4dc);
constexpr float shadeStrength = 0.42f;

// Returns a colour such as #7a3b38, red-dark, or one that an ink stands for.
Color ColorNamed(std::string_view name, const Inks& inks) {
  for (const std::string_view shade : {"-dark", "-light"})
    if (name.ends_with(shade)) {
      const Color color = ColorNamed(name.substr(0, name.size() - shade.size()), inks);
      return Mix(color, shade == "-dark" ? shadow : sunlight, shadeStrength);
    }
  if (name.starts_with('#')) return ParseColor(name).value_or(Palette::ink);
  if (const auto ink = inks.find(name); ink != inks.end()) return ColorNamed(ink->second, {});
  for (const auto& [known, color] : pigments)
    if (known == name) return color;
  return Palette::ink;
}

// What the elements within a group take over from it.
struct Style {
  std::string_view fill = "ink", stroke = "none";
  float strokeWidth = 1, opacity = 1;

  // Returns the style of an element within this group, from which it takes what it doesn't set.
  Style For(const pugi::xml_node& element) const {
    Style own = *this;
    if (const auto value = element.attribute("fill")) own.fill = value.value();
    if (const auto value = element.attribute("stroke")) own.stroke = value.value();
    own.strokeWidth = element.attribute("stroke-width").as_float(strokeWidth);
    own.opacity = opacity * element.attribute("opacity").as_float(1);
    return own;
  }
};

// The stroke of a brush along a line. It is thinner towards the ends of an open line, and thicker
// below and on the right of a closed one, where its shape is in the shadow.
class BrushStroke {
 public:
  // Finds out how wide the stroke is at each point: the harder the brush is pressed, the wider. An
  // even stroke has the same width everywhere but at corners.
  BrushStroke(const Polyline& line, float width, bool isEven) : isClosed(line.isClosed) {
    TakePoints(line.points);
    if (points.size() < 2) return;
    FindSides();
    for (size_t i = 0; i < points.size(); ++i) {
      float pressure = PressureAtCorner(i);
      if (!isEven) pressure *= isClosed ? PressureOnContour(i) : PressureBetweenEnds(i);
      halves.push_back(width / 2 * pressure);
    }
  }
  // Makes the contour of a shape thinner where it lies on something else, and not on an empty
  // ground. So the outline of a whole figure is stronger than the lines within it.
  void ThinInside(const Brush& brush) {
    constexpr float thin = 0.66f;
    std::vector<float> parts;  // of the width at each point
    for (size_t i = 0; i < halves.size(); ++i) {
      constexpr float gap = 1.5f;  // from the stroke's edge, in pixels
      const Vec2 beside = points[i] + Outward(i) * (halves[i] + gap);
      parts.push_back(brush.IsPainted(beside) ? thin : 1);
    }
    // The average of some neighbours changes slowly along the line.
    constexpr int reach = 2;
    const int last = static_cast<int>(parts.size()) - 1;
    for (int i = 0; i <= last; ++i) {
      float sum = 0;
      for (int near = i - reach; near <= i + reach; ++near) sum += parts[std::clamp(near, 0, last)];
      halves[i] *= sum / (2 * reach + 1);
    }
  }
  // Adds what the stroke covers to a mask. It is a ribbon of four-sided pieces, one between each
  // point and the next. All neighbours are added as one loop, along the left edge and back along
  // the right one. In a sharp bend, the ribbon turns over, so that left and right are exchanged.
  // There a new loop begins, which is reversed: loops in different directions would cancel each
  // other.
  void AddTo(Mask& mask) const {
    if (points.size() < 2) return;
    std::vector<Vec2> left, right;  // the edges of the pieces that belong together
    bool isTurned = false;
    const auto addLoop = [&] {
      left.insert(left.end(), right.rbegin(), right.rend());
      if (isTurned) std::ranges::reverse(left);
      mask.AddLoop(left);
    };
    const size_t pieces = isClosed ? points.size() : points.size() - 1;
    for (size_t i = 0; i < pieces; ++i) {
      const size_t next = (i + 1) % points.size();
      const std::array corners{Edge(i, 1), Edge(next, 1), Edge(next, -1), Edge(i, -1)};
      const bool isPieceTurned = SignedArea(corners) < 0;
      const bool isFirst = i == 0;
      if (isFirst || isPieceTurned != isTurned) {
        if (!isFirst) addLoop();
        left = {Edge(i, 1)};
        right = {Edge(i, -1)};
        isTurned = isPieceTurned;
      }
      left.push_back(Edge(next, 1));
      right.push_back(Edge(next, -1));
    }
    addLoop();
  }

 private:
  // Leaves out points that are so close to the one before that they have no clear direction.
  void TakePoints(const std::vector<Vec2>& all) {
    constexpr float leastDistance = 0.3f;  // pixels
    const auto areApart = [](Vec2 a, Vec2 b) { return Length(a - b) > leastDistance; };
    for (const Vec2 point : all)
      if (points.empty() || areApart(point, points.back())) points.push_back(point);
    const bool endsAtStart =
        isClosed && points.size() > 2 && !areApart(points.front(), points.back());
    if (endsAtStart) points.pop_back();
  }
  // Finds the direction across the line at each point, with the length 1. It is at a right angle to
  // the way from the point before to the next one.
  void FindSides() {
    const size_t first = 0, last = points.size() - 1;
    const size_t beforeFirst = isClosed ? last : first, afterLast = isClosed ? first : last;
    for (size_t i = first; i <= last; ++i) {
      const Vec2 before = points[i == first ? beforeFirst : i - 1];
      const Vec2 after = points[i == last ? afterLast : i + 1];
      const Vec2 way = after - before;
      const float length = std::max(Length(way), 1e-4f);  // never 0
      sides.push_back({-way.y / length, way.x / length});
    }
    isReversed = SignedArea(points) > 0;  // then the sides point into the shape
  }
  // Returns where the stroke's edge is at a point. The side is 1 or -1.
  Vec2 Edge(size_t i, float side) const { return points[i] + sides[i] * (halves[i] * side); }
  Vec2 Outward(size_t i) const { return isReversed ? sides[i] * -1 : sides[i]; }
  // The contour of a shape is thicker below and on the right, where the shape is in the shadow.
  float PressureOnContour(size_t i) const {
    const Vec2 outward = Outward(i);
    const float inShadow =
        0.5f * outward.x + 0.85f * outward.y;  // -1 towards the light, or up to 1
    return 0.95f + 0.4f * inShadow;
  }
  // The brush is lifted where the line turns back, so that the tips of hair and leaves are sharp.
  float PressureAtCorner(size_t i) const {
    const size_t count = points.size();
    const bool isEnd = !isClosed && (i == 0 || i + 1 == count);
    if (isEnd) return 1;
    const Vec2 before = points[i] - points[(i + count - 1) % count];
    const Vec2 after = points[(i + 1) % count] - points[i];
    const float lengths = std::max(Length(before) * Length(after), 1e-4f);
    // 1 if the line goes straight on, and -1 if it turns back.
    const float straightness = (before.x * after.x + before.y * after.y) / lengths;
    return std::clamp(0.7f + 0.6f * straightness, 0.25f, 1.0f);
  }
  // An open line is thin at both ends.
  float PressureBetweenEnds(size_t i) const {
    const float part = static_cast<float>(i) / static_cast<float>(points.size() - 1);
    const float fromEnds = 4 * part * (1 - part);  // 0 at both ends, and 1 in the middle
    return 0.12f + std::pow(fromEnds, 0.4f);
  }

  std::vector<Vec2> points, sides;
  std::vector<float> halves;  // half of the width at each point
  bool isClosed, isReversed = false;
};

// How unevenly pigments lie on paper: parts of the colour's strength for a square of pixels.
class Grain {
 public:
  static const Grain& Get() {
    static const Grain grain;
    return grain;
  }
  int At(int x, int y) const { return values[Mirrored(y) * side + Mirrored(x)]; }

 private:
  Grain() {
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x)
        values[y * side + x] = static_cast<int8_t>(7 * Cloud(x / 17.0f, y / 17.0f, 3) +
                                                   3 * Noise(x / 2.3f, y / 2.3f, 4));
  }

  static constexpr int side = 128;
  // Every second repetition is mirrored, so that no edge is seen between them.
  static int Mirrored(int place) {
    const int within = place & (2 * side - 1);  // the remainder, since the side is a power of 2
    return within < side ? within : 2 * side - 1 - within;
  }
  std::array<int8_t, side * side> values;
};

// A colour as it lies on a shape: uneven, and a little lighter above and on the left, where the
// light comes from.
class Pigment {
 public:
  // Finds out how much the colour changes from pixel to pixel of this shape.
  Pigment(Color color, const Mask& shape)
      : grain(Grain::Get()), color(color), left(shape.Left()), top(shape.Top()) {
    constexpr int darkerAtRight = 12, darkerBelow = 22;  // of 255
    across = darkerAtRight * 256 / std::max(1, shape.Right() - left);
    down = darkerBelow * 256 / std::max(1, shape.Bottom() - top);
    const auto [least, most] = std::minmax({color.r, color.g, color.b});
    constexpr int mostChange = 26;  // with the grain of the paper
    fitsInBytes = least >= mostChange && most <= 255 - mostChange;
  }
  // Returns the colour of a pixel: lighter at the upper left of the shape, and a little uneven.
  Color operator()(int x, int y) const {
    constexpr int atUpperLeft = 17;  // how much lighter it is there
    const int shade = ((x - left) * across + (y - top) * down) / 256;
    const int change = grain.At(x, y) + atUpperLeft - shade;
    // To save time, one addition changes red, green and blue at once, unless one of them is so dark
    // or bright that it would leave its byte.
    if (fitsInBytes)
      return std::bit_cast<Color>(std::bit_cast<uint32_t>(color) + change * 0x010101u);
    const auto changed = [change](uint8_t part) {
      return static_cast<uint8_t>(std::clamp(part + change, 0, 255));
    };
    return {changed(color.r), changed(color.g), changed(color.b), color.a};
  }

 private:
  const Grain& grain;
  Color color;
  int left, top;
  int across, down;  // how much darker it gets with each pixel, in 256ths
  bool fitsInBytes;  // neither red, green nor blue can leave its byte
};

void AddInks(std::string_view text, const Inks& known, Inks& inks);
std::string Filled(std::string name, const Inks& inks);

// Reads the drawing with this name. Returns an empty element if there is none.
pugi::xml_node Load(std::string_view name, pugi::xml_document& document) {
  const auto file = Assets::Read(fmt::format("drawings/{}.svg", name));
  if (file) document.load_buffer(file->data(), file->size());
  return document.child("svg");
}

class Painter {
 public:
  // `lineWidth` is how many times as wide as in the file all lines are, and `depth` how many
  // drawings this one is within.
  Painter(Brush& brush, const Inks& inks, float lineWidth, bool isOnEmptyGround, int depth = 0)
      : brush(brush),
        inks(inks),
        lineWidth(lineWidth),
        isOnEmptyGround(isOnEmptyGround),
        depth(depth) {}

  void PaintAll(const pugi::xml_node& parent, const Transform& transform, const Style& style,
                const Mask* within) {
    for (const pugi::xml_node& element : parent.children())
      PaintOne(element, transform, style, within);
  }

 private:
  static Color Faded(Color color, float opacity) {
    color.a = static_cast<uint8_t>(color.a * std::clamp(opacity, 0.0f, 1.0f));
    return color;
  }
  Pigment PigmentFor(std::string_view name, float opacity, const Mask& shape) const {
    return {Faded(ColorNamed(name, inks), opacity), shape};
  }

  // Paints an element and all that is within it.
  void PaintOne(const pugi::xml_node& element, const Transform& outer, const Style& outerStyle,
                const Mask* within) {
    const std::string_view condition = element.attribute("if").value();
    if (!condition.empty() && !inks.contains(condition)) return;
    const Transform transform = outer.After(ReadTransform(element.attribute("transform").value()));
    const Style style = outerStyle.For(element);
    const std::string_view kind = element.name();
    if (kind == "g") return PaintAll(element, transform, style, within);
    if (kind == "use") return PaintOther(element, transform, style.opacity, within);
    PaintShape(element, transform, style, within);
  }

  // Paints a shape: first what is inside its lines, then the lines themselves.
  void PaintShape(const pugi::xml_node& element, const Transform& transform, const Style& style,
                  const Mask* within) {
    std::vector<Polyline> lines = LinesOf(element);
    if (lines.empty()) return;
    for (Polyline& line : lines)
      for (Vec2& point : line.points) point = transform(point);
    const std::optional<Fur> fur = FurOf(element, transform);
    if (fur && fur->hasTufts)
      for (Polyline& line : lines) line = fur->WithTufts(line);
    const bool isFilled = style.fill != "none";
    const bool hasInside = isFilled || fur || element.attribute("scales") || element.first_child();
    if (hasInside) PaintInside(element, transform, style, lines, fur, within);
    if (style.stroke != "none" && style.strokeWidth > 0)
      PaintLines(element, transform, style, lines, within);
  }

  // Paints what is inside a shape: its colour, the elements within it, and then shadow, fur or
  // scales.
  void PaintInside(const pugi::xml_node& element, const Transform& transform, const Style& style,
                   const std::vector<Polyline>& lines, const std::optional<Fur>& fur,
                   const Mask* within) {
    const float scale = transform.Scale();
    const float blur = element.attribute("soft").as_float() * scale;
    const bool isEvenOdd = std::string_view(element.attribute("fill-rule").value()) == "evenodd";
    const Mask mask = Inside(lines, blur, isEvenOdd, within);
    const bool isFilled = style.fill != "none";
    if (isFilled) brush.FillMask(mask, PigmentFor(style.fill, style.opacity, mask));
    PaintAll(element, transform, {.stroke = "none"}, &mask);

    const auto shade = element.attribute("shade");
    const bool hasContour = style.stroke != "none" && !within;
    if (shade.as_float() > 0)
      ShadeEdges(mask, shade.as_float() * scale, style.opacity);
    else if (!shade && isFilled && hasContour)
      ShadeSoftly(mask, lines, scale, ColorNamed(style.fill, inks), style.opacity);
    if (fur) PaintHairs(*fur, mask, style.opacity);
    PaintScales(element, transform, mask, style.opacity);
  }

  // Paints the lines of a shape as strokes of a brush.
  void PaintLines(const pugi::xml_node& element, const Transform& transform, const Style& style,
                  const std::vector<Polyline>& lines, const Mask* within) {
    const float scale = transform.Scale(), width = style.strokeWidth * scale;
    const float blur = element.attribute("soft").as_float() * scale;
    const bool isEven = element.attribute("stroke-linecap");
    const bool isContour = style.fill != "none" && !within;
    const auto dryness = element.attribute("dry");
    const Mask mask = dryness ? Dry(lines, width, scale, dryness.as_float(), within)
                              : Along(lines, width * lineWidth, isEven, blur, within, isContour);
    Color color = ColorNamed(style.stroke, inks);
    // A contour takes on some of the colour that it encloses, as ink does on wet paint.
    if (isContour) color = Mix(color, Mix(ColorNamed(style.fill, inks), shadow, 0.5f), 0.5f);
    brush.FillMask(mask, Pigment(Faded(color, style.opacity), mask));
  }

  static constexpr float leastCoat = 1.5f;  // pixels; shorter hairs and scales can't be seen
  // Reads the attribute `hair`: how long hairs are, and from where they grow away.
  static std::optional<Fur> FurOf(const pugi::xml_node& element, const Transform& transform) {
    const std::vector<float> hair = NumbersIn(element.attribute("hair").value());
    const float length = hair.empty() ? 0 : hair[0] * transform.Scale();
    if (hair.size() < 3 || length < leastCoat) return {};
    const bool hasTufts = hair.size() == 3;  // a fourth number, 0, keeps the edge smooth
    return Fur{length, transform({hair[1], hair[2]}), hasTufts};
  }

  // Paints dark and light hairs on a shape.
  void PaintHairs(const Fur& fur, const Mask& shape, float opacity) {
    PaintEvenly(fur.Hairs(RegionOf(shape), /*seed=*/1), shape, shadow, 0.45f * opacity);
    PaintEvenly(fur.Hairs(RegionOf(shape), /*seed=*/2), shape, sunlight, 0.3f * opacity);
  }

  // Covers a shape with scales, if it has the attribute: their size, and from where they grow away.
  void PaintScales(const pugi::xml_node& element, const Transform& transform, const Mask& shape,
                   float opacity) {
    const std::vector<float> numbers = NumbersIn(element.attribute("scales").value());
    if (numbers.size() != 3) return;
    const float size = numbers[0] * transform.Scale();
    if (size < leastCoat) return;
    const Vec2 root = transform({numbers[1], numbers[2]});
    constexpr Vec2 above{-0.9f, -0.9f};  // where the light falls on the edge of a scale
    PaintEvenly(Scales{size, root + above}.Edges(RegionOf(shape)), shape, sunlight,
                0.35f * opacity);
    PaintEvenly(Scales{size, root}.Edges(RegionOf(shape)), shape, shadow, 0.5f * opacity);
  }

  static Rect RegionOf(const Mask& shape) {
    const Vec2 corner{static_cast<float>(shape.Left()), static_cast<float>(shape.Top())};
    const Vec2 end{static_cast<float>(shape.Right()), static_cast<float>(shape.Bottom())};
    return {corner, end - corner};
  }
  void PaintEvenly(const std::vector<Polyline>& shapes, const Mask& within, Color color,
                   float opacity) {
    const Mask mask = Inside(shapes, /*blur=*/0, /*isEvenOdd=*/false, &within);
    brush.FillMask(mask, [=](int, int) { return Palette::Thin(color, opacity); });
  }

  // Makes a flat shape look round: its lower right edge gets dark, its upper left edge light. Each
  // edge is what the shape no longer covers after it has moved away from there. The light one is
  // half as wide.
  void ShadeEdges(const Mask& mask, float width, float opacity) {
    const int right = static_cast<int>(std::lround(0.7f * width));
    const int down = static_cast<int>(std::lround(0.8f * width));
    const int halfRight = (right + 1) / 2, halfDown = (down + 1) / 2;  // rounded up
    const Color dark = Palette::Thin(shadow, shadeStrength * opacity);
    const Color light = Palette::Thin(sunlight, 0.5f * shadeStrength * opacity);
    brush.FillMask(mask.Uncovered(-right, -down), [=](int, int) { return dark; });
    brush.FillMask(mask.Uncovered(halfRight, halfDown), [=](int, int) { return light; });
  }

  // Returns a disc that covers the gap between both ends of an open line.
  static std::vector<Vec2> JointOf(const std::vector<Vec2>& line) {
    const Vec2 from = line.front(), to = line.back();
    const float radius = 0.55f * Length(to - from);  // a little more than half of the gap
    std::vector<Vec2> joint = OvalAround((from + to) * 0.5f, {radius, radius})[0].points;
    // Loops that run in different directions would cancel each other.
    if (SignedArea(line) * SignedArea(joint) < 0) std::ranges::reverse(joint);
    return joint;
  }

  // Returns a shape as it would be if it went on where its contour is open. An arm, for example, is
  // open at the shoulder, where it must not get a shaded edge. The mask has a margin around it, and
  // will be blurred.
  static Mask Continued(const Mask& shape, const std::vector<Polyline>& lines, int margin,
                        float blur) {
    if (std::ranges::all_of(lines, &Polyline::isClosed)) return shape.WithMargin(margin);
    // The round joint at an open end may reach beyond the margin. The blur also looks at pixels
    // there, so the mask has room for them, too.
    const int room = margin + static_cast<int>(std::lround(blur));
    Mask whole(shape.Left() - room, shape.Top() - room, shape.Right() + room,
               shape.Bottom() + room);
    for (const Polyline& line : lines) {
      whole.AddLoop(line.points);
      if (!line.isClosed && !line.points.empty()) whole.AddLoop(JointOf(line.points));
    }
    whole.FillInside();
    return whole;
  }

  // Makes a flat shape look round, without clear edges: there is a soft shadow at its lower right,
  // and light at its upper left. A blurred copy of the shape tells how open the surroundings of a
  // place are: near the lower right edge, they are more open further to the lower right.
  void ShadeSoftly(const Mask& shape, const std::vector<Polyline>& lines, float scale, Color color,
                   float opacity) {
    const int shorterSide = std::min(shape.Right() - shape.Left(), shape.Bottom() - shape.Top());
    // Small shapes get a narrow shadow, so that some of their own colour is left.
    const float width = std::min(16 * scale, 0.2f * static_cast<float>(shorterSide));
    const int aside = static_cast<int>(std::lround(width / 2));
    const bool isTooSmall = aside < 1;
    if (isTooSmall) return;
    Mask whole = Continued(shape, lines, /*margin=*/aside, /*blur=*/width);
    whole.Blur(width);
    // Returns how much of the surroundings of a pixel is outside the shape, from 0 to 1.
    const auto openness = [&](int x, int y) { return 1 - whole.At(x, y); };
    const Color dark = Mix(color, shadow, 0.72f);
    brush.FillMask(shape, [&](int x, int y) {
      const float shade = 0.72f * openness(x + aside, y + aside);
      const float light = 0.36f * openness(x - aside, y - aside);
      const float strength = std::min(std::abs(shade - light), 1.0f);
      return Palette::Thin(shade > light ? dark : sunlight, strength * opacity);
    });
  }

  // Paints another drawing within this one. It can get other colours.
  void PaintOther(const pugi::xml_node& element, const Transform& transform, float opacity,
                  const Mask* within) {
    constexpr int deepest = 4;  // so that a drawing that uses itself ends
    pugi::xml_document document;
    const pugi::xml_node other = Load(Filled(element.attribute("href").value(), inks), document);
    if (!other || depth == deepest) return;
    Inks all;
    AddInks(element.attribute("inks").value(), inks, all);
    all.insert(inks.begin(), inks.end());
    AddInks(other.attribute("inks").value(), {}, all);
    const Style style = Style{.opacity = opacity}.For(other);
    Painter(brush, all, lineWidth, isOnEmptyGround, depth + 1)
        .PaintAll(other, transform, style, within);
  }

  // Returns an empty mask that is large enough for these lines with a margin around them, but not
  // larger than what they are painted on: another shape, or else the whole picture.
  Mask EmptyMaskFor(const std::vector<Polyline>& lines, float margin, const Mask* within) const {
    Vec2 least{1e6f, 1e6f}, most{-1e6f, -1e6f};
    for (const Polyline& line : lines)
      for (const Vec2 point : line.points) {
        least = {std::min(least.x, point.x), std::min(least.y, point.y)};
        most = {std::max(most.x, point.x), std::max(most.y, point.y)};
      }
    const auto [width, height] = brush.Pixels();
    const int left = within ? within->Left() : 0, right = within ? within->Right() : width;
    const int top = within ? within->Top() : 0, bottom = within ? within->Bottom() : height;
    return {std::max(left, static_cast<int>(std::floor(least.x - margin))),
            std::max(top, static_cast<int>(std::floor(least.y - margin))),
            std::min(right, static_cast<int>(std::ceil(most.x + margin)) + 1),
            std::min(bottom, static_cast<int>(std::ceil(most.y + margin)) + 1)};
  }
  // Returns what is inside these lines.
  Mask Inside(const std::vector<Polyline>& lines, float blur, bool isEvenOdd,
              const Mask* within) const {
    Mask mask = EmptyMaskFor(lines, 2 * blur, within);
    for (const Polyline& line : lines) mask.AddLoop(line.points);
    if (isEvenOdd)
      mask.FillEvenOdd();
    else
      mask.FillInside();
    mask.Blur(blur);
    if (within) mask.KeepInside(*within);
    return mask;
  }
  // Returns what a brush covers that is moved along these lines.
  Mask Along(const std::vector<Polyline>& lines, float width, bool isEven, float blur,
             const Mask* within, bool isContour) const {
    Mask mask = EmptyMaskFor(lines, width + 2 * blur, within);
    for (const Polyline& line : lines) {
      BrushStroke stroke(line, width, isEven);
      if (isContour && isOnEmptyGround) stroke.ThinInside(brush);
      stroke.AddTo(mask);
    }
    mask.FillInside();
    mask.Blur(blur);
    if (within) mask.KeepInside(*within);
    return mask;
  }

  // Returns what a wide brush covers that runs dry on its way along these lines.
  Mask Dry(const std::vector<Polyline>& lines, float width, float scale, float dryness,
           const Mask* within) const {
    constexpr float gapOfHairs = 1.7f;
    Mask mask = EmptyMaskFor(lines, width / 2, within);
    for (const Polyline& line : lines)
      for (const Polyline& trace : DryStroke(line, width, gapOfHairs * scale, dryness))
        mask.AddLoop(trace.points);
    mask.FillInside();
    if (within) mask.KeepInside(*within);
    return mask;
  }

  Brush& brush;
  const Inks& inks;
  float lineWidth;
  bool isOnEmptyGround;  // Otherwise, no line is known to be at the edge of a figure.
  int depth;
};

// Returns the colour or the part that an ink stands for, such as "red-dark" for "robe-dark".
std::string Meaning(std::string_view name, const Inks& inks) {
  const size_t shade = std::min(name.find('-'), name.size());
  const auto ink = inks.find(name.substr(0, shade));
  return ink == inks.end() ? std::string(name) : ink->second + std::string(name.substr(shade));
}

// Adds inks from a text such as "robe=#7a3b38 belt=gold", unless they are there already. What they
// stand for may be other inks.
void AddInks(std::string_view text, const Inks& known, Inks& inks) {
  while (!text.empty()) {
    const std::string_view pair = text.substr(0, text.find(' '));
    text.remove_prefix(std::min(pair.size() + 1, text.size()));
    const size_t sign = pair.find('=');
    if (sign != pair.npos)
      inks.emplace(pair.substr(0, sign), Meaning(pair.substr(sign + 1), known));
  }
}

// Puts the inks into the name of a drawing: people/hair/{cut} becomes people/hair/loose.
std::string Filled(std::string name, const Inks& inks) {
  for (size_t open = name.find('{'); open != name.npos; open = name.find('{', open)) {
    const size_t close = std::min(name.find('}', open), name.size() - 1);
    name.replace(open, close + 1 - open, Meaning(name.substr(open + 1, close - open - 1), inks));
  }
  return name;
}

// Returns the part of a drawing that is shown. `face` has the corner and the side of a square.
Rect PartOf(const pugi::xml_node& drawing, Shown shown) {
  std::vector<float> box = NumbersIn(drawing.attribute("viewBox").value());
  const std::vector<float> face = NumbersIn(drawing.attribute("face").value());
  box.resize(4);
  if (shown == Shown::Face && face.size() == 3) return {{face[0], face[1]}, {face[2], face[2]}};
  return {{box[0], box[1]}, {box[2], box[3]}};
}

}  // namespace

std::string InkOf(Color color) {
  return fmt::format("#{:02x}{:02x}{:02x}{:02x}", color.r, color.g, color.b, color.a);
}

// Paints a drawing as large as fits into the middle of `place`. Returns false if there is none. The
// name can leave a part to the inks, such as people/hair/{cut}.
bool PaintDrawing(Brush& brush, std::string_view name, Rect place, const Inks& inks, Shown shown) {
  pugi::xml_document document;
  const pugi::xml_node drawing = Load(Filled(std::string(name), inks), document);
  const Rect part = PartOf(drawing, shown);
  const bool isMissing = part.size.x <= 0 || part.size.y <= 0;
  if (isMissing) return false;
  const float scale = std::min(place.size.x / part.size.x, place.size.y / part.size.y);
  const Vec2 start = place.Center() - part.Center() * scale;
  const float pixels = brush.PixelsPerUnit();
  const Transform toPixels = MovedBy(start * pixels).After(ScaledBy(Vec2{scale, scale} * pixels));
  Inks all = inks;
  AddInks(drawing.attribute("inks").value(), {}, all);
  const float lineWidth = shown == Shown::Face ? 0.8f : 1;  // a large face has finer lines
  // On empty ground, the outline of the whole figure is known, and gets a stronger line than the
  // rest.
  const bool isOnEmptyGround = !brush.IsPainted(place.Center() * pixels);
  Painter(brush, all, lineWidth, isOnEmptyGround)
      .PaintAll(drawing, toPixels, Style{}.For(drawing), nullptr);
  return true;
}

// Paints the drawing that a list, such as assets/drawings/foes.txt, has for the name of a thing. A
// line like `雪狼 wolf fur=bone` has the end of a name, the drawing and its inks, which can use the
// colours `known`. Returns false if there is no line for the name.
bool PaintListed(Brush& brush, std::string_view list, std::string_view thing, Rect place,
                 Shown shown, const Inks& known) {
  static const auto read = [](const char* name) {
    return ReadNameList(Assets::Read(fmt::format("drawings/{}.txt", name)).value_or(""));
  };
  static const std::map<std::string_view, NameList> lists{
      {"foes", read("foes")},     {"items", read("items")},  {"lairs", read("lairs")},
      {"places", read("places")}, {"halls", read("halls")},  {"menu", read("menu")},
      {"palace", read("palace")}, {"spells", read("spells")}};
  const std::vector<std::string>* words = FindName(lists.at(list), thing);
  if (!words) return false;
  const std::string& drawing = words->front();  // the other words are inks
  Inks inks = known;
  for (size_t i = 1; i < words->size(); ++i) AddInks((*words)[i], known, inks);
  return PaintDrawing(brush, fmt::format("{}/{}", list, drawing), place, inks, shown);
}
