// Panels for an expedition through a ruin: news, chat and rewards. expeditionmap.cpp has the map.

#include <ranges>

#include "config/ability.h"
#include "config/boss.h"
#include "config/ruinsrows.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "features/social/ChatBox.h"
#include "features/teams/expedition.h"
#include "features/teams/teams.h"
#include "model/checkedrequests.h"
#include "net/Answers.h"
#include "player/OfRole.h"
#include "player/records/YiJiTeamData.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/lines.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/expeditions.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns the line of the news about something that a member of the team has done.
std::string Describe(const YiJiEvent& event, int ruin) {
  using namespace ExpeditionEvent;
  const YiJiPointData* point = PointOf(ruin, event.param1);
  const std::string who = PlayerName(event.actorName);
  const std::string where = point ? point->name : "";
  switch (event.eventType) {
    case Attack: {
      const BossData* boss = point ? Tables().bossData.Find(point->bossID) : nullptr;
      return fmt::format("{}攻击{}造成{}伤害", who, boss ? boss->name : "",
                         ToolManager::NumShow(event.dmg));
    }
    case TakeEye:
      return fmt::format("{}占领了{}阵眼", who, where);
    case ChooseEffect: {
      const Ability* effect = Tables().abilityData.Find(event.param2);
      return fmt::format("{}在{}阵眼选择了{}效果", who, where, effect ? effect->name : "");
    }
    default:
      return "";
  }
}

// The team's chat messages. The box has no input field, because YiJiDongTaiPanel has one.
class RuinsChat final : public ChatBox {
 public:
  RuinsChat() : ChatBox(Chats::ruins, true, {}) { ShowInput(false); }
};

// The panel with the news and the chat of the player's team, and the boss that it is fighting now.
class YiJiDongTaiPanel final : public SinglePanel<YiJiDongTaiPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Ruins});
    Notifier::Reg("all anew", {this, &YiJiDongTaiPanel::OnReconnect});
  }
  void ShowBoss(const YiJiTeamData* team);
  void OnSendBtnClick();
  void OnReconnect() { TakeBackLost(input, std::exchange(said, "")); }

  Nested<BossCard> card{this, "HpInfo"};
  TextLog log{this, "events", 50, News()};  // adds its lines to News()
  Label quiet{this, "quiet"};
  Nested<RuinsChat> chat{this, "chat"};
  Input input{this, "chatInput/#InputField", &YiJiDongTaiPanel::OnSendBtnClick, "说点什么……"};
  Button sendBtn{this, "chatInput/sendBtn", &YiJiDongTaiPanel::OnSendBtnClick, "发送"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};

  std::string said;  // what the player has written last, until it arrives
};

// Describes the team's new events in the log, which keeps its lines in News().
void YiJiDongTaiPanel::UpdateShow() {
  const auto& team = Player().multipleInstanceTeamData;
  ShowBoss(team.get());
  while (team && !team->events.empty()) {
    log.Add(Describe(team->events.front(), team->fubenID));
    team->events.pop_front();
  }
  quiet.SetActive(News().empty());
}

// Returns how many hit points the boss in the team's way has left, or nothing if that isn't known.
std::optional<int64_t> KnownHp(const YiJiTeamData& team) {
  // leftHp is 0 if the newest event wasn't an attack on this boss. But a team that has passed all
  // places (curPoint counts them) still sees the last boss, who is dead.
  const bool hasPassedAll = team.TanXianData && team.curPoint >= team.TanXianData->Tail();
  return team.leftHp > 0 || hasPassedAll ? std::optional(team.leftHp) : std::nullopt;
}

// Shows the boss who is in the team's way now. At the end of the ruin, this is the last one, dead.
void YiJiDongTaiPanel::ShowBoss(const YiJiTeamData* team) {
  const YiJiPointData* point = team ? PointOf(team->fubenID, team->curPoint) : nullptr;
  if (!point) return card->Clear("队伍尚未出发", "遗迹");
  const BossData* boss = Tables().bossData.Find(point->bossID);
  if (!boss) return card->Clear(point->name, "阵眼");  // nobody guards it: the team occupies it
  card->Show(*boss, {.hp = KnownHp(*team), .name = point->name + "·" + boss->name});
}

