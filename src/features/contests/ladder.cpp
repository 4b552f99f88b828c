/*
 * Runs the panel of the arena rankings: the player sees who holds which rank, challenges holders,
 * takes vacant ranks, buys attempts and visits the shop. Tabs and buttons only send requests. The
 * LogicModel handlers at the end receive the replies and pass them to the open panel, which stores
 * the lists, fills its rows and then shows the page. Ranks count from 0 in the data and from 1 on
 * the screen, while the ladders themselves are numbered from 1.
 */
#include "features/contests/ladder.h"

#include "config/guide.h"
#include "core/ToolManager.h"
#include "features/combat/Adventure.h"
#include "features/contests/contests.h"
#include "features/contests/lineup.h"
#include "net/GlobleIPConfig.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/ladder.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/PlayerLine.h"
#include "ui/RankingPanel.h"
#include "ui/ShopItemUI.h"
#include "ui/SureDialoguePanel.h"
#include "ui/offers.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

enum Page { Ranking, Challenges, Shop };

constexpr const char* ladders[] = {"潜龙榜[合体期以下]", "升龙榜[合体-仙人以下]",
                                   "龙渊榜[仙人-金仙以下]", "真龙榜[金仙-大罗以下]"};

const ArenaPlaerBaseInfo& Own() {
  static const ArenaPlaerBaseInfo unknown{.index = -1};
  return Player().arenaPlayerInfo ? *Player().arenaPlayerInfo : unknown;
}

void ShowHolder(PlayerLine& line, const ArenaPaiHangBangInfo& info) {
  if (info.id == 0) return line.ShowVacant("空缺");
  // With an actorKey, the row also shows the server. Only players of other servers need that.
  const bool isFromElsewhere =
      info.serverID > 0 && info.serverID != Varne::GlobleIPConfig::currentServerData.id;
  // For example, player 1001 of server 3, seen from server 1, gets the key "3_1001". On server 3
  // itself, or with a serverID of 0, the key stays empty.
  line.Show({.actorID = info.id,
             .actorKey = isFromElsewhere ? fmt::format("{}_{}", info.serverID, info.id) : "",
             .name = info.name,
             .level = info.mainCharLv,
             .sex = info.sex,
             .costume = info.shizhuangID,
             .realm = info.jingjieLv,
             .chivalry = info.xiayiLv});
  line.SetSubtitle(fmt::format("{}  战力 {}", ToolManager::RealmName(info.jingjieLv),
                               ToolManager::NumShow(info.power)));
}

// A rank in the arena (jingjichang), with the player who holds it.
class JingjichangrankItemUI final : public RankRow {
 public:
  void SetData(const ArenaPaiHangBangInfo& info) {
    // An index of 0 is displayed as place 1.
    ShowPlace(info.index + 1, posBg, posText);
    ShowHolder(*who.operator->(), info);
    if (info.id) who->SetNote("上榜：" + ToolManager::GetTimeCreateStr(info.shangbangTime));
  }
  // Lets the panel add a button to the row. Which button fits depends on the page, so SetData sets
  // none.
  PlayerLine& Line() { return *who.operator->(); }

 private:
  Image posBg{this, "posBg"};
  Label posText{this, "posBg/Text"};
  Nested<PlayerLine> who{this, "who"};
};

// The panel of a ranking in which players can fight for higher ranks at any time.
class FengShenBangPanel final : public BaseUI, public CatchesUp {
 public:
  // Null until OnCreate has run, so each reply handler tests it before use.
  static inline Ref<FengShenBangPanel> _instance;

  void OnTiaozhanBtnClick();
  void UpdateShowPaiHangs(const std::vector<ArenaPaiHangBangInfo>& holders);
  void UpdateShowTiaoZhanPanel(std::vector<ArenaPaiHangBangInfo> holders);

