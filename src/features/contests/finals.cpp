// The finals of the weekly contest, with replays of the fights and bets on the winners.

#include "core/Main.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/combat/Fights.h"
#include "features/contests/contests.h"
#include "features/contests/lineup.h"
#include "features/contests/week.h"
#include "protocol/contest.h"
#include "protocol/operations.h"
#include "rules/contest.h"
#include "ui/CatchesUp.h"
#include "ui/Dropdown.h"
#include "ui/HelpPanel.h"
#include "ui/PlayerLine.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int groups = 4;  // players of different levels compete in different groups

int GroupOnPage() {
  return Player().LeiTaiParams[0];
}

LeiTaiSaiMemberInfo EntrantAt(size_t place) {
  const auto& entrants = Player().LeiTaiMembers;
  return place < entrants.size() ? entrants[place] : LeiTaiSaiMemberInfo();
}
LeiTaiSaiFightInfo MatchAt(size_t number) {
  const auto& played = Player().LeiTaiInfos;
  return number < played.size() ? played[number] : LeiTaiSaiFightInfo();
}

// Returns a player's starting number in the finals (1 to 16), or -1 if he isn't in them.
int GetSuccessIndex(int id) {
  for (size_t place = 0; id && place < contestFinalists; ++place)
    if (EntrantAt(place).id == id) return static_cast<int>(place) + 1;
  return -1;
}

std::string GetSuccessName(int id) {
  const int number = GetSuccessIndex(id);
  return number < 0 ? "" : PlayerName(EntrantAt(number - 1).name);
}

size_t CurrentStage() {
  return static_cast<size_t>(std::clamp(Player().LeiTaiState, 1, 4));
}

// Returns whether the page will change soon, because the server hasn't answered a request yet.
bool AwaitsAnswer() {
  return Model().Awaits<TosUpdateLeiTaiSaiAllInfos>() || Model().Awaits<TosLeiTaiSaiOP>();
}

// A fight of a match, with its winner.
class LeiTaiResultItem final : public Component {
 public:
  void SetInfo(const std::string& winner) const { _name.SetText(winner + " 胜利"); }

 private:
  Label _name{this, "Image/leitaiName"};
};

// The result of a match, with up to five fights. A tap replays a fight.
class LeiTaiResultPanel final : public SinglePanel<LeiTaiResultPanel> {
 public:
  void Show(const LeiTaiSaiFightInfo& match) {
    info = match;
    Panel::Show();
  }
  void UpdateShow() override {
    list_Go.Fill(info.fightResults, [this](const LeiTaiResultItem& row, bool isFirst) {
      row.SetInfo(GetSuccessName(isFirst ? info.id01 : info.id02));
    });
  }

 private:
  using Panel::Show;
  void OnGameClick(int game);

  Rows<LeiTaiResultItem> list_Go{this, "list", &LeiTaiResultPanel::OnGameClick};
  Button backBtn{this, "Bg/backBtn", [this] { Hide(); }};

  LeiTaiSaiFightInfo info;
};

// The dialog where the player bets on a finalist.
class LeiTaiCaiCePanel final : public SinglePanel<LeiTaiCaiCePanel> {
 public:
  void Show(const LeiTaiSaiMemberInfo& entrant);
  void UpdateShow() override;

 private:
  using Panel::Show;
  void OnStake(int level);

  static int StakeOf(int level) { return contestStakes[level - 1]; }

  Nested<PlayerLine> who{this, "who"};
  Rows<LeiTaiPosIconItem> list_Icon{this, "heroes"};
  Many<Button> stakes{
      this, "GameObject (1)/#Btn01", {"", "", ""}, &LeiTaiCaiCePanel::OnStake, [](int level) {
        return Player().LeiTaiLocalScore < StakeOf(level) ? "仙道积分不足" : "";
      }};
  Button Button_backBtn{this, "Bg/#backBtn", [this] { Hide(); }};

  LeiTaiSaiMemberInfo _info;
  LeiTaiSaiFightInfo match;
};

// Returns a finalist's match in the present stage, or nothing if he has lost before.
std::optional<LeiTaiSaiFightInfo> CurrentMatchOf(int finalist) {
  const size_t stage = CurrentStage();
  for (size_t number = firstMatchOfStage[stage - 1]; number < firstMatchOfStage[stage]; ++number) {
    const LeiTaiSaiFightInfo match = MatchAt(number);
    if (match.id01 == finalist || match.id02 == finalist) return match;
  }
  return {};
}

// Lets the player bet that this finalist wins his match in the present stage.
void LeiTaiCaiCePanel::Show(const LeiTaiSaiMemberInfo& entrant) {
  const auto current = CurrentMatchOf(entrant.id);
  if (!current) return MessageManger::Show("当前玩家已被淘汰");
  const bool hasOpponent = current->id01 && current->id02;
  if (!hasOpponent) return MessageManger::Show("本组轮空，必定晋级");
  _info = entrant;
  match = *current;
  Panel::Show();
}

