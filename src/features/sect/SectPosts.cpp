// The panel where a member can try to get a higher office in the sect.

#include <fmt/ranges.h>

#include "config/menpai.h"
#include "config/taskrows.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/combat/Fights.h"
#include "features/sect/sect.h"
#include "player/records/MenPaiInfo.h"
#include "player/records/dungeonrecords.h"
#include "player/state/Find.h"
#include "protocol/arts.h"
#include "protocol/friends.h"
#include "rules/posts.h"
#include "rules/sects.h"
#include "rules/taskgoals.h"
#include "ui/Dropdown.h"
#include "ui/ItemRows.h"
#include "ui/NumberInput.h"
#include "ui/SetAllActive.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using enum WonBy;

// Returns the task's description, and how far the player is with it.
std::string WithProgress(const TaskItem& item) {
  const Task& task = *item.task;
  if (item.PanduanWancheng())
    return TextManager::SetColor(task.desc + "（已完成）", ColorMySelf::Green);
  using enum TaskManner;
  std::string progress = "未完成";
  if (task.manner == ChallengeServerDataFloorClear) {
    const auto tower = Find(Player().challengeServerData, task.value1);
    progress = fmt::format("{}/{}", tower ? tower->historyFloor : 0, GoalOf(task).howMuch);
  }
  const auto countedTasks = {DatiLianxuRightNDays, CailiaoShouji, ShiwuIDTimes, ResourcesNum};
  if (std::ranges::count(countedTasks, task.manner) > 0)
    progress = fmt::format("{}/{}", item.param1, GoalOf(task).howMuch);
  return task.desc + "（" + TextManager::SetRedColor(progress) + "）";
}

// A row with a task from the examination for an office in the sect.
class MenpaiDiweiTaskItemUI final : public Component {
 public:
  void SetInfo(const Task* task, bool isTaken) {
    const auto item = Find(Player().taskItemDic, task->taskItemid);
    descText.SetText(isTaken && item ? WithProgress(*item) : task->desc);
  }

 private:
  Label descText{this, "descText"};
};

// A row with a holder of the chosen office, or with a free place.
class MenpaiPosTiaozhanItemUI final : public Component {
 public:
  void SetInfo(const ::MenPaiMemberInfo& seat) {
    memberInfo = seat;
    const bool isVacant = seat.id == 0;
    place.SetPicture(isVacant ? "hollow" : "card");
    nameText.SetText(isVacant ? TextManager::SetColor("空位", ColorMySelf::Dark)
                              : PlainText(seat.name) + (seat.isNpc ? "(系统)" : ""));
  }

 private:
  std::string WhyNoChallenge() const;
  void TiQianPanDuan();
  void OnBtnClick();
  void OnViewHuidiao();

  Image place{this, ""};
  Label nameText{this, "nameText"};
  Button btn{this, "", &MenpaiPosTiaozhanItemUI::TiQianPanDuan, "",
             &MenpaiPosTiaozhanItemUI::WhyNoChallenge};

  ::MenPaiMemberInfo memberInfo;
};

// Returns why the player can't fight for this office in his sect now, or an empty text.
std::string MenpaiPosTiaozhanItemUI::WhyNoChallenge() const {
  const MenpaiJobData* post = Tables().menpaiJobData.Find(memberInfo.type);
  if (!post) return "";  // the row is still empty
  if (memberInfo.id == Player().actorID) return "这正是你的位置";
  if (Player().menpaiJobIndex == post->id) return "你已经担任该职位";
  if (post->type == Contest && Player().menpaidabiFlag == 0) return "当前活动尚未开始！";
  return Player().menpaiWeiwang < post->weiwang ? "威望不足" : "";
}

// A player who wins an office loses his present one. If that is the higher one, he must confirm.
void MenpaiPosTiaozhanItemUI::TiQianPanDuan() {
  if (Player().menpaiJobIndex < memberInfo.type) return OnBtnClick();
  SureDialoguePanel::Show(
      "职位变动",
      "您当前的职位比即将挑战的职位等级要高，确定要继续挑战吗？挑战成功，您当前的"
      "职位将会被您放弃！",
      {this, &MenpaiPosTiaozhanItemUI::OnBtnClick});
}

// Starts the fight for an office. If another player holds it, first requests his profile, but only
// to find out whether he still exists: if not, the server refuses, and no fight begins.
void MenpaiPosTiaozhanItemUI::OnBtnClick() {
  const bool isVacant = memberInfo.id < 1;  // then the player gets it without a fight
  if (!isVacant && !Fights::CheckCurrentFight(CombatManner::MenpaiDiweiPk)) return;
  constexpr int forSeats = 3;  // marks the replies to requests from this list
  const Callback<> fight{this, &MenpaiPosTiaozhanItemUI::OnViewHuidiao};
  if (memberInfo.isNpc || isVacant) return fight();  // no player holds it
  Model().CTosViewOtherInfo(memberInfo.id, forSeats, /*deleteHaoYouID=*/0).ShowMask().Then(fight);
}

