#include "theme/Drawing.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <optional>
#include <pugixml.hpp>

#include "engine/Assets.h"
#include "theme/Brush.h"
#include "theme/BrushStroke.h"
#include "theme/Coats.h"
#include "theme/DryStroke.h"
#include "theme/Grain.h"
#include "theme/Mask.h"
#include "theme/NameList.h"
#include "theme/Outline.h"
#include "theme/Palette.h"
#include "theme/Shading.h"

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

// Bends a figure as if it had a spine: what is above a point turns around it, the higher the more.
class Bend {
 public:
  // Reads the ink `bend`: by how many degrees the spine turns on 100 units, to the right if above
  // 0, and where it begins.
  Bend(std::string_view text, const Transform& transform) {
    std::vector<float> numbers = NumbersIn(text);
    numbers.resize(3);
    root = transform({numbers[1], numbers[2]});
    degreesPerPixel = numbers[0] / (100 * transform.Scale());
  }

  // Returns to where a point of the figure moves. The spine becomes part of a circle, whose middle
  // is beside its root. So each point turns around this middle, beginning beside the root.
  Vec2 operator()(Vec2 point) const {
    const float up = root.y - point.y;
    if (up <= 0 || degreesPerPixel == 0) return point;
    constexpr float degreesPerRadian = 57.3f;
    const float radius = degreesPerRadian / degreesPerPixel;
    const Vec2 middle = root + Vec2{radius, 0}, besideRoot{point.x, root.y};
    return Turned(besideRoot, /*around=*/middle, /*degrees=*/up * degreesPerPixel);
  }

 private:
  Vec2 root;
  float degreesPerPixel;
};

// Returns the lines of a shape, or nothing if the element isn't a shape.
std::vector<Polyline> LinesOf(const pugi::xml_node& element) {
  const std::string_view kind = element.name();
  const auto number = [&](const char* name) { return element.attribute(name).as_float(); };
  if (kind == "path") return ReadPath(element.attribute("d").value());
  if (kind == "circle")
    return {OvalAround({number("cx"), number("cy")}, {number("r"), number("r")})};
  if (kind == "ellipse")
    return {OvalAround({number("cx"), number("cy")}, {number("rx"), number("ry")})};
  if (kind == "rect") {
    const Vec2 corner{number("x"), number("y")}, size{number("width"), number("height")};
    return {{{corner, corner + Vec2{size.x, 0}, corner + size, corner + Vec2{0, size.y}}, true}};
  }
  return {};
}

constexpr Color inkColor = Rgb(0x241c1a);

// The colours that all drawings can name. Each also exists with -dark and -light at its end.
constexpr std::pair<std::string_view, Color> pigments[] = {
    {"ink", inkColor},         {"night", Rgb(0x3a322e)},   {"paper", Rgb(0xf3e8d0)},
    {"cream", Rgb(0xfbf4e3)},  {"red", Rgb(0xb3302a)},     {"wine", Rgb(0x74211f)},
    {"rose", Rgb(0xc47c78)},   {"orange", Rgb(0xc0691d)},  {"ochre", Rgb(0xb5833a)},
    {"gold", Rgb(0xd2a24a)},   {"moss", Rgb(0x6f8048)},    {"jade", Rgb(0x4a8a6b)},
    {"teal", Rgb(0x2f5f60)},   {"sky", Rgb(0x8fb3bd)},     {"blue", Rgb(0x3a668c)},
    {"indigo", Rgb(0x34405f)}, {"purple", Rgb(0x6a4a80)},  {"bronze", Rgb(0x8a7a48)},
    {"wood", Rgb(0x80553a)},   {"leather", Rgb(0x9a6a3e)}, {"stone", Rgb(0x8f877a)},
    {"steel", Rgb(0x8fa0a8)},  {"bone", Rgb(0xd8c8aa)},    {"skin", Rgb(0xf0cfae)}};

// What makes a colour darker or lighter, and how much of it.
constexpr Color shadow = Rgb(0x1c1420), sunlight = Rgb(0xfff4dc);

// Returns the colour of a contour around this one: much darker, and more colourful than ink.
Color ContourAround(Color color) {
  const float strongest = std::max({color.r, color.g, color.b, uint8_t{1}});
  const auto part = [=](uint8_t value) {  // the weaker it is, the more of it gets lost
    return static_cast<uint8_t>(0.42f * value * (value / strongest));
  };
  return Mix({part(color.r), part(color.g), part(color.b)}, shadow, 0.25f);
}

