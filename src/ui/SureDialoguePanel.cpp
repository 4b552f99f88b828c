#include "ui/SureDialoguePanel.h"

#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/WaitServerDataRet.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "net/LogicModel.h"
#include "net/NetRunTime.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "player/worlds.h"

namespace {

struct Answers {
  SureDialoguePanel::Action sure;
  SureDialoguePanel::Refusal cancel;
  bool isInvitation;
};

std::map<std::string, Answers, std::less<>>& Table() {
  static std::map<std::string, Answers, std::less<>> table;
  return table;
}

const Answers* Find(std::string_view methodName) {
  const auto found = Table().find(methodName);
  return found == Table().end() ? nullptr : &found->second;
}

constexpr std::string_view lostConnection = "duanwangChoanglian";

bool IsAboutConnection(std::string_view methodName) {
  return methodName == lostConnection || methodName == "beiTiXiaXian" ||
         methodName == "zhuxiaoForDuanWang";
}

// While the player explores a ruin, only dialogs about the connection and invitations by other
// players open. A dialog counts as an invitation if it has data, but no `action`.
bool IsAskedInRuins(const std::string& methodName, const Question& about) {
  if (IsAboutConnection(methodName)) return true;
  return !about.action && (about.parama || about.index || !about.args.empty() || about.character ||
                           about.charCfg || about.obj.has_value());
}

// Returns the name of the item that the dialog is about, unless its text already contains the name.
std::string Subject(const Question& about, const std::string& text) {
  if (!about.it || text.find(about.it->invetory->name) != std::string::npos) return "";
  const InventoryItem& it = *about.it;
  std::string name = it.invetory->name;
  if (it.strengthLevel >= 1) name += fmt::format("+{}", it.strengthLevel);
  if (it.count > 1) name += fmt::format("x{}", it.count);
  return TextManager::SetQualityColor(name, it.invetory->quality) + "\n";
}

struct Locks {
  float sure = 0, cancel = 0;
};

// Returns for how many seconds a new dialog ignores taps, which may be meant for something else.
Locks LocksOf(const std::string& methodName) {
  const Answers* answers = Find(methodName);
  const bool isUnexpected = IsAboutConnection(methodName) || (answers && answers->isInvitation);
  if (!isUnexpected) {
    // If the player has opened the dialog by a double tap, the second tap doesn't count.
    constexpr float timeOfSecondTap = 0.3f;
    return {.sure = Stage::Get().pointer.Tapped() ? timeOfSecondTap : 0};
  }
  constexpr float timeToNotice = 0.7f;
  const bool isHarmless = methodName == lostConnection;  // OK only reconnects
  return {.sure = isHarmless ? 0 : timeToNotice, .cancel = timeToNotice};
}

// Decorates the dialog with a pale 凡 in the mortal world, and with 仙 in the immortal one.
void DecorateForWorld(SceneObject& dialog) {
  const bool isImmortal = PlayerInfoForSocket::_instance && IsInImmortalWorld();
  if (SceneObject* mortal = dialog.Find("fanGo")) mortal->SetActive(!isImmortal);
  if (SceneObject* immortal = dialog.Find("xianGo")) immortal->SetActive(isImmortal);
}

}  // namespace

void SureDialoguePanel::Add(const std::string& methodName, Action sure, Refusal cancel,
                            bool isInvitation) {
  Table()[methodName] = {std::move(sure), std::move(cancel), isInvitation};
}

void SureDialoguePanel::Show(const std::string& tipsName, const std::string& tips,
                             Callback<> action) {
  Show(tipsName, tips, "Action", {.action = std::move(action)});
}

void SureDialoguePanel::Show(const std::string& tipsName, const std::string& tips,
                             const std::string& methodName, Question about) {
  const auto& player = PlayerInfoForSocket::_instance;
  const bool isInRuin = player && player->TilePlayerPosInfo.enterYiJiID != 0;
  if (isInRuin && !IsAskedInRuins(methodName, about)) return;
  const bool hasAction(about.action);
  Asked next{tipsName, tips, methodName, "", std::move(about), hasAction};
  SureDialoguePanel& dialog = Instance();
  const Answers* answers = Find(methodName);
  if (!answers || !answers->isInvitation || !dialog.IsShown()) return dialog.Open(std::move(next));
  // Only the newest invitation of each type waits. Otherwise others could keep the player busy.
  std::erase_if(dialog.waiting,
                [&](const Asked& other) { return other.methodName == next.methodName; });
  dialog.waiting.push_back(std::move(next));
}

