#include "ui/PagesAbove.h"

#include <algorithm>

#include "engine/SceneObject.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "net/LogicModel.h"
#include "ui/MyLauncher.h"

SceneObject* PagesAbove::Top(const SceneObject* except) {
  SceneObject* top = nullptr;
  for (SceneObject* page : MyUiManger::LayerObject(Layer::Page).Children())
    if (page != except && page->IsActive() && page->IsAlive() && page->Get<Panel>()) top = page;
  return top;
}

// Opens a page above the others, and shows its title in the status bar.
void PagesAbove::Open(const std::string& uiName, const std::string& title) {
  if (LogicModel::Instance && LogicModel::Instance->HasPlayerLeft()) return;
  // A page that is already open is closed first, so that it opens on top.
  if (Panel* panel = MyUiManger::GetUI(uiName); panel && panel->IsShown()) {
    panel->Hide();
    // Forgets the closed page at once. Otherwise this would happen only after it is open again.
    MyUiManger::LayerObject(Layer::Page).GetOrAdd<PagesAbove>().OnFrameEnd();
  }
  MyLauncher::Show(uiName);
  if (!title.empty()) SetTitle(uiName, title);
}

// Remembers the page and the title below it, so that this title comes back when the page is closed.
void PagesAbove::SetTitle(const std::string& uiName, const std::string& title) {
  Panel* panel = MyUiManger::GetUI(uiName);
  if (!panel || Top() != &panel->Object()) return;
  auto& pages = MyUiManger::LayerObject(Layer::Page).GetOrAdd<PagesAbove>().pages;
  SceneObject* below = Top(/*except=*/&panel->Object());
  const bool isKnown =
      !pages.empty() && pages.back().panel.Get() == panel && pages.back().below.Get() == below;
  if (!isKnown) pages.push_back({panel, below, MainTitlePanel::TitleName()});
  MainTitlePanel::ChangeTitleName(title);
}

// Forgets the pages that have been closed. If the uppermost one was closed, shows the title of the
// page below it again.
void PagesAbove::OnFrameEnd() {
  for (size_t i = pages.size(); i-- > 0;) {
    const Page closed = pages[i];
    if (closed.panel && closed.panel->IsShown()) continue;
    pages.erase(pages.begin() + static_cast<std::ptrdiff_t>(i));
    const bool wasUppermost = i == pages.size();
    if (!wasUppermost) {
      Page& above = pages[i];
      above.below = closed.below;
      above.titleBelow = closed.titleBelow;
    } else if (!Top()) {
      MainTitlePanel::ShowOwnTitle();
    } else if (closed.below && closed.below->IsActive()) {
      MainTitlePanel::ChangeTitleName(closed.titleBelow);
    }
  }
  NameTop();
}

// Pages that were opened without a title aren't in `pages`. If such a page is on top, it gets the
// title with which its panel was registered (`tag`), or keeps that of the page below.
void PagesAbove::NameTop() {
  constexpr size_t longest = 15;  // in bytes; the status bar has room for five Chinese characters
  const SceneObject* top = Top();
  const auto isTop = [&](const Page& page) { return page.panel && &page.panel->Object() == top; };
  if (!top || std::ranges::any_of(pages, isTop)) return;
  const std::string shown = MainTitlePanel::TitleName();
  const bool hasTitle = !top->tag.empty() && top->tag.size() <= longest;
  const std::string& title = hasTitle ? top->tag : shown;
  const bool hasPageBelow = Top(/*except=*/top);
  // With a page below, the title is stored even if it stays the same, because it belongs to this
  // page.
  if (title != shown || hasPageBelow) SetTitle(top->Name(), title);
}
