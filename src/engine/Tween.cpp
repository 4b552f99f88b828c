#include "engine/Tween.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/Backwards.h"
#include "engine/Gauge.h"
#include "engine/Stage.h"
#include "engine/Text.h"

namespace {

enum class Property { None, Alpha, Position, Size, Scale, Rotation, Value, Letters };

// Returns how far a movement has come after this part of its time. Both go from 0 to 1.
float Eased(Ease ease, float part) {
  constexpr float pi = std::numbers::pi_v<float>;
  const float left = 1 - part;
  switch (ease) {
    case Ease::Linear:
      return part;
    case Ease::OutSine:
      return std::sin(part * pi / 2);
    case Ease::InOutSine:
      return (1 - std::cos(part * pi)) / 2;
    case Ease::InQuad:
      return part * part;
    case Ease::OutQuad:
      return 1 - left * left;
    case Ease::OutCubic:
      return 1 - left * left * left;
    case Ease::OutBack:
      return 1 - left * left * (2.7f * left - 1.7f);  // goes up to 1.1 before it ends
  }
  return part;
}

}  // namespace

struct Tween::State {
  struct Part {
    float at;
    std::shared_ptr<State> tween;
    Callback<> call;
    bool isReached = false;
  };

  Ref<Living> owner;
  Property property = Property::None;
  float seconds = 0, delay = 0;
  Ease ease = Ease::OutCubic;
  int rounds = 1;
  bool isBackAndForth = false, mustSettle = false;
  std::function<void()> begin;      // called before the first `show`
  std::function<void(float)> show;  // sets the value for this part of the way, from 0 to 1
  std::vector<Part> parts;          // of a sequence, ordered by time
  std::vector<Callback<>> done;

  double time = 0;  // seconds since it was started, with the delay
  float head = 0;   // the time within the present round that a sequence has reached
  int round = 0;
  bool hasBegun = false, isOver = false;

  float Length() const {
    return rounds == forever ? std::numeric_limits<float>::infinity()
                             : delay + seconds * static_cast<float>(rounds);
  }

  void GoTo(double newTime);
  void Begin();
  void PlayRounds(double activeTime);
  int RoundAt(double activeTime) const;
  void Play(float to);
  void PlayForward(float to);
  void PlayBackward(float to);
  void RewindRound();
  void Restart() {  // begins again with the first round
    RewindRound();
    round = 0;
  }
  void End() {
    if (mustSettle && hasBegun && !isOver && owner) show(1);
    isOver = true;
    for (const Part& part : parts)
      if (part.tween) part.tween->End();
  }
};

// Shows the tween as it is at this time. It can be an earlier one: sequences can run backwards.
void Tween::State::GoTo(double newTime) {
  time = newTime;
  isOver = !owner;  // a tween ends with its owner
  const bool isWaiting = time < delay && !hasBegun;
  if (isOver || isWaiting) return;
  if (!hasBegun) Begin();
  PlayRounds(std::max(0.0, time - delay));
  if (isOver || time < Length()) return;  // a callback may have stopped it, so it isn't `done`
  isOver = true;
  for (const Callback<>& listener : std::vector(done)) listener();  // a copy: they may add others
}

void Tween::State::Begin() {
  hasBegun = true;
  Stage::Get().tweens.MakeWayFor(*this);
  if (begin) begin();
}

// Goes to this time. Earlier rounds are played to their end, so that no callback is left out. Each
// round starts over, but if the tween goes back and forth, every second one leads back.
void Tween::State::PlayRounds(double activeTime) {
  const auto playRound = [this](int number, float to) {
    const bool leadsBack = isBackAndForth && number % 2 == 1;
    Play(leadsBack ? seconds - to : to);
  };
  const int newRound = RoundAt(activeTime);
  for (; round < newRound; ++round) {
    playRound(round, /*to=*/seconds);
    if (!isBackAndForth) RewindRound();
  }
  round = newRound;  // an earlier one if the time runs backwards
  const double beginOfRound = double{seconds} * round;
  // The last frame can come after the end of the last round. The tween then stops at this end.
  playRound(round, std::min(static_cast<float>(activeTime - beginOfRound), seconds));
}

// Returns which round runs at this time. A tween that takes no time plays one in each frame.
int Tween::State::RoundAt(double activeTime) const {
  const int last = rounds == forever ? std::numeric_limits<int>::max() : rounds - 1;
  const double reached = seconds > 0 ? activeTime / seconds : round + 1.0;
  return static_cast<int>(std::min<double>(reached, last));
}