void SureDialoguePanel::ShowCheckLoginAction(const std::string& tipsName, const std::string& tips,
                                             const std::string& checkLoginKey, Callback<> action) {
  SureDialoguePanel& dialog = Instance();
  if (dialog.loginCheckDic.contains(checkLoginKey)) {
    dialog.Hide();
    return action();
  }
  dialog.Open(
      {tipsName, tips, "CheckLoginAction", checkLoginKey, {.action = std::move(action)}, true});
}

void SureDialoguePanel::Zhuxiao() {
  // Without a connection the server can't reply, so the client logs out by itself.
  if (!Varne::NetRunTime::Inst->IsConnected()) return ZhuxiaoRightNow();
  LogicModel::Instance->CTosExitGame();
}

// Logs the player out. After some seconds the login screen appears.
void SureDialoguePanel::ZhuxiaoRightNow(float seconds) {
  WaitServerDataRet::Show();
  Log::Info("开始注销");
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  constexpr int hasLeft = 5;
  player.SubmitRole(hasLeft);  // before ClearData deletes it
  player.ClearData();
  Log::Info("清除缓存成功");
  MyUiManger::ClearDic();
  Log::Info("准备退出游戏");
  ToolManager::SaveDataExitGame(seconds);  // only disconnects and opens the login screen
}

bool SureDialoguePanel::Asks(std::string_view methodName) {
  return _instance && _instance->IsShown() && _instance->asked.methodName == methodName;
}

// If an invitation is open, puts it first in the queue, to show it again after the new question.
void SureDialoguePanel::PutBackInvitation() {
  const Answers* open = IsShown() ? Find(asked.methodName) : nullptr;
  if (open && open->isInvitation) waiting.push_front(std::move(asked));
}

// Shows this question. At first its buttons ignore taps, which may be meant for something else.
void SureDialoguePanel::Open(Asked next) {
  PutBackInvitation();  // an invitation that this question replaces is shown again after it
  asked = std::move(next);
  ++questionNumber;  // callbacks of the previous question see by this that it is no longer open
  DecorateForWorld(Object());  // with 凡 or 仙
  textName.SetText(asked.title);
  textTips.SetText(Subject(asked.about, asked.text) + asked.text);
  loginToggle.SetActive(!asked.checkLoginKey.empty());
  loginToggle.Set(false);
  Panel::Show();
  const Locks locks = LocksOf(asked.methodName);
  LockFor(locks.sure, sureBtn);
  LockFor(locks.cancel, cancelBtn);
  LockFor(locks.cancel, closeBtn);
}

// Makes a button ignore taps for this time. 0 ends the time that the previous dialog has set.
void SureDialoguePanel::LockFor(float seconds, const Button& button) {
  auto* area = button.Object().Get<TouchArea>();
  area->isLocked = seconds > 0;
  After(seconds, {area, [this, area, lockedFor = questionNumber] {
                    if (questionNumber == lockedFor) area->isLocked = false;
                  }});
}

void SureDialoguePanel::Hide() {
  Panel::Hide();
  // The next dialog in the queue opens one frame later, because the caller's own would come first.
  if (!waiting.empty()) NextFrame({this, &SureDialoguePanel::OpenNext});
}

void SureDialoguePanel::OpenNext() {
  if (IsShown() || waiting.empty()) return;
  Asked next = std::move(waiting.front());
  waiting.pop_front();
  Open(std::move(next));
}

void SureDialoguePanel::OnFrame(float) {
  if (asked.hasAction && !asked.about.action) Hide();  // the owner of the action was destroyed
}

// Runs the question's action. The dialog stays open if this returns false or asks a new question.
void SureDialoguePanel::OnSureBtnClick() {
  if (asked.methodName.empty()) return;  // the panel was opened without a question
  const bool dontAskAgain = !asked.checkLoginKey.empty() && loginToggle.IsOn();
  if (dontAskAgain) loginCheckDic.insert(asked.checkLoginKey);  // until the next login
  const Answers* answers = Find(asked.methodName);
  if (!answers) return Log::Error("the dialog {} has no action", asked.methodName);
  const unsigned answeredQuestion = questionNumber;
  const Asked now = asked;  // copied, because the action may open another dialog
  bool isSettled = true;
  Log::Guard(*this, now.methodName, [&] { isSettled = answers->sure(now.about); });
  if (isSettled && questionNumber == answeredQuestion) Hide();
}

void SureDialoguePanel::OnCancelBtnClick() {
  const Question about = asked.about;
  const Answers* answers = Find(asked.methodName);
  Hide();
  if (answers && answers->cancel) answers->cancel(about);
}
