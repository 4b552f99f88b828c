#include "ui/YinDaoManager.h"

#include "config/csvmanager.h"
#include "config/guide.h"
#include "core/MessageManger.h"
#include "engine/Log.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "ui/Widgets.h"

namespace {

// How a button looks while it is locked, and whether it is.
enum Look { Plain = 1, Covered = 2, Unwritten = 3, Open = 4 };

// A button that a panel has handed over.
struct BtnData {
  Ref<SceneObject> btn;
  Callback<> Action;
  bool isOpen = false;
};
std::map<int, BtnData> YinDaoBtnDic;

// How far the player had come when this was last looked at; nothing before he has entered.
std::optional<std::map<ButtonJiHuoManager::Kind, int>> reached;

void ShowChild(SceneObject& button, const char* name, bool shown) {
  if (SceneObject* child = button.Find(name)) child->SetActive(shown);
}

void WriteChild(SceneObject& button, const char* name, const std::string& text) {
  SceneObject* child = button.Find(name);
  if (Text* label = child ? child->Get<Text>() : nullptr) label->Set(text);
}

void Draw(const BtnData& data, const YinDaoBtnConfigData& row) {
  if (row.btnType == Covered) ShowChild(*data.btn, "unActive", !data.isOpen);
  if (row.btnType != Unwritten) return;
  WriteChild(*data.btn, data.isOpen ? "Text" : "jiesuoText", data.isOpen ? row.name : row.desc);
  ShowChild(*data.btn, "Text", data.isOpen);
  ShowChild(*data.btn, "jiesuoText", !data.isOpen);
}

void OnTap(const YinDaoBtnConfigData& row) {
  const BtnData data = YinDaoBtnDic[row.id];
  if (data.isOpen)
    data.Action();
  else if (row.btnType != Unwritten)
    MessageManger::Show(row.desc);
}

// Whether a row of the unlock table that opens this button has been met.
bool IsUnlocked(int button) {
  const CsvManager& tables = *CsvManager::_instance;
  for (const auto [id, row] : tables.dic_deblockindata) {
    const auto state = tables.DeblockingManager.find(id);
    if (row->param2 == button && state != tables.DeblockingManager.end() && state->second->is_Lock)
      return true;
  }
  return false;
}

bool IsMet(const DeblockingData& row, int num) {
  switch (row.type) {
    case ButtonJiHuoManager::Sect:
    case ButtonJiHuoManager::Partner:
      return true;
    case ButtonJiHuoManager::Match:
    case ButtonJiHuoManager::GuideDone:
      return num == row.param1;
    default:
      return num >= row.param1;
  }
}

// A guide that the tables don't know counts as done.
bool IsDone(int guide) {
  const auto& done = CsvManager::_instance->yindaobTrue;
  const auto state = done.find(guide);
  return state == done.end() || state->second->bTrue;
}

}  // namespace

void YinDaoManager::AddYingDaoBtn(YinDaoBtnName key, const Button& value, Callback<> action) {
  const int id = static_cast<int>(key);
  auto& tapped = value.Object().Get<TouchArea>()->tapped;
  const YinDaoBtnConfigData* row = CsvManager::_instance->YinDaoBtnConfigData.Find(id);
  if (!row || !PlayerInfoForSocket::_instance->IsGuideOn()) {
    if (action) tapped.Add(std::move(action));
    return;
  }
  BtnData& data = YinDaoBtnDic[id] = {&value.Object(), std::move(action)};
  if (!data.Action) return;
  data.isOpen = row->btnType < Plain || row->btnType >= Open || IsUnlocked(id);
  tapped.Add({&value.Object(), [row] { OnTap(*row); }});
  Draw(data, *row);
}

