#pragma once

#include "ui/SinglePanel.h"

enum class HelpTextLoadType : int32_t;
struct HelpData;

// A pop-up for longer texts, such as rules, stories, probabilities and logs.
class HelpPanel final : public SinglePanel<HelpPanel> {
 public:
  using SinglePanel::Show;
  // Shows the text from the file `key` in the folder HelpText. `highest` is the maximum height of
  // the window, and `panelName` has no effect.
  void Show(const std::string& title, const std::string& key, const std::string& panelName,
            float highest);
  // If `type` is HelpTextPath or BossZhuanJi, `key` is the name of such a file, otherwise the text.
  void Show(const std::string& title, const std::string& key, HelpTextLoadType type);
  void Show(const HelpData& data);
  void Show(const std::string& panelName, const std::string& title, const std::string& desc);
  // `caption` is the name of the window, and `title` is the headline of the text.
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
