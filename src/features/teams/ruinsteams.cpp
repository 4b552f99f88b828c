// Teams for the ruins: the list of teams, and the panel of the player's own team.

#include "features/teams/ruinsteams.h"

#include "config/ruinsrows.h"
#include "config/worldmap.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "features/bosses/attack.h"
#include "features/combat/Fights.h"
#include "features/combat/UIAction.h"
#include "features/social/DragChatBtn.h"
#include "features/social/chats.h"
#include "features/teams/expedition.h"
#include "features/teams/teams.h"
#include "model/checkedrequests.h"
#include "player/OfRole.h"
#include "player/records/YiJiTeamData.h"
#include "player/terms.h"
#include "protocol/castle.h"
#include "protocol/operations.h"
#include "rules/goods.h"
#include "ui/BaseUI.h"
#include "ui/Countdown.h"
#include "ui/SetAllActive.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

PlayerInfoForSocket& State() {
  return *PlayerInfoForSocket::_instance;
}

// Returns why the player can't join a team for this ruin, or an empty text.
std::string WhyKeptOut(int ruinID, bool isSignUpOver = false) {
  const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(ruinID);
  if (!ruin) return "";  // then the server decides
  const int realm = Player().jingjieLevel;
  return FirstOf({{Player().YiJiKuaFuTanXianTeamID != 0, "当前已有队伍"},
                  {MainLevel() < ruin->lv, "等级过低"},
                  {realm < ruin->jingjie, "境界过低"},
                  {realm > ruin->jingjieMax, "已超过可挑战境界"},
                  {isSignUpOver, "报名已结束"},
                  {Player().YiJiTimes < 1, "探索次数不足"}});
}

// Returns for how many seconds players can still join the team.
int SecondsLeft(const MultipleInstanceTeamData& team) {
  return team.createTime + Tables().yiJiTanXianDatas[team.fubenID].baomingTime -
         Main::_instance->GetCurrentTime();
}

// For each team that the player wants to join: the time when his application expires.
OfRole<std::map<int, int>> signUpEnds;

const std::vector<int>& Applications() {
  const int now = Main::_instance->GetCurrentTime();
  std::erase_if(State().YiJiShenQingList, [&](int team) {
    const auto end = signUpEnds->find(team);
    return end != signUpEnds->end() && end->second < now;
  });
  return Player().YiJiShenQingList;
}

// Remembers that the player has applied to join a team, and until when. If the team isn't in the
// list, it may have been created just now, so this takes the latest time that is possible.
void KeepApplication(int team, int ruinID) {
  std::vector<int>& asked = State().YiJiShenQingList;
  if (std::ranges::count(asked, team) == 0) asked.push_back(team);
  const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(ruinID);
  const int latest = Main::_instance->GetCurrentTime() + (ruin ? ruin->baomingTime : 0);
  const int known = DuiwuListPanel::_instance ? DuiwuListPanel::_instance->SignUpEndOf(team) : 0;
  (*signUpEnds)[team] = known ? known : latest;
}

// Base class of MyDuiWuInfoPanel and WorldTeamPanel, which show the player's own team.
class OwnTeamPage : public BaseUI {
 protected:
  explicit OwnTeamPage(PutAside& (*button)()) : button(button) {}

 private:
  enum View { HandOver = 1, Applicants, Members };

  void OnCreate() override {
    UpdateOn({PlayerChange::Ruins, PlayerChange::Level});
    newName.SetLimit(8);
    // The player can call for new team members only once a minute. After a reconnect he needn't
    // wait, because his last call may have been lost.
    Notifier::Reg("all anew", {this, [] { *lastCall = 0; }});
  }
  void OnShow(Any isOnMembers, Any, Args) override;
  void OnUpdateShow(Any, Args) override;
  void OnHide(Any) override;
  void ShowButtons();
  void ShowNoTeam() {
    yijiName.SetText("遗迹队伍");
    teamName.SetText("");
    for (const Label* text : {&captainText, &peopleCount, &sliderValueText}) text->SetText("无");
    list.Fill(std::vector<OtherPlayer>{}, &PlayerLine::Show);
  }
  void ShowTeam(const YiJiTanXianData& ruin);
  void FillMember(PlayerLine& line, const YiJiUserData& user);
  void FillApplicant(PlayerLine& line, const YiJiUserData& user);
  Callback<> Decision(RuinsOp what, const YiJiUserData& about);
  bool IsCaptain() const { return info && info->leaderKey == Player().actorKey(); }
  void Choose(View newView);
  void OnChangeBtnClick();
  void OnSendChatBtnClick();

