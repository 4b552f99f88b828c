/*
 * Draws the player's spirit root from its table row and asks the server to train it or break
 * through. Training is refused once the root's experience is full, and a breakthrough until then,
 * so the two requests alternate. A successful reply redraws the page.
 */
#pragma once

#include "features/realm/WuXing.h"
#include "ui/SinglePanel.h"

struct LingGenData;

// The page of the spirit root (linggen), which increases the player's attributes.
class LingGenPanel final : public SinglePanel<LingGenPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void ShowBonuses(const LingGenData& root);
  void ShowCosts(const LingGenData& root);
  static std::string WhyNoRaise();
  static std::string WhyNoBreakThrough();
  void OnTiShengBtnClick();
  // Only asks for confirmation; the dialog's action checks experience and pills again before
  // sending. It reads the root unchecked, so WhyNoBreakThrough must refuse first when there is
  // none.
  void OnToPoBtnClick();
  void OnHelpBtnClick();

  Label linggenQualite{this, "infoBg/lines/linggenQualite"};
  Label linggenAttribute{this, "infoBg/lines/linggenAttribute"};
  Label linggenExp{this, "infoBg/lines/linggenExp"};
  Label addJingjie{this, "infoBg/lines/addJingJie"};
  Label xianyuanzhuanhua{this, "infoBg/lines/xianyuanzhuanhua"};
  Label xiulianAdd{this, "infoBg/lines/xiulianAdd"};
  Label fightXiuWei{this, "infoBg/lines/fightXiuWei"};
  Label limit{this, "infoBg/lines/limit"};
  // Indexed by element id, 1 to 5, matching the keys of JingJiePanel's Elements().
  Many<Nested<WuXingItem>> ListGo{this, "wuxing/item1", 5};
  Label sliderText{this, "jinduBg/Text"};
  Bar jindu{this, "jinduBg/Slider"};
  Button jinduBtn{this, "jinduBg/qiuhunBtn", [] {}, "化神", [] { return "道友，不可化神！"; }};
  Label exp{this, "xiaohaoBg/exp"};
  Button TiShengBtn{this, "xiaohaoBg/tishengBtn", &LingGenPanel::OnTiShengBtnClick, "提升",
                    WhyNoRaise};
  Button TuPoBtn{this, "xiaohaoBg/tupoBtn", &LingGenPanel::OnToPoBtnClick, "突破",
                 WhyNoBreakThrough};
  Button helpBtn{this, "helpBtn", &LingGenPanel::OnHelpBtnClick, "帮助"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};
