#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Component.h"

namespace ZR {

using ZRSCallback = std::function<void()>;

// Shows pictures one after the other, as often as it is told, and says where it is:
//
//   runner.Sprites = …;
//   runner.InitFrameAnimation(0.5f, true).SetLoop(3).AddKeyEvent(4, [this] { Step(); });
//   runner.onComplete = [this] { Arrive(); };
//
// The callbacks go with the animation, so they may refer to the panel that it stands in.
class ZRSpriteAnimation final : public Component {
 public:
  std::vector<std::string> Sprites;  // before InitFrameAnimation

  // Forgets all that was set. One cycle lasts _fps seconds.
  ZRSpriteAnimation& InitFrameAnimation(float _fps, bool _AutoPlaying);
  ZRSpriteAnimation& SetLoop(int cycles);  // -1: for ever
  ZRSpriteAnimation& SetFoward(bool btrue);
  ZRSpriteAnimation& SetPingPang(bool bTure);  // every second cycle runs backwards
  ZRSpriteAnimation& SetAutoPlaying(bool bTure);
  ZRSpriteAnimation& SetisFinishDetroy(bool bTure);  // after the last cycle it is hidden
  ZRSpriteAnimation& SetFinishEndKey(bool bTrue);    // pauses at the end of the present cycle
  ZRSpriteAnimation& SetFps(float fps);
  ZRSpriteAnimation& AddKeyEvent(int _keyIndex, ZRSCallback _func);
  ZRSpriteAnimation& RemoveEvent(int _keyIndex);

  void Play();
  void Rewind() { Play(); }
  void Pause();
  void Stop();  // and hides it
  void Clear();
  bool ISPlaying() const { return isPlaying; }

  ZRSCallback onStart, onPause, onStop;
  ZRSCallback onUpdate;        // in every frame
  ZRSCallback onPlay;          // when the last picture shows
  ZRSCallback onStepComplete;  // after each cycle of a loop
  ZRSCallback onComplete;      // after the last one
  ZRSCallback onKill;          // when it is hidden for good

 private:
  void OnFrame(float seconds) override;
  void Advance();
  void EndCycle();
  void ForgetCallbacks();
  int Count() const { return static_cast<int>(Sprites.size()) - 1; }
  int StartKey() const { return Foward ? -1 : static_cast<int>(Sprites.size()); }
  int EndKey() const { return Foward ? Count() : 0; }

  float secondsEach = 0, deltaTime = 0;
  bool Foward = true, isPlaying = false, Loop = false, PingPang = false, isFinishDetroy = false,
       finishEndKey = false;
  int Key = -1, times = 0;
  std::map<int, ZRSCallback> keyEvent;
};

}  // namespace ZR
