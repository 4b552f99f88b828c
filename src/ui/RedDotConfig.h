#pragma once

// Shows red dots on buttons that need the player's attention. Each reason has its own key.
class RedDotConfig {
 public:
  static void Init();  // call it when the tables are loaded
  static void Enter(int key);
  static void Leave(int key);
  static bool Contains(int key);
  static void clear();
  static void PlaceMissing();  // call it when a panel has been opened, so that it gets its dots
};