 private:
  void OnCreate() override;
  void OnShow(Any, Any, Args) override;
  void OnUpdateShow(Any, Args) override;
  // Repeats what a tap on the chosen tab does, so the ranking or the opponents are requested
  // afresh.
  void CatchUp() override { OnTab(menuBtnList.Chosen()); }
  void OnTab(int page);
  void ShowPage(int page);
  void Clear() { ShowPage(-1); }  // Hides the pages until the server has replied.
  void FillRanking();
  void FillOpponents();
  void Challenge(const ArenaPaiHangBangInfo& info);
  static std::string WhyNoPurchase();
  void OnAddTimesBtnClick();

  Label rankTypeText{this, "#rankTypeText"};
  Label tiaozhanRankValue{this, "info/#tiaozhanRankValue"};
  Label tiaozhanPowerValue{this, "info/#tiaozhanPowerValue"};
  Label numText{this, "info/#numText"};
  Label fengshenPointValue{this, "info/#fengshenPointValue"};
  Button addTimesBtn{this, "info/#addTimesBtn", &FengShenBangPanel::OnAddTimesBtnClick, "",
                     WhyNoPurchase};
  Choice menuBtnList{this,
                     {{"menu/menuBtnList/btn01", "排名"},
                      {"menu/menuBtnList/btn02", "挑战"},
                      {"menu/menuBtnList/btn03", "商店"}},
                     &FengShenBangPanel::OnTab};
  Rows<JingjichangrankItemUI> paimingPanel{this, "paimingPanel"};
  Rows<JingjichangrankItemUI> tiaozhanPanel{this, "tiaozhanPanel"};
  Label noneText{this, "noneText"};
  Rows<ShopItemUITwo> shopPanel{this, "shopPanel"};
  Group keys{this, "keys"};
  // The line-up is read at the moment of the tap, so the other panel starts with the defenders
  // known by then.
  Button tiaozhanTiaozhengBtn{
      this, "keys/#tiaozhanTiaozhengBtn",
      [] { LeiTaiZhenRongPanel::Instance().Show(Own().charIDs, ZhenRongCharUIType::JingjiChang); },
      "防守阵容"};
  Button tiaozhanShuaxinBtn{this, "keys/#tiaozhanShuaxinBtn",
                            &FengShenBangPanel::OnTiaozhanBtnClick, "刷新"};
  Button helpBtn{
      this, "Bg/#helpBtn",
      [] { HelpPanel::Instance().Show("封神榜", "fengshenbang", HelpTextLoadType::HelpTextPath); },
      "?"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};

  // The lists from the latest replies. They are kept so that OnUpdateShow can fill the rows again
  // without another request.
  std::vector<ArenaPaiHangBangInfo> ranked, opponents;
};

void FengShenBangPanel::OnCreate() {
  _instance = this;
  UpdateOn({PlayerChange::Arena, PlayerChange::Purchases, VQPROPTYPE_POWER});
}

void FengShenBangPanel::OnShow(Any, Any, Args) {
  OnUpdateShow({}, {});
  // The tab must be chosen before the reply arrives, because UpdateShowPaiHangs ignores a ranking
  // while another tab is chosen.
  menuBtnList.Choose(Ranking);
  Clear();
  Model().CTosGetArenaRankData(LadderOfPlayer());
}

// Shows the player's own rank in the ladder, its shop, the ranking, and whom he can challenge.
void FengShenBangPanel::OnUpdateShow(Any, Args) {
  const ArenaPlaerBaseInfo& own = Own();
  // Ladder 1 has its name at position 0 of the array.
  rankTypeText.SetText(ladders[LadderOfPlayer() - 1]);
  tiaozhanRankValue.SetText(own.index < 0 ? "未上榜" : fmt::format("第{}名", own.index + 1));
  tiaozhanPowerValue.SetText("战力：" + ToolManager::NumShow(Player().power));
  numText.SetText("挑战次数：{}次", own.times);
  fengshenPointValue.SetText("封神点：{}", own.fengshenPoint);
  constexpr int shop = 161;
  shopPanel.Fill(OffersOf(shop), &ShopItemUITwo::SetInfo);
  FillRanking();
  FillOpponents();
}

