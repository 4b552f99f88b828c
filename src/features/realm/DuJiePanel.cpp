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
#include "features/realm/realm.h"
#include "player/gameparam.h"
#include "protocol/operations.h"
#include "rules/tribulation.h"
#include "ui/FlyText.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr float gatheringSeconds = 10;

}  // namespace

void DuJiePanel::Show(const DuJieFightInfo& info) {
  if (Prepare(info)) SinglePanel::Show();
}

// Prepares the replay of a tribulation (渡劫), a thunderstorm that the player must survive to reach
// the next realm. Returns false if the tables don't have it.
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
  jiasuRate = oneStepPerSecond;
  ShowReplay();
  if (fightInfo.fightInfos.empty()) End(fightInfo.isSuccess);
  return true;
}

// After a defeat, shows how long the player must wait before he can try again.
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

bool DuJiePanel::MustWait() {
  const auto& state = Player().duJiePlayerinfo;
  return state && state->CurDuJieID > 0 &&
         Main::_instance->GetCurrentTime() < state->FailTime + waitAfterTribulation;
}

bool DuJiePanel::GoOn(int tribulation) {
  if (!fightInfo.isSuccess || fightInfo.id != tribulation) return false;
  SinglePanel::Show();
  return true;
}

// Shows one of the pages for a victory or a defeat, or the replay if `result` is nullptr.
void DuJiePanel::ShowPage(const Group* result) {
  for (const Group* page :
       {&dujieFailPanel, &dujieFail03Panel, &dujieSuccessPanel, &dujieSuccess03Panel})
    page->SetActive(page == result);
  SetAllActive({&leiJieInfoPanel, &textBgPanel, &myInfoBg}, !result);
}

// Shows the state before the first bolt of lightning.
void DuJiePanel::ShowReplay() {
  ShowPage(nullptr);
  effects->ResetClouds();
  effects->ShowFighter();
  Round untouched;  // nobody has lost any energy yet
  if (const auto& most = fightInfo.memInfo) {
    untouched.weaponLingLi = most->weaponLingLiMax;
    untouched.equipLingLi = most->equipLingLiMax;
    untouched.magicWeaponLingli = most->magicWeaponLingliMax;
    untouched.playerLingLi = float(most->playerLingLiMax);
  }
  ShowValues(untouched);
}

// Shows the replay of the tribulation, step by step.
void DuJiePanel::OnFrame(float seconds) {
  if (!bStart) return;
  if (actionID == Gathering) Gather(seconds);
  timer += seconds;
  const float secondsPerStep = oneStepPerSecond / jiasuRate;  // one second at first
  if (timer < secondsPerStep) return;
  timer -= secondsPerStep;
  // Each bolt comes a little sooner than the one before.
  constexpr float fasterEachRound = 20;
  jiasuRate = oneStepPerSecond + fasterEachRound * float(actionID);
  DealTurnFormsg();
}

// The thundercloud collects its energy, while the bar fills. When it is full, the lightning begins.
void DuJiePanel::Gather(float seconds) {
  gathered = std::min(gathered + seconds, gatheringSeconds);
  const float part = gathered / gatheringSeconds;
  const bool isNearlyFull = part >= 0.95f;  // then the number doesn't change any more
  leijieHPSlider.Set(part);
  leijieHPText.SetText("{:.0f}", float(config->lingqi) * (isNearlyFull ? 1 : part));
  if (part >= 1) actionID = Announcement;
}

// Shows the next step of the replay. After the announcement, actionID is the number of the round.
void DuJiePanel::DealTurnFormsg() {
  constexpr int firstRound = 1;
  switch (actionID) {
    case Start:
      actionID = Gathering;
      ShowTitle();
      return TellBeginning();
    case Gathering:
      return;  // goes on in Gather
    case Announcement:
      actionID = firstRound;
      return AddWord("不好！既然是最恐怖的" +
                     TextManager::SetColor(config->name, ColorMySelf::Battle_Red) + "，我命休矣！");
    default:
      break;
  }
  const Round& round = fightInfo.fightInfos.at(size_t(actionID - firstRound));
  TellRound(round);
  ShowValues(round);
  if (round.playerLingLi <= 0) return End(false);
  const bool isCloudSpent = round.jieYunLingLi <= 0;
  // The storm also ends after its last bolt, even if the cloud has energy left.
  const auto lastBolt = std::min<int64_t>(config->num, std::ssize(fightInfo.fightInfos));
  if (isCloudSpent || actionID >= lastBolt) return End(fightInfo.isSuccess);
  ++actionID;
}

