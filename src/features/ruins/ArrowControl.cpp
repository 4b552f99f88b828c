#include "features/ruins/ArrowControl.h"

#include "engine/SceneObject.h"

namespace {

constexpr float cell = 64;  // the width of a cell of the map, in the units of SetPosition

// How an arrow for each DoMoveDirection is turned, and which way it slides.
struct Way {
  float angle;
  Vec2 direction;
};
constexpr Way ways[] = {{0, {}}, {180, {0, 1}}, {270, {-1, 0}}, {0, {0, -1}}, {90, {1, 0}}};

}  // namespace

void ArrowControl::OnCreate() {
  Object().SetActive(false);
}

// Shows the arrow beside the figure. OnFrame then lets it slide towards the next cell and fade.
void ArrowControl::SetDir(DoMoveDirection dir) {
  const Way& way = ways[static_cast<size_t>(dir)];
  const Vec2 nextCell = way.direction * cell;
  Object().SetRotation(way.angle);
  constexpr float begin = 0.6f, end = 1.2f;  // as shares of the way to the next cell
  Object().SetPosition(nextCell * begin);
  to = nextCell * end;
  Object().SetAlpha(1);
  Object().SetActive(true);
  timer = 0;
}

void ArrowControl::OnFrame(float seconds) {
  const Vec2 at = Object().GetPlacement().position;
  Object().SetPosition(at + (to - at) * std::min(1.0f, speed01 * seconds));
  Object().SetAlpha(Object().Alpha() * (1 - std::min(1.0f, speed02 * seconds)));
  if ((timer += seconds) >= time) Object().SetActive(false);
}
