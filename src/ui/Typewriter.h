#pragma once

#include "engine/Tween.h"
#include "ui/Widgets.h"

// Writes a text character by character, as in the dialogs of the story:
//
//   writer.EnterTypeWriter(line, words, {this, &DialogPanel::ShowNext});
//   if (writer.IsTyping()) return writer.Finish();   // the player taps
class Typewriter {
 public:
  // Writes the text `world` with `speed` letters per second, and then runs `action`.
  void EnterTypeWriter(const Label& label, const std::string& world, Callback<> action = {},
                       int speed = 10);
  void Finish() { tween.Finish(); }
  void LeaveTypeWriter() { tween.Stop(); }
  bool IsTyping() const { return tween.IsRunning(); }

 private:
  Tween tween;
};
