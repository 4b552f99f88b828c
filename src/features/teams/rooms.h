/*
 * Lets a player pick a team for a dungeon, join or create one, and wait in its room for the fight.
 * The list panel fills its rows from the server's last answer; a row asks to join at once, or
 * first opens the password dialog. The room draws itself from its own copy of the team. A teamID
 * of 0 there means no team, and Hide keeps the copy, so forgetting the team is a separate step.
 */
#pragma once

#include "protocol/task.h"
#include "rules/teamdungeons.h"
#include "ui/CatchesUp.h"
#include "ui/PlayerLine.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

// A row with a team that the player can join for a dungeon.
class DuoRenItemUI final : public Component {
 public:
  void SetData(const GameServerMessage::MultipleInstanceTeamData& team);

 private:
  void ShowMember(int seat, const GameServerMessage::MultipleInstanceUserData& user);
  void OnJinruBtnClick();

  Label titleText{this, "titleText"};
  Image locked{this, "lock"};
  Many<Image> photos{this, "pos01/icon", seatsOfRoom};
  Many<Label> names{this, "pos01/nameText", seatsOfRoom};
  Many<Label> vips{this, "pos01/vipText", seatsOfRoom};
  Button jinruBtn{this, "Button", &DuoRenItemUI::OnJinruBtnClick, "进入"};

  // Kept for the later tap on the button, which needs the team's ids and password.
  GameServerMessage::MultipleInstanceTeamData multipleInstanceTeamData;
};

// The list of teams for a dungeon, where the player can also create his own.
class DuorenZuduiPanel final : public SinglePanel<DuorenZuduiPanel>, public CatchesUp {
 public:
  using Panel::Show;
  void Show(const GameServerMessage::TocActorMultipleInstanceTeamData& answer);
  void UpdateShow() override;
  void Refresh();
  bool IsFor(int fubenID) const { return list.fubenID == fubenID; }

 private:
  void CatchUp() override { Refresh(); }
  void Create(bool isAcross);

  Label nameText{this, "nameText"};
  Rows<DuoRenItemUI> teams{this, "list"};
  Label noneText{this, "none"};
  // UpdateShow turns on just one of the two groups. A dungeon that isn't in the table gets this
  // one.
  Group putongZuDuiBtn{this, "putongZuDuiBtn"};
  Button ownServer{this, "putongZuDuiBtn/chuangjianBtn", [this] { Create(false); }, "本服组队"};
  Button allServers{this, "putongZuDuiBtn/chuangjian02Btn", [this] { Create(true); }, "跨服组队"};
  Button refresh{this, "putongZuDuiBtn/jiaruBtn", &DuorenZuduiPanel::Refresh, "刷新"};
  Group bossZuDuiBtn{this, "bossZuDuiBtn"};
  Button forBoss{this, "bossZuDuiBtn/chuangjianBtn", [this] { Create(true); }, "创建队伍"};
  Button refreshBoss{this, "bossZuDuiBtn/jiaruBtn", &DuorenZuduiPanel::Refresh, "刷新"};

  GameServerMessage::TocActorMultipleInstanceTeamData list;
};

// The room where the player's team gathers until the captain begins the fight.
class DuorenFangjianPanel final : public SinglePanel<DuorenFangjianPanel> {
 public:
  void UpdateShow() override;
  void UpdateShow(const GameServerMessage::MultipleInstanceTeamData& team);
  void Hide() override;
  void SureFight();
  // Afterwards IsIn and IsFor return false, and OnTeamGone does nothing, so a repeated notice
  // shows no toast.
  void ForgetTeam() { team = {}; }
  bool IsIn(int teamID) const { return teamID > 0 && team.teamID == teamID; }
  bool IsFor(int fubenID) const { return team.teamID > 0 && team.fubenID == fubenID; }
  void OnTeamGone();
  // Checks whether the list shows this dungeon before Hide and ForgetTeam, which change what that
  // check reads. If a fight is running, ends it and skips the list's refresh.
  void ClearAndClose();
  // Returns whether the player has chosen to see only the result of this team's fight.
  bool IsSkipping(int teamID) const { return IsIn(teamID) && skip.IsOn(); }

 private:
  void OnCreate() override;
  void OnReconnect();
  bool IsCaptain() const;
  // With commonID 2003, the id 4003 gives (4003 - 2003) / 1000 = 2, so 地狱. Higher steps are
  // clamped to 2.
  std::string TitleOfDungeon() const;
  void ShowMembers();
  // `actorID` is the player acted on: the guest or the removed member, but the player himself when
  // he saves or leaves.
  void Operate(GameServerMessage::CmdTeamOpType what, int actorID, const std::string& name = {},
               const std::string& password = {});
  void OnSaveBtnClick();
  void OnSendChatBtnClick();
  void OnYaoqingBtnClick();
  void OnCloseBtnClick();

  Label caption{this, "fubenNameBg/Text"};
  Input nameInput{this, "titleInputName/nameInputField"};
  Label nameText{this, "titleInputName/nameInputReplaceText"};
  Input passwordInput{this, "psdInputName/psdInputField", "不设密码"};
  Label passwordText{this, "psdInputName/pwdInputReplaceText"};
  Button saveBtn{this, "saveBtn", &DuorenFangjianPanel::OnSaveBtnClick, "保存"};
  Many<Nested<PlayerLine>> members{this, "pos01", seatsOfRoom};
  Input guest{this, "yaoqingInputField", "道友的ID"};
  Button yaoqingBtn{this, "yaoqingBtn", &DuorenFangjianPanel::OnYaoqingBtnClick, "邀请",
                    [this] { return team.bKuaFu ? "跨服副本无法邀请！" : ""; }};
  Toggle skip{this, "TogSkip", "跳过战斗"};
  Button sendChatBtn{this, "keys/sendChatBtn", &DuorenFangjianPanel::OnSendChatBtnClick, "喊话招人",
                     [this] { return isSendNotice ? "消息发送太过频繁！" : ""; }};
  Button tiaozhanBtn{this, "keys/tiaozhanBtn", &DuorenFangjianPanel::SureFight, "开始挑战",
                     [this] { return IsCaptain() ? "" : "不是队长，无法操作！"; }};
  Button closeBtn{this, "closeBtn", &DuorenFangjianPanel::OnCloseBtnClick};

  GameServerMessage::MultipleInstanceTeamData team;
  // If the last name is A, the captain has typed B and the server sends C, the field keeps B and
  // titleStr becomes C. OnSaveBtnClick then still sees a change.
  std::string titleStr, psdStr;  // the last name and password that the server has sent
  bool isSendNotice = false;     // the player has already called for members
};
