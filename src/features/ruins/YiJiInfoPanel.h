#pragma once

#include "ui/SinglePanel.h"

// The panel that describes a ruin (yiji) and the cost of entering it.
class YiJiInfoPanel final : public SinglePanel<YiJiInfoPanel> {
 public:
  using SinglePanel::Show;
  void Show(int castleID);
  void UpdateShow() override;

 private:
  std::string WhyNoVisit() const;
  void OnProdeBtnClick();

  Image view{this, "view"};
  Many<Label> infoText{this, "infoList/infoText01/Text", 7};
  Label desc{this, "line01/desc"};
  Button prodeBtn{this, "prodeBtn", &YiJiInfoPanel::OnProdeBtnClick, "探索",
                  &YiJiInfoPanel::WhyNoVisit};
  Button closeBtn{this, "Bg/closeBtn", [this] { Hide(); }};

  int id = 0;  // of the place on the map
};
