#pragma once

#include "engine/Component.h"

// A frame through which the player sees a part of something larger, its first child. He drags it
// about; the edges stay outside of the frame.
class MapView final : public Component {
 public:
  float Zoom() const;
  void SetZoom(float value);              // keeps what is in the middle
  float leastZoom = 0.25f, mostZoom = 4;  // for the mouse wheel
  // Brings that point of the child, measured from its middle, as near to the middle as it can.
  void ShowPoint(Vec2 point);
  // Brings an object that is out of sight into the middle.
  void Reveal(const SceneObject& object);
  bool movesOnlySideways = false;

 protected:
  void OnCreate() override;
  bool ClipsChildren() const override { return true; }

 private:
  SceneObject& Content() const;
  void MoveTo(Vec2 position);
};