// Shows the finalist on whom the player can bet, his heroes, and the stakes.
void LeiTaiCaiCePanel::UpdateShow() {
  who->Show({.actorID = _info.id,
             .name = _info.name,
             .sex = _info.sex,
             .costume = _info.shizhuangID,
             .realm = _info.jingjieLv,
             .sect = _info.menpaiID,
             .chivalry = _info.xiayiLv});
  who->SetNote(fmt::format("战斗力:{}", _info.power));
  ShowHeroes(list_Icon, _info.charIDs, _info.shizhuangID, _info.sex);
  for (int level = 1; level <= std::ssize(contestStakes); ++level)
    stakes[level].SetText("{}积分", StakeOf(level));
}

// Asks whether to bet this stake on the finalist. `about` says which match he is to win.
void LeiTaiCaiCePanel::OnStake(int level) {
  const int group = GroupOnPage(), stage = Player().LeiTaiState, winner = _info.id;
  const std::vector<int32_t> about{group, stage, match.id01, match.id02, winner};
  SureDialoguePanel::Show(
      "积分确认",
      fmt::format("是否愿意消耗{}点擂台积分，猜{}晋级?", StakeOf(level), PlayerName(_info.name)),
      {&Model(), [=] { Model().CTosLeiTaiSaiOP(ContestOp::Bet, /*charIDs=*/{}, level, about); }});
  Hide();
}

// A match in the diagram of the finals. Shows the winner's starting number.
class LeiTaiIndexItem final : public Component {
 public:
  void SetInfo(const LeiTaiSaiFightInfo& match) const {
    const int winner = GetSuccessIndex(match.successId);
    indexText.SetText(winner < 0 ? "?" : std::to_string(winner));
    // Lights the line that leads here from the winner. Each line has two parts.
    const bool isOver = match.successId != 0;
    const bool hasLeftWon = isOver && match.successId == match.id01;
    const bool hasRightWon = isOver && !hasLeftWon;
    for (int part : {1, 2}) {
      left[part].SetPicture(hasLeftWon ? "LightXian" : "BlackXian");
      right[part].SetPicture(hasRightWon ? "LightXian" : "BlackXian");
    }
  }

 private:
  Many<Image> left{this, "left01", 2}, right{this, "right01", 2};
  Label indexText{this, "Text"};
};

// The page with the diagram of the finals, where the player bets on matches.
class LeiTaiJinJieSaiPanel final : public SinglePanel<LeiTaiJinJieSaiPanel>, public CatchesUp {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void OnSecond() override;
  void CatchUp() override { AskForGames(); }  // The reply to a bet may be lost.
  static void AskForGames() {
    const auto [group, edition] = Player().LeiTaiParams;
    Model().CTosUpdateLeiTaiSaiAllInfos(group, edition);
  }
  void OnEditionOrList();
  void Clear();
  static void OnEntrantClick(int number);
  static void OnMatchClick(int number);
  static void OnHelpBtnClick();

  Many<Image> badges{this, "InfoGo/ListGp/#list01", groups};
  Dropdown Dropdown_jie{this, "InfoGo/Image/#jie", &LeiTaiJinJieSaiPanel::OnEditionOrList};
  Dropdown Dropdown_list{this, "InfoGo/Image/#list", &LeiTaiJinJieSaiPanel::OnEditionOrList};
  Dropdown Dropdown_server{this, "InfoGo/Image/#server", [this] {
                             if (Dropdown_server.Chosen() == 1) MessageManger::Show("跨服尚未开启");
                           }};
  Button Button_genghuan{this, "InfoGo/Image/#genghuan",
                         [] { MyLauncher::BaseCreatorShow("JiyuanShopPanel", 135); }, "兑换"};
  Label Text_NoOneText{this, "InfoGo/ring/#NoOneText"};
  Many<Nested<LeiTaiIndexItem>> IndexItem{this, "InfoGo/ring/match01", contestMatches};
  std::vector<Button> JInjiItems, matchButtons;
  Button Button_helpBtn{this, "bg/#helpBtn", [] { OnHelpBtnClick(); }, "?"};
  Button Button_closeBtn{this, "bg/#closeBtn", [this] { Hide(); }};

  int hour = -1;  // the hour for which the games are shown
};

// Requests the results when the hour changes, because matches end at full hours.
void LeiTaiJinJieSaiPanel::OnSecond() {
  const int now = Main::_instance->GetGameServerTimeDateTime().hour;
  const int before = std::exchange(hour, now);
  if (before >= 0 && before != now) AskForGames();
}

