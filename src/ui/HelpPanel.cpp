#include "ui/HelpPanel.h"

#include <map>

#include "config/columns.h"
#include "config/guide.h"
#include "config/helptexts.h"
#include "engine/Layout.h"

using config::Lines;

void HelpPanel::Set(const std::string& caption, const std::string& title, const std::string& desc) {
  panelText.SetText(caption);
  titleText.SetText(title);
  descText.SetText(desc);
  noneText.SetActive(desc.empty());
}

// The panel becomes at most `highest` units high. The player scrolls in a longer text.
void HelpPanel::Open(float highest) {
  constexpr float aroundText = 242;
  auto* layout = view.Object().Get<Layout>();
  Layout::Settings settings = layout->Get();
  settings.highest = highest - aroundText;
  layout->Set(settings);
  Show();
  view.ScrollToTop();
}

void HelpPanel::Show(const std::string& title, const std::string& key, const std::string&,
                     float highest) {
  Set("帮助", title, GetHelpTextExist(key));
  Open(highest);
}

// Shows a text of this type. `key` is the text, or for some types its name in the game's files.
void HelpPanel::Show(const std::string& title, const std::string& key, HelpTextLoadType type) {
  using enum HelpTextLoadType;
  static const std::map<HelpTextLoadType, const char*> captions = {
      {HelpTextPath, "帮助"},        {BossInfo, "首领信息"},     {FuQiIntroduction, "玩法介绍"},
      {ShenMiShopPanel, "神秘商店"}, {LingGenPanel, "灵根攻略"}, {KangLiQingShen, "游玩攻略"},
      {LianDanHelp, "炼丹玩法"},     {LianQiHelp, "炼器玩法"},   {DaTi, "答题玩法"},
      {BossZhuanJi, "首领传记"}};
  const bool isInFile = type == HelpTextPath || type == BossZhuanJi;
  const auto caption = captions.find(type);  // the two types without one aren't used
  if (caption != captions.end())
    Set(caption->second, title, isInFile ? GetHelpTextExist(key) : Lines(key));
  Open();
}

void HelpPanel::Show(const HelpData& data) {
  if (data._type == HelpTextLoadType::HelpTextPath)
    Set(data._name, data._subhead, Lines(data._desc));
  Open();
}

void HelpPanel::Show(const std::string&, const std::string& title, const std::string& desc) {
  Tell("奖励预览", title, desc);
}

void HelpPanel::Tell(const std::string& caption, const std::string& title,
                     const std::string& text) {
  Set(caption, title, text);
  Open();
}
