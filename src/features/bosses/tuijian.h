#pragma once

#include <string>
#include <vector>

#include "ui/OlderPanel.h"
#include "ui/Pager.h"
#include "ui/Rows.h"

// A boss that waits for somebody to help.
struct TuiJianItem {
  int pos = 0;          // in the list, from 1
  std::string serchId;  // its owner and its id, 12_2001
  std::string name;     // all that the list says of it
  // For bosses that the search doesn't know: how it is called there, and what choosing it does.
  std::string caption = {};
  Callback<> chosen = {};
};

// One of them in a list.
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

// The bosses that wait, ten to a page. Choosing one writes its id into the search, unless it has
// something of its own.
class TuijianPanel final : public OlderPanel<TuijianPanel> {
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