// Shows the tween as it is after this many seconds of its round. A sequence has no `show`: it plays
// its parts from `head`, the time that it had reached, to the new time.
void Tween::State::Play(float to) {
  if (show) {
    Log::Guard(*owner, "tween", [&] { show(Eased(ease, seconds > 0 ? to / seconds : 1)); });
    return;
  }
  const bool isForward = to >= head;
  head = to;
  if (isForward)
    PlayForward(to);
  else
    PlayBackward(to);
}

// Goes on with all parts of a sequence that begin before this time.
void Tween::State::PlayForward(float to) {
  for (size_t i = 0; i < parts.size() && parts[i].at <= to && !isOver; ++i) {
    const bool wasReached = std::exchange(parts[i].isReached, true);
    const Part part = parts[i];  // a copy, because callbacks may add parts to the sequence
    if (part.tween) {
      if (!part.tween->isOver) part.tween->GoTo(to - part.at);
    } else if (!wasReached) {
      part.call();
    }
  }
}

// Goes back to this time, from the last part of a sequence to the first. Its tweens take back what
// they have changed since then. Its callbacks are called again, since the time passes them again.
void Tween::State::PlayBackward(float to) {
  for (size_t i = parts.size(); i-- > 0 && !isOver;) {
    const Part part = parts[i];  // a copy, because callbacks may add parts to the sequence
    const float end = part.at + (part.tween ? part.tween->Length() : 0);
    const bool hasPlayedSince = part.isReached && end > to;
    if (!hasPlayedSince) continue;
    parts[i].isReached = part.at <= to;
    if (part.tween) {
      part.tween->isOver = false;
      part.tween->GoTo(std::max(0.0f, to - part.at));
    } else {
      part.call();
    }
  }
}

// Goes back to the beginning of a round, without calling the callbacks of a sequence.
void Tween::State::RewindRound() {
  head = 0;
  isOver = false;
  if (show && hasBegun && owner) show(Eased(ease, 0));
  // If several parts change the same value, the first of them must set it last.
  for (Part& part : Backwards(parts)) {
    if (part.tween) part.tween->Restart();
    part.isReached = false;
  }
}

Tween& Tween::SetEase(Ease ease) {
  state->ease = ease;
  return *this;
}
Tween& Tween::SetDelay(float seconds) {
  state->delay = seconds;
  return *this;
}
Tween& Tween::SetLoops(int rounds, bool backAndForth) {
  state->rounds = rounds == forever ? forever : std::max(1, rounds);
  state->isBackAndForth = backAndForth;
  return *this;
}
Tween& Tween::Then(Callback<> done) {
  state->done.push_back(std::move(done));
  return *this;
}

bool Tween::IsRunning() const {
  return state && state->owner && !state->isOver;
}
void Tween::Stop() {
  if (state) state->End();
}
void Tween::Finish() {
  if (!state || state->isOver) return;
  if (state->rounds == forever) return state->End();
  const auto finished = state;  // a callback may replace this handle
  finished->GoTo(finished->Length());
}

struct Tween::Maker {
  // Makes a tween that calls `begin` when it starts, and `show` in each frame. It ends with its
  // owner, or when another tween begins to change the same property of the owner.
  static Tween Run(Living* owner, Property property, float seconds, std::function<void()> begin,
                   std::function<void(float)> show) {
    Tween tween;
    tween.state = std::make_shared<State>();
    tween.state->owner = owner;
    tween.state->property = property;
    tween.state->seconds = std::max(0.0f, seconds);
    tween.state->begin = std::move(begin);
    tween.state->show = std::move(show);
    Stage::Get().tweens.running.push_back(tween.state);
    return tween;
  }
  // Makes a tween that changes a value, from what `get` returns when it starts.
  template <class T, class V, class Get, class Set>
  static Tween Change(T& object, Property property, V to, float seconds, Get get, Set set) {
    const auto from = std::make_shared<V>(to);
    return Run(
        &object, property, seconds, [=, &object] { *from = std::invoke(get, object); },
        [=, &object](float part) { std::invoke(set, object, *from + (to - *from) * part); });
  }
  static void PutBackWhenStopped(const Tween& tween) { tween.state->mustSettle = true; }
};

