#include "features/realm/DuJiePanel.h"

#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/pools.h"
#include "engine/ScrollView.h"
#include "features/combat/combatlog.h"
#include "features/realm/DramaCavasSureDialoguePanel.h"
#include "features/realm/realm.h"
#include "player/gameparam.h"
#include "protocol/operations.h"
#include "rules/tribulation.h"
#include "ui/FlyText.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

using namespace GameServerMessage;

void DuJiePanel::Show(const DuJieFightInfo& info) {
  if (LoadReplay(info)) SinglePanel::Show();
}

// Prepares the replay of a tribulation (渡劫), a thunderstorm that the player must survive to reach
// the next realm. It runs while the panel is open. Returns false for an unknown tribulation.
bool DuJiePanel::LoadReplay(const DuJieFightInfo& info) {
  const LeiJieData* row = Tables().leiJieData.Find(info.id);
  if (!row) return false;
  result.Stop();
  config = row;
  fightInfo = info;
  bStart = true;
  actionID = Start;
  timer = gathered = 0;
  gameObList.clear();
  replaceable = WaitShowMode::None;
  jiasuRate = normalSpeed;
  ShowReplay();
  if (fightInfo.fightInfos.empty()) End(fightInfo.isSuccess);  // there is nothing to replay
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
  ShowPage(/*result=*/nullptr);
  effects->ResetClouds();
  effects->ShowFighter();
  // Nobody has lost any energy yet.
  const DuJieMemInfo full = fightInfo.memInfo ? *fightInfo.memInfo : DuJieMemInfo{};
  ShowValues({.playerLingLi = float(full.playerLingLiMax),
              .magicWeaponLingli = full.magicWeaponLingliMax,
              .equipLingLi = full.equipLingLiMax,
              .weaponLingLi = full.weaponLingLiMax});
}

// Shows the replay of the tribulation. Its steps (actionID) from 1 on are the bolts of lightning.
void DuJiePanel::OnFrame(float seconds) {
  if (!bStart) return;
  if (actionID == Gathering) Gather(seconds);  // meanwhile, the steps below show nothing
  timer += seconds;
  const float secondsPerStep = normalSpeed / jiasuRate;  // one second at the normal speed
  if (timer < secondsPerStep) return;
  timer -= secondsPerStep;
  constexpr float twoPercent = normalSpeed / 50;  // each bolt speeds the replay up by this
  jiasuRate = normalSpeed + twoPercent * float(actionID);
  DealTurnFormsg();
}

// Fills the bar while the thundercloud collects its energy, and then announces the lightning.
void DuJiePanel::Gather(float seconds) {
  constexpr float gatheringSeconds = 10;
  gathered = std::min(gathered + seconds, gatheringSeconds);
  const float part = gathered / gatheringSeconds;
  leijieHPSlider.Set(part);
  // Only for the looks, the number is full a little earlier than the bar.
  const float partInNumber = part >= 0.95f ? 1 : part;
  leijieHPText.SetText("{:.0f}", float(config->lingqi) * partInNumber);
  if (part >= 1) actionID = Announcement;
}

// Shows the next step of the replay: one of the named steps, or the lightning bolt `actionID`.
void DuJiePanel::DealTurnFormsg() {
  constexpr int firstBolt = 1;
  switch (actionID) {
    case Start:
      actionID = Gathering;
      ShowTitle();
      return TellBeginning();
    case Gathering:
      return;  // Gather ends this step when the cloud is full
    case Announcement:
      actionID = firstBolt;
      return AddWord("不好！既然是最恐怖的" +
                     TextManager::SetColor(config->name, ColorMySelf::Battle_Red) + "，我命休矣！");
    default:
      return ShowBolt(fightInfo.fightInfos.at(size_t(actionID - firstBolt)));
  }
}

// Shows what a lightning bolt has done. Ends the replay if no other follows.
void DuJiePanel::ShowBolt(const Round& round) {
  TellRound(round);
  ShowValues(round);
  if (round.playerLingLi <= 0) return End(false);
  const bool isCloudSpent = round.jieYunLingLi <= 0;
  // The storm also ends after its last bolt, even if the cloud has energy left.
  const auto lastBolt = std::min<int64_t>(config->num, std::ssize(fightInfo.fightInfos));
  if (isCloudSpent || actionID >= lastBolt) return End(fightInfo.isSuccess);
  ++actionID;
}

