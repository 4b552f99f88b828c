#include "login/texts.h"

#include "config/columns.h"
#include "config/helptexts.h"
#include "core/ToolManager.h"
#include "engine/Layout.h"
#include "engine/TextBlock.h"

std::string HelpText(const std::string& key) {
  return config::Lines(GetHelpTextExist(key));
}

// In one app store the game has another name, so its texts and addresses name it differently there.
std::string ForThisEdition(std::string text) {
  if (!ToolManager::CheckAppStore()) return text;
  constexpr std::pair<std::string_view, std::string_view> names[] = {{"澜汐纪", "星澜录"},
                                                                     {"dava", "voru"}};
  for (const auto& [ours, theirs] : names)
    for (size_t at = 0; (at = text.find(ours, at)) != text.npos; at += theirs.size())
      text.replace(at, ours.size(), theirs);
  return text;
}

size_t LengthOf(std::string_view text) {
  size_t length = 0;
  while (!text.empty()) length += TakeCharacter(text) > 0xffff ? 2 : 1;
  return length;
}

// Sets the gap between the visible buttons of a row. Two stand further apart than one or three.
void SpreadButtons(const Widget& row, std::initializer_list<const Button*> buttons, float gapOfTwo,
                   float usualGap) {
  const auto shown = std::ranges::count_if(buttons, &Widget::IsActive);
  auto& layout = row.Object().GetOrAdd<Layout>();
  Layout::Settings settings = layout.Get();
  settings.gap = shown == 2 ? gapOfTwo : usualGap;
  layout.Set(settings);
}

Reading::Reading(Component* panel, std::string_view path) : Group(panel, path) {
  Object().GetOrAdd<ScrollView>().moved.Add({&Object(), [this] { isDone |= IsAtEnd(); }});
}

void Reading::Begin() {
  isDone = false;
  ScrollToTop();
}

bool Reading::IsAtEnd() const {
  const auto& view = *Object().Get<ScrollView>();
  return !view.CanMove({0, 1}) || view.Position().y > 0.99f;
}
