#pragma once

#include <deque>
#include <vector>

#include "engine/Callback.h"
#include "engine/Component.h"

// A function that is called `times` times, every `tick` seconds. -1 times means without end.
struct TimeData {
  float tick = 0;
  int times = -1;
  Callback<> callBack;
  bool Play = true;
  float deltaTime = 0;  // since the last call
  bool isDeleted = false;
};

// Calls functions at regular intervals, until their object is destroyed. Use After() for a single
// call. Here, CountDown is called every second, 60 times in all, unless Remove ends that early:
//
//   TimeManager::_instance->Add({1, 60, {this, &BindPanel::CountDown}});
//   TimeManager::_instance->Remove({this, &BindPanel::CountDown});
class TimeManager final : public Component {
 public:
  static inline Ref<TimeManager> _instance;

  TimeManager& Add(TimeData data);  // does nothing if the callback has a timer already
  TimeManager& Remove(const Callback<>& data);
  TimeManager& Stop(const Callback<>& data);  // pauses the timer until Play is called
  TimeManager& Play(const Callback<>& data);
  TimeManager& SetTick(const Callback<>& data, float tick);
  bool Exist(const Callback<>& data) const;

  TimeManager& AddUpdate(Callback<float> data);  // each frame, with the seconds since the last one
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
