#pragma once

#include <deque>
#include <vector>

#include "engine/Callback.h"
#include "engine/Component.h"

// A function that is called `times` times, every `tick` seconds. If `times` is -1, the calls never
// end.
struct TimeData {
  float tick = 0;
  int times = -1;
  Callback<> callBack;
  bool Play = true;

  float deltaTime = 0;  // since the last call
  bool isDeleted = false;
};

// Calls functions at regular intervals, until their object is destroyed. In this example, Add calls
// CountDown once per second, 60 times in all, and Remove ends the calls early:
//
//   TimeManager::_instance->Add({1, 60, {this, &BindPanel::CountDown}});
//   TimeManager::_instance->Remove({this, &BindPanel::CountDown});
//
// For a single call after some time use After().
class TimeManager final : public Component {
 public:
  static inline Ref<TimeManager> _instance;

  // Does nothing if the callback has a timer already.
  TimeManager& Add(TimeData data);
  TimeManager& Remove(const Callback<>& data);
  TimeManager& Stop(const Callback<>& data);  // pauses the timer until Play is called
  TimeManager& Play(const Callback<>& data);
  TimeManager& SetTick(const Callback<>& data, float tick);
  bool Exist(const Callback<>& data) const;

  // Adds a function that is called in every frame, with the seconds since the last frame.
  TimeManager& AddUpdate(Callback<float> data);
  TimeManager& RemoveUpdate(const Callback<float>& data);

  void Clear();

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnFrame(float frameTime) override;

 private:
  TimeData* Find(const Callback<>& data);
  void Advance(TimeData& timer, float frameTime);

  std::deque<TimeData> mEventUpdate;  // its elements stay in place when a callback adds others
  std::vector<Callback<float>> mUpdate;
};
