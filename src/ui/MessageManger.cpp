#include "core/MessageManger.h"

#include <fmt/ranges.h>
#include <tsl/ordered_map.h>

#include <algorithm>
#include <cmath>
#include <deque>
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

  // Puts a text into the queue, unless the same one is waiting already or has just been shown. An
  // older toast with this text disappears: the text is now about something new, so the player must
  // see it appear again. For example, he draws another lot with the same result.
  void Add(Note note) {
    const auto isSame = [&](const Note& other) {
      return other.text == note.text && other.isRed == note.isRed;
    };
    if (std::ranges::any_of(waiting, isSame)) return;
    if (const auto shown = FindToast(note); shown != toasts.end()) {
      if (shown->HasJustCome()) {
        shown->renewedAt = shown->age;  // the toast stays longer
        return;
      }
      shown->object->Destroy();
      toasts.erase(shown);
    }
    // A new text makes older toasts disappear sooner, unless it is only about a changed value.
    if (!IsChange(note))
      for (Toast& toast : toasts)
        if (!toast.IsNew()) toast.isBrief = true;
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

  struct Toast {
    SceneObject* object;
    Text* text;
    bool isRed;
    std::vector<std::string> notes;
    float age = 0;        // for how many seconds the toast has been visible
    float renewedAt = 0;  // the age at which the same text came again, so its full time began anew
    std::optional<float> goneAt;  // the age at which it has disappeared, once it has begun to fade
    bool isBrief = false;         // disappears soon, even if its text is long

    bool IsNew() const { return age <= timeToJoin; }  // other texts can still join it
    bool HasJustCome() const { return age - renewedAt <= timeToJoin; }  // or come again
    bool IsGone() const { return goneAt && age >= *goneAt; }
    // Returns how many lines the text takes on the screen. A line that is too wide takes several.
    size_t Lines() const {
      const auto written = float(1 + std::ranges::count(text->Get(), '\n'));
      const float height = std::max(text->PreferredSize().y, 1.0f);
      return size_t(std::lround(written * text->PreferredSize(room).y / height));
    }
    float TimeToRead() const { return shortLifetime + (isBrief ? 0 : float(Lines()) - 1); }
  };

  static bool IsChange(const Note& note) { return !note.value.empty(); }

  std::vector<Toast>::iterator FindToast(const Note& note) {
    return std::ranges::find_if(toasts, [&](const Toast& toast) {
      return toast.isRed == note.isRed && std::ranges::count(toast.notes, note.text) > 0;
    });
  }

  // Toasts about changed values are less important, so they are shown after the others. If too many
  // toasts are waiting, the first of these is dropped. If there are none, the oldest toast is.
  void Enqueue(Note note) {
    if (waiting.size() >= mostWaiting) {
      const auto change = std::ranges::find_if(waiting, IsChange);
      waiting.erase(change == waiting.end() ? waiting.begin() : change);
    }
    const auto place = IsChange(note) ? waiting.end() : std::ranges::find_if(waiting, IsChange);
    waiting.insert(place, std::move(note));
  }

  void OnCreate() override {
    usualPlace = rows.Object().GetPlacement();
    row.SetActive(false);
    redRow.SetActive(false);
    Object().KeepAcrossScenes();
    Show();
  }

  // Fades toasts whose time is over. While others are waiting, there is only time to read them.
  void OnFrame(float seconds) override {
    const bool hasBarChanged = isOnBar != (LineInStatusBar() != nullptr);
    if (hasBarChanged) PlaceRows();
    for (Toast& toast : toasts) {
      if (hasBarChanged) Fit(toast);
      toast.age += seconds;
      const float end = toast.renewedAt + (waiting.empty() ? lifetime : toast.TimeToRead());
      if (!toast.goneAt && toast.age >= end - fade) {
        toast.goneAt = toast.age + fade;
        FadeTo(*toast.object, 0, fade);
      }
      if (toast.IsGone()) Close(*toast.object);
    }
    std::erase_if(toasts, [](const Toast& toast) { return toast.IsGone(); });
  }

  // Shows the waiting toasts. Now all texts of this frame are known, so they can share a toast.
  void OnFrameEnd() override {
    if (!failure.empty()) MessageManger::Show(std::exchange(failure, {}));
    for (; !waiting.empty(); waiting.pop_front())
      if (!Join(waiting.front()) && !ShowIfRoom(waiting.front())) return;
  }

  // Adds the text to the newest toast, unless that one is too old, is full or has another colour.
  bool Join(const Note& note) {
    if (toasts.empty()) return false;
    Toast& toast = toasts.back();
    if (toast.isRed != note.isRed || !toast.IsNew()) return false;
    const std::string before = toast.text->Get(), beside = "　" + note.text;
    // The new text goes to the end of the last line if there is room for it. To measure that, the
    // toast gets only the last line and the new text for a moment.
    toast.text->Set(before.substr(before.rfind('\n') + 1) + beside);
    const bool isWide = toast.text->PreferredSize().x > widest;
    toast.text->Set(before + (isWide ? "\n" + note.text : beside));
    if (Lines() > mostLines) {
      toast.text->Set(before);
      return false;
    }
    toast.notes.push_back(note.text);
    Fit(toast);
    return true;
  }

  // Returns the line of text in the status bar, or nullptr on screens without this bar.
  static const SceneObject* LineInStatusBar() {
    const Panel* bar = MyUiManger::GetUI("MainTitlePanel");
    return bar && bar->Object().IsActiveInTree() ? bar->Object().Find("TitlePanel/board") : nullptr;
  }

  // Puts the toasts onto the line of text in the status bar, where they cover nothing else. Further
  // lines are below it. Without the bar, they are where the layout has them.
  void PlaceRows() {
    const SceneObject* line = LineInStatusBar();
    isOnBar = line;
    if (!line) return rows.Object().SetPlacement(usualPlace);
    const Rect covered = line->ScreenRect(), panel = Object().ScreenRect();
    const float scale = panel.size.x / Object().Size().x;
    Placement place = usualPlace;
    place.position.y = (covered.Max().y - panel.Max().y) / scale;
    place.size.x = covered.size.x / scale;
    rows.Object().SetPlacement(place);
  }

  // Shows the note as a toast of its own, if there is room for one more.
  bool ShowIfRoom(const Note& note) {
    if (Lines() >= mostLines) return false;
    SceneObject& object = (note.isRed ? redRow : row).Object().Clone(rows);
    Toast& toast = toasts.emplace_back(Toast{&object, object.GetBelow<Text>(), note.isRed});
    toast.notes = {note.text};
    toast.isBrief = IsChange(note);  // changed values are less important, so they go sooner
    toast.text->Set(note.text);
    Fit(toast);
    object.SetActive(true);
    object.SetAlpha(0);
    FadeTo(object, 1, 0.2f);
    return true;
  }

  // Makes a toast as wide as the status bar's line of text, which it covers. Without this bar, it
  // is only wide enough for its text.
  void Fit(const Toast& toast) const {
    // The background is painted once for each width, so widths are rounded up to a few sizes.
    constexpr float step = 26, sides = 84;
    const float text = std::min(room, toast.text->PreferredSize().x);
    const float ownWidth = std::ceil((text + sides) / step) * step;
    const float width = isOnBar ? rows.Object().Size().x : ownWidth;
    toast.object->Arrange([=](Placement& place) { place.size.x = width; });
  }

  // Shrinks the toast before it is destroyed, so that the others move up smoothly.
  static void Close(SceneObject& faded) {
    Placement placement = faded.GetPlacement();
    placement.size = faded.Size();  // until now, the text decided the height
    faded.SetPlacement(placement);
    ResizeTo(faded, {placement.size.x, 1}, 0.2f)
        .SetEase(Ease::Linear)
        .Then({&faded, &SceneObject::Destroy});
  }

  size_t Lines() const {
    size_t lines = 0;
    for (const Toast& toast : toasts) lines += toast.Lines();
    return lines;
  }

  static constexpr float lifetime = 4, shortLifetime = 1.8f, fade = 0.3f, timeToJoin = 0.5f;
  static constexpr float widest = 355;  // the width of several toasts in one line
  static constexpr size_t mostLines = 3, mostWaiting = 20;

  Placement usualPlace;  // of `rows`, on screens without the status bar
  bool isOnBar = false;
  Group rows{this, "rows"};
  Group row{this, "rows/row"};
  Group redRow{this, "rows/redRow"};
  std::vector<Toast> toasts;
  std::deque<Note> waiting;
};