Tween FadeTo(SceneObject& object, float alpha, float seconds) {
  return Tween::Maker::Change(object, Property::Alpha, alpha, seconds, &SceneObject::Alpha,
                              &SceneObject::SetAlpha);
}
Tween MoveTo(SceneObject& object, Vec2 position, float seconds) {
  const auto get = [](const SceneObject& moved) { return moved.GetPlacement().position; };
  return Tween::Maker::Change(object, Property::Position, position, seconds, get,
                              &SceneObject::SetPosition);
}
Tween ResizeTo(SceneObject& object, Vec2 size, float seconds) {
  const auto get = [](const SceneObject& resized) { return resized.GetPlacement().size; };
  return Tween::Maker::Change(object, Property::Size, size, seconds, get, &SceneObject::SetSize);
}
Tween ScaleTo(SceneObject& object, float scale, float seconds) {
  return Tween::Maker::Change(object, Property::Scale, scale, seconds, &SceneObject::Scale,
                              &SceneObject::SetScale);
}
Tween TurnTo(SceneObject& object, float degrees, float seconds) {
  return Tween::Maker::Change(object, Property::Rotation, degrees, seconds, &SceneObject::Rotation,
                              &SceneObject::SetRotation);
}
Tween SlideTo(Gauge& gauge, float value, float seconds) {
  return Tween::Maker::Change(gauge, Property::Value, value, seconds, &Gauge::Value, &Gauge::Set);
}

Tween TypeText(Text& text, std::string value, float seconds) {
  Tween tween = Tween::Maker::Run(
      &text, Property::Letters, seconds, [&text, value = std::move(value)] { text.Set(value); },
      [&text](float part) { text.SetTyped(part); });
  return tween.SetEase(Ease::Linear);
}

// Shakes an object, less and less strongly, until it stands where it was.
Tween Shake(SceneObject& object, float strength, float seconds, int shakesPerSecond) {
  const auto middle = std::make_shared<Vec2>();
  const auto swing = [=, &object](float part) {
    const float turn =
        part * seconds * static_cast<float>(shakesPerSecond) * 2 * std::numbers::pi_v<float>;
    const float remaining = strength * (1 - part);
    // Its speeds across and up differ, so that it doesn't move along one line again and again.
    const Vec2 way{std::sin(turn), std::sin(turn * 0.77f + 1)};
    object.SetPosition(*middle + way * remaining);
  };
  Tween tween = Tween::Maker::Run(
      &object, Property::Position, seconds,
      [&object, middle] { *middle = object.GetPlacement().position; }, swing);
  Tween::Maker::PutBackWhenStopped(tween);
  return tween.SetEase(Ease::Linear);
}

void StopTweens(const SceneObject& object) {
  Stage::Get().tweens.StopAll(object);
}

Sequence::Sequence(Living* owner) {
  state = std::make_shared<State>();
  state->owner = owner;
  Stage::Get().tweens.running.push_back(state);
}

Sequence& Sequence::Append(const Tween& next) {
  return Insert(state->seconds, next);
}
Sequence& Sequence::Join(const Tween& beside) {
  return Insert(lastBegin, beside);
}
// Adds a tween that begins `at` seconds after the beginning of the sequence.
Sequence& Sequence::Insert(float at, const Tween& tween) {
  const float length = tween.state->Length();
  if (std::isinf(length)) throw std::logic_error("what never ends has no place in a sequence");
  std::erase(Stage::Get().tweens.running, tween.state);  // the sequence runs it from now on
  Add(at, tween.state, {});
  state->seconds = std::max(state->seconds, at + length);
  return *this;
}
Sequence& Sequence::Wait(float seconds) {
  state->seconds += seconds;
  return *this;
}
Sequence& Sequence::Call(Callback<> work) {
  Add(state->seconds, nullptr, std::move(work));
  return *this;
}

void Sequence::Add(float at, std::shared_ptr<State> tween, Callback<> call) {
  lastBegin = at;
  const auto place = std::ranges::upper_bound(state->parts, at, {}, &State::Part::at);
  state->parts.insert(place, {at, std::move(tween), std::move(call)});
}

void Tweens::Advance(float seconds) {
  // Walks through a copy of the list, because callbacks may start other tweens.
  for (const auto& tween : std::vector(running))
    if (!tween->isOver) tween->GoTo(tween->time + seconds);
  std::erase_if(running, [](const auto& tween) { return tween->isOver || !tween->owner; });
}

void Tweens::MakeWayFor(const Tween::State& coming) {
  if (coming.property == Property::None) return;
  for (const auto& tween : running)
    if (tween.get() != &coming && tween->hasBegun && !tween->isOver &&
        tween->property == coming.property && tween->owner == coming.owner)
      tween->End();
}

void Tweens::StopAll(const SceneObject& moved) {
  for (const auto& tween : std::vector(running)) {
    const Living* owner = tween->owner.Get();
    const auto* component = dynamic_cast<const Component*>(owner);
    if (owner == &moved || (component && &component->Object() == &moved)) tween->End();
  }
}
