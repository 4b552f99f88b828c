// How often the player can enter the ruins with a team, and his rewards.

#include "sandbox/teams/expeditions.h"

#include <algorithm>

#include "config/csvmanager.h"
#include "config/ruinsrows.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/expeditions.h"
#include "rules/goods.h"
#include "sandbox/attempts.h"
#include "sandbox/drops.h"
#include "sandbox/map/castles.h"
#include "sandbox/social/mails.h"

using namespace GameServerMessage;
using namespace QuorinProto;

MESSAGE(Expedition, OPT(1, team), REP(2, points), OPT(3, othersMovedAt), REP(4, sentAway));
MESSAGE(Application, REQ(1, teamID), REQ(2, answerAt));
MESSAGE(Explorer, REP(1, castles), REP(2, applications), OPT(3, teamID), REP(4, points),
        REP(5, bought));

namespace {

constexpr int32_t timesADay = 1;

// Returns what the player can claim for a place that his team has passed. It counts as claimed now.
std::vector<ItemInfo> ClaimPoint(GameServer& server, const Player& player,
                                 const Expedition& expedition, int32_t index) {
  const Team& team = *expedition.team;
  const YiJiTanXianData& ruin = RuinWith(server, team.fubenID);
  int32_t& claims = ProgressOf(player, ruin).pointTotalRewardTimes.at(size_t(index));
  MultipleInstanceYiJiPointInfo& own = OwnPoint(player, index);
  const bool isPassed = index < team.curPoint;
  const bool hasTooMany = ruin.maxTimes > 0 && claims >= ruin.maxTimes;
  if (!isPassed || hasTooMany || own.rewardFlag) return {};
  ++claims;
  own.rewardFlag = 1;
  const YiJiPointData& point = PointOf(server, team, index);
  std::vector<ItemInfo> items = Draw(server.tables, server.dice, point.dropID01);
  const std::vector<ItemInfo> rareItems = Draw(server.tables, server.dice, point.dropID02);
  if (!rareItems.empty()) own.item = rareItems.back();
  items.insert(items.end(), rareItems.begin(), rareItems.end());
  return items;
}

// Returns all that the player can still claim on this expedition. It counts as claimed now.
std::vector<ItemInfo> Unclaimed(GameServer& server, const Player& player,
                                const Expedition& expedition) {
  std::vector<ItemInfo> due;
  if (expedition.team->startTime < 1) return due;
  for (int32_t index = 0; index < expedition.team->curPoint; ++index)
    for (const ItemInfo& item : ClaimPoint(server, player, expedition, index)) AddUp(due, item);
  return due;
}

// Returns the captain's next reward, and counts it as claimed.
const std::vector<ItemInfo>& ClaimNextOfCaptain(CastleYiJiInfo& progress) {
  const int32_t step = ++progress.leaderRewardStep;
  return rewardsOfCaptain[std::clamp<int32_t>(step, 1, std::size(rewardsOfCaptain)) - 1];
}

// Returns the captain's reward for this third of the way. He must claim them one after the other.
std::vector<ItemInfo> ClaimOfCaptain(Visit& visit, const YiJiTanXianData& ruin, int32_t step) {
  CastleYiJiInfo& progress = ProgressOf(visit.player, ruin);
  if (step != progress.leaderRewardStep + 1 || step > progress.leaderStep) throw Refusal{};
  return ClaimNextOfCaptain(progress);
}

// Lets the player enter a ruin and claim its rewards again. He keeps attempts that he has bought.
void ResetProgress(Explorer& own, CastleDetailsInfo& ruin) {
  CastleYiJiInfo& progress = *ruin.yiJiInfo;
  int32_t& boughtAttempts = FindOrAdd(own.bought, &ItemInfo::id, ruin.id).count;
  FillUp(progress.times, timesADay, boughtAttempts);
  const std::vector<int32_t> noClaims(progress.pointTotalRewardTimes.size());
  progress = {.times = progress.times, .pointTotalRewardTimes = noClaims};
}

// Returns the rewards that a reset of the player's progress would cost him. They count as claimed.
std::vector<ItemInfo> ClaimBeforeReset(GameServer& server, const Player& player) {
  std::vector<ItemInfo> due;
  const Expedition* last = ExpeditionOf(server, player);
  // As long as his last expedition runs, he can still claim its rewards himself.
  if (last && IsTimeUp(server, *last->team)) due = Unclaimed(server, player, *last);
  for (CastleDetailsInfo& ruin : player.Of<Explorer>().castles)
    for (const ItemInfo& item : ClaimAllOfCaptain(*ruin.yiJiInfo)) AddUp(due, item);
  return due;
}

// Lets the player enter all ruins again. Rewards that he hasn't claimed come by mail.
void BeginAnew(GameServer& server, Player& player) {
  const std::vector<ItemInfo> unclaimed = ClaimBeforeReset(server, player);
  Explorer& own = player.Of<Explorer>();
  for (CastleDetailsInfo& ruin : own.castles) ResetProgress(own, ruin);
  // Keeps only ruins with bought attempts. The others are as if he had never been there.
  std::erase_if(own.castles, [](auto& ruin) { return ruin.yiJiInfo->times == timesADay; });
  if (!unclaimed.empty())
    SendMail(player, server.now(), "遗迹探险", "探险所得，尚未领取，特此送上。", unclaimed);
}

void TellOfRuins(Visit& visit) {
  for (const auto [id, ruin] : visit.server.tables.yiJiTanXianDatas) TellProgress(visit, *ruin);
  if (const Expedition* own = ExpeditionOf(visit)) Tell(visit, *own->team, TeamPart::Whole);
}

// Lets the player claim his reward for one place of the ruin, for all places, or as the captain.
void Claim(Visit& visit, const TosMultipleInstanceYiJiPointReward& ask,
           TocMultipleInstanceYiJiPointReward& reply) {
  using namespace ExpeditionReward;
  const YiJiTanXianData& ruin = RuinWith(visit.server, ask.yijiID);
  if (ask.type == OfCaptain) {
    reply.items = ClaimOfCaptain(visit, ruin, ask.index);
  } else {
    const Expedition& expedition = Running(visit);
    const int32_t placeCount = ruin.Tail();
    const bool isForOnePlace = ask.type == OfPoint;
    for (int32_t place = 0; place < placeCount; ++place) {
      if (isForOnePlace && place != ask.index) continue;
      for (const ItemInfo& item : ClaimPoint(visit.server, visit.player, expedition, place))
        reply.items.push_back(item);
    }
    if (isForOnePlace && reply.items.empty()) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  }
  visit.Give(reply.items);
  TellProgress(visit, ruin);
}

void BuyAttempt(Visit& visit, const TosBuyFuBenTimes& ask, TocBuyFuBenTimes&) {
  const YiJiTanXianData& ruin = RuinWith(visit.server, ask.fubenID);
  visit.Take(Goods::magicKey);
  ++ProgressOf(visit.player, ruin).times;
  AddUp(visit.player.Of<Explorer>().bought, {.id = ruin.castleID, .count = 1});
  TellProgress(visit, ruin);
}

constexpr int32_t supplies = 521;

// Uses an item that lets the player enter all ruins again today.
void UseSupplies(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  constexpr int32_t notUsed = 1645;  // the error code if no ruin is used up today
  const auto isUsedUp = [](const CastleDetailsInfo& castle) { return castle.yiJiInfo->times < 1; };
  if (std::ranges::none_of(visit.player.Of<Explorer>().castles, isUsedUp)) throw Refusal{notUsed};
  visit.Take(supplies);
  BeginAnew(visit.server, visit.player);
  for (const auto [id, ruin] : visit.server.tables.yiJiTanXianDatas) TellProgress(visit, *ruin);
}

}  // namespace

