#pragma once

#include <any>
#include <vector>

#include "engine/Callback.h"
#include "engine/Component.h"
#include "engine/SceneObject.h"

// Work that comes back every `tick` seconds, so many times, or for ever with -1. It ends with its
// target. The callback may take param1 or leave it out.
struct TimeData {
  float tick = 0;
  int times = -1;
  Callback<const std::any&> callBack;
  Ref<SceneObject> target;
  bool Play = true;
  std::any param1;

  float deltaTime = 0;  // since the last call
  bool isDeleted = false;
};

// Work for every frame, with the frame's seconds.
struct FrameData {
  Callback<float> callBack;
  Ref<SceneObject> target;
};

// The timers of the panels:
//
//   TimeManager::_instance->Add({1, 60, {this, &BindPanel::CountDown}, &Object()});
//   TimeManager::_instance->Remove({this, &BindPanel::CountDown});
//
// For one call after some time there is After().
class TimeManager final : public Component {
 public:
  static inline Ref<TimeManager> _instance;
  using Work = Callback<const std::any&>;

  // Nothing when there is one with this callback and this target.
  TimeManager& Add(TimeData data);
  TimeManager& AddUpdate(FrameData data);

  // For all targets.
  TimeManager& Remove(const Work& data);
  TimeManager& Stop(const Work& data);  // until Play
  TimeManager& Play(const Work& data);
  TimeManager& SetTick(const Work& data, float tick);

  bool Exist(const Work& data, const Ref<SceneObject>& target) const;
  void Clear();

 protected:
  void BeforeCreate() override { _instance = this; }
  void OnFrame(float frameTime) override;
  void OnDestroyed() override { Clear(); }

 private:
  std::vector<TimeData> mEventUpdate;
  std::vector<FrameData> mUpdate;
};
