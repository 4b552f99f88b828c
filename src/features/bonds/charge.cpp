#include "features/bonds/charge.h"

#include "engine/Stage.h"

namespace {

// The right ends of the bar's seven zones, in pixels from the left end.
constexpr int ends[] = {58, 105, 151, 194, 235, 275, 314};
constexpr int speeds[] = {1, 1, 2, 3, 4, 6, 12, 24};  // by the result of CheckInArea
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

void XuLiButton::OnFrame(float seconds) {
  if (!isHeld) return;
  // Asks the pointer, because the player may lift his finger outside the button.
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