// Shows how much spiritual energy (lingqi) the thundercloud, the player and his gear have left.
void DuJiePanel::ShowValues(const Round& round) {
  ShowTitle();
  const bool hasBegun = actionID > Announcement;
  const float energyOfCloud = hasBegun ? round.jieYunLingLi : 0;
  leijieHPSlider.Set(energyOfCloud, double(config->lingqi));
  leijieHPText.SetText("{:.0f}", energyOfCloud);
  const DuJieMemInfo full = fightInfo.memInfo ? *fightInfo.memInfo : DuJieMemInfo{};
  const auto line = [](const char* owner, double left, double max) {
    return fmt::format("{}灵气：{:.0f}/{:.0f}", owner, left, max);
  };
  const float ownLeft = std::max(round.playerLingLi, 0.0f);  // a deadly bolt may take more than all
  myInfoText.SetText(line("武器", round.weaponLingLi, full.weaponLingLiMax) + "\n" +
                     line("装备", round.equipLingLi, full.equipLingLiMax) + "\n" +
                     line("法宝", round.magicWeaponLingli, full.magicWeaponLingliMax) + "\n" +
                     line("自身", ownLeft, full.playerLingLiMax) + ResistanceLine());
  // While the heart demon controls the player, his equipment doesn't protect him.
  const bool isDemonInControl = round.xinmoAction > 0;
  effects->SetShield(hasBegun && round.equipLingLi > 0 && !isDemonInControl);
  effects->SetKneeling(isDemonInControl);
}

void DuJiePanel::ShowTitle() {
  const bool hasBegun = actionID > Announcement;
  leijieNameText.SetText(config->name + (hasBegun ? fmt::format(" 第{}重", actionID) : " 凝聚中"));
}

// After each failed attempt to survive the lightning, the player resists it better. Returns a line
// with this resistance, or an empty text before the first failure.
std::string DuJiePanel::ResistanceLine() const {
  int failedBefore = Player().GetDuJieTimes(config->id);
  if (!fightInfo.isSuccess) --failedBefore;  // the attempt that is shown here is counted already
  return failedBefore < 1 ? "" : fmt::format("\n雷劫抗性：{}%", ThunderResistance(failedBefore));
}

// Adds a line to the story. Unlike a line from WaitShow, no later one replaces it.
void DuJiePanel::AddWord(std::string str) {
  constexpr size_t maxChatNums = 20;
  if (gameObList.size() >= maxChatNums) {
    // If the player has scrolled up to read, the remaining lines stay where he sees them.
    ScrollView::ForgetFirst(chat.Object());
    gameObList.pop_front();
  }
  gameObList.push_back(std::move(str));
  chat.Fill(gameObList, &Text::Set);
  chat.FollowEnd();
  replaceable = WaitShowMode::None;
}

// Adds a line, such as a countdown, that replaces the previous line of the same mode.
void DuJiePanel::WaitShow(std::string newWord, WaitShowMode mode) {
  if (replaceable == mode) gameObList.pop_back();
  AddWord(std::move(newWord));
  replaceable = mode;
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
  if (hasWon)
    effects->ExpectVictory();
  else
    effects->SetKneeling(true);
  const char* words = hasWon ? "渡劫成功，羽化成仙，三花聚顶，五气朝元！" : "身死道消，灰飞烟灭！";
  const auto color = hasWon ? ColorMySelf::SkyBlue : ColorMySelf::Green;
  AddWord(TextManager::SetSize(TextManager::SetColor(words, color), 26));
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

// Shows the page for a victory or a defeat. The last tribulation of mortals has its own pages,
// because the player then rises to the immortal world, or may give up his body.
void DuJiePanel::ShowResult(bool hasWon) {
  if (config->id < lastTribulationOfMortals) return;  // earlier ones have no page for their result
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
