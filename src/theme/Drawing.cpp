#include "theme/Drawing.h"

#include <fmt/format.h>

#include <array>
#include <charconv>
#include <cmath>
#include <numbers>
#include <optional>
#include <pugixml.hpp>
#include <span>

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

// Moves, turns and scales the points of a shape to their places in the picture.
struct Transform {
  Vec2 start;                    // the new place of the point 0, 0
  Vec2 right{1, 0}, down{0, 1};  // what becomes of a step to the right, and of one downwards

  Vec2 Step(Vec2 way) const { return right * way.x + down * way.y; }
  Vec2 PlaceOf(Vec2 point) const { return start + Step(point); }
  // Returns a transformation that does `first`, and then this one.
  Transform After(const Transform& first) const {
    return {PlaceOf(first.start), Step(first.right), Step(first.down)};
  }
  // Returns how many times as long lines get.
  float Scale() const { return std::sqrt(std::abs(right.x * down.y - right.y * down.x)); }
};

// Returns the numbers in a text such as "scale(2,-1.5)": 2 and -1.5.
std::vector<float> NumbersIn(std::string_view text) {
  std::vector<float> numbers;
  const char *rest = text.data(), *end = rest + text.size();
  while (rest < end) {
    float number = 0;
    const auto [next, error] = std::from_chars(rest, end, number);
    const bool isNumber = error == std::errc();
    if (isNumber) numbers.push_back(number);
    rest = isNumber ? next : rest + 1;  // skips a letter, a space or a comma
  }
  return numbers;
}

Transform MovedBy(Vec2 way) {
  return {.start = way};
}

Transform ScaledBy(Vec2 factors) {
  return {.right = {factors.x, 0}, .down = {0, factors.y}};
}

Transform TurnedBy(float degrees, Vec2 around) {
  return {.start = Turned({0, 0}, around, degrees),
          .right = Turned({1, 0}, {0, 0}, degrees),
          .down = Turned({0, 1}, {0, 0}, degrees)};
}

// Reads one step of the attribute `transform` of SVG files, without the bracket at its end. For
// example, "rotate(30 50 60" turns by 30 degrees around the point 50 60.
Transform ReadStep(std::string_view step) {
  std::vector<float> numbers = NumbersIn(step);
  const bool hasOneNumber = numbers.size() == 1;
  numbers.resize(6);  // missing ones are 0
  const Vec2 first{numbers[0], numbers[1]}, second{numbers[2], numbers[3]};
  const Vec2 third{numbers[4], numbers[5]};
  // A space may stand before the name of the step, so it is looked for everywhere.
  const auto is = [=](std::string_view name) { return step.find(name) != step.npos; };
  if (is("translate")) return MovedBy(first);
  // "scale(2" makes a shape twice as wide and twice as high.
  if (is("scale")) return ScaledBy(hasOneNumber ? Vec2{numbers[0], numbers[0]} : first);
  if (is("rotate")) return TurnedBy(numbers[0], /*around=*/{numbers[1], numbers[2]});
  // The first two numbers of a matrix are the new direction of the x axis, the next two that of the
  // y axis. The last two are where the point 0 0 goes.
  if (is("matrix")) return {.start = third, .right = first, .down = second};
  return {};  // changes nothing
}

// Reads the attribute `transform` of SVG files, such as "translate(10 20) rotate(30)". The last
// step is done first: this example turns a shape, and then moves it.
Transform ReadTransform(std::string_view text) {
  Transform all;
  for (size_t end = text.find(')'); end != text.npos; end = text.find(')')) {
    const Transform step = ReadStep(text.substr(0, end));
    all = all.After(step);  // does this step, and then those that stand before it
    text.remove_prefix(end + 1);
  }
  return all;
}

// Bends a figure as if it had a spine: what is above a point turns around it, the higher the more.
class Bend {
 public:
  // The spine turns by so many `degrees` on each 100 units: to the right, or to the left if this is
  // negative. It bends from the point `root` upwards, on this `length`. Above that, it is straight.
  Bend(float degrees, Vec2 root, float length, const Transform& toPixels)
      : root(toPixels.PlaceOf(root)),
        degreesPerPixel(degrees / (100 * toPixels.Scale())),
        bentLength(length * toPixels.Scale()) {}

