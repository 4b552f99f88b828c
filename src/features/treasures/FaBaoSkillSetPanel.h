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

// What the player hopes to get from random draws. Call Check before each draw:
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
  // Calls `roll` to draw again. If the player would lose a wanted result, he must confirm.
  void Check(const std::set<int>& present, const Questions& texts, Callback<> roll) const;
  std::string NameOf(int id) const;
};

// A row with a skill or an attribute that the player can mark as wanted.
class SkillSaiXuanItem final : public Component {
 public:
  void SetInfo(const std::string& name, bool isWanted, Callback<bool> onToggle);

 private:
  Toggle _toggle{this, "toggle", [this](bool isOn) { call(isOn); }};
  Callback<bool> call;
};

// The panel where the player selects what he hopes to get from random draws.
class FaBaoSkillSetPanel final : public SinglePanel<FaBaoSkillSetPanel> {
 public:
  using SinglePanel::Show;
  // When the panel closes, callBack receives the number that the player has typed.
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