  Label yijiName{this, "tileIcon/#yijiName"};
  Label teamName{this, "fubenNameBg/#teamName"};
  Input newName{this, "fubenNameBg/InputField", &OwnTeamPage::OnChangeBtnClick, "新的队名"};
  Button changeBtn{this, "fubenNameBg/#changeBtn", &OwnTeamPage::OnChangeBtnClick, "改名"};
  Label captainText{this, "psdInputName01/#captainText"};
  Button rangweiBtn{this, "psdInputName01/#rangweiBtn",
                    [this] { Choose(view == HandOver ? Members : HandOver); }, "让位"};
  Label peopleCount{this, "psdInputName02/#peopleCount"};
  Button sendChatBtn{this, "psdInputName02/#sendChatBtn", &OwnTeamPage::OnSendChatBtnClick,
                     "喊话招人"};
  Label sliderValueText{this, "psdInputName03/#sliderValueText"};
  Group signUp{this, "line01/psdInputName04"};
  Countdown times{this, "line01/psdInputName04/#times"};
  Button chengyuanBtn{this, "line01/#chengyuanBtn", [this] { Choose(Members); }, "队员"};
  Button shenheBtn{this, "line01/#shenheBtn", [this] { Choose(Applicants); }, "审核"};
  Image tips{this, "line01/#shenheBtn/tips"};
  Rows<PlayerLine> list{this, "list"};
  Label noneText{this, "none"};
  Button kaiqiBtn{this, "line02/#kaiqiBtn",
                  [this] { AskRuinsTeam(RuinsOp::Start, info->teamID, info->fubenID); },
                  "开启探险"};
  Button leaveBtn{this, "line02/#leaveBtn",
                  [] {
                    SureDialoguePanel::Show("离开队伍", "是否确认离开当前遗迹队伍?",
                                            "leaveYiJiTanXianTeam");
                  },
                  "离开队伍"};

  static inline OfRole<int> lastCall;  // when the captain last called for members
  PutAside& (*button)();               // the floating button that opens this panel again
  View view = Members;
  Shared<YiJiTeamData> info;
};

void OwnTeamPage::OnShow(Any isOnMembers, Any, Args) {
  view = Param<bool>(isOnMembers, true) ? Members : Applicants;
  newName.SetText("");
  OnUpdateShow({}, {});
  MyUiManger::CloseBtnClick("YiJiDuiwuListPanel");
  button().Hide();
}

// Shows the player's team for the ruins. Only the captain can see who wants to join.
void OwnTeamPage::OnUpdateShow(Any, Args) {
  info = Player().multipleInstanceTeamData;
  if (!IsCaptain()) view = Members;
  ShowButtons();
  noneText.SetActive(!info || (view == Applicants && info->requestUsers.empty()));
  noneText.SetText(info ? "还没有人申请" : "尚未加入队伍");
  if (!info || !info->TanXianData) return ShowNoTeam();
  ShowTeam(*info->TanXianData);
}

// Shows what the player can do now. When the team has set out, nobody can join it any more.
void OwnTeamPage::ShowButtons() {
  const bool isCaptain = IsCaptain(), isWaiting = info && info->startTime < 1;
  SetAllActive({&leaveBtn, &chengyuanBtn}, bool(info));
  sendChatBtn.SetActive(isWaiting);
  SetAllActive({&newName, &changeBtn, &rangweiBtn}, isCaptain);
  rangweiBtn.SetReady(isCaptain && info->users.size() > 1);
  shenheBtn.SetActive(isCaptain && isWaiting);
  kaiqiBtn.SetActive(isCaptain && isWaiting);
  signUp.SetActive(isWaiting);
}

