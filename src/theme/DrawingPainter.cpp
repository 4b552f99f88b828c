#include "theme/DrawingPainter.h"

#include <fmt/format.h>

#include <cmath>
#include <optional>

#include "engine/Assets.h"
#include "theme/Brush.h"
#include "theme/BrushStroke.h"
#include "theme/Coats.h"
#include "theme/DryStroke.h"
#include "theme/Fillings.h"
#include "theme/Mask.h"
#include "theme/Outline.h"
#include "theme/Pigments.h"
#include "theme/Shading.h"

pugi::xml_node DrawingFiles::Find(const std::string& name) {
  const auto [known, isNew] = documents.try_emplace(name);
  if (isNew)
    if (const auto file = Assets::Read(fmt::format("drawings/{}.svg", name)))
      known->second.load_buffer(file->data(), file->size());
  return known->second.child("svg");
}

namespace {

using namespace Pigments;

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

// Returns an empty mask for all pixels that are at least partly in a rectangle.
Mask EmptyMaskAt(Rect place) {
  const Vec2 end = place.Max();
  return {static_cast<int>(std::floor(place.min.x)), static_cast<int>(std::floor(place.min.y)),
          static_cast<int>(std::ceil(end.x)), static_cast<int>(std::ceil(end.y))};
}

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

// Paints the elements of a drawing, and all that their attributes ask for.
class Painter {
 public:
  // `outer` paints the drawing that contains this one, if there is one.
  Painter(Brush& brush, const pugi::xml_node& drawing, const Options& options, const Manner& manner,
          DrawingFiles& files, const Painter* outer = nullptr)
      : brush(brush),
        drawing(drawing),
        options(options),
        manner(manner),
        files(files),
        outer(outer) {}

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

  // Returns whether this is that drawing, or a part of it.
  bool IsWithin(const pugi::xml_node& other) const {
    return drawing == other || (outer && outer->IsWithin(other));
  }

  // Paints another drawing within this one: <use href="foes/guard" options="robe=red"/>. An option
  // such as `robe` can be set in three places. This attribute comes first, then the options of this
  // drawing, and last those in the file of the other one.
  void PaintOther(const pugi::xml_node& element, const Transform& toPixels, float opacity,
                  const Mask* within) {
    const pugi::xml_node other = files.Find(Filled(element.attribute("href").value(), options));
    if (!other || IsWithin(other)) return;  // One that contains itself would never end.
    Options all = ReadOptions(element.attribute("options").value(), /*known=*/options);
    all.insert(options.begin(), options.end());  // only adds those that aren't set yet
    all.merge(ReadOptions(other.attribute("options").value()));  // the same
    const Style style = Style{.opacity = opacity}.For(other);
    Painter(brush, other, all, manner, files, this).PaintAll(other, toPixels, style, within);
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
  const pugi::xml_node drawing;
  const Options& options;
  const Manner& manner;
  DrawingFiles& files;
  const Painter* const outer;
};

}  // namespace

void PaintElements(Brush& brush, const pugi::xml_node& drawing, const Transform& toPixels,
                   const Options& options, const Manner& manner, DrawingFiles& files) {
  Painter painter(brush, drawing, options, manner, files);
  painter.PaintAll(drawing, toPixels, Style{}.For(drawing), /*within=*/nullptr);
}
