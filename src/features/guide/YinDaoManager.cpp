#include "features/guide/YinDaoManager.h"

#include "config/guide.h"
#include "core/MessageManger.h"
#include "engine/Log.h"
#include "features/guide/YinDaoDramaManagers.h"
#include "ui/Widgets.h"
#include "ui/screen.h"

namespace {

// How buttons look while they are locked: as usual, with a picture over them, or with a hint in
// place of their name. Buttons of the type NeverLocked, or of an unknown type, are never locked.
enum Look { Plain = 1, Covered = 2, ShowsHint = 3, NeverLocked = 4 };

// A button that a tutorial unlocks or points at. Once it is unlocked, a tap calls `Action`.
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

// Shows whether the button is locked, by a picture over it or by a hint in place of its name.
// Some buttons shine once they are unlocked, because players need them most.
void Draw(const BtnData& data, const YinDaoBtnConfigData& row) {
  if (row.btnType == Covered) ShowChild(*data.btn, "unActive", !data.isOpen);
  ShowChild(*data.btn, "shine", data.isOpen);
  if (row.btnType != ShowsHint) return;
  WriteChild(*data.btn, data.isOpen ? "Text" : "jiesuoText", data.isOpen ? row.name : row.desc);
  ShowChild(*data.btn, "Text", data.isOpen);
  ShowChild(*data.btn, "jiesuoText", !data.isOpen);
}

// A locked button says what the player needs, unless this text is on it already (ShowsHint).
void OnTap(const YinDaoBtnConfigData& row) {
  const BtnData data = YinDaoBtnDic[row.id];  // a copy, because the action may add other buttons
  if (!data.isOpen) {
    if (row.btnType != ShowsHint) MessageManger::Show(row.desc);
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
  using enum ButtonJiHuoManager::Kind;
  if (row.type == Sect || row.type == Partner) return true;
  // For GuideDone, `num` is the id of a tutorial. Match needs exactly this number, not more.
  const bool mustBeEqual = row.type == GuideDone || row.type == Match;
  return mustBeEqual ? num == row.param1 : num >= row.param1;
}

// Unlocks a feature and its button. Returns false if the feature was unlocked already.
bool Unlock(const DeblockingData& row) {
  bool& isUnlocked = Player().unlockedButtons().at(row.id)->is_Lock;  // true once unlocked
  if (isUnlocked) return false;
  isUnlocked = true;
  YinDaoManager::JihuoBtn(row.param2);
  return true;
}

// Returns whether the tutorial about an unlocked feature should begin now.
bool ShouldBeginTutorial(ButtonJiHuoManager::Kind type, bool isJustUnlocked) {
  using enum ButtonJiHuoManager::Kind;
  if (type == GuideDone) return false;  // InitYinDaoClick begins the tutorial that follows
  const bool isOnlyForFirst = type == Sect || type == Partner;
  // Other tutorials are tried each time, because they may have had to wait for another one.
  return isJustUnlocked || !isOnlyForFirst;
}

}  // namespace

// Lets tutorials point at a button. A tap calls `action`. While the button is locked, it only says
// what is missing. A button without `action` handles taps by itself, so it can't be locked here.
void YinDaoManager::AddYingDaoBtn(YinDaoBtnName name, const Button& value, Callback<> action) {
  const int id = static_cast<int>(name);
  auto& tapped = value.Object().Get<TouchArea>()->tapped;
  const YinDaoBtnConfigData* row = Tables().YinDaoBtnConfigData.Find(id);
  // Characters that were created before the game had tutorials have all features unlocked.
  const bool hasTutorials = row && Player().IsGuideOn();
  if (!hasTutorials) {
    if (action) tapped.Add(std::move(action));
    return;
  }
  BtnData& data = YinDaoBtnDic[id] = {&value.Object(), std::move(action)};
  tapped.Add({&value.Object(), [row] { OnTap(*row); }});
  const int look = row->btnType;
  const bool isLockable = look == Plain || look == Covered || look == ShowsHint;
  const bool canBeLocked = data.Action && isLockable;
  data.isOpen = !canBeLocked || IsUnlocked(id);
  if (canBeLocked) Draw(data, *row);
}

// Unlocks a button, if it exists already. One that is created later looks up whether it's unlocked.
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
  if (!row || Player().unlockedButtons().at(btnID)->is_Lock) return true;  // true once unlocked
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

// The player has reached something, such as the level `num`. Unlocks and explains new features.
void ButtonJiHuoManager::DeblockIng(Kind type, int num) {
  const auto rows = Tables().DeblockingDatas.find(type);
  if (rows == Tables().DeblockingDatas.end()) return;
  const Ref<YinDaoDramaManagers> guides = YinDaoDramaManagers::_instance;
  if (!guides) return;  // the main scene is closed; when it opens, EnterYinDao makes up for this
  for (const DeblockingData* row : rows->second) {
    if (!IsMet(*row, num)) continue;
    const bool isJustUnlocked = Unlock(*row);
    if (ShouldBeginTutorial(type, isJustUnlocked)) guides->RegisterDramaManager(row->param3);
  }
}
