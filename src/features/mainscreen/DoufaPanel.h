/*
 * Binds each button to its place in the layout and to what a click does: open another page at
 * once, or run a handler, most of which send the server a request. Some buttons also get a
 * function that tells why the player can't enter yet. OnCreate writes the entry requirements into
 * the three labels, and UpdateShow hides or shows buttons for a store review.
 */
#pragma once

#include "ui/SinglePanel.h"

// The panel with multiplayer features, such as team dungeons, contests and friends.
class DoufaPanel final : public SinglePanel<DoufaPanel> {
 public:
  void UpdateShow() override;

  void OnMenuBtnClick() { Show(); }
  void OnDuorenFubenBtnClick() { MyLauncher::Show("DuorenFubenPanel"); }
  void OnyuanzhuMenuBtnClick() { MyLauncher::Show("YuanzhuSerchPanel"); }
  void OnZhuoGui();

 private:
  void OnCreate() override;
  void OnCloseBtnClick();
  void OnTumoPanelClick();
  void OnShenFaZhePKPanel();
  // During the finals it doesn't matter whether the player has entered; during the challenges, one
  // who hasn't still gets the sign-up page.
  void OnLeiTaiBaoMing();
  // Like the four functions below, returns an empty text if the player may enter, otherwise the
  // reason to show him. A player without a main character counts as level 0.
  static std::string WhyNoContest();
  static std::string WhyNoLadder();
  // Compares the realm, not the level: realm 54 is refused, 55 passes.
  static std::string WhyNoGhosts();
  static std::string WhyNoTrial();
  static std::string WhyNoChildren();

  Image xianBg{this, "xianBg"};
  Button closeBtn{this, "menuPanel/backBtn", &DoufaPanel::OnCloseBtnClick};
  Button dramaBtn01{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn01",
                    &DoufaPanel::OnDuorenFubenBtnClick, "多人副本"};
  Button dramaBtn02{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn02",
                    &DoufaPanel::OnTumoPanelClick, "屠魔"};
  Button dramaBtn03{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn03",
                    &DoufaPanel::OnyuanzhuMenuBtnClick, "援助首领"};
  Button dramaBtn04{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn04",
                    [] { MyLauncher::Show("PKPanel"); }, "斗法"};
  Button dramaBtn05{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn05",
                    &DoufaPanel::OnShenFaZhePKPanel, "职位争夺"};
  Button dramaBtn06{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn06",
                    &DoufaPanel::OnLeiTaiBaoMing, "仙道大会", WhyNoContest};
  Label contest{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn06/what"};
  // Visible only during a store review, when shituBtn, which opens the same page, is hidden.
  Button dramaBtn07{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn07",
                    [] { MyLauncher::Show("ShiTuPanel"); }, "师徒"};
  Button dramaBtn09{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn09",
                    &DoufaPanel::OnZhuoGui, "捉鬼", WhyNoGhosts};
  Label ghosts{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn09/what"};
  Button dramaBtn10{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn10",
                    [] { MyLauncher::Show("WuJianLianYuPanel"); }, "无尽炼狱", WhyNoTrial};
  Button dramaBtn12{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn12",
                    [] { MyLauncher::BaseCreatorShow("FengShenBangPanel"); }, "封神榜",
                    WhyNoLadder};
  Label ladder{this, "menuPanel/DramaScrollView/Viewport/Content/DramaBtn12/what"};
  Button shituBtn{this, "menuPanel/shituBtn", [] { MyLauncher::Show("ShiTuPanel"); }, "师徒"};
  Button haoyouBtn{this, "menuPanel/haoyouBtn", [] { MyLauncher::Show("HaoYouPanel"); }, "好友"};
  Button fuqiBtn{this, "menuPanel/fuqiBtn", [] { MyLauncher::Show("FuQiPanel"); }, "情缘"};
  Button ernvBtn{this, "menuPanel/ernvBtn", [] { MyLauncher::Show("ZiNvPanel"); }, "子女",
                 WhyNoChildren};
};
