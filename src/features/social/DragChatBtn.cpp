#include "features/social/DragChatBtn.h"

#include "core/Bootstrap.h"
#include "features/social/social.h"
#include "features/social/talks.h"
#include "ui/OlderPanel.h"
#include "ui/screen.h"

void DragChatBtn::OnCreate() {
  btn.Object().Get<TouchArea>()->dragged.Add({this, &DragChatBtn::OnDrag});
}

void DragChatBtn::OnFirstFrame() {
  if (Player().CheckAppStoreShenhe()) Object().SetActive(false);
}

// It stays on the screen.
void DragChatBtn::OnDrag(Vec2 way) {
  const Rect now = Object().ScreenRect(), screen = Object().Parent()->ScreenRect();
  const Vec2 low = screen.min - now.min, high = screen.Max() - now.Max();
  way = {std::clamp(way.x, low.x, high.x), std::clamp(way.y, low.y, high.y)};
  Object().SetPosition(Object().GetPlacement().position + way);
}

namespace {

// The way to what others have written to the player. It always stands over the adventure.
class ChatButton final : public OlderPanel<ChatButton> {
 public:
  void UpdateShow() override { place->SetTips(Talks::Unread() > 0); }

 private:
  void OnCreate() override {
    place->tapped = {this, [] {
                       Talks::OpenNewest();
                       MyLauncher::Show("GeRenChatPanel");
                     }};
    UpdateOn({SocialChange::Talks, SocialChange::Blocked, PlayerChange::Tips});
    NextFrame({this, &ChatButton::Show});  // on top of the adventure, which is made after it
  }

  Nested<DragChatBtn> place{this, "place"};
};

}  // namespace

void RegisterChatButton() {
  MyLauncher::Add<ChatButton>("DragChatBtn").On(Layer::Ground).MadeWith("003");
}
