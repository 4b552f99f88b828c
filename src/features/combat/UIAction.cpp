/*
 * Holds a single pending return from a fight, which Call takes out and runs through the route
 * registered for its panel.
 */
#include "features/combat/UIAction.h"

#include <map>
#include <utility>

#include "ui/MenuBtn.h"
#include "ui/PagesAbove.h"

namespace {

std::map<UIActionPanelCallType, UIAction::Route>& Routes() {
  // Created at first use, so AddRoute works even while other files' static objects are being
  // initialised.
  static std::map<UIActionPanelCallType, UIAction::Route> routes;
  return routes;
}

struct {
  Callback<> event;
  UIActionPanelCallType type = UIActionPanelCallType::None;
  std::any param;
} afterFight;

}  // namespace

void UIAction::AddRoute(UIActionPanelCallType type, Route route) {
  Routes()[type] = route;
}

void UIAction::setAction(Callback<> event, UIActionPanelCallType type, std::any param) {
  afterFight.event = std::move(event);
  afterFight.param = std::move(param);
  // With None, the earlier type stays, although event and param are replaced.
  if (type != UIActionPanelCallType::None) afterFight.type = type;
}

void UIAction::Call() {
  // Emptied before anything runs, so a route or event can already call setAction for the next
  // fight. An early return below drops the pending one too.
  auto [event, type, param] = std::exchange(afterFight, {});
  if (!MenuBtn::isCobatPanelShow || PagesAbove::Top()) return;
  if (const auto route = Routes().find(type); route != Routes().end()) route->second(param, event);
  event();
}

void UIAction::Forget() {
  afterFight = {};
}

void UIAction::CheckTanSuoYiJiLeave() {
  if (afterFight.type == UIActionPanelCallType::TanSuoYiJi)
    afterFight.type = UIActionPanelCallType::None;
}
