#include "features/guide/YinDaoDramaPanel.h"

#include "config/story.h"
#include "engine/Backwards.h"
#include "engine/Pointer.h"
#include "engine/ScrollView.h"
#include "engine/Stage.h"
#include "features/guide/YinDaoManager.h"
#include "features/quests/DialogUI.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/Template.h"

namespace {

void PutAt(SceneObject& object, Vec2 center) {
  object.SetPlacement({{0, 0}, {0, 0}, {0.5f, 0.5f}, center, object.GetPlacement().size});
}

bool IsInList(const SceneObject& button) {
  const SceneObject* above = button.Parent();
  while (above && !above->Get<ScrollView>()) above = above->Parent();
  return above;
}

struct Tappable {
  std::vector<Rect> buttons, cells;  // `cells` are the places of buttons in lists
};

// Returns the places of everything that the player can tap now, so that a hint doesn't cover it.
Tappable FindTappable() {
  Tappable found;
  for (const TouchArea* area : Stage::Get().Root().AllBelow<TouchArea>()) {
    const Rect rect = area->Object().ScreenRect();
    const bool isUsed = area->tapped.HasListeners() || area->Object().Get<TextField>();
    if (!isUsed || !area->Object().IsActiveInTree()) continue;
    const auto under = Pointer::Under(rect.Center());
    const bool isCovered = under.empty() || under.front() != &area->Object();
    if (isCovered) continue;
    std::vector<Rect>& places = IsInList(area->Object()) ? found.cells : found.buttons;
    places.push_back(rect);
  }
  return found;
}

}  // namespace

// Shows a line of a dialogue and who says it. Calls `whenRead` after the player has read it.
void YinDaoDramaPanel::Say(const DialogData& line, Callback<> whenRead) {
  onRead = std::move(whenRead);
  const Speaker speaker(line);
  nameText.SetText(speaker.name);
  figure.SetPicture(speaker.figure);
  writer.EnterTypeWriter(dramaText, line.WordsTo(PlayerInfoForSocket::_instance->playerName));
  Show();
}

void YinDaoDramaPanel::OnNextBtnClick() {
  if (writer.IsTyping()) return writer.Finish();
  Hide();
  onRead();
}

TipsYinDaoPanel& TipsYinDaoPanel::Make() {
  SceneObject& object = MyUiManger::LayerObject(Layer::Notice).Make("TipsYinDaoPanel");
  Template::Build(object, "TipsYinDaoPanel");
  return object.Add<TipsYinDaoPanel>();
}

void TipsYinDaoPanel::Show(const std::string& text, std::vector<int> buttons) {
  way = std::move(buttons);
  desc.SetText(text);
  FitBubble();
}

// Returns the last button on the `way` to the tutorial's goal that can be tapped now, or nullptr.
const SceneObject* TipsYinDaoPanel::Target() const {
  for (const int id : Backwards(way)) {
    SceneObject* button = YinDaoManager::ButtonOf(id);
    if (!button || !button->IsActiveInTree()) continue;
    if (const SceneObject* mark = button->Find("chosen"); mark && mark->IsActive()) continue;
    const auto under = Pointer::Under(button->ScreenRect().Center());
    if (!under.empty() && under.front() == button) return button;
  }
  return nullptr;
}

// Points at the button with a pulsing frame and a text. While it does so, other hints must wait.
void TipsYinDaoPanel::OnFrame(float seconds) {
  const bool mustWait = visibleHint && visibleHint.Get() != this;
  const SceneObject* target = mustWait ? nullptr : Target();
  frame.SetActive(target);
  bg.SetActive(target);
  if (!mustWait) visibleHint = target ? this : nullptr;
  if (!target) return;
  time += seconds;
  const Rect button = target->ScreenRect();
  PlaceFrame(button);
  KeepTextBeside(button);
}

// Places the frame around the button. It pulses by a few units, however large it is.
void TipsYinDaoPanel::PlaceFrame(const Rect& button) {
  constexpr float gap = 8, pulse = 6, pulseSpeed = 5;
  const Vec2 size = button.size + Vec2{2 * gap, 2 * gap};
  frame.SetSize(size);
  frame.Object().SetScale(1 + pulse / std::max(size.x, size.y) * std::sin(time * pulseSpeed));
  PutAt(frame, button.Center());
}

// Places the text when the button has moved, and twice a second, because other buttons come and go.
void TipsYinDaoPanel::KeepTextBeside(const Rect& button) {
  const int halfSecond = static_cast<int>(time * 2);
  if (halfSecond == placedAt && placedFor == button.min) return;
  placedAt = halfSecond;
  placedFor = button.min;
  PlaceBeside(button);
}

// Places the text above or below the button, as close to it as possible without covering other
// buttons. If there is no such place, the text may cover cells of lists.
void TipsYinDaoPanel::PlaceBeside(Rect target) {
  constexpr float gapToButton = 18, gapToEdge = 8, step = 20;
  const Tappable others = FindTappable();
  const Vec2 size = bg.Object().Size(), screen = Object().Size(), center = target.Center();
  const float nearest = (target.size.y + size.y) / 2 + gapToButton;  // from center to center
  const float margin = size.x / 2 + gapToEdge;
  const float x = std::clamp(center.x, margin, screen.x - margin);
  const float towardsMiddle = center.y < screen.y / 2 ? 1 : -1;
  const auto isFree = [&](float y, bool mayCoverCells) {
    const Rect room{{x - size.x / 2, y - size.y / 2}, size};
    const auto overlaps = [&](const Rect& other) { return other.Overlaps(room); };
    return room.min.y >= 0 && room.Max().y <= screen.y &&
           std::ranges::none_of(others.buttons, overlaps) &&
           (mayCoverCells || std::ranges::none_of(others.cells, overlaps));
  };
  for (const bool mayCoverCells : {false, true})
    for (float further = 0; further < screen.y / 2; further += step)
      for (const float side : {towardsMiddle, -towardsMiddle}) {
        const float y = center.y + side * (nearest + further);
        if (isFree(y, mayCoverCells)) return PutAt(bg, {x, y});
      }
  PutAt(bg, {x, center.y + towardsMiddle * nearest});
}
