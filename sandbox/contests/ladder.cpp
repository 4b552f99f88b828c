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

constexpr int32_t timesOfDay = 10;
constexpr size_t placesInAll = 12, offered = 5;

// The ranking in which the player competes. For each rank, `holders` contains the id of a player,
// or 0 if nobody has this rank. `since` contains the time when he got it.
struct Ladder : wire::Message {
  int32_t rankType{};
  std::vector<int32_t> holders, since;
  int32_t kept{};    // attempts that he has bought and not used
  bool hasChosen{};  // whether he has chosen the heroes who defend his place
  static const wire::Schema schema;
};
MESSAGE(Ladder, OPT(1, rankType), REP(2, holders), REP(3, since), OPT(5, kept), OPT(6, hasChosen));

ArenaPlaerBaseInfo& Own(const Player& player) {
  return *player.Of<TocSendArenaPlaerBaseInfo>().info;
}

void GatherDefenders(const Player& player) {
  if (!player.Of<Ladder>().hasChosen) Own(player).charIDs = HeroesOf(player);
}

void Tell(Visit& visit) {
  GatherDefenders(visit.player);
  visit.Push(visit.player.Of<TocSendArenaPlaerBaseInfo>());
}

// Returns the ranking list for the player's realm. When his realm has become too high for the old
// list, fills a new list with computer-controlled players.
Ladder& Current(GameServer& server, Player& player) {
  Ladder& ladder = player.Of<Ladder>();
  const int32_t rankType = LadderOf(player.props->JingjieLevel);
  if (std::exchange(ladder.rankType, rankType) == rankType) return ladder;
  constexpr int32_t day = 24 * 3600;
  ladder.holders.clear();
  ladder.since.clear();
  for (const Player* other : Listed(server, placesInAll - 1, [=](const Player& each) {
         return LadderOf(each.props->JingjieLevel) == rankType;
       })) {
    ladder.holders.push_back(other->role->ActorID);
    ladder.since.push_back(int32_t(server.now()) - int32_t(ladder.holders.size()) * day);
  }
  ladder.holders.push_back(0);
  ladder.since.push_back(0);
  Own(player).rankType = rankType;
  Own(player).index = -1;
  return ladder;
}

ArenaPaiHangBangInfo PlaceOf(const Visit& visit, const Ladder& ladder, size_t place) {
  ArenaPaiHangBangInfo info;
  if (const int32_t holder = ladder.holders[place]) {
    const Player& player = visit.PlayerWith(holder);
    info = About<ArenaPaiHangBangInfo>(player);
    info.charIDs = &player == &visit.player ? Own(player).charIDs : HeroesOf(player);
  }
  info.index = int32_t(place);
  info.type = ladder.rankType;
  info.shangbangTime = ladder.since[place];
  return info;
}

void Swap(Player& player, Ladder& ladder, int32_t place, int32_t now) {
  int32_t& own = Own(player).index;
  const int32_t loser = std::exchange(ladder.holders[size_t(place)], player.role->ActorID);
  ladder.since[size_t(place)] = now;
  if (own >= 0) {
    ladder.holders[size_t(own)] = loser;
    ladder.since[size_t(own)] = now;
  } else if (const auto free = std::ranges::find(ladder.holders, 0); free != ladder.holders.end()) {
    *free = loser;
    ladder.since[size_t(free - ladder.holders.begin())] = now;
  }
  own = place;
}

// The computer-controlled player one rank below attacks `player`. If the attacker wins, the two
// exchange their ranks.
void Defend(GameServer& server, Player& player, Ladder& ladder) {
  int32_t& own = Own(player).index;
  const size_t below = size_t(own) + 1;
  if (own < 0 || below >= ladder.holders.size() || !ladder.holders[below]) return;
  const Player& rival = server.PersonWith(ladder.holders[below]);
  GatherDefenders(player);
  if (!server.Duel(rival, WithHeroes(player, Own(player).charIDs)).IsSuccess) return;
  std::swap(ladder.holders[size_t(own)], ladder.holders[below]);
  ladder.since[size_t(own)] = ladder.since[below] = int32_t(server.now());
  ++own;
}

