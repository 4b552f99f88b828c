#include "features/guide/YinDaoManager.h"

#include "config/guide.h"
#include "core/MessageManger.h"
#include "engine/Log.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "ui/Widgets.h"
#include "ui/screen.h"

namespace {

// The types of buttons. While a button is locked, it looks as usual (Plain), has a picture over it
// (Covered), or shows a hint instead of its name (Unwritten). Open buttons are never locked.
enum Look { Plain = 1, Covered = 2, Unwritten = 3, Open = 4 };

// A button that a tutorial unlocks or points at. `Action` is what a tap does once the button is
// unlocked.
struct BtnData {
  Ref<SceneObject> btn;
  Callback<> Action;
  bool isOpen = false;
};
std::map<int, BtnData> YinDaoBtnDic;

void ShowChild(SceneObject& button, const char* name, bool shown) {
  if (SceneObject* child = button.Find(name)) child->SetActive(shown);
}

void WriteChild(SceneObject& button, const char* name, const std::string& text) {
  SceneObject* child = button.Find(name);
  if (Text* label = child ? child->Get<Text>() : nullptr) label->Set(text);
}

// Shows whether the button is locked.
void Draw(const BtnData& data, const YinDaoBtnConfigData& row) {
  if (row.btnType == Covered) ShowChild(*data.btn, "unActive", !data.isOpen);
  if (row.btnType != Unwritten) return;
  WriteChild(*data.btn, data.isOpen ? "Text" : "jiesuoText", data.isOpen ? row.name : row.desc);
  ShowChild(*data.btn, "Text", data.isOpen);
  ShowChild(*data.btn, "jiesuoText", !data.isOpen);
}

// A locked button only says what the player needs to unlock it. Unwritten buttons have this text on
// them all the time.
void OnTap(const YinDaoBtnConfigData& row) {
  const BtnData data = YinDaoBtnDic[row.id];  // a copy, because the action may add other buttons
  if (!data.isOpen) {
    if (row.btnType != Unwritten) MessageManger::Show(row.desc);
    return;
  }
  data.Action();
  if (auto& guides = YinDaoDramaManagers::_instance) guides->OnButtonClick(row.id, row.clickType);
}

// Despite its name, is_Lock is true if the button is unlocked. It may not be up to date yet when
// the player has reached a new map, so this function also checks maxMapID.
bool IsUnlocked(int button) {
  const auto& known = Player().unlockedButtons();
  for (const auto [id, row] : Tables().dic_deblockindata) {
    if (row->param2 != button) continue;
    if (row->type == ButtonJiHuoManager::Map && Player().maxMapID >= row->param1) return true;
    if (const auto state = known.find(id); state != known.end() && state->second->is_Lock)
      return true;
  }
  return false;
}

// Returns whether the player may now use the feature in this row. `num` is what he has reached,
// such as his level. A player who gets his first sect or partner needs nothing else.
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

}  // namespace

// Registers a button for the tutorials. Until the player has reached the feature behind it, a tap
// only says what is missing.
void YinDaoManager::AddYingDaoBtn(YinDaoBtnName name, const Button& value, Callback<> action) {
  const int id = static_cast<int>(name);
  auto& tapped = value.Object().Get<TouchArea>()->tapped;
  const YinDaoBtnConfigData* row = Tables().YinDaoBtnConfigData.Find(id);
  if (!row || !Player().IsGuideOn()) {
    if (action) tapped.Add(std::move(action));
    return;
  }
  BtnData& data = YinDaoBtnDic[id] = {&value.Object(), std::move(action)};
  tapped.Add({&value.Object(), [row] { OnTap(*row); }});
  // The types between these two belong to features that the player only reaches later.
  const bool isLockable = row->btnType >= Plain && row->btnType < Open;
  const bool canBeLocked = data.Action && isLockable;
  data.isOpen = !canBeLocked || IsUnlocked(id);
  if (data.Action) Draw(data, *row);
}

// Unlocks a button. If it is on a page that exists already, it also changes its look.
void YinDaoManager::JihuoBtn(int btnlock) {
  const YinDaoBtnConfigData* row = Tables().YinDaoBtnConfigData.Find(btnlock);
  if (!row) return;
  Log::Info("button unlocked: {}", row->name);
  const auto found = YinDaoBtnDic.find(btnlock);
  if (found == YinDaoBtnDic.end() || !found->second.btn || !found->second.Action) return;
  found->second.isOpen = true;
  Draw(found->second, *row);
}

// Returns whether the player may use a feature. If not, tells him what he needs for it.
bool YinDaoManager::CheckBtnOpen(int btnID) {
  // Characters that were created before the game had tutorials have all features unlocked.
  if (!Player().IsGuideOn()) return true;
  const DeblockingData* row = Tables().dic_deblockindata.Find(btnID);
  const bool isUnlocked =
      !row || Player().unlockedButtons().at(btnID)->is_Lock;  // true once unlocked
  if (isUnlocked) return true;
  if (const auto* button = Tables().YinDaoBtnConfigData.Find(row->param2))
    MessageManger::Show(button->desc);
  return false;
}

bool YinDaoManager::IsOpen(YinDaoBtnName name) {
  const auto found = YinDaoBtnDic.find(static_cast<int>(name));
  return found == YinDaoBtnDic.end() || found->second.isOpen || !Player().IsGuideOn();
}

SceneObject* YinDaoManager::ButtonOf(int id) {
  const auto found = YinDaoBtnDic.find(id);
  return found == YinDaoBtnDic.end() ? nullptr : found->second.btn.Get();
}

// Called when the player has reached something, such as the level `num`. Unlocks the buttons that
// need it, and begins their tutorials.
void ButtonJiHuoManager::DeblockIng(Kind type, int num) {
  const auto rows = Tables().DeblockingDatas.find(type);
  const Ref<YinDaoDramaManagers> guides = YinDaoDramaManagers::_instance;
  if (!guides || rows == Tables().DeblockingDatas.end()) return;
  for (const DeblockingData* row : rows->second) {
    if (!IsMet(*row, num)) continue;
    const int button = row->param2, guide = row->param3;
    bool& isUnlocked = Player().unlockedButtons().at(row->id)->is_Lock;  // true once unlocked
    const bool isNew = !std::exchange(isUnlocked, true);
    if (isNew) YinDaoManager::JihuoBtn(button);
    // After a tutorial (GuideDone), InitYinDaoClick begins the next one.
    // A tutorial that isn't done yet begins anew with each login, except those about the first sect
    // and partner.
    const bool mayBeginAgain = type != Sect && type != Partner;
    if (type != GuideDone && (isNew || mayBeginAgain)) guides->RegisterDramaManager(guide);
  }
}
