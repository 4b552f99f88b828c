// The weekly contest up to the finals (finals.cpp): players sign up and collect points in fights.

#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/combat/Adventure.h"
#include "features/contests/contests.h"
#include "features/contests/lineup.h"
#include "features/contests/week.h"
#include "player/terms.h"
#include "protocol/contest.h"
#include "protocol/operations.h"
#include "rules/contest.h"
#include "ui/CatchesUp.h"
#include "ui/Countdown.h"
#include "ui/HelpPanel.h"
#include "ui/PlayerLine.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Players are divided into four groups by their level. Shows only the badge of this one.
void ShowBadgeOfGroup(int group, const Many<Image>& badges) {
  for (int number = 1; number <= 4; ++number) badges[number].SetActive(number == group);
}

void OpenShop() {
  constexpr int ofPoints = 135;
  MyLauncher::BaseCreatorShow("JiyuanShopPanel", ofPoints);
}

// The page where the player signs up for the weekly contest.
class LeiTaiBaoMingPanel final : public SinglePanel<LeiTaiBaoMingPanel>, public CatchesUp {
 public:
  void Show() override;
  void UpdateShow() override;
  void SetInfo(int entrants) const {
    if (entrants) Text_people.SetText("当前人数:{}", entrants);
  }
  void CatchUp() override;

 private:
  void OnCreate() override;
  static std::string WhyNoEntry();
  static void OnRecordBtnClick();

  Many<Image> badges{this, "ListGp/#list01", 4};
  Label Text_explain{this, "GameObject/rules/#explain"};
  Label Text_people{this, "GameObject/peopleImg/#people"};
  Countdown Text_time{this, "GameObject/timeImg/#time", &LeiTaiBaoMingPanel::UpdateShow};
  Button Button_baomingBtn{
      this, "GameObject/#baomingBtn",
      [] { LeiTaiZhenRongPanel::Instance().Show({}, ZhenRongCharUIType::LeiTaiSai); }, "报名",
      WhyNoEntry};
  Button Button_record{this, "GameObject/#record", [] { OnRecordBtnClick(); }, "上届战况",
                       [] { return Player().LeiTaiFall ? "" : "暂无上届信息"; }};
  Button Button_shopBtn{this, "GameObject/#shopBtn", [] { OpenShop(); }, "仙道兑换"};
  Button Button_closeBtn{this, "bg/#closeBtn", [this] { Hide(); }};
};

// Returns a text such as 周五 12:00 (Friday). `minute` is counted from Monday at 6:00.
std::string TimeText(int minute) {
  return fmt::format("{} {}:00", DayOfContest(minute), HourOfContest(minute));
}

// Tells the dates of the weekly contest, for which the player can sign up on this page.
void LeiTaiBaoMingPanel::OnCreate() {
  UpdateOn({PropCouple::LeiTaiApply});
  using Week = ContestWeek;
  constexpr int firstFinals = *std::begin(Week::stages), lastFinals = *std::rbegin(Week::stages);
  Text_explain.SetText(
      "报名：{} 至 {}\n挑战：{} 至 {}\n决赛：{}与{}，{}人捉对厮杀\n\n"
      "依主角等级分为黄、玄、地、天四榜。报名时定下出战的阵容，挑战得胜可积攒仙道积分，"
      "用以兑换奇珍。",
      TimeText(/*entriesBegin=*/0), TimeText(Week::entriesEnd), TimeText(Week::challengesBegin),
      TimeText(Week::challengesEnd), DayOfContest(firstFinals), DayOfContest(lastFinals),
      Numeral(contestFinalists));
}

void LeiTaiBaoMingPanel::Show() {
  Panel::Show();
  Text_people.SetText("当前人数：0");
}

// Shows how long players can still sign up for this week's contest, and whether this one has.
void LeiTaiBaoMingPanel::UpdateShow() {
  const ContestWeek week = ThisContestWeek();
  const int end = week.SecondsAt(ContestWeek::entriesEnd);
  Text_time.Stop();
  Text_time.SetText("报名已结束");
  if (end > Main::_instance->GetCurrentTime())
    Text_time.Start(
        end, [](int seconds) { return "剩余时间:" + ToolManager::GetCommonTimeStateStr(seconds); });
  ShowBadgeOfGroup(ContestList(), badges);
  Button_baomingBtn.SetText(Player().LeiTaiApply == 1 ? "已报名" : "报名");
}

