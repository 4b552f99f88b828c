#include "theme/Drawing.h"

#include <fmt/format.h>

#include <optional>
#include <span>

#include "theme/Brush.h"
#include "theme/DrawingPainter.h"
#include "theme/NameList.h"

namespace {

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
// and `head` only around a few, because all would be too small. `half` reaches from the head to the
// hips.
Rect BoxOf(const pugi::xml_node& drawing, View view) {
  std::vector<const char*> squares;  // Few drawings have all three. The first one it has counts.
  if (view == View::HalfLength) squares = {"half"};
  if (view == View::Portrait) squares = {"face"};
  if (view == View::SmallPortrait) squares = {"head", "face"};
  if (view == View::InRow) squares = {"row", "head", "face"};
  for (const char* name : squares)
    if (const auto square = ReadSquare(drawing.attribute(name))) return *square;
  // Without such a square, all of the drawing is shown, or its upper part if half of a figure is
  // wanted. These are its left side, top, width and height. If the drawing is missing, they are 0.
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

// Returns how the lines of a drawing are painted at a place.
Manner MannerAt(Rect place, const Brush& brush, View view, std::vector<Bend> bendsOfSpine) {
  // The outline of a figure should be stronger than the lines within it. To find it, the painter
  // looks where there is nothing yet beside a line. This only works on an empty ground, and not for
  // a tree on a painted hill. One pixel in the middle tells whether the ground is empty.
  const bool isOnEmptyGround = !brush.IsPainted(place.Center() * brush.PixelsPerUnit());
  return {.widthFactor = view == View::Whole ? 1 : 0.8f,  // Faces have finer lines.
          .isOnEmptyGround = isOnEmptyGround,
          .bendsOfSpine = std::move(bendsOfSpine)};
}

}  // namespace

// Paints the drawing in assets/drawings/NAME.svg, as large as fits into the middle of `place`.
// Returns false if there is no such drawing. `options` choose what the drawing leaves open:
// colours, such as robe=red, and parts, such as the haircut cut=loose. `view` says whether all of
// it is shown or only a part, such as the face.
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
  // Fighters bend when they strike or are hit. The caller asks for this with the option `bend`.
  const Manner manner = MannerAt(place, brush, view, BendsOf(options, toPixels));
  // The painter gets the files, too, because a drawing can contain others.
  PaintElements(brush, drawing, toPixels, all, manner, files);
  return true;
}

// Paints the drawing that a list has for a thing. The list "foes", which is the file
// assets/drawings/foes.txt, has the line `雪狼 wolf fur=bone`. So a 雪狼 (snow wolf) is the drawing
// foes/wolf, with fur in the colour of bone. Returns false if the list has no such thing, or if
// there is no such drawing.
// Some lists have a second set of drawings in a folder: "foes/long" takes foes/long/wolf, but reads
// the same lines as "foes".
// The drawing also gets the options `known`. A line can use their values: with `fur=color`, the fur
// gets the known option "color".
bool PaintDrawingFromList(Brush& brush, std::string_view list, std::string_view thing, Rect place,
                          View view, const Options& known) {
  const std::string_view listWithoutFolder = list.substr(0, list.find('/'));
  const std::vector<std::string>* words = FindName(ListNamed(listWithoutFolder), thing);
  if (!words) return false;
  const std::string& drawing = words->front();  // All other words of the line are options.
  Options options = known;
  for (const std::string& word : std::span(*words).subspan(1))
    options.merge(ReadOptions(word, known));  // only adds those that aren't known
  return PaintDrawing(brush, fmt::format("{}/{}", list, drawing), place, options, view);
}

std::string DrawingFromList(std::string_view list, std::string_view thing) {
  const std::vector<std::string>* words = FindName(ListNamed(list), thing);
  return words ? words->front() : "";
}

// Returns an option of the drawing that a list has for a thing, such as "flies" for the option
// `way` of the spell 羽落. It stands in the thing's line of the list, or else in the drawing's
// file. If neither has it, the result is empty.
std::string OptionFromList(std::string_view list, std::string_view thing, std::string_view option) {
  const std::vector<std::string>* words = FindName(ListNamed(list), thing);
  if (!words) return "";
  Options options;  // The first word of the line is the drawing's file, and all others are options.
  for (const std::string& word : std::span(*words).subspan(1)) options.merge(ReadOptions(word));
  DrawingFiles files;
  const pugi::xml_node drawing = files.Find(fmt::format("{}/{}", list, words->front()));
  options.merge(ReadOptions(drawing.attribute("options").value()));  // only adds those not set yet
  const std::string* value = ValueOf(options, option);
  return value ? *value : "";
}
