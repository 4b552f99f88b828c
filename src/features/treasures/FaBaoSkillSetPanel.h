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

// Which random skills or attributes the player wants. Each draw replaces those that he has. So call
// Check to draw: if he could lose a wanted one, it asks him first.
//
//   wanted->Check(present, {"当前法宝满足您筛选的所有条件,是否仍继续灌魔？",
//                           "当前法宝满足您筛选的技能《{}》,是否仍继续灌魔？"},
//                 {this, &FabaoGuanmoPanel::DealGuanmo});
struct WantedResults {
  SaiXuanType type{};
  ShaiXuanModeWrapper shaiXuanMode;
  Dictionary<int, int> list_SkillID;  // the wanted ids, by their index in FaBaoSkillSetPanel

  struct Questions {
    std::string all, one;
  };
  void Check(const std::set<int>& present, const Questions& texts, Callback<> roll) const;
  std::string NameOf(int id) const;
};

// A row with a skill or an attribute, which the player ticks if he wants it.
class SkillSaiXuanItem final : public Component {
 public:
  void SetInfo(const std::string& name, bool isWanted, Callback<bool> onToggle) {
    _toggle.SetText(name);
    _toggle.Set(isWanted);
    call = std::move(onToggle);
  }

 private:
  Toggle _toggle{this, "toggle", [this](bool isOn) { call(isOn); }};
  Callback<bool> call;
};

// Lists skills or aptitudes that the player can win in random draws. He ticks those that he wants.
// Once he has won one of them, the game warns him before another draw replaces it.
class FaBaoSkillSetPanel final : public SinglePanel<FaBaoSkillSetPanel> {
 public:
  using SinglePanel::Show;
  // `wanted` stores what the player ticks. For aptitudes, he can also type how many he wants at
  // least. When the panel closes, callBack receives this number as a text.
  void Show(const Shared<WantedResults>& wanted, const std::string& caption,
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
