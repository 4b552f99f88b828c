#include "core/MessageManger.h"

#include "config/csvmanager.h"
#include "config/item.h"
#include "engine/Stage.h"
#include "protocol/bag.h"
#include "ui/OlderPanel.h"
#include "ui/shared.h"

namespace {

// The toasts that are up. They stay while another scene is loaded.
class ToastPanel final : public OlderPanel<ToastPanel> {
 public:
  void Add(std::string_view text) {
    if (alive.size() > 20) {
      if (SceneObject* oldest = alive.front().Get()) oldest->Destroy();
      alive.pop_front();
    }
    alive.push_back(&Make(row, text));
  }
  void AddRed(std::string_view text) { Make(redRow, text); }

 private:
  void OnCreate() override {
    row.SetActive(false);
    redRow.SetActive(false);
    Object().KeepAcrossScenes();
    Show();
  }

  SceneObject& Make(const Group& pattern, std::string_view text) {
    SceneObject& toast = pattern.Object().Clone(rows);
    toast.GetBelow<Text>()->Set(std::string(text));
    toast.SetActive(true);
    toast.SetAlpha(0);
    FadeTo(toast, 1, 0.2f);
    After(lifetime - fade, {&toast, [&toast] { FadeTo(toast, 0, fade); }});
    After(lifetime, {&toast, [&toast] { toast.Destroy(); }});
    return toast;
  }

  static constexpr float lifetime = 4, fade = 0.3f;

  Group rows{this, "rows"};
  Group row{this, "rows/row"};
  Group redRow{this, "rows/redRow"};
  std::deque<Ref<SceneObject>> alive;  // those that count towards the limit, oldest first
};

}  // namespace

void MessageManger::Show(std::string_view text) {
  if (text.empty()) return;
  Log::Info("toast: {}", text);
  if (Stage::IsThere()) ToastPanel::Instance().Add(text);
}

void MessageManger::ShowRed(std::string_view text) {
  Log::Info("toast: {}", text);
  if (Stage::IsThere()) ToastPanel::Instance().AddRed(text);
}

void MessageManger::ShowAddItem(int id, int64_t count, std::string_view title) {
  const CsvManager* tables = CsvManager::_instance;
  if (!tables) return;
  // Some items are used as they arrive: the toast names what they give.
  if (const ItemAutoUseData* use = tables->itemAutoUseData.Find(id))
    return Show(fmt::format("{}获得{}x{}", title, use->tips, use->values.at(0) * count));
  if (const Inventory* item = tables->inventory.Find(id))
    Show(fmt::format("{}获得{}x{}", title, item->name, count));
}

void MessageManger::ShowInventory(const std::vector<GameServerMessage::ItemInfo>& items,
                                  std::string_view title) {
  for (const auto& item : items) ShowAddItem(item.id, item.count, title);
}

void RegisterToasts() {
  MyLauncher::Add<ToastPanel>("MessageManger").On(Layer::Notice);
}
