/*
 * Dragging, wheeling and scrolling to a place all end in MoveTo, which limits how far the first
 * child moves. Position (0, 0) centres the child. The limits depend on its scale, so SetZoom moves
 * it again.
 */
#include "engine/MapView.h"

#include <algorithm>
#include <cmath>

#include "engine/SceneObject.h"
#include "engine/TouchArea.h"

// The player can drag the map. The wheel zooms it, or scrolls it if it has only one size.
void MapView::OnCreate() {
  auto& area = Object().GetOrAdd<TouchArea>();
  const auto drag = [this](Vec2 way) {
    if (movesOnlySideways) way.y = 0;
    MoveTo(Content().GetPlacement().position + way);
  };
  area.dragged.Add({this, drag});
  area.wheeled.Add({this, [this, drag](float steps) {
                      constexpr float wheelStep = 60;
                      if (leastZoom == mostZoom) return drag({0, -wheelStep * steps});
                      SetZoom(std::clamp(Zoom() * std::pow(1.1f, steps), leastZoom, mostZoom));
                    }});
}

SceneObject& MapView::Content() const {
  return *Object().Children().at(0);
}

float MapView::Zoom() const {
  return Content().Scale();
}

void MapView::SetZoom(float value) {
  // At (100, 0), doubling the zoom gives (200, 0), so the same point stays in the middle unless
  // the limits shift it. MoveTo comes last because it needs the new scale.
  const float change = value / Content().Scale();
  Content().SetScale(value);
  MoveTo(Content().GetPlacement().position * change);
}

void MapView::ShowPoint(Vec2 point) {
  MoveTo(point * -Content().Scale());
}

void MapView::Reveal(const SceneObject& object) {
  const Vec2 wanted = object.ScreenRect().Center();
  const Rect view = Object().ScreenRect();
  if (!view.Contains(wanted)) MoveTo(Content().GetPlacement().position + view.Center() - wanted);
}

float MapView::OpacityAtEdge(const SceneObject& object) const {
  const Rect view = Object().ScreenRect(), place = object.ScreenRect();
  const Vec2 outside{std::max(view.min.x - place.min.x, place.Max().x - view.Max().x),
                     std::max(view.min.y - place.min.y, place.Max().y - view.Max().y)};
  constexpr float mostOutside = 0.22f;  // of its width or height; then nothing is left
  // Negative while the object is inside. With 11 of 100 units outside, 0.11 / 0.22 leaves half the
  // opacity.
  const float part = std::max(outside.x / place.size.x, outside.y / place.size.y);
  return std::clamp(1 - part / mostOutside, 0.0f, 1.0f);
}

void MapView::MoveTo(Vec2 position) {
  // At scale 1, content 1000 wide in a view of 600 can move 200 either way. Smaller content gives
  // a negative value, which `keep` raises to 0, so it stays centred.
  const Vec2 spare = (Content().Size() * Content().Scale() - Object().Size()) * 0.5f;
  const auto keep = [](float value, float most) {
    return std::clamp(value, -std::max(most, 0.0f), std::max(most, 0.0f));
  };
  Content().SetPosition({keep(position.x, spare.x), keep(position.y, spare.y)});
}
