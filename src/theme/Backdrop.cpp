#include "theme/Backdrop.h"

#include <fmt/format.h>

#include <pugixml.hpp>
#include <sstream>

#include "engine/Assets.h"
#include "theme/Banners.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Layer.h"
#include "theme/Outline.h"
#include "theme/Palette.h"
#include "theme/Ridges.h"

namespace {

// An element of a backdrop's file, such as <disc at="0.5 0.3" radius="40"/>, and the picture on
// which it is painted.
struct Element {
  const pugi::xml_node& node;
  Brush& brush;
  const Inks& inks;  // colours that the file leaves open

  float Number(const char* name, float otherwise = 0) const {
    return node.attribute(name).as_float(otherwise);
  }
  std::string Text(const char* name) const { return node.attribute(name).value(); }
  std::istringstream Words(const char* name) const { return std::istringstream(Text(name)); }
  // Returns a colour such as "#e6d3ae", or one that an ink stands for.
  Color ColorNamed(const std::string& name) const {
    const auto ink = inks.find(name);
    return ParseColor(ink == inks.end() ? name : ink->second).value_or(Color{});
  }
  // Returns a place in the picture. Files have it in parts of the picture, such as "0.5 0.3".
  Vec2 Place(const char* name) const {
    Vec2 parts;
    Words(name) >> parts.x >> parts.y;
    return parts * brush.Size();
  }
  // Returns how large a length in a file is in this picture. Files have the lengths for a picture
  // that is 640 wide. In a smaller one, all things are smaller. In a low one, too, unless they must
  // reach from side to side.
  float Scaled(float length) const {
    const Vec2 size = brush.Size();
    const bool isAcross = node.attribute("across");
    return length * (isAcross ? size.x : std::min(size.x, 1.4f * size.y)) / 640;
  }
};

// A row of colours that are mixed like wet paint. Clouds in it are wisps of the colours beside.
class Wash {
 public:
  // The layer has the colours, such as "#e6d3ae #fbf4e3", and how far, wide and high clouds shift
  // them, such as "0.1 260 130".
  explicit Wash(const Element& element) {
    std::istringstream words = element.Words("colors");
    for (std::string word; words >> word;) colors.push_back(element.ColorNamed(word));
    if (colors.empty()) colors.push_back({});
    element.Words("clouds") >> shift >> cloud.x >> cloud.y;
  }

  // Returns the colour at a place. `part` is how far it is on the way from the first colour to the
  // last, from 0 to 1.
  Color At(Vec2 place, float part) const {
    if (shift > 0) part += shift * Cloud(place.x / cloud.x, place.y / cloud.y);
    const float last = static_cast<float>(colors.size() - 1);
    const float number =
        std::clamp(part * last, 0.0f, last);  // 1.5 is between the second and third
    const size_t before = static_cast<size_t>(number),
                 after = std::min(before + 1, colors.size() - 1);
    return Mix(colors[before], colors[after], number - static_cast<float>(before));
  }

