#include "core/MessageManger.h"

#include <fmt/ranges.h>

#include <cmath>
#include <span>

#include "config/itemnames.h"
#include "core/changes.h"
#include "engine/Stage.h"
#include "net/refusal.h"
#include "protocol/bag.h"
#include "ui/SinglePanel.h"
#include "ui/shared.h"

namespace {

// Shows the toasts. Texts that come at nearly the same time are shown together as one toast.
class ToastPanel final : public SinglePanel<ToastPanel> {
 public:
  struct Note {
    std::string text;
    bool isRed = false;
    std::string value = {};  // the name of the hero's value that has changed, or empty
    int change = 0;
  };

  // Puts a toast into the queue, unless the same one is waiting already or is still on the screen.
  void Add(Note note) {
    const auto isSame = [&](const Note& other) {
      return other.text == note.text && other.isRed == note.isRed;
    };
    if (std::ranges::any_of(waiting, isSame) || KeepShown(note)) return;
    // A new toast makes older ones disappear sooner. A toast about a changed value doesn't do that.
    for (Band& band : bands) band.isBrief |= !IsChange(note) && band.age > timeToJoin;
    Enqueue(std::move(note));
  }
  // Several changes of the same value are added up until a toast can be shown. It shows the sum.
  void AddChange(const std::string& value, int change) {
    if (const auto earlier = std::ranges::find(waiting, value, &Note::value);
        earlier != waiting.end()) {
      change += earlier->change;
      waiting.erase(earlier);
    }
    if (change) Add({fmt::format("{}{:+}", value, change), change < 0, value, change});
  }
  void DropWaiting() { std::erase_if(waiting, std::not_fn(IsChange)); }
  std::string failure;  // shown at the end of the frame, unless another toast gives a reason

 private:
  static constexpr float room = 534;  // the width of a line

  struct Band {
    SceneObject* object;
    Text* text;
    bool isRed;
    std::vector<std::string> notes;
    // `age` is for how many seconds the toast has been visible. `renewed` is the age at which the
    // same text came again. From then on, the toast stays visible for its full time once more.
    float age = 0, renewed = 0;
    float leaves = 0;      // the age at which it has disappeared, 0 while it stays
    bool isBrief = false;  // disappears soon, even if its text is long
    // Returns how many lines the text takes on the screen. A line that is too wide takes more than
    // one.
    size_t Lines() const {
      const auto written = float(1 + std::ranges::count(text->Get(), '\n'));
      const float height = std::max(text->PreferredSize().y, 1.0f);
      return size_t(std::lround(written * text->PreferredSize(room).y / height));
    }
    float TimeToRead() const { return shortLifetime + (isBrief ? 0 : float(Lines()) - 1); }
  };

  static bool IsChange(const Note& note) { return !note.value.empty(); }

  // If a toast with this text is still on the screen and the text is repeated quickly, the toast
  // stays longer, and the function returns true. If the text comes again later, this removes the
  // old toast, because a new one replaces it.
  bool KeepShown(const Note& note) {
    const auto shown = std::ranges::find_if(bands, [&](const Band& band) {
      return band.isRed == note.isRed && std::ranges::count(band.notes, note.text) > 0;
    });
    if (shown == bands.end()) return false;
    const float sinceLast = shown->age - shown->renewed;
    shown->renewed = shown->age;
    if (sinceLast <= timeToJoin) return true;
    shown->object->Destroy();
    bands.erase(shown);
    return false;
  }

  // Toasts about changed values are less important. They are shown after the others, and are the
  // first to be dropped if there are too many.
  void Enqueue(Note note) {
    if (waiting.size() >= mostWaiting) {
      const auto change = std::ranges::find_if(waiting, IsChange);
      waiting.erase(change == waiting.end() ? waiting.begin() : change);
    }
    const auto place = IsChange(note) ? waiting.end() : std::ranges::find_if(waiting, IsChange);
    waiting.insert(place, std::move(note));
  }

  void OnCreate() override {
    row.SetActive(false);
    redRow.SetActive(false);
    Object().KeepAcrossScenes();
    Show();
  }

  // Fades toasts whose time is over. While others are waiting, they stay only as long as it takes
  // to read them.
  void OnFrame(float seconds) override {
    for (Band& band : bands) {
      band.age += seconds;
      const float end = band.renewed + (waiting.empty() ? lifetime : band.TimeToRead());
      if (!band.leaves && band.age >= end - fade) {
        band.leaves = band.age + fade;
        FadeTo(*band.object, 0, fade);
      }
      if (band.leaves && band.age >= band.leaves) Close(*std::exchange(band.object, nullptr));
    }
    std::erase_if(bands, [](const Band& band) { return !band.object; });
  }

  // Waits for the end of the frame, when all texts of this frame are known. Then they can be shown
  // together.
  void OnFrameEnd() override {
    if (!failure.empty()) MessageManger::Show(std::exchange(failure, {}));
    for (; !waiting.empty(); waiting.pop_front())
      if (!Join(waiting.front()) && !Begin(waiting.front())) return;
  }

