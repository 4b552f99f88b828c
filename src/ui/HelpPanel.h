#pragma once

#include "ui/SinglePanel.h"

enum class HelpTextLoadType : int32_t;
struct HelpData;

// A pop-up for longer texts, such as rules, stories, chances and logs.
class HelpPanel final : public SinglePanel<HelpPanel> {
 public:
  using SinglePanel::Show;
  // Shows the help text that the tables have for this key. The window is as high as the text needs,
  // but not higher than `highest`.
  void Show(const std::string& title, const std::string& key, const std::string& panelName,
            float highest);
  // Shows a text under a caption that depends on the type. For HelpTextPath and BossZhuanJi, `key`
  // is the key of a help text in the tables. For the other types it is the text itself, with "#"
  // between its lines.
  void Show(const std::string& title, const std::string& key, HelpTextLoadType type);
  void Show(const HelpData& data);
  void Show(const std::string& panelName, const std::string& title, const std::string& desc);
  // Shows a text that isn't in the tables. The caption is the name of the window, such as 帮助.
  void Tell(const std::string& caption, const std::string& title, const std::string& text);

 private:
  void Open(float highest = 700);
  void Set(const std::string& caption, const std::string& title, const std::string& desc);

  Label panelText{this, "Bg/Image/Text"};
  Label titleText{this, "Bg/titleBg/Text"};
  Label noneText{this, "Bg/noneText"};
  Group view{this, "Bg/Scroll View"};
  Label descText{this, "Bg/Scroll View/Viewport/Text"};
  Button closeBtn{this, "Bg/closeBtn", [this] { Hide(); }};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};
};
