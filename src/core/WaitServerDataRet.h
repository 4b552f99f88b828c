#pragma once

// The overlay that says that the server is being asked.
class WaitServerDataRet {
 public:
  static void Show(bool closesItself = false);
  static void Hide();  // a moment later, so that it doesn't flicker
  static void ForceHide();
};

// Dims the game while a purchase or the like is on its way.
class MaskBgPanel {
 public:
  static void Show();
  static void Hide();
};