// After a reconnect, updates the page, or opens that of the fights if they have begun meanwhile.
void LeiTaiBaoMingPanel::CatchUp() {
  if (Player().LeiTaiApply == 1 && ThisContestWeek().HasChallenges())
    return void(Model().CTosGetLeiTaiSaiRankData(ContestList()));
  Model().CTosLeiTaiSaiOP(ContestOp::AskForOwn, {}, 0, std::vector<int32_t>(5));
}

std::string LeiTaiBaoMingPanel::WhyNoEntry() {
  if (Player().LeiTaiApply == 1) return "当前已报名";
  if (!ContestList()) return fmt::format("{}级至{}级方可报名", firstContestLevel, lastContestLevel);
  return ThisContestWeek().TakesEntries() ? "" : "尚未到活动时间";
}

void LeiTaiBaoMingPanel::OnRecordBtnClick() {
  const int last = Player().LeiTaiFall - 1;
  Model().CTosUpdateLeiTaiSaiAllInfos(ContestListIn(last), last);
}

// A row of the ranking: a player with his three heroes, or a rank that nobody holds.
class LeiTaiListInfoItem final : public Component {
 public:
  void SetInfo(const LeiTaiSaiPaiHangBangInfo& info) {
    who->Show({.actorID = info.actorID,
               .name = info.name,
               .sex = info.sex,
               .costume = info.shizhuangID,
               .realm = info.jingJieLv});
    who->SetSubtitle(
        fmt::format("{}  榜单积分:{}", ToolManager::RealmName(info.jingJieLv), info.value));
    who->SetNote(fmt::format("战斗力:{}", info.power));
    ShowHeroes(list_icon, info.charIDs, info.shizhuangID, info.sex);
  }
  void Clear() {
    who->ShowVacant("虚位以待");
    who->SetSubtitle("榜单积分:0");
    ShowHeroes(list_icon, {}, 0, 0);
  }

 private:
  Nested<PlayerLine> who{this, "who"};
  Rows<LeiTaiPosIconItem> list_icon{this, "heroes"};
};

// The page where the player fights others for points in the weekly contest.
class LeiTaiTiaoZhanPanel final : public SinglePanel<LeiTaiTiaoZhanPanel>, public CatchesUp {
 public:
  void Show() override;
  void ShowList(int number) {
    list = number;
    Show();
  }
  void Hide() override;
  void UpdateShow() override;
  void SetPlayerInfo(const std::vector<int32_t>& heroes) { array = heroes; }
  void CatchUp() override { Model().CTosGetLeiTaiSaiRankData(list).ShowMask(); }

 private:
  void OnCreate() override;
  void ComeBack() {  // after a fight, which has changed the ranking
    Show();
    CatchUp();
  }
  void OnFrame(float seconds) override;
  static void OnHelpBtnClick();
  void ShowLeaders();
  void OnAtkBtnClick();
  void OnFound();
  void EndSearch();

  Many<Image> badges{this, "ListGp/#list01", 4};
  Label Text_bangdanScore{this, "bottonGo/#bangdanScore"};
  Label Text_bangdanTimes{this, "bottonGo/#bangdanTimes"};
  Countdown Text_time{this, "timeImg/#time"};
  Rows<LeiTaiListInfoItem> list_InfoItem{this, "list"};
  Button Button_genghuan{
      this, "keys/#genghuan",
      [this] { LeiTaiZhenRongPanel::Instance().Show(array, ZhenRongCharUIType::LeiTaiSai); },
      "更换阵容",
      [] { return ThisContestWeek().HasChallenges() ? "" : "挑战已结束，阵容不可更换"; }};
  Button Button_atkBtn{this, "keys/#atkBtn", &LeiTaiTiaoZhanPanel::OnAtkBtnClick, "挑战", [] {
                         if (Player().LeiTaiAtkTimes < 1) return "次数不足";
                         return ThisContestWeek().HasChallenges() ? "" : "挑战已结束，请观决赛";
                       }};
  Button Button_record{this, "keys/#record", [] { OpenShop(); }, "仙道兑换"};
  Button Button_helpBtn{this, "bg/#helpBtn", [] { OnHelpBtnClick(); }, "?"};
  Button Button_closeBtn{this, "bg/#closeBtn", [this] { Hide(); }};
  Group mask{this, "mask"};
  Image Image_pipei{this, "mask/#pipei"};
  Label Text_PiPeiText{this, "mask/Text"};
  Button Button_pipeiBtn{this, "mask/#pipeiBtn", &LeiTaiTiaoZhanPanel::EndSearch, "取消匹配"};