// Opens the shop, or requests what another page shows. The reply opens that page.
void FengShenBangPanel::OnTab(int page) {
  // The shop needs no request: OnUpdateShow has already filled its rows.
  if (page == Shop) ShowPage(Shop);
  if (page == Challenges) OnTiaozhanBtnClick();
  if (page == Ranking)
    Model()
        .CTosGetArenaRankData(LadderOfPlayer())
        .ShowWait()
        .WhenSlow({this, &FengShenBangPanel::Clear});
}

// Shows one page and hides the others. A number that belongs to no page, such as the -1 from
// Clear, hides them all.
void FengShenBangPanel::ShowPage(int page) {
  paimingPanel.SetActive(page == Ranking);
  tiaozhanPanel.SetActive(page == Challenges);
  // Whoever holds the first rank has nobody above him to fight, so a text tells him so.
  noneText.SetActive(page == Challenges && Own().index == 0);
  keys.SetActive(page == Challenges);
  shopPanel.SetActive(page == Shop);
}

// Serves the tab, the refresh button and STocArenaFight alike. The reply comes back through
// STocArenaOP to UpdateShowTiaoZhanPanel.
void FengShenBangPanel::OnTiaozhanBtnClick() {
  Model()
      .CTosArenaOP(LadderOp::ListOpponents, LadderOfPlayer(), 0, {})
      .ShowWait()
      .WhenSlow({this, &FengShenBangPanel::Clear});
}

// Shows who holds which rank. Vacant ranks are left out, except for the first: players can worship
// its holder, and FillRanking expects him in the first row.
void FengShenBangPanel::UpdateShowPaiHangs(const std::vector<ArenaPaiHangBangInfo>& holders) {
  // The player may have changed tabs while the request was under way. Without this check, a late
  // reply would cover the page he is looking at now.
  if (menuBtnList.Chosen() != Ranking) return;
  ranked.clear();
  for (const ArenaPaiHangBangInfo& holder : holders) {
    // The list is empty just for the first holder, since he is added in any case. Holders with the
    // ids 0, 7, 0 and 9 thus leave rows for 0, 7 and 9.
    const bool isFirst = ranked.empty(), isVacant = holder.id < 1;
    if (isFirst || !isVacant) ranked.push_back(holder);
  }
  FillRanking();
  ShowPage(Ranking);
}

// The player can worship who holds the first rank, unless he is that himself.
void FengShenBangPanel::FillRanking() {
  paimingPanel.Fill(ranked, &JingjichangrankItemUI::SetData);
  const bool hasLeader = !ranked.empty() && ranked.front().id > 0;
  const bool isPlayerLeader = Own().index == 0;  // the ladder counts its ranks from 0
  // This also protects the access to row 0 below, which doesn't exist if the ranking is empty.
  if (!hasLeader || isPlayerLeader) return;
  const auto worship = [] {
    Model().CTosArenaOP(LadderOp::Worship, LadderOfPlayer(), /*param=*/0, /*charIDs=*/{});
  };
  // Once mobaiFlag is set, the button stays visible but isn't ready.
  paimingPanel[0].Line().SetButton(/*number=*/1, "膜拜", {this, worship},
                                   /*isReady=*/!Own().mobaiFlag);
}

// Stores the new opponents even if the player has left their tab, but brings their page to the
// front only if it is still chosen.
void FengShenBangPanel::UpdateShowTiaoZhanPanel(std::vector<ArenaPaiHangBangInfo> holders) {
  opponents = std::move(holders);
  UpdateShow();
  if (menuBtnList.Chosen() == Challenges) ShowPage(Challenges);
}

