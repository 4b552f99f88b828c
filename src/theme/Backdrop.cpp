#include "theme/Backdrop.h"

#include <fmt/format.h>

#include <numbers>
#include <pugixml.hpp>
#include <sstream>

#include "engine/Assets.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Looks.h"
#include "theme/Palette.h"
#include "theme/People.h"
#include "theme/PictureFile.h"
#include "theme/Ridges.h"

namespace {

constexpr float usualWidth = 640;  // of the pictures for which files have lengths

// An element of a backdrop's file, such as <disc at="0.5 0.3" radius="40"/>, and the picture on
// which it is painted.
struct Element {
  const pugi::xml_node& node;
  Brush& brush;
  const Options& options;  // colours that the file leaves open

  std::string Text(const char* name) const { return node.attribute(name).value(); }
  float Number(const char* name, float otherwise = 0) const {
    return node.attribute(name).as_float(otherwise);
  }
  // Reads an attribute with several numbers. Those that it doesn't have stay as they are.
  void Read(const char* name, auto&... numbers) const {
    std::istringstream text(Text(name));
    (text >> ... >> numbers);
  }
  // Returns a place in the picture. The file has it in parts of the picture, such as "0.5 0.3".
  Vec2 Place(const char* name) const {
    Vec2 parts;
    Read(name, parts.x, parts.y);
    return parts * brush.Size();
  }
  // Returns how large things are in this picture. In a narrow or low one, they are smaller than in
  // the file.
  float Scale() const {
    constexpr float leastHeight = 460;  // in which they have their usual size
    return std::min(brush.Size().x / usualWidth, brush.Size().y / leastHeight);
  }
  // Returns a length in this picture. Things that reach from side to side only depend on its width.
  float Length(const char* name, float otherwise = 0) const {
    const bool isAcross = node.attribute("across");
    return Number(name, otherwise) * (isAcross ? brush.Size().x / usualWidth : Scale());
  }
  // Returns a colour such as "#e6d3ae", or one that an option stands for.
  Color ColorNamed(const std::string& name) const {
    const std::string* option = ValueOf(options, name);
    return ParseColor(option ? *option : name).value_or(Color{});
  }
};

// The colours of an element. They lie side by side and are mixed like wet paint.
class ColorsOf {
 public:
  explicit ColorsOf(const Element& element) {
    std::istringstream names(element.Text("colors"));
    for (std::string name; names >> name;) colors.push_back(element.ColorNamed(name));
    if (colors.empty()) colors.push_back({});
    element.Read("clouds", cloudiness, cloud.x, cloud.y);
  }

  // Returns the colour of a place. `part` is how far it is on the way from the first colour, which
  // is at 0, to the last one, at 1. Clouds have colours from a little further on or back.
  Color At(float part, Vec2 place) const {
    if (cloudiness > 0) part += cloudiness * Cloud(place.x / cloud.x, place.y / cloud.y);
    const size_t last = colors.size() - 1;
    const float number = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(last);
    const size_t before = static_cast<size_t>(number), next = std::min(before + 1, last);
    return Mix(colors[before], colors[next], number - static_cast<float>(before));
  }

