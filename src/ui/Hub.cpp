#include "ui/Hub.h"

#include "engine/Layout.h"
#include "ui/MadeTree.h"
#include "ui/MyLauncher.h"

namespace {

constexpr Placement whole{{0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {}};

std::vector<Choice::Option> KeysOf(const std::vector<Hub::Page>& pages) {
  std::vector<Choice::Option> keys;
  for (const Hub::Page& page : pages) keys.push_back({page.key, page.caption});
  return keys;
}

// A page of its own becomes a part of the hub, whose keys name it and lead away from it.
void MoveInto(SceneObject& hub, SceneObject& page) {
  page.SetParent(hub);
  page.SetPlacement(whole);
  for (const char* name : {"closeBtn", "#closeBtn", "backBtn", "#backBtn"})
    if (SceneObject* key = page.Find(name)) key->SetActive(false);
  if (!page.Get<MadeTree>()) return;
  for (const char* name : {"title", "rule"}) page.At(name).SetActive(false);
  auto& layout = *page.Get<Layout>();
  Layout::Settings settings = layout.Get();
  settings.margins = {20, 20, 20, 20};
  layout.Set(settings);
}

}  // namespace

Hub::Hub(Component* panel, std::string_view path, std::vector<Page> pages)
    : Group(panel, path),
      pages(std::move(pages)),
      keys(panel, KeysOf(this->pages), [this](int index) { Open(index); }) {}

void Hub::Choose(int index) {
  keys.Choose(index);
  Open(index);
}

void Hub::Open(int index) {
  const Page& chosen = pages.at(index);
  for (const Page& page : pages) {
    Panel* shown = MyUiManger::GetUI(page.panel);
    if (&page != &chosen && shown && shown->Object().Parent() == &Object()) shown->Hide();
    if (SceneObject* ground = page.ground.empty() ? nullptr : Object().Parent()->Find(page.ground))
      ground->SetActive(page.ground == chosen.ground);
  }
  if (chosen.ask)
    chosen.ask();
  else
    ShowPage(chosen);
}

void Hub::Answered(const std::string& panel) {
  const Page& chosen = pages.at(Chosen());
  if (chosen.panel == panel && Object().IsActiveInTree()) ShowPage(chosen);
}

void Hub::ShowPage(const Page& page) {
  Panel* panel = MyUiManger::OpenUI(page.panel);
  if (panel && panel->Object().Parent() != &Object()) MoveInto(Object(), panel->Object());
  MyLauncher::Show(page.panel);  // or it says that there is none yet
}
