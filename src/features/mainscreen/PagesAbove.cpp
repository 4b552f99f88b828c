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

// Closes a page that may be open below others, so that it opens on top the next time.
void PagesAbove::Close(const std::string& uiName) {
  Panel* panel = MyUiManger::GetUI(uiName);
  if (!panel || !panel->IsShown()) return;
  panel->Hide();
  PagesAbove& openPages = MyUiManger::LayerObject(Layer::Page).GetOrAdd<PagesAbove>();
  openPages.Update();  // removes the closed page from the list, before it opens again
}

// Opens a page above the others, and shows its title in the status bar.
void PagesAbove::Open(const std::string& uiName, const std::string& title) {
  if (LogicModel::Instance && LogicModel::Instance->HasPlayerLeft()) return;
  Close(uiName);
  MyLauncher::Show(uiName);
  if (!title.empty()) SetTitle(uiName, title);
}

// Changes the title in the status bar, if this page is the uppermost one. Also remembers the title
// of the page below, which comes back when this page is closed.
void PagesAbove::SetTitle(const std::string& uiName, const std::string& title) {
  Panel* panel = MyUiManger::GetUI(uiName);
  if (!panel || Top() != &panel->Object()) return;
  auto& pages = MyUiManger::LayerObject(Layer::Page).GetOrAdd<PagesAbove>().pages;
  SceneObject* below = Top(/*except=*/&panel->Object());
  // If the page has changed the title before, the one of the page below is already remembered.
  const bool isRemembered =
      !pages.empty() && pages.back().panel.Get() == panel && pages.back().below.Get() == below;
  if (!isRemembered) pages.push_back({panel, below, MainTitlePanel::TitleName()});
  MainTitlePanel::ChangeTitleName(title);
}

// Forgets the pages that have been closed, and shows the title of the uppermost one that is left.
void PagesAbove::Update() {
  for (size_t i = pages.size(); i-- > 0;)
    if (const Panel* panel = pages[i].panel.Get(); !panel || !panel->IsShown()) Forget(i);
  NameTop();
}

// Forgets a closed page. If it was on top and the one below is still open, shows that one's title.
void PagesAbove::Forget(size_t index) {
  const Page closed = pages[index];
  pages.erase(pages.begin() + static_cast<std::ptrdiff_t>(index));
  const bool wasUppermost = index == pages.size();
  const bool isPageBelowOpen = closed.below && closed.below->IsActive();
  if (!wasUppermost) {  // the page above it now lies on what was below it
    pages[index].below = closed.below;
    pages[index].titleBelow = closed.titleBelow;
  } else if (!Top()) {  // no page is left, so the player sees the adventure
    MainTitlePanel::ShowOwnTitle();
  } else if (isPageBelowOpen) {
    MainTitlePanel::ChangeTitleName(closed.titleBelow);
  }
}

// Returns the title with which a page was registered (`tag`). If it has none or a too long one for
// the status bar, returns the title that is shown there now.
static std::string TitleFor(const SceneObject& page) {
  constexpr size_t longest = 15;  // in bytes; the status bar has room for five Chinese characters
  const bool hasTitle = !page.tag.empty() && page.tag.size() <= longest;
  return hasTitle ? page.tag : MainTitlePanel::TitleName();
}

// Shows the title of the uppermost page, unless SetTitle has already done this.
void PagesAbove::NameTop() {
  const SceneObject* top = Top();
  const auto isTop = [&](const Page& page) { return page.panel && &page.panel->Object() == top; };
  if (!top || std::ranges::any_of(pages, isTop)) return;
  const std::string title = TitleFor(*top);
  // SetTitle shows this title, and remembers the one of the page below, which comes back later.
  const bool mustShow = title != MainTitlePanel::TitleName();
  const bool mustRemember = Top(/*except=*/top) != nullptr;  // there is a page below
  if (mustShow || mustRemember) SetTitle(top->Name(), title);
}
