#include "features/bonds/charge.h"

#include "engine/Stage.h"

namespace {

// The player holds a button to fill a bar. These are the pixels where its zones 1 to 7 end.
constexpr int ends[] = {58, 105, 151, 194, 235, 275, 314};
// The points per second in each zone. speeds[0] is for the full bar, which has `most` points.
constexpr int speeds[] = {1, 1, 2, 3, 4, 6, 12, 24};
constexpr float most = 20;

}  // namespace

int XuLiButton::CheckInArea(float value) {
  const float whole = ends[std::size(ends) - 1];
  for (size_t zone = 0; zone < std::size(ends); ++zone)
    if (value < static_cast<float>(ends[zone]) / whole) return static_cast<int>(zone) + 1;
  return 0;
}

void XuLiButton::OnCreate() {
  xuliBtn.Object().GetOrAdd<TouchArea>().pressed.Add({this, &XuLiButton::OnPointerDown});
}

void XuLiButton::OnPointerDown() {
  isHeld = true;
  interval = 0;
  jinduSli.Set(0);
  xuliBtn.SetText("蓄力中...");
}

// While the player holds the button, its bar fills up, in some zones faster than in others.
void XuLiButton::OnFrame(float seconds) {
  if (!isHeld) return;
  // The button doesn't notice when the player lifts his finger outside it, but this does.
  if (!Stage::Get().pointer.IsDown()) return OnPointerUp();
  const int speed = speeds[CheckInArea(interval / most)];
  interval = std::min(interval + seconds * static_cast<float>(speed), most);
  jinduSli.Set(interval, most);
}

void XuLiButton::OnPointerUp() {
  if (!isHeld) return;
  LetGo();
  released.Fire(CheckInArea(interval / most));
}

void XuLiButton::LetGo() {
  isHeld = false;
  xuliBtn.SetText("开始蓄力");
}
