#include "features/mainscreen/MainTitlePanel.h"

#include <fmt/ranges.h>

#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/monster.h"
#include "core/Bootstrap.h"
#include "core/ToolManager.h"
#include "features/combat/Adventure.h"
#include "features/mainscreen/HomePanel.h"
#include "features/social/talks.h"
#include "features/welfare/LibaoPanel.h"
#include "player/CharacterData.h"
#include "player/LocalCacheData.h"
#include "rules/realms.h"
#include "ui/MenuBtn.h"
#include "ui/screen.h"

namespace {

constexpr int lastLevel = 155;
// An empty line in the small log, whose letters have size 14. It is half as high as the others.
constexpr const char* halfLine = "<size=7>　</size>";

// Returns how full a bar is, from 0 to 1. Without a next level, `whole` is 0 and the bar is full.
float Part(int64_t done, int64_t whole) {
  return whole > 0 ? static_cast<float>(static_cast<double>(done) / whole) : 1;
}

// Removes size tags, because larger letters would push the log's previous line out of sight.
std::string WithoutSizes(std::string text) {
  for (const std::string_view tag : {"<size=", "</size"})
    for (size_t at = text.find(tag); at != text.npos; at = text.find(tag, at))
      text.erase(at, std::min(text.find('>', at), text.size() - 1) - at + 1);
  return text;
}

}  // namespace

void MainTitlePanel::OnCreate() {
  UpdateOn({PlayerChange::Title, PlayerChange::Level, PropCouple::sanxianLv});
  Notifier::Reg(PlayerChange::Tips, {this, &MainTitlePanel::UpdateShowTips});
  // This component shows the titles of the open pages in the status bar.
  MyUiManger::LayerObject(Layer::Page).GetOrAdd<PagesAbove>();
  Bootstrap::SetWindowHeight(Object(), /*mid=*/1);  // attaches the bar to the top of the screen
  SetChattips(false);
  UpdateShowMapInfo();
  LocalCacheData::CheckChatTipsOpen();
}

// Shows the player's name, level, realm and money in the bar at the top.
void MainTitlePanel::UpdateShow() {
  if (!Player().character01) return;
  const CharacterData& character = *Player().character01;
  const UpGradeData* level = Tables().upGradeData.Find(character.lv);
  headSprite.SetPicture("head " + Player().GetPlayerIconName());
  nameText.SetText(Player().playerName);
  lvText.SetText("{}级", character.lv);
  const bool isAtLastLevel = character.lv >= lastLevel;  // The bar is full then, and stays so.
  expSlider.Set(isAtLastLevel ? 1 : Part(character.exp, level ? level->upExp : 0));
  // Marks the level if the player has enough experience for the next one.
  lvTips.SetActive(level && character.exp >= level->upExp && !isAtLastLevel);
  // An animation may still have to reveal the stones that the player has just won.
  diamondText.SetText("{}", std::max(Player().diamond - heldBack, 0));
  coinText.SetText(ToolManager::NumShow(Player().coin));
  ShowJingjie();
  if (isCurrentCombatPanel) UpdateShowMapInfo();
  UpdateShowTips();
}

// Shows the player's realm of cultivation and his progress towards the next one.
void MainTitlePanel::ShowJingjie() {
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  const bool isImmortal = Player().jingjieLevel > lastMortalRealm;
  // Loose immortals (sanxian) have levels of their own in place of realms.
  const bool isLoose = Player().jingjieLevel == lastMortalRealm && Player().sanxianLv >= 1;
  jingjieText.SetText(Player().GetJingJieStr(/*needColor=*/false));
  // Immortals need essence (xianYuan) for the next realm, and all others cultivation (xiuwei).
  int64_t owned = Player().jingjieCurrentXiuwei, needed = realm ? realm->exp : 0;
  if (isImmortal) {
    owned = Player().character01->xianYuan;
    needed = realm ? realm->reqXianYuan : 0;
  } else if (isLoose) {
    const SanxianData* level = Tables().sanxianData.Find(Player().sanxianLv);
    needed = level ? level->exp : 0;
  }
  jingjieSlider.Set(Part(owned, needed));
  jingjiePercenteText.SetText("{}%", static_cast<int>(jingjieSlider.Value() * 100));
  sanxianFlag.SetActive(isLoose);
  xianFlag.SetActive(isImmortal);
}

void MainTitlePanel::UpdateShowTips() {
  menuTips.SetActive(Player().mailTipsNum > 0);
  taskTips.SetActive(Player().taskTipsNum > 0);
  SetChattips(LocalCacheData::HasUnreadTalk());
}

