#include "features/guide/CanvasYinDao.h"

#include "config/csvmanager.h"
#include "config/guide.h"
#include "engine/Log.h"
#include "engine/Pictures.h"
#include "engine/Stage.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/SpriteAnimation.h"

namespace {

// Moves a value from `from` towards `to`, one step in each frame, as if a damped spring pulled it,
// which doesn't swing. The caller keeps `speed` between the frames, and first sets it to 0.
float SmoothDamp(float from, float to, float& speed, float seconds) {
  constexpr float stiffness = 2, mostStretch = 1500;  // from there on, it doesn't pull harder
  const float stretch = std::clamp(from - to, -mostStretch, mostStretch), rest = from - stretch;
  const float x = stiffness * seconds;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // about exp(-x)
  // The physical formulas for the place and the speed of such a spring after this time.
  const float change = (speed + stiffness * stretch) * seconds;
  const float next = rest + (stretch + change) * decay;
  speed = (speed - stiffness * change) * decay;
  const bool hasArrived = to > from ? next > to : next <= to;  // `<=` also covers from == to
  if (!hasArrived) return next;
  speed = 0;
  return to;
}

float Distance(Vec2 a, Vec2 b) {
  return std::hypot(a.x - b.x, a.y - b.y);
}

// Returns the four parts of the screen around a rectangle. `end` is the screen's far corner.
std::array<Rect, 4> PartsAround(Vec2 low, Vec2 high, Vec2 end) {
  const float bottom = std::max(0.0f, low.y), height = std::min(end.y, high.y) - bottom;
  return {Rect{{0, 0}, {end.x, low.y}}, Rect{{0, high.y}, {end.x, end.y - high.y}},
          Rect{{0, bottom}, {low.x, height}}, Rect{{high.x, bottom}, {end.x - high.x, height}}};
}

// Returns the button under the finger, or nullptr. Its center must be in `place`.
const TouchArea* ButtonUnder(Vec2 finger, const Rect& place) {
  for (SceneObject* object : Pointer::Under(finger)) {
    const auto* area = object->Get<TouchArea>();
    const bool isOurs = CanvasYinDao::_instance->Object().Holds(*object);
    // Some buttons have parts with these names, which can be tapped for themselves.
    const bool isPartOfButton = object->Name() == "unChosen" || object->Name() == "Text";
    const bool works = !area->isLocked && area->tapped.HasListeners();
    if (isOurs || isPartOfButton || !works) continue;
    if (place.Contains(object->ScreenRect().Center())) return area;
  }
  return nullptr;
}

}  // namespace

// Prepares the light that gathers around the button. After it, a picture flashes on the button.
void Guide::OnCreate() {
  Object().GetOrAdd<TouchArea>().tapped.Add({this, &Guide::OnPointerClick});
  fx = &fxImage.Object().Add<XinShowAnimation>();
  constexpr int pictures = 30;
  fx->FPS = 30;
  for (int i = 0; i < pictures; ++i) fx->SpriteFrames.push_back(fmt::format("gather {}", i));
  fx->handedOver.Add({this, &Guide::ShowShANGuangTeXiao});
}

// Points at a button, for the step `id` of this tutorial. First the screen darkens around the
// button, and light gathers there. Then a picture flashes on it.
void Guide::Show(int id, int tutorial) {
  ydg = Tables().yinDaoStepData.Find(id);
  if (!ydg) return Log::Error("the tutorials have no step {}", id);
  stepID = tutorial;  // in spite of its name, not the id of a step
  CanvasYinDao::_instance->Show();
  SetTargetPostion({static_cast<float>(ydg->Sparm1), static_cast<float>(ydg->Sparm2)});
  // The dark has a hole with the radius `current`, which shrinks. It starts at the farthest corner
  // of the screen, or farther out if the hole of the previous step is still larger.
  const Vec2 center = Image_03.Object().ScreenRect().Center(), screen = Object().Size();
  for (const Vec2 corner : {Vec2{}, Vec2{screen.x, 0}, Vec2{0, screen.y}, screen})
    current = std::max(current, Distance(center, corner));
  bTrueTime = false;  // the picture doesn't flash yet
  target.SetActive(false);
  fxImage.SetActive(true);
  fx->Rewind();
}

void Guide::Hide() {
  CanvasYinDao::_instance->Hide();
}

void Guide::SetTargetPostion(Vec2 position) {
  for (const Widget* each : std::initializer_list<const Widget*>{&target, &Image_03, &fxImage})
    each->Object().SetPosition(position);
  fingerArrow.Object().SetPosition(position + Vec2{40, -30});
}

// The light has gathered around the button. From now on, a picture flashes on it.
void Guide::ShowShANGuangTeXiao() {
  A = 0;
  target.Object().SetAlpha(0);
  fxImage.SetActive(false);
  target.SetActive(true);
  bTrue = bTrueTime = true;
}

// Lets the picture flash, and the hole in the dark shrink until it fits the button.
void Guide::OnFrame(float seconds) {
  if (bTrueTime) Flash(seconds);
  const float next = SmoothDamp(current, Radius(), yVelocity, seconds * 100);
  if (std::abs(next - current) < 0.01f) return;
  current = next;
  Object().Redraw();
}

float Guide::Radius() const {
  const Rect place = Image_03.Object().ScreenRect();
  return Distance(place.min, place.Max()) / 2;
}

// Makes the chosen place brighter and darker in turn.
void Guide::Flash(float seconds) {
  constexpr float brightest = 1.5f;
  A += bTrue ? seconds : -seconds;
  if (A >= brightest) bTrue = false;
  if (A <= 0) bTrue = true;
  target.Object().SetAlpha(std::clamp(A, 0.0f, 1.0f));
}

// Darkens the screen except for a round hole with the radius `current`.
void Guide::OnDraw(Screen& screen, float alpha) {
  // `share` is the radius of the hole in the picture "spotlight", as a share of the picture's side.
  constexpr float side = 512, share = 0.4f, darkness = 0.72f;
  Pictures& pictures = Stage::Get().pictures;
  const auto light = pictures.Get("spotlight", {side, side}, screen);
  const auto dark = pictures.Get("mask", {8, 8}, screen);
  if (!light || !dark) return;
  // The picture and the dark areas around it meet at whole pixels, so that no gaps are visible.
  const auto snap = [&](float at) {
    return std::round(at * screen.PixelsPerUnit()) / screen.PixelsPerUnit();
  };
  const Vec2 center = Image_03.Object().ScreenRect().Center(), end = Object().ScreenRect().Max();
  const float halfSide = current / share / 2;
  const Vec2 low{snap(center.x - halfSide), snap(center.y - halfSide)};
  const Vec2 high{snap(center.x + halfSide), snap(center.y + halfSide)};
  light->Draw(screen, {low, high - low}, {alpha * darkness});
  for (const Rect& rest : PartsAround(low, high, end))
    if (rest.size.x > 0 && rest.size.y > 0) dark->Draw(screen, rest, {alpha * darkness});
}

// The screen is dark except for a circle around a button. A tap in the circle presses this button.
void Guide::OnPointerClick() {
  const Rect place = Image_03.Object().ScreenRect();
  const Vec2 finger = Stage::Get().pointer.Position();
  if (Distance(finger, place.Center()) > Radius()) return;
  const TouchArea* button = ButtonUnder(finger, place);
  if (!button) return;
  button->tapped.Fire();
  Hide();
  CheckNextStep();
}

void Guide::CheckNextStep() {
  PlayerInfoForSocket::_instance->CheckSendYinDaoStep(stepID);
  if (ydg->nextID > 0) Show(ydg->nextID, stepID);
}
