#include "theme/Vignettes.h"

#include <fmt/format.h>

#include <algorithm>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/Furnishings.h"
#include "theme/Layer.h"
#include "theme/NameList.h"
#include "theme/Palette.h"
#include "theme/PictureFile.h"
#include "theme/Tile.h"
#include "theme/Wash.h"

using namespace Palette;

// Paints a building of a sect: the drawing that the list "halls" has for this kind. At the bottom,
// there is space for its name.
void PaintHall(Brush& brush, std::string_view kind) {
  constexpr float nameHeight = 26, shadowHeight = 10;
  const Rect room{{0, 0}, brush.Size() - Vec2{0, nameHeight}};
  // The drawing will lie in the middle of this room, as large as it fits. All drawings of buildings
  // have the same shape.
  constexpr float widthByHeight = 1.2f;
  const float width = std::min(room.size.x, widthByHeight * room.size.y);
  const float height = width / widthByHeight;
  // The building stands on its shadow, a little above the drawing's lower edge.
  const float ground = room.Center().y + 0.46f * height;
  const Rect shadow{{room.Center().x - 0.4f * width, ground - shadowHeight / 2},
                    {0.8f * width, shadowHeight}};
  brush.Fill(Box(shadow, /*radius=*/5), WithOpacity(Rgb(0x1f2b28), 0.5f), /*softness=*/8);
  PaintDrawingFromList(brush, "halls", kind, room);
}

// How the scroll for a word looks.
struct Scroll {
  std::string picture;  // a file in assets/scrolls/
  Color silk;           // around the picture
};

// Returns what the list of scrolls says of a word. For example, its line "炼器 cauldron
// silk=#71483c" belongs to 炼器 (crafting).
static Scroll ScrollFor(std::string_view word) {
  const std::vector<std::string>* found = FindName(ListNamed("menu"), word);
  if (!found || found->size() != 2) return {"sect", Rgb(0x456a8c)};
  const std::string& silk = found->back();
  return {found->front(), ParseColor(silk.substr(silk.find('=') + 1)).value_or(shade)};
}

Color ColorOfSilk(std::string_view word) {
  return ScrollFor(word).silk;
}

// Paints the picture on the scroll for a word, such as a cauldron for 炼器 (crafting). The picture
// stands on the lower edge of the paper and covers all of it, so what is too high or wide is cut
// off.
void PaintVignette(Brush& brush, Rect paper, std::string_view word) {
  constexpr float heightByWidth = 190.0f / 120;  // of all these pictures
  const float width = std::max(paper.size.x, paper.size.y / heightByWidth);
  const float height = heightByWidth * width;
  const Rect place{{(paper.size.x - width) / 2, paper.size.y - height}, {width, height}};
  PaintPictureIn(brush, paper, [&](Brush& onPaper) {
    PaintFile(onPaper, fmt::format("scrolls/{}.jpg", ScrollFor(word).picture), place);
  });
}

// Paints the scene for the last word of a text that has one: for 完成一次单人副本 that of 副本.
static void PaintSceneOf(Brush& brush, std::string_view text, Rect place) {
  for (; !text.empty(); text.remove_suffix(1))
    if (PaintDrawingFromList(brush, "tasks", text, place)) return;
  PaintDrawing(brush, "menu/hills", place);
}

// Paints a little scene for a task. `words` are the task's quality, its name, and what the player
// has to do. The last word that has a scene decides which one it is, since what he has to do comes
// last. The frame and the sky have the colour of the quality.
void PaintTask(Brush& brush, std::string_view words) {
  const Color color = ColorOfQuality(words);  // only reads the quality, which is the first word
  PaintInFrame(brush, color, [&](Brush& scene, Rect place) {
    scene.FillRect(place, Downwards(place, Mix(color, paper, 0.55f), paper));
    const float width = place.size.x, height = 0.95f * width;  // the shape of these drawings
    PaintSceneOf(scene, words, {{place.min.x, place.Max().y - height}, {width, height}});
  });
}

// Paints a little scene for a task, which runs softly into the card on its right. Pages put this
// picture on the left end of a card. `words` are the task's quality, its name, and what the player
// has to do. The last word that has a scene decides which one it is, since what he has to do comes
// last. The sky has the colour of the quality.
void PaintTaskOnCard(Brush& brush, std::string_view words) {
  const Vec2 size = brush.Size();
  // Returns how opaque a point is, if everything from this part of the width on fades slowly.
  const auto fadeFrom = [=](float part, float x) {
    return 1 - SmoothStep((x / size.x - part) / (1 - part));
  };
  // The card has a line which steps inwards at the corners. The scene has the same corners on its
  // left, so that it doesn't cover the line. Those on its right are beyond the picture.
  constexpr float step = 6.2f;
  const auto place = SteppedBox({{0, 0}, size + Vec2{step, 0}}, step);
  const Color color = ColorOfQuality(words);  // only reads the quality, which is the first word
  const Color above = Mix(color, paper, 0.3f), below = Mix(color, paper, 0.8f);
  brush.Fill(place, [=](float x, float y) {
    return WithOpacity(Mix(above, below, y / size.y), fadeFrom(0.35f, x));
  });
  Layer scene(brush);
  Brush onScene = scene.Painter();
  const float width = 0.86f * size.x, height = 0.95f * width;  // the shape of these drawings
  PaintSceneOf(onScene, words, {{-2, size.y - height}, {width, height}});
  // What the player looks at is in the middle of the scene, so it fades later than the sky.
  brush.Fill(place, [&](float x, float y) {
    return WithOpacityTimes(scene.At({x, y}), fadeFrom(0.6f, x));
  });
}
