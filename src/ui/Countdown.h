#pragma once

#include <functional>

#include "ui/Widgets.h"

// The timer of a Countdown. It updates the label every second, and fires `over` at the end.
class CountdownClock final : public Component {
 public:
  void Start(int endTime, std::function<std::string(int)> showSeconds);
  int SecondsLeft() const;

  Event<> over;

 private:
  void OnEnable() override { Tick(); }
  void OnSecond() override { Tick(); }
  void Tick();

  int end = 0;
  std::function<std::string(int)> show;  // empty while the countdown is stopped
};

// A label that shows the time left until a certain server time, and can then call a function:
//
//   Countdown refresh{this, "timeText", &ShopPanel::AskForGoods};
//   refresh.Start(player.refreshTime, "{}后刷新");          // 01:59:07后刷新
//   refresh.Start(boss.endTime, ToolManager::GetCommonTimeStateStr);
class Countdown : public Label {
 public:
  Countdown(Component* panel, std::string_view path)
      : Label(panel, path), clock(&Object().GetOrAdd<CountdownClock>()) {}

  template <class Owner, HandlerOf<Owner> Handler>
  Countdown(Owner* panel, std::string_view path, Handler onOver) : Countdown(panel, path) {
    clock->over.Add({panel, onOver});
  }

  void Start(int endTime, std::function<std::string(int)> showSeconds) const {
    clock->Start(endTime, std::move(showSeconds));
  }
  void Start(int endTime, const std::string& pattern = "{}") const;
  void Stop() const { clock->Start(0, nullptr); }
  int SecondsLeft() const { return clock->SecondsLeft(); }  // never below 0

 private:
  Ref<CountdownClock> clock;
};