// Shows the map where the player fights. On the page for fights, its name is the title, unless a
// page above it has replaced the title. When that one is closed, ShowOwnTitle calls this again.
void MainTitlePanel::UpdateShowMapInfo() {
  const int fought = Adventure::MapID();
  const MapData* map = Tables().mapData.Find(fought > 0 ? fought : Player().mapID);
  if (!map) return;
  const Label &title = panelDescText, &description = headTitleText;  // in spite of their names
  const bool isTitleReplaced = title.GetText() != ownTitle;
  if (isCurrentCombatPanel && !isTitleReplaced) {
    ownTitle = map->name;
    ShowTitle(ownTitle);
  }
  description.SetText(map->desc);
}

void MainTitlePanel::ShowTab(const std::string& title, bool isCombat) {
  isCurrentCombatPanel = isCombat;
  headCombatPanel.SetActive(!isCombat);
  headTitleText.SetActive(isCombat);
  ShowTitle(ownTitle = title);
  UpdateShowMapInfo();
}

// Shows the title of the uppermost page.
void MainTitlePanel::ShowTitle(const std::string& title) {
  panelDescText.SetText(title);
}

void MainTitlePanel::ChangeTitleName(const std::string& name) {
  if (_instance) _instance->ShowTitle(name);
}

void MainTitlePanel::ShowOwnTitle() {
  if (!_instance) return;
  _instance->ShowTitle(_instance->ownTitle);
  _instance->UpdateShowMapInfo();
}

std::string MainTitlePanel::TitleName() {
  return _instance ? _instance->panelDescText.GetText() : "";
}

void MainTitlePanel::SetChattips(bool bOpen) {
  if (_instance) _instance->tipsChat.SetActive(bOpen);
}

// Hides newly won spirit stones until an animation has revealed them. Then, call HoldBack(0).
void MainTitlePanel::HoldBack(int stones) {
  if (!_instance) return;
  // If the status bar already shows the newly won stones, it's too late to hide them.
  const bool isTold = _instance->diamondText.GetText() == std::to_string(Player().diamond);
  if (stones && isTold) return;
  if (std::exchange(_instance->heldBack, stones) != stones) _instance->UpdateShow();
}

void MainTitlePanel::CombatInfoTextShowAdd(const std::string& str) {
  if (!_instance) return;
  _instance->isLastWaiting = false;
  _instance->AddLine(str);
}

void MainTitlePanel::CombatInfoTextWaitShow(const std::string& newWord, bool isNewWaitShow) {
  if (!_instance) return;
  if (_instance->isLastWaiting && !isNewWaitShow) _instance->lines.pop_back();
  _instance->isLastWaiting = true;
  _instance->AddLine(newWord);
}

// Returns whether the small log in the status bar has room for this text. Changes what it shows.
bool MainTitlePanel::HasRoomFor(const std::string& text) const {
  const Vec2 view = headCombatPanel.Object().Size();
  Text& log = *chatText.Object().Get<Text>();
  log.Set(text);
  return log.PreferredSize(view.x).y <= view.y;
}

// The small log is scrolled to its end. If its last two lines don't both fit, the upper one is cut
// off at the top. Returns whether the last one should be alone instead, in the middle of the log.
bool MainTitlePanel::IsLastAlone() const {
  if (lines.size() < 2) return false;
  const std::string &upper = lines[lines.size() - 2], &last = lines.back();
  const bool isUpperCut = !HasRoomFor(upper + "\n" + last);
  return isUpperCut && HasRoomFor(last + "\n　");
}

// Adds a line to the small log, which drops its oldest lines.
void MainTitlePanel::AddLine(const std::string& text) {
  if (lines.size() >= maxChatNums) lines.pop_front();
  lines.push_back(WithoutSizes(text));
  std::string log = fmt::format("{}", fmt::join(lines, "\n"));
  if (IsLastAlone()) {
    log.insert(log.size() - lines.back().size(), fmt::format("{}\n", halfLine));
    log += fmt::format("\n{}", halfLine);
  }
  chatText.Object().Get<Text>()->Set(log);
  headCombatPanel.FollowEnd();
}

void MainTitlePanel::OnTalkBtnClick() {
  if (!tipsChat.IsActive()) return;
  Talks::OpenNewest();
  PagesAbove::Open("GeRenChatPanel", "聊天");
}

void MainTitlePanel::OnAddDiamondBtnClick() {
  if (!Bootstrap::bQuDaoBaiBao) return PagesAbove::Open("ChongzhiPanel");
  MenuBtn::OnHomeBtnClick();
  HomePanel::Instance().OnLibaoBtnClick();
  LibaoPanel::Instance().Open("ZanZhuZhuanyiPanel");
}
