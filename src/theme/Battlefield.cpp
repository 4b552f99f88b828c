#include "theme/Battlefield.h"

#include <fmt/format.h>

#include "engine/Assets.h"
#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
#include "theme/Lands.h"
#include "theme/Layer.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

namespace {

using namespace Palette;

// Where the fight is on the page. If there is little room, everything is smaller.
struct FightArea {
  float pageWidth, top, scale;

  float NearEdge() const { return top + 530 * scale; }  // of the ground
};

// Reads the words that PaintBattlefield describes.
std::pair<FightArea, std::string_view> ReadWords(float width, std::string_view words) {
  float top = 176, percent = 100;
  int end = 0;
  std::sscanf(std::string(words).c_str(), "%f %f %n", &top, &percent, &end);
  return {{width, top, percent / 100}, words.substr(end)};
}

// The drawing of a place, and that of what is in front of it, in the lower corners.
struct Scenery {
  std::string place, corners;
};

// Returns what the list of battlefields says of a place.
Scenery SceneryOf(std::string_view name, const Scenery& otherwise) {
  static const NameList list = ReadNameList(Assets::Read("drawings/battlefields.txt").value_or(""));
  const std::vector<std::string>* words = FindName(list, name);
  return words && words->size() == 2 ? Scenery{words->front(), words->back()} : otherwise;
}

constexpr Vec2 drawingSize{640, 540};  // of all drawings for fights

// Returns where a drawing for a fight is on the page: in its middle. Its lower edge is at the near
// edge of the ground, or so many units above it.
Rect PlaceOfDrawing(const FightArea& area, float scale, float raised = 0) {
  const Vec2 size = drawingSize * scale;
  return {{(area.pageWidth - size.x) / 2, area.NearEdge() - size.y - raised * scale}, size};
}

// Paints the land around a fight, from assets/battlefields/PLACE.jpg. `drawing` is where a drawing
// of 640 x 540 units would be. The file shows more on all sides.
void PaintPlace(Brush& brush, const std::string& place, Rect drawing) {
  constexpr Rect shown{{-170, -40}, {980, 640}};  // units of the drawing
  const float scale = drawing.size.x / drawingSize.x;
  const Rect whole{drawing.min + shown.min * scale, shown.size * scale};
  if (!PaintFile(brush, fmt::format("battlefields/{}.jpg", place), whole))
    PaintDrawing(brush, "battlefields/" + place, drawing);
}

// Paints the paper of the page below the ground. Its edge is torn and throws a shadow.
void PaintPaperBelow(Brush& brush, const FightArea& area) {
  const auto paper =
      Rough(Box({{-9, area.NearEdge()}, {area.pageWidth + 18, brush.Size().y}}), /*height=*/3);
  const Rect edge{{0, area.NearEdge() - 16}, {area.pageWidth, 32}};
  brush.FillWithin(edge, paper, WithOpacity(ink, 0.5f), /*softness=*/9);
  brush.Fill(paper, lightPaper);
}

// Paints the background of a fight: the drawing of a place, paper below it, and plants or rocks in
// the lower corners. `words` say where the fight is, such as "200 68 雪原": it begins 200 units
// below the top of the page, is drawn at 68 % of its usual size, and takes place on a snowfield. A
// place that has no drawings gets those of `otherwise`.
void PaintField(Brush& brush, std::string_view words, const Scenery& otherwise) {
  const auto [area, place] = ReadWords(brush.Size().x, words);
  const Scenery scenery = SceneryOf(place, otherwise);
  brush.Fill(Everywhere(), lightPaper);  // An opaque picture is drawn much faster.
  // The place is raised by some units, so that also the fighters in the back row stand on its
  // ground.
  PaintPlace(brush, scenery.place, PlaceOfDrawing(area, area.scale, /*raised=*/46));
  PaintPaperBelow(brush, area);
  // One drawing has the plants for both corners. So it is always as wide as the page.
  const float scaleForPage = area.pageWidth / drawingSize.x;
  PaintDrawing(brush, "battlefields/near/" + scenery.corners, PlaceOfDrawing(area, scaleForPage));
}

}  // namespace

void PaintBattlefield(Brush& brush, std::string_view words) {
  PaintField(brush, words, {"valley", "flowers"});
}

void PaintCloudBattlefield(Brush& brush, std::string_view words) {
  PaintField(brush, words, {"heaven", "flowers"});
}

// Paints the land around a place, from `left` to the right edge. The lower edge of the picture is
// a little below the feet of the hills.
static void PaintHills(Brush& brush, std::string_view place, float left) {
  const Scenery scenery = SceneryOf(place, {"valley", "flowers"});
  constexpr float feetOfHills = 150;  // in these drawings
  const float scale = (brush.Size().x - left) / drawingSize.x;
  PaintPlace(brush, scenery.place,
             {{left, brush.Size().y - feetOfHills * scale}, drawingSize * scale});
}

// Paints a wide card of dark lacquer. Its right half shows the land around a place, which fades
// towards the left half. There, the page writes the name of the place.
void PaintLandCard(Brush& brush, std::string_view place) {
  PaintCard(brush);
  const Vec2 card = brush.Size();
  const float half = card.x / 2;
  // The land is first painted on a layer, so that it can be made transparent towards the left.
  Layer layer(brush);
  Brush onLayer = layer.Painter();
  PaintHills(onLayer, place, /*left=*/half);
  const Rect rightHalf{{half, 0}, {half, card.y}};
  brush.FillWithin(rightHalf, ShapeWithinFrame(brush.Whole()), [&](float x, float y) {
    const float across = (x - half) / half;  // 0 in the middle of the card, 1 on its right side
    constexpr float fadingPart = 0.6f;       // of the land's width
    constexpr float mostOpacity = 0.85f;     // so that some of the dark lacquer shines through
    return WithOpacityTimes(layer.At({x, y}), mostOpacity * SmoothStep(across / fadingPart));
  });
  PaintFrame(brush);
}

void PaintFramedLand(Brush& brush, std::string_view place) {
  PaintFramed(brush, [&](Brush& picture) { PaintHills(picture, place, /*left=*/0); });
}
