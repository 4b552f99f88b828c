/*
 * Lets a game master fill in a form, checks the fields and sends a request; the answer arrives
 * later in one of the STocXxx methods of LogicModel at the end. Those that update the panel go
 * through GMpanel::_instance and test it first, because a reply can come when there is no panel.
 * One tool is visible at a time, since Open hides them all before it shows another. Five tools
 * share the request CTosGM and differ in its operation type, by which STocGM also tells the
 * replies apart.
 */
#include "tools/GMpanel.h"

#include "config/item.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "tools/tools.h"
#include "ui/SetAllActive.h"
#include "ui/screen.h"

using namespace GameServerMessage;

// Shows a mail in the list for game masters, and how long it is still valid.
void GMEmailItemUI::SetData(const ServerMailInfo& mailInfo) {
  // Kept for OnGetBtnClick, which tells the server by this index which mail to delete.
  index = mailInfo.index;
  std::string title = ToolManager::GetUTF8Str(mailInfo.title);
  // A mail whose time is 0 or less gets no note about its validity.
  if (mailInfo.invalidTime > 0) {
    // Here invalidTime is a point in time, whereas CTosGMAddMail sends a duration under the same
    // name. With invalidTime 1000, the mail has 1 second left at 999 and counts as expired from
    // 1000 on.
    const int left = mailInfo.invalidTime - Main::_instance->GetCurrentTime();
    title += fmt::format("（{}）", left < 1 ? TextManager::SetColor("已过期", ColorMySelf::Dark)
                                            : TextManager::SetRedColor(
                                                  ToolManager::DaysHoursMinutes(left) + "后过期"));
  }
  Title.SetText(title);
  Content.SetText(ToolManager::GetUTF8Str(mailInfo.content));
}

// The row stays until the server confirms: STocDelServerMail then requests the whole list again.
void GMEmailItemUI::OnGetBtnClick() {
  Model().CTosDelServerMail(index).ShowWait();
}

// Fills the lists from which a game master chooses, and hides all tools until he opens one.
void GMpanel::OnFirstFrame() {
  typeChoose.SetOptions({"个人邮件", "全服邮件"});
  versionChoose.SetOptions({"全部版本"});
  rewardChoose.SetOptions({"自定义奖励"});
  // Makes the visible fields agree with the initial choice of the mail type.
  OntypeChooseValueChangge();
  SetFalse();
  // Must come after SetFalse, which empties this text.
  text.SetText("欢迎来到澜汐纪后台");
}

// Each tool's panel has to be in this list. One that is left out would stay visible when another
// tool is opened.
void GMpanel::SetFalse() {
  text.SetText("");
  SetAllActive({&mailPanel, &mailChaxunPanel, &zhuanyiPanel, &chaxunrenshuPanel, &fenghaoPanel,
                &meirishuaxinPanel, &menpaiGonggaoPanel},
               false);
}

void GMpanel::Open(Group& tool) {
  SetFalse();
  tool.SetActive(true);
}

// A mail to one player needs an id, and a mail to all offers the choice of version instead. The
// test relies on the order of the options in OnFirstFrame, where 个人邮件 has index 0.
void GMpanel::OntypeChooseValueChangge() {
  const bool isForAll = typeChoose.Chosen() != 0;
  versionChoose.SetActive(isForAll);
  actorIDInput.SetActive(!isForAll);
}

// Sends the mail that the game master has typed, to one player or to all.
void GMpanel::GetCurrentNode() {
  // Each check shows its own message and ends the method, so nothing is sent until all the fields
  // are filled in.
  if (nameInput.GetText().empty()) return MessageManger::Show("标题不能为空");
  if (descInptut.GetText().empty()) return MessageManger::Show("描述不能为空");
  if (rewardInptut.GetText().empty()) return MessageManger::Show("奖励内容不能为空");
  constexpr char badTime[] = "时间只能是数字！", badId[] = "玩家ID只能是数字！";
  const auto secondsValid = mailTimeInput.Read(/*ifEmpty=*/badTime, /*ifOther=*/badTime);
  if (!secondsValid) return;
  const bool isForAll = typeChoose.Chosen() != 0;
  // Stays empty for a mail to all players; the id field is hidden then and is not read.
  std::vector<int> receivers;
  if (!isForAll) {
    const auto id = actorIDInput.Read(badId, badId);
    if (!id) return;
    receivers = {*id};
  }
  Player()
      .SendMail(nameInput.GetText(), descInptut.GetText(), rewardInptut.GetText(), isForAll,
                *secondsValid, receivers)
      .ShowWait();
}

void GMpanel::OnMailChaxunDealBtnClick() {
  Model().CTosGetServerMail().ShowWait();
}

void GMpanel::ShowMailList(const std::vector<ServerMailInfo>& mailDataList) {
  mails.Fill(mailDataList, &GMEmailItemUI::SetData);
}

void GMpanel::OnZhuanyiDealBtnClick() {
  constexpr char onlyId[] = "actorID只能是数字！", onlyPoints[] = "转移积分只能是数字！";
  // Read gives an optional number. Without an id the method stops here, so the points are not even
  // read.
  const auto id = zhuanyiIdInput.Read(onlyId, onlyId);
  if (!id) return;
  if (const auto points = zhuanyiEduInput.Read(onlyPoints, onlyPoints))
    Model().CTosGM(Player().actorID, VQGMOPTYPE_ZHUANYIPAY, {*id, *points}).ShowWait();
}

