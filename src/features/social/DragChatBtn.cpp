#include "features/social/DragChatBtn.h"

#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "core/scenes.h"
#include "engine/Schedule.h"
#include "features/social/social.h"
#include "features/social/talks.h"
#include "player/records/YiJiTeamData.h"
#include "ui/screen.h"

void DragChatBtn::OnCreate() {
  auto& area = *btn.Object().Get<TouchArea>();
  area.dragBegan.Add({this, [this] { draggedTo = Object().GetPlacement().position; }});
  area.dragged.Add({this, &DragChatBtn::OnDrag});
}

void DragChatBtn::OnFirstFrame() {
  if (Player().CheckAppStoreShenhe()) return Object().SetActive(false);
  Bootstrap::SetWindowHeight(Object(), 1);
}

void DragChatBtn::CountTo(int time) const {
  timeText.SetActive(true);
  timeText.Start(time, ToolManager::GetCommonTimeStateStr);
}

// Moves the button with the finger, but keeps it between the screen's title and menu, so that the
// player can always reach it. `movement` is how far the finger has moved since the last call.
void DragChatBtn::OnDrag(Vec2 movement) {
  constexpr float titleHeight = 176, menuHeight = 112;
  const Rect button = Object().ScreenRect(), screen = Object().Parent()->ScreenRect();
  const Vec2 minStep = screen.min + Vec2{0, menuHeight} - button.min;
  const Vec2 maxStep = screen.Max() - Vec2{0, titleHeight} - button.Max();
  const Vec2 before = Object().GetPlacement().position;
  draggedTo = draggedTo + movement;  // also outside, where the button waits at the edge
  const Vec2 step = draggedTo - before;
  Object().SetPosition(before + Vec2{std::clamp(step.x, minStep.x, maxStep.x),
                                     std::clamp(step.y, minStep.y, maxStep.y)});
}

void PutAside::OnCreate() {
  constexpr float rowHeight = 84;
  place->SetCaption(caption);
  place->tapped = {this, &PutAside::OnBtnClick};
  SceneObject& object = place->Object();
  object.SetPosition(object.GetPlacement().position - Vec2{0, rowHeight * static_cast<float>(row)});
}

// Opens the map of the player's team for the ruins if it has set out, or else the team's page.
void YiJiDragBtn::OnBtnClick() {
  const auto& team = Player().multipleInstanceTeamData;
  const bool hasSetOut = team && team->startTime >= 1;
  const bool hasApplicants = place->HasTips();  // a red dot means that others want to join
  place->SetTips(false);
  Hide();
  if (hasSetOut)
    MyLauncher::Show("YiJiTanXianPanel");
  else
    MyLauncher::BaseCreatorShow("MyDuiWuInfoPanel", /*isOnMembers=*/!hasApplicants);
}

namespace {

// The button that opens the private messages. It always floats over the adventure panel.
class ChatButton final : public SinglePanel<ChatButton> {
 public:
  void UpdateShow() override { place->SetTips(Talks::Unread() > 0); }

 private:
  void OnCreate() override {
    // Moves the button to the right, because on the left it would cover the fighters' effects.
    Placement corner = place->Object().GetPlacement();
    corner.anchorMin = corner.anchorMax = corner.pivot = {1, 1};
    corner.position.x = -corner.position.x;
    place->Object().SetPlacement(corner);
    place->tapped = {this, [] {
                       Talks::OpenNewest();
                       MyLauncher::Show("GeRenChatPanel");
                     }};
    UpdateOn({SocialChange::Talks, SocialChange::Blocked, PlayerChange::Tips});
    // Waits for a frame, because the adventure panel is created later and would cover the button.
    NextFrame({this, &ChatButton::Show});
  }

  Nested<DragChatBtn> place{this, "place"};
};

}  // namespace

void RegisterChatButton() {
  MyLauncher::Add<ChatButton>("DragChatBtn").On(Layer::Ground).MadeWith(gameScene);
  // On this layer the buttons stay visible in front of all pages.
  MyLauncher::Add<TeamGragBtn>("TeamGragBtn").On(Layer::Bar).LooksLike("DragChatBtn");
  MyLauncher::Add<YiJiDragBtn>("YiJiDragBtn").On(Layer::Bar).LooksLike("DragChatBtn");
}