const YiJiTanXianData& RuinWith(const GameServer& server, int32_t id) {
  const YiJiTanXianData* ruin = server.tables.yiJiTanXianDatas.Find(id);
  if (!ruin) throw Refusal{RET_MULTIPLEINSTANCE_CANNOTFINDCONFIG};
  return *ruin;
}

const YiJiPointData& PointOf(const GameServer& server, const Team& team, int32_t index) {
  return server.tables.yiJiPointDatas[RuinWith(server, team.fubenID).GetNewPointID(index)];
}

// Returns the player's progress in a ruin. If he has none yet, it begins now.
CastleYiJiInfo& ProgressOf(const Player& player, const YiJiTanXianData& ruin) {
  std::vector<CastleDetailsInfo>& castles = player.Of<Explorer>().castles;
  for (CastleDetailsInfo& castle : castles)
    if (castle.id == ruin.castleID) return *castle.yiJiInfo;
  CastleYiJiInfo fresh{.times = timesADay};
  fresh.pointTotalRewardTimes.resize(size_t(ruin.Tail()));  // Tail(): how many places it has
  return *castles.emplace_back(CastleDetailsInfo{.id = ruin.castleID, .yiJiInfo = fresh}).yiJiInfo;
}

void TellProgress(Visit& visit, const YiJiTanXianData& ruin) {
  ProgressOf(visit.player, ruin);  // begins it if there is none yet
  visit.Push(TocGetCastleDetailInfo{
      .id = ruin.castleID, .info = DetailsOf(visit.server.tables, visit.player, ruin.castleID)});
}

