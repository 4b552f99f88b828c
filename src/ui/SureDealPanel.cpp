#include "ui/SureDealPanel.h"

#include <algorithm>

#include "core/MessageManger.h"
#include "core/typed.h"

namespace {

enum class Takes { Word, Anything, Text, Number };

struct Mode {
  std::string_view key;
  Takes takes;
  std::string_view word{};
  std::string_view tips = "请输入“确认”，方可进行下一步操作！";
};

constexpr Mode modes[] = {
    {"QinghaoSure", Takes::Word, "确认"},
    {"DaolvChongzhi", Takes::Word, "确认"},
    {"zhuanyi", Takes::Word, "确认"},
    {"Action", Takes::Word, "确认"},
    {"chushou", Takes::Word, "确认出售", "请输入“确认出售”，方可进行下一步操作！"},
    {"xianlian", Takes::Word, "确认仙炼", "请输入“确认仙炼”，方可进行下一步操作！"},
    {"tiaozhanChongZhi", Takes::Anything},
    {"activeLingPu", Takes::Anything},
    {"cailiao", Takes::Text, {}, "你准备投放多少材料？"},
    {"duociliandan", Takes::Number},
};

// Returns whether the text is a whole number from 0. ReadWhole also allows spaces and a plus sign.
bool IsNumber(const std::string& typed) {
  return typed.find_first_of(" +") == typed.npos && ReadWhole(typed).value_or(-1) >= 0;
}

}  // namespace

void SureDealPanel::Show(const std::string& methodName, Callback<const std::string&> action,
                         const std::string& tips) {
  const auto mode = std::ranges::find(modes, methodName, &Mode::key);
  if (mode == std::end(modes)) return Log::Error("SureDealPanel has no mode called {}", methodName);
  SureDealPanel& dialog = Instance();
  dialog.methodName = methodName;
  dialog.action = std::move(action);
  dialog.inputField.SetText("");
  std::string text = tips.empty() ? std::string(mode->tips) : tips;
  if (mode->takes == Takes::Word && text.find(mode->word) == text.npos)
    text += fmt::format("\n请输入“{}”", mode->word);
  dialog.descText.SetText(text);
  // With Takes::Anything, the player types nothing, unless the text asks him to (输入).
  dialog.inputField.SetActive(mode->takes != Takes::Anything || text.find("输入") != text.npos);
  dialog.Panel::Show();
}

// Checks what the player has typed, and passes it to the action for which he was asked. He can
// correct an empty input or a wrong word. A wrong number ends the dialog, as if he had cancelled.
void SureDealPanel::OnBtnClick() {
  const auto mode = std::ranges::find(modes, methodName, &Mode::key);
  if (mode == std::end(modes)) return;
  const std::string typed = inputField.GetText();
  if (mode->takes != Takes::Anything && typed.empty()) return MessageManger::Show("输入为空");
  if (mode->takes == Takes::Word && typed != mode->word)
    return MessageManger::Show(fmt::format("请输入 “{}” 方可操作", mode->word));
  Hide();
  if (mode->takes == Takes::Number && !IsNumber(typed))
    return MessageManger::Show("请输入正确的字符");
  std::exchange(action, {})(typed);
}
