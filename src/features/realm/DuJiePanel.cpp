#include "features/realm/DuJiePanel.h"

#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/pools.h"
#include "engine/ScrollView.h"
#include "features/combat/combatlog.h"
#include "features/realm/DramaCavasSureDialoguePanel.h"
#include "features/realm/JingJiePanel.h"
#include "player/gameparam.h"
#include "protocol/operations.h"
#include "rules/tribulation.h"
#include "ui/FlyText.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr float gatheringSeconds = 10;

}  // namespace

void DuJiePanel::Show(const DuJieFightInfo& info) {
  if (Prepare(info)) SinglePanel::Show();
}

bool DuJiePanel::Prepare(const DuJieFightInfo& info) {
  const LeiJieData* row = Tables().leiJieData.Find(info.id);
  if (!row) return false;
  result.Stop();
  config = row;
  fightInfo = info;
  bStart = true;
  actionID = Start;
  timer = gathered = 0;
  gameObList.clear();
  waiting = WaitShowMode::None;
  jiasuRate = 1000;
  ShowReplay();
  if (fightInfo.fightInfos.empty()) End(fightInfo.isSuccess);
  return true;
}

void DuJiePanel::ShowWaiting() {
  const auto& state = Player().duJiePlayerinfo;
  const LeiJieData* row = state ? Tables().leiJieData.Find(state->CurDuJieID) : nullptr;
  if (!row) return;
  result.Stop();
  bStart = false;
  config = row;
  failTime = state->FailTime;
  ShowFailPanel();
  SinglePanel::Show();
}

bool DuJiePanel::GoOn(int tribulation) {
  if (!fightInfo.isSuccess || fightInfo.id != tribulation) return false;
  SinglePanel::Show();
  return true;
}

void DuJiePanel::ShowReplay() {
  for (const Group* page :
       {&dujieFailPanel, &dujieFail03Panel, &dujieSuccessPanel, &dujieSuccess03Panel})
    page->SetActive(false);
  for (const Group* part : {&leiJieInfoPanel, &textBgPanel, &myInfoBg}) part->SetActive(true);
  effects->ResetClouds();
  effects->ShowFighter();
  Round untouched;
  if (const auto& most = fightInfo.memInfo) {
    untouched.weaponLingLi = most->weaponLingLiMax;
    untouched.equipLingLi = most->equipLingLiMax;
    untouched.magicWeaponLingli = most->magicWeaponLingliMax;
    untouched.playerLingLi = float(most->playerLingLiMax);
  }
  ShowValues(untouched);
}

void DuJiePanel::OnFrame(float seconds) {
  if (!bStart) return;
  if (actionID == Gathering) Gather(seconds);
  timer += seconds;
  const float interval = 1000 / jiasuRate;
  if (timer < interval) return;
  timer -= interval;
  jiasuRate = float(actionID * 20 + 1000);  // each bolt comes a little sooner than the one before
  DealTurnFormsg();
}

void DuJiePanel::Gather(float seconds) {
  gathered = std::min(gathered + seconds, gatheringSeconds);
  const float part = gathered / gatheringSeconds;
  leijieHPSlider.Set(part);
  leijieHPText.SetText("{:.0f}",
                       part >= 0.95f ? float(config->lingqi) : part * float(config->lingqi));
  if (part >= 1) actionID = Announcement;
}

void DuJiePanel::DealTurnFormsg() {
  const std::string name = TextManager::SetColor(Player().playerName, ColorMySelf::Battle_Yellow);
  if (actionID == Start) {
    actionID = Gathering;
    ShowTitle();
    AddWord("近日" + name + "夜观天象，见星数异变。掐指一算，原来成仙雷劫就在今日！");
    AddWord("霎时间九天之上，乌云滚滚，电闪雷鸣，彷佛上古的雷神发怒，要轰掉这大千世界一样。");
    return;
  }
  if (actionID == Gathering) return;
  if (actionID == Announcement) {
    AddWord("不好！既然是最恐怖的" + TextManager::SetColor(config->name, ColorMySelf::Battle_Red) +
            "，我命休矣！");
    actionID = 1;
    return;
  }
  const Round& round = fightInfo.fightInfos.at(size_t(actionID) - 1);
  TellRound(round);
  ShowValues(round);
  if (round.playerLingLi <= 0) return End(false);
  const bool goesOn = round.jieYunLingLi > 0 && actionID < config->num &&
                      actionID < std::ssize(fightInfo.fightInfos);
  if (!goesOn) return End(fightInfo.isSuccess);
  ++actionID;
}

// Shows how much spiritual energy (lingqi) the thundercloud, the player and his equipment have
// left.
void DuJiePanel::ShowValues(const Round& round) {
  ShowTitle();
  const bool hasBegun = actionID > Announcement;
  leijieHPSlider.Set(hasBegun ? round.jieYunLingLi : 0, double(config->lingqi));
  leijieHPText.SetText("{:.0f}", hasBegun ? round.jieYunLingLi : 0.0f);
  const DuJieMemInfo most = fightInfo.memInfo ? *fightInfo.memInfo : DuJieMemInfo{};
  myInfoText.SetText(
      "武器灵气：{:.0f}/{:.0f}\n装备灵气：{:.0f}/{:.0f}\n法宝灵气：{:.0f}/{:.0f}\n自身灵气：{:.0f}/"
      "{}{}",
      round.weaponLingLi, most.weaponLingLiMax, round.equipLingLi, most.equipLingLiMax,
      round.magicWeaponLingli, most.magicWeaponLingliMax, std::max(round.playerLingLi, 0.0f),
      most.playerLingLiMax, Resistance());
  effects->SetShield(hasBegun && round.equipLingLi > 0 && round.xinmoAction < 1);
}