// Lists the items with their counts, such as 灵石x300. Two ids can have the same name, for example
// one sword in two qualities. The texts would look the same, so their counts are added up.
std::vector<std::string> NamesAndCounts(const std::vector<GameServerMessage::ItemInfo>& items) {
  struct Sum {
    int id = 0;  // one of the ids, because all have the same name
    int64_t count = 0;
  };
  tsl::ordered_map<std::string, Sum> sums;
  for (const auto& item : items) {
    const std::string nameOfOne = GainName(item.id, /*count=*/1);  // such as 灵石x1
    if (nameOfOne.empty()) continue;                               // an unknown item
    Sum& sum = sums[nameOfOne];
    sum.id = item.id;
    sum.count += item.count;
  }
  std::vector<std::string> texts;
  for (const auto& [nameOfOne, sum] : sums) texts.push_back(GainName(sum.id, sum.count));
  return texts;
}

}  // namespace

void MessageManger::Show(std::string_view text) {
  if (text.empty()) return;
  Log::Info("toast: {}", text);
  if (!Stage::IsThere()) return;
  if (isRefusing) ToastPanel::Instance().failure.clear();
  ToastPanel::Instance().Add({std::string(text)});
}

void ShowFailure(std::string_view text) {
  if (!Stage::IsThere()) return MessageManger::Show(text);
  ToastPanel::Instance().failure = text;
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
  const std::vector<std::string> gains = NamesAndCounts(items);
  constexpr size_t few = 6, perToast = 3;
  const size_t step = gains.size() > few ? perToast : 1;
  for (size_t i = 0; i < gains.size(); i += step) {
    const auto together = std::span(gains).subspan(i, std::min(step, gains.size() - i));
    Show(fmt::format("{}获得{}", title, fmt::join(together, "、")));
  }
}

void DropWaitingNotes() {
  if (Stage::IsThere()) ToastPanel::Instance().DropWaiting();
}

void RegisterToasts() {
  MyLauncher::Add<ToastPanel>("MessageManger").On(Layer::Notice);
}
