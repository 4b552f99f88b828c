#pragma once

#include "engine/Component.h"

// Shows a part of a world that is larger than the screen, such as a map. The children of the
// camera's object have positions in that world, and move on the screen when the camera moves. One
// unit of the world is 113.6 units of the screen, so a screen of the usual height shows 10 of them.
class Camera final : public Component {
 public:
  static constexpr float unit = 113.6f;

  void LookAt(Vec2 point);  // puts this point in the middle of the screen
  void Place(SceneObject& object, Vec2 point) const;
  static Vec2 PlaceOf(const SceneObject& object);

  Vec2 ToScreen(Vec2 point) const;
  Vec2 FromScreen(Vec2 onScreen) const;
};
