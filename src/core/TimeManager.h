#pragma once

#include <vector>

#include "engine/Callback.h"
#include "engine/Component.h"

// A function that is called every `tick` seconds, so many times, or for ever with -1.
struct TimeData {
  float tick = 0;
  int times = -1;
  Callback<> callBack;
  bool Play = true;

  float deltaTime = 0;  // since the last call
  bool isDeleted = false;
};

// The timers of the panels. Each ends with the object that it calls, or when it fails:
//
//   TimeManager::_instance->Add({1, 60, {this, &BindPanel::CountDown}});
//   TimeManager::_instance->Remove({this, &BindPanel::CountDown});
//
// For one call after some time there is After().
class TimeManager final : public Component {
 public:
  static inline Ref<TimeManager> _instance;

  // Does nothing when the callback has a timer already.
  TimeManager& Add(TimeData data);
  TimeManager& Remove(const Callback<>& data);
  TimeManager& Stop(const Callback<>& data);  // until Play
  TimeManager& Play(const Callback<>& data);
  TimeManager& SetTick(const Callback<>& data, float tick);
  bool Exist(const Callback<>& data) const;

  // The same for every frame. The callback gets the seconds that the last frame took.
  TimeManager& AddUpdate(Callback<float> data);
  TimeManager& RemoveUpdate(const Callback<float>& data);

  void Clear();

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnFrame(float frameTime) override;

 private:
  TimeData* Find(const Callback<>& data);
  void Advance(size_t index, float frameTime);

  std::vector<TimeData> mEventUpdate;
  std::vector<Callback<float>> mUpdate;
};
