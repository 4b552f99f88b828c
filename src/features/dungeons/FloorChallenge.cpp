/*
 * Answers questions about one tower, chosen by its id, and sends the player's requests for it. The
 * floors and monsters come from the tables, and the progress from Player(). The methods named Why
 * return a reason against an action, or an empty text if nothing speaks against it; the actions
 * show that reason and stop, or else go on to a question or a request. Resets and purchases are
 * checked before the question and again after the answer.
 */
#include "features/dungeons/FloorChallenge.h"

#include "config/menpai.h"
#include "config/monster.h"
#include "config/vip.h"
#include "features/combat/Adventure.h"
#include "features/combat/Fights.h"
#include "player/records/PaihangItem.h"
#include "rules/posts.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

struct RankKey {
  CmdRankType type;
  int root;
};

RankKey RankOf(int tower) {
  if (tower == towerOfImmortals) return {VQRANKTYPE_CHALLENGE7, 1};
  // The ranking types must follow one another in the order of the towers: tower 3 gets
  // VQRANKTYPE_CHALLENGE1 + 2. Other towers get the empty type, which HasRanking takes as a sign
  // that there is no ranking.
  const bool hasRanking = tower >= 1 && tower <= homeTowers;
  return {hasRanking ? CmdRankType(VQRANKTYPE_CHALLENGE1 + tower - 1) : CmdRankType(), 0};
}

bool IsOfSect(int tower) {
  for (const auto [id, ground] : Tables().jindiData)
    if (ground->challengeID == tower) return true;
  return false;
}

}  // namespace

bool FloorChallenge::Exists() const {
  return Tables().challengeData.Find(id);
}

const ChallengeData& FloorChallenge::Row() const {
  return Tables().challengeData[id];
}

const ChallengeServerData& FloorChallenge::State() const {
  // A tower without a record counts as one that the player has just begun, on floor 1. The object
  // is static because the method returns a reference to it.
  static const ChallengeServerData unknown{.currentFloor = 1};
  const auto& states = Player().challengeServerData;
  return states.contains(id) ? *states.at(id) : unknown;
}

std::string FloorChallenge::BestText() const {
  const int best = State().historyFloor;
  return best < 1 ? "尚无记录" : fmt::format("第{}层", best);
}

std::string FloorChallenge::WeekText() const {
  const int floors = State().weekTotalFloor;
  return floors < 1 ? "尚无记录" : fmt::format("{}层", floors);
}

int FloorChallenge::Floors() const {
  return static_cast<int>(Tables().mapData[Row().mapID].combatPointIDs.size());
}

const CombatPoint& FloorChallenge::Point(int floor) const {
  const std::vector<int32_t>& points = Tables().mapData[Row().mapID].combatPointIDs;
  // Floors count from 1 and the list from 0. With 50 floors, floor 51 gives the last point, at
  // index 49, and floor 0 gives the first. The tower needs at least one floor, since std::clamp
  // requires a lower bound that isn't above the upper one.
  return Tables().combatPoint[points.at(static_cast<size_t>(std::clamp(floor, 1, Floors()) - 1))];
}

const Monster* FloorChallenge::Boss() const {
  const std::vector<int32_t>& monsters = NextPoint().monsteridArray;
  // The first monster in the list counts as the boss, and a point without monsters gives null.
  return monsters.empty() ? nullptr : Tables().monster.Find(monsters[0]);
}

const ChallengeNumberOneRankInfo& FloorChallenge::Ranking() const {
  static const ChallengeNumberOneRankInfo unknown;
  const auto& rankings = Player().challengeNumberOneRankInfo;
  const auto known = rankings.find(RankOf(id).type);
  // HasRanking is tested too, so that an entry stored under the empty type can't pass for this
  // tower's ranking.
  return HasRanking() && known != rankings.end() ? *known->second : unknown;
}

int FloorChallenge::Place() const {
  // The week's floors come first: without any, the stored rank doesn't matter.
  return State().weekTotalFloor < 1 ? notRanked : Ranking().myRankNum;
}

int FloorChallenge::PurchasesLeft() const {
  const VipData* vip = Tables().vipData.Find(Player().vipLevel);
  const int bought = IsOfImmortals() ? Player().xiantiaozhanBuy : Player().tiaozhanBuyTimes;
  // An unknown VIP level allows no purchases. The lower bound of 0 matters if more was bought than
  // the level allows: 2 allowed and 3 bought give 0, not -1.
  return std::max((vip ? vip->tiaozhanTimes : 0) - bought, 0);
}

StartedFight FloorChallenge::Fight() const {
  const std::string why = WhyNoFight();
  if (why.empty()) return Fights::OnTiaozhanBtnClick(id);
  MessageManger::Show(why);
  // Tells the caller that no fight has begun.
  return StartedFight(false);
}

std::string FloorChallenge::WhyNoFight() const {
  return Player().CheckMaxFloor(id) ? "已经通过最高层，请重置后再来" : "";
}

