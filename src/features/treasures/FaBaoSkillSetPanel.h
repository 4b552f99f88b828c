#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/Shared.h"
#include "player/state/Dictionary.h"
#include "ui/Rows.h"
#include "ui/ShaiXuanMode.h"
#include "ui/SinglePanel.h"

enum class SaiXuanType { Skill, ShenTong, QianMing, PassiveSkill };

// The results that the player wants from repeated rolls. The page that rolls keeps them, and asks
// before it rolls such a result away:
//
//   wanted->Check(present, {"当前法宝满足您筛选的所有条件,是否仍继续灌魔？",
//                           "当前法宝满足您筛选的技能《{}》,是否仍继续灌魔？"},
//                 {this, &FabaoGuanmoPanel::DealGuanmo});
struct WantedResults {
  SaiXuanType type{};
  ShaiXuanModeWrapper shaiXuanMode;
  Dictionary<int, int> list_SkillID;  // by the index among the candidates of the pools

  struct Questions {
    std::string all, one;
  };
  // Rolls, but asks first when the present result is one that the player wants.
  void Check(const std::set<int>& present, const Questions& texts, Callback<> roll) const;
  std::string NameOf(int id) const;
};

// A candidate that the player can tick.
class SkillSaiXuanItem final : public Component {
 public:
  void SetInfo(const std::string& name, bool isWanted, Callback<bool> onToggle);

 private:
  Toggle _toggle{this, "toggle", [this](bool isOn) { call(isOn); }};
  Callback<bool> call;
};

// The panel where the player chooses the results: any or all of the ticked ones, and for some rolls
// how many.
class FaBaoSkillSetPanel final : public SinglePanel<FaBaoSkillSetPanel> {
 public:
  using SinglePanel::Show;
  // Offers the candidates of these pools. A tick takes effect at once. When the panel closes,
  // `callBack` gets the number that was typed, as text.
  void Show(const Shared<WantedResults>& wanted, const std::string& tile,
            const std::vector<int>& pools, Callback<const std::string&> callBack = {});
  void Hide() override;

 private:
  void OnToggle(int index, int id, bool isOn);

  Label title{this, "title"};
  Choice modes{
      this, {{"mode/toggle01", "满足任意一项"}, {"mode/toggle02", "满足全部"}}, [this](int mode) {
        if (wanted) wanted->shaiXuanMode.Mode = ShaiXuanMode(mode);
      }};
  Rows<SkillSaiXuanItem> list_Item{this, "list"};
  Group guijieCountGo{this, "guijieCount"};
  Input TextGuijieCount{this, "guijieCount/input", "不限"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "确定"};

  Shared<WantedResults> wanted;
  Callback<const std::string&> onClose;
};
