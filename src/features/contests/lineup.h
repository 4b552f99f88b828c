#pragma once

#include <array>

#include "ui/HeroCard.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// The contest for which the player chooses his heroes. TianJiZhiZheng isn't used yet.
enum class ZhenRongCharUIType { LeiTaiSai, JingjiChang, TianJiZhiZheng };

// The panel where the player chooses up to three heroes for a contest.
class LeiTaiZhenRongPanel final : public SinglePanel<LeiTaiZhenRongPanel> {
 public:
  using SinglePanel::Show;
  void Show(const std::vector<int>& array, ZhenRongCharUIType type);
  void UpdateShow() override;

 private:
  HeroCard::Hero CardOf(int id) const;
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

// A small portrait of a hero. `himself` is the picture for a main character: his look can change.
class LeiTaiPosIconItem final : public Component {
 public:
  void SetInfo(int hero, const std::string& himself) const;

 private:
  Image icon{this, "icon"};
};
void ShowHeroes(Rows<LeiTaiPosIconItem>& icons, const std::vector<int32_t>& heroes, int costume,
                int sex);
