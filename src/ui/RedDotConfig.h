#pragma once

// Shows red dots on buttons behind which something waits for the player. Each reason for a dot has
// a key. The tables "redDotPoolData" and "redDotData" list the buttons for each key. If several
// keys mark the same button, its dot stays until the last of them is removed.
class RedDotConfig {
 public:
  static void Init();  // call it when the tables are loaded
  static void Enter(int key);
  static void Leave(int key);
  static bool Contains(int key);
  static void clear();

  // Adds the dots for buttons that didn't exist before, because their panel has only just been
  // opened.
  static void PlaceMissing();
};
