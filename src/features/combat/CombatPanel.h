/*
 * Surrounds the replay of a fight with its controls: tabs, a log, chat and two sets of action
 * buttons. CombatUI plays the fight inside `replay`, while the panel keeps the widgets and the
 * state of the lower half. A click goes to a method of the panel or straight to MyLauncher or
 * Fights. The handlers for tabs meet in ShowTab, and some of them serve two rows of buttons, so a
 * change to such a handler is felt in both.
 */
#pragma once

#include "features/combat/CombatUI.h"
#include "ui/SinglePanel.h"

// The screen where the player watches his party fight.
class CombatPanel final : public SinglePanel<CombatPanel> {
 public:
  void UpdateShow() override;
  void CheckYinDaoGameOb();
  // Shows the buttons for the world where the player is, the mortal or the immortal one.
  void UpdateShowXianJieOrRenJianForChange();
  // The argument is the reverse of what SetActive gets: true hides the button, and false brings it
  // back.
  void CloseMengXinBtn(bool isClosed) { mengxinBtn.SetActive(!isClosed); }

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  void OnSecond() override;
  void AddGuides();
  void UpdateMusic();
  void ShowBossMark();
  void ShowEscapeButton();
  void Escape();

  void OnBattleInfoShowBtnClick() { ShowTab(chose_battleInfoBtn); }
  // Besides choosing the tab, this puts out the mark on its button. Since pindao01Btn uses the
  // same handler, the mark also goes out when the player comes that way.
  void OnDujieInfoBtnClick() {
    ShowTab(chose_dujieInfoBtn);
    hongdian.SetActive(false);
  }
  void OnChatInfoShowBtnClick() { ShowTab(chose_chatInfoBtn); }
  void OnDongfuInfoBtnClick() { ShowTab(chose_dongfuInfoBtn); }
  // The marker tells which tab is meant: the handlers above pass the picture that lies inside the
  // button of their tab, so there is no separate number for a tab to keep in step.
  void ShowTab(const Image& marker);
  void ShowButtonsOrChatInput();
  void ShowFightButtons(bool isShown);
  void UpdateShowTips();
  void OnBigerrBtnClick();
  void PaintGround();
  void ShowNextReward(bool isShown);
  void OnzhiyinBtnClick();
  void OngonglveBtnClick();
  void OnChanggeUIBtnClick();
  void OnTansuoInfoBtnClick();
  void OnLeaveMapBtnClick();
  void OnChangeMapBtnClick() { MyLauncher::Show("MapChoosePanel"); }
  void OnChatBtnClick();
  void OnTongXinSuoClick();

