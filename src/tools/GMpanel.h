#pragma once

#include "protocol/welfare.h"
#include "ui/Dropdown.h"
#include "ui/NumberInput.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A mail to all players, as a game master sees it. Despite its name, GetBtn deletes the mail.
class GMEmailItemUI final : public Component {
 public:
  void SetData(const GameServerMessage::ServerMailInfo& mailInfo);

 private:
  void OnGetBtnClick();

  int index = 0;
  Label Title{this, "title"};
  Label Content{this, "desc"};
  Button GetBtn{this, "closeBtn", &GMEmailItemUI::OnGetBtnClick, "删除"};
};

// The panel for game masters, with tools such as sending mails and banning players.
class GMpanel final : public SinglePanel<GMpanel> {
 public:
  void ShowMailList(const std::vector<GameServerMessage::ServerMailInfo>& mailDataList);
  void SetZaixianRenshu(int num);
  void OnMailChaxunDealBtnClick();

 private:
  void OnFirstFrame() override;
  void SetFalse();
  void Open(Group& tool);

  void OntypeChooseValueChangge();
  void GetCurrentNode();
  void OnZhuanyiDealBtnClick();
  void OnFenghaoDealBtnClick();
  void OnChaxunzaixianDealBtnClick();
  void OnMeirishuaxinBtnClick();
  void OnmenpaiGonggaodealBtnClick();

  Label text{this, "Text"};
  Group mailPanel{this, "mailPanel"};
  Group mailChaxunPanel{this, "mailChaxunPanel"};
  Group zhuanyiPanel{this, "zhuanyiPanel"};
  Group chaxunrenshuPanel{this, "zaixianPanel"};
  Group fenghaoPanel{this, "fenghaoPanel"};
  Group meirishuaxinPanel{this, "shuaxinMeiRiPanel"};
  Group menpaiGonggaoPanel{this, "menpaiGonggaoPanel"};

  Dropdown typeChoose{this, "mailPanel/typeChoose", &GMpanel::OntypeChooseValueChangge};
  Dropdown versionChoose{this, "mailPanel/banbenChoose"};
  Dropdown rewardChoose{this, "mailPanel/rewardChoose"};
  Input nameInput{this, "mailPanel/nameInput", "标题"};
  Input descInptut{this, "mailPanel/descInptut", "正文"};
  NumberInput actorIDInput{this, "mailPanel/actorIDInput", "玩家ID"};
  Input rewardInptut{this, "mailPanel/rewardInput", "奖励：物品+数量#物品+数量"};
  NumberInput mailTimeInput{this, "mailPanel/timeInput", "有效期（秒）"};
  Button dealBtn{this, "mailPanel/Button", &GMpanel::GetCurrentNode, "发送"};
  // The list of the mails that were sent to all players.
  Rows<GMEmailItemUI> mails{this, "mailChaxunPanel/list"};
  Button mailChaxunDealBtn{this, "mailChaxunPanel/Button", &GMpanel::OnMailChaxunDealBtnClick,
                           "查询"};
  // Sets a player's transfer points, a currency for players from an old server.
  NumberInput zhuanyiIdInput{this, "zhuanyiPanel/actorIDInput", "玩家ID"};
  NumberInput zhuanyiEduInput{this, "zhuanyiPanel/eduInput", "转移积分"};
  Button zhuanyidealBtn{this, "zhuanyiPanel/Button", &GMpanel::OnZhuanyiDealBtnClick, "设置"};
  Label chaxunzaixianText{this, "zaixianPanel/Text"};
  Button chaxunzaixianDealBtn{this, "zaixianPanel/Button", &GMpanel::OnChaxunzaixianDealBtnClick,
                              "查询"};
  // Bans a player for a number of seconds, or for ever with -1.
  NumberInput fenghaoIDInput{this, "fenghaoPanel/actorIDInput", "玩家ID"};
  NumberInput fenghaoTimeInput{this, "fenghaoPanel/timeInput", "封号时间"};
  Button fenghaoDealBtn{this, "fenghaoPanel/Button", &GMpanel::OnFenghaoDealBtnClick, "封号"};
  // Resets a player's daily limits, as at the beginning of a new day.
  NumberInput meirishuaxinInput{this, "shuaxinMeiRiPanel/actorIDInput", "玩家ID"};
  Button meirishuaxinBtn{this, "shuaxinMeiRiPanel/Button", &GMpanel::OnMeirishuaxinBtnClick,
                         "刷新"};
  // Deletes the notice of a sect, although the button is called 设置 (set).
  NumberInput menpaiGonggaoIdInput{this, "menpaiGonggaoPanel/actorIDInput", "门派ID"};
  Button menpaiGonggaodealBtn{this, "menpaiGonggaoPanel/Button",
                              &GMpanel::OnmenpaiGonggaodealBtnClick, "设置"};

  Button yunyingbtn01{this, "menuBtnList/yunyingMenu/btn01", [this] { Open(mailPanel); },
                      "发送邮件"};
  Button yunyingbtn02{this, "menuBtnList/yunyingMenu/btn02", [this] { Open(mailChaxunPanel); },
                      "全服邮件"};
  Button yunyingbtn03{this, "menuBtnList/yunyingMenu/btn03", [this] { Open(zhuanyiPanel); },
                      "转移积分"};
  Button databtn01{this, "menuBtnList/dataMenu/btn01", [] { MessageManger::Show("正在开发中！"); },
                   "数据统计"};
  Button databtn02{this, "menuBtnList/dataMenu/btn02", [this] { Open(fenghaoPanel); }, "封号"};
  Button databtn03{this, "menuBtnList/dataMenu/btn03", [this] { Open(chaxunrenshuPanel); },
                   "在线人数"};
  Button databtn04{this, "menuBtnList/dataMenu/btn04", [this] { Open(meirishuaxinPanel); },
                   "每日刷新"};
  Button fabuhoutaiBtn01{this, "menuBtnList/fabuMenu/btn01", [this] { Open(menpaiGonggaoPanel); },
                         "门派公告"};
};
