#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/Component.h"

class Text;

// Shows the frame rate and the used memory, and writes the log to outLog.txt. Only test versions of
// the game contain it.
class DebugView final : public Component {
 public:
  static inline Ref<DebugView> _instance;
  ~DebugView() override;

  static float GetUsedMemoryMB();
  // Remembers a message of the log. `timeKey` is the time of the message and also its key, so a
  // second message with the same time is ignored.
  static void Log(std::string text, int64_t timeKey);

 private:
  void BeforeCreate() override { _instance = this; }
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  void MakeBox();

  static inline std::deque<std::string> mLines;
  static inline std::deque<int64_t> timeKeyList;

  struct Capture;
  std::shared_ptr<Capture> capture;
  Ref<Text> fps, memory;
  int mFrames = 0;
  float mTimeLeft = 0, mAccum = 0;
};
