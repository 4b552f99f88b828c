#pragma once

#include <array>

#include "ui/HeroCard.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// The contest for which the player chooses his heroes: the weekly contest, the ladder or the
// golden-core gate (a tower). The gate has a panel of its own and doesn't use this yet.
enum class ZhenRongCharUIType { LeiTaiSai, JingjiChang, TianJiZhiZheng };

// The panel where the player chooses up to three heroes, for the weekly contest or to defend his
// place in the ladder.
class LeiTaiZhenRongPanel final : public SinglePanel<LeiTaiZhenRongPanel> {
 public:
  using SinglePanel::Show;
  void Show(const std::vector<int>& array, ZhenRongCharUIType type);
  void UpdateShow() override;

 private:
  void OnSlotClick(int place);
  void OnHeroClick(int index);
  void OnSureBtnClick();
  std::vector<int32_t> LineUp() const;
  void SendLogicMode();
  void SendLogicModeJingJiChang();

  Rows<HeroCard> list_ZhenRongItem{this, "slots", &LeiTaiZhenRongPanel::OnSlotClick, 3};
  Rows<HeroCard> list_characterUI{this, "heroes", &LeiTaiZhenRongPanel::OnHeroClick, 4};
  Button Button_backBtn{this, "Bg/#backBtn", [this] { Hide(); }};
  Button Button_sureBtn{this, "#sureBtn", &LeiTaiZhenRongPanel::OnSureBtnClick, "确定"};

  std::array<int, 3> chosen{};  // by place; 0 if the place is empty
  std::vector<int> charterlist;
  ZhenRongCharUIType uiType = ZhenRongCharUIType::LeiTaiSai;
};

// The small portrait of a hero in a player's line-up. The portrait of the main character depends on
// the player's sex and costume, so the caller passes the name of its picture as `himself`.
class LeiTaiPosIconItem final : public Component {
 public:
  void SetInfo(int hero, const std::string& himself) const;

 private:
  Image icon{this, "icon"};
};
void ShowHeroes(Rows<LeiTaiPosIconItem>& icons, const std::vector<int32_t>& heroes, int costume,
                int sex);
