#include "features/home/SelectHerbsPanel.h"

#include "config/columns.h"
#include "core/MessageManger.h"
#include "core/typed.h"
#include "features/home/home.h"
#include "player/InventoryItem.h"
#include "ui/screen.h"

namespace {

constexpr int mostAtOnce = 99;

// Returns an item's description. If it has several parts, the last one is the item's effect, in a
// colour. It then comes first, and its colour covers the whole text. For example,
// "a|b|<color=red>c</color>" becomes "<color=red>ca|b</color>".
std::string EffectFirst(const std::string& text) {
  const std::vector<std::string_view> cells = config::Split(text, '|');
  if (cells.size() < 2) return text;
  std::vector<std::string> parts(cells.begin(), cells.end());
  constexpr std::string_view endOfColor = "</color>";
  std::string& effect = parts.back();
  while (effect.find(endOfColor) != effect.npos)
    effect.erase(effect.find(endOfColor), endOfColor.size());
  return fmt::format("{}{}|{}{}", effect, parts[0], parts[1], endOfColor);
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

// Passes the typed amount to whoever has opened the dialog. The field only takes digits, but there
// may be too many of them for an int. Then the dialog closes. After other mistakes, it stays open.
void SelectHerbsPanel::OnSureClick() {
  const std::string& typed = InputFieldText.GetText();
  const auto amount = typed.empty() ? 0 : ReadWhole(typed);
  if (!amount) {
    MessageManger::Show("请输入正确的字符");
    return Hide();
  }
  if (it && *amount > it->count) return MessageManger::Show("数量不足");
  if (*amount < 1) return MessageManger::Show("数量不能小于1");
  const Callback<int> chosen = action;
  Hide();  // Hide comes first, because the callback may open this dialog again.
  chosen(*amount);
}

void RegisterAmounts() {
  MyLauncher::Add<SelectHerbsPanel>("SelectHerbsPanel", "数量");
}
