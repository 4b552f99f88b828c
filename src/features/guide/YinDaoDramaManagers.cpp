#include "features/guide/YinDaoDramaManagers.h"

#include "config/guide.h"
#include "config/story.h"
#include "engine/Log.h"
#include "engine/Schedule.h"
#include "engine/Stage.h"
#include "features/combat/CombatUI.h"
#include "features/combat/LixianPanel.h"
#include "features/guide/YinDaoDramaPanel.h"
#include "features/guide/YinDaoManager.h"
#include "player/CharacterData.h"
#include "rules/realms.h"
#include "ui/screen.h"

namespace {

enum Step { Line = 1, Tip = 3 };

// Returns whether the player has done this tutorial. Unknown tutorials count as done.
bool IsDone(int guide) {
  const auto& done = Player().stepBtrue();
  const auto state = done.find(guide);
  return state == done.end() || state->second->bTrue;
}

const YinDaoStepData* StepOf(int id) {
  return Tables().yinDaoStepData.Find(id);
}

// The tutorial about the first boss. Only players who have beaten him can reach the second map.
constexpr int guideToFirstBoss = 3;
bool IsFirstBossBeaten() {
  constexpr int secondMap = 1002;
  return Player().maxMapID >= secondMap;
}

// Returns whether the tutorial is reported as done after this step.
bool EndsTutorial(const YinDaoStepData& step) {
  return step.sendFlag == 1;
}

// Returns whether the client has reported this tutorial as done, and still awaits the answer.
bool IsBeingReported(const YinDaoDramaManager& guide) {
  return guide.report != 0 && Model().Awaits<GameServerMessage::TosFinishYinDao>();
}

// Makes this the tutorial's current step (newID), and looks up the one after it (nextID).
void GoTo(const YinDaoStepData& step, YinDaoDramaManager& guide) {
  const bool isLast = step.nextID == 0 || EndsTutorial(step);
  guide.newID = step.id;
  guide.nextID = isLast ? step.id : step.nextID;
}

// Returns whether the player is typing or reading what he has won. A text would cover that.
bool IsPlayerBusy() {
  const bool isReading = LixianPanel::_instance && LixianPanel::_instance->IsShown();
  return isReading || Stage::Get().pointer.Typing();
}

// Returns whether the player sees his victory. A text would cover it, but a hint wouldn't.
bool IsRejoicing() {
  return CombatUI::_instance && CombatUI::_instance->IsRejoicing();
}

// Ends a tutorial if it is running. In spite of its name, InitYinDaoClick does this.
void End(YinDaoDramaManagers& tutorials, int id) {
  tutorials.InitYinDaoClick(id);
}

// Returns the step that points at this button: the tutorial's current step or a later one. Returns
// nullptr if there is none, or if something else comes before it, such as a text.
const YinDaoStepData* FindTip(const YinDaoDramaManager& guide, int button) {
  const YinDaoStepData* step = StepOf(guide.newID);
  while (step && step->type == Tip && step->Sparm1 != button)
    step = EndsTutorial(*step) ? nullptr : StepOf(step->nextID);
  return step && step->type == Tip ? step : nullptr;
}

// Returns the buttons at which a tutorial points, in the order of its steps.
std::vector<int> ButtonsOf(const YinDaoData& guide) {
  std::vector<int> buttons;
  for (const YinDaoStepData* step = StepOf(guide.yindaoIDs[0]); step; step = StepOf(step->nextID))
    if (step->type == Tip) buttons.push_back(step->Sparm1);
  return buttons;
}

}  // namespace

// The server sends the state of the tutorials (PlayerChange::YinDao) after each reconnect.
void YinDaoDramaManagers::OnCreate() {
  Notifier::Reg(PlayerChange::YinDao, {this, &YinDaoDramaManagers::ReportAgain});
}

