#include "core/WaitServerDataRet.h"

#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "engine/Tween.h"
#include "ui/SinglePanel.h"
#include "ui/shared.h"

namespace {

// Keeps the player from tapping anything while the client waits for the server.
template <class T>
class Blocker : public SinglePanel<T> {
 public:
  // Blocks taps at once, but fades in a little later, because most replies come sooner. If it was
  // visible until this frame, it just stays. A new fade between two requests would flicker.
  void Show() override {
    SceneObject& object = this->Object();
    constexpr int inFront = std::numeric_limits<int>::max();
    object.SetIndex(inFront);
    const bool wasVisible = object.IsActive() || justHidden.IsWaiting();
    if (!wasVisible) {
      StopTweens(object);
      object.SetAlpha(0);
      FadeTo(object, alpha, 0.2f).SetDelay(0.3f);
    }
    object.SetActive(true);
  }
  void Hide() override {
    this->Object().SetActive(false);
    justHidden = NextFrame({this, [] {}});  // IsWaiting() until the next frame
  }

 private:
  void OnCreate() override { alpha = this->Object().Alpha(); }

  float alpha = 1;
  Delay justHidden;
};

class WaitOverlay final : public Blocker<WaitOverlay> {
 public:
  void Start(bool closesItself) {
    selfCloseTimer = 0;
    isPauseOpen |= closesItself;
    Show();
  }
  void HideSoon() {
    if (Object().IsActive()) isClose = true;
  }

 private:
  // While the overlay is shown, counts the time in ticks of 0.3 seconds.
  void OnFrame(float seconds) override {
    timer += seconds;
    if (timer < time) return;
    timer -= time;
    HideIfAnswered();
    if (isPauseOpen) LimitWaiting();
  }
  // Hides the overlay when the reply has come, but at the third tick at the earliest.
  void HideIfAnswered() {
    ++closeIndex;
    if (!isClose || closeIndex < 3) return;  // no reply yet, or the overlay would only flash
    isClose = false;
    closeIndex = 0;
    Hide();
  }
  // After twenty ticks without a reply, lets the next tick hide the overlay as if it had come.
  void LimitWaiting() {
    ++selfCloseTimer;
    if (selfCloseTimer < 20) return;
    isPauseOpen = false;
    isClose = true;
  }

  static constexpr float time = 0.3f;      // the length of a tick in seconds
  float timer = 0;                         // seconds since the last tick
  int selfCloseTimer = 0, closeIndex = 0;  // in ticks
  bool isClose = false, isPauseOpen = false;
};

class MaskOverlay final : public Blocker<MaskOverlay> {};

class AwaitedLabel final : public SinglePanel<AwaitedLabel> {
 public:
  // Shows or hides the sign that the client waits. It fades, or quick replies would make it flash.
  void Set(bool isAwaited) {
    if (std::exchange(isShown, isAwaited) == isAwaited) return;
    Object().SetActive(true);
    FadeTo(Object(), isAwaited, 0.3f).Then({this, [this] { Object().SetActive(isShown); }});
  }

 private:
  void OnCreate() override {
    constexpr float aboveSheet = 200;  // the sheet at the bottom of a ruin is full of text
    Object().SetAlpha(0);
    if (Stage::Get().scenes.Active() == "tilemap") Object().SetPosition({0, aboveSheet});
  }

  bool isShown = false;
};

}  // namespace

void WaitServerDataRet::Show(bool closesItself) {
  if (Stage::IsThere()) WaitOverlay::Instance().Start(closesItself);
}
void WaitServerDataRet::Hide() {
  if (WaitOverlay::_instance) WaitOverlay::_instance->HideSoon();
}
void WaitServerDataRet::ForceHide() {
  if (WaitOverlay::_instance) WaitOverlay::_instance->Hide();
}

void MaskBgPanel::Show() {
  if (Stage::IsThere()) MaskOverlay::Instance().Show();
}
void MaskBgPanel::Hide() {
  if (MaskOverlay::_instance) MaskOverlay::_instance->Hide();
}

void AwaitedSign::Set(bool isAwaited) {
  if (isAwaited || AwaitedLabel::_instance) AwaitedLabel::Instance().Set(isAwaited);
}

void RegisterOverlays() {
  MyLauncher::Add<WaitOverlay>("WaitServerDataRet").On(Layer::Question);
  MyLauncher::Add<MaskOverlay>("MaskBgPanel").On(Layer::Question);
  MyLauncher::Add<AwaitedLabel>("AwaitedLabel").On(Layer::Notice);
}
