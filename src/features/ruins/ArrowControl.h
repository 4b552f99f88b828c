#pragma once

#include "engine/Component.h"

// The direction of a step on the map of a ruin.
enum class DoMoveDirection { None, Up, Left, Down, Right };

// The arrow beside the player's figure. It slides in the direction of a step and fades.
class ArrowControl final : public Component {
 public:
  void SetDir(DoMoveDirection dir);

 protected:
  void OnCreate() override;
  void OnFrame(float seconds) override;

 private:
  static constexpr float time = 1.5f;
  static constexpr float speed01 = 2, speed02 = 5;  // how fast it slides, and how fast it fades
  Vec2 to;
  float timer = 0;
};
