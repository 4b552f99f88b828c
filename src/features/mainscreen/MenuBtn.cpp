#include "ui/MenuBtn.h"

#include "core/AudioSourceManager.h"
#include "core/Bootstrap.h"
#include "core/GameUpdate.h"
#include "core/scenes.h"
#include "engine/Schedule.h"
#include "engine/Sounds.h"
#include "engine/Stage.h"
#include "features/guide/YinDaoManager.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "features/mainscreen/mainscreen.h"
#include "net/LogicModel.h"
#include "player/LocalCacheData.h"
#include "ui/PagesAbove.h"
#include "ui/RedDotRegister.h"
#include "ui/SinglePanel.h"

namespace {

enum Tab { Home, Character, Combat, Package, Huoban };

struct Page {
  const char* title;
  const char* panel;  // nullptr for the adventure, which is always open below the pages
};
constexpr Page pages[] = {{"主页", "HomePanel"},
                          {"角色", "CharacterPanelUI"},
                          {"历练", nullptr},
                          {"背包", "InventoryUI"},
                          {"道侣", "HuobanPanel"}};

// Starts the background music if it is switched on and isn't playing.
void PlayMusic() {
  const auto& music = AudioSourceManager::_instance;
  if (music && LocalCacheData::isBgmOpen && !music->mainBg->IsPlaying() &&
      !music->combatBg->IsPlaying())
    music->mainBg->Play();
}

// Shows the page of this tab in place of the open pages. Late replies of the server can call this,
// too. If the player has gone to another page since his request, he stays there.
void ShowPage(Tab tab) {
  if (LogicModel::Instance && LogicModel::Instance->HasPlayerLeft()) return;
  MenuBtn::SetFalse();  // closes the open pages
  PlayMusic();
  MenuBtn::isCobatPanelShow = tab == Combat;
  if (MainTitlePanel::_instance)
    MainTitlePanel::_instance->ShowTab(pages[tab].title, tab == Combat);
  if (pages[tab].panel) MyLauncher::Show(pages[tab].panel);
  // Waits before freeing the old page's pictures, because the new page may need some.
  After(0.5f, {&Stage::Get().Root(), [] { GCManager::GC(/*force=*/false); }});
}

// Returns the tab whose page is open. If no page is open at all, the player sees the adventure.
// Some pages can also be opened from the adventure, and belong to no tab.
std::optional<Tab> OpenTab() {
  for (const Tab tab : {Huoban, Package, Character, Home}) {
    const Panel* page = MyUiManger::GetUI(pages[tab].panel);
    if (page && page->IsShown()) return tab;
  }
  if (PagesAbove::Top()) return {};
  return Combat;
}

// The look of a tab's button. The open tab is golden and has a mark.
class TabLook final : public Component {
 public:
  void Show(bool isOpen) const {
    mark.SetActive(isOpen);
    icon.SetColor(isOpen ? Rgb(0xffd76a) : Rgb(0xd9bd84));
    word.SetColor(isOpen ? Rgb(0xffc820) : Rgb(0x8a8a8a));  // the text is painted calmer than that
  }

 private:
  Image mark{this, "chosen"};
  Image icon{this, "icon"};
  Label word{this, "Text"};
};

// The bar at the bottom of the screen with the buttons of the five tabs.
class BottomMenu final : public SinglePanel<BottomMenu> {
 public:
  void Choose(Tab tab);

 private:
  void OnCreate() override;
  void OnFirstFrame() override { Choose(Combat); }
  void OnFrame(float) override { MarkOpenTab(); }
  void OnSecond() override { RedDotRegister::RegisterAll(); }
  void MarkOpenTab();

  Button homeBtn{this, "HomeBtn"};
  Button charBtn{this, "CharBtn"};
  Button combatBtn{this, "CombatBtn"};
  Button packageBtn{this, "PackageBtn", [this] { Choose(Package); }};
  Button huobanBtn{this, "HuobanBtn"};
  Nested<TabLook> looks[5] = {{this, "HomeBtn"},
                              {this, "CharBtn"},
                              {this, "CombatBtn"},
                              {this, "PackageBtn"},
                              {this, "HuobanBtn"}};
  std::optional<Tab> marked;
};

void BottomMenu::OnCreate() {
  // Lets a tutorial point at the button, and opens the tab after a tap, if it is unlocked.
  const auto guide = [this](YinDaoBtnName key, const Button& button, Tab tab) {
    YinDaoManager::AddYingDaoBtn(key, button, {this, [this, tab] { Choose(tab); }});
  };
  guide(YinDaoBtnName::Home, homeBtn, Home);
  guide(YinDaoBtnName::Player, charBtn, Character);
  guide(YinDaoBtnName::ComBat, combatBtn, Combat);
  guide(YinDaoBtnName::DaoLv, huobanBtn, Huoban);
  Bootstrap::SetWindowHeight(Object(), /*mid=*/-1);  // attaches the menu to the screen's bottom
}

// Opens the page of this tab.
void BottomMenu::Choose(Tab tab) {
  const char* page = pages[tab].panel;  // nullptr for the adventure, which is always there
  // OpenUI creates the page. If the game has no such page yet, Show tells the player.
  if (page && !MyUiManger::OpenUI(page)) return MyLauncher::Show(page);
  ShowPage(tab);
}

// Marks the tab of the page that is open now. Other pages and fights can open and close it, too.
void BottomMenu::MarkOpenTab() {
  const std::optional<Tab> open = OpenTab();
  if (marked == open) return;
  marked = open;
  for (const Tab tab : {Home, Character, Combat, Package, Huoban}) looks[tab]->Show(tab == open);
}

void Tap(Tab tab) {
  if (BottomMenu::_instance) BottomMenu::_instance->Choose(tab);
}

}  // namespace

void MenuBtn::OnHomeClick() {
  Tap(Home);
}

void MenuBtn::OnCharClick() {
  Tap(Character);
}

void MenuBtn::OnComBatClick() {
  Tap(Combat);
}

void MenuBtn::OnHomeBtnClick() {
  ShowPage(Home);
}

void MenuBtn::OnCombatBtnClick() {
  ShowPage(Combat);
}

void RegisterMenuBtn() {
  MyLauncher::Add<BottomMenu>("MenuBtn").On(Layer::Bar).MadeWith(gameScene);
}