void YinDaoManager::JihuoBtn(int btnlock) {
  const YinDaoBtnConfigData* row = CsvManager::_instance->YinDaoBtnConfigData.Find(btnlock);
  if (!row) return;
  Log::Info("激活按钮:{}", row->name);
  const auto found = YinDaoBtnDic.find(btnlock);
  if (found == YinDaoBtnDic.end() || !found->second.btn || !found->second.Action) return;
  found->second.isOpen = true;
  Draw(found->second, *row);
}

bool YinDaoManager::CheckBtnOpen(int btnID) {
  // Nothing is locked for those who need no guide.
  if (!PlayerInfoForSocket::_instance->IsGuideOn()) return true;
  const CsvManager& tables = *CsvManager::_instance;
  const DeblockingData* row = tables.dic_deblockindata.Find(btnID);
  if (!row || tables.DeblockingManager.at(btnID)->is_Lock) return true;
  if (const auto* button = tables.YinDaoBtnConfigData.Find(row->param2))
    MessageManger::Show(button->desc);
  return false;
}

void YinDaoManager::InitYinDaoClick(int id) {
  const auto running = YinDaoDramaManagers::m_Manager.find(id);
  if (running == YinDaoDramaManagers::m_Manager.end()) return;
  const YinDaoData& guide = *running->second.data;
  YinDaoDramaManagers::m_Manager.erase(running);
  Log::Info("完成引导:{}", guide.desc);
  if (!IsDone(guide.nextID)) YinDaoDramaManagers::RegisterDramaManager(guide.nextID);
}

void YinDaoManager::FollowGrowth() {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  if (!player.IsGuideOn() || !reached) return;
  const auto follow = [](ButtonJiHuoManager::Kind kind, int value) {
    if (std::exchange((*reached)[kind], value) != value)
      ButtonJiHuoManager::DeblockIng(kind, value);
  };
  follow(ButtonJiHuoManager::Map, player.maxMapID);
  follow(ButtonJiHuoManager::MainCharacterLevel, player.character01 ? player.character01->lv : 0);
  follow(ButtonJiHuoManager::PlayerLevel, player.level);
}

void YinDaoManager::LeaveYinDao() {
  YinDaoDramaManagers::m_Manager.clear();
  reached.reset();
}

void YinDaoManager::EnterYinDao() {
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  if (!player.IsGuideOn()) return;
  reached.emplace();
  FollowGrowth();
  // What a partner opened is open for good.
  if (player.characterData.size() > 1)
    ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::Partner, 0);
  for (const auto [id, guide] : CsvManager::_instance->yinDaoData) {
    if (IsDone(id)) {
      ButtonJiHuoManager::DeblockIng(ButtonJiHuoManager::GuideDone, id);
      InitYinDaoClick(id);
    } else if (guide->type == 1 && (guide->lastID == 0 || IsDone(guide->lastID))) {
      YinDaoDramaManagers::RegisterDramaManager(id);
    }
  }
}

void ButtonJiHuoManager::DeblockIng(Kind type, int num) {
  const CsvManager& tables = *CsvManager::_instance;
  const auto rows = tables.DeblockingDatas.find(type);
  if (rows == tables.DeblockingDatas.end()) return;
  for (const DeblockingData* row : rows->second) {
    if (!IsMet(*row, num)) continue;
    const bool isNew = !std::exchange(tables.DeblockingManager.at(row->id)->is_Lock, true);
    if (isNew) YinDaoManager::JihuoBtn(row->param2);
    const bool startsAgain = type != Sect && type != Partner;
    if (type != GuideDone && (isNew || startsAgain) && !IsDone(row->param3))
      YinDaoDramaManagers::RegisterDramaManager(row->param3);
  }
}

void YinDaoDramaManagers::RegisterDramaManager(int id) {
  const YinDaoData* guide = CsvManager::_instance->yinDaoData.Find(id);
  if (!guide || m_Manager.contains(id)) return;
  m_Manager[id] = {guide, guide->yindaoIDs.empty() ? 0 : guide->yindaoIDs[0]};
}