  // Adds the text to the newest toast on the screen. Returns false if that toast is too old, is
  // full or has another colour.
  bool Join(const Note& note) {
    if (bands.empty()) return false;
    Band& band = bands.back();
    if (band.isRed != note.isRed || band.age > timeToJoin) return false;
    const std::string before = band.text->Get(), beside = "　" + note.text;
    // The new text goes to the end of the last line if there is room for it. To measure that, the
    // toast gets only the last line and the new text for a moment.
    band.text->Set(before.substr(before.rfind('\n') + 1) + beside);
    const bool isWide = band.text->PreferredSize().x > widest;
    band.text->Set(before + (isWide ? "\n" + note.text : beside));
    if (Lines() > mostLines) {
      band.text->Set(before);
      return false;
    }
    band.notes.push_back(note.text);
    Fit(band);
    return true;
  }

  // Shows the note on a band of its own, if there is room for one more.
  bool Begin(const Note& note) {
    if (Lines() >= mostLines) return false;
    SceneObject& object = (note.isRed ? redRow : row).Object().Clone(rows);
    bands.push_back({&object, object.GetBelow<Text>(), note.isRed, {note.text}});
    bands.back().text->Set(note.text);
    bands.back().isBrief = IsChange(note);
    Fit(bands.back());
    object.SetActive(true);
    object.SetAlpha(0);
    FadeTo(object, 1, 0.2f);
    return true;
  }

  // Makes a toast wide enough for its text.
  static void Fit(const Band& band) {
    // The background is painted once for each width. Widths are rounded up, so that there are only
    // a few different ones.
    constexpr float step = 52, sides = 90;
    const float text = std::min(room, band.text->PreferredSize().x);
    Placement placement = band.object->GetPlacement();
    placement.size.x = std::ceil((text + sides) / step) * step;
    band.object->SetPlacement(placement);
  }

  // Reduces the height of the toast before it is destroyed, so that the other toasts move up
  // smoothly.
  static void Close(SceneObject& faded) {
    Placement placement = faded.GetPlacement();
    placement.size = faded.Size();
    faded.SetPlacement(placement);
    ResizeTo(faded, {placement.size.x, 1}, 0.2f)
        .SetEase(Ease::Linear)
        .Then({&faded, &SceneObject::Destroy});
  }

  size_t Lines() const {
    size_t lines = 0;
    for (const Band& band : bands) lines += band.Lines();
    return lines;
  }

  static constexpr float lifetime = 4, shortLifetime = 1.8f, fade = 0.3f, timeToJoin = 0.5f;
  static constexpr float widest = 430;  // the width of several toasts in one line
  static constexpr size_t mostLines = 3, mostWaiting = 20;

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
  if (!Stage::IsThere()) return;
  if (isRefusing) ToastPanel::Instance().failure.clear();
  ToastPanel::Instance().Add({std::string(text)});
}

void ShowFailure(std::string_view text) {
  Stage::IsThere() ? void(ToastPanel::Instance().failure = text) : MessageManger::Show(text);
}

void MessageManger::ShowRed(std::string_view text) {
  Log::Info("toast: {}", text);
  if (Stage::IsThere()) ToastPanel::Instance().Add({std::string(text), true});
}

void ShowChange(const std::string& value, int change) {
  Log::Info("toast: {}{:+}", value, change);
  if (Stage::IsThere()) ToastPanel::Instance().AddChange(value, change);
}

void MessageManger::ShowAddItem(int id, int64_t count, std::string_view title) {
  if (const std::string item = GainName(id, count); !item.empty())
    Show(fmt::format("{}获得{}", title, item));
}

// Shows toasts with the items that the player has got. If there are many, each toast names several.
void MessageManger::ShowInventory(const std::vector<GameServerMessage::ItemInfo>& items,
                                  std::string_view title) {
  // Adds up the counts of items with the same name, so that the toasts contain each name only once.
  std::vector<std::pair<int, int64_t>> sums;
  for (const auto& item : items) {
    auto sum = std::ranges::find_if(
        sums, [one = GainName(item.id, 1)](auto& each) { return GainName(each.first, 1) == one; });
    if (sum == sums.end()) sum = sums.insert(sum, {item.id, 0});
    sum->second += item.count;
  }
  constexpr size_t few = 6, perLine = 3;
  std::vector<std::string> found;
  for (const auto& [id, count] : sums)
    if (std::string text = GainName(id, count); !text.empty()) found.push_back(std::move(text));
  const size_t step = found.size() > few ? perLine : 1;
  for (size_t i = 0; i < found.size(); i += step)
    Show(fmt::format(
        "{}获得{}", title,
        fmt::join(std::span(found).subspan(i, std::min(step, found.size() - i)), "、")));
}

void DropWaitingNotes() {
  if (Stage::IsThere()) ToastPanel::Instance().DropWaiting();
}

void RegisterToasts() {
  MyLauncher::Add<ToastPanel>("MessageManger").On(Layer::Notice);
}
