#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Picture.h"

class SpriteAnimation : public Component {
 public:
  float FPS = 5;
  std::vector<std::string> SpriteFrames;
  bool Foward = true;
  bool AutoPlay = false;        // starts when the object is created
  bool Loop = false;            // starts again after the last picture
  bool pingpang = false;        // goes back from the last picture to the first
  bool isFinishDetroy = false;  // destroys the object after the last picture

  void Play() { Start(true); }
  void PlayReverse() { Start(false); }
  void Pause() { isPlaying = false; }
  void Resume() { isPlaying = true; }
  void Stop();    // returns to the first picture
  void Rewind();  // starts again from the first picture
  void SetSprite(int idx);
  bool IsPlaying() const { return isPlaying; }

  // Uses pictures with consecutive numbers in their names, for example from start03 to start12.
  void InitSpriteList(const std::string& atlas, const std::string& startName, int startIndex,
                      int endIndex, float fps);

 protected:
  void OnFirstFrame() override;
  void OnFrame(float seconds) override;
  void CopyFrom(const Component& original) override;

  int mCurFrame = 0;

 private:
  void Start(bool forward) {
    isPlaying = true;
    Foward = forward;
  }
  bool StartAgain();

  bool isPlaying = false;
  float mDelta = 0;
};

using SpriteEffect = SpriteAnimation;

// An animation for the tutorial. It plays where the player should tap, before the place flashes.
class XinShowAnimation final : public SpriteAnimation {
 public:
  Event<> handedOver;

 protected:
  void OnFrame(float seconds) override;
};

// Lets XML templates contain animations, which show one picture after the other:
//
//   <SpriteAnimation frames="firework 0|firework 1" fps="8" auto="true" loop="true"/>
//
// `frames` names the pictures, and `auto` starts the animation by itself. back="true" plays every
// second repetition backwards. once="true" in place of `loop` destroys the object at the end.
void AddSpriteAnimation();
