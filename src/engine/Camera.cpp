/*
 * Scales places by `unit` from the centre of the camera's own object, which moves to scroll the
 * view.
 */
#include "engine/Camera.h"

#include "engine/SceneObject.h"

void Camera::LookAt(Vec2 point) {
  // The world moves against the view: for (2, 0), x becomes -227.2.
  Object().SetPosition(point * -unit);
}

void Camera::Place(SceneObject& object, Vec2 point) const {
  object.SetPosition(point * unit);
}

Vec2 Camera::PlaceOf(const SceneObject& object) {
  return object.GetPlacement().position * (1 / unit);
}

Vec2 Camera::ToScreen(Vec2 point) const {
  return Object().ScreenRect().Center() + point * unit;
}

Vec2 Camera::FromScreen(Vec2 onScreen) const {
  return (onScreen - Object().ScreenRect().Center()) * (1 / unit);
}
