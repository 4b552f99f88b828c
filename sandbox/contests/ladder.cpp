#include "rules/ladder.h"

#include <algorithm>

#include "player/CharacterData.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t freeFights = 10, noPlace = -1;
constexpr size_t placesInAll = 12, offeredOpponents = 5;

// The ranking in which the player competes. For each place, `holders` contains the id of a player,
// or 0 if nobody has this place. `since` contains the time when he got it.
struct Ladder : wire::Message {
  int32_t rankType{};
  std::vector<int32_t> holders, since;
  int32_t boughtFights{};  // how many he had bought and not used when the day began
  bool hasChosen{};        // whether he has chosen the heroes who defend his place
  static const wire::Schema schema;
};
MESSAGE(Ladder, OPT(1, rankType), REP(2, holders), REP(3, since), OPT(5, boughtFights),
        OPT(6, hasChosen));

// Returns the player's place (`index`, which can be `noPlace`), his points and his attempts.
ArenaPlaerBaseInfo& StandingOf(const Player& player) {
  return *player.Of<TocSendArenaPlaerBaseInfo>().info;
}

// Unless the player has chosen who defends his place, his present party does.
void GatherDefenders(const Player& player) {
  if (!player.Of<Ladder>().hasChosen) StandingOf(player).charIDs = HeroesOf(player);
}

void TellStanding(Visit& visit) {
  GatherDefenders(visit.player);
  visit.Push(visit.player.Of<TocSendArenaPlaerBaseInfo>());
}

// Fills the ladder with computer-controlled players. They have held their places for a few days.
// The last place stays vacant: it is for the first one whom the player drives from his place.
void Fill(GameServer& server, Ladder& ladder) {
  const auto others = Listed(server, placesInAll - 1, [&](const Player& each) {
    return LadderOf(each.props->JingjieLevel) == ladder.rankType;
  });
  ladder.holders.assign(others.size() + 1, 0);
  ladder.since.assign(others.size() + 1, 0);
  for (size_t place = 0; place < others.size(); ++place) {
    ladder.holders[place] = others[place]->role->ActorID;
    ladder.since[place] = int32_t(server.now()) - int32_t(place + 1) * 24 * 3600;
  }
}

// Returns the ladder for the player's realm. On a new ladder, he begins without a place.
Ladder& CurrentLadder(GameServer& server, Player& player) {
  Ladder& ladder = player.Of<Ladder>();
  const int32_t rankType = LadderOf(player.props->JingjieLevel);
  if (ladder.rankType == rankType) return ladder;
  ladder.rankType = rankType;
  Fill(server, ladder);
  StandingOf(player).rankType = rankType;
  StandingOf(player).index = noPlace;
  return ladder;
}

// Describes a place on the ladder, a ranking in which players fight for each place.
ArenaPaiHangBangInfo DescribePlace(const Visit& visit, const Ladder& ladder, size_t place) {
  ArenaPaiHangBangInfo info;
  if (const int32_t holder = ladder.holders[place]) {
    const Player& player = visit.PlayerWith(holder);
    info = About<ArenaPaiHangBangInfo>(player);
    // Only the player himself can choose who defends his place. The others are computer-controlled.
    const bool isOwn = &player == &visit.player;
    info.charIDs = isOwn ? StandingOf(player).charIDs : HeroesOf(player);
  }
  info.index = int32_t(place);
  info.type = ladder.rankType;
  info.shangbangTime = ladder.since[place];
  return info;
}

// Gives the player this place. Its former holder gets the player's old place or the vacant one.
void TakePlace(Player& player, Ladder& ladder, size_t place, int32_t now) {
  const auto settle = [&](int32_t holder, size_t where) {
    ladder.holders[where] = holder;
    ladder.since[where] = now;
  };
  const int32_t loser = ladder.holders[place];
  settle(player.role->ActorID, place);
  int32_t& own = StandingOf(player).index;
  const auto vacant = std::ranges::find(ladder.holders, 0) - ladder.holders.begin();
  const size_t placeOfLoser = size_t(own == noPlace ? vacant : own);
  if (placeOfLoser < ladder.holders.size()) settle(loser, placeOfLoser);
  own = int32_t(place);
}

// The computer-controlled player one place below attacks the player. If he wins, they swap places.
void DefendPlace(GameServer& server, Player& player, Ladder& ladder) {
  ArenaPlaerBaseInfo& standing = StandingOf(player);
  if (standing.index == noPlace) return;
  const size_t own = size_t(standing.index), below = own + 1;
  if (below >= ladder.holders.size() || !ladder.holders[below]) return;
  const Player& rival = server.PersonWith(ladder.holders[below]);
  GatherDefenders(player);  // his party may have changed
  if (!server.Duel(rival, WithHeroes(player, standing.charIDs)).IsSuccess) return;
  std::swap(ladder.holders[own], ladder.holders[below]);
  ladder.since[own] = ladder.since[below] = int32_t(server.now());
  standing.index = int32_t(below);
}

// The player defends his place and gets points, once for each day that has passed (30 at most).
void DefendDaily(GameServer& server, Player& player, Ladder& ladder) {
  constexpr int32_t pointsPerPlace = 10, mostDays = 30;
  ArenaPlaerBaseInfo& own = StandingOf(player);
  for (int32_t days = std::min(player.daysGone, mostDays); days; --days) {
    DefendPlace(server, player, ladder);
    if (own.index >= 0) own.fengshenPoint += (int32_t(placesInAll) - own.index) * pointsPerPlace;
  }
}