  int list = 0;                // the list in which the player has signed up
  std::vector<int32_t> array;  // the heroes of his line-up
  Delay search;
  float Ftime = 0;  // seconds since the search began
};

void LeiTaiTiaoZhanPanel::OnCreate() {
  mask.SetActive(false);
  UpdateOn({PropCouple::LeiTaiLocalScore, PropCouple::LeiTaiAtkTimes});
}

void LeiTaiTiaoZhanPanel::Show() {
  if (LeiTaiBaoMingPanel::_instance) LeiTaiBaoMingPanel::_instance->Hide();
  Panel::Show();
}

// Ends the search for an opponent. Otherwise a fight would begin after the page has closed.
void LeiTaiTiaoZhanPanel::Hide() {
  EndSearch();
  Panel::Hide();
}

// Shows the player's points in the weekly contest, his attempts to win more, and who leads.
void LeiTaiTiaoZhanPanel::UpdateShow() {
  Text_bangdanScore.SetText("榜单积分:{}", Player().LeiTaiLocalScore);
  Text_bangdanTimes.SetText("挑战次数:{}", Player().LeiTaiAtkTimes);
  // When the challenges are over, the clock itself says so, and isn't set again.
  if (const ContestWeek week = ThisContestWeek(); week.HasChallenges())
    Text_time.Start(week.SecondsAt(ContestWeek::challengesEnd), [](int seconds) {
      return seconds > 0 ? "剩余时间:" + ToolManager::GetCommonTimeStateStr(seconds) : "挑战已结束";
    });
  ShowBadgeOfGroup(list, badges);
  ShowLeaders();
}

// Shows the eight leading players. Places that nobody has reached yet are empty rows.
void LeiTaiTiaoZhanPanel::ShowLeaders() {
  constexpr size_t places = 8;
  std::vector<const LeiTaiSaiPaiHangBangInfo*> leaders;
  for (const LeiTaiSaiPaiHangBangInfo& info : Player().LeiTaiPaiHangBangS) leaders.push_back(&info);
  leaders.resize(places);
  list_InfoItem.Fill(leaders, [](LeiTaiListInfoItem& row, const LeiTaiSaiPaiHangBangInfo* info) {
    if (!info) return row.Clear();
    row.SetInfo(*info);
  });
}

// Shows the rules for the challenges, the first part of the weekly contest.
void LeiTaiTiaoZhanPanel::OnHelpBtnClick() {
  HelpPanel::Instance().Tell(
      "帮助", "仙道大会",
      fmt::format("<size=22>1、比赛日期：</size>\n"
                  "1):{}早晨六点-{}早晨五点五十九\n"
                  "<size=22>2、出线规则：</size>\n"
                  "1):小组内积分最高的前{}位，进入晋级赛\n"
                  "<size=22>3、积分获取：</size>\n"
                  "1):玩家匹配战斗获胜+{}分\n"
                  "1):玩家匹配战斗失败+{}分\n"
                  "1):玩家匹配战斗，被挑战者，失败获胜都不加积分\n"
                  "<size=22>4：宝箱获取规则：</size>\n"
                  "1):玩家每次战斗都有几率获得宝箱，宝箱可以开出仙道大会专属称号（限时)\n"
                  "<size=22>5：注意事项：</size>\n"
                  "1):玩家在挑战赛中可以随时更换阵容\n"
                  "2):挑战赛玩家属性，以玩家当前状态为主（离线则以离线状态为主）\n"
                  "3):积分相同者，则优先上榜者出线\n",
                  DayOfContest(ContestWeek::challengesBegin),
                  DayOfContest(ContestWeek::challengesEnd), contestFinalists, pointsOfVictory,
                  pointsOfDefeat));
}

void LeiTaiTiaoZhanPanel::OnAtkBtnClick() {
  if (!Fights::CheckCurrentFight(CombatManner::MenpaiDiweiPk)) return;
  mask.SetActive(true);
  Ftime = 0;
  search = After(static_cast<float>(ToolManager::RandomRange(1, 4)),
                 {this, &LeiTaiTiaoZhanPanel::OnFound});
}