// Empties the page until the server has sent the contest that the player has chosen.
void LeiTaiJinJieSaiPanel::Clear() {
  for (size_t place = 0; place < contestFinalists; ++place) JInjiItems[place].SetText("");
  for (int number = 1; number <= groups; ++number)
    badges[number].SetActive(number == Dropdown_list.Chosen() + 1);
  for (int number = 1; number <= int(contestMatches); ++number) IndexItem[number]->SetInfo({});
  Text_NoOneText.SetText("");
}

// Creates a button for each finalist and for each match. They stand in a ring.
void LeiTaiJinJieSaiPanel::OnCreate() {
  for (int number = 1; number <= contestFinalists; ++number)
    JInjiItems.emplace_back(this, fmt::format("InfoGo/ring/place{:02}", number),
                            [number] { OnEntrantClick(number - 1); });
  for (int number = 1; number <= int(contestMatches); ++number)
    matchButtons.emplace_back(this, fmt::format("InfoGo/ring/match{:02}", number),
                              [number] { OnMatchClick(number - 1); });
  Dropdown_list.SetOptions(
      {ContestListName(1), ContestListName(2), ContestListName(3), ContestListName(4)});
  Dropdown_server.SetOptions({"本服", "跨服"});
}

// Returns the names of all contests up to this week's, such as 第3届.
std::vector<std::string> NamesOfEditions() {
  // The server sends how many contests there were, and a wrong number must not fill the memory.
  constexpr int limit = 1000;
  const int present = std::min(Player().LeiTaiFall + 1, limit);
  std::vector<std::string> names;
  for (int number = 1; number <= present; ++number) names.push_back(fmt::format("第{}届", number));
  return names;
}

// Shows the finalists of a group in a ring, and between them the winners of their matches.
void LeiTaiJinJieSaiPanel::UpdateShow() {
  const auto [group, edition] = Player().LeiTaiParams;
  Dropdown_jie.SetOptions(NamesOfEditions());
  Dropdown_jie.Choose(edition);
  Dropdown_list.Choose(group - 1);
  for (int number = 1; number <= groups; ++number) badges[number].SetActive(number == group);
  for (size_t place = 0; place < contestFinalists; ++place)
    JInjiItems[place].SetText(PlayerName(EntrantAt(place).name));
  for (int number = 1; number <= int(contestMatches); ++number)
    IndexItem[number]->SetInfo(MatchAt(static_cast<size_t>(number) - 1));
  Text_NoOneText.SetText(GetSuccessName(MatchAt(contestMatches - 1).successId));  // the final
}

// Requests the finals that the player has chosen in the dropdowns.
void LeiTaiJinJieSaiPanel::OnEditionOrList() {
  const int edition = Dropdown_jie.Chosen(), group = Dropdown_list.Chosen();
  const bool isEdition = edition >= 0 && edition <= Player().LeiTaiFall;
  const bool isGroup = group >= 0 && group < groups;
  if (!isEdition || !isGroup) return MessageManger::Show("索引错误");
  Model()
      .CTosUpdateLeiTaiSaiAllInfos(group + 1, edition)  // the server counts groups from 1
      .WhenSlow({this, &LeiTaiJinJieSaiPanel::Clear});
}

// Returns the id of the finalist on whom the player has bet in the present stage, or 0.
int FavouriteOfPlayer() {
  const int group = GroupOnPage(), stage = Player().LeiTaiState;
  const auto& bets = Player().LeiTaiYaBaos;
  if (!bets.contains(group) || !bets.at(group).contains(stage)) return 0;
  for (const LeiTaiSaiYaBaoInfo& bet : bets.at(group).at(stage))
    if (bet.targetId) return bet.targetId;
  return 0;
}

// Lets the player bet on a finalist, once in each stage and only before its matches have begun.
void LeiTaiJinJieSaiPanel::OnEntrantClick(int number) {
  constexpr int sunday = 0, saturday = 6;  // the days of the finals
  const LeiTaiSaiMemberInfo entrant = EntrantAt(static_cast<size_t>(number));
  if (!entrant.id || AwaitsAnswer()) return;
  const int day = Main::_instance->GetGameServerTimeDateTime().DayOfWeek();
  if (day != saturday && day != sunday) return MessageManger::Show("非猜测时间");
  const LeiTaiSaiFightInfo firstMatch = MatchAt(firstMatchOfStage[CurrentStage() - 1]);
  if (!firstMatch.fightResults.empty()) return MessageManger::Show("比赛已经开始");
  if (const int favourite = FavouriteOfPlayer())
    return MessageManger::Show(favourite == entrant.id ? "您已猜测该玩家会获胜"
                                                       : "当前榜单已经猜测");
  LeiTaiCaiCePanel::Instance().Show(entrant);
}

