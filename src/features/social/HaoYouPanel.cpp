/*
 * Runs the social page, which shows one of four tabs at a time: friends, requests, a search by id
 * and blocked players. The three lists are drawn from Player(), while the buttons only send
 * messages through Model(), so a row changes when the player's data does and not at the tap. The
 * search is different: its result comes straight from a reply, which OnFound hands to the panel if
 * there is one. RegisterFriends connects the page, that reply and the red dot, and has to run
 * before they work.
 */
#include <set>

#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/guide/YinDaoManager.h"
#include "features/social/social.h"
#include "model/checkedrequests.h"
#include "net/Answers.h"
#include "protocol/friends.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "rules/friends.h"
#include "ui/NumberInput.h"
#include "ui/PlayerLine.h"
#include "ui/RedDotRegister.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel with the player's friends, requests from others, and blocked players.
class HaoYouPanel final : public SinglePanel<HaoYouPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  void UpdateShowTianjiaPanel(const TocViewOtherInfo& found);

 private:
  // The order must be that of the buttons in `tabs`, because tabs.Chosen() is compared with these
  // values.
  enum Page { Friends, Requests, Search, Blocked };

  void OnCreate() override {
    UpdateOn({SocialChange::Friends, SocialChange::Blocked, PlayerChange::FriendRequests});
  }
  void OnTab(int page);
  void UpdateHaoYouPanel();
  void UpdateShenqingPanelShow();
  void UpdateHeimingDanPanel();
  void OnTianjia_serchBtnClick();
  void OnTianjia_shenqingBtnClick();
  static void Answer(bool agrees, int id, const std::string& name);
  static void AnswerAll(bool agrees);
  static std::string WhyNoAnswer() {
    return Player().requestMakeFriendInfoDic.empty() ? "道友，人缘不好啊，竟无一人添加与您。" : "";
  }
  // Looks for requests first, so a player with a full list of friends and no requests reads that
  // nobody has asked.
  static std::string WhyNoneAccepted() {
    const std::string why = WhyNoAnswer();
    return why.empty() ? WhyNoMoreFriends() : why;
  }
  std::string WhyNoRequest() const;

  Choice tabs{this,
              {{"menuBtn/haoyouBtn", "好友"},
               {"menuBtn/shenqingBtn", "申请"},
               {"menuBtn/tianjiaBtn", "添加"},
               {"menuBtn/heimingdanBtn", "黑名单"}},
              &HaoYouPanel::OnTab};
  Image tips{this, "menuBtn/shenqingBtn/tips"};
  Group haoyouliebiaoPanel{this, "haoyouliebiaoPanel"};
  Rows<PlayerLine> friends{this, "haoyouliebiaoPanel/list"};
  Label noFriends{this, "haoyouliebiaoPanel/empty"};
  Group shenqingliebiaoPanel{this, "shenqingliebiaoPanel"};
  Rows<PlayerLine> requests{this, "shenqingliebiaoPanel/list"};
  Label noRequests{this, "shenqingliebiaoPanel/empty"};
  Button shenqing_recBtn{this, "shenqingliebiaoPanel/keys/recBtn", [] { AnswerAll(true); },
                         "全部同意", WhyNoneAccepted};
  // Refusing needs no room among the friends, so this button only asks whether there are requests.
  Button shenqing_refBtn{this, "shenqingliebiaoPanel/keys/refBtn", [] { AnswerAll(false); },
                         "全部拒绝", WhyNoAnswer};
  Group tianjiahaoyouPanel{this, "tianjiahaoyouPanel"};
  NumberInput tianjia_input{this, "tianjiahaoyouPanel/search/input",
                            &HaoYouPanel::OnTianjia_serchBtnClick};
  Button tianjia_serchBtn{this, "tianjiahaoyouPanel/search/serchBtn",
                          &HaoYouPanel::OnTianjia_serchBtnClick, "查找"};
  Group tianjiaInfoPanel{this, "tianjiahaoyouPanel/infoPanel"};
  Nested<PlayerLine> foundLine{this, "tianjiahaoyouPanel/infoPanel/found"};
  Input tianjia_shenqinginput{this, "tianjiahaoyouPanel/infoPanel/shenqinginput"};
  Button tianjia_shenqingBtn{this, "tianjiahaoyouPanel/infoPanel/shenqingBtn",
                             &HaoYouPanel::OnTianjia_shenqingBtnClick, "申请好友",
                             &HaoYouPanel::WhyNoRequest};
  Group heimingdanPanel{this, "heimingdanPanel"};
  Rows<PlayerLine> blocked{this, "heimingdanPanel/list"};
  Label noBlocked{this, "heimingdanPanel/empty"};
  Label bottomText{this, "bottomText"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  // The two ids differ while a reply is on its way. The request button goes by foundID, so it
  // concerns the player on display and not the one who is still being searched for.
  int wantedID = 0;  // the id that was searched for last
  int foundID = 0;   // the id of the player who was found last
  int timeserch = 0;
};

