#pragma once

#include "core/Notifier.h"
#include "player/PlayerChange.h"
#include "ui/Rows.h"
#include "ui/Series.h"
#include "ui/SinglePanel.h"

struct Inventory;

namespace GameServerMessage {
struct YaoTianSingleInfo;
}

// A plot of the garden, which can be locked, free or planted.
class YaoYuanItemUI final : public Component {
 public:
  void SetInfo(int plot);

 private:
  void ShowPlant(const GameServerMessage::YaoTianSingleInfo& plot, const Inventory& seed);
  void OnClick();

  int index = -1;
  bool isSowing = false;  // the player has sown here, and the server hasn't confirmed it yet

  Image bed{this, "bed"};
  Image icon{this, "icon"};
  Image addBg{this, "addBg"};
  Label nameText{this, "Text"};
  Label timeText{this, "Image/timeText"};
  Button btn{this, "", &YaoYuanItemUI::OnClick};
};

// The panel of the garden, where the player sows seeds and harvests herbs.
class YaoYuanPanel final : public SinglePanel<YaoYuanPanel> {
 public:
  void UpdateShow() override;
  void Hide() override;
  void AddPeiFang(int id);

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Home}); }
  void OnSecond() override { UpdateShow(); }
  static std::string WhyNoGrowth();
  static std::string WhyNoPlace();
  static std::string WhyNoHarvest();
  static std::string WhyNoSoil();
  void OnAddSpeedClick();
  std::optional<Request> SpeedUpNext();
  void OnKaiPiClick();
  void OnExtendClick();
  void OnGetClick();
  void OnPeiFangClick();
  void OfferSeeds(const std::vector<std::string>& missing);

  size_t nextPlot = 0;  // the index of the next plot that `series` speeds up
  Series series{this, [] {}};

  Image yaoyuanBg{this, "Bg/yaoyuanBg"};
  Label roomText{this, "roomText"};
  Rows<YaoYuanItemUI> listGo{this, "list", 4};
  Button peifangBtn{this, "peifangText", &YaoYuanPanel::OnPeiFangClick, "配方"};
  Button zhongzhiBtn{this, "zhongzhiBtn",
                     [] { MyLauncher::BaseCreatorShow("KuaiJieZhongZhiPanel"); }, "快捷种植"};
  Button addSpeedBtn{this, "listBtn/addSpeedBtn", &YaoYuanPanel::OnAddSpeedClick, "一键加速",
                     WhyNoGrowth};
  Button kaipiBtn{this, "listBtn/kaipiBtn", &YaoYuanPanel::OnKaiPiClick, "开辟", WhyNoPlace};
  Button getBtn{this, "listBtn/getBtn", &YaoYuanPanel::OnGetClick, "一键收获", WhyNoHarvest};
  Button extendBtn{this, "listBtn/extendBtn", &YaoYuanPanel::OnExtendClick, "扩建", WhyNoSoil};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// The window with the details of a plant in the garden. The player can also harvest the plant here.
class YaoYuanInfoPanel final : public SinglePanel<YaoYuanInfoPanel> {
 public:
  using SinglePanel::Show;
  void Show(int plot);
  void HideFor(int plot);  // Hides the panel, unless it shows another plot by now.
  void UpdateShow() override;

 private:
  // Returns nullptr if nothing grows on the plot.
  const GameServerMessage::YaoTianSingleInfo* Info() const;
  std::string IsUnripe() const;
  std::string WhyNoSpeedUp() const;
  void OnCreate() override { UpdateOn({PlayerChange::Home}); }
  void OnSecond() override { UpdateShow(); }
  void OnUprootClick();
  void OnHarvestClick();
  void OnSpeedUpClick();
  void OnFormationClick();

  int index = -1;

  Image icon{this, "info01/item/icon"};
  Image wuxingIcon{this, "info01/item/wuxingIcon"};
  Label herbsText{this, "info01/item/Info/herbs/Text"};
  Label orderText{this, "info01/item/Info/fiveType/Text"};
  Label animaText{this, "info01/item/Info/animaValue/Text"};
  Label timeText{this, "info02/timeText"};
  Label cunhuoText{this, "info02/cunhuoText"};
  Label jiasuText{this, "info02/jiasuText"};
  Label descText{this, "desc"};
  Button btn01{this, "btnGo/btn01", &YaoYuanInfoPanel::OnUprootClick, "铲除"};
  Button btn02{this, "btnGo/btn02", &YaoYuanInfoPanel::OnHarvestClick, "收获",
               &YaoYuanInfoPanel::IsUnripe};
  Button btn03{this, "btnGo/btn03", &YaoYuanInfoPanel::OnSpeedUpClick, "加速",
               &YaoYuanInfoPanel::WhyNoSpeedUp};
  Button btn04{this, "btnGo/btn04", &YaoYuanInfoPanel::OnFormationClick, "阵法"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};