// The message isn't added to the chat here, because the server sends it back.
void YiJiDongTaiPanel::OnSendBtnClick() {
  const std::string text = input.GetText();
  if (IsBlank(text)) return MessageManger::Show("输入内容为空！");
  if (IsBlockedLine(text)) return;
  Model()
      .CTosTextInfos(VQTEXTINFOTYPE_TEAM, text, /*receiveActorID=*/0, ChatLine::RuinsTeam,
                     /*bKuaFu=*/true, {})
      .Then({this, [this] { said.clear(); }});
  said = text;  // if the connection breaks before it arrives, OnReconnect puts it back
  input.SetText("");
}

// A row with a reward that a team's captain gets after a third of the way through a ruin.
class CaptainRewardItemUI final : public Component {
 public:
  // Shows one of the captain's three rewards. `step` is its number, from 1.
  void SetInfo(const std::vector<ItemInfo>& items, int step, const std::string& state) {
    constexpr const char* numbers[] = {"Ⅰ", "Ⅱ", "Ⅲ"};
    text.SetText("进度奖励{}： 完成进度  {}", numbers[step - 1], state);
    for (int place = 1; place <= 3; ++place) {
      const bool isThere = place <= std::ssize(items);
      icons[place].SetActive(isThere);
      if (!isThere) continue;
      const ItemInfo& item = items[size_t(place - 1)];
      icons[place].Show(Tables().inventory[item.id], item.count);
    }
  }

 private:
  Label text{this, "title"};
  Many<ItemIcon> icons{this, "items/icon1", 3};
};

// The panel with the rewards for the captain who leads a team through a ruin.
class LeardRewardPanel final : public BaseUI {
  static constexpr int steps = std::size(rewardsOfCaptain);

  void OnCreate() override { UpdateOn({PlayerChange::Ruins}); }
  void OnUpdateShow(Any, Args) override;
  static std::string WhyNoReward();
  void OnBtnGetClick();

  Label title{this, "#title"};
  Rows<CaptainRewardItemUI> rewards{this, "list"};
  Button btnGet{this, "#btnGet", &LeardRewardPanel::OnBtnGetClick, "领奖",
                &LeardRewardPanel::WhyNoReward};
};

// Shows the captain's rewards for leading his team. He claims them one after the other.
void LeardRewardPanel::OnUpdateShow(Any, Args) {
  const auto& team = Player().multipleInstanceTeamData;
  const CastleYiJiInfo* progress = team ? ProgressIn(team->fubenID) : nullptr;
  const int reached = progress ? progress->leaderStep : 0;
  const int claimed = progress ? progress->leaderRewardStep : 0;
  title.SetText("遗迹<{}>队长带人奖励", team ? PlayerName(team->name) : std::string());
  const auto stateOf = [=](int step) {
    if (step <= claimed) return TextManager::SetRedColor("已领奖");
    if (step <= reached) return TextManager::SetColor("已完成", ColorMySelf::Green);
    return fmt::format("{}/{}", reached, step);
  };
  rewards.Fill(std::views::iota(1, steps + 1), [&](CaptainRewardItemUI& row, int step) {
    row.SetInfo(rewardsOfCaptain[step - 1], step, stateOf(step));
  });
  // After the last reward, the button keeps its caption, and a tap says that none is left.
  const bool isAllClaimed = claimed >= steps, isNextReady = claimed < reached;
  btnGet.SetText(isAllClaimed || isNextReady ? "领奖" : "未完成");
}

std::string LeardRewardPanel::WhyNoReward() {
  const auto& team = Player().multipleInstanceTeamData;
  const CastleYiJiInfo* progress = team ? ProgressIn(team->fubenID) : nullptr;
  if (progress && progress->leaderRewardStep >= steps) return "奖励已领完";
  return progress && progress->leaderStep > progress->leaderRewardStep ? "" : "没有奖励可领取";
}

// Claims the captain's next reward. Only the captain can do this.
void LeardRewardPanel::OnBtnGetClick() {
  const auto& team = Player().multipleInstanceTeamData;
  const CastleYiJiInfo* progress = team ? ProgressIn(team->fubenID) : nullptr;
  if (!progress || team->leaderKey != Player().actorKey()) return;
  Model()
      .CTosMultipleInstanceYiJiPointReward(team->fubenID, progress->leaderRewardStep + 1,
                                           ExpeditionReward::OfCaptain)
      .ShowMask();
}

// The panel of a place in a ruin that players can occupy (zhenyan).
class YiJiZhenYanPanel final : public SinglePanel<YiJiZhenYanPanel> {
 public:
  using Panel::Show;
  void Show(const MultipleInstanceYiJiPointInfo& info) {
    _info = info;
    Panel::Show();
  }
  void UpdateShow() override;

