#include "ui/CommonDutiaoManager.h"

#include <map>

#include "core/MessageManger.h"
#include "player/state/Find.h"

namespace {

std::map<DUtiaoType, void (*)(int param1)> events;

}  // namespace

void CommonDutiaoManager::AddEvent(DUtiaoType type, void (*event)(int param1)) {
  events[type] = event;
}

// Shows a bar that fills while the player waits, which takes two seconds with a `speed` of 1.
// DealEvent then hands `param1` to the event of this type. So far, only tests call these two.
void CommonDutiaoManager::Show(float speed, DUtiaoType type, int param1) {
  CommonDutiaoManager& dialog = Instance();
  dialog.speed = speed;
  dialog.type = type;
  dialog.param1 = param1;
  dialog.jindu = dialog.timer = 0;
  dialog.isStart = true;
  dialog.slider.Set(0);
  dialog.tips.SetText("0%");
  dialog.Panel::Show();
}

void CommonDutiaoManager::Hide() {
  Panel::Hide();
  isStart = false;
  type = DUtiaoType::None;
}

void CommonDutiaoManager::DealEvent() {
  const DUtiaoType done = type;
  Hide();
  if (done == DUtiaoType::None) return MessageManger::Show("你要干嘛？");
  if (const auto event = Find(events, done)) event(param1);
}

// Fills the bar by `speed` percent, once in 0.02 seconds at most. `jindu` runs on to 110, so the
// full bar can be seen for a moment before the dialog counts as filled.
void CommonDutiaoManager::OnFrame(float seconds) {
  constexpr float secondsPerStep = 0.02f, full = 100, end = 110;
  if (!isStart) return;
  timer += seconds;
  if (timer < secondsPerStep) return;
  timer -= secondsPerStep;
  jindu += speed;
  tips.SetText("{}%", static_cast<int>(std::min(full, jindu)));
  slider.Set(jindu, full);
  if (jindu >= end) isStart = false;
}