void GMpanel::OnFenghaoDealBtnClick() {
  constexpr char onlyId[] = "actorID只能是数字！", onlyTime[] = "封号时间只能是数字！";
  const auto id = fenghaoIDInput.Read(onlyId, onlyId);
  if (!id) return;
  if (const auto time = fenghaoTimeInput.Read(onlyTime, onlyTime))
    Model().CTosGM(Player().actorID, VQGMOPTYPE_FORBID, {*id, *time}).ShowWait();
}

void GMpanel::OnChaxunzaixianDealBtnClick() {
  // Needs no arguments. The number comes back as the first entry of backDatas, and STocGM hands it
  // to SetZaixianRenshu.
  Model().CTosGM(Player().actorID, VQGMOPTYPE_QUERYONLINE, {}).ShowWait();
}

void GMpanel::SetZaixianRenshu(int num) {
  chaxunzaixianText.SetText("当前在线的玩家数量为：\n{} 人", num);
}

// This request needs the id of the player to reset, not the game master's own.
void GMpanel::OnMeirishuaxinBtnClick() {
  constexpr char onlyId[] = "actorID只能是数字！";
  if (const auto id = meirishuaxinInput.Read(onlyId, onlyId))
    Model().CTosGM(*id, VQGMOPTYPE_TODAYCHONGZHI, {}).ShowWait();
}

void GMpanel::OnmenpaiGonggaodealBtnClick() {
  constexpr char onlyId[] = "门派ID只能是数字！";
  if (const auto id = menpaiGonggaoIdInput.Read(onlyId, onlyId))
    Model().CTosGM(Player().actorID, VQGMOPTYPE_MENPAIGONGGAO, {*id}).ShowWait();
}

void RegisterGameMaster() {
  MyLauncher::Add<GMpanel>("GMpanel", "后台").On(Layer::Dialog);
}

namespace GameServerMessage {

// Sends a mail from a game master, either to all players (bIsAll) or to those in listActorIDs.
// `time` says for how many seconds the mail is valid.
Request LogicModel::CTosGMAddMail(bool bIsAll, const std::string& title, const std::string& content,
                                  std::vector<ItemInfo> itemInfoList,
                                  std::vector<int32_t> listActorIDs, int time) {
  // 315,360,000 seconds, which still fits into a 32-bit int. Leap days are not counted.
  constexpr int tenYears = 10 * 365 * 86400;
  // Both limits are themselves allowed: 0 and exactly ten years pass, -1 does not.
  if (time < 0 || time > tenYears) {
    Log::Error("输入的邮件有效期有误 不能大于10年！！！ time:{}", time);
    // Nothing is sent in this case, but the caller still gets a Request object, because it goes on
    // to use the result.
    return Request(nullptr);
  }
  return Send(TosGMAddMail{.IsSendAllOnline = bIsAll,
                           .actorIDs = std::move(listActorIDs),
                           .info = MailInfo{.state = VQMAILSTATETYPE_UNREAD,
                                            .title = title,
                                            .content = content,
                                            .items = std::move(itemInfoList),
                                            .invalidTime = time}});
}

void LogicModel::STocGMAddMail(const TocGMAddMail& reply) {
  MessageManger::Show(reply.issuccess ? "邮件发送成功" : "邮件发送失败");
}

void LogicModel::STocGetServerMail(const TocGetServerMail& reply) {
  if (GMpanel::_instance) GMpanel::_instance->ShowMailList(reply.mails);
}

void LogicModel::STocDelServerMail(const TocDelServerMail& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show("邮件删除成功！");
  // Asks for the list again, as if the game master had pressed the query button, so that the
  // deleted mail disappears.
  if (GMpanel::_instance) GMpanel::_instance->OnMailChaxunDealBtnClick();
}

// The reply to a command of a game master.
void LogicModel::STocGM(const TocGM& reply) {
  const CmdGMOpType type = reply.opType;
  if (type == VQGMOPTYPE_TODAYCHONGZHI) MessageManger::Show("刷新成功");
  if (type == VQGMOPTYPE_FORBID) MessageManger::Show("操作成功");
  if (type == VQGMOPTYPE_ZHUANYIPAY || type == VQGMOPTYPE_MENPAIGONGGAO)
    MessageManger::Show("设置成功");
  // The list must be tested before its first entry is read below.
  if (type == VQGMOPTYPE_QUERYONLINE && !reply.backDatas.empty()) {
    Log::Error("当前在线：{}", reply.backDatas[0]);  // test versions show errors on the screen
    // The number is logged in any case, but the panel and the message need a panel that is open.
    if (GMpanel::_instance && GMpanel::_instance->IsShown()) {
      GMpanel::_instance->SetZaixianRenshu(reply.backDatas[0]);
      MessageManger::Show("查询成功");
    }
  }
  // Shows one message for each item in the reply, such as the name followed by "+5" for a count of
  // 5. Items whose id is not in the inventory table are skipped.
  for (const ItemInfo& item : reply.items)
    if (const Inventory* row = CsvManager::_instance->inventory.Find(item.id))
      MessageManger::Show(fmt::format("{}+{}", row->name, item.count));
}

}  // namespace GameServerMessage
