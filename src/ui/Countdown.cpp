#include "ui/Countdown.h"

#include "core/Main.h"

void CountdownClock::Start(int endTime, std::function<std::string(int)> showSeconds) {
  end = endTime;
  show = std::move(showSeconds);
  Tick();
}

int CountdownClock::SecondsLeft() const {
  return std::max(0, end - (Main::_instance ? Main::_instance->GetCurrentTime() : 0));
}

// Shows the time that is left. After the end, `over` fires once, so that the page can be updated.
// While the page is hidden, this isn't needed, so `over` waits until the player sees the clock.
void CountdownClock::Tick() {
  if (!show) return;  // the clock is stopped
  const int left = SecondsLeft();
  Object().GetOrAdd<Text>().Set(show(left));
  if (left > 0 || !Object().IsActiveInTree()) return;
  show = nullptr;  // stops the clock
  over.Fire();
}

void Countdown::Start(int endTime, const std::string& pattern) const {
  Start(endTime, [pattern](int seconds) {
    const std::string time =
        fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return fmt::format(fmt::runtime(pattern), time);
  });
}
