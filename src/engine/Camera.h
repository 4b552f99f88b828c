#pragma once

#include "engine/Component.h"

// Looks at a world: the objects below its own stand at points of that world, and move on the screen
// when the camera does. One unit of the world is 113.6 of the screen, so the screen is 10 high.
class Camera final : public Component {
 public:
  static constexpr float unit = 113.6f;

  void LookAt(Vec2 point);  // puts it in the middle
  void Place(SceneObject& object, Vec2 point) const;
  static Vec2 PlaceOf(const SceneObject& object);

  Vec2 ToScreen(Vec2 point) const;
  Vec2 FromScreen(Vec2 onScreen) const;
};
