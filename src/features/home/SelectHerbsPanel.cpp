#include "features/home/SelectHerbsPanel.h"

#include "core/MessageManger.h"
#include "core/typed.h"
#include "features/home/home.h"
#include "player/InventoryItem.h"
#include "ui/screen.h"

namespace {

constexpr int mostAtOnce = 99;

// An item's description can have several parts, with | between them. Moves the last part to the
// beginning, because it says what the item does.
std::string EffectFirst(const std::string& text) {
  if (text.find('|') == text.npos) return text;
  std::vector<std::string> pieces(1);
  for (const char each : text)
    if (each == '|')
      pieces.emplace_back();
    else
      pieces.back() += each;
  constexpr std::string_view close = "</color>";
  std::string& last = pieces.back();
  for (size_t at; (at = last.find(close)) != last.npos;) last.erase(at, close.size());
  return fmt::format("{}{}|{}{}", last, pieces[0], pieces[1], close);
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

void SelectHerbsPanel::OnSureClick() {
  const std::string& typed = InputFieldText.GetText();
  const auto amount = typed.empty() ? 0 : ReadWhole(typed);
  if (!amount || *amount < 0) {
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
