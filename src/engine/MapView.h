#pragma once

#include "engine/Component.h"

// Lets the player drag and zoom its first child, such as a large map.
class MapView final : public Component {
 public:
  float Zoom() const;
  void SetZoom(float value);              // the point in the middle stays there
  float leastZoom = 0.25f, mostZoom = 4;  // limits for the mouse wheel
  // Scrolls a point of the map to the middle of the view. (0, 0) is the middle of the map.
  void ShowPoint(Vec2 point);
  void Reveal(const SceneObject& object);  // moves it to the middle if it is out of sight
  // Returns how opaque something should be: the more of it is out of sight, the less.
  float OpacityAtEdge(const SceneObject& object) const;
  bool movesOnlySideways = false;

 protected:
  void OnCreate() override;
  bool ClipsChildren() const override { return true; }

 private:
  SceneObject& Content() const;
  void MoveTo(Vec2 position);
};