// Starts the fight for the office.
void MenpaiPosTiaozhanItemUI::OnViewHuidiao() {
  const MenpaiJobData& post = Tables().menpaiJobData[memberInfo.type];
  // The other offices are won by an examination or an appointment.
  if (post.type != Challenge && post.type != Contest) return;
  const auto kind =
      post.type == Challenge ? VQMenPaiBiShiTYPE_ZHIJIETIAOZHAN : VQMenPaiBiShiTYPE_MENPAIDABI;
  Model().CTosFightMenPaiOtherMember(memberInfo.id, memberInfo.type, kind).ShowMask();
}

// A row for a position that the player can get in his sect, such as handyman or head.
class MenpaiDiweiChosenItemUI final : public Component {
 public:
  void SetInfo(const MenpaiJobData* row, bool isChosen) {
    medal.SetPicture(fmt::format("office {} {}", row->lv, row->name));
    descText.SetText(row->name);
    chosen.SetActive(isChosen);
  }

 private:
  Image chosen{this, "chosen"};
  Image medal{this, "medal"};
  Label descText{this, "descText"};
};

// The panel with all offices in the sect, and how a member can get them.
class MenpaiDiweiPanel final : public SinglePanel<MenpaiDiweiPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Sect, PlayerChange::Tasks, PlayerChange::Challenge,
              VQPROPTYPE_MENPAIJOBINDEX, VQPROPTYPE_MENPAIWEIWANG, VQPROPTYPE_MENPAIJOBCHANGEID,
              VQPROPTYPE_MENPAIDABIFLAG});
  }
  void OnChoose(int id);
  void ShowOwnPost() const;
  void ShowHowToWin(const MenpaiJobData& chosen);
  void ShowTasks(const MenpaiJobData& chosen);
  void ShowSeats(const MenpaiJobData& chosen);
  void ShowAppointment(const MenpaiJobData& chosen);
  void OnTiaozhanBtnClick();
  void OnShuaxinBtnClick() {
    Model().CTosUpdateMenPaiModuleInfo(VQMenPaiInfoType_Member).ShowMask();
  }
  void OnQuitBtnClick();
  void OnGetBtnClick();
  std::string WhyNoExamination() const;
  bool HasPassed() const;

  Label weiwangText{this, "my/weiwangText"};
  Label diweiText{this, "my/diweiText"};
  Label diweiLvText{this, "my/diweiLvText"};
  Label desc{this, "my/desc"};
  ItemRows<MenpaiDiweiChosenItemUI, int> parent{this, "posts", &MenpaiDiweiPanel::OnChoose};
  Label qianzhiText{this, "post/info/qianzhiText"};
  Label conditionText{this, "post/way/conditionText"};
  Label tiaozhanTips{this, "post/way/tiaozhanTips"};
  Group taskListBg{this, "post/way/taskListBg"};
  Rows<MenpaiDiweiTaskItemUI> tasks{this, "post/way/taskListBg/list"};
  Group posListBg{this, "post/way/posListBg"};
  Rows<MenpaiPosTiaozhanItemUI> seats{this, "post/way/posListBg/list", 2};
  Group posRenMingPanel{this, "post/way/posRenMingPanel"};
  Label posRenMingTips{this, "post/way/posRenMingPanel/posRenMingTips"};
  Dropdown typeChoose{this, "post/way/posRenMingPanel/typeChoose"};
  NumberInput actorIDInput{this, "post/way/posRenMingPanel/actorIDInput", "玩家ID"};
  Button tiaozhanBtn{this, "keys/tiaozhanBtn", &MenpaiDiweiPanel::OnTiaozhanBtnClick, "确定", [] {
                       const bool isLeader = Player().menpaiJobIndex == Post::head;
                       return isLeader ? "" : "你没有这个权限";
                     }};
  Button shuaxinBtn{this, "keys/shuaxinBtn", &MenpaiDiweiPanel::OnShuaxinBtnClick, "刷新"};
  Button quitBtn{this, "keys/quitBtn", &MenpaiDiweiPanel::OnQuitBtnClick, "开始",
                 &MenpaiDiweiPanel::WhyNoExamination};
  Button getBtn{this, "keys/getBtn", &MenpaiDiweiPanel::OnGetBtnClick, "领取职位",
                [this] { return HasPassed() ? "" : "请先完成考核！"; }};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int chosenid = Post::handyman;
};

void MenpaiDiweiPanel::OnChoose(int id) {
  chosenid = id;
  typeChoose.SetOptions({"任命", "解除"});
  UpdateShow();
}