void LeiTaiTiaoZhanPanel::OnFrame(float seconds) {
  if (!search.IsWaiting()) return;
  constexpr float degreesPerSecond = 180;
  Ftime += seconds;
  Image_pipei.Object().SetRotation(-Ftime * degreesPerSecond);
  Text_PiPeiText.SetText("00:0{}", static_cast<int>(Ftime) + 1);
}

void LeiTaiTiaoZhanPanel::EndSearch() {
  search.Stop();
  mask.SetActive(false);
}

void LeiTaiTiaoZhanPanel::OnFound() {
  EndSearch();
  Fights::OnLeiTaiSaiPkBtnClick(ContestFight::Challenge, 0, 0, ContestList(), 0)
      .Watch(UIActionPanelCallType::DongFa, {},
             {&Model(), [] { LeiTaiTiaoZhanPanel::Instance().ComeBack(); }});
}

// Saves a bet that the server has confirmed, because players can place only one in each stage.
void RememberBet(const std::vector<int32_t>& bet) {
  enum { Group, Stage, FirstPlayer, SecondPlayer, Winner, Size };
  if (bet.size() < Size) return;  // an incomplete reply
  PlayerInfoForSocket::_instance->LeiTaiYaBaos[bet[Group]][bet[Stage]].push_back(
      {.type = bet[Group],
       .id01 = bet[FirstPlayer],
       .id02 = bet[SecondPlayer],
       .fightMode = bet[Stage],
       .targetId = bet[Winner]});
}

// From now on, the player stays in the group for his present level, even if his level rises.
void OnSignedUp() {
  KeepContestList(ContestList());
  MessageManger::Show("报名成功");
  if (LeiTaiBaoMingPanel::_instance && LeiTaiBaoMingPanel::_instance->IsShown())
    LeiTaiBaoMingPanel::_instance->CatchUp();
}

}  // namespace

// The server has done what the player requested for the weekly contest.
void LogicModel::STocLeiTaiSaiOP(const TocLeiTaiSaiOP& reply) {
  if (!reply.isSuccess) return;
  switch (reply.type) {
    case ContestOp::Bet:
      RememberBet(reply.params);
      return MessageManger::Show("操作成功");  // this reply doesn't contain the player's heroes
    case ContestOp::SignUp:
    case ContestOp::AskForOwn:
      if (const auto& page = LeiTaiBaoMingPanel::_instance) page->SetInfo(/*entrants=*/reply.param);
      if (reply.type == ContestOp::SignUp) OnSignedUp();
      break;
    case ContestOp::ChangeHeroes:
      MessageManger::Show("更换成功");
      if (LeiTaiTiaoZhanPanel::Instance().IsShown())
        LeiTaiTiaoZhanPanel::Instance().CatchUp();  // the ranking shows his heroes, too
      break;
  }
  LeiTaiTiaoZhanPanel::Instance().SetPlayerInfo(reply.charIDs);
}

void LogicModel::STocGetLeiTaiSaiRankData(const TocGetLeiTaiSaiRankData& reply) {
  if (!reply.isSuccess) return;
  PlayerInfoForSocket::_instance->LeiTaiPaiHangBangS = reply.paihangs;
  KeepContestList(reply.type);  // the player may have signed up on another device
  LeiTaiTiaoZhanPanel::Instance().ShowList(reply.type);
}

// Shows the player's own fight, or one from the finals that he wants to watch.
void LogicModel::STocLeiTaiSaiFight(const TocLeiTaiSaiFight& reply) {
  if (LeiTaiTiaoZhanPanel::_instance && !HasPlayerLeft()) LeiTaiTiaoZhanPanel::_instance->Hide();
  if (reply.fightInfos) WatchContest(CombatManner::MenpaiDiweiPk, *reply.fightInfos);
}

void RegisterChallenges() {
  MyLauncher::Add<LeiTaiBaoMingPanel>("LeiTaiBaoMingPanel", "仙道大会");
  MyLauncher::Add<LeiTaiTiaoZhanPanel>("LeiTaiTiaoZhanPanel", "仙道大会");
  MyLauncher::Add<LeiTaiZhenRongPanel>("LeiTaiZhenRongPanel", "阵容");
}
