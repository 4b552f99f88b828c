#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/Picture.h"

// Shows a list of pictures one after the other on its object.
class SpriteAnimation : public Component {
 public:
  float FPS = 5;
  std::vector<std::string> SpriteFrames;
  bool Foward = true;
  bool AutoPlay = false;        // starts by itself
  bool Loop = false;            // again from the other end
  bool pingpang = false;        // or rather back the way it came
  bool isFinishDetroy = false;  // the object goes with the last picture

  void Play() { Start(true); }
  void PlayReverse() { Start(false); }
  void Pause() { isPlaying = false; }
  void Resume() { isPlaying = true; }
  void Stop();    // shows the first picture
  void Rewind();  // and goes on from there
  void SetSprite(int idx);
  bool IsPlaying() const { return isPlaying; }

  // The pictures of an atlas whose names are numbered: start03 to start12.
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

// On the map the pictures are the same.
using SpriteEffect = SpriteAnimation;

// The pointer of the guide. After its 28th picture it rests, and the spotlight takes over.
class XinShowAnimation final : public SpriteAnimation {
 public:
  Event<> handedOver;

 protected:
  void OnFrame(float seconds) override;
};

// <SpriteAnimation frames="flash|burst" fps="8" loop="true" back="true" auto="true" once="true"/>,
// for Template::AddComponent. `back` turns at the ends, `once` destroys the object after the last.
void AddSpriteAnimation();
