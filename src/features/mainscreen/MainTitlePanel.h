#pragma once

#include <deque>
#include <string>

#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"

// The status bar at the top of the screen, with the player's name, level and money.
class MainTitlePanel final : public SinglePanel<MainTitlePanel> {
 public:
  // These static functions do nothing if the status bar doesn't exist.
  static void ChangeTitleName(const std::string& name);
  static std::string TitleName();
  static void ShowOwnTitle();  // Call it when the last page above a tab is closed.
  static void CombatInfoTextShowAdd(const std::string& str);
  // Shows a line of a countdown. It replaces the previous line, unless isNewWaitShow is true.
  static void CombatInfoTextWaitShow(const std::string& newWord, bool isNewWaitShow);
  static void SetChattips(bool bOpen);
  static void HoldBack(int stones);

  void UpdateShow() override;
  void UpdateShowTips();
  void UpdateShowMapInfo();
  void ShowTab(const std::string& title, bool isCombat);

 private:
  void OnCreate() override;
  void ShowTitle(const std::string& title);
  void ShowJingjie();
  bool HasRoomFor(const std::string& text) const;
  bool IsLastAlone() const;
  void AddLine(const std::string& text);
  void OnAddDiamondBtnClick();
  void OnTalkBtnClick();

  static constexpr size_t maxChatNums = 8;

  Image headSprite{this, "TitlePanel/headSprite"};
  Label nameText{this, "TitlePanel/headSprite/Text"};
  Image sanxianFlag{this, "TitlePanel/headSprite/sanxianFlag"};
  Image xianFlag{this, "TitlePanel/headSprite/xianFlag"};
  Label lvText{this, "TitlePanel/lvBg/Text"};
  Slider expSlider{this, "TitlePanel/lvBg/Slider"};
  Button lvShengjiBtn{this, "TitlePanel/lvBg/Button",
                      [] { MyLauncher::Show("CharacterShengjiBg"); }};
  Image lvTips{this, "TitlePanel/lvBg/tips"};
  Label jingjieText{this, "TitlePanel/jingjieBg/Text"};
  Slider jingjieSlider{this, "TitlePanel/jingjieBg/Slider"};
  Label jingjiePercenteText{this, "TitlePanel/jingjieBg/percenteText"};
  Button jingjieBtn{this, "TitlePanel/jingjieBg/Button", [] { PagesAbove::Open("JingJieBg"); }};
  Label diamondText{this, "TitlePanel/diamondBg/Text"};
  Button addDiamondBtn{this, "TitlePanel/diamondBg/Button", &MainTitlePanel::OnAddDiamondBtnClick};
  Label coinText{this, "TitlePanel/coinBg/Text"};
  Button addCoinBtn{this, "TitlePanel/coinBg/Button",
                    [] { MyLauncher::Show("CoinExchanggePanel"); }};
  Button settingBtn{this, "TitlePanel/setingBtn", [] { MyLauncher::Show("MenuPanel"); }};
  Image menuTips{this, "TitlePanel/setingBtn/TipsIcon"};
  Button chatBtn{this, "TitlePanel/chatBtn", [] { PagesAbove::Open("TaskPanel"); }};
  Image taskTips{this, "TitlePanel/chatBtn/TipsIcon"};
  Button talkBtn{this, "TitlePanel/panel_DescBg", &MainTitlePanel::OnTalkBtnClick};
  Image tipsChat{this, "TitlePanel/panel_DescBg/tipsChat"};
  Label panelDescText{this, "TitlePanel/panel_DescBg/Text"};
  Group headCombatPanel{this, "TitlePanel/chatBg/Scroll View"};
  Label chatText{this, "TitlePanel/chatBg/Scroll View/chatText"};
  Label headTitleText{this, "TitlePanel/chatBg/Text"};

  bool isCurrentCombatPanel = true;
  int heldBack = 0;
  std::string ownTitle;  // the title of the tab or, in the adventure, the name of the map
  std::deque<std::string> lines;
  bool isLastWaiting = false;  // whether the last line belongs to a countdown
};
