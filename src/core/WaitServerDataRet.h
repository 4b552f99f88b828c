#pragma once

// An overlay that blocks all taps while the client waits for the server.
class WaitServerDataRet {
 public:
  static void Show(bool closesItself = false);
  static void Hide();  // after a short time, so that it doesn't flicker between two requests
  static void ForceHide();
};

// A small sign for a player who waits for a reply. It doesn't block the game.
class AwaitedSign {
 public:
  static void Set(bool isAwaited);
};

// Darkens the screen until the server replies to a request sent with ShowMask().
class MaskBgPanel {
 public:
  static void Show();
  static void Hide();
};
