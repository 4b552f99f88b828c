#pragma once

#include <string>
#include <vector>

#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A boss that waits for somebody to help.
struct TuiJianItem {
  int pos = 0;          // in the list, from 1
  std::string serchId;  // the ids of its owner and itself, 12_2001
  std::string name;     // its line in the list
  // For bosses that the search doesn't know: the caption in place of the id, and what choosing the
  // boss does.
  std::string caption = {};
  Callback<> chosen = {};
};

// Such a boss in the list.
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

// The bosses that wait, ten to a page. Choosing one writes its id into the search, unless the boss
// has an action of its own.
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

// Writes the id of a boss into the search for it.
void ChooseHelpBoss(const std::string& searchId);
