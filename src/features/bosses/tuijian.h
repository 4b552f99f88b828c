#pragma once

#include <string>
#include <vector>

#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A boss that another player needs help with.
struct TuiJianItem {
  int pos = 0;          // position in the list, from 1
  std::string serchId;  // for the search, such as 12_2001: owner's id and boss's id
  std::string name;     // the text of its row
  // For bosses that the search doesn't find: a text that is shown instead of the id, and what
  // happens when the player chooses the boss.
  std::string caption = {};
  Callback<> chosen = {};
};

// A row of the list, with one boss.
class TuiJianItemUI : public Component {
 public:
  void SetInfo(const TuiJianItem& item);

 private:
  void OnChoose();

  Label posText{this, "posBg/Text"};
  Label nameText{this, "Text"};
  Label serchIdText{this, "serchIdBg/Text"};
  Button chooseBtn{this, "Button", &TuiJianItemUI::OnChoose, "选择"};

  TuiJianItem shown;
};

// Lists bosses that others need help with, ten on a page. When the player chooses one, its id is
// written into the search, unless the boss has an action of its own.
class TuijianPanel final : public SinglePanel<TuijianPanel> {
 public:
  void Show(std::vector<TuiJianItem> list);
  void UpdateShow() override;

 private:
  using Panel::Show;

  Rows<TuiJianItemUI> listGo{this, "list"};
  Label none{this, "none"};
  Pager pages{
      this, 10, "keys/lastBtn", "keys/indexText", "keys/nextBtn", &TuijianPanel::UpdateShow};
  std::vector<TuiJianItem> listData;
};

// Writes the id of a boss into the input field of the search.
void ChooseHelpBoss(const std::string& searchId);
