#pragma once

// Shows red dots on buttons behind which something waits. Each reason has a key.
class RedDotConfig {
 public:
  static void Init();  // call it when the tables are loaded
  static void Enter(int key);
  static void Leave(int key);
  static bool Contains(int key);
  static void clear();

  // Adds the missing dots to the buttons of a panel that was just opened.
  static void PlaceMissing();
};
