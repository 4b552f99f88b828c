#include "ui/RedDotConfig.h"

#include "config/csvmanager.h"
#include "config/interface.h"
#include "engine/Picture.h"
#include "engine/Stage.h"
#include "engine/TouchArea.h"
#include "ui/MyLauncher.h"

namespace {

// A red dot and the button on which it is shown, or nullptr while its panel doesn't exist.
struct Mark {
  const RedDotData* row;
  Ref<SceneObject> button;
};

constexpr const char* dotName = "RedDotItemUI";

std::map<int, std::vector<const RedDotData*>> rowsOfKey;
std::map<int, std::vector<Mark>> shown;

// Puts a red dot on the corner of the mark's button, if the button's panel has been opened before.
void FindPathGo(Mark& mark) {
  if (mark.button) return;
  SceneObject* button = Stage::Get().Find(mark.row->layerName);
  if (button) button = button->Find(mark.row->path);
  if (!button || !button->Get<TouchArea>()) return;
  mark.button = button;
  if (button->Find(dotName)) return;  // several marks can share a button
  SceneObject& dot = button->Make(dotName);
  constexpr Vec2 corner{1, 1}, size{20, 20};
  const Vec2 offset{static_cast<float>(mark.row->offsetX), static_cast<float>(mark.row->offsetY)};
  dot.SetPlacement(
      {.anchorMin = corner, .anchorMax = corner, .position = offset, .size = size, .floats = true});
  dot.Add<Picture>().SetName("dot");
}

bool IsMarked(const Ref<SceneObject>& button) {
  return std::ranges::any_of(shown, [&](const auto& key) {
    return std::ranges::find(key.second, button, &Mark::button) != key.second.end();
  });
}

}  // namespace

// Red dots on buttons lead the player to something new. This finds the buttons for each key.
void RedDotConfig::Init() {
  rowsOfKey.clear();
  const CsvManager& tables = *CsvManager::_instance;
  for (const auto [key, pool] : tables.redotPoolDatas) {
    for (const int id : pool->ids) {
      if (const RedDotData* row = tables.reddotData.Find(id))
        rowsOfKey[key].push_back(row);
      else
        Log::Error("the red dot {} refers to the row {}, which redDotData lacks", key, id);
    }
  }
}

// Shows the red dots that belong to this key, until Leave(key) is called.
void RedDotConfig::Enter(int key) {
  const auto rows = rowsOfKey.find(key);
  if (rows == rowsOfKey.end() || Contains(key)) return;
  auto& marks = shown[key];  // now Contains(key) is true, so the next call has nothing to do
  // The dots lead the player from panel to panel. If one of these is missing, they lead nowhere.
  const auto isThere = [](const RedDotData* row) { return MyLauncher::Find(row->layerName); };
  if (!std::ranges::all_of(rows->second, isThere)) return;
  for (const RedDotData* row : rows->second) FindPathGo(marks.emplace_back(Mark{row}));
}

void RedDotConfig::Leave(int key) {
  const auto left = shown.extract(key);
  if (!left) return;
  for (const Mark& mark : left.mapped())
    if (mark.button && !IsMarked(mark.button))
      if (SceneObject* dot = mark.button->Find(dotName)) dot->Destroy();
}

bool RedDotConfig::Contains(int key) {
  return shown.contains(key);
}

void RedDotConfig::clear() {
  while (!shown.empty()) Leave(shown.begin()->first);
  rowsOfKey.clear();
}

void RedDotConfig::PlaceMissing() {
  for (auto& [key, marks] : shown)
    for (Mark& mark : marks) FindPathGo(mark);
}