void FloorChallenge::Sweep() const {
  if (Adventure::Manner() == CombatManner::Challenge)
    return MessageManger::Show("正在挑战中，无法扫荡");
  if (const std::string why = WhyNothingSwept(); !why.empty()) return MessageManger::Show(why);
  Model().CTosSaoDangFuBen(VQINSTANCETYPE_CHALLENGE, id).ShowMask();
}

// Returns why the player can't take the tower's rewards without fighting, or an empty text. Only
// the towers of a sect have conditions for that.
std::string FloorChallenge::WhyNoSweep() const {
  if (!IsOfSect(id)) return "";
  if (Player().menpaiJobIndex < Post::innerDisciple) return "内门弟子以上职位方可进行扫荡！";
  const bool hasPrivileges = Player().tiaozhanTequan && Player().kuaisuTiaozhanTequan;
  return hasPrivileges ? "" : "须先学会《连战心得》《登塔如飞》，方可扫荡！";
}

std::string FloorChallenge::WhyNothingSwept() const {
  const std::string why = WhyNoSweep();
  // The condition covers both tests before the question mark. So a reason from WhyNoSweep is
  // passed on, an empty text means that a sweep is possible, and the message appears only if
  // nothing but the finished floors prevents it.
  return !why.empty() || CanSweep() ? why : "已扫荡到历史最高层";
}

std::string FloorChallenge::WhyNoReset() const {
  if (State().currentFloor <= 1) return "尚在第一层，无需重置";
  return State().leftChongzhiTimes < 1 ? "可重置次数不足，无法重置" : "";
}

// Sets the player back to the foot of the tower, so that he can climb it again.
void FloorChallenge::Reset() const {
  if (Adventure::Manner() == CombatManner::Challenge) {
    // The stage only selects the message; the reset is refused either way.
    const bool isFighting = Adventure::_instance->Now() == Adventure::Stage::Fighting;
    return MessageManger::Show(isFighting ? "正在挑战中，无法重置" : "即将挑战，无法重置");
  }
  if (const std::string why = WhyNoReset(); !why.empty()) return MessageManger::Show(why);
  // A reset far below the player's best floor is a waste, so he is asked to type a word before it.
  // The dialog doesn't check what he types.
  const bool isFarBelowBest = State().currentFloor < State().historyFloor - 1;
  // One floor below the best doesn't count as far: with a best of 20, floor 19 leads straight to
  // the question, and floor 18 to the warning first.
  if (!isFarBelowBest) return AskReset();
  const std::string warning = "确定重置当前的挑战层数吗？您当前的层数还没有达到历史最大层数。";
  const char* request = IsOfImmortals() ? "如果确定，请输入确定！" : "（如果是请输入 确认 ）";
  SureDealPanel::Show("tiaozhanChongZhi", {&Model(), [tower = *this] { tower.AskReset(); }},
                      warning + request);
}

// Asks whether to reset the tower. While the question is open, the conditions can change.
void FloorChallenge::AskReset() const {
  // This changes only the wording of the question; the request sent is the same.
  const char* sweeps = WhyNoSweep().empty() ? "，并且自动挑战到当前最高层数" : "";
  // The lambda holds a copy of the tower, since this object may be gone by the time the player
  // answers.
  const auto reset = [tower = *this] {
    if (const std::string why = tower.WhyNoReset(); !why.empty()) return MessageManger::Show(why);
    Model().CTosTiaoZhanFuBenChongZhi(tower.id).ShowMask();
  };
  SureDialoguePanel::Show(
      "重置挑战", fmt::format("确定重置当前的挑战层数吗？重置会消耗一次重置次数{}。", sweeps),
      {&Model(), reset});
}

// Asks whether to buy a reset. While the question is open, the conditions can change.
void FloorChallenge::BuyReset() const {
  if (const std::string why = WhyNoPurchase(); !why.empty()) return MessageManger::Show(why);
  const auto buy = [tower = *this] {
    if (const std::string why = tower.WhyNoPurchase(); !why.empty())
      return MessageManger::Show(why);
    Model().CTosBuyTiaoZhanChongZhiTimes(tower.id).ShowMask();
  };
  SureDialoguePanel::Show("挑战购买",
                          fmt::format("是否愿意花费{}灵石购买1次挑战重置次数？", towerResetPrice),
                          {&Model(), buy});
}

std::string FloorChallenge::WhyNoPurchase() const {
  if (PurchasesLeft() < 1) return "可购买次数不足，请提升会员等级后再来";
  // Resets can't be hoarded: the player has to use up those he has before he can buy another.
  if (State().leftChongzhiTimes >= 1) return "重置次数为0方可进行购买";
  return Player().diamond < towerResetPrice ? "灵石不足，无法增加次数" : "";
}

bool FloorChallenge::CanSweep() const {
  return !Player().CheckCurrentMaxFloor(id);
}

bool FloorChallenge::HasRanking() const {
  return RankOf(id).type != CmdRankType();
}

void FloorChallenge::AskRanking() const {
  // Expects a tower for which HasRanking is true, as the key has the empty type otherwise.
  const RankKey key = RankOf(id);
  Model().CTosGetRankInfo(key.type, key.root, 2).ShowMask();
}
