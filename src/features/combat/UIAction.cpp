#include "features/combat/UIAction.h"

#include "ui/MenuBtn.h"
#include "ui/PagesAbove.h"

namespace {

std::map<UIActionPanelCallType, UIAction::Route>& Routes() {
  static std::map<UIActionPanelCallType, UIAction::Route> routes;
  return routes;
}

struct {
  Callback<> event;
  UIActionPanelCallType type = UIActionPanelCallType::None;
  std::any param;
} back;

}  // namespace

void UIAction::AddRoute(UIActionPanelCallType type, Route route) {
  Routes()[type] = route;
}

void UIAction::setAction(Callback<> event, UIActionPanelCallType type, std::any param) {
  back.event = std::move(event);
  back.param = std::move(param);
  if (type != UIActionPanelCallType::None) back.type = type;
}

void UIAction::Call() {
  auto [event, type, param] = std::exchange(back, {});
  if (!MenuBtn::isCobatPanelShow || PagesAbove::Top()) return;
  if (const auto route = Routes().find(type); route != Routes().end()) route->second(param, event);
  event();
}

void UIAction::Forget() {
  back = {};
}

void UIAction::CheckTanSuoYiJiLeave() {
  if (back.type == UIActionPanelCallType::TanSuoYiJi) back.type = UIActionPanelCallType::None;
}
