#include <algorithm>

#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/contest.h"
#include "sandbox/contests/parts.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace ContestPair;

namespace {

struct Finals {
  std::vector<Player> places;
  std::vector<LeiTaiSaiFightInfo> matches = std::vector<LeiTaiSaiFightInfo>(contestMatches);
  std::vector<std::vector<TocFight>> games = std::vector<std::vector<TocFight>>(contestMatches);
  int32_t stagesFought = 0;

  bool Has(int32_t id) const {
    return std::ranges::any_of(places,
                               [=](const Player& player) { return player.role->ActorID == id; });
  }
  const Player& With(int32_t id) const {
    return Find(
        places, [](const Player& player) { return player.role->ActorID; }, id, RET_FAIL);
  }
};

// Plays a match until one player has won three rounds. A player without an opponent wins without a
// fight.
void PlayMatch(GameServer& server, Finals& finals, size_t number) {
  LeiTaiSaiFightInfo& match = finals.matches[number];
  if (!match.id01 || !match.id02) {
    match.successId = match.id01 + match.id02;
    return;
  }
  const Player &one = finals.With(match.id01), &other = finals.With(match.id02);
  int32_t won = 0, lost = 0;
  while (won < gamesToWin && lost < gamesToWin) {
    TocFight game = server.Duel(one, other);
    ++(game.IsSuccess ? won : lost);
    match.fightResults.push_back(game.IsSuccess);
    finals.games[number].push_back(std::move(game));
  }
  match.successId = won > lost ? match.id01 : match.id02;
}

// Simulates a stage of the finals. The random seed depends only on the week, the group and the
// stage, so the results never change.
void PlayStage(GameServer& server, Finals& finals, int32_t list, int32_t week, ContestEntry* own) {
  const size_t stage = size_t(finals.stagesFought++);
  const Dice today = std::exchange(server.dice, Dice(uint32_t(week * 16 + list * 4) + stage));
  for (size_t number = matchesOfStage[stage]; number < matchesOfStage[stage + 1]; ++number)
    PlayMatch(server, finals, number);
  server.dice = today;
  for (size_t number = matchesOfStage[stage]; own && number < matchesOfStage[stage + 1]; ++number) {
    LeiTaiSaiFightInfo& match = finals.matches[number];
    if (number >= own->matches.size()) own->matches.push_back(match);
    const LeiTaiSaiFightInfo& then = own->matches[number];
    if (then.id01 != match.id01 || then.id02 != match.id02 ||
        then.fightResults == match.fightResults)
      continue;
    match = then;
    finals.games[number].clear();
  }
  // In the next stage, the winners of two neighbouring matches play against each other. `before` is
  // the number of the first of these two matches.
  for (size_t number = matchesOfStage[stage + 1];
       stage + 2 < std::size(matchesOfStage) && number < matchesOfStage[stage + 2]; ++number) {
    const size_t before = matchesOfStage[stage] + 2 * (number - matchesOfStage[stage + 1]);
    finals.matches[number] = {.type = list,
                              .id01 = finals.matches[before].successId,
                              .id02 = finals.matches[before + 1].successId,
                              .fightMode = int32_t(stage) + 2};
  }
}

// The finals of all weeks, simulated when a player first looks at them.
class Archive {
 public:
  // The contest takes place every week, in four groups of players. Returns the finals of the group
  // `list` in the given week, or nullptr if they haven't begun.
  const Finals* Of(const Visit& visit, int32_t list, int32_t week) {
    const ContestWeek now(visit.server.now());
    if (list < 1 || list > 4 || week > now.week || (week == now.week && !now.HasFinals()))
      return nullptr;
    ContestEntry* own = EntryFor(visit.player, list, week);
    Finals& finals = known[{week, list, own ? visit.player.role->ActorID : 0}];
    if (finals.places.empty()) Draw(visit, finals, list, week);
    const int32_t begun = week < now.week ? 4 : now.StagesBegun();
    while (finals.stagesFought < begun) PlayStage(visit.server, finals, list, week, own);
    return &finals;
  }

