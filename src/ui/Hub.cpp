#include "ui/Hub.h"

#include "engine/CheckBox.h"
#include "engine/Layout.h"
#include "engine/Picture.h"
#include "ui/MadeTree.h"
#include "ui/MyLauncher.h"

namespace {

std::vector<Choice::Option> OptionsOf(const std::vector<Hub::Page>& pages) {
  std::vector<Choice::Option> buttons;
  for (const Hub::Page& page : pages) buttons.push_back({page.button, page.caption});
  return buttons;
}

// Turns a panel into a page of the hub. As a page, it needs neither close buttons nor a title. In
// some layout files, the names of buttons begin with #.
void MoveInto(SceneObject& hub, SceneObject& page) {
  page.SetParent(hub);
  page.SetPlacement({.anchorMin = {0, 0}, .anchorMax = {1, 1}});  // it fills the hub
  for (const char* name : {"closeBtn", "#closeBtn", "backBtn", "#backBtn"})
    if (SceneObject* button = page.Find(name)) button->SetActive(false);
  const bool hasLayoutFile = !page.Get<MadeTree>();
  if (Picture* paper = page.Get<Picture>(); hasLayoutFile && paper) {
    // This panel can also fill the screen alone. Here it begins below the hub's tabs.
    constexpr float tabs = 107;
    paper->SetName("");
    page.SetPlacement(
        {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .position = {0, -tabs / 2}, .size = {0, -tabs}});
  }
  if (hasLayoutFile) return;
  // All other panels have the same frame, with a title and wide margins, which a page doesn't need.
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
      buttons(panel, OptionsOf(this->pages), [](int) {}) {  // OnTap handles the taps
  for (size_t i = 0; i < this->pages.size(); ++i)
    buttons[i].Object().Get<CheckBox>()->changed.Add(
        {panel, [this, index = static_cast<int>(i)] { OnTap(index); }});
}

// A tap on the button of the page that is already shown means that the player wants to stay there.
// `wanted` keeps this choice, so that a late reply to an earlier tap opens no other page.
void Hub::OnTap(int index) {
  wanted = index;
  if (index != shown) Open(index);
}

void Hub::Choose(int index) {
  buttons.Choose(index);
  Open(index);
}

// Opens the page with this index. Some pages need a reply from the server first (`ask`).
void Hub::Open(int index) {
  wanted = index;
  const Page& page = pages.at(index);
  if (!page.ask) return ShowWanted();
  // The server may refuse it. Until the reply comes, the hub still shows the page before.
  buttons.Choose(shown);
  page.ask();
}

void Hub::Answered(const std::string& panel) {
  if (pages.at(wanted).panel == panel && Object().IsActiveInTree()) ShowWanted();
}

// Opens the wanted page within the hub, and hides the page before it.
void Hub::ShowWanted() {
  shown = wanted;
  buttons.Choose(shown);
  const Page& page = pages.at(shown);
  const auto isInHub = [this](Panel* panel) { return panel->Object().Parent() == &Object(); };
  for (const Page& other : pages) {
    // A panel that isn't inside the hub was opened by something else, so it stays open.
    Panel* panel = MyUiManger::GetUI(other.panel);
    if (&other != &page && panel && isInHub(panel)) panel->Hide();
    if (other.ground.empty()) continue;
    SceneObject* ground = Object().Parent()->Find(other.ground);  // a background of some pages
    if (ground) ground->SetActive(other.ground == page.ground);
  }
  Panel* panel = MyUiManger::OpenUI(page.panel);  // creates it, but doesn't show it yet
  if (panel && !isInHub(panel)) MoveInto(Object(), panel->Object());
  MyLauncher::Show(page.panel);  // if there is no such panel, a toast says so
}
