#pragma once

// Shows red dots on buttons to which the player should pay attention. Each reason for a dot has a
// number, the key.
class RedDotConfig {
 public:
  static void Init();  // call it when the tables are loaded
  static void Enter(int key);
  static void Leave(int key);
  static bool Contains(int key);
  static void clear();

  // Call this function when a panel has been opened, so that its buttons get their red dots.
  static void PlaceMissing();
};
