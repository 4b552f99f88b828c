#pragma once

#include "ui/SinglePanel.h"

enum class HelpTextLoadType : int32_t;
struct HelpData;

// A pop-up for longer texts, such as rules, stories, chances and logs.
class HelpPanel final : public SinglePanel<HelpPanel> {
 public:
  using SinglePanel::Show;
  // Shows a help text from the tables, in a window of at most this height.
  void Show(const std::string& title, const std::string& key, const std::string& panelName,
            float highest);
  // For HelpTextPath and BossZhuanJi, `key` is a help text's key, otherwise the text itself.
  void Show(const std::string& title, const std::string& key, HelpTextLoadType type);
  void Show(const HelpData& data);
  void Show(const std::string& panelName, const std::string& title, const std::string& desc);
  // Shows a text that isn't in the tables, with a caption such as 帮助 (help).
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