 private:
  Label name{this, "HpInfo/#name"};
  Label desc{this, "HpInfo/#desc"};
  Label words{this, "OhterInfo/#bossDesc"};
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};

  MultipleInstanceYiJiPointInfo _info;
};

// Returns the name of a player who may belong to another team. Then only his server is known.
std::string NameOfHolder(const std::string& actorKey) {
  if (const auto& team = Player().multipleInstanceTeamData)
    for (const YiJiUserData& member : team->users)
      if (member.actorKey == actorKey) return PlayerName(member.name);
  return fmt::format("s{}的道友", ToolManager::GetServerID(actorKey));
}

// Shows an eye (阵眼), a place in the ruin that a player can guard, and who guards it now.
void YiJiZhenYanPanel::UpdateShow() {
  const auto& team = Player().multipleInstanceTeamData;
  const YiJiPointData* point = team ? PointOf(team->fubenID, _info.index) : nullptr;
  name.SetText(point ? point->name : "阵眼");
  words.SetText(point ? point->desc : "");
  const std::string& holder = _info.zhenyanPlayerKey;
  if (holder.empty())
    desc.SetText("无人守护");
  else if (holder == Player().actorKey())
    desc.SetText("由你守护");
  else
    desc.SetText("由" + NameOfHolder(holder) + "守护");
}

}  // namespace

TextLog::Lines& News() {
  static OfRole<TextLog::Lines> lines;
  return *lines;
}

void LogicModel::STocActorMultipleInstanceYiJiPointInfo(
    const TocActorMultipleInstanceYiJiPointInfo& reply) {
  const YiJiPointData* point = PointOf(reply.yijiFubenID, reply.index);
  if (!reply.info || !point) return;
  using namespace PointKind;
  MultipleInstanceYiJiPointInfo info = *reply.info;
  info.index = reply.index;
  const bool isAlive = info.bossInfo && info.bossInfo->leftHP > 0;
  const bool isEye = point->type == Eye || (point->type == GuardedEye && !isAlive);
  if (!isEye && !info.bossInfo) return;
  // If the panel of this place is already open, Follow updates it. During automatic fights, Follow
  // only saves the state and the panel stays closed, unless the player has tapped the place.
  YiJiTanXianPanel& map = YiJiTanXianPanel::Instance();
  const bool isInView = YiJiBossPanel::_instance && YiJiBossPanel::_instance->Shows(info.index);
  if (map.baotuFight || isInView) YiJiBossPanel::Instance().Follow(info);
  if ((!std::exchange(map.bForceShowYiJiBoss, false) && map.baotuFight) || isInView) return;
  if (isEye)
    YiJiZhenYanPanel::Instance().Show(info);
  else
    YiJiBossPanel::Instance().Show(info);
}

void LogicModel::STocMultipleInstanceYiJiPointReward(
    const TocMultipleInstanceYiJiPointReward& reply) {
  using namespace ExpeditionReward;
  if (!reply.isSuccess) return;
  if (reply.type == OfAll && reply.items.empty()) return MessageManger::Show("没有可领取的奖励！");
  // Closes the panel of this place, unless the player has opened another one in the meantime.
  if (const auto& page = YiJiBossPanel::_instance;
      reply.type == OfPoint && page && page->Shows(reply.index))
    page->Hide();
  if (reply.type == OfCaptain) {
    if (CastleYiJiInfo* progress = ProgressIn(reply.yijiID))
      progress->leaderRewardStep = reply.index;
    Notifier::Notify(PlayerChange::Ruins);
  }
  if (reply.type != OfPoint) MessageManger::Show("领取成功！");
  MessageManger::ShowInventory(reply.items);
}

// Registers the pages about the team's expedition, and shows the team's messages on its map.
void RegisterExpeditionNews() {
  MyLauncher::Add<YiJiDongTaiPanel>("YiJiDongTaiPanel", "遗迹动态");
  MyLauncher::Add<LeardRewardPanel>("LeardRewardPanel", "队长奖励");
  MyLauncher::Add<YiJiZhenYanPanel>("YiJiZhenYanPanel", "阵眼");
  Answers<TocTextInfos>::On({VQTEXTINFOTYPE_TEAM}, [](const TocTextInfos& line) {
    if (YiJiTanXianPanel::_instance) YiJiTanXianPanel::_instance->SetListText(line);
  });
}