void HaoYouPanel::Show() {
  tabs.Choose(Friends);
  Model().CTosUpdateFriendList();
  SinglePanel::Show();
}

// Only the friends are requested again here. The page is redrawn at once with the friends known so
// far, without waiting for the reply.
void HaoYouPanel::OnTab(int page) {
  if (page == Friends) Model().CTosUpdateFriendList();
  UpdateShow();
}

// Fills only the chosen tab. A list that changes while it is hidden is drawn when OnTab comes back
// to it.
void HaoYouPanel::UpdateShow() {
  const int page = tabs.Chosen();
  haoyouliebiaoPanel.SetActive(page == Friends);
  shenqingliebiaoPanel.SetActive(page == Requests);
  tianjiahaoyouPanel.SetActive(page == Search);
  heimingdanPanel.SetActive(page == Blocked);
  // The mark belongs to the tab's button, so it is set whichever tab is open.
  tips.SetActive(!Player().requestMakeFriendInfoDic.empty());
  if (page == Friends) UpdateHaoYouPanel();
  if (page == Requests) UpdateShenqingPanelShow();
  if (page == Search) bottomText.SetText("体合自然，内外纯静");
  if (page == Blocked) UpdateHeimingDanPanel();
}

// Lists the player's friends. He can help each of them with his training once a day.
void HaoYouPanel::UpdateHaoYouPanel() {
  const auto& all = Player().friendInfoDic;
  friends.Fill(all, [](PlayerLine& line, const auto& each) {
    const FriendInfo& info = *each.second;
    line.ShowFriend(info);
    line.SetNote(fmt::format("{}　亲密度：{}", ToolManager::GetTimeStateStr(info.offlinetime),
                             info.qinmivalue));
    // With helptimes at 0 the row offers 助修, and from 1 on it says 已助.
    const bool isHelped = info.helptimes > 0;
    // Keeps the id alone and looks up helptimes at the tap, because isHelped only tells how things
    // stood when the row was drawn.
    const auto help = [id = info.actorID] {
      // The player may tap again after the reply, before the row shows it.
      if (Player().friendInfoDic.at(id)->helptimes > 0)
        return MessageManger::Show("今日已助他修炼");
      Model().CTosHelpFriend(id);
    };
    line.SetButton(1, isHelped ? "已助" : "助修", {&line, help}, !isHelped);
  });
  noFriends.SetActive(all.empty());
  bottomText.SetText("好友数量：{}/{}", all.size(), mostFriends);
}

// Lists the players who want to become friends, with buttons to accept or refuse them.
void HaoYouPanel::UpdateShenqingPanelShow() {
  const auto& all = Player().requestMakeFriendInfoDic;
  requests.Fill(all, [](PlayerLine& line, const auto& each) {
    const RequestMakeFriendInfo& info = *each.second;
    line.Show({.actorID = info.reqID,
               .name = info.reqName,
               .level = info.reqLv,
               .sex = info.reqSex,
               .costume = info.reqshizhuangID,
               .sect = info.reqmaenpaiID});
    // This text was typed by another player, so it passes through PlainText before the row gets
    // it.
    line.SetNote(PlainText(ToolManager::GetUTF8Str(info.reqText)));
    // This function captures by reference because it is used only while the row is being filled.
    // The callback that it returns lives on until the tap, so it holds copies of the id and name.
    const auto answer = [&](bool agrees) {
      return Callback<>{&line, [agrees, id = info.reqID, name = std::string(info.reqName)] {
                          Answer(agrees, id, name);
                        }};
    };
    line.SetButton(1, "同意", answer(true));
    line.SetButton(2, "拒绝", answer(false));
  });
  noRequests.SetActive(all.empty());
  // Used for the text alone. The rows above aren't cut off at this number.
  constexpr int mostRequests = 20;
  bottomText.SetText("申请数量：{}/{}", all.size(), mostRequests);
}

// Lists the players whom this player has blocked.
void HaoYouPanel::UpdateHeimingDanPanel() {
  const auto& all = Player().heiMingDanInfoDic;
  blocked.Fill(all, [](PlayerLine& line, const auto& each) {
    const HeiMingDanInfo& info = *each.second;
    line.Show({.actorID = info.actorID,
               .name = info.name,
               .level = info.level,
               .sex = info.sex,
               .costume = info.shizhuangID,
               .sect = info.maenpaiID});
    // The server unblocks a player who is blocked already.
    line.SetButton(1, "移除",
                   {&line, [id = info.actorID] { Model().CTosLaHei(id, SilenceOp::Block); }});
  });
  noBlocked.SetActive(all.empty());
  bottomText.SetText("黑名单数量：{}/{}", all.size(), mostBlocked);
}

