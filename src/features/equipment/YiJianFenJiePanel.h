/*
 * Collects pieces in listItems by type, lets the player remove single ones, and sends the indexes
 * of the rest to the server after a confirmation. Changes to the list end in UpdateShow.
 * OnUpdateShow first drops pieces that are gone or locked, and OnTakenApart relies on this to see
 * whether the list is empty.
 */
#pragma once

#include "features/equipment/FenJieInventoryItemUI.h"
#include "ui/BaseUI.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"

// The panel where the player takes many pieces of valuable equipment apart with a single tap.
class YiJianFenJiePanel final : public BaseUI {
 private:
  enum class FenJieType { Red, JingJie, XiYou, ShenBing };

  void OnCreate() override;
  void OnShow(Any param1, Any param2, Args args) override;
  void OnUpdateShow(Any param1, Args args) override;
  void OnToggle(FenJieType type, bool isOn);
  void RemoveIndex(int index);
  void OnFenjieBtnClick();
  void OnTakenApart();
  static bool Matches(const InventoryItem& it, FenJieType type);
  void Add(FenJieType type);

  Toggle redTog{this, "rules/redTog", [this](bool isOn) { OnToggle(FenJieType::Red, isOn); },
                "红色装备"};
  Toggle jingjieTog{this, "rules/jingjieTog",
                    [this](bool isOn) { OnToggle(FenJieType::JingJie, isOn); }, "境界装备"};
  Toggle xiyouTog{this, "rules/xiyouTog", [this](bool isOn) { OnToggle(FenJieType::XiYou, isOn); },
                  "稀有装备"};
  Toggle shenTog{this, "rules/shenTog", [this](bool isOn) { OnToggle(FenJieType::ShenBing, isOn); },
                 "神兵"};
  Label tips{this, "tips"};
  Label noneText{this, "noneText"};
  Rows<FenJieInventoryItemUI> listItemUI{this, "list", &YiJianFenJiePanel::RemoveIndex, 5};
  // Gives a hint while the list is empty, because QuestionAbout needs at least one piece.
  Button fenjieBtn{this, "fenjieBtn", &YiJianFenJiePanel::OnFenjieBtnClick, "一键分解",
                   [this] { return listItems.empty() ? "请选择分解装备规则" : ""; }};
  // Opens the panel that takes a single piece apart.
  Button chaijieBtn{this, "chaijieBtn", [] { MyLauncher::Show("CommonChoosePanel"); }, "装备拆解"};

  // Holds each piece once, even if it matches several types. RemoveIndex takes positions in this
  // list.
  std::vector<Shared<InventoryItem>> listItems;
};