// Lists the offices of the sect, and describes the chosen one.
void MenpaiDiweiPanel::UpdateShow() {
  std::vector<int> posts;
  for (const auto [id, row] : Tables().menpaiJobData) posts.push_back(id);
  parent.Fill(std::move(posts), [this](MenpaiDiweiChosenItemUI& row, int id) {
    row.SetInfo(&Tables().menpaiJobData[id], id == chosenid);
  });
  ShowOwnPost();
  const MenpaiJobData& chosen = Tables().menpaiJobData[chosenid];
  qianzhiText.SetText("门派职位：{}\n地位等级：{}阶\n威望要求：{}\n职位俸禄：{}\n职位独白：{}",
                      chosen.name, chosen.lv, chosen.weiwang, chosen.desc03, chosen.desc02);
  ShowHowToWin(chosen);
}

// Shows the office that the player has in his sect.
void MenpaiDiweiPanel::ShowOwnPost() const {
  const MenpaiJobData* mine = Tables().menpaiJobData.Find(Player().menpaiJobIndex);
  weiwangText.SetText("我的威望：{}", Player().menpaiWeiwang);
  diweiText.SetText("我的地位：" + (mine ? mine->name : ""));
  desc.SetText(mine ? mine->desc : "");
  if (!mine) return diweiLvText.SetText("");
  const std::string grade = fmt::format("{}阶地位", mine->lv);
  diweiLvText.SetText(mine->lv == 1 ? TextManager::SetColor(grade, ColorMySelf::Dark)
                                    : TextManager::SetQualityColor(grade, mine->lv));
}

// Says whether the sect's contest is open, or when.
std::string ContestHint() {
  const bool isOpen = Player().menpaidabiFlag == 1;
  if (isOpen) return TextManager::SetColor("正在进行中，点击直接挑战...", ColorMySelf::Green);
  constexpr int noon = 12;
  return TextManager::SetRedColor(
      fmt::format("每周日下午{}点到晚上23：59开放\n（当前未开放大比）", hourOfContest - noon));
}

// Shows how a member can win the chosen office, and the buttons and lists that he needs for it.
void MenpaiDiweiPanel::ShowHowToWin(const MenpaiJobData& chosen) {
  const WonBy way = chosen.type;
  const bool isFoughtFor = way == Contest || way == Challenge;
  SetAllActive({&taskListBg, &quitBtn, &getBtn}, way == Examination);
  SetAllActive({&posListBg, &shuaxinBtn}, isFoughtFor);
  // Despite its name, tiaozhanBtn (to challenge) appoints a member.
  SetAllActive({&posRenMingPanel, &tiaozhanBtn}, way == Appointment);
  tiaozhanTips.SetText("");
  switch (way) {
    case Examination: {
      const bool isUnderWay = Player().menpaiJobchanggeID == chosen.id;
      conditionText.SetText(isUnderWay ? "正在门派考核中..." : "通过门派考核获取");
      quitBtn.SetText(isUnderWay ? "放弃" : "开始");
      return ShowTasks(chosen);
    }
    case Contest:
      conditionText.SetText("通过门派大比获取");
      tiaozhanTips.SetText(ContestHint());
      return ShowSeats(chosen);
    case Appointment:
      conditionText.SetText("通过掌门任命");
      return ShowAppointment(chosen);
    case Challenge:
      conditionText.SetText("通过直接挑战");
      tiaozhanTips.SetText(TextManager::SetColor("点击位置直接挑战", ColorMySelf::Green));
      return ShowSeats(chosen);
    default:
      conditionText.SetText("获取条件暂时不详");
  }
}

// Lists the tasks of the examination for this office.
void MenpaiDiweiPanel::ShowTasks(const MenpaiJobData& chosen) {
  std::vector<const Task*> shown;
  for (const int id : chosen.taskIDs)
    if (const Task* task = id > 0 ? Tables().taskData.Find(id) : nullptr) shown.push_back(task);
  const bool isTaken = Player().menpaiJobchanggeID == chosen.id;
  tasks.Fill(shown,
             [=](MenpaiDiweiTaskItemUI& row, const Task* task) { row.SetInfo(task, isTaken); });
}

// Lists the members who hold this office, and its vacant seats.
void MenpaiDiweiPanel::ShowSeats(const MenpaiJobData& chosen) {
  std::vector<::MenPaiMemberInfo> shown;
  for (const auto& [id, member] : Player().menpaiInfo->membersDic)
    if (member->type == chosen.id) shown.push_back(*member);
  // A vacant seat looks like a member who is no player, so no profile is requested for it.
  while (std::ssize(shown) < chosen.count)
    shown.push_back({.type = chosen.id, .isNpc = true, .name = "空位"});
  seats.Fill(shown, &MenpaiPosTiaozhanItemUI::SetInfo);
}