// Shows how much spiritual energy (lingqi) the thundercloud, the player and his equipment have
// left.
void DuJiePanel::ShowValues(const Round& round) {
  ShowTitle();
  const bool hasBegun = actionID > Announcement;
  const float energyOfCloud = hasBegun ? round.jieYunLingLi : 0;
  leijieHPSlider.Set(energyOfCloud, double(config->lingqi));
  leijieHPText.SetText("{:.0f}", energyOfCloud);
  const DuJieMemInfo most = fightInfo.memInfo ? *fightInfo.memInfo : DuJieMemInfo{};
  const auto line = [](const char* owner, double left, double full) {
    return fmt::format("{}灵气：{:.0f}/{:.0f}", owner, left, full);
  };
  myInfoText.SetText(line("武器", round.weaponLingLi, most.weaponLingLiMax) + "\n" +
                     line("装备", round.equipLingLi, most.equipLingLiMax) + "\n" +
                     line("法宝", round.magicWeaponLingli, most.magicWeaponLingliMax) + "\n" +
                     line("自身", std::max(round.playerLingLi, 0.0f), most.playerLingLiMax) +
                     Resistance());
  // While the heart demon controls the player, his equipment doesn't protect him.
  const bool isDemonInControl = round.xinmoAction > 0;
  effects->SetShield(hasBegun && round.equipLingLi > 0 && !isDemonInControl);
}

void DuJiePanel::ShowTitle() {
  const bool hasBegun = actionID > Announcement;
  leijieNameText.SetText(config->name + (hasBegun ? fmt::format(" 第{}重", actionID) : " 凝聚中"));
}

// After each failed attempt to survive the lightning, the player resists it better. Returns a line
// with this resistance, or an empty text before the first failure.
std::string DuJiePanel::Resistance() const {
  int failedBefore = Player().GetDuJieTimes(config->id);
  if (!fightInfo.isSuccess) --failedBefore;  // the attempt that is shown here is counted already
  return failedBefore < 1 ? "" : fmt::format("\n雷劫抗性：{}%", ThunderResistance(failedBefore));
}

// Adds a line to what the player reads during the tribulation. He no longer waits for anything
// then.
void DuJiePanel::AddWord(std::string str) {
  constexpr size_t maxChatNums = 20;
  if (gameObList.size() >= maxChatNums) {
    ScrollView::ForgetFirst(chat.Object());
    gameObList.pop_front();
  }
  gameObList.push_back(std::move(str));
  chat.Fill(gameObList, &Text::Set);
  chat.FollowEnd();
  waiting = WaitShowMode::None;
}

void DuJiePanel::WaitShow(std::string newWord, WaitShowMode mode) {
  if (waiting == mode) gameObList.pop_back();
  AddWord(std::move(newWord));
  waiting = mode;
}

// Lets a text fly up, such as the damage by a bolt of lightning.
void DuJiePanel::PlayFlyText(const std::string& str) {
  SceneObject* text = PrefabManager::InitFlyTextPrefab("Damaged");
  if (!text) return;
  text->SetParent(flyParent);
  text->SetScale(1);
  text->SetPosition({1, 1});
  text->Get<FlyText>()->Show(str);
}

// Ends the replay and shows its result.
void DuJiePanel::End(bool hasWon) {
  bStart = false;
  const std::string words =
      hasWon
          ? TextManager::SetColor("渡劫成功，羽化成仙，三花聚顶，五气朝元！", ColorMySelf::SkyBlue)
          : TextManager::SetColor("身死道消，灰飞烟灭！", ColorMySelf::Green);
  AddWord(TextManager::SetSize(words, 26));
  const auto showResult = [this, hasWon] {
    if (hasWon) return ShowSuccessPanel();
    failTime = fightInfo.failTime;
    ShowFailPanel();
  };
  if (fightInfo.fightInfos.empty()) return showResult();
  // The result waits for a moment, because it would hide the final bolt of lightning.
  constexpr float secondsForLastBolt = 1.2f;
  result = After(secondsForLastBolt, {this, showResult});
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

// Shows the page for a victory or a defeat. The last tribulation of mortals has its own pages,
// because the player then rises to the immortal world, or may give up his body.
void DuJiePanel::ShowResult(bool hasWon) {
  // Earlier tribulations have no page for their result.
  if (config->id < lastTribulationOfMortals) return;
  const bool isLastOfMortals = config->id == lastTribulationOfMortals;
  const Group& pageOfVictory = isLastOfMortals ? dujieSuccessPanel : dujieSuccess03Panel;
  const Group& pageOfDefeat = isLastOfMortals ? dujieFailPanel : dujieFail03Panel;
  const Group& page = hasWon ? pageOfVictory : pageOfDefeat;
  ShowPage(&page);
  page.Object().SetAlpha(0);
  FadeTo(page, 1, 1.2f);
  effects->ShowOutcome(hasWon);
}

void DuJiePanel::OnSecond() {
  if (bStart || failTime <= 0) return;
  UpdateShowTimeText();
  effects->ShowFailRen();
}

// Says how long the player must wait before he can try the tribulation again.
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
      "chengxianresult", Fate::Bodiless);
}

void DuJiePanel::OnfeishengBtnClick() {
  Model().CTosCastleNpcOP(PeopleOp::ChangeRealm, {PeopleOp::ferryman, PeopleOp::Upwards}, {});
}