// Ends the tutorials that the server has recorded as done. Reports the others again, because the
// reports may have been lost with the connection.
void YinDaoDramaManagers::ReportAgain() {
  const auto running = m_Manager;  // a copy, because End removes tutorials
  for (const auto& [id, guide] : running) {
    if (guide.report == 0) continue;  // the player hasn't done it yet
    if (IsDone(guide.report)) {
      ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::GuideDone, guide.report);
      End(*this, id);
    } else {
      Report(id, guide.report);
    }
  }
}

void YinDaoDramaManagers::Report(int id, int doneGuide) {
  YinDaoDramaManager& guide = m_Manager[id];
  guide.report = doneGuide;
  if (guide.tip) guide.tip->Object().Destroy();  // or the player would do it again meanwhile
  Model().CtosFinishYinDao(doneGuide).InBackground();
}

// Unlocks all features that the player has reached. From now on, OnSecond unlocks the new ones.
void YinDaoDramaManagers::UnlockReached() {
  handledGrowth.emplace();  // empty, so FollowGrowth handles all that he has reached
  FollowGrowth();
}

// The player has entered the game. Unlocks the features he has reached, and starts his tutorials.
void YinDaoDramaManagers::EnterYinDao() {
  constexpr int startsOnEntering = 1;
  if (!Player().IsGuideOn()) return;
  UnlockReached();
  const bool hasPartner = Player().characterData.size() > 1;  // besides his own hero
  if (hasPartner) ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::Partner, /*unused=*/0);
  for (const auto [id, guide] : Tables().yinDaoData) {
    if (IsDone(id)) {
      ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::GuideDone, id);
      End(*this, id);  // it still runs if the server's reply about its end was lost
    } else if (guide->type == startsOnEntering) {
      RegisterDramaManager(id);
    }
  }
}

void YinDaoDramaManagers::OnSecond() {
  if (handledGrowth) FollowGrowth();
}

// Unlocks the features whose level or map the player has reached since the previous call.
void YinDaoDramaManagers::FollowGrowth() {
  const auto follow = [this](ButtonJiHuoManager::Kind kind, int value) {
    if (std::exchange((*handledGrowth)[kind], value) != value)
      ButtonJiHuoManager::DeblockIng(kind, value);
  };
  follow(ButtonJiHuoManager::Map, Player().maxMapID);
  follow(ButtonJiHuoManager::MainCharacterLevel,
         Player().character01 ? Player().character01->lv : 0);
  follow(ButtonJiHuoManager::PlayerLevel, Player().level);
  follow(ButtonJiHuoManager::Ascent, Player().jingjieLevel > lastMortalRealm);
  if (IsFirstBossBeaten()) End(*this, guideToFirstBoss);  // he needs no help now
}

// Begins a tutorial, unless it is running or done, or another one must be done before it. Its first
// step comes in the next frame, when all that the player has just reached is unlocked.
void YinDaoDramaManagers::RegisterDramaManager(int id) {
  const YinDaoData* guide = Tables().yinDaoData.Find(id);
  if (!guide || guide->yindaoIDs.empty() || IsDone(id) || m_Manager.contains(id)) return;
  if (id == guideToFirstBoss && IsFirstBossBeaten()) return;  // he has won without this help
  const int previous = guide->lastID;
  if (previous != 0 && !IsDone(previous)) return;
  Log::Info("tutorial starts: {}", guide->desc);
  m_Manager[id] = {.data = guide, .nextID = guide->yindaoIDs[0]};
  NextFrame({this, [this, id] { SetWorldCloose(id); }});  // shows the first step
}

// Ends a tutorial, and begins the one that follows it.
void YinDaoDramaManagers::InitYinDaoClick(int id) {
  const auto running = m_Manager.find(id);
  if (running == m_Manager.end()) return;
  const YinDaoDramaManager guide = running->second;
  m_Manager.erase(running);
  if (guide.tip) guide.tip->Object().Destroy();
  Log::Info("tutorial done: {}", guide.data->desc);
  RegisterDramaManager(guide.data->nextID);
  // Lets FollowGrowth handle the player's level and the like again. This starts the tutorials about
  // his new features that had to wait for this one.
  if (handledGrowth) handledGrowth->clear();
}

