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

// The player can draw random skills or attributes again and again, and each draw replaces the last
// result. This is what he hopes to get. Call Check before each draw: if he already has what he
// wants, it asks him whether he really wants to draw again:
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
  // Calls `roll`, which has to request the draw. `present` are the ids of what the player has now.
  // If he wants to keep them, he has to confirm first.
  void Check(const std::set<int>& present, const Questions& texts, Callback<> roll) const;
  std::string NameOf(int id) const;
};

// A row with a skill or an attribute. With the toggle the player says that he wants it.
class SkillSaiXuanItem final : public Component {
 public:
  void SetInfo(const std::string& name, bool isWanted, Callback<bool> onToggle);

 private:
  Toggle _toggle{this, "toggle", [this](bool isOn) { call(isOn); }};
  Callback<bool> call;
};

// The panel where the player selects what he hopes to get from random draws, and whether one of
// these results is enough or he wants all of them.
class FaBaoSkillSetPanel final : public SinglePanel<FaBaoSkillSetPanel> {
 public:
  using SinglePanel::Show;
  // `pools` are the ids of the pools from which the player draws, and the panel lists everything in
  // them. What he selects is saved in `wanted` at once. For aptitudes he can also type how many of
  // the selected ones a draw must bring. callBack gets this number as a text when the panel closes.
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