// Lists the ranks for which the player can fight. A rank without a holder (id 0) he simply takes.
void FengShenBangPanel::FillOpponents() {
  tiaozhanPanel.Fill(
      opponents, [this](JingjichangrankItemUI& row, const ArenaPaiHangBangInfo& info) {
        row.SetData(info);
        // The callback holds its own copy of `info`, so it still works after a later reply has
        // replaced `opponents`.
        row.Line().SetButton(/*number=*/1, info.id ? "挑战" : "占领",
                             {this, [this, info] { Challenge(info); }}, Own().times > 0);
      });
}

// Checks the attempts again, since they can change between the filling of the row and the tap. A
// vacant rank has nobody to fight, so the request for it goes out without Fights::Start.
void FengShenBangPanel::Challenge(const ArenaPaiHangBangInfo& info) {
  if (Own().times < 1) return MessageManger::Show("挑战次数不足，无法挑战");
  const bool isVacant = info.id == 0;
  if (!isVacant &&
      !Fights::Start(
          {.manner = CombatManner::FengShenBang, .text = "准备挑战封神榜", .opponent = info.name}))
    return;
  // Sends the holder together with the rank, both as the list showed them. The list can be out of
  // date by now, and STocArenaFight deals with a refusal.
  Model().CTosArenaFight(info.serverID, info.id, LadderOfPlayer(), info.index).ShowMask();
}

// The order decides which reason the player reads: holding the first rank comes before the used-up
// purchases, and these come before a lack of money.
std::string FengShenBangPanel::WhyNoPurchase() {
  if (Own().index == 0) return "已登榜首，静候来者";
  return Own().buytimes >= ladderFightsToBuy ? "可购买次数不足"
                                             : Cost().Diamond(ladderFightPrice).Lack();
}

void FengShenBangPanel::OnAddTimesBtnClick() {
  SureDialoguePanel::Show(
      "购买次数",
      fmt::format("是否愿意花费{}灵石购买一次挑战次数?(剩余可购买次数{}/{})", ladderFightPrice,
                  ladderFightsToBuy - Own().buytimes, ladderFightsToBuy),
      {this, [] { Model().CTosArenaOP(LadderOp::BuyAttempt, LadderOfPlayer(), 0, {}); }});
}

}  // namespace

// Derived from the current realm at each call, so requests and the title follow the player when he
// moves up to another ladder.
int LadderOfPlayer() {
  return LadderOf(Player().jingjieLevel);
}

void LogicModel::STocArenaOP(const TocArenaOP& reply) {
  // Comes before the test for the panel, so that the player learns of a failure even if the panel
  // was never created.
  if (!reply.isSuccess) return MessageManger::Show("操作失败");
  if (!FengShenBangPanel::_instance) return;
  if (reply.type == LadderOp::ListOpponents)
    FengShenBangPanel::_instance->UpdateShowTiaoZhanPanel(reply.paihangs);
  // A purchase changes the number of attempts, on which the text and the fight buttons depend.
  if (reply.type == LadderOp::BuyAttempt) FengShenBangPanel::_instance->UpdateShow();
}

void LogicModel::STocGetArenaRankData(const TocGetArenaRankData& reply) {
  if (FengShenBangPanel::_instance)
    FengShenBangPanel::_instance->UpdateShowPaiHangs(reply.paihangs);
}

// If the ranking has changed meanwhile, the server refuses the fight and sends no fightInfo.
void LogicModel::STocArenaFight(const TocArenaFight& reply) {
  if (reply.fightInfo) return WatchContest(CombatManner::FengShenBang, *reply.fightInfo);
  // Ends just an arena fight that is still waiting for the server's answer. Taking a vacant rank
  // starts none, and a fight of another kind must go on.
  if (Adventure::Manner() == CombatManner::FengShenBang &&
      Adventure::_instance->Now() == Adventure::Stage::Asking)
    Adventure::_instance->ZhongduanCombat("");
  // Requests the opponents again, because the refusal means that the listed ones are outdated.
  if (FengShenBangPanel::_instance) FengShenBangPanel::_instance->OnTiaozhanBtnClick();
}

void RegisterLadder() {
  MyLauncher::Add<FengShenBangPanel>("FengShenBangPanel", "封神榜");
}
