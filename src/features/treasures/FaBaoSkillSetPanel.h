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

// What the player wants to get when he draws something again and again, such as the skills of a
// treasure. The panel that draws saves it. If the player has already got what he wants, it asks him
// before it draws again:
//
//   wanted->Check(present, {"当前法宝满足您筛选的所有条件,是否仍继续灌魔？",
//                           "当前法宝满足您筛选的技能《{}》,是否仍继续灌魔？"},
//                 {this, &FabaoGuanmoPanel::DealGuanmo});
struct WantedResults {
  SaiXuanType type{};
  ShaiXuanModeWrapper shaiXuanMode;
  Dictionary<int, int> list_SkillID;  // the ids that he wants, by their index in the panel below

  struct Questions {
    std::string all, one;
  };
  // Calls `roll`, which draws. If `present` contains what the player wants, he has to confirm
  // first.
  void Check(const std::set<int>& present, const Questions& texts, Callback<> roll) const;
  std::string NameOf(int id) const;
};

// A row with something that the player can select.
class SkillSaiXuanItem final : public Component {
 public:
  void SetInfo(const std::string& name, bool isWanted, Callback<bool> onToggle);

 private:
  Toggle _toggle{this, "toggle", [this](bool isOn) { call(isOn); }};
  Callback<bool> call;
};

// The panel where the player selects what he wants to get, and whether one of these is enough or he
// wants all.
class FaBaoSkillSetPanel final : public SinglePanel<FaBaoSkillSetPanel> {
 public:
  using SinglePanel::Show;
  // Lists everything that can be drawn from these pools. What the player selects is saved in
  // `wanted` at once. When the panel closes, callBack gets the text of the input field. This field
  // is only there for aptitudes, and says how many of them a draw must bring.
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