  // Returns where a point of a figure is after the figure has been bent like a spine. What is below
  // the point `root` stays. The upright line above the root becomes a part of a circle.
  Vec2 PlaceOf(Vec2 point) const {
    const float height = root.y - point.y;  // above the root; y grows downwards
    const bool staysThere = height <= 0 || degreesPerPixel == 0;
    if (staysThere) return point;
    const float circumference = 360 / degreesPerPixel;
    const float radius = circumference / (2 * std::numbers::pi_v<float>);
    // The circle is on the right of the root. If the figure bends to the left, the radius is
    // negative, and so the circle is on the left.
    const Vec2 middle = root + Vec2{radius, 0};
    // The spine keeps its length: what was 50 pixels above the root is now 50 pixels along the
    // circle. So the point is first moved down to the height of the root, and then turned upwards
    // around the middle of the circle. Only the lowest part of the spine, `bentLength`, is bent.
    // All points above it are moved and turned alike, so the spine stays straight there.
    const float bentHeight = std::min(height, bentLength);
    const Vec2 movedDown{point.x, point.y + bentHeight};
    return Turned(movedDown, /*around=*/middle, /*degrees=*/bentHeight * degreesPerPixel);
  }

 private:
  Vec2 root;
  float degreesPerPixel;  // to the right, or to the left if negative
  float bentLength;       // of the spine, in pixels; what is above is straight
};

// Returns the lines of an element in an SVG file, or nothing if it isn't a shape. Our drawings only
// have these four kinds of shapes.
std::vector<Polyline> LinesOf(const pugi::xml_node& element) {
  const std::string_view kind = element.name();
  const auto number = [&](const char* name) { return element.attribute(name).as_float(); };
  const Vec2 middle{number("cx"), number("cy")};  // of a circle or an ellipse
  if (kind == "path") return ReadPath(element.attribute("d").value());
  if (kind == "circle") return {OvalAround(middle, /*radius=*/{number("r"), number("r")})};
  if (kind == "ellipse") return {OvalAround(middle, /*radius=*/{number("rx"), number("ry")})};
  if (kind != "rect") return {};  // no shape
  const float left = number("x"), right = left + number("width");
  const float top = number("y"), bottom = top + number("height");
  const std::vector<Vec2> corners{{left, top}, {right, top}, {right, bottom}, {left, bottom}};
  return {Polyline{corners, /*isClosed=*/true}};
}

constexpr Color blackInk = Rgb(0x241c1a);