// Shows how far the team has come, and its members or the players who want to join.
void OwnTeamPage::ShowTeam(const YiJiTanXianData& ruin) {
  yijiName.SetText(ruin.name);
  teamName.SetText(PlayerName(info->name));
  captainText.SetText(PlayerName(info->leaderName));
  peopleCount.SetText("{}/{}", info->users.size(), ruin.maxNumberOfPeople);
  const int places = ruin.Tail();
  sliderValueText.SetText("{}/{}", info->curPoint, places);
  times.Start(info->createTime + ruin.baomingTime, ToolManager::GetCommonTimeStateStr);
  tips.SetActive(IsCaptain() && !info->requestUsers.empty());
  if (view == Applicants)
    list.Fill(info->requestUsers, [this](auto& line, auto& user) { FillApplicant(line, user); });
  else
    list.Fill(info->users, [this](auto& line, auto& user) { FillMember(line, user); });
}

// Shows a member. The captain can make him captain, or remove him before the team has set out.
void OwnTeamPage::FillMember(PlayerLine& line, const YiJiUserData& user) {
  const bool isLeader = user.actorKey == info->leaderKey, hasStarted = info->startTime > 0;
  line.Show(ToOtherPlayer(user));
  const std::string damage = hasStarted ? "伤害：" + ToolManager::NumShow(user.dmg) : "";
  const std::string captain = TextManager::SetColor("队长", ColorMySelf::Orange);
  line.SetNote(isLeader ? captain + "  " + damage : damage);
  if (!IsCaptain() || isLeader) return;
  if (view == HandOver) return line.SetButton(1, "设置", Decision(RuinsOp::HandOver, user));
  if (hasStarted) return;
  // When the captain confirms it, the dialog deleteTeamPeople runs the action `remove`.
  const auto askToRemove = [remove = Decision(RuinsOp::Remove, user)] {
    SureDialoguePanel::Show("移除队员", "是否确定移除该玩家?", "deleteTeamPeople",
                            {.action = remove});
  };
  line.SetButton(1, "移除", {this, askToRemove});
}

// Shows a player who wants to join, with buttons to accept or refuse him.
void OwnTeamPage::FillApplicant(PlayerLine& line, const YiJiUserData& user) {
  line.Show(ToOtherPlayer(user));
  line.SetButton(1, "同意", Decision(RuinsOp::Accept, user));
  line.SetButton(2, "拒绝", Decision(RuinsOp::Refuse, user));
}

// Returns what a button does that tells the server the captain's decision about another player.
Callback<> OwnTeamPage::Decision(RuinsOp what, const YiJiUserData& about) {
  return {this, [what, team = info->teamID, ruin = info->fubenID, whose = about.actorKey] {
            AskRuinsTeam(what, team, ruin, whose);
          }};
}

void OwnTeamPage::Choose(View newView) {
  if (newView != Members && !IsCaptain()) return MessageManger::Show("不是队长无法操作");
  if (newView == HandOver && info->users.size() < 2) return MessageManger::Show("队伍中没有其他人");
  view = newView;
  OnUpdateShow({}, {});
}

// Gives the team the name that the captain has typed.
void OwnTeamPage::OnChangeBtnClick() {
  if (!IsCaptain()) return MessageManger::Show("不是队长无法操作");
  const std::string name = newName.GetText();
  if (IsBlank(name)) return MessageManger::Show("队伍名称不能为空！");
  if (name == info->name) return MessageManger::Show("与队伍原名称相同");
  if (IsBlockedName(name)) return;  // it has shown a toast
  AskRuinsTeam(RuinsOp::Rename, info->teamID, info->fubenID, {}, name);
  newName.SetText("");
}