 private:
  std::vector<Color> colors;
  float cloudiness = 0;
  Vec2 cloud{1, 1};  // its width and height
};

// Returns the element's colours, from the first at the height `top` to the last at `bottom`.
auto ColorsDownwards(const Element& element, float top, float bottom) {
  return CoarselySampled([=, colors = ColorsOf(element)](float x, float y) {
    return colors.At((y - top) / (bottom - top), {x, y});
  });
}

// The area below a wavy line, as a function: how far a point is from the line, negative below it.
auto BelowWaves(float lineY, float waveHeight, float waveLength) {
  return ShapeByDistance([=](float x, float y) {
    const float wave = waveHeight * Noise(x / waveLength, 0);
    return lineY + wave - y;
  });
}

// Fills the picture below a wavy edge with colours that change on the way down, such as a sea:
//   <wash top="0.4" bottom="0.9" waves="16 170" soft="4" colors="#c9d6cf #fbf4e3"/>
// The edge and the first colour are at `top`, and the last colour from `bottom` on. Both are parts
// of the picture's height. The waves are 16 units high and 170 long, and their edge is blurred over
// 4 units.
void PaintWash(const Element& element) {
  const float height = element.brush.Size().y;
  const float top = height * element.Number("top");
  const float bottom = height * element.Number("bottom", /*otherwise=*/1);
  float waveHeight = 0, waveLength = 1;  // the edge is straight if the file has no waves
  element.Read("waves", waveHeight, waveLength);
  const auto shape = BelowWaves(top, waveHeight, waveLength);
  element.brush.Fill(shape, ColorsDownwards(element, top, bottom),
                     /*softness=*/element.Number("soft"));
}

// Paints a disc, such as the sun. Its colours change from its upper edge to the lower one.
void PaintDisc(const Element& element) {
  const Vec2 middle = element.Place("at");
  const float radius = element.Length("radius");
  const auto colors = ColorsDownwards(element, middle.y - radius, middle.y + radius);
  element.brush.FillDisc(middle, radius, colors, element.Length("soft", /*otherwise=*/1.5f));
}

// Returns by how many degrees a line falls or rises to the right.
float DegreesOf(Vec2 line) {
  return std::atan2(line.y, line.x) * 180 / std::numbers::pi_v<float>;
}

// Paints a slanted band across the whole picture, such as the Milky Way. A file has it like this:
//   <band from="0 0.6" to="1 0.2" width="120" colors="#fff8e0 #fff8e000"/>
// `from` and `to` are two points on its middle line, as parts of the picture's size. The first
// colour is on this line. The last one is at both edges and everywhere beyond them, so it should be
// transparent.
void PaintBand(const Element& element) {
  const Vec2 from = element.Place("from"), to = element.Place("to");
  const float slope = DegreesOf(to - from), halfWidth = element.Length("width") / 2;
  const auto colorAt = [=, colors = ColorsOf(element)](float x, float y) {
    // Turns the band until it is level. Then x is measured along it, and y from its middle line.
    const Vec2 onBand = Turned({x, y}, /*around=*/from, -slope) - from;
    const float toEdge = std::abs(onBand.y) / halfWidth;  // 0 on the middle line, 1 at both edges
    // Some bands are cloudy. At() gets the place on the band, so that the clouds are slanted, too.
    return colors.At(toEdge, /*place=*/onBand);
  };
  element.brush.Fill(Everywhere(), CoarselySampled(colorAt));
}

// Paints a drawing of the element's height, which stands on this point.
void PaintStanding(const Element& element, Vec2 foot) {
  const float height = element.Length("height");
  const Vec2 room{20 * height, height};  // so wide that the height decides how large it gets
  PaintDrawing(element.brush, element.Text("name"), {foot - Vec2{room.x / 2, room.y}, room},
               ReadOptions(element.Text("options")));
}

// Paints a drawing at its place, which is that of its foot or of its top.
void PaintThing(const Element& element) {
  const bool hangs = element.node.attribute("top");
  const Vec2 height{0, element.Length("height")};
  PaintStanding(element, hangs ? element.Place("top") + height : element.Place("foot"));
}

// Paints somebody in front of the evening sun, which lights a narrow rim of him:
//   <sunlit name="people/fighter" person="石阿磐" foot="0.2 0.8" height="238" sun="0.5 0.5"/>
// `name` is the drawing. `person` is who it shows, since all people share a few drawings. Animals
// have the attribute `options` instead, which says how they look.
void PaintSunlit(const Element& element) {
  const std::string person = element.Text("person");
  const Options looks = person.empty() ? ReadOptions(element.Text("options")) : LooksOf(person);
  const Vec2 foot = element.Place("foot");
  const float height = element.Length("height");
  // A drawing gets as large as fits into its place. This one is wide enough for any of that height.
  const Rect place{foot - Vec2{height, height}, {2 * height, height}};
  const Vec2 toSun = element.Place("sun") - place.Center();
  PaintBeforeSun(
      element.brush, element.Text("name"), looks, place,
      {.direction = toSun * (1 / std::hypot(toSun.x, toSun.y)), .widthOfRim = 3 * element.Scale()});
}

// Covers the picture with copies of a drawing, one above the other. Each is as wide as the picture,
// and the lowest one stands on its lower edge.
void PaintPattern(const Element& element) {
  const Vec2 size = element.brush.Size();
  const float height = element.Number("height") * size.x / usualWidth;
  for (float foot = size.y; foot > 0; foot -= height)
    PaintDrawing(element.brush, element.Text("name"), {{0, foot - height}, {size.x, height}});
}

// Reads a chain of mountains from a file. Its numbers are parts of the picture's size: with the
// height 0.2, mountains are a fifth as high as the picture.
Ridge ReadRidge(const Element& element) {
  return {.base = element.Number("base"),      // of the valleys, from the upper edge
          .height = element.Number("height"),  // of a mountain
          .width = element.Number("width"),    // of a mountain
          .color = element.ColorNamed(element.Text("color")),
          .opacity = element.Number("opacity", /*otherwise=*/1),
          .seed = static_cast<int>(element.Number("seed")),  // decides its shape
          // How much lower the mountains in the middle of the picture are: with 1, there are none.
          .gap = element.Number("gap"),
          .inkStrength = element.Number("rocks")};  // how dark the lines of its rocks are
}

// Paints a chain of mountains, and drawings that stand on its upper edge, such as trees. They are
// painted first, a little too low, so that the mountains hide their feet.
void PaintMountains(const Element& element) {
  const Ridge ridge = ReadRidge(element);
  const Vec2 size = element.brush.Size();
  const float scale = element.Scale();  // below 1 in a small picture, where all is smaller
  const float hiddenFoot = 8 * scale;
  for (const pugi::xml_node& child : element.node) {
    const Element drawing{child, element.brush, element.options};
    const float x = size.x * drawing.Number("at");
    const float upperEdge = Crest(ridge, size, x);
    PaintStanding(drawing, /*foot=*/{x, upperEdge + hiddenFoot});
  }
  PaintRidge(element.brush, ridge, scale);
}

std::string FileOf(const Element& element) {
  return fmt::format("backdrops/{}.jpg", element.Text("name"));
}

// Paints a JPEG file of this folder over the whole page. `height` is how high the picture is if it
// is 640 wide. On higher pages it is larger, and on lower ones its upper part is missing. The file
// may end `hidden` above the picture's lower edge, if other things cover the rest. With `centered`,
// as much is missing below as above.
void PaintPicture(const Element& element) {
  const Vec2 page = element.brush.Size(), picture{usualWidth, element.Number("height")};
  const float scale = std::max(page.x / picture.x, page.y / picture.y);
  const Vec2 missing = picture * scale - page;
  const float missingAbove = element.node.attribute("centered") ? missing.y / 2 : missing.y;
  const Vec2 leftTop{-missing.x / 2, -missingAbove};
  const Vec2 file{picture.x, picture.y - element.Number("hidden")};
  PaintLayerFromFile(element.brush, FileOf(element), {leftTop, file * scale});
}

// Paints a JPEG file of this folder along the lower edge of the page, from side to side. `height`
// is how high it is if it is 640 wide. Drawings can stand on the middle of its upper edge: the file
// of the home page ends with the tiles of a roof, and a drawing is the ridge on top of them.
void PaintForeground(const Element& element) {
  const Vec2 page = element.brush.Size();
  const float height = element.Number("height") * page.x / usualWidth;
  const float upperEdge = page.y - height;
  PaintLayerFromFile(element.brush, FileOf(element), {{0, upperEdge}, {page.x, height}});
  for (const pugi::xml_node& drawing : element.node)
    PaintStanding({drawing, element.brush, element.options}, /*foot=*/{page.x / 2, upperEdge});
}

// Paints stars all over the picture, a few of them bright. They get fainter downwards.
void PaintStars(const Element& element) {
  const Rect sky = element.brush.Whole();
  const int count = static_cast<int>(element.Number("count"));
  for (int i = 0; i < count; ++i) {
    const Vec2 star = RandomPlace(sky, /*seed=*/i);
    const bool isBright = i % 8 == 0;  // one of eight
    const float radius = isBright ? 1.6f : 0.9f, opacityAtTop = isBright ? 0.9f : 0.6f;
    const float down = star.y / sky.size.y;  // 0 at the top of the sky, 1 at its foot
    const Color color = Palette::WithOpacity(Rgb(0xfff2d0), opacityAtTop * (1 - 0.7f * down));
    element.brush.FillDisc(star, radius, color, /*softness=*/1);
  }
}

void FadeAtEdges(const Element& element) {
  element.brush.FadeEdges(element.Number("width"));
}

// Paints all layers of another backdrop.
void PaintOther(const Element& element) {
  PaintBackdrop(element.brush, element.Text("name"), element.options);
}

// The elements that a file can have.
constexpr std::pair<std::string_view, void (*)(const Element&)> kinds[] = {
    {"wash", PaintWash},       {"disc", PaintDisc},
    {"band", PaintBand},       {"ridge", PaintMountains},
    {"stars", PaintStars},     {"drawing", PaintThing},
    {"sunlit", PaintSunlit},   {"pattern", PaintPattern},
    {"picture", PaintPicture}, {"foreground", PaintForeground},
    {"fade", FadeAtEdges},     {"backdrop", PaintOther}};

void PaintElement(const Element& element) {
  for (const auto& [kind, paint] : kinds)
    if (kind == element.node.name()) paint(element);
}

// Returns whether a layer belongs into a picture of this size. One with in="wide" is left out of
// tall pictures, and one with in="high" of wide ones.
bool BelongsInto(const pugi::xml_node& layer, Vec2 picture) {
  const std::string_view shape = picture.x > picture.y ? "wide" : "high";
  const std::string_view onlyIn = layer.attribute("in").value();
  return onlyIn.empty() || onlyIn == shape;
}

}  // namespace

// Paints the layers of the file assets/backdrops/NAME.xml, from back to front. Some are only for
// wide pictures, or only for tall ones. Returns false if there is no such file. `options` are
// colours that the file leaves open.
bool PaintBackdrop(Brush& brush, std::string_view name, const Options& options) {
  const auto text = Assets::Read(fmt::format("backdrops/{}.xml", name));
  if (!text) return false;
  pugi::xml_document document;
  document.load_string(text->c_str());
  for (const pugi::xml_node& layer : document.first_child())
    if (BelongsInto(layer, brush.Size())) PaintElement({layer, brush, options});
  return true;
}