  // Reports the end of a fight through `finished`, as the last step of Finish and after its own
  // state is reset, so the next fight can be started from there. SkipCombatShowResult ends that
  // way too, but does nothing if no replay is running. SetEscapeInCobatUIShow only stops the
  // replay: `finished` isn't called, so whoever breaks off a fight must do any follow-up work
  // himself.
  Nested<CombatUI> replay{this, "CombatShowList"};
  Group combatPanelUI{this, "CombatInfoBg"};
  Group panel_combatInfo{this, "CombatInfoBg/conmbattleinfo"};
  Group log{this, "CombatInfoBg/conmbattleinfo/parent"};
  Group teamShow{this, "CombatInfoBg/TeamShow"};
  Group chatShow{this, "CombatInfoBg/ChatShow"};
  Group menPaiChatShow{this, "CombatInfoBg/MenPaiChatShow"};
  Label daojishiText{this, "CombatInfoBg/daojishiText"};
  Button recordBtn{this, "CombatInfoBg/conmbattleinfo/recordBtn",
                   [] { MyLauncher::Show("ZhanDouJiLuPanel"); }};
  Button escapeBtn{this, "CombatInfoBg/escapeBtn", &CombatPanel::Escape};
  Button tongxinsuoBtn{this, "CombatInfoBg/tongxinsuoBtn", &CombatPanel::OnTongXinSuoClick};
  Button mengxinBtn{this, "CombatInfoBg/mengxinBtn",
                    [] { MyLauncher::Show("MengXinGongLvePanel"); }};
  Button battleInfoBtn{this, "CombatInfoBg/menuBtnList/battleInfoBtn",
                       &CombatPanel::OnBattleInfoShowBtnClick};
  Button dujieInfoBtn{this, "CombatInfoBg/menuBtnList/dujieInfoBtn"};
  Button chatInfoBtn{this, "CombatInfoBg/menuBtnList/chatInfoBtn",
                     &CombatPanel::OnChatInfoShowBtnClick};
  Button dongfuInfoBtn{this, "CombatInfoBg/menuBtnList/dongfuInfoBtn"};
  Image chose_battleInfoBtn{this, "CombatInfoBg/menuBtnList/battleInfoBtn/Image"};
  Image chose_dujieInfoBtn{this, "CombatInfoBg/menuBtnList/dujieInfoBtn/Image"};
  Image chose_chatInfoBtn{this, "CombatInfoBg/menuBtnList/chatInfoBtn/Image"};
  Image chose_dongfuInfoBtn{this, "CombatInfoBg/menuBtnList/dongfuInfoBtn/Image"};
  Image hongdian{this, "CombatInfoBg/menuBtnList/dujieInfoBtn/tips"};
  Button zhiyinBtn{this, "CombatInfoBg/helpBtnList/zhiyinBtn", &CombatPanel::OnzhiyinBtnClick};
  Button gonglveBtn{this, "CombatInfoBg/helpBtnList/gonglveBtn", &CombatPanel::OngonglveBtnClick};
  Button changgeUIBtn{this, "CombatInfoBg/ChatBg/changeBtn", &CombatPanel::OnChanggeUIBtnClick};
  // A second way to three of the tabs: 01 leads to the one of dujieInfoBtn, 02 to that of
  // dongfuInfoBtn and 03 to that of chatInfoBtn. None leads to that of battleInfoBtn.
  Group panel_pindaoBtnList{this, "CombatInfoBg/pindaoBtnList"};
  Button pindao01Btn{this, "CombatInfoBg/pindaoBtnList/pindao01Btn",
                     &CombatPanel::OnDujieInfoBtnClick};
  Button pindao02Btn{this, "CombatInfoBg/pindaoBtnList/pindao02Btn",
                     &CombatPanel::OnDongfuInfoBtnClick};
  Button pindao03Btn{this, "CombatInfoBg/pindaoBtnList/pindao03Btn",
                     &CombatPanel::OnChatInfoShowBtnClick};
  // The member and its path are spelled differently, so a search for one doesn't find the other.
  Button bigerrBtn{this, "CombatInfoBg/menuBtnList/biggerBtn", &CombatPanel::OnBigerrBtnClick};
  // Takes text, not a picture, although its path ends in Image.
  Label bigerrBtnImg{this, "CombatInfoBg/menuBtnList/biggerBtn/Image"};
  Button fightBossBtn{this, "CombatInfoBg/menuBtnList/tiaozhanBtn"};
  Image fightBossBoard{this, "CombatInfoBg/menuBtnList/tiaozhanBtn/board"};  // below its name
  Image yindaoGameOb{this, "CombatInfoBg/menuBtnList/tiaozhanBtn/yindao"};
  Button xianjieTanSuoBtn{this, "CombatInfoBg/menuBtnList/mapBtn",
                          &CombatPanel::OnTansuoInfoBtnClick};
  Group combatBtnListPanel{this, "CombatInfoBg/combatBtnListrenjian"};
  Button saodangBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/saodangBtn"};
  Button changeMapBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/changeMapBtn"};
  Button tansuoInfoBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/tansuoInfoBtn"};
  Button chatBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/chatBtn"};
  Button changeWorldBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/changeWorldBtn"};
  Button levaeBtn{this, "CombatInfoBg/combatBtnListrenjian/combatBtnList/levaeBtn",
                  &CombatPanel::OnLeaveMapBtnClick};
  // Has its own button objects, apart from those in combatBtnListPanel, so a change to a button
  // there doesn't reach its counterpart here.
  Group combatBtnListxianjiePanel{this, "CombatInfoBg/combatBtnListxianjie"};
  Button xianjie_saodangBtn{this,
                            "CombatInfoBg/combatBtnListxianjie/combatBtnList/xianjieCombatBtn01",
                            [] { Fights::OnSaodangBtnClick(0, /*isSure=*/true); }};
  Button xianjieCombatBtn02{this,
                            "CombatInfoBg/combatBtnListxianjie/combatBtnList/xianjieCombatBtn02",
                            &CombatPanel::OnChangeMapBtnClick};
  Button xianjieCombatBtn04{this,
                            "CombatInfoBg/combatBtnListxianjie/combatBtnList/xianjieCombatBtn04",
                            &CombatPanel::OnChatBtnClick};

  // Empty until it is assigned, so test it before use, as CombatUI does with the entries of
  // `units`.
  Ref<Adventure> adventure;
  bool isUIShowChat = false;  // shows the input for chats in place of the buttons for fights
  bool hasMusic = false;      // whether the music for fights is playing
  int secondsElsewhere = 0;   // how long the player has been looking at another page
  int secondsBusy = 0;        // how long the party has been in fights other than its map's
  bool isLogTall = false;     // gives the lower half more room, and the fight less
};
