#include "spare/ZRSpriteAnimation.h"

#include "engine/Picture.h"
#include "engine/SceneObject.h"

namespace ZR {

namespace {

// The parameter is a copy, because the callback may replace the original while it runs.
void Run(ZRSCallback callback) {
  if (callback) callback();
}

}  // namespace

// Gives all settings their usual values, so that the object can be used for another animation.
// Despite its name, `_fps` is how many seconds one cycle of all pictures takes.
ZRSpriteAnimation& ZRSpriteAnimation::InitFrameAnimation(float _fps, bool _AutoPlaying) {
  PingPang = Loop = isFinishDetroy = finishEndKey = false;
  Foward = true;
  times = 1;
  ReturnToStart();
  ForgetCallbacks();
  Object().SetActive(true);
  return SetFps(_fps).SetAutoPlaying(_AutoPlaying);
}

ZRSpriteAnimation& ZRSpriteAnimation::SetLoop(int cycles) {
  Loop |= cycles == -1;
  times = cycles == -1 ? std::numeric_limits<int>::max() : cycles;
  return *this;
}

ZRSpriteAnimation& ZRSpriteAnimation::SetFoward(bool btrue) {
  Foward = btrue;
  Key = StartKey();
  return *this;
}

ZRSpriteAnimation& ZRSpriteAnimation::SetPingPang(bool bTure) {
  PingPang = bTure;
  Loop |= bTure;
  return *this;
}

ZRSpriteAnimation& ZRSpriteAnimation::SetFps(float fps) {
  secondsEach = Sprites.empty() ? 0 : fps / static_cast<float>(Sprites.size());
  return *this;
}

ZRSpriteAnimation& ZRSpriteAnimation::AddKeyEvent(int _keyIndex, ZRSCallback _func) {
  keyEvent[_keyIndex] = std::move(_func);
  return *this;
}

ZRSpriteAnimation& ZRSpriteAnimation::RemoveEvent(int _keyIndex) {
  keyEvent.erase(_keyIndex);
  return *this;
}

void ZRSpriteAnimation::Play() {
  isPlaying = true;
  Run(onStart);
  Key = StartKey();
}

void ZRSpriteAnimation::Pause() {
  isPlaying = false;
  Run(onPause);
}

void ZRSpriteAnimation::Stop() {
  isPlaying = false;
  ReturnToStart();
  Run(onStop);
  Object().SetActive(false);
}

void ZRSpriteAnimation::ReturnToStart() {
  Key = StartKey();
  deltaTime = 0;
}

void ZRSpriteAnimation::Clear() {
  ReturnToStart();
  ForgetCallbacks();
  Sprites.clear();
}

void ZRSpriteAnimation::ForgetCallbacks() {
  onStart = onPause = onStop = onUpdate = onPlay = onStepComplete = onComplete = onKill = nullptr;
  keyEvent.clear();
}

// Shows the next picture when it is due. After a slow frame the animation doesn't catch up.
void ZRSpriteAnimation::OnFrame(float seconds) {
  if (!isPlaying || Sprites.empty()) return;
  deltaTime += seconds;
  if (deltaTime >= secondsEach) {
    deltaTime = 0;
    Advance();
  }
  Run(onUpdate);
}

// Shows the next picture, or the previous one if the animation runs backwards. `Key` is its index.
// onPlay announces the picture with the highest index, in both directions. It may restart the
// animation, and so may the events of single pictures. That changes `Key`, but not what is due now.
void ZRSpriteAnimation::Advance() {
  Key += Foward ? 1 : -1;
  const int due = Key;
  if (due == LastOfSprites()) Run(onPlay);
  const bool exists = due >= 0 && due <= LastOfSprites();  // onPlay may have removed the pictures
  if (!exists) return;
  Object().GetOrAdd<Picture>().SetName(Sprites[due]);
  if (const auto event = keyEvent.find(due); event != keyEvent.end()) Run(event->second);
  const bool hasRestarted = Key != due;
  if (!hasRestarted && due == EndKey()) EndCycle();
}

// Called after the last picture of a cycle. `times` cycles are left, with this one. If it was 0
// from the start, they never end. With finishEndKey, the animation pauses here after every cycle.
void ZRSpriteAnimation::EndCycle() {
  if (PingPang) Foward = !Foward;  // the next cycle runs in the other direction
  if (Loop) Run(onStepComplete);   // `times` alone decides whether another cycle follows
  --times;
  if (times == 0) Finish();
  if (finishEndKey)
    Pause();
  else
    ReturnToStart();  // also after the last cycle, so that the animation can be played again
}

// Ends the animation. If isFinishDetroy is set, also hides the object.
void ZRSpriteAnimation::Finish() {
  isPlaying = false;
  Run(onComplete);
  if (!isFinishDetroy) return;
  Run(onKill);
  ForgetCallbacks();
  Object().SetActive(false);
}

}  // namespace ZR