 private:
  static void Draw(const Visit& visit, Finals& finals, int32_t list, int32_t week) {
    for (Contender& each : RankedOf(visit, list, week, ContestWeek::challengesEnd))
      if (finals.places.size() < contestFinalists) finals.places.push_back(std::move(each.player));
    Dice lots(uint32_t(week * 4 + list));
    for (size_t i = 0; i + 1 < finals.places.size(); ++i)
      std::swap(finals.places[i],
                finals.places[size_t(lots.Draw(int32_t(i), int32_t(finals.places.size())))]);
    const auto idAt = [&](size_t place) {
      return place < finals.places.size() ? finals.places[place].role->ActorID : 0;
    };
    for (size_t i = 0; i < matchesOfStage[1]; ++i)
      finals.matches[i] = {
          .type = list, .id01 = idAt(2 * i), .id02 = idAt(2 * i + 1), .fightMode = 1};
  }

  // The key is the week, the group, and the id of the player if he takes part. All players who only
  // watch see the same finals, under the id 0.
  std::map<std::array<int32_t, 3>, Finals> known;
};

// Sends the player his titles by mail, because he may have been offline when he won them.
void Honour(Visit& visit, ContestEntry& entry, const Finals& finals) {
  constexpr int32_t cardOfSixteen = 1433, cardOfFirst = 1437;
  if (!std::exchange(entry.isHonoured, true))
    SendMail(visit, "仙道大会", "道友闯入本届十六强，特赠称号，以彰其名。",
             {{.id = cardOfSixteen + entry.list, .count = 1}});
  entry.isOver = finals.stagesFought == 4;
  if (entry.isOver && finals.matches.back().successId == visit.player.role->ActorID)
    SendMail(visit, "仙道大会榜首", "群雄俯首，道友独占鳌头。此号当之无愧。",
             {{.id = cardOfFirst + entry.list, .count = 1}});
}

// Pays the player for won bets and for his own finished matches.
void Settle(Visit& visit, Archive& archive) {
  const ContestWeek now(visit.server.now());
  Contest& contest = visit.player.Of<Contest>();
  int32_t gain = 0;
  for (ContestBet& bet : contest.bets) {
    const int32_t week = contest.firstWeek + bet.edition;
    if (bet.isOver || (week == now.week && bet.info->fightMode > now.StagesOver())) continue;
    bet.isOver = true;
    if (const Finals* finals = archive.Of(visit, bet.info->type, week))
      for (const LeiTaiSaiFightInfo& match : finals->matches)
        if (match.fightMode == bet.info->fightMode && match.successId == bet.info->targetId)
          gain += 2 * bet.info->jifen;
  }
  for (ContestEntry& entry : contest.entries) {
    const Finals* finals = entry.isOver ? nullptr : archive.Of(visit, entry.list, entry.week);
    if (!finals) continue;
    if (!finals->Has(visit.player.role->ActorID)) {
      entry.isOver = true;
      SendMail(visit, "仙道大会", "本届十六强已定，道友榜上差了几步。多斗几场，下届再会。", {});
      continue;
    }
    int32_t won = 0;
    for (const LeiTaiSaiFightInfo& match : finals->matches)
      for (const bool isFirst : match.fightResults)
        won += (isFirst ? match.id01 : match.id02) == visit.player.role->ActorID;
    gain += std::max(won - entry.gamesPaid, 0) * pointsOfGame;
    entry.gamesPaid = won;
    Honour(visit, entry, *finals);
  }
  if (gain) visit.AddToPair(Score, gain);
}

void PlaceBet(Visit& visit, const TosLeiTaiSaiOP& ask, Archive& archive) {
  const ContestWeek now(visit.server.now());
  if (ask.params.size() < 5 || ask.param < 1 || ask.param > std::ssize(contestStakes))
    throw Refusal{RET_FAIL};
  const LeiTaiSaiYaBaoInfo bet{.type = ask.params[0],
                               .id01 = ask.params[2],
                               .id02 = ask.params[3],
                               .fightMode = ask.params[1],
                               .targetId = ask.params[4],
                               .jifen = contestStakes[ask.param - 1]};
  const Finals* finals = archive.Of(visit, bet.type, now.week);
  constexpr int32_t isTooLate = 1647;
  if (!finals || bet.fightMode != now.Stage() || now.StagesBegun() >= bet.fightMode)
    throw Refusal{isTooLate};
  const bool isPair = std::ranges::any_of(finals->matches, [&](const LeiTaiSaiFightInfo& match) {
    return match.fightMode == bet.fightMode && match.id01 == bet.id01 && match.id02 == bet.id02;
  });
  if (!isPair || !bet.id01 || !bet.id02 || (bet.targetId != bet.id01 && bet.targetId != bet.id02))
    throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  std::vector<ContestBet>& bets = visit.player.Of<Contest>().bets;
  const int32_t edition = EditionAt(visit.player, now);
  for (const ContestBet& known : bets)
    if (known.edition == edition && known.info->type == bet.type &&
        known.info->fightMode == bet.fightMode)
      throw Refusal{RET_FAIL};
  if (visit.Pair(Score) < bet.jifen) throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  visit.AddToPair(Score, -bet.jifen);
  bets.push_back({.edition = edition, .info = bet});
}

}  // namespace

