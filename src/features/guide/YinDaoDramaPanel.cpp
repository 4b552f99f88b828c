#include "features/guide/YinDaoDramaPanel.h"

#include "config/story.h"
#include "core/TextManager.h"
#include "engine/Backwards.h"
#include "engine/Pointer.h"
#include "engine/ScrollView.h"
#include "engine/Stage.h"
#include "features/guide/YinDaoManager.h"
#include "features/quests/DialogUI.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/PagesAbove.h"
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

// Returns where the center of a text can be that belongs to a button, from the best place to the
// worst: right above or below it, on its left or right, and then farther and farther above or
// below.
std::vector<Vec2> PlacesAround(const Rect& button, Vec2 text, Vec2 screen) {
  constexpr float gapToButton = 14, gapToEdge = 8, step = 20;
  const Vec2 center = button.Center();
  const Vec2 nearest = (button.size + text) * 0.5f + Vec2{gapToButton, gapToButton};
  const float margin = text.x / 2 + gapToEdge;
  const float x = std::clamp(center.x, margin, screen.x - margin);
  const float towardsMiddle = center.y < screen.y / 2 ? 1 : -1;
  std::vector<Vec2> places;
  const auto addAboveAndBelow = [&](float distance) {
    places.push_back({x, center.y + towardsMiddle * distance});
    places.push_back({x, center.y - towardsMiddle * distance});
  };
  addAboveAndBelow(nearest.y);
  places.push_back({center.x - nearest.x, center.y});
  places.push_back({center.x + nearest.x, center.y});
  for (float further = step; further < screen.y / 2; further += step)
    addAboveAndBelow(nearest.y + further);
  return places;
}

// Returns an arrow that points from a text at this place to its button.
const char* ArrowTo(const Rect& button, Vec2 text) {
  if (text.y > button.Max().y) return "▼";
  if (text.y < button.min.y) return "▲";
  return text.x < button.min.x ? "▶" : "◀";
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

// Begins to point at buttons. The other hints wait, since this one belongs to what the player has
// just read.
void TipsYinDaoPanel::Show(const std::string& text, std::vector<int> buttons) {
  way = std::move(buttons);
  words = text;
  SetArrow("▼");  // until the text is placed
  FitBubble();
  current = this;
}

// Returns the last button on the `way` to the tutorial's goal that can be tapped now, or nullptr. A
// faint one, which would only say what is missing, counts if there is no other.
const SceneObject* TipsYinDaoPanel::Target() const {
  const SceneObject* faint = nullptr;
  for (const int id : Backwards(way)) {
    SceneObject* button = YinDaoManager::ButtonOf(id);
    if (!button || !button->IsActiveInTree()) continue;
    if (const SceneObject* mark = button->Find("chosen"); mark && mark->IsActive()) continue;
    const auto under = Pointer::Under(button->ScreenRect().Center());
    if (under.empty() || under.front() != button) continue;
    if (button->Alpha() == 1) return button;
    if (!faint) faint = button;
  }
  return faint;
}

// Points at the button with a pulsing frame and a text, unless it is another hint's turn.
void TipsYinDaoPanel::OnFrame(float seconds) {
  const bool mustWait = current && current.Get() != this && current->KeepsTurn();
  const SceneObject* target = mustWait ? nullptr : Target();
  frame.SetActive(target);
  bg.SetActive(target);
  missing = target ? 0 : missing + seconds;
  if (!target) return;
  current = this;
  time += seconds;
  const Rect button = target->ScreenRect();
  PlaceFrame(button);
  KeepTextBeside(button);
}

// Returns false if this hint has had nothing to point at for a moment. While a page opens, or until
// a dialog is closed, no other hint takes its turn.
bool TipsYinDaoPanel::KeepsTurn() const {
  constexpr float moment = 0.5f;
  return missing < moment || Target();
}

// Places the frame around the button. It pulses by a few units, however large it is.
void TipsYinDaoPanel::PlaceFrame(const Rect& button) {
  constexpr float gap = 8, pulse = 6, pulseSpeed = 5;
  const Vec2 size = button.size + Vec2{2 * gap, 2 * gap};
  frame.SetSize(size);
  frame.Object().SetScale(1 + pulse / std::max(size.x, size.y) * std::sin(time * pulseSpeed));
  PutAt(frame, button.Center());
}

// Places the text when the button has moved or another page has opened, and twice a second, because
// other buttons come and go.
void TipsYinDaoPanel::KeepTextBeside(const Rect& button) {
  const int halfSecond = static_cast<int>(time * 2);
  SceneObject* const page = PagesAbove::Top();
  if (halfSecond == placedAt && placedFor == button.min && placedOn.Get() == page) return;
  placedAt = halfSecond;
  placedFor = button.min;
  placedOn = page;
  PlaceBeside(button);
}

// Places the text where it covers no other buttons, as close to the button as possible. Rather than
// far away, it covers cells of lists.
void TipsYinDaoPanel::PlaceBeside(Rect target) {
  constexpr float far = 320;
  const Tappable others = FindTappable();
  const Vec2 size = bg.Object().Size(), screen = Object().Size();
  const std::vector<Vec2> places = PlacesAround(target, size, screen);
  const auto isFree = [&](Vec2 center, bool mayCoverCells) {
    const Rect room{center - size * 0.5f, size};
    const auto overlaps = [&](const Rect& other) { return other.Overlaps(room); };
    const bool isFar = std::abs(center.y - target.Center().y) > far;
    return Rect{{}, screen}.Holds(room) && std::ranges::none_of(others.buttons, overlaps) &&
           (mayCoverCells || (!isFar && std::ranges::none_of(others.cells, overlaps)));
  };
  for (const bool mayCoverCells : {false, true})
    for (const Vec2 center : places)
      if (isFree(center, mayCoverCells)) return PutText(center, target);
  PutText(places.front(), target);
}

// Places the text. An arrow at its end shows where the button is, which can be some way off.
void TipsYinDaoPanel::PutText(Vec2 center, const Rect& button) {
  PutAt(bg, center);
  SetArrow(ArrowTo(button, center));
}

void TipsYinDaoPanel::SetArrow(const char* arrow) {
  constexpr int size = 15;  // smaller than the words, or the line would get higher
  desc.SetText("{} {}", words, TextManager::SetSize(TextManager::SetRedColor(arrow), size));
}
