#pragma once

#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"

// A leaf that now and then drifts across the home page.
class huabanTiemUI final : public Component {
 public:
  void SetInfo(bool bStart);

 private:
  void OnFrame(float seconds) override;

  Image huaban{this, "Image"};
  float age = 0;
};

// The page with buttons to most parts of the game.
class HomePanel final : public SinglePanel<HomePanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  void UpdateShowHuiyuan();

  void OnDramaBtnClick();
  void OnFubenBtnClick() { PagesAbove::Open("FubenPanel"); }
  void OnLianQiBtnClick() { PagesAbove::Open("RonglianPanel", "炼器"); }
  void OnFangshiBtnClick() { PagesAbove::Open("ShopPanel", "修真坊市"); }
  void OnDoufaBtnClick() { PagesAbove::Open("DoufaPanel"); }
  void OnTiaozhanBtnClick() { PagesAbove::Open("TiaozhanPanel"); }
  void OnXiulianBtnClick() { PagesAbove::Open("JiaYuanPanel"); }
  void OnMenpaiBtnClick();
  void OnLibaoBtnClick() { PagesAbove::Open("LibaoPanel"); }

 private:
  void OnCreate() override;
  void OnSecond() override;
  void OnFrame(float seconds) override;

  void SpreadRoundButtons();
  void onUpdateBg();
  void OnmiaohuiBtnClick();
  void onTianShuClick();
  void OnPixiuBtnClick();

  Image normBg{this, "normBg"};
  Image xinnianBg{this, "xinnianBg"};
  Image hero{this, "hero"};  // the player on a flying sword
  Nested<huabanTiemUI> leaf{this, "leaf"};
  Label timeText{this, "timeBg/timeText"};
  Button huiyuanBtn{this, "huiyuanBtn", [] { PagesAbove::Open("TequanPanel"); }};
  Label huiyuanText{this, "huiyuanBtn/Image/Text"};
  Button qiandaoBtn{this, "qiandaoBtn", [] { MyLauncher::Show("QianDaoPanel"); }};
  Button libaoBtn{this, "libaoBtn", &HomePanel::OnLibaoBtnClick};
  Button treasureBtn{this, "treasureBtn", [] { PagesAbove::Open("QiyuPanel"); }};
  Button MengXinBtn{this, "mengxinBtn", [] { MyLauncher::Show("NewMengXinPanel"); }};
  Button huodongBtn{this, "huodongBtn", [] { PagesAbove::Open("HuoDongPanel"); }};
  Button shipinBtn{
      this, "shipinBtn",
      [] { SureDialoguePanel::Show("观看视频", "观看完一段视频即可获得20灵石奖励", "ViewMedia"); }};
  Button biluofuBtn{this, "biluofuBtn", [] { MyLauncher::Show("WebPanel"); }};
  Button miaohuiBtn{this, "btncontent/miaohuiBtn", &HomePanel::OnmiaohuiBtnClick};
  Button tianshuBtn{this, "btncontent/tianshu", &HomePanel::onTianShuClick};
  Button pixiuBtn{this, "btncontent/pixiu", &HomePanel::OnPixiuBtnClick};

  // These buttons are locked for a new player, and are unlocked one by one.
  Button dramaBtn{this, "Bg_Button/List/DramaBtn"};
  Button fubenBtn{this, "Bg_Button/List/FubenBtn"};
  Button lianQiBtn{this, "Bg_Button/List/LianQiBtn"};
  Button fangshiBtn{this, "Bg_Button/List/FangshiBtn"};
  Button doufaBtn{this, "Bg_Button/List/DoufaBtn"};
  Button xiulianBtn{this, "Bg_Button/List/XiulianBtn"};
  Button tiaozhanBtn{this, "Bg_Button/List/TiaozhanBtn"};
  Button menpaiBtn{this, "Bg_Button/List/MenpaiBtn"};

  bool bADBtnShow = false;                 // whether the player can watch a video ad now
  float heroHeight = 0, hoverSeconds = 0;  // where he is at rest, and how long he has been flying
  int secondsSinceBg = 0, secondsSinceLeaf = 0;
};