// Answers a friend request. A second tap before the server's reply does nothing.
void HaoYouPanel::Answer(bool agrees, int id, const std::string& name) {
  static std::set<int> answered;
  // The ids are kept as long as an answer is pending. If 7 and then 9 are answered quickly, both
  // are sent, but another tap on 7 finds it in the set and sends nothing, even if it is the
  // opposite answer. Once no reply is awaited, the set is emptied, so a later request from 7 can
  // be answered again.
  if (!Model().Awaits<TosMakeFriendAnswer>()) answered.clear();
  if (answered.insert(id).second) Model().CTosMakeFriendAnswer(agrees, id, name);
}

void HaoYouPanel::AnswerAll(bool agrees) {
  // Loops over a copy, so that the loop stays valid even if the requests change while the answers
  // go out. Each request gets its own message, and Answer skips those that were just answered
  // singly.
  const auto all = Player().requestMakeFriendInfoDic;
  for (const auto& [id, info] : all) Answer(agrees, id, info->reqName);
}

// Searches for the player with the typed id, at most every two seconds.
void HaoYouPanel::OnTianjia_serchBtnClick() {
  constexpr int secondsBetween = 2;
  const auto id = tianjia_input.Read("请输入要查找的ID");
  // Without an id, neither the waiting time nor wantedID may change.
  if (!id) return;
  const int now = Main::_instance->GetCurrentTime();
  // After a search at second 100, one at 101 is refused and one at 102 goes through. A refused
  // search doesn't prolong the wait.
  if (now < timeserch + secondsBetween) return MessageManger::Show("搜索冷却中！");
  timeserch = now;
  wantedID = *id;
  // If the reply takes a while, the player from the last search mustn't pass for this one.
  const auto hide = [this] { tianjiaInfoPanel.SetActive(false); };
  Model().CTosViewOtherInfo(*id, ViewedOn::Friends, /*deleteHaoYouID=*/0).WhenSlow({this, hide});
}

// Shows the player who was found, unless this is the reply to an earlier search.
void HaoYouPanel::UpdateShowTianjiaPanel(const TocViewOtherInfo& found) {
  // If the player searches for 5 and then for 8, wantedID is 8 and the late reply about 5 is
  // dropped.
  if (!found.info || !found.info->mainInfo || found.actorID != wantedID) return;
  const ViewOtherMainInfo& who = *found.info->mainInfo;
  foundID = found.actorID;
  foundLine->Show({.actorID = foundID,
                   .name = who.name,
                   .level = who.lv,
                   .sex = who.headIcon,  // the portrait's number says the sex
                   .costume = who.shiZhuangID,
                   .realm = who.jingjieLv,
                   .sect = who.menpaiID});
  foundLine->SetSubtitle(PlaceInSect(who));
  // Each result brings back the greeting, so words meant for the player found before don't go to
  // this one.
  tianjia_shenqinginput.SetText("道友请留步，贫道不远万里终于找到你！");
  tianjiaInfoPanel.SetActive(true);
}

// The order decides which reason is given: somebody who is a friend already is reported as such,
// even if the list is full too.
std::string HaoYouPanel::WhyNoRequest() const {
  if (foundID < 1) return "找不到申请目标！";
  if (foundID == Player().actorID) return "不能添加自己为好友！";
  return Player().friendInfoDic.contains(foundID) ? "你们已经是好友了！" : WhyNoMoreFriends();
}

void HaoYouPanel::OnTianjia_shenqingBtnClick() {
  const std::string& text = tianjia_shenqinginput.GetText();
  // A text that is stopped here stays in the input, where the player can change it.
  if (IsBlockedLine(text)) return;
  Model().CTosMakeFriendRequest(foundID, text);
}

// A failed search only shows a message, which needs no panel.
void OnFound(const TocViewOtherInfo& reply) {
  if (!reply.bSuccess) return MessageManger::Show("服务器校验ID不合法");
  if (HaoYouPanel::_instance) HaoYouPanel::_instance->UpdateShowTianjiaPanel(reply);
}

}  // namespace

// The limit itself counts as full: with mostFriends - 1 friends there is room for one more, with
// mostFriends there is none.
std::string WhyNoMoreFriends() {
  return Player().friendInfoDic.size() < mostFriends ? "" : "好友数量已达上限";
}

std::string WhyNoMoreBlocked() {
  return Player().heiMingDanInfoDic.size() < mostBlocked ? "" : "黑名单数量已达上限";
}

// Registers the page of friends, its search, and the red dot for requests by others.
void RegisterFriends() {
  MyLauncher::Add<HaoYouPanel>("HaoYouPanel", "好友");
  // Other pages ask for the same kind of reply. ViewedOn::Friends, which the search sends along,
  // brings only its own replies here.
  Answers<TocViewOtherInfo>::On({ViewedOn::Friends}, OnFound);
  constexpr int somebodyAsks = 25;  // the id of the red dot
  // Reads Player() and not the panel, so the dot doesn't depend on the page having been opened.
  RedDotRegister::Add(somebodyAsks, [] {
    return !Player().requestMakeFriendInfoDic.empty() &&
           YinDaoManager::IsOpen(YinDaoBtnName::SheJiao);
  });
}