 private:
  std::vector<Color> colors;
  float shift = 0;
  Vec2 cloud{1, 1};
};

// Covers the picture from `top` down to its lower edge. The colours change until `bottom`. The
// upper edge can have waves, such as "16 170": so high and so long.
void PaintWash(const Element& element) {
  const Vec2 size = element.brush.Size();
  const float top = size.y * element.Number("top"), bottom = size.y * element.Number("bottom", 1);
  Vec2 wave{1, 0};
  element.Words("waves") >> wave.y >> wave.x;
  const auto edge = [=](float x) { return top + wave.y * Noise(x / wave.x, 0); };
  const auto below = SafeDistance([=](float x, float y) { return edge(x) - y; });
  const auto colors = [=, wash = Wash(element)](float x, float y) {
    return wash.At({x, y}, (y - top) / (bottom - top));
  };
  element.brush.Fill(below, Interpolated(colors), element.Number("soft"));
}

// Paints a disc, such as the sun. Its colours change from its upper edge to the lower one.
void PaintDisc(const Element& element) {
  const Vec2 middle = element.Place("at");
  const float radius = element.Scaled(element.Number("radius"));
  const auto colors = [=, wash = Wash(element)](float x, float y) {
    return wash.At({x, y}, (y - middle.y + radius) / (2 * radius));
  };
  element.brush.FillDisc(middle, radius, Interpolated(colors, /*spacing=*/4),
                         element.Scaled(element.Number("soft", 1.5f)));
}

// Reads inks such as "robe=#7a3b38 belt=gold".
Inks InksOf(const Element& element) {
  Inks inks;
  std::istringstream words = element.Words("inks");
  for (std::string word; words >> word;)
    inks.emplace(word.substr(0, word.find('=')), word.substr(word.find('=') + 1));
  return inks;
}

// Paints a drawing, as high as the layer says, which stands on this point.
void PaintThing(const Element& element, Vec2 foot) {
  const float height = element.Scaled(element.Number("height"));
  const Vec2 size{20 * height, height};  // no drawing is so wide, so that only the height matters
  PaintDrawing(element.brush, element.Text("name"), {foot - Vec2{size.x / 2, size.y}, size},
               InksOf(element));
}

// The same for a point of the picture, where it stands with its foot or begins with its top.
void PaintThing(const Element& element) {
  const bool isBelow = element.node.attribute("top");
  const Vec2 height{0, element.Scaled(element.Number("height"))};
  PaintThing(element, isBelow ? element.Place("top") + height : element.Place("foot"));
}

// Covers the picture with copies of a drawing, one above the other. Each is as wide as the picture.
void PaintPattern(const Element& element) {
  const Vec2 size = element.brush.Size();
  const float height = element.Number("height") * size.x / 640;
  Layer layer(element.brush);  // the drawing is painted once at its top, and copied from there
  Brush painter = layer.Painter();
  PaintDrawing(painter, element.Text("name"), {{}, {size.x, height}});
  element.brush.Fill(Everywhere(), [&](float x, float y) {
    const float fromBottom = std::fmod(size.y - y, height);
    return layer.At({x, height - fromBottom});
  });
}

// Paints a band across the sky, such as the Milky Way. Its colours change from its middle line to
// both edges, and the clouds in it lie along the band.
void PaintBand(const Element& element) {
  const Vec2 from = element.Place("from"), way = element.Place("to") - from;
  const float degrees = std::atan2(way.y, way.x) * 57.3f;
  const float halfWidth = element.Scaled(element.Number("width")) / 2;
  const auto colors = [=, wash = Wash(element)](float x, float y) {
    const Vec2 place = Turned({x, y}, from, -degrees) - from;  // as if the band were horizontal
    return wash.At(place, std::abs(place.y) / halfWidth);
  };
  element.brush.Fill(Everywhere(), Interpolated(colors));
}

// Paints a drawing that disappears in mist towards the picture's lower edge.
void PaintThingInMist(const Element& element) {
  Layer layer(element.brush);
  Brush painter = layer.Painter();
  PaintThing({element.node, painter, element.inks});
  element.brush.Fill(Everywhere(), [&, height = element.brush.Size().y](float x, float y) {
    constexpr float highestMist = 0.45f;  // a part of the height
    const float fromEdge = (height - y) / height;
    return Palette::Faded(layer.At({x, y}), std::min(1.0f, fromEdge / highestMist));
  });
}

// Paints a chain of mountains, and first the drawings that stand on its edge, so that the mountains
// hide their feet. theme/Ridges.h explains the numbers of a ridge.
void PaintRidge(const Element& element) {
  const Ridge ridge{.base = element.Number("base"),
                    .height = element.Number("height"),
                    .width = element.Number("width"),
                    .color = element.ColorNamed(element.Text("color")),
                    .opacity = element.Number("opacity", 1),
                    .seed = static_cast<int>(element.Number("seed")),
                    .gap = element.Number("gap"),
                    .rocks = element.Number("rocks")};
  const Vec2 size = element.brush.Size();
  for (const pugi::xml_node& child : element.node) {
    const Element drawing{child, element.brush, element.inks};
    const float x = size.x * drawing.Number("at"), hidden = element.Scaled(8);
    PaintThing(drawing, {x, Crest(ridge, size, x) + hidden});
  }
  PaintRidge(element.brush, ridge, element.Scaled(1));
}

// Paints thunderclouds that turn around a bright eye. They are as far from it as the layer's width
// and height say, as parts of the picture's.
void PaintWhirl(const Element& element) {
  const Vec2 eye = element.Place("at"), reach = element.Place("size");
  const auto clouds = [=](float x, float y) {
    const Vec2 fromEye{(x - eye.x) / reach.x, (y - eye.y) / reach.y};
    const float away = Length(fromEye);  // 0 in the eye, 1 where the clouds become thin
    // The whirl has turned clouds near the eye the furthest, which draws them out into streaks.
    const Vec2 turned = Turned(fromEye, /*around=*/{}, /*degrees=*/150 * std::log(away + 0.12f));
    const float folds = Cloud(2.3f * turned.x + 9, 2.3f * turned.y, /*seed=*/105);
    const float glow = std::exp(-8 * away * away);
    const Color cloud = Mix(Rgb(0x171e22), Rgb(0x8a93a2), 0.45f + 0.8f * folds);
    const float seen = 2.1f - 1.15f * away + 0.7f * folds;
    return Palette::Faded(Mix(cloud, Rgb(0xdcdff0), glow), std::clamp(seen, 0.0f, 1.0f));
  };
  const Rect region = RectAround(eye, reach * 2.5f);  // there are no clouds further away
  element.brush.FillWithin(region, Everywhere(), Interpolated(clouds, /*spacing=*/4));
}

// Paints all layers of another backdrop.
void PaintOther(const Element& element) {
  PaintBackdrop(element.brush, element.Text("name"), element.inks);
}

constexpr std::pair<std::string_view, void (*)(const Element&)> kinds[] = {
    {"wash", PaintWash},
    {"disc", PaintDisc},
    {"ridge", PaintRidge},
    {"whirl", PaintWhirl},
    {"pattern", PaintPattern},
    {"band", PaintBand},
    {"stars",
     [](const Element& element) {
       ScatterStars(element.brush, element.brush.Whole(),
                    static_cast<int>(element.Number("count")));
     }},
    {"fade", [](const Element& element) { element.brush.FadeEdges(element.Number("width")); }},
    {"drawing", PaintThing},
    {"misty-drawing", PaintThingInMist},
    {"backdrop", PaintOther}};

}  // namespace

bool PaintBackdrop(Brush& brush, std::string_view name, const Inks& inks) {
  const auto text = Assets::Read(fmt::format("backdrops/{}.xml", name));
  if (!text) return false;
  pugi::xml_document document;
  document.load_string(text->c_str());
  const std::string_view shape = brush.Size().x > brush.Size().y ? "wide" : "high";
  for (const pugi::xml_node& element : document.first_child()) {
    // Some layers are only for pictures of one shape.
    const std::string_view wanted = element.attribute("in").as_string(shape.data());
    const auto kind =
        std::ranges::find(kinds, element.name(), [](auto& each) { return each.first; });
    if (wanted == shape && kind != std::end(kinds)) kind->second({element, brush, inks});
  }
  return true;
}
