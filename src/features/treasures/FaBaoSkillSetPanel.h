#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/Shared.h"
#include "player/state/Dictionary.h"
#include "ui/OlderPanel.h"
#include "ui/Rows.h"
#include "ui/ShaiXuanMode.h"

enum class SaiXuanType { Skill, ShenTong, QianMing, PassiveSkill };

// The results that a player waits for while he rolls again and again. The panel that rolls keeps
// them, and asks before it rolls them away:
//
//   wanted->Check(present, {"当前法宝满足您筛选的所有条件,是否仍继续灌魔？",
//                           "当前法宝满足您筛选的技能《{}》,是否仍继续灌魔？"},
//                 {this, &FabaoGuanmoPanel::DealGuanmo});
struct WantedResults {
  SaiXuanType type{};
  ShaiXuanModeWrapper shaiXuanMode;
  Dictionary<int, int> list_SkillID;  // by the place among the candidates of its pools

  struct Questions {
    std::string all, one;
  };
  // Runs the roll, or asks first when what is there suits the player.
  void Check(const std::set<int>& present, const Questions& texts, Callback<> roll) const;
  std::string NameOf(int id) const;
};

// One candidate, which the player ticks.
class SkillSaiXuanItem final : public Component {
 public:
  void SetInfo(const std::string& name, bool isWanted, Callback<bool> onToggle);

 private:
  Toggle _toggle{this, "toggle", [this](bool isOn) { call(isOn); }};
  Callback<bool> call;
};

// Where the player chooses them: any one or all of those ticked, and for some rolls how many.
class FaBaoSkillSetPanel final : public OlderPanel<FaBaoSkillSetPanel> {
 public:
  using OlderPanel::Show;
  // Offers what these pools hold. Ticks count at once. `callBack` gets the text of the number that
  // was typed, as the panel closes.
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