// The colours that all drawings can name. Each also exists with -dark and -light at its end.
constexpr std::pair<std::string_view, Color> pigments[] = {
    {"ink", blackInk},         {"night", Rgb(0x3a322e)},   {"paper", Rgb(0xf3e8d0)},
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

Color DarkTone(Color color) {
  return Mix(color, ContourAround(color), 0.55f);
}

Color LightTone(Color color) {
  return Mix(color, sunlight, 0.42f);
}

// Returns the colour that a drawing calls `name`. There are three kinds of names:
// - "#7a3b38" is a colour itself.
// - "red" and some others are pigments, which are the same in all drawings.
// - "robe" is an option: `options` says which colour of the two other kinds it stands for.
// Each may end with -dark or -light. Unknown names are black.
Color ColorNamed(std::string_view name, const Options& options) {
  const std::string_view withoutTone = name.substr(0, name.rfind('-'));
  if (name.ends_with("-dark")) return DarkTone(ColorNamed(withoutTone, options));
  if (name.ends_with("-light")) return LightTone(ColorNamed(withoutTone, options));
  if (name.starts_with('#')) return ParseColor(name).value_or(blackInk);
  // An option never stands for another one. Otherwise, two that stand for each other would never
  // end.
  if (const auto option = options.find(name); option != options.end())
    return ColorNamed(option->second, /*options=*/{});
  for (const auto& [pigment, color] : pigments)
    if (pigment == name) return color;
  return blackInk;
}

// What the elements within a group take over from it.
struct Style {
  std::string_view fill = "ink", stroke = "none";
  float strokeWidth = 1, opacity = 1;

  // Returns the style of an element within a group that has this style. What the element doesn't
  // set is the same as in the group. Only its opacity is multiplied by the group's.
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
class GrainyColor {
 public:
  // Computes all shades of the colour in advance, which saves time.
  explicit GrainyColor(Color color) {
    for (int change = -Grain::largest; change <= Grain::largest; ++change)
      shades[change + Grain::largest] = Changed(color, change);
  }
  Color operator()(int x, int y) const { return shades[grain.At(x, y) + Grain::largest]; }

 private:
  const Grain& grain = Grain::OfPigment();
  std::array<Color, 2 * Grain::largest + 1> shades;  // from the darkest to the lightest
};

constexpr float farAway = 1e6f;  // further than any point, in pixels

// Returns whether a line has points that can't be right, because the file is damaged: they are much
// too far away, or their places aren't even numbers.
bool IsDamaged(const Polyline& line) {
  const auto canBeRight = [](Vec2 point) {
    return std::abs(point.x) < farAway && std::abs(point.y) < farAway;
  };
  return !std::ranges::all_of(line.points, canBeRight);
}

// Returns the smallest rectangle around all lines.
Rect BoundsOf(const std::vector<Polyline>& lines) {
  Vec2 topLeft{farAway, farAway}, bottomRight{-farAway, -farAway};
  for (const Polyline& line : lines)
    for (const Vec2 point : line.points) {
      topLeft = {std::min(topLeft.x, point.x), std::min(topLeft.y, point.y)};
      bottomRight = {std::max(bottomRight.x, point.x), std::max(bottomRight.y, point.y)};
    }
  return {topLeft, bottomRight - topLeft};
}

// Returns the rectangle that two others have in common.
Rect Common(Rect a, Rect b) {
  const Vec2 topLeft{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
  const Vec2 bottomRight{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
  return {topLeft, bottomRight - topLeft};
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
    return Palette::WithOpacityTimes(color, inside * inside);
  }

 private:
  Color color;
  Vec2 middle, half;
};

// Returns an empty mask for all pixels that are at least partly in a rectangle.
Mask EmptyMaskAt(Rect place) {
  const Vec2 end = place.Max();
  return {static_cast<int>(std::floor(place.min.x)), static_cast<int>(std::floor(place.min.y)),
          static_cast<int>(std::ceil(end.x)), static_cast<int>(std::ceil(end.y))};
}

std::string Filled(std::string name, const Options& options);

// The files of a drawing and of those within it. Each is read once, however often it is used: a
// forest is one tree many times.
class DrawingFiles {
 public:
  // Returns the drawing with this name, or an empty element if there is none.
  pugi::xml_node Find(const std::string& name) {
    const auto [known, isNew] = documents.try_emplace(name);
    if (isNew)
      if (const auto file = Assets::Read(fmt::format("drawings/{}.svg", name)))
        known->second.load_buffer(file->data(), file->size());
    return known->second.child("svg");
  }

 private:
  std::map<std::string, pugi::xml_document> documents;
};

// A shape that is being painted.
struct Shape {
  const pugi::xml_node& element;
  const Transform& toPixels;
  Style style;
  const Mask* within;           // the shape on which it is painted, or nullptr
  std::vector<Polyline> lines;  // in pixels
  std::optional<Fur> fur;

  bool IsFilled() const { return style.fill != "none"; }
  // A contour is a line around a colour. Shapes on other ones have none.
  bool HasContour() const { return IsFilled() && style.stroke != "none" && !within; }
  // Returns a length that an attribute says, in pixels. If there is none, it is 0.
  float Pixels(const char* attribute) const {
    return element.attribute(attribute).as_float() * toPixels.Scale();
  }
};

// How a drawing and all others within it are painted.
struct Manner {
  float widthFactor;               // how many times as wide as in the file all lines are
  bool isOnEmptyGround;            // then the edge of the whole figure gets the strongest line
  std::vector<Bend> bendsOfSpine;  // from top to bottom
};

class Painter {
 public:
  // `depth` is how many drawings this one is within.
  Painter(Brush& brush, const Options& options, const Manner& manner, DrawingFiles& files,
          int depth = 0)
      : brush(brush), options(options), manner(manner), files(files), depth(depth) {}

  // Paints all elements of a drawing or a group. `within` is the shape that holds them, or nullptr.
  void PaintAll(const pugi::xml_node& parent, const Transform& toPixels, const Style& style,
                const Mask* within) {
    for (const pugi::xml_node& element : parent.children())
      PaintOne(element, toPixels, style, within);
  }

 private:
  // Returns whether the attributes `if` and `unless` let an element appear: they name options that
  // must be there, or must be missing.
  bool Appears(const pugi::xml_node& element) const {
    const std::string_view needed = element.attribute("if").value();
    const std::string_view unwanted = element.attribute("unless").value();
    return (needed.empty() || options.contains(needed)) && !options.contains(unwanted);
  }

  // Returns how an element is turned and moved. Besides `transform`, it can have the attributes
  // `hurt` and `strikes`, which move it further while an enemy is hit or strikes. So he raises his
  // arms, or throws his head back. `flies` does the same for somebody on a flying sword.
  Transform PlacementOf(const pugi::xml_node& element) const {
    Transform placement = ReadTransform(element.attribute("transform").value());
    for (const std::string_view moment : {"hurt", "strikes", "flies"})
      if (options.contains(moment))
        placement = placement.After(ReadTransform(element.attribute(moment.data()).value()));
    return placement;
  }

  // Paints an element and all that is within it.
  void PaintOne(const pugi::xml_node& element, const Transform& outer, const Style& outerStyle,
                const Mask* within) {
    if (!Appears(element)) return;
    const Transform toPixels = outer.After(PlacementOf(element));
    const Style style = outerStyle.For(element);
    const std::string_view kind = element.name();
    if (kind == "g") return PaintAll(element, toPixels, style, within);
    if (kind == "use") return PaintOther(element, toPixels, style.opacity, within);
    const std::optional<Fur> fur = FurOf(element, toPixels);
    PaintShape({element, toPixels, style, within, LinesInPixels(element, toPixels, fur), fur});
  }

  // Returns the lines of a shape at their places in the picture. Fur may grow over them.
  std::vector<Polyline> LinesInPixels(const pugi::xml_node& element, const Transform& toPixels,
                                      const std::optional<Fur>& fur) const {
    std::vector<Polyline> lines = LinesOf(element);
    for (Polyline& line : lines)
      for (Vec2& point : line.points) point = toPixels.PlaceOf(point);
    if (!manner.bendsOfSpine.empty()) BendLines(lines, /*staysRound=*/element.attribute("glow"));
    std::erase_if(lines, IsDamaged);  // There would be no room for them in a mask.
    if (fur && fur->growsOverEdge)
      for (Polyline& line : lines) line = fur->WithTufts(line);
    return lines;
  }

  // Bends a shape with the whole figure. A glow stays round, and only moves to its new place.
  void BendLines(std::vector<Polyline>& lines, bool staysRound) const {
    const Vec2 middle = BoundsOf(lines).Center();
    const Vec2 way = Bent(middle) - middle;
    for (Polyline& line : lines)
      for (Vec2& point : line.points) point = staysRound ? point + way : Bent(point);
  }

  // Returns where a point is after all bends of the spine. Each also moves what is above it, so the
  // upper ones come first, while their places are still those in the drawing.
  Vec2 Bent(Vec2 point) const {
    for (const Bend& bend : manner.bendsOfSpine) point = bend.PlaceOf(point);
    return point;
  }

  // Paints a shape: first what is inside its lines, if there is anything, then the lines
  // themselves.
  void PaintShape(const Shape& shape) {
    if (shape.lines.empty()) return;
    const bool hasScales = shape.element.attribute("scales");
    const bool holdsOthers = !shape.element.first_child().empty();
    if (shape.IsFilled() || shape.fur || hasScales || holdsOthers) PaintInside(shape);
    if (shape.style.stroke != "none" && shape.style.strokeWidth > 0) PaintLines(shape);
  }

  // Paints all of a shape but its contour, from back to front: the shadow that it throws, its
  // colour, the elements within it, light and shadow on it, and at last its fur or its scales.
  void PaintInside(const Shape& shape) {
    const float blur = shape.Pixels("soft");  // of its edge
    const std::string_view fillRule = shape.element.attribute("fill-rule").value();
    // The mask says how much of each pixel the shape covers. If it lies on another shape, which is
    // `within`, it ends at the edge of that one.
    Mask mask = Inside(shape.lines, blur, /*isEvenOdd=*/fillRule == "evenodd", shape.within);
    FadeIfAsked(shape, mask);  // if it gets weaker towards one side
    const float opacity = shape.style.opacity;
    const std::optional<Shading> shading = ShadingOf(shape, mask);  // none for a flat shape
    // A shape without a contour is only a patch of colour on what is behind it, and throws no
    // shadow.
    if (shading && shape.HasContour()) shading->CastShadow(brush, opacity);
    if (shape.IsFilled()) PaintColor(shape, mask);
    // In our drawings, a shape can contain others. These don't take over its style, not even its
    // opacity, and are cut off at its edge.
    const Style usualStyle;
    PaintAll(shape.element, shape.toPixels, usualStyle, /*within=*/&mask);
    if (shading) shading->PaintOn(brush, mask, opacity);
    if (shape.fur) PaintHairs(*shape.fur, mask, opacity);
    PaintScalesIfAsked(shape, mask);
  }

  // Lets a shape with the attribute `fade` get weaker towards one side. With "180 60 40 200", it
  // has its full strength at the point 180 60, and nothing is left of it at 40 200.
  static void FadeIfAsked(const Shape& shape, Mask& mask) {
    const std::vector<float> numbers = NumbersIn(shape.element.attribute("fade").value());
    if (numbers.size() != 4) return;
    mask.FadeOut(/*visible=*/shape.toPixels.PlaceOf({numbers[0], numbers[1]}),
                 /*gone=*/shape.toPixels.PlaceOf({numbers[2], numbers[3]}));
  }

  // Returns the shadow and light that make a shape look round, or nothing if it stays flat. The
  // attribute `shade` says how wide the shadow is: 0 for a flat shape. If it is missing, shapes
  // with a contour get the usual shadow, and all others stay flat.
  static std::optional<Shading> ShadingOf(const Shape& shape, const Mask& mask) {
    constexpr float usualWidth = 45;  // units of the drawing
    float width = 0;
    if (shape.element.attribute("shade"))
      width = shape.Pixels("shade");
    else if (shape.HasContour())
      width = usualWidth * shape.toPixels.Scale();
    const bool isVisible = width > 0;
    if (!isVisible) return {};
    return Shading(mask, shape.lines, width);
  }

  // Paints the colour of a shape. With the attribute `glow`, it fades towards the edge. The
  // attribute `below` sets another colour for its lower edge, into which the first one changes
  // gradually from top to bottom.
  void PaintColor(const Shape& shape, const Mask& mask) {
    const auto translucent = [&](std::string_view colorName) {
      return Palette::WithOpacityTimes(ColorNamed(colorName, options), shape.style.opacity);
    };
    const Color color = translucent(shape.style.fill);
    const auto lowerColor = shape.element.attribute("below");
    if (shape.element.attribute("glow"))
      brush.FillMask(mask, Glow(color, BoundsOf(shape.lines)));
    else if (lowerColor)
      brush.FillMask(mask, Gradient(color, translucent(lowerColor.value()), BoundsOf(shape.lines)));
    else
      brush.FillMask(mask, GrainyColor(color));
  }

  // Paints the lines of a shape as strokes of a brush. With the attribute `dry`, the brush runs out
  // of ink on its way.
  void PaintLines(const Shape& shape) {
    Mask mask = shape.element.attribute("dry") ? DryStrokes(shape) : Strokes(shape);
    FadeIfAsked(shape, mask);
    Color color = ColorNamed(shape.style.stroke, options);
    // A black contour around a coloured shape would look hard. So it gets a very dark tone of that
    // colour.
    if (shape.HasContour() && color == blackInk)
      color = ContourAround(ColorNamed(shape.style.fill, options));
    brush.FillMask(mask, GrainyColor(Palette::WithOpacityTimes(color, shape.style.opacity)));
  }

  static constexpr float leastVisibleSize = 1.5f;  // of hairs and scales, in pixels

  // Reads the attribute `hair`. With "16 120 90", hairs are about 16 units long, and grow away from
  // the point 120 90. With any fourth number, they don't grow over the shape's edge.
  // Returns nothing if there is no such attribute, or if the hairs are too short to be seen.
  static std::optional<Fur> FurOf(const pugi::xml_node& element, const Transform& toPixels) {
    const std::vector<float> hair = NumbersIn(element.attribute("hair").value());
    if (hair.size() < 3) return {};
    const float length = hair[0] * toPixels.Scale();
    if (length < leastVisibleSize) return {};
    const bool growsOverEdge = hair.size() == 3;
    return Fur{length, /*root=*/toPixels.PlaceOf({hair[1], hair[2]}), growsOverEdge};
  }

  // Paints dark and light hairs on a shape.
  void PaintHairs(const Fur& fur, const Mask& shape, float opacity) {
    PaintThinLines(fur.Hairs(RegionOf(shape), /*seed=*/1), shape, shadow, 0.45f * opacity);
    PaintThinLines(fur.Hairs(RegionOf(shape), /*seed=*/2), shape, sunlight, 0.3f * opacity);
  }

  // Covers a shape with scales if it has the attribute `scales`. With "12 120 90", they are 12
  // units large, and lie in rings around the point 120 90.
  void PaintScalesIfAsked(const Shape& shape, const Mask& mask) {
    const std::vector<float> numbers = NumbersIn(shape.element.attribute("scales").value());
    if (numbers.size() != 3) return;
    const float size = numbers[0] * shape.toPixels.Scale();
    if (size < leastVisibleSize) return;
    const Vec2 middle = shape.toPixels.PlaceOf({numbers[1], numbers[2]});
    const Vec2 towardsLight{-1, -1};  // to the upper left, by a pixel
    const auto paintEdges = [&](Vec2 middleOfRings, Color color, float opacity) {
      PaintThinLines(Scales{size, middleOfRings}.Edges(RegionOf(mask)), mask, color,
                     opacity * shape.style.opacity);
    };
    // A light edge beside each dark one makes the scales look raised.
    paintEdges(middle + towardsLight, sunlight, /*opacity=*/0.35f);
    paintEdges(middle, shadow, /*opacity=*/0.5f);
  }

  static Rect RegionOf(const Mask& shape) {
    const Vec2 corner{static_cast<float>(shape.Left()), static_cast<float>(shape.Top())};
    const Vec2 end{static_cast<float>(shape.Right()), static_cast<float>(shape.Bottom())};
    return {corner, end - corner};
  }
  // Paints the hairs of an animal, or the edges of its scales, in a single colour. Each is a thin
  // shape. Some are beside the animal or reach beyond it, but only what is on it is painted.
  void PaintThinLines(std::vector<Polyline> lines, const Mask& animal, Color color, float opacity) {
    // To save time, those that are beside it are left out first.
    std::erase_if(lines, [&](const Polyline& line) {
      return std::ranges::none_of(line.points, [&](Vec2 point) { return animal.At(point) > 0; });
    });
    const Mask mask = Inside(lines, /*blur=*/0, /*isEvenOdd=*/false, /*within=*/&animal);
    const Color translucent = Palette::WithOpacity(color, opacity);
    brush.FillMask(mask, [=](int, int) { return translucent; });
  }

  // Paints another drawing within this one: <use href="foes/guard" options="robe=red"/>. An option
  // such as `robe` can be set in three places. This attribute comes first, then the options of this
  // drawing, and last those in the file of the other one.
  void PaintOther(const pugi::xml_node& element, const Transform& toPixels, float opacity,
                  const Mask* within) {
    constexpr int deepest = 4;  // so that a drawing that uses itself ends
    const pugi::xml_node other = files.Find(Filled(element.attribute("href").value(), options));
    if (!other || depth == deepest) return;
    Options all = ReadOptions(element.attribute("options").value(), /*known=*/options);
    all.insert(options.begin(), options.end());  // only adds those that aren't set yet
    all.merge(ReadOptions(other.attribute("options").value()));  // the same
    const Style style = Style{.opacity = opacity}.For(other);
    Painter(brush, all, manner, files, depth + 1).PaintAll(other, toPixels, style, within);
  }

  // Returns an empty mask that has room for these lines with a margin around them. It needn't be
  // larger than what they are painted on: the shape `within`, or else the whole picture.
  Mask EmptyMaskFor(const std::vector<Polyline>& lines, float margin, const Mask* within) const {
    const Rect picture{{}, brush.Size() * brush.PixelsPerUnit()};
    const Rect ground = within ? RegionOf(*within) : picture;
    const Rect withMargin = WithMargin(BoundsOf(lines), {margin, margin});
    return EmptyMaskAt(Common(ground, withMargin));
  }
  // Returns what is inside these lines, and inside the shape `within`, if there is one. With
  // `isEvenOdd`, a loop within another loop is always a hole. Otherwise, it is only one if both run
  // in different directions.
  Mask Inside(const std::vector<Polyline>& lines, float blur, bool isEvenOdd,
              const Mask* within) const {
    Mask mask = EmptyMaskFor(lines, /*margin=*/2 * blur, within);
    for (const Polyline& line : lines) mask.AddLoop(line.points);
    if (isEvenOdd)
      mask.FillEvenOdd();
    else
      mask.FillInside();
    mask.Blur(blur);
    if (within) mask.KeepInside(*within);
    return mask;
  }
  // Returns which pixels the lines of a shape cover. They look as if drawn by hand: thicker in some
  // places than in others, unless the shape asks for an even width. If the shape lies on another
  // one, `within` is that one, and the lines end at its edge.
  Mask Strokes(const Shape& shape) const {
    const float width = shape.style.strokeWidth * shape.toPixels.Scale() * manner.widthFactor;
    const float blur = shape.Pixels("soft");
    // SVG has no attribute for an even width. In our drawings, this one asks for it, with any
    // value.
    const bool isEven = shape.element.attribute("stroke-linecap");
    const float margin = width + 2 * blur;  // has room for the stroke and its blurred edge
    Mask mask = EmptyMaskFor(shape.lines, margin, shape.within);
    // The outline of a whole figure should be stronger than the lines within it. So a contour gets
    // thinner where it crosses a part of the figure that is painted already. On a painted ground,
    // it can't be seen what belongs to the figure, and so it keeps its width.
    const bool getsThinner = shape.HasContour() && manner.isOnEmptyGround;
    for (const Polyline& line : shape.lines) {
      BrushStroke stroke(line, width, isEven);
      if (getsThinner) stroke.ThinWherePainted(brush);
      stroke.AddTo(mask);
    }
    mask.FillInside();  // Until now, the mask only has the edges of the strokes.
    mask.Blur(blur);
    if (shape.within) mask.KeepInside(*shape.within);
    return mask;
  }

  // Returns which pixels the lines of a shape cover if a wide brush draws them and runs out of ink.
  // The attribute `dry` is from 0 to 1. The higher it is, the earlier the hairs of the brush run
  // dry, one after the other. With 0, all have ink up to the end. If the shape lies on another one,
  // `within` is that one, and the lines end at its edge.
  Mask DryStrokes(const Shape& shape) const {
    const float scale = shape.toPixels.Scale(), width = shape.style.strokeWidth * scale;
    const float gapOfHairs = 1.7f * scale;  // from one hair of the brush to the next
    const float dryness = shape.element.attribute("dry").as_float();
    Mask mask = EmptyMaskFor(shape.lines, /*margin=*/width / 2, shape.within);
    for (const Polyline& line : shape.lines)
      for (const Polyline& outlineOfTrace : DryStroke(line, width, gapOfHairs, dryness))
        mask.AddLoop(outlineOfTrace.points);
    mask.FillInside();
    if (shape.within) mask.KeepInside(*shape.within);
    return mask;
  }

  Brush& brush;
  const Options& options;
  const Manner& manner;
  DrawingFiles& files;
  int depth;
};

// Returns the colour or the part that an option stands for, such as "red-dark" for "robe-dark".
std::string Meaning(std::string_view name, const Options& options) {
  const size_t shade = std::min(name.find('-'), name.size());
  const auto option = options.find(name.substr(0, shade));
  if (option == options.end()) return std::string(name);
  return option->second + std::string(name.substr(shade));
}

// Puts the options into the name of a drawing: people/hair/{cut} becomes people/hair/loose.
std::string Filled(std::string name, const Options& options) {
  for (size_t open = name.find('{'); open != name.npos; open = name.find('{', open)) {
    const size_t close = std::min(name.find('}', open), name.size() - 1);
    name.replace(open, close + 1 - open, Meaning(name.substr(open + 1, close - open - 1), options));
  }
  return name;
}

// Reads a square from an attribute such as face="60 40 160", which has its left, top and side.
std::optional<Rect> ReadSquare(const pugi::xml_attribute& attribute) {
  const std::vector<float> numbers = NumbersIn(attribute.value());
  if (numbers.size() != 3) return {};
  return Rect{{numbers[0], numbers[1]}, {numbers[2], numbers[2]}};
}

// Returns the square for somebody from his head to his hips, if his drawing doesn't have its own.
Rect UpperPartOf(Rect figure) {
  const float side = 0.7f * figure.size.y;
  return {figure.min + figure.size * Vec2{0.05f, 0.07f}, {side, side}};
}

// Returns the part of a drawing that a view shows. For views of a head, the drawing has attributes
// with squares: `face` for portraits, `head` for very small ones, and `row` around a head without
// its high hat, for a row of a list. If an animal has many heads, `face` is around most of them,
// and `head` only around a few, because all would be too small.
Rect BoxOf(const pugi::xml_node& drawing, View view) {
  std::vector<const char*> squares;  // Few drawings have all three. The first one it has counts.
  if (view == View::HalfLength) squares = {"half"};
  if (view == View::Portrait) squares = {"face"};
  if (view == View::SmallPortrait) squares = {"head", "face"};
  if (view == View::InRow) squares = {"row", "head", "face"};
  for (const char* name : squares)
    if (const auto square = ReadSquare(drawing.attribute(name))) return *square;
  // Without such a square, all of the drawing is shown. These are its left side, top, width and
  // height. If the drawing is missing, they are 0.
  std::vector<float> box = NumbersIn(drawing.attribute("viewBox").value());
  box.resize(4);
  const Rect whole{{box[0], box[1]}, {box[2], box[3]}};
  return view == View::HalfLength ? UpperPartOf(whole) : whole;
}

// Makes a box as large as fits into the middle of a place.
Transform FittedInto(Rect place, Rect box) {
  const float scale = std::min(place.size.x / box.size.x, place.size.y / box.size.y);
  return MovedBy(place.Center() - box.Center() * scale).After(ScaledBy({scale, scale}));
}

// Returns how the spine of a figure bends, from top to bottom. The option `bend` says it: with
// "-12 180 350 130", the spine turns by 12 degrees to the left on each 100 units, from the point
// 180 350 upwards, for 130 units. Without the last number, all that is above the point bends. Four
// more numbers are another bend above the first one, such as that of a neck.
std::vector<Bend> BendsOf(const Options& options, const Transform& toPixels) {
  const auto bend = options.find("bend");
  if (bend == options.end()) return {};
  std::vector<float> numbers = NumbersIn(bend->second);
  const bool lacksLength = numbers.size() % 4 == 3;
  constexpr float allAbove = 1e6f;  // longer than any figure
  if (lacksLength) numbers.push_back(allAbove);
  std::vector<Bend> bends;
  for (size_t i = 0; i + 4 <= numbers.size(); i += 4)
    bends.emplace_back(numbers[i], Vec2{numbers[i + 1], numbers[i + 2]}, numbers[i + 3], toPixels);
  // A bend moves all that is above it. So the upper one is done first, while its place is still
  // that in the drawing.
  std::ranges::reverse(bends);
  return bends;
}

}  // namespace

std::string HexOf(Color color) {
  return fmt::format("#{:02x}{:02x}{:02x}{:02x}", color.r, color.g, color.b, color.a);
}

// Reads the options of a drawing from a text such as "robe=#7a3b38 belt=cloth". A value can be the
// name of an option that is `known` already: if that has cloth=red, the belt becomes red.
Options ReadOptions(std::string_view text, const Options& known) {
  Options options;
  while (!text.empty()) {
    const std::string_view pair = text.substr(0, text.find(' '));
    text.remove_prefix(std::min(pair.size() + 1, text.size()));  // the pair, and a space behind it
    const size_t equals = pair.find('=');
    if (equals == pair.npos) continue;
    const std::string_view name = pair.substr(0, equals), value = pair.substr(equals + 1);
    options.emplace(name, Meaning(value, known));
  }
  return options;
}

// Paints the drawing in assets/drawings/NAME.svg, as large as fits into the middle of `place`.
// Returns false if there is no such drawing. `options` choose what the drawing leaves open:
// colours, such as robe=red, and parts, such as the haircut cut=loose. `view` can be all of it or a
// face.
bool PaintDrawing(Brush& brush, std::string_view name, Rect place, const Options& options,
                  View view) {
  DrawingFiles files;
  // The name may have gaps, such as people/hair/{cut}, which options fill.
  const pugi::xml_node drawing = files.Find(Filled(std::string(name), options));
  const Rect box = BoxOf(drawing, view);
  const bool isMissing = box.size.x <= 0 || box.size.y <= 0;  // Without a file, there is no size.
  if (isMissing) return false;
  const float pixelsPerUnit = brush.PixelsPerUnit();
  const Transform toPixels = ScaledBy({pixelsPerUnit, pixelsPerUnit}).After(FittedInto(place, box));
  Options all = options;
  all.merge(ReadOptions(drawing.attribute("options").value()));  // only adds those not set yet
  // The outline of a figure should be stronger than the lines within it. To find it, the painter
  // looks where there is nothing yet beside a line. This only works on an empty ground, and not for
  // a tree on a painted hill. One pixel in the middle tells whether the ground is empty.
  const bool isOnEmptyGround = !brush.IsPainted(place.Center() * pixelsPerUnit);
  const float widthFactor = view == View::Whole ? 1 : 0.8f;  // Faces have finer lines.
  // Fighters bend when they strike or are hit. The caller asks for this with the option `bend`.
  const Manner manner{.widthFactor = widthFactor,
                      .isOnEmptyGround = isOnEmptyGround,
                      .bendsOfSpine = BendsOf(options, toPixels)};
  // The painter gets the files, too, because a drawing can contain others.
  Painter painter(brush, all, manner, files);
  painter.PaintAll(drawing, toPixels, Style{}.For(drawing), /*within=*/nullptr);
  return true;
}

// Paints what a list, such as assets/drawings/foes.txt, has for the name of a thing. Its line
// `雪狼 wolf fur=bone` says that a 雪狼 is the drawing foes/wolf, with fur in the colour of bone.
// Returns false if no line has this name. The drawing gets the options `known`, too. They win over
// those of the list, and a line can refer to them: `fur=color` takes the known option "color".
// The name of a list can be followed by that of a folder: "foes/long" is the same list, but takes
// the drawing foes/long/wolf. If it has no such drawing, the answer is false.
bool PaintDrawingFromList(Brush& brush, std::string_view list, std::string_view thing, Rect place,
                          View view, const Options& known) {
  const std::string_view listWithoutFolder = list.substr(0, list.find('/'));
  const std::vector<std::string>* words = FindName(ListNamed(listWithoutFolder), thing);
  if (!words) return false;
  const std::string& drawing = words->front();
  Options options = known;
  for (const std::string& own : std::span(*words).subspan(1))
    options.merge(ReadOptions(own, known));
  return PaintDrawing(brush, fmt::format("{}/{}", list, drawing), place, options, view);
}

// Returns an option of the drawing that a list has for a thing, such as "flies" for the option
// `way` of the spell 羽落. It is empty if there is none. A line of the list can set options anew
// that the drawing's file has, too.
std::string OptionFromList(std::string_view list, std::string_view thing, std::string_view option) {
  const std::vector<std::string>* words = FindName(ListNamed(list), thing);
  if (!words) return "";
  Options options;  // The first word is the drawing's file, and all others are options.
  for (const std::string& own : std::span(*words).subspan(1)) options.merge(ReadOptions(own));
  DrawingFiles files;
  const pugi::xml_node drawing = files.Find(fmt::format("{}/{}", list, words->front()));
  options.merge(ReadOptions(drawing.attribute("options").value()));  // only adds those not set yet
  const auto found = options.find(option);
  return found == options.end() ? "" : found->second;
}
