#pragma once

// An overlay that blocks all taps while the client waits for the server.
class WaitServerDataRet {
 public:
  static void Show(bool closesItself = false);
  static void Hide();  // after a short time, so that it doesn't flicker between two requests
  static void ForceHide();
};

// A small sign that the client waits for the server. The player can go on playing meanwhile.
class AwaitedSign {
 public:
  static void Set(bool isAwaited);
};

// Darkens the screen while the client waits for the reply to a request that has called ShowMask().
class MaskBgPanel {
 public:
  static void Show();
  static void Hide();
};
