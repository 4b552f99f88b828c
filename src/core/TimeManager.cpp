#include "core/TimeManager.h"

#include <algorithm>

TimeData* TimeManager::Find(const Callback<>& data) {
  const auto found = std::ranges::find_if(
      mEventUpdate, [&](const TimeData& each) { return each.callBack == data && !each.isDeleted; });
  return found == mEventUpdate.end() ? nullptr : &*found;
}

TimeManager& TimeManager::Add(TimeData data) {
  if (!Find(data.callBack)) mEventUpdate.push_back(std::move(data));
  return *this;
}

// Only marks the timer as deleted, because its own callback may have called this function.
TimeManager& TimeManager::Remove(const Callback<>& data) {
  if (TimeData* found = Find(data)) found->isDeleted = true;
  return *this;
}

TimeManager& TimeManager::Stop(const Callback<>& data) {
  if (TimeData* found = Find(data)) found->Play = false;
  return *this;
}

TimeManager& TimeManager::Play(const Callback<>& data) {
  if (TimeData* found = Find(data)) found->Play = true;
  return *this;
}

TimeManager& TimeManager::RemoveUpdate(const Callback<float>& data) {
  std::erase(mUpdate, data);
  return *this;
}

void TimeManager::Clear() {
  for (TimeData& each : mEventUpdate) each.isDeleted = true;
  mUpdate.clear();
}

// Calls the functions that are due, and those that want to be called in every frame.
void TimeManager::OnFrame(float frameTime) {
  // Uses an index, because callbacks may add timers to this deque. The others stay in place then.
  for (size_t i = 0; i < mEventUpdate.size(); ++i) Advance(mEventUpdate[i], frameTime);
  std::erase_if(mEventUpdate, [](const TimeData& each) { return each.isDeleted; });
  // Goes through a copy, because the functions may change the list. One that fails is removed.
  for (const Callback<float>& each : std::vector(mUpdate))
    if (!Callback<float>::Run(each, frameTime)) RemoveUpdate(each);
}

void TimeManager::Advance(TimeData& timer, float frameTime) {
  constexpr int endless = -1;
  if (!timer.callBack) timer.isDeleted = true;  // its object has been destroyed
  if (timer.isDeleted || !timer.Play) return;
  timer.deltaTime += frameTime;
  if (timer.deltaTime < timer.tick) return;
  timer.deltaTime = 0;
  const bool hasSucceeded = Callback<>::Run(timer.callBack);
  if (timer.times != endless) --timer.times;
  if (!hasSucceeded || timer.times == 0) timer.isDeleted = true;
}