// Calls for members in the chat of all servers, at most once a minute.
void OwnTeamPage::OnSendChatBtnClick() {
  constexpr int pause = 60;
  const int now = Main::_instance->GetCurrentTime();
  const YiJiTanXianData* ruin = info ? info->TanXianData : nullptr;
  if (!ruin) return;
  if (const int left = *lastCall + pause - now; left > 0)
    return MessageManger::Show(fmt::format("{}秒后方可发送！", left));
  const std::string text = TextManager::SetColor(ruin->name, ColorMySelf::Orange) + "-" +
                           ToolManager::RealmName(ruin->jingjie) + "!（跨服）";
  constexpr bool isAcross = true;
  CallForMembers(text, isAcross, {info->teamID, info->fubenID, isAcross, TeamFor::Ruins});
  *lastCall = now;
}

// Until the team has set out, a floating button lets the player open this panel again.
void OwnTeamPage::OnHide(Any) {
  const auto& team = Player().multipleInstanceTeamData;
  if (IsShown() && team && team->startTime < 1) ShowWayBack(button());
}

// Shows the team with which the player explores a ruin.
class MyDuiWuInfoPanel final : public OwnTeamPage {
 public:
  MyDuiWuInfoPanel() : OwnTeamPage([]() -> PutAside& { return YiJiDragBtn::Instance(); }) {}
};

// The team panel for fishing, which isn't possible yet. Nothing opens this panel.
class WorldTeamPanel final : public OwnTeamPage {
 public:
  WorldTeamPanel() : OwnTeamPage([]() -> PutAside& { return TeamGragBtn::Instance(); }) {}
};

}  // namespace

// Shows a floating button that leads back to the player's team. It counts down to the end of the
// sign-up or, once the team has set out, of the visit. A red dot means that others want to join.
void ShowWayBack(PutAside& button) {
  const auto& team = Player().multipleInstanceTeamData;
  const YiJiTanXianData* ruin = team ? team->TanXianData : nullptr;
  if (!ruin) return;
  const bool hasStarted = team->startTime > 0, isCaptain = team->leaderKey == Player().actorKey();
  const int endOfSignUp = team->createTime + ruin->baomingTime;
  const int endOfVisit = team->startTime + ruin->limitTime;
  button.Show();
  button.place->CountTo(hasStarted ? endOfVisit : endOfSignUp);
  const bool hasApplicants = isCaptain && !hasStarted && !team->requestUsers.empty();
  button.place->SetTips(hasApplicants);
}

// --- The list of teams ---

// Shows a team that the player can apply to join, or whose application he can withdraw.
void YiJiDuiWuItemUI::SetInfo(const MultipleInstanceTeamData& data) {
  team = data;
  const YiJiTanXianData& ruin = Tables().yiJiTanXianDatas[team.fubenID];
  teamName.SetText("{} {}/{}", PlayerName(team.name), team.userNum, ruin.maxNumberOfPeople);
  tileText.SetText("队长：" +
                   (team.users.empty() ? std::string() : PlayerName(team.users[0].name)));
  applyBtn.SetText(HasAsked() ? "撤销申请" : "申请加入");
  harmText.SetText("剩余时间\n " + ToolManager::GetCommonTimeStateStr(SecondsLeft(team)));
}

void YiJiDuiWuItemUI::OnSecond() {
  harmText.SetText("剩余时间\n " + ToolManager::GetCommonTimeStateStr(SecondsLeft(team)));
}

bool YiJiDuiWuItemUI::HasAsked() const {
  return std::ranges::count(Applications(), team.teamID) > 0;
}

std::string YiJiDuiWuItemUI::WhyNoPlace() const {
  constexpr size_t most = 3;
  const std::string why = team.fubenID ? WhyKeptOut(team.fubenID, SecondsLeft(team) < 0) : "";
  return !why.empty() || HasAsked() || Applications().size() < most ? why : "已申请三支队伍";
}

void YiJiDuiWuItemUI::OnBtnClick() {
  AskRuinsTeam(HasAsked() ? RuinsOp::Withdraw : RuinsOp::Apply, team.teamID, team.fubenID);
}

