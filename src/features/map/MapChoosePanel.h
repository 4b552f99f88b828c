#pragma once

#include "ui/Pager.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct MapData;

// A row with a map's name and the level of its monsters.
class MapChooseItemUI final : public Component {
 public:
  struct Entry {
    size_t position;  // its number in the list, from 1
    const MapData* map;
  };
  void SetInfo(const Entry& entry);

 private:
  Image card{this, "card"};
  Label posText{this, "posText"};
  Label viptext{this, "viptext"};
};

// The panel where the player chooses the map on which his party fights.
class MapChoosePanel final : public SinglePanel<MapChoosePanel> {
 public:
  void Show() override;
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void OnMapClick(int row);
  static std::string AsMortal();
  void OnChangeWorldBtn();

  static constexpr size_t perPage = 10;

  Label worldText{this, "worldText"};
  Label myPaimingText{this, "myPaimingText"};
  Rows<MapChooseItemUI> listGo{this, "listGo", &MapChoosePanel::OnMapClick};
  Button firstBtn{this, "keys/firstBtn", [this] { pages.ToFirst(), UpdateShow(); }, "首页"};
  Pager pages{
      this, perPage, "keys/lastBtn", "keys/indexText", "keys/nextBtn", &MapChoosePanel::UpdateShow};
  Button finalBtn{this, "keys/finalBtn", [this] { pages.ToLast(), UpdateShow(); }, "末页"};
  Button changeWorldBtn{this, "changeWorldBtn", &MapChoosePanel::OnChangeWorldBtn, "切换位面",
                        AsMortal};
  std::vector<MapChooseItemUI::Entry> shown;
};
