#pragma once

// The overlay that is shown while the client waits for the server.
class WaitServerDataRet {
 public:
  static void Show(bool closesItself = false);
  static void Hide();  // after a moment, so that it doesn't flicker between two requests
  static void ForceHide();
};

// Dims the game while a purchase or something similar is under way.
class MaskBgPanel {
 public:
  static void Show();
  static void Hide();
};
