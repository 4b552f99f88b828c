#pragma once

#include "ui/SinglePanel.h"

enum class HelpTextLoadType : int32_t;
struct HelpData;

// The pop-up with rules, stories, odds and logs, which some fifty buttons open. Each showing sets
// the texts that it has; the others stay.
class HelpPanel final : public SinglePanel<HelpPanel> {
 public:
  using SinglePanel::Show;
  // The page HelpText/<key>, in a window as high as it needs, up to there.
  void Show(const std::string& title, const std::string& key, const std::string& panelName,
            float highest);
  // What the key is depends on the type: the name of a page, or the text itself with "#" between
  // its lines.
  void Show(const std::string& title, const std::string& key, HelpTextLoadType type);
  void Show(const HelpData& data);
  void Show(const std::string& panelName, const std::string& title, const std::string& desc);
  // Any text under a caption of its own.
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