// Shows the next step of a tutorial: a text, or a hint that points at a button.
void YinDaoDramaManagers::SetWorldCloose(int id) {
  const auto running = m_Manager.find(id);
  if (running == m_Manager.end()) return;
  YinDaoDramaManager& guide = running->second;
  const YinDaoStepData* step = StepOf(guide.nextID);
  if (!step) return Log::Error("the tutorials have no step {}", guide.nextID);
  if (IsPlayerBusy() || (step->type == Line && IsRejoicing())) return TryAgainSoon(id);
  GoTo(*step, guide);
  if (step->type == Line) return Say(id, Tables().dialogData.Find(step->Sparm1));
  // One hint is enough, because it points at all buttons of the tutorial, one after the other.
  if (step->type != Tip || guide.tip) return;
  guide.tip = &TipsYinDaoPanel::Make();
  guide.tip->Show(guide.data->desc, ButtonsOf(*guide.data));
}

// Shows a text of the tutorial `id`. While another tutorial's text is visible, leaves this one out,
// and shows the next step. Only the last text waits, because reading it ends the tutorial.
void YinDaoDramaManagers::Say(int id, const DialogData* line) {
  const auto goOn = [this, id] { OnLineRead(id); };
  if (!line) return goOn();  // the text is missing in the table
  YinDaoDramaPanel& panel = YinDaoDramaPanel::Instance();
  if (!panel.IsShown()) return panel.Say(*line, {this, goOn});
  if (m_Manager[id].IsAtLastStep()) return TryAgainSoon(id);
  goOn();
}

void YinDaoDramaManagers::TryAgainSoon(int id) {
  After(0.3f, {this, [this, id] { SetWorldCloose(id); }});
}

// The player has read a text of the tutorial `id`. Reports the tutorial if this was its last step.
void YinDaoDramaManagers::OnLineRead(int id) {
  const auto running = m_Manager.find(id);
  if (running == m_Manager.end()) return;
  if (!running->second.IsAtLastStep()) return SetWorldCloose(id);  // shows the next step
  Report(id, id);
}

// Makes this step the current one. Returns false if that must wait, because the player is busy.
bool YinDaoDramaManagers::GoToStep(int id, int step) {
  YinDaoDramaManager& guide = m_Manager[id];
  if (guide.newID == step) return true;
  guide.nextID = step;
  SetWorldCloose(id);  // goes to nextID
  return guide.newID == step;
}

// The player has tapped a button. If the tutorial `id` points at it, now or in a later step, goes
// to this step. Then the button's type says what the tap does: it leads on to the next step, or it
// ends the tutorial, which is reported to the server.
void YinDaoDramaManagers::FollowTap(int id, int button, int clickType) {
  enum { LeadsOn = 2, Ends = 3 };
  const YinDaoDramaManager& guide = m_Manager[id];
  const YinDaoStepData* tapped = FindTip(guide, button);
  if (!tapped || !GoToStep(id, tapped->id)) return;
  if (clickType == LeadsOn && !guide.IsAtLastStep()) SetWorldCloose(id);  // shows the next step
  const bool isDone = clickType == Ends && EndsTutorial(*tapped);
  if (!isDone || IsBeingReported(guide)) return;
  Log::Info("tutorial step reported: {}", tapped->desc);
  const int doneGuide = tapped->Sparm2;  // the tutorial to report, so far always `id`
  Report(id, doneGuide);
}

void YinDaoDramaManagers::OnButtonClick(int button, int clickType) {
  const auto running = m_Manager;  // a copy, because FollowTap changes the tutorials
  for (const auto& [id, guide] : running) FollowTap(id, button, clickType);
}
