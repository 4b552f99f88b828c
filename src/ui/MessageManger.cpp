#include "core/MessageManger.h"

#include <cmath>

#include "config/csvmanager.h"
#include "config/item.h"
#include "engine/Stage.h"
#include "protocol/bag.h"
#include "ui/OlderPanel.h"
#include "ui/shared.h"

namespace {

// The notes that are up, as wide as what they say. Those that come together share a band, and what
// finds no room waits for it. They stay while another scene is loaded.
class ToastPanel final : public OlderPanel<ToastPanel> {
 public:
  void Add(std::string_view text, bool isRed) {
    const auto isKnown = [&](const Note& note) { return note.text == text && note.isRed == isRed; };
    if (std::ranges::any_of(waiting, isKnown) || std::ranges::any_of(bands, [&](const Band& band) {
          return std::ranges::any_of(band.notes, isKnown);
        }))
      return;
    if (waiting.size() >= mostWaiting) waiting.pop_front();
    waiting.push_back({std::string(text), isRed});
  }

 private:
  struct Note {
    std::string text;
    bool isRed;
  };
  struct Band {
    SceneObject* object;
    std::vector<Note> notes;
    float age = 0;
  };

  void OnCreate() override {
    row.SetActive(false);
    redRow.SetActive(false);
    Object().KeepAcrossScenes();
    Show();
  }

  void OnFrame(float seconds) override {
    for (Band& band : bands) {
      const float before = std::exchange(band.age, band.age + seconds);
      const float end = waiting.empty() ? lifetime : shortLifetime;
      if (before < end - fade && band.age >= end - fade) FadeTo(*band.object, 0, fade);
      if (band.age >= end) std::exchange(band.object, nullptr)->Destroy();
    }
    std::erase_if(bands, [](const Band& band) { return !band.object; });
  }

  // Here all that this frame has to say is known.
  void OnFrameEnd() override {
    size_t room = mostLines;
    for (const Band& band : bands) room -= std::min(room, band.notes.size());
    while (room > 0 && !waiting.empty()) {
      std::vector<Note> notes;
      do {
        notes.push_back(std::move(waiting.front()));
        waiting.pop_front();
      } while (--room > 0 && !waiting.empty() && waiting.front().isRed == notes[0].isRed);
      Make(std::move(notes));
    }
  }

  void Make(std::vector<Note> notes) {
    constexpr float step = 60;  // each width is a picture of its own
    const Group& pattern = notes[0].isRed ? redRow : row;
    SceneObject& band = pattern.Object().Clone(rows);
    Text& text = *band.GetBelow<Text>();
    std::string lines;
    for (const Note& note : notes) lines += (lines.empty() ? "" : "\n") + note.text;
    text.Set(lines);
    Placement placement = band.GetPlacement();
    placement.size = {std::min(580.0f, std::ceil((text.PreferredSize().x + 90) / step) * step), 0};
    band.SetPlacement(placement);
    band.SetActive(true);
    band.SetAlpha(0);
    FadeTo(band, 1, 0.2f);
    bands.push_back({&band, std::move(notes)});
  }

  static constexpr float lifetime = 4, shortLifetime = 1.8f, fade = 0.3f;
  static constexpr size_t mostLines = 6, mostWaiting = 20;

  Group rows{this, "rows"};
  Group row{this, "rows/row"};
  Group redRow{this, "rows/redRow"};
  std::vector<Band> bands;
  std::deque<Note> waiting;
};

}  // namespace

void MessageManger::Show(std::string_view text) {
  if (text.empty()) return;
  Log::Info("toast: {}", text);
  if (Stage::IsThere()) ToastPanel::Instance().Add(text, false);
}

void MessageManger::ShowRed(std::string_view text) {
  Log::Info("toast: {}", text);
  if (Stage::IsThere()) ToastPanel::Instance().Add(text, true);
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
  // Fifty chests bring the same thing many times over.
  std::vector<std::pair<int, int64_t>> sums;
  for (const auto& item : items) {
    auto sum = std::ranges::find(sums, item.id, &std::pair<int, int64_t>::first);
    if (sum == sums.end()) sum = sums.insert(sum, {item.id, 0});
    sum->second += item.count;
  }
  for (const auto& [id, count] : sums) ShowAddItem(id, count, title);
}

void RegisterToasts() {
  MyLauncher::Add<ToastPanel>("MessageManger").On(Layer::Notice);
}