// Shows the fights of a match, or says why there are none.
void LeiTaiJinJieSaiPanel::OnMatchClick(int number) {
  if (AwaitsAnswer()) return;
  const LeiTaiSaiFightInfo match = MatchAt(static_cast<size_t>(number));
  const int players = (match.id01 ? 1 : 0) + (match.id02 ? 1 : 0);
  if (players == 2 && !match.fightResults.empty()) return LeiTaiResultPanel::Instance().Show(match);
  MessageManger::Show(players == 1 ? "战斗轮空，直接晋级" : "比赛尚未开始");
}

// Returns when a stage of the finals takes place, such as 周六下午13：00 - 14 ：00.
std::string TimeOfStage(int stage) {
  constexpr int evening = 18;
  const int begin = ContestWeek::stages[stage - 1];
  const int hour = HourOfContest(begin);
  return fmt::format("{}{}{}：00 - {} ：00", DayOfContest(begin), hour < evening ? "下午" : "晚上",
                     hour, hour + 1);
}

void LeiTaiJinJieSaiPanel::OnHelpBtnClick() {
  HelpPanel::Instance().Tell(
      "帮助", "仙道大会",
      fmt::format("<size=25>1、比赛时间:</size>\n"
                  "1):{stage1}（{finalists}-8)\n"
                  "2):{stage2}（8-4)\n"
                  "3):{stage3}（半决赛)\n"
                  "4):{stage4}（决赛)\n"
                  "<size=25>2、比赛规则:</size>\n"
                  "1):比赛为{games}局{needed}胜制\n"
                  "2):进入{finalists}强以后，玩家无法再更改阵容\n"
                  "3):玩家当前所穿戴装备，为比赛时战斗属性\n"
                  "<size=25>3、猜测规则:</size>\n"
                  "1):玩家选择参赛玩家，点击后打开猜测界面\n"
                  "2):玩家可以消耗擂台积分，对当前玩家进行猜测，如果当前玩家晋级则获得两倍奖励\n"
                  "3):玩家可以通过切换榜单，对其他榜单玩家进行猜测\n"
                  "4):如果所猜测玩家没有晋级，则无法获得任何奖励，并不返还消耗积分\n"
                  "5):每个榜单，每个赛段，玩家只允许进行一次猜测\n"
                  "<size=25>4、奖励规则:</size>\n"
                  "1):进入{finalists}强玩家，获得对应榜单《高手》称号（限时）\n"
                  "2):对于获得榜单第一的玩家，则额外获得对应榜单《榜首称号》\n"
                  "3):每场战斗获胜+{points}分，失败不扣分\n",
                  fmt::arg("stage1", TimeOfStage(1)), fmt::arg("stage2", TimeOfStage(2)),
                  fmt::arg("stage3", TimeOfStage(3)), fmt::arg("stage4", TimeOfStage(4)),
                  fmt::arg("finalists", contestFinalists), fmt::arg("points", pointsOfGame),
                  fmt::arg("games", Numeral(2 * gamesToWin - 1)),
                  fmt::arg("needed", Numeral(gamesToWin))));
}

// Replays a fight of the match. Then opens the menu of all contests (DongFa), and these finals.
void LeiTaiResultPanel::OnGameClick(int game) {
  if (!info.id01 || !info.id02) return MessageManger::Show("战斗轮空");
  const StartedFight fight = Fights::OnLeiTaiSaiPkBtnClick(ContestFight::Replay, info.id01,
                                                           info.id02, GroupOnPage(), game);
  if (!fight) return;
  Hide();
  fight.Watch(UIActionPanelCallType::DongFa, /*param=*/{},
              {&Model(), [] { LeiTaiJinJieSaiPanel::Instance().Show(); }});
}

}  // namespace

// Shows the finals of one group in one week's contest.
void LogicModel::STocUpdateLeiTaiSaiAllInfos(const TocUpdateLeiTaiSaiAllInfos& reply) {
  if (Awaits<TosUpdateLeiTaiSaiAllInfos>()) return;  // the player has chosen another group since
  auto& player = *PlayerInfoForSocket::_instance;
  player.LeiTaiMembers = reply.members;
  player.LeiTaiInfos = reply.infos;
  player.LeiTaiState = reply.state;
  player.LeiTaiParams = {reply.type, reply.index};
  auto& bets = player.LeiTaiYaBaos[reply.type];
  bets.clear();  // They may belong to another week.
  for (const LeiTaiSaiYaBaoInfo& bet : reply.myYaBaos) bets[bet.fightMode].push_back(bet);
  LeiTaiJinJieSaiPanel::Instance().Show();
}

void RegisterFinals() {
  MyLauncher::Add<LeiTaiJinJieSaiPanel>("LeiTaiJinJieSaiPanel", "仙道大会");
  MyLauncher::Add<LeiTaiResultPanel>("LeiTaiResultPanel", "战况");
  MyLauncher::Add<LeiTaiCaiCePanel>("LeiTaiCaiCePanel", "猜测");
}