// Shows the teams that the player can join. If he already has one, opens its page or map instead.
void DuiwuListPanel::Show(const std::vector<MultipleInstanceTeamData>& teams, int ruin) {
  fubenID = ruin;
  infos = teams;
  if (Player().YiJiKuaFuTanXianTeamID == 0) return Panel::Show();
  const auto& own = Player().multipleInstanceTeamData;
  // If the team's state hasn't arrived yet, only requests it. Then the player can try again.
  if (!own)
    Model().CTosSelfMultipleInstanceTeamInfo(/*bKuaFu=*/true, TeamFor::Ruins);
  else if (own->startTime < 1)
    MyLauncher::BaseCreatorShow("MyDuiWuInfoPanel", /*isOnMembers=*/true);
  else
    YiJiTanXianPanel::Instance().Show();
}

void DuiwuListPanel::OnCreate() {
  UpdateOn({PlayerChange::Ruins});
}

// Lists the teams for this ruin, and says which realms can explore it.
void DuiwuListPanel::UpdateShow() {
  const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(fubenID);
  costText.SetText("剩余免费次数：{}", std::max(Player().YiJiTimes, 0));
  tips.SetText(ruin ? fmt::format("{}（{}-{}可挑战）", ruin->name,
                                  ToolManager::RealmName(ruin->jingjie),
                                  ToolManager::RealmName(ruin->jingjieMax))
                    : "");
  rows.Fill(infos, &YiJiDuiWuItemUI::SetInfo);
  noneText.SetActive(infos.empty());
}

int DuiwuListPanel::SignUpEndOf(int teamID) const {
  const auto team = std::ranges::find(infos, teamID, &MultipleInstanceTeamData::teamID);
  const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(fubenID);
  return team == infos.end() || !ruin ? 0 : team->createTime + ruin->baomingTime;
}

// Requests the list again. If the player's team has set out by now, the reply opens its map.
void DuiwuListPanel::CatchUp() {
  const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(fubenID);
  const CastleData* castle = ruin ? Tables().castleData.Find(ruin->castleID) : nullptr;
  if (castle) Model().CTosActorMultipleInstanceTeamData(castle->param1, true, TeamFor::Ruins);
}

void DuiwuListPanel::OnUpdateBtnClick() {
  if (secondsToWait > 0) return;
  secondsToWait = 3;
  updateBtn.SetText(std::to_string(secondsToWait));
  CatchUp();
}

void DuiwuListPanel::OnSecond() {
  if (std::erase_if(infos, [](const auto& team) { return SecondsLeft(team) < 1; })) UpdateShow();
  if (secondsToWait < 1) return;
  --secondsToWait;
  updateBtn.SetText(secondsToWait > 0 ? std::to_string(secondsToWait) : "刷新列表");
}

void DuiwuListPanel::OnChuangjianBtnClick() {
  if (const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(fubenID))
    Model()
        .CTosCreateMultipleInstanceTeam(ruin->id, Player().playerName, "", true, TeamFor::Ruins)
        .ShowMask();
}

std::string DuiwuListPanel::WhyNoTeam() const {
  return WhyKeptOut(fubenID);
}

std::string DuiwuListPanel::WhyNoPurchase() {
  return FirstOf({{Player().YiJiTimes >= 1, "当前次数上限，无需购买"},
                  {Player().ComputeInventoryNum(Goods::magicKey) < 1,
                   "购买次数需要消耗1个神奇钥匙，该道具不足1个"}});
}