void DuJiePanel::ShowTitle() {
  leijieNameText.SetText(config->name +
                         (actionID < 1 ? " 凝聚中" : fmt::format(" 第{}重", actionID)));
}

// After each failed attempt to survive the lightning, the player resists it better. Returns a line
// with this resistance, or an empty text before the first failure.
std::string DuJiePanel::Resistance() const {
  const int before = Player().GetDuJieTimes(config->id) - !fightInfo.isSuccess;
  return before < 1 ? "" : fmt::format("\n雷劫抗性：{}%", ThunderResistance(before));
}

void DuJiePanel::AddWord(std::string str) {
  constexpr size_t maxChatNums = 20;
  if (gameObList.size() >= maxChatNums) {
    ScrollView::ForgetFirst(chat.Object());
    gameObList.pop_front();
  }
  gameObList.push_back(std::move(str));
  chat.Fill(gameObList, &Text::Set);
  chat.ScrollToEnd();
  waiting = WaitShowMode::None;
}

void DuJiePanel::WaitShow(std::string newWord, WaitShowMode mode) {
  if (waiting == mode) gameObList.pop_back();
  AddWord(std::move(newWord));
  waiting = mode;
}

void DuJiePanel::PlayFlyText(const std::string& str) {
  SceneObject* text = PrefabManager::InitFlyTextPrefab("Damaged");
  if (!text) return;
  text->SetParent(flyParent);
  text->SetScale(1);
  text->SetPosition({1, 1});
  text->Get<FlyText>()->Show(str);
}

void DuJiePanel::End(bool hasWon) {
  constexpr float untilItIsSeen = 1.2f;
  bStart = false;
  AddWord(TextManager::SetSize(
      hasWon
          ? TextManager::SetColor("渡劫成功，羽化成仙，三花聚顶，五气朝元！", ColorMySelf::SkyBlue)
          : TextManager::SetColor("身死道消，灰飞烟灭！", ColorMySelf::Green),
      26));
  const auto showResult = [this, hasWon] {
    if (hasWon) return ShowSuccessPanel();
    failTime = fightInfo.failTime;
    ShowFailPanel();
  };
  // The result waits for a moment, because it would hide the final bolt of lightning.
  fightInfo.fightInfos.empty() ? showResult()
                               : void(result = After(untilItIsSeen, {this, showResult}));
}

// --- After the tribulation ---

void DuJiePanel::ShowFailPanel() {
  for (const Label* words : {&failWords, &failWords03}) words->SetText(config->failtips);
  ShowResult(false);
  UpdateShowTimeText();
}

void DuJiePanel::ShowSuccessPanel() {
  ShowResult(true);
}

void DuJiePanel::ShowResult(bool hasWon) {
  if (config->id < lastTribulationOfMortals) return;
  const bool isLast = config->id == lastTribulationOfMortals;
  const std::pair<const Group*, bool> pages[] = {{&dujieSuccessPanel, hasWon && isLast},
                                                 {&dujieSuccess03Panel, hasWon && !isLast},
                                                 {&dujieFailPanel, !hasWon && isLast},
                                                 {&dujieFail03Panel, !hasWon && !isLast}};
  for (const auto& [page, isShown] : pages) {
    page->SetActive(isShown);
    if (!isShown) continue;
    page->Object().SetAlpha(0);
    FadeTo(*page, 1, 1.2f);
  }
  for (const Group* part : {&leiJieInfoPanel, &textBgPanel, &myInfoBg}) part->SetActive(false);
  effects->ShowVictor(hasWon);
}

void DuJiePanel::OnSecond() {
  if (bStart || failTime <= 0) return;
  UpdateShowTimeText();
  effects->ShowFailRen();
}

void DuJiePanel::UpdateShowTimeText() {
  const int left = failTime + waitAfterTribulation - Main::_instance->GetCurrentTime();
  const std::string text =
      left > 0 ? fmt::format("{}{}秒后可重新渡劫！", ToolManager::DaysHoursMinutes(left), left % 60)
               : "当前可再次渡劫！";
  timeTipsText.SetText(text);
  timeTipsText03.SetText(text);
}

void DuJiePanel::OnbingjieBtnClick() {
  DramaCavasSureDialoguePanel::Instance().Show(
      "兵解散仙", "确定兵解成为散仙吗？兵解后你将失去肉体只剩下元神，且九劫散仙之前再也无法成仙。",
      "chengxianresult", 2);
}

void DuJiePanel::OnfeishengBtnClick() {
  Model().CTosCastleNpcOP(PeopleOp::ChangeRealm, {PeopleOp::ferryman, PeopleOp::Upwards}, {});
}
