#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/Geometry.h"

class Gauge;
class SceneObject;
class Text;

// How a value changes: In… starts slowly, Out… ends slowly. OutBack goes too far and comes back.
enum class Ease { Linear, OutSine, InOutSine, InQuad, OutQuad, OutCubic, OutBack };

// Changes the look or position of an object little by little:
//
//   FadeTo(title, 0, 0.3f).Then({this, &TitlePanel::Hide});
//
// Keep the Tween only if you want to stop it.
class Tween {
 public:
  Tween& SetEase(Ease ease);  // OutCubic by default
  Tween& SetDelay(float seconds);
  // With backAndForth every second round runs backwards. `rounds` may be `forever`.
  Tween& SetLoops(int rounds, bool backAndForth = false);
  Tween& Then(Callback<> done);  // called at the end, but not after Stop

  bool IsRunning() const;
  void Stop();
  void Finish();  // jumps to the end

  static constexpr int forever = -1;

  struct State;
  struct Maker;

 protected:
  friend class Sequence;
  std::shared_ptr<State> state;
};

// A new tween stops a running one that changes the same property of the object.
Tween FadeTo(SceneObject& object, float alpha, float seconds);
Tween MoveTo(SceneObject& object, Vec2 position, float seconds);
Tween ResizeTo(SceneObject& object, Vec2 size, float seconds);
Tween ScaleTo(SceneObject& object, float scale, float seconds);
Tween TurnTo(SceneObject& object, float degrees, float seconds);
Tween SlideTo(Gauge& gauge, float value, float seconds);
Tween TypeText(Text& text, std::string value, float seconds);  // character by character
Tween Shake(SceneObject& object, float strength, float seconds, int perSecond = 10);

void StopTweens(const SceneObject& object);

// Runs tweens one after the other:
//
//   Sequence(this)
//       .Append(ScaleTo(seal, 1.2f, 0.1f))
//       .Join(FadeTo(glow, 1, 0.1f))       // starts together with the one before
//       .Wait(0.25f)
//       .Call({this, &SealPanel::Press})
//       .Insert(0.1f, FadeTo(light, 0, 0.3f))  // starts after 0.1 seconds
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

// All running tweens.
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