// Asks whether to buy another attempt. Warns the player if he has claimed all of today's rewards.
void DuiwuListPanel::OnBuyBtnClick() {
  const YiJiTanXianData* ruin = Tables().yiJiTanXianDatas.Find(fubenID);
  const CastleYiJiInfo* progress = ProgressIn(fubenID);
  const bool isUsedUp = ruin && progress && ruin->maxTimes > 0 &&
                        std::ranges::all_of(progress->pointTotalRewardTimes,
                                            [=](int claims) { return claims >= ruin->maxTimes; });
  SureDialoguePanel::Show("道具购买",
                          fmt::format("{}是否愿意消耗一个神奇钥匙购买1次次数?",
                                      isUsedUp ? "今日各处奖励均已领满，再探不会另有所得。" : ""),
                          "yijiBuy", {.parama = fubenID});
}

// --- Replies and pushes about the player's team ---

// Forgets the player's team for the ruins after he has left it, closes its pages, and says why.
void LeaveRuinsTeam(const char* toast) {
  PlayerInfoForSocket& player = State();
  player.YiJiKuaFuTanXianTeamID = 0;
  player.multipleInstanceTeamData = nullptr;
  for (const char* page :
       {"MyDuiWuInfoPanel", "WorldTeamPanel", "YiJiZhenYanPanel", "YiJiBossPanel",
        "YiJiDongTaiPanel", "LeardRewardPanel", "YiJiDragBtn", "TeamGragBtn"})
    MyUiManger::CloseBtnClick(page);
  if (YiJiTanXianPanel::_instance) YiJiTanXianPanel::_instance->Forget();
  Chats::ruins.Clear();
  UIAction::CheckTanSuoYiJiLeave();  // a fight no longer leads back to the ruin
  MessageManger::Show(toast);
  Notifier::Notify(PlayerChange::Ruins);
}

// Returns whether the player explores a ruin without the team. No panel should interrupt him there.
static bool IsAway() {
  return Player().TilePlayerPosInfo.enterYiJiID != 0;
}

static void EndApplication(int team, const char* toast) {
  std::erase(State().YiJiShenQingList, team);
  MessageManger::Show(toast);
}

// Tells the player what he has done, or what was done with him, in a team for the ruins.
static void HearOfHimself(const TocMultipleInstanceTeamOp& notice) {
  switch (RuinsOp(notice.iParam)) {
    case RuinsOp::Apply:
      KeepApplication(notice.teamID, notice.fubenID);
      return MessageManger::Show("申请成功");
    case RuinsOp::Withdraw:
      // When he has found a team, the server withdraws his other applications by itself.
      return EndApplication(notice.teamID, Player().YiJiKuaFuTanXianTeamID ? "" : "撤销成功");
    case RuinsOp::Refuse:
      return EndApplication(notice.teamID, "对方拒绝了你的申请");
    case RuinsOp::Accept:
      EndApplication(notice.teamID, "加入队伍成功");
      State().YiJiKuaFuTanXianTeamID = notice.teamID;
      if (!IsAway()) MyLauncher::BaseCreatorShow("MyDuiWuInfoPanel", /*isOnMembers=*/true);
      return;
    case RuinsOp::Leave:
      return LeaveRuinsTeam("你离开了队伍");
    case RuinsOp::Remove:
      MyUiManger::CloseBtnClick("YiJiDuiwuListPanel");
      return LeaveRuinsTeam("你被移请离了队伍");
    case RuinsOp::HandOver:
      return MessageManger::Show("你成为了队长");
    case RuinsOp::Done:
      return MessageManger::Show("操作成功");
    default:
      return;
  }
}

// Shows the map of the ruin, because the player's team has set out.
static void OnTeamSetOut() {
  if (IsAway()) return;  // a floating button leads to the map when he comes back
  YiJiTanXianPanel::Instance().Open();
  // Also closes the page of the heavenly book, which the player may have open.
  MyUiManger::CloseBtnClick("TianShuQiTanPanel");
}

