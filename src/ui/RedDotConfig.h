#pragma once

// The red dots on buttons behind which something waits. Each kind of notice has a key; the tables
// "redDotPoolData" and "redDotData" say which buttons it marks. A button that several keys mark
// carries one dot, until the last of them leaves.
class RedDotConfig {
 public:
  static void Init();  // once the tables are loaded
  static void Enter(int key);
  static void Leave(int key);
  static bool Contains(int key);
  static void clear();

  // Marks the buttons of shown keys that were not there before: their panel has just opened.
  static void PlaceMissing();
};