void AnswerFightsForPlaces(GameServer& server) {
  server.On([&server](Visit& visit, const TosArenaFight& ask, TocArenaFight& reply) {
    Ladder& ladder = Current(server, visit.player);
    ArenaPlaerBaseInfo& own = Own(visit.player);
    if (LevelOf(visit.player) < levelForLadder) throw Refusal{RET_FAIL};
    if (own.times < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
    if (ask.pos < 0 || size_t(ask.pos) >= ladder.holders.size() ||
        (own.index >= 0 && ask.pos >= own.index))
      throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
    // The chosen opponent has lost this rank in the meantime. The client gets a reply without a
    // fight and then loads the ranking again.
    if (ladder.holders[size_t(ask.pos)] != ask.id) return;
    bool isWon = ask.id == 0;
    if (ask.id) {
      reply.fightInfo = server.Duel(visit.player, visit.PlayerWith(ask.id));
      isWon = reply.fightInfo->IsSuccess;
      constexpr int32_t forVictory = 20, forDefeat = 5;
      own.fengshenPoint += isWon ? forVictory : forDefeat;
    }
    --own.times;
    if (isWon) Swap(visit.player, ladder, ask.pos, int32_t(server.now()));
    Tell(visit);
  });
}

void ShowRanking(Visit& visit, const TosGetArenaRankData& ask, TocGetArenaRankData& reply) {
  const Ladder& ladder = Current(visit.server, visit.player);
  Tell(visit);  // a new realm may have taken him to another ranking
  if (ask.type != ladder.rankType) throw Refusal{RET_FAIL};
  for (size_t place = 0; place < ladder.holders.size(); ++place)
    reply.paihangs.push_back(PlaceOf(visit, ladder, place));
}

void ListOpponents(Visit& visit, const TosArenaOP&, TocArenaOP& reply) {
  const Ladder& ladder = Current(visit.server, visit.player);
  const int32_t own = Own(visit.player).index;
  const size_t end = own < 0 ? ladder.holders.size() : size_t(own);
  for (size_t place = end - std::min(end, offered); place < end; ++place)
    reply.paihangs.push_back(PlaceOf(visit, ladder, place));
  Tell(visit);
}

void SetDefence(Visit& visit, const TosArenaOP& ask, TocArenaOP&) {
  CheckHeroes(visit.player, ask.charIDs);
  if (!std::ranges::count(ask.charIDs, CharacterData::mainCharacter))
    throw Refusal{RET_OTHER5_YOUHAVENOTSETCHARS};
  Own(visit.player).charIDs = ask.charIDs;
  visit.player.Of<Ladder>().hasChosen = true;
  Tell(visit);
}

void BuyAttempt(Visit& visit, const TosArenaOP&, TocArenaOP&) {
  ArenaPlaerBaseInfo& own = Own(visit.player);
  if (own.buytimes >= ladderFightsToBuy) throw Refusal{RET_SHOP_SELFLIMIT};
  visit.Pay(VQPROPTYPE_DIAMOND, ladderFightPrice);
  ++own.buytimes;
  ++own.times;
  Tell(visit);
}

void Worship(Visit& visit, const TosArenaOP&, TocArenaOP&) {
  constexpr int32_t thanks = 10, onceADay = 1557;
  if (!Current(visit.server, visit.player).holders[0]) throw Refusal{RET_FAIL};
  ArenaPlaerBaseInfo& own = Own(visit.player);
  if (std::exchange(own.mobaiFlag, true)) throw Refusal{onceADay};
  own.fengshenPoint += thanks;
  Tell(visit);
}

}  // namespace

void AnswerLadder(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    player.Of<TocSendArenaPlaerBaseInfo>().info =
        ArenaPlaerBaseInfo{.id = player.role->ActorID,
                           .index = -1,
                           .fengshenPoint = progress == Progress::Beginner ? 0 : 500};
  });
  server.AtNewDay([&server](Player& player) {
    Ladder& ladder = Current(server, player);
    ArenaPlaerBaseInfo& own = Own(player);
    constexpr int32_t forEachPlace = 10, mostDays = 30;
    // The player has to defend his rank once for each day, including the days on which he was
    // offline.
    for (int32_t days = std::min(player.daysGone, mostDays); days; --days) {
      Defend(server, player, ladder);
      if (own.index >= 0) own.fengshenPoint += (int32_t(placesInAll) - own.index) * forEachPlace;
    }
    FillUp(own.times, timesOfDay, ladder.kept, std::exchange(own.buytimes, 0));
    own.mobaiFlag = false;
  });
  server.AtLogin(Tell);

  server.On(ShowRanking);
  AnswerFightsForPlaces(server);

  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosArenaOP::type, operation, answer);
  };
  on(LadderOp::ListOpponents, ListOpponents);
  on(LadderOp::SetDefence, SetDefence);
  on(LadderOp::BuyAttempt, BuyAttempt);
  on(LadderOp::Worship, Worship);
}
