#include "ui/YinDaoDramaManagers.h"

#include "config/guide.h"
#include "config/story.h"
#include "engine/Log.h"
#include "engine/Schedule.h"
#include "player/CharacterData.h"
#include "ui/YinDaoDramaPanel.h"
#include "ui/YinDaoManager.h"
#include "ui/screen.h"

namespace {

enum Step { Line = 1, Pointer = 3 };

// A guide that the tables don't know counts as done.
bool IsDone(int guide) {
  const auto& done = Tables().yindaobTrue;
  const auto state = done.find(guide);
  return state == done.end() || state->second->bTrue;
}

const YinDaoStepData* StepOf(int id) {
  return Tables().yinDaoStepData.Find(id);
}

}  // namespace

void YinDaoDramaManagers::EnterYinDao() {
  if (!Player().IsGuideOn()) return;
  reached.emplace();
  FollowGrowth();
  // What a partner opened is open for good.
  if (Player().characterData.size() > 1)
    ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::Partner, 0);
  for (const auto [id, guide] : Tables().yinDaoData) {
    if (IsDone(id)) {
      ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::GuideDone, id);
      InitYinDaoClick(id);
    } else if (guide->type == 1 && (guide->lastID == 0 || IsDone(guide->lastID))) {
      RegisterDramaManager(id);
    }
  }
}

void YinDaoDramaManagers::OnSecond() {
  if (reached) FollowGrowth();
}

// Opens what the player has reached since.
void YinDaoDramaManagers::FollowGrowth() {
  const auto follow = [this](ButtonJiHuoManager::Kind kind, int value) {
    if (std::exchange((*reached)[kind], value) != value)
      ButtonJiHuoManager::DeblockIng(kind, value);
  };
  follow(ButtonJiHuoManager::Map, Player().maxMapID);
  follow(ButtonJiHuoManager::MainCharacterLevel,
         Player().character01 ? Player().character01->lv : 0);
  follow(ButtonJiHuoManager::PlayerLevel, Player().level);
}

void YinDaoDramaManagers::RegisterDramaManager(int id) {
  const YinDaoData* guide = Tables().yinDaoData.Find(id);
  if (!guide || guide->yindaoIDs.empty() || IsDone(id) || m_Manager.contains(id)) return;
  Log::Info("进入引导:{}", guide->desc);
  m_Manager[id] = {.data = guide, .nextID = guide->yindaoIDs[0]};
  NextFrame({this, [this, id] { SetWorldCloose(id); }});
}

void YinDaoDramaManagers::InitYinDaoClick(int id) {
  const auto running = m_Manager.find(id);
  if (running == m_Manager.end()) return;
  const YinDaoDramaManager guide = running->second;
  m_Manager.erase(running);
  if (guide.tip) guide.tip->Object().Destroy();
  Log::Info("完成引导:{}", guide.data->desc);
  RegisterDramaManager(guide.data->nextID);
}

void YinDaoDramaManagers::SetWorldCloose(int id) {
  const auto running = m_Manager.find(id);
  if (running == m_Manager.end()) return;
  YinDaoDramaManager& guide = running->second;
  const YinDaoStepData* step = StepOf(guide.nextID);
  if (!step) return Log::Error("找不到这个ID->>>{}", guide.nextID);
  guide.newID = step->id;
  guide.nextID = step->nextID == 0 || step->sendFlag == 1 ? step->id : step->nextID;

  if (step->type == Pointer) {
    if (!guide.tip) guide.tip = &TipsYinDaoPanel::Make();
    return guide.tip->Show(guide.data->desc, step->Sparm1);
  }
  if (step->type != Line) return;
  const DialogData* line = Tables().dialogData.Find(step->Sparm1);
  YinDaoDramaPanel& panel = YinDaoDramaPanel::Instance();
  // One speaks at a time. What the others wanted to say isn't worth waiting for.
  if (!line || panel.IsShown()) return OnLineRead(id);
  panel.Say(*line, {this, [this, id] { OnLineRead(id); }});
}

void YinDaoDramaManagers::OnLineRead(int id) {
  const auto running = m_Manager.find(id);
  if (running == m_Manager.end()) return;
  const YinDaoDramaManager& guide = running->second;
  if (guide.nextID != guide.newID) return SetWorldCloose(id);
  Model().CtosFinishYinDao(id);
}

void YinDaoDramaManagers::OnButtonClick(int button, int clickType) {
  enum { GoOn = 2, Report = 3 };
  for (const auto& [id, guide] : std::map(m_Manager)) {
    const YinDaoStepData* step = StepOf(guide.newID);
    if (!step || step->type != Pointer || step->Sparm1 != button) continue;
    const bool isLast = guide.nextID == guide.newID;
    if (clickType == GoOn && !isLast) SetWorldCloose(id);
    if (clickType != Report || !isLast || step->sendFlag != 1 || guide.isReported) continue;
    Log::Info("发送引导：{}", step->desc);
    m_Manager[id].isReported = true;
    Model().CtosFinishYinDao(step->Sparm2);
  }
}
