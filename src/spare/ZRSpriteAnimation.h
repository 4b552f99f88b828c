#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Component.h"

namespace ZR {

using ZRSCallback = std::function<void()>;

// Shows a series of pictures, and calls functions on the way:
//
//   runner.Sprites = …;
//   runner.InitFrameAnimation(0.5f, true).SetLoop(3).AddKeyEvent(4, [this] { Step(); });
//   runner.onComplete = [this] { Arrive(); };
class ZRSpriteAnimation final : public Component {
 public:
  std::vector<std::string> Sprites;  // set them before InitFrameAnimation

  // Despite its name, `_fps` is how many seconds one cycle of all pictures takes.
  ZRSpriteAnimation& InitFrameAnimation(float _fps, bool _AutoPlaying);
  ZRSpriteAnimation& SetLoop(int cycles);  // -1: for ever
  ZRSpriteAnimation& SetFoward(bool btrue);
  ZRSpriteAnimation& SetPingPang(bool bTure);  // every second cycle runs backwards
  ZRSpriteAnimation& SetAutoPlaying(bool bTure) { return Set(isPlaying, bTure); }
  // Hides the object after the last cycle.
  ZRSpriteAnimation& SetisFinishDetroy(bool bTure) { return Set(isFinishDetroy, bTure); }
  // Pauses at the end of the present cycle.
  ZRSpriteAnimation& SetFinishEndKey(bool bTrue) { return Set(finishEndKey, bTrue); }
  ZRSpriteAnimation& SetFps(float fps);
  ZRSpriteAnimation& AddKeyEvent(int _keyIndex, ZRSCallback _func);
  ZRSpriteAnimation& RemoveEvent(int _keyIndex);

  void Play();
  void Rewind() { Play(); }
  void Pause();
  void Stop();  // also hides the object
  void Clear();
  bool ISPlaying() const { return isPlaying; }

  ZRSCallback onStart, onPause, onStop;
  ZRSCallback onUpdate;        // in every frame
  ZRSCallback onPlay;          // before the last of Sprites is shown, also if it comes first
  ZRSCallback onStepComplete;  // after each cycle of a loop
  ZRSCallback onComplete;      // after the last cycle
  ZRSCallback onKill;          // after onComplete, when SetisFinishDetroy hides the object

 private:
  ZRSpriteAnimation& Set(bool& setting, bool value) {
    setting = value;
    return *this;
  }
  void OnFrame(float seconds) override;
  void Advance();
  void EndCycle();
  void Finish();
  void ForgetCallbacks();
  void ReturnToStart();
  int LastOfSprites() const { return static_cast<int>(Sprites.size()) - 1; }
  // One step before the first picture, because Advance begins with a step.
  int StartKey() const { return Foward ? -1 : static_cast<int>(Sprites.size()); }
  int EndKey() const { return Foward ? LastOfSprites() : 0; }

  float secondsEach = 0, deltaTime = 0;
  bool Foward = true, isPlaying = false, Loop = false, PingPang = false, isFinishDetroy = false,
       finishEndKey = false;
  int Key = -1;   // the index of the picture that is shown
  int times = 0;  // how many cycles are left
  std::map<int, ZRSCallback> keyEvent;
};

}  // namespace ZR