// Says which members can be appointed to this office, and by whom.
void MenpaiDiweiPanel::ShowAppointment(const MenpaiJobData& chosen) {
  std::vector<std::string> names;
  for (const int id : chosen.jobArray)
    if (const MenpaiJobData* row = id > 0 ? Tables().menpaiJobData.Find(id) : nullptr)
      names.push_back(row->name);
  // If the table names no offices, only servants (杂役) can be appointed, and only by the leader.
  if (names.empty())
    return posRenMingTips.SetText("小贴士：\n该职位只有杂役可以担任\n掌门方可进行职位任命");
  const MenpaiJobData* appointer = Tables().menpaiJobData.Find(chosen.renmingNeedID);
  posRenMingTips.SetText("小贴士：\n该职位只有{}可被任命\n{}方可进行职位任命",
                         fmt::join(names, "、"), appointer ? appointer->name : "掌门");
}

void MenpaiDiweiPanel::OnTiaozhanBtnClick() {
  constexpr auto notANumber = "玩家ID只能是数字！";
  if (Tables().menpaiJobData[chosenid].type != Appointment)
    return MessageManger::Show("这个职位不能被任命！");
  if (const auto id = actorIDInput.Read(notANumber, notANumber))
    Model().CTosMenPaiRenMing(*id, chosenid, typeChoose.Chosen() == 0).ShowMask();
}

void ChangeTo(int post, const auto& take) {
  if (Player().menpaiJobIndex <= post) return take();
  SureDialoguePanel::Show(
      "职位变动", fmt::format("您打算放弃当前职位，成为{}吗？", Tables().menpaiJobData[post].name),
      {&Model(), take});
}

// Returns why the player can't begin the examination for the chosen office, or an empty text.
std::string MenpaiDiweiPanel::WhyNoExamination() const {
  const int exam = Player().menpaiJobchanggeID;
  if (exam == chosenid) return "";  // the same button gives it up
  if (Player().menpaiJobIndex == chosenid)
    return fmt::format("你当前已经是{}了！", Tables().menpaiJobData[chosenid].name);
  if (exam > 0) return "你有未完成的考核！";
  return Player().menpaiWeiwang < Tables().menpaiJobData[chosenid].weiwang ? "威望不足" : "";
}

// Returns whether the player has done all tasks of the examination for the chosen office.
bool MenpaiDiweiPanel::HasPassed() const {
  const auto isDone = [](int id) {
    const Task* task = Tables().taskData.Find(id);
    if (!task) return true;  // nobody could do it
    const auto own = Find(Player().taskItemDic, task->taskItemid);
    return own && own->PanduanWancheng();
  };
  const bool isUnderWay = Player().menpaiJobchanggeID == chosenid;
  return isUnderWay && std::ranges::all_of(Tables().menpaiJobData[chosenid].taskIDs, isDone);
}

// Begins the examination for the chosen office, or gives it up if it is under way.
void MenpaiDiweiPanel::OnQuitBtnClick() {
  const int exam = Player().menpaiJobchanggeID;
  if (exam == chosenid)
    return SureDialoguePanel::Show(
        "放弃考核", "确定放弃门派职位考核吗？所有的考核进度都会重置！",
        {&Model(), [exam] { Model().CTosCancelMenPaiJob(exam).ShowMask(); }});
  ChangeTo(chosenid, [id = chosenid] { Model().CTosStartMenPaiJob(id).ShowMask(); });
}

void MenpaiDiweiPanel::OnGetBtnClick() {
  ChangeTo(chosenid, [id = chosenid] { Model().CTosFinishMenPaiJob(id).ShowMask(); });
}

}  // namespace

// The server sends the player's new office before these replies, so the handlers only show toasts.
void LogicModel::STocStartMenPaiJob(const TocStartMenPaiJob& reply) {
  if (!reply.bSuccess || reply.recordFlag != 1) return;
  MessageManger::Show("曾经完成过该职位的晋升");
  MessageManger::Show("直接晋升该职位");
}

void LogicModel::STocCancelMenPaiJob(const TocCancelMenPaiJob& /*reply*/) {}
void LogicModel::STocFinishMenPaiJob(const TocFinishMenPaiJob& /*reply*/) {}

void LogicModel::STocMenPaiRenMing(const TocMenPaiRenMing& reply) {
  if (reply.bSuccess) MessageManger::Show(reply.bRenMing ? "任命成功！" : "解除成功！");
}

void RegisterSectPosts() {
  MyLauncher::Add<MenpaiDiweiPanel>("NewMenpaiDiweiPanel", "门派职位").Alias("MenpaiDiweiPanel");
}
