#pragma once

#include <string>
#include <vector>

#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A boss that another player needs help with.
struct TuiJianItem {
  int pos = 0;               // position in the list, from 1
  std::string serchId;       // for the search, such as 12_2001: owner's id and boss's id
  std::string boss;          // its name, which its picture has, too
  std::string name;          // the text of its row
  std::string caption = {};  // the row's second text, or "" to show serchId there
  Callback<> chosen = {};
};

// A list row with a boss that another player can't defeat without help.
class TuiJianItemUI : public Component {
 public:
  void SetInfo(const TuiJianItem& item);

 private:
  void OnChoose();

  Image lair{this, "lair"};
  Image face{this, "face"};
  Label posText{this, "posBg/Text"};
  Label nameText{this, "Text"};
  Label serchIdText{this, "serchIdBg/Text"};
  Button chooseBtn{this, "Button", &TuiJianItemUI::OnChoose, "选择"};

  TuiJianItem shown;
};

// Lists bosses that other players need help with.
class TuijianPanel final : public SinglePanel<TuijianPanel> {
 public:
  void Show(std::vector<TuiJianItem> list);
  void UpdateShow() override;

 private:
  using Panel::Show;

  Rows<TuiJianItemUI> listGo{this, "list"};
  Label none{this, "none"};
  Pager pages{this, 10, "keys/lastBtn", "keys/indexText", "keys/nextBtn", listGo};
  std::vector<TuiJianItem> listData;
};

// Writes a boss's id, such as 12_2001, into the search field of the panel for helping others.
void ChooseHelpBoss(const std::string& searchId);
