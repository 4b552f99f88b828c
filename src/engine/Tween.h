#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/Geometry.h"

class Gauge;
class SceneObject;
class Text;

// How a value gets from one end to the other. In… starts slowly, Out… settles slowly.
enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InBack,
  OutBack,  // goes a little too far
  OutBounce,
  OutElastic,
};

// A value on its way. It begins with the next frame from what is there then, and ends with what it
// moves:
//
//   FadeTo(title, 0, 0.3f).Then({this, &TitlePanel::Hide});
//
// This is only the handle; nobody has to keep it.
class Tween {
 public:
  Tween& SetEase(Ease ease);  // OutCubic unless set
  Tween& SetDelay(float seconds);
  // Back and forth: every second round runs backwards.
  Tween& SetLoops(int rounds, bool backAndForth = false);
  Tween& Then(Callback<> done);  // not when it is stopped

  bool IsRunning() const;
  void Stop();
  void Finish();  // goes to its end at once

  static constexpr int forever = -1;

  struct State;
  struct Maker;

 protected:
  friend class Sequence;
  std::shared_ptr<State> state;
};

// Another one that changes the same thing takes the place of the first, which is never done.
Tween FadeTo(SceneObject& object, float alpha, float seconds);
Tween MoveTo(SceneObject& object, Vec2 position, float seconds);
Tween ResizeTo(SceneObject& object, Vec2 size, float seconds);
Tween ScaleTo(SceneObject& object, float scale, float seconds);
Tween TurnTo(SceneObject& object, float degrees, float seconds);
Tween SlideTo(Gauge& gauge, float value, float seconds);
Tween TypeText(Text& text, std::string value, float seconds);  // character by character
Tween Shake(SceneObject& object, float strength, float seconds, int perSecond = 10);

// Stops all that moves this object.
void StopTweens(const SceneObject& object);

// Tweens one after the other:
//
//   Sequence(this)
//       .Append(ScaleTo(seal, 1.2f, 0.1f))
//       .Join(FadeTo(glow, 1, 0.1f))       // together with the one before
//       .Wait(0.25f)
//       .Call({this, &SealPanel::Press})
//       .Insert(0.1f, FadeTo(light, 0, 0.3f))  // at that time from the start
//       .SetLoops(3);
class Sequence : public Tween {
 public:
  explicit Sequence(Living* owner);

  Sequence& Append(const Tween& next);
  Sequence& Join(const Tween& beside);
  Sequence& Insert(float at, const Tween& tween);
  Sequence& Wait(float seconds);
  Sequence& Call(Callback<> work);

 private:
  void Add(float at, std::shared_ptr<State> tween, Callback<> call);

  float lastBegin = 0;
};

// All tweens of a stage.
class Tweens {
 public:
  void Advance(float seconds);
  void StopAll(const SceneObject& moved);

 private:
  friend struct Tween::State;
  friend struct Tween::Maker;
  friend class Sequence;
  void MakeWayFor(const Tween::State& coming);

  std::vector<std::shared_ptr<Tween::State>> running;
};