// Begins a new day: the player gets his free fights, and keeps bought ones that he hasn't used.
void BeginDay(GameServer& server, Player& player) {
  Ladder& ladder = CurrentLadder(server, player);
  DefendDaily(server, player, ladder);  // others have attacked him since he last played
  ArenaPlaerBaseInfo& own = StandingOf(player);
  FillUp(own.times, freeFights, ladder.boughtFights, own.buytimes);
  own.buytimes = 0;       // he can buy fights again
  own.mobaiFlag = false;  // he can pay his respects to the first one on the ladder again
}

// The player fights for a place above his own. He gets a vacant place without a fight.
void FightForPlace(Visit& visit, const TosArenaFight& ask, TocArenaFight& reply) {
  Ladder& ladder = CurrentLadder(visit.server, visit.player);
  ArenaPlaerBaseInfo& own = StandingOf(visit.player);
  if (LevelOf(visit.player) < levelForLadder) throw Refusal{RET_FAIL};
  if (own.times < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
  const bool isOnLadder = ask.pos >= 0 && size_t(ask.pos) < ladder.holders.size();
  const bool isAboveHim = own.index < 0 || ask.pos < own.index;
  if (!isOnLadder || !isAboveHim) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  // If somebody else has this place now, sends no fight. Then the client loads the ranking again.
  if (ladder.holders[size_t(ask.pos)] != ask.id) return;
  bool isWon = ask.id == 0;  // the place is vacant
  if (!isWon) {
    reply.fightInfo = visit.server.Duel(visit.player, visit.PlayerWith(ask.id));
    isWon = reply.fightInfo->IsSuccess;
    own.fengshenPoint += isWon ? 20 : 5;
  }
  --own.times;
  if (isWon) TakePlace(visit.player, ladder, size_t(ask.pos), int32_t(visit.server.now()));
  TellStanding(visit);
}

void ShowRanking(Visit& visit, const TosGetArenaRankData& ask, TocGetArenaRankData& reply) {
  const Ladder& ladder = CurrentLadder(visit.server, visit.player);
  TellStanding(visit);  // a new realm may have taken him to another ladder
  if (ask.type != ladder.rankType) throw Refusal{RET_FAIL};
  for (size_t place = 0; place < ladder.holders.size(); ++place)
    reply.paihangs.push_back(DescribePlace(visit, ladder, place));
}

// Lists the places directly above the player's, or the last ones if he has none.
void ListOpponents(Visit& visit, const TosArenaOP&, TocArenaOP& reply) {
  const Ladder& ladder = CurrentLadder(visit.server, visit.player);
  const int32_t own = StandingOf(visit.player).index;
  const size_t end = own < 0 ? ladder.holders.size() : size_t(own);
  for (size_t place = end - std::min(end, offeredOpponents); place < end; ++place)
    reply.paihangs.push_back(DescribePlace(visit, ladder, place));
  TellStanding(visit);
}

// Chooses the heroes who defend the player's place.
void SetDefence(Visit& visit, const TosArenaOP& ask, TocArenaOP&) {
  CheckHeroes(visit.player, ask.charIDs);
  // The main character must be one of them.
  if (!std::ranges::count(ask.charIDs, CharacterData::mainCharacter))
    throw Refusal{RET_OTHER5_YOUHAVENOTSETCHARS};
  StandingOf(visit.player).charIDs = ask.charIDs;
  visit.player.Of<Ladder>().hasChosen = true;
  TellStanding(visit);
}

// The player buys another fight for a place on the ladder.
void BuyAttempt(Visit& visit, const TosArenaOP&, TocArenaOP&) {
  ArenaPlaerBaseInfo& own = StandingOf(visit.player);
  if (own.buytimes >= ladderFightsToBuy) throw Refusal{RET_SHOP_SELFLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, ladderFightPrice);
  ++own.buytimes;
  ++own.times;
  TellStanding(visit);
}

// Once a day, the player gets points for paying his respects to the first one on the ladder.
void WorshipFirst(Visit& visit, const TosArenaOP&, TocArenaOP&) {
  if (!CurrentLadder(visit.server, visit.player).holders[0]) throw Refusal{RET_FAIL};  // vacant
  ArenaPlaerBaseInfo& own = StandingOf(visit.player);
  if (own.mobaiFlag) throw Refusal{RET_SHITU_NOTENOUGHSHITUMOBAI};
  own.mobaiFlag = true;
  own.fengshenPoint += 10;
  TellStanding(visit);
}

}  // namespace

// Registers all that the server does about the ladder, a ranking in which players fight for places.
void AnswerLadder(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    player.Of<TocSendArenaPlaerBaseInfo>().info = ArenaPlaerBaseInfo{
        .id = player.role->ActorID,
        .index = noPlace,
        .fengshenPoint = progress == Progress::Beginner ? 0 : 500};  // so that he can buy something
  });
  server.AtNewDay([&server](Player& player) { BeginDay(server, player); });
  server.AtLogin(TellStanding);
  server.On(ShowRanking);
  server.On(FightForPlace);
  server.On(&TosArenaOP::type, LadderOp::ListOpponents, ListOpponents);
  server.On(&TosArenaOP::type, LadderOp::SetDefence, SetDefence);
  server.On(&TosArenaOP::type, LadderOp::BuyAttempt, BuyAttempt);
  server.On(&TosArenaOP::type, LadderOp::Worship, WorshipFirst);
}
