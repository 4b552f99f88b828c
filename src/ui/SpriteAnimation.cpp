#include "ui/SpriteAnimation.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/SceneObject.h"
#include "ui/Template.h"

void AddSpriteAnimation() {
  Template::AddComponent("SpriteAnimation", [](SceneObject& object, const pugi::xml_node& element) {
    auto& animation = object.Add<SpriteAnimation>();
    std::istringstream frames(element.attribute("frames").as_string());
    for (std::string frame; std::getline(frames, frame, '|');)
      animation.SpriteFrames.push_back(frame);
    animation.FPS = element.attribute("fps").as_float(animation.FPS);
    animation.Loop = element.attribute("loop").as_bool();
    animation.pingpang = element.attribute("back").as_bool();
    animation.AutoPlay = element.attribute("auto").as_bool();
    animation.isFinishDetroy = element.attribute("once").as_bool();
  });
}

void SpriteAnimation::Stop() {
  mCurFrame = 0;
  SetSprite(0);
  isPlaying = false;
}

void SpriteAnimation::Rewind() {
  Stop();
  Start(true);
}

void SpriteAnimation::SetSprite(int idx) {
  Object().GetOrAdd<Picture>().SetName(SpriteFrames.at(idx));
}

void SpriteAnimation::OnFirstFrame() {
  if (AutoPlay) Play();
}

// Shows the next picture of the animation when it is due.
void SpriteAnimation::OnFrame(float seconds) {
  const int count = static_cast<int>(SpriteFrames.size());
  if (isFinishDetroy && count > 0 && mCurFrame >= count - 1) return Object().Destroy();
  if (!isPlaying || count == 0) return;
  mDelta += seconds;
  if (mDelta <= 1 / FPS) return;
  mDelta = 0;
  mCurFrame += Foward ? 1 : -1;
  const bool isOver = mCurFrame < 0 || mCurFrame >= count;
  if (isOver && !StartAgain()) return;
  SetSprite(mCurFrame);
}

// Called after the last picture. If Loop is true, the animation starts again. If pingpang is also
// true, it now runs in the other direction. Otherwise it stops, and this returns false.
bool SpriteAnimation::StartAgain() {
  isPlaying = Loop;
  if (!Loop) return false;
  if (pingpang) Foward = !Foward;
  mCurFrame = Foward ? 0 : static_cast<int>(SpriteFrames.size()) - 1;
  return true;
}

// Called when an object is cloned. The copy gets the settings, but not the animation's progress.
void SpriteAnimation::CopyFrom(const Component& original) {
  const auto& from = static_cast<const SpriteAnimation&>(original);
  FPS = from.FPS;
  SpriteFrames = from.SpriteFrames;
  Foward = from.Foward;
  AutoPlay = from.AutoPlay;
  Loop = from.Loop;
  pingpang = from.pingpang;
  isFinishDetroy = from.isFinishDetroy;
}

void XinShowAnimation::OnFrame(float seconds) {
  if (IsPlaying() && mCurFrame >= 28) {
    Stop();
    handedOver.Fire();
  }
  SpriteAnimation::OnFrame(seconds);
}
