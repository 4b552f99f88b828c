#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Picture.h"

// An animation that shows several pictures one after the other.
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

  // Uses the numbered pictures of an atlas, for example from start03 to start12.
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
  bool TurnAtEnd();

  bool isPlaying = false;
  float mDelta = 0;
};

// Another name for the same class. Nothing uses it yet.
using SpriteEffect = SpriteAnimation;

// The pointer that shows the player where to tap in the tutorial.
class XinShowAnimation final : public SpriteAnimation {
 public:
  Event<> handedOver;

 protected:
  void OnFrame(float seconds) override;
};

// Lets the XML templates of panels contain this element:
//
//   <SpriteAnimation frames="flash|burst" fps="8" loop="true" back="true" auto="true" once="true"/>
//
// back stands for pingpang, auto for AutoPlay, and once for isFinishDetroy.
void AddSpriteAnimation();