void AnswerFinals(GameServer& server) {
  const auto archive = std::make_shared<Archive>();
  server.AtLogin([archive](Visit& visit) { Settle(visit, *archive); });
  server.On(&TosLeiTaiSaiOP::type, ContestOp::Bet,
            [archive](Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP&) {
              PlaceBet(visit, ask, *archive);
            });
  server.On(&TosLeiTaiSaiFight::type, ContestFight::Replay,
            [archive](Visit& visit, const TosLeiTaiSaiFight& ask, TocLeiTaiSaiFight& reply) {
              constexpr int32_t isLost = 1654;
              const int32_t week = visit.player.Of<Contest>().shownWeek;
              const Finals* finals = archive->Of(visit, ask.rankType, week);
              for (size_t i = 0; finals && i < finals->matches.size(); ++i)
                if (finals->matches[i].id01 == ask.id01 && finals->matches[i].id02 == ask.id02 &&
                    size_t(ask.index) < finals->games[i].size()) {
                  reply.fightInfos = finals->games[i][size_t(ask.index)];
                  return;
                }
              throw Refusal{isLost};
            });
  server.On([archive](Visit& visit, const TosUpdateLeiTaiSaiAllInfos& ask,
                      TocUpdateLeiTaiSaiAllInfos& reply) {
    Settle(visit, *archive);
    const ContestWeek now(visit.server.now());
    Contest& contest = visit.player.Of<Contest>();
    const int32_t week = contest.firstWeek + ask.index;
    if (ask.index < 0 || week > now.week) throw Refusal{RET_FAIL};
    contest.shownWeek = week;
    reply.state = week < now.week ? 4 : now.HasFinals() ? now.Stage() : 1;
    reply.members.assign(contestFinalists, {.name = ""});
    reply.infos.resize(contestMatches);
    if (const Finals* finals = archive->Of(visit, ask.type, week)) {
      for (size_t i = 0; i < finals->places.size(); ++i) {
        reply.members[i] = About<LeiTaiSaiMemberInfo>(finals->places[i]);
        reply.members[i].charIDs = HeroesOf(finals->places[i]);
      }
      reply.infos = finals->matches;
    }
    for (const ContestBet& bet : contest.bets)
      if (bet.edition == ask.index && bet.info->type == ask.type)
        reply.myYaBaos.push_back(*bet.info);
  });
}
