#include "theme/Battlefield.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/PictureFile.h"
#include "theme/Wash.h"

namespace {

using namespace Palette;

// Where the fight is on the page. If there is little room, everything is smaller.
struct FightArea {
  float pageWidth, top, scale;

  float NearEdge() const { return top + 530 * scale; }  // of the ground
};

// Reads words such as "200 68 雪原", which PaintBattlefield describes.
std::pair<FightArea, std::string_view> ReadAreaAndPlace(float pageWidth, std::string_view words) {
  float top = 176, percent = 100;
  int end = 0;
  std::sscanf(std::string(words).c_str(), "%f %f %n", &top, &percent, &end);
  return {{pageWidth, top, percent / 100}, words.substr(end)};
}

// Returns which picture in assets/battlefields/ the list of battlefields has for a place.
std::string PictureOf(std::string_view place, const std::string& otherwise) {
  const std::vector<std::string>* words = FindName(ListNamed("battlefields"), place);
  return words ? words->front() : otherwise;
}

// All pictures of battlefields are 980 units wide. The outer 170 on both sides are only seen if a
// fight is smaller than usual.
constexpr Vec2 pictureSize{980, 640};
constexpr float usuallySeen = 640;

// Paints the picture of a battlefield.
void PaintPlace(Brush& brush, const std::string& picture, Vec2 middleOfUpperEdge, float scale) {
  const Vec2 size = pictureSize * scale;
  PaintFile(brush, fmt::format("battlefields/{}.jpg", picture),
            {{middleOfUpperEdge.x - size.x / 2, middleOfUpperEdge.y}, size});
}

// The picture of the land reaches further down than the ground of the fight. Covers it with the
// paper of the page from there on. The edge of this paper is torn and throws a shadow.
void CoverLandBelowFight(Brush& brush, const FightArea& area) {
  const Rect page{{-9, area.NearEdge()}, {area.pageWidth + 18, brush.Size().y}};
  const auto edgeOfPaper = Rough(Box(page), /*height=*/3);
  const Rect edge{{0, area.NearEdge() - 16}, {area.pageWidth, 32}};
  brush.FillWithin(edge, edgeOfPaper, WithOpacity(ink, 0.5f), /*softness=*/9);
  brush.Fill(edgeOfPaper, PaperOfPages());
}

// Paints the background of a fight: the picture of a place, and below it the paper of the page.
// `words` say where the fight is, such as "200 68 雪原": it begins 200 units below the top of the
// page, all in it has 68 % of its usual size, and it takes place on a snowfield (雪原). A place
// without a picture of its own gets the one called `otherwise`.
void PaintField(Brush& brush, std::string_view words, const std::string& otherwise) {
  const auto [area, place] = ReadAreaAndPlace(/*pageWidth=*/brush.Size().x, words);
  // The upper part of the picture is sky. So it begins higher than the fight, and is a little
  // larger than elsewhere: then also the fighters in the back row stand on the ground.
  constexpr float larger = 1.05f, raised = 128;
  const Vec2 middleOfUpperEdge{area.pageWidth / 2, area.top - raised * area.scale};
  PaintPlace(brush, PictureOf(place, otherwise), middleOfUpperEdge, larger * area.scale);
  CoverLandBelowFight(brush, area);
}

}  // namespace

void PaintBattlefield(Brush& brush, std::string_view words) {
  PaintField(brush, words, "valley");
}

void PaintCloudBattlefield(Brush& brush, std::string_view words) {
  PaintField(brush, words, "heaven");
}

void PaintLandOf(Brush& brush, std::string_view name, Vec2 middle, float width) {
  constexpr float horizon = 172;  // below the upper edge of a battlefield's picture
  const float scale = width / usuallySeen;
  PaintPlace(brush, PictureOf(name, "valley"), middle - Vec2{0, horizon * scale}, scale);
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
  const Rect rightHalf{{half, 0}, {half, card.y}};
  PaintLandOf(onLayer, place, rightHalf.Center(), /*width=*/half);
  brush.FillWithin(rightHalf, ShapeWithinFrame(brush.Whole()), [&](float x, float y) {
    const float across = (x - half) / half;  // 0 in the middle of the card, 1 on its right side
    constexpr float fadingPart = 0.6f;       // of the land's width
    constexpr float mostOpacity = 0.85f;     // so that some of the dark lacquer shines through
    return WithOpacityTimes(layer.At({x, y}), mostOpacity * SmoothStep(across / fadingPart));
  });
  PaintFrame(brush);
}

void PaintFramedLand(Brush& brush, std::string_view place) {
  PaintFramed(brush, [&](Brush& picture) {
    PaintLandOf(picture, place, picture.Whole().Center(), picture.Size().x);
  });
}
