#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/Component.h"

class Text;

// Shows the frame rate and the used memory, and writes outLog.txt. Only test versions contain it.
class DebugView final : public Component {
 public:
  static inline Ref<DebugView> _instance;
  ~DebugView() override;

  static float GetUsedMemoryMB();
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
