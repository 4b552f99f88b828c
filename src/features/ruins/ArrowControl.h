#pragma once

#include "engine/Component.h"

// The direction of a step in a ruin, with the numbers that the server uses.
enum class DoMoveDirection { None, Up, Left, Down, Right };

// An arrow beside the player's figure that shows the direction of his last step.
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