// Returns a colour such as #7a3b38, red-dark, or one that an ink stands for.
Color ColorNamed(std::string_view name, const Inks& inks) {
  for (const std::string_view shade : {"-dark", "-light"})
    if (name.ends_with(shade)) {
      const Color color = ColorNamed(name.substr(0, name.size() - shade.size()), inks);
      return shade == "-dark" ? Mix(color, ContourAround(color), 0.55f)
                              : Mix(color, sunlight, 0.42f);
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

// Returns a colour that is lighter by this much, or darker if `change` is below 0.
Color Changed(Color color, int change) {
  const auto part = [=](uint8_t value) {
    return static_cast<uint8_t>(std::clamp(value + change, 0, 255));
  };
  return {part(color.r), part(color.g), part(color.b), color.a};
}

// A mineral colour on paper: a little lighter or darker from pixel to pixel.
class Pigment {
 public:
  // Computes all shades of the colour in advance, which saves time.
  explicit Pigment(Color color) {
    for (int change = -Grain::most; change <= Grain::most; ++change)
      shades[change + Grain::most] = Changed(color, change);
  }
  Color operator()(int x, int y) const { return shades[grain.At(x, y) + Grain::most]; }

 private:
  const Grain& grain = Grain::OfPigment();
  std::array<Color, 2 * Grain::most + 1> shades;  // from the darkest to the lightest
};

// Returns the smallest rectangle around all lines.
Rect BoundsOf(const std::vector<Polyline>& lines) {
  Vec2 least{1e6f, 1e6f}, most{-1e6f, -1e6f};
  for (const Polyline& line : lines)
    for (const Vec2 point : line.points) {
      least = {std::min(least.x, point.x), std::min(least.y, point.y)};
      most = {std::max(most.x, point.x), std::max(most.y, point.y)};
    }
  return {least, most - least};
}

// A colour that changes into another one from the top of a shape to its lower edge, as the sky
// does.
class Gradient {
 public:
  Gradient(Color upper, Color lower, Rect shape)
      : top(shape.min.y), perPixel(last / std::max(1.0f, shape.size.y)) {
    for (int i = 0; i <= last; ++i) colors[i] = MixBytes(upper, lower, i);
  }

  // Returns the colour of a pixel, which is a little lighter or darker than that of its neighbours.
  Color operator()(int x, int y) const {
    const int number = static_cast<int>((static_cast<float>(y) - top) * perPixel);
    return Changed(colors[std::clamp(number, 0, last)], grain.At(x, y) / 2);
  }

 private:
  static constexpr int last = 256;
  const Grain& grain = Grain::OfPigment();
  std::array<Color, last + 1> colors;  // from the upper one to the lower one
  float top, perPixel;  // where it begins, and how many colours each pixel is further
};

// A colour that is strongest in the middle of a shape and gets lost towards its edge, as light
// does.
class Glow {
 public:
  Glow(Color color, Rect shape) : color(color), middle(shape.Center()), half(shape.size * 0.5f) {}

  // Returns the colour of a pixel. It is transparent on the edge of the oval within the shape.
  Color operator()(int x, int y) const {
    const float right = (static_cast<float>(x) - middle.x) / half.x;  // from -1 to 1
    const float down = (static_cast<float>(y) - middle.y) / half.y;
    const float inside = std::max(0.0f, 1 - right * right - down * down);  // 1 in the middle
    return Palette::Faded(color, inside * inside);
  }

 private:
  Color color;
  Vec2 middle, half;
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
  Painter(Brush& brush, const Inks& inks, float lineWidth, bool isOnEmptyGround,
          const std::optional<Bend>& bend, int depth = 0)
      : brush(brush),
        inks(inks),
        lineWidth(lineWidth),
        isOnEmptyGround(isOnEmptyGround),
        bend(bend),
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

  // Paints an element and all that is within it.
  void PaintOne(const pugi::xml_node& element, const Transform& outer, const Style& outerStyle,
                const Mask* within) {
    const std::string_view condition = element.attribute("if").value();
    if (!condition.empty() && !inks.contains(condition)) return;
    const std::string_view exception = element.attribute("unless").value();
    if (!exception.empty() && inks.contains(exception)) return;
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
      for (Vec2& point : line.points) point = bend ? (*bend)(transform(point)) : transform(point);
    const std::optional<Fur> fur = FurOf(element, transform);
    if (fur && fur->hasTufts)
      for (Polyline& line : lines) line = fur->WithTufts(line);
    const bool isFilled = style.fill != "none";
    const bool hasInside = isFilled || fur || element.attribute("scales") || element.first_child();
    if (hasInside) PaintInside(element, transform, style, lines, fur, within);
    if (style.stroke != "none" && style.strokeWidth > 0)
      PaintLines(element, transform, style, lines, within);
  }

  // How wide the shadow on a shape is if it doesn't have the attribute `shade`.
  static constexpr float usualShade = 45;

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
    const auto shade = element.attribute("shade");
    const bool hasContour = style.stroke != "none" && !within;
    const bool isRound = shade ? shade.as_float() > 0 : isFilled && hasContour;
    std::optional<Shading> shading;
    if (isRound) shading.emplace(mask, lines, shade.as_float(usualShade) * scale);
    if (shading && hasContour) shading->CastShadow(brush, style.opacity);
    if (isFilled) PaintColor(element, style, mask, BoundsOf(lines));
    PaintAll(element, transform, {.stroke = "none"}, &mask);
    if (shading) shading->PaintOn(brush, mask, style.opacity);
    if (fur) PaintHairs(*fur, mask, style.opacity);
    PaintScales(element, transform, mask, style.opacity);
  }

  // Paints the colour of a shape, which can change from one place to another.
  void PaintColor(const pugi::xml_node& element, const Style& style, const Mask& mask,
                  Rect bounds) {
    const Color color = Faded(ColorNamed(style.fill, inks), style.opacity);
    if (element.attribute("glow")) return brush.FillMask(mask, Glow(color, bounds));
    const auto below = element.attribute("below");
    if (!below) return brush.FillMask(mask, Pigment(color));
    const Color lower = Faded(ColorNamed(below.value(), inks), style.opacity);
    brush.FillMask(mask, Gradient(color, lower, bounds));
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
    if (isContour && color == inkColor) color = ContourAround(ColorNamed(style.fill, inks));
    brush.FillMask(mask, Pigment(Faded(color, style.opacity)));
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
    Painter(brush, all, lineWidth, isOnEmptyGround, bend, depth + 1)
        .PaintAll(other, transform, style, within);
  }

  // Returns an empty mask that is large enough for these lines with a margin around them, but not
  // larger than what they are painted on: another shape, or else the whole picture.
  Mask EmptyMaskFor(const std::vector<Polyline>& lines, float margin, const Mask* within) const {
    const Rect bounds = BoundsOf(lines);
    const Vec2 least = bounds.min, most = bounds.Max();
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
  bool isOnEmptyGround;             // Otherwise, no line is known to be at the edge of a figure.
  const std::optional<Bend>& bend;  // of the whole figure that this drawing belongs to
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
  AddInks(drawing.attribute("inks").value(), /*known=*/{}, all);  // its own colours
  const float lineWidth = shown == Shown::Face ? 0.8f : 1;        // a large face has finer lines
  // On empty ground, the outline of the whole figure is known, and gets a stronger line than the
  // rest.
  const bool isOnEmptyGround = !brush.IsPainted(place.Center() * pixels);
  std::optional<Bend> bend;
  if (const auto ink = inks.find("bend"); ink != inks.end()) bend.emplace(ink->second, toPixels);
  Painter(brush, all, lineWidth, isOnEmptyGround, bend)
      .PaintAll(drawing, toPixels, Style{}.For(drawing), /*within=*/nullptr);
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
      {"foes", read("foes")},     {"items", read("items")},   {"lairs", read("lairs")},
      {"places", read("places")}, {"halls", read("halls")},   {"menu", read("menu")},
      {"palace", read("palace")}, {"spells", read("spells")}, {"blades", read("blades")},
      {"sights", read("sights")}};
  const std::vector<std::string>* words = FindName(lists.at(list), thing);
  if (!words) return false;
  const std::string& drawing = words->front();  // the other words are inks
  Inks inks = known;
  for (size_t i = 1; i < words->size(); ++i) AddInks((*words)[i], known, inks);
  return PaintDrawing(brush, fmt::format("{}/{}", list, drawing), place, inks, shown);
}
