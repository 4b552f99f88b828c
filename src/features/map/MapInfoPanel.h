/*
 * Declares a panel that keeps only the id of a place, from which its methods look up the
 * description, the progress and the reasons against a boss fight or a journey.
 */
#pragma once

#include "ui/SinglePanel.h"

struct CastleData;

namespace GameServerMessage {
struct CastleInfo;
}

// The panel of a place on the world map where the party can fight monsters.
class MapInfoPanel final : public SinglePanel<MapInfoPanel> {
 public:
  void Show(int castleID);
  void UpdateShow() override;

 private:
  using Panel::Show;

  void OnCreate() override;
  // Redraws only the progress, so that the time spent keeps counting while the panel is shown.
  void OnSecond() override;
  // Shared by UpdateShow and OnSecond, which both look up the place's record first.
  void ShowProgress(const GameServerMessage::CastleInfo& castle, const CastleData& row);
  // Requires the player to be on this map already, unlike WhyNoExploration.
  std::string WhyNoBossFight() const;
  std::string WhyNoExploration() const;
  void OnAttackBtnClick();
  void OnExploreBtnClick();
  // Hides the world map as well as this panel.
  void Leave();

  Label title{this, "title"};
  Image view{this, "view"};
  Label desc{this, "info/desc"};
  Label shuliangText{this, "info/shuliangText"};
  Label diaoluoText{this, "info/diaoluoText"};
  Label tiaojianText{this, "info/tiaojianText"};
  Label jingjieText{this, "info/jingjieText"};
  Label jiesuoText{this, "info/jiesuoText"};
  Label prodeValueText{this, "info/prodeValueText"};
  Label mapBuffText{this, "info/mapBuffText"};
  Label slayText{this, "info/slayText"};
  Label timeText{this, "info/timeText"};
  Label cishuText{this, "cishuText"};
  Button atkBtn{this, "keys/atkBtn", &MapInfoPanel::OnAttackBtnClick, "挑战首领",
                &MapInfoPanel::WhyNoBossFight};
  Button prodeBtn{this, "keys/prodeBtn", &MapInfoPanel::OnExploreBtnClick, "前往探索",
                  &MapInfoPanel::WhyNoExploration};

  int id = 0;  // the id of the place on the map
};