Expedition& Running(Visit& visit) {
  Expedition* expedition = ExpeditionOf(visit);
  if (!expedition || expedition->team->startTime < 1)
    throw Refusal{RET_MULTIPLEINSTANCE_YOUNOTHAVETEAM};
  return *expedition;
}

// Sends the player his team's state. `part` (a TeamPart) says what the client must update.
void Tell(Visit& visit, const Team& team, int32_t part, std::vector<RoomYiJiEvent> newEvents) {
  Team info = team;
  RenewMember(visit, info);
  info.updateType = part;
  // With the whole team, the client gets all saved events. Otherwise it adds the new ones to them.
  if (part != TeamPart::Whole) info.events = std::move(newEvents);
  // The header has no captain's key. The client takes it only from messages about the whole team.
  if (part == TeamPart::Header) info.leaderKey.clear();
  visit.Push(TocSelfMultipleInstanceTeamInfo{
      .info = info, .bKuaFu = true, .fubenTypeFlag = TeamFor::Ruins});
}

std::vector<ItemInfo> ClaimAllOfCaptain(CastleYiJiInfo& progress) {
  std::vector<ItemInfo> due;
  while (progress.leaderRewardStep < progress.leaderStep)
    for (const ItemInfo& item : ClaimNextOfCaptain(progress)) AddUp(due, item);
  return due;
}

void WithPlayersOf(GameServer& server, const Team& team, const std::function<void(Visit&)>& work) {
  for (const Member& member : team.users) server.WithPlayerIfReal(member.userID, work);
}

void TellMembers(GameServer& server, const Team& team, int32_t part,
                 const std::vector<RoomYiJiEvent>& newEvents) {
  WithPlayersOf(server, team, [&](Visit& his) { Tell(his, team, part, newEvents); });
}

MultipleInstanceYiJiPointInfo& OwnPoint(const Player& player, int32_t index) {
  MultipleInstanceYiJiPointInfo& point =
      FindOrAdd(player.Of<Explorer>().points, &MultipleInstanceYiJiPointInfo::index, index);
  point.bossInfo.Make();  // has no effect if there is one
  return point;
}

void SendUnclaimed(Visit& visit, const Expedition& expedition) {
  const std::vector<ItemInfo> due = Unclaimed(visit.server, visit.player, expedition);
  if (!due.empty()) SendMail(visit, "遗迹探险", "队伍已散，道友尚有所得未取，随信送上。", due);
}

const CastleYiJiInfo* ExplorationOf(const Player& player, int32_t castle) {
  for (const CastleDetailsInfo& each : player.Of<Explorer>().castles)
    if (each.id == castle) return &*each.yiJiInfo;
  return nullptr;
}

// Registers the handlers of requests about expeditions, in which a team explores a ruin.
void AnswerExpeditions(GameServer& server) {
  server.AtNewDay([&](Player& player) { BeginAnew(server, player); });
  server.AtLogin(TellOfRuins);
  server.On(Claim);
  server.On(&TosBuyFuBenTimes::fubenTypeFlag, TeamFor::Ruins, BuyAttempt);
  server.On(&TosUsePackageItem::configID, supplies, UseSupplies);
}
