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

void PagesAbove::Open(const std::string& uiName, const std::string& title) {
  if (LogicModel::Instance && LogicModel::Instance->HasPlayerLeft()) return;
  // A page that is already open is closed first, so that it opens on top.
  if (Panel* panel = MyUiManger::GetUI(uiName); panel && panel->IsShown()) {
    panel->Hide();
    MyUiManger::LayerObject(Layer::Page).GetOrAdd<PagesAbove>().OnFrameEnd();
  }
  MyLauncher::Show(uiName);
  if (!title.empty()) SetTitle(uiName, title);
}

void PagesAbove::SetTitle(const std::string& uiName, const std::string& title) {
  Panel* panel = MyUiManger::GetUI(uiName);
  if (!panel || Top() != &panel->Object()) return;
  auto& pages = MyUiManger::LayerObject(Layer::Page).GetOrAdd<PagesAbove>().pages;
  SceneObject* below = Top(&panel->Object());
  const bool wasOpen =
      !pages.empty() && pages.back().panel.Get() == panel && pages.back().below.Get() == below;
  if (!wasOpen) pages.push_back({panel, below, MainTitlePanel::TitleName()});
  MainTitlePanel::ChangeTitleName(title);
}

// Forgets the pages that have been closed. If the uppermost one was closed, shows the title of the
// page below it again.
void PagesAbove::OnFrameEnd() {
  for (size_t i = pages.size(); i-- > 0;) {
    const Page page = pages[i];
    if (page.panel && page.panel->IsShown()) continue;
    pages.erase(pages.begin() + static_cast<std::ptrdiff_t>(i));
    const bool hadPageAbove = i < pages.size();
    if (hadPageAbove) {
      pages[i].below = page.below;
      pages[i].titleBelow = page.titleBelow;
    } else if (!Top()) {
      MainTitlePanel::ShowOwnTitle();
    } else if (page.below && page.below->IsActive()) {
      MainTitlePanel::ChangeTitleName(page.titleBelow);
    }
  }
  NameTop();
}

// Pages that were opened without a title aren't in `pages`. If such a page is on top, it gets a
// title here.
void PagesAbove::NameTop() {
  constexpr size_t longest = 15;  // in bytes; the status bar has room for five Chinese characters
  const SceneObject* top = Top();
  const auto isTop = [&](const Page& page) { return page.panel && &page.panel->Object() == top; };
  if (!top || std::ranges::any_of(pages, isTop)) return;
  const std::string shown = MainTitlePanel::TitleName();
  const std::string& title = top->tag.empty() || top->tag.size() > longest ? shown : top->tag;
  if (title != shown || Top(top)) SetTitle(top->Name(), title);
}
