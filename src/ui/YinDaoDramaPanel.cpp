#include "ui/YinDaoDramaPanel.h"

#include "config/story.h"
#include "engine/Pointer.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/Template.h"
#include "ui/YinDaoManager.h"

namespace {

void PutAt(SceneObject& object, Vec2 center) {
  object.SetPlacement({{0, 0}, {0, 0}, {0.5f, 0.5f}, center, object.GetPlacement().size});
}

}  // namespace

void YinDaoDramaPanel::Say(const DialogData& line, Callback<> whenRead) {
  onRead = std::move(whenRead);
  nameText.SetText(line.name);
  figure.SetPicture("figure " + line.name);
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

void TipsYinDaoPanel::Show(const std::string& text, int guidedButton) {
  button = guidedButton;
  desc.SetText(text);
  bg.SetSize({desc.PreferredWidth() + 44, 0});
}

// The panel with the button may be closed, covered or not even made yet.
void TipsYinDaoPanel::OnFrame(float seconds) {
  const SceneObject* target = YinDaoManager::ButtonOf(button);
  const Rect place = target && target->IsActiveInTree() ? target->ScreenRect() : Rect{};
  const auto under = Pointer::Under(place.Center());
  const bool isInSight = target && !under.empty() && under.front() == target;
  ring.SetActive(isInSight);
  bg.SetActive(isInSight);
  if (!isInSight) return;
  time += seconds;
  ring.Object().SetScale(1 + 0.07f * std::sin(time * 5));
  PutAt(ring, place.Center());
  // Above the button or below it, within the screen.
  const Vec2 size = bg.Object().Size(), screen = Object().Size();
  const float way = (place.size.y + size.y) / 2 + 18, margin = size.x / 2 + 8;
  const bool isLow = place.Center().y < screen.y / 2;
  PutAt(bg, {std::clamp(place.Center().x, margin, screen.x - margin),
             place.Center().y + (isLow ? way : -way)});
}