// Tells the player about a change in a team for the ruins. It may concern only another member.
void HearOfRuinsTeam(const TocMultipleInstanceTeamOp& notice) {
  const bool isAboutHimself = notice.strParam == Player().actorKey();
  if (isAboutHimself) HearOfHimself(notice);
  switch (RuinsOp(notice.iParam)) {
    case RuinsOp::Withdraw:
      // This code has two meanings. If the notice is about the player, his application was
      // withdrawn, and HearOfHimself has told him so. Otherwise an application has been sent.
      if (!isAboutHimself) MessageManger::Show("发送申请成功");
      break;
    case RuinsOp::HandOver:
    case RuinsOp::Done:
      if (MyLauncher::isShow("MyDuiWuInfoPanel"))
        MyLauncher::BaseCreatorShow("MyDuiWuInfoPanel", /*isOnMembers=*/true);
      break;
    case RuinsOp::Rename:
      MessageManger::Show("队伍改名成功");
      if (const auto& team = Player().multipleInstanceTeamData) team->name = notice.roomName;
      break;
    case RuinsOp::Dissolve:
      return LeaveRuinsTeam("队伍已解散");
    case RuinsOp::Leave:
    case RuinsOp::Remove:
      return;  // LeaveRuinsTeam tells the panels, or UpdateRuinsTeam if it was another member
    case RuinsOp::Start:
      OnTeamSetOut();
      break;
    default:
      break;
  }
  Notifier::Notify(PlayerChange::Ruins);
}

// Saves the part of the player's team that has changed.
void UpdateRuinsTeam(const MultipleInstanceTeamData& info) {
  Shared<YiJiTeamData>& team = State().multipleInstanceTeamData;
  if (info.teamID == 0) {
    if (Player().YiJiKuaFuTanXianTeamID != 0) LeaveRuinsTeam("队伍已解散");
    return;
  }
  if (!team && info.updateType == TeamPart::Whole) team = std::make_shared<YiJiTeamData>();
  if (!team) return;
  switch (info.updateType) {
    case TeamPart::Whole:
      team->events.clear();  // the server sends all of them again
      News().clear();
      team->SetYiJiTeamData(info);
      break;
    case TeamPart::Users:
      team->SetYiJiUserData(team->users, info.users);
      break;
    case TeamPart::Events:
      team->SetYiJiEvent(info.events);
      break;
    case TeamPart::Header:
      team->SetValues(info);
      break;
    case TeamPart::Requests:
      team->SetYiJiUserData(team->requestUsers, info.requestUsers);
      // Updates the floating button, where a red dot tells the captain of new applicants.
      if (YiJiDragBtn::_instance && YiJiDragBtn::_instance->IsShown())
        ShowWayBack(*YiJiDragBtn::_instance);
      break;
    default:
      break;
  }
  Notifier::Notify(PlayerChange::Ruins);
  // When the team has set out, the map opens without a tap, but only once for each expedition.
  if (info.startTime > 0 && YiJiTanXianPanel::_instance && !YiJiTanXianPanel::_instance->hasOpened)
    YiJiTanXianPanel::_instance->Open();
}

// Registers the pages of the teams for the ruins. Each page has a second name, its alias, because
// callers and the table uiData use both.
void RegisterRuinsTeams() {
  MyLauncher::Add<DuiwuListPanel>("YiJiDuiwuListPanel", "遗迹队伍").Alias("DuiwuListPanel");
  MyLauncher::Add<MyDuiWuInfoPanel>("MyYiJiDuiWuInfoPanel", "我的队伍")
      .LooksLike("MyDuiWuInfoPanel")
      .Alias("MyDuiWuInfoPanel");
  MyLauncher::Add<WorldTeamPanel>("WorldTeamPanel", "世界队伍")
      .LooksLike("MyDuiWuInfoPanel")
      .Alias("WorldTemoPanel");
  SureDialoguePanel::AddAction("yijiBuy", [](const Question& about) {
    Model().CTosBuyYiJiFuBenTimes(about.parama).ShowMask();
  });
  SureDialoguePanel::AddAction("deleteTeamPeople", [](const Question& about) { about.action(); });
  SureDialoguePanel::AddAction("leaveYiJiTanXianTeam", [] {
    if (const auto& team = Player().multipleInstanceTeamData)
      AskRuinsTeam(RuinsOp::Leave, team->teamID, team->fubenID);
  });
}
