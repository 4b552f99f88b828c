#include "features/home/SelectHerbsPanel.h"

#include "config/columns.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "features/home/home.h"
#include "player/InventoryItem.h"
#include "ui/screen.h"

namespace {

constexpr int mostAtOnce = 99;

// A table can describe an item in parts, "look|use|<color=red>effect</color>", though none does
// yet. This dialog begins with the effect, and shows all in its colour:
// "<color=red>effectlook|use</color>". Without a use, the effect also stands in its place.
std::string EffectFirst(const std::string& description) {
  const std::vector<std::string_view> parts = config::Split(description, '|');
  if (parts.size() < 2) return description;
  constexpr std::string_view endOfColor = "</color>";
  std::string effect(parts.back());
  while (effect.find(endOfColor) != effect.npos)
    effect.erase(effect.find(endOfColor), endOfColor.size());
  const std::string_view look = parts[0], use = parts.size() == 2 ? effect : parts[1];
  return fmt::format("{}{}|{}{}", effect, look, use, endOfColor);
}

}  // namespace

void SelectHerbsPanel::Show(const Shared<InventoryItem>& stack, int room, Callback<int> action) {
  SelectHerbsPanel& panel = Instance();
  panel.it = stack;
  panel.Open(*stack->invetory, stack->count, std::min(stack->count, room), "放入",
             std::move(action));
}

void SelectHerbsPanel::Show(const Inventory& elixir, Callback<int> action) {
  SelectHerbsPanel& panel = Instance();
  panel.it = {};
  panel.Open(elixir, Player().ComputeInventoryNum(elixir.id), mostAtOnce, "炼丹",
             std::move(action));
}

// Asks the player how many of these items he wants to use, at most `limit`, and then calls `chosen`
// with the number. `stock` is how many he has, and `verb` is the text on the button.
void SelectHerbsPanel::Open(const Inventory& kind, int stock, int limit, const char* verb,
                            Callback<int> chosen) {
  action = std::move(chosen);
  most = std::min(limit, mostAtOnce);
  icon.Show(kind);
  nameText.SetText(kind.name);
  descText.SetText(EffectFirst(kind.des));
  kucunText.SetText("库存：{}", stock);
  InputFieldText.SetText("1");
  sureBtn.SetText(verb);
  Show();
}

void SelectHerbsPanel::Hide() {
  action = {};
  it = {};
  SinglePanel::Hide();
}

void SelectHerbsPanel::Add(int by) {
  const int now = std::min(ReadWhole(InputFieldText.GetText()).value_or(0), mostAtOnce);
  InputFieldText.SetText(std::to_string(std::clamp(now + by, 1, most)));
}

// The player has typed how many herbs he wants to use, or how many elixirs he wants to brew. Passes
// the number on. If it is too large or too small, the dialog stays open, so that he can correct it.
void SelectHerbsPanel::OnSureClick() {
  const std::string& typed = InputFieldText.GetText();
  const std::optional<int> amount = typed.empty() ? 0 : ReadWhole(typed);
  if (amount == std::nullopt) {  // This can't happen, since the field only takes six digits.
    MessageManger::Show("请输入正确的字符");
    return Hide();
  }
  const Shared<InventoryItem>& herbs = it;  // nullptr if he brews elixirs
  if (herbs && *amount > herbs->count) return MessageManger::Show("数量不足");
  if (*amount < 1) return MessageManger::Show("数量不能小于1");
  const Callback<int> chosen = action;
  Hide();  // Hide comes first, because the callback may open this dialog again.
  chosen(*amount);
}

void RegisterAmounts() {
  MyLauncher::Add<SelectHerbsPanel>("SelectHerbsPanel", "数量");
}
