#pragma once

#include "engine/Component.h"

// Shows a part of a world that is larger than the screen, such as a map.
class Camera final : public Component {
 public:
  static constexpr float unit = 113.6f;  // a unit of the world, in units of the screen

  void LookAt(Vec2 point);  // puts this point in the middle of the screen
  void Place(SceneObject& object, Vec2 point) const;
  static Vec2 PlaceOf(const SceneObject& object);

  Vec2 ToScreen(Vec2 point) const;
  Vec2 FromScreen(Vec2 onScreen) const;
};
