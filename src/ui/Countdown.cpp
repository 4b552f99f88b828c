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

// Shows the time that is left. `show` makes a text of the seconds, and is empty after the end.
void CountdownClock::Tick() {
  if (!show) return;
  const int left = SecondsLeft();
  Object().GetOrAdd<Text>().Set(show(left));
  // A hidden clock only tells that it is over when the player sees it again.
  if (left > 0 || !Object().IsActiveInTree()) return;
  show = nullptr;
  over.Fire();
}

void Countdown::Start(int endTime, const std::string& pattern) const {
  Start(endTime, [pattern](int seconds) {
    const std::string time =
        fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return fmt::format(fmt::runtime(pattern), time);
  });
}
