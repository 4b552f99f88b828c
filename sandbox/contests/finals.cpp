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

constexpr size_t stagesOfFinals = std::size(ContestWeek::stages);
constexpr int32_t errorBetsClosed = 1647, errorNoReplay = 1654;

int32_t IdOf(const Player& player) {
  return player.role->ActorID;
}

// The finals of one contest group.
struct Finals {
  std::vector<Player> places;  // the finalists, in the order of the first stage's matches
  std::vector<LeiTaiSaiFightInfo> matches = std::vector<LeiTaiSaiFightInfo>(contestMatches);
  std::vector<std::vector<TocFight>> games = std::vector<std::vector<TocFight>>(contestMatches);
  size_t stagesFought = 0;

  const Player& With(int32_t id) const { return Find(places, IdOf, id, RET_FAIL); }
};

// Plays a match until one player has won three rounds. Without an opponent, he wins at once.
void PlayMatch(GameServer& server, Finals& finals, size_t number) {
  LeiTaiSaiFightInfo& match = finals.matches[number];
  if (!match.id01 || !match.id02) {
    match.successId = match.id01 ? match.id01 : match.id02;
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

// After a restart, the server simulates the finals again, but the player may be stronger by then.
// So this brings back the first results of a stage, which were saved with his entry. The rounds of
// a match that had another result can't be watched any more.
void RestoreResults(Finals& finals, size_t stage, const ContestEntry& entry) {
  const size_t end = std::min(firstMatchOfStage[stage + 1], entry.matches.size());
  for (size_t number = firstMatchOfStage[stage]; number < end; ++number) {
    LeiTaiSaiFightInfo& match = finals.matches[number];
    const LeiTaiSaiFightInfo& saved = entry.matches[number];
    // If other players meet in this match now, the saved results don't fit them.
    const bool isSamePair = saved.id01 == match.id01 && saved.id02 == match.id02;
    if (!isSamePair || saved.fightResults == match.fightResults) continue;
    match = saved;
    finals.games[number].clear();
  }
}

// Prepares the matches after `stage` (from 0), in which the winners of two neighbouring ones meet.
void PairWinners(Finals& finals, size_t stage, int32_t group) {
  const size_t before = firstMatchOfStage[stage], next = firstMatchOfStage[stage + 1];
  for (size_t i = 0; next + i < firstMatchOfStage[stage + 2]; ++i)
    finals.matches[next + i] = {.type = group,
                                .id01 = finals.matches[before + 2 * i].successId,
                                .id02 = finals.matches[before + 2 * i + 1].successId,
                                .fightMode = int32_t(stage) + 2};  // the next stage, from 1
}

// Returns the random seed for a group's finals, which is always the same (see PlayStage).
uint32_t SeedOf(int32_t group, int32_t week) {
  return uint32_t(week * 4 + group);  // there are four groups
}

// Simulates the matches of a stage. The same seed always brings the same results.
void PlayMatches(GameServer& server, Finals& finals, size_t stage, uint32_t seed) {
  const Dice usualDice = std::exchange(server.dice, Dice(seed));  // decides the duels
  for (size_t number = firstMatchOfStage[stage]; number < firstMatchOfStage[stage + 1]; ++number)
    PlayMatch(server, finals, number);
  server.dice = usualDice;
}

// Simulates the next stage of the finals. After a restart of the server, all are simulated again,
// with the same seeds. `own` is the player's entry, if he is in this group.
void PlayStage(GameServer& server, Finals& finals, int32_t group, int32_t week, ContestEntry* own) {
  const size_t stage = finals.stagesFought++;
  PlayMatches(server, finals, stage, uint32_t(SeedOf(group, week) * stagesOfFinals + stage));
  if (own) {
    // The player may be stronger by then, so the first results are saved with his entry, and count.
    RestoreResults(finals, stage, *own);
    for (size_t number = own->matches.size(); number < firstMatchOfStage[stage + 1]; ++number)
      own->matches.push_back(finals.matches[number]);
  }
  if (finals.stagesFought < stagesOfFinals) PairWinners(finals, stage, group);
}

void Shuffle(std::vector<Player>& players, Dice dice) {
  for (size_t i = 0; i + 1 < players.size(); ++i)
    std::swap(players[i], players[size_t(dice.Draw(int32_t(i), int32_t(players.size())))]);
}

// Takes the best players of a group into its finals, and draws the matches of the first stage.
void DrawMatches(const Visit& visit, Finals& finals, int32_t group, int32_t week) {
  std::vector<Player>& places = finals.places;
  for (Contender& each : RankedOf(visit, group, week, ContestWeek::challengesEnd))
    if (places.size() < contestFinalists) places.push_back(std::move(each.player));
  Shuffle(places, Dice(SeedOf(group, week)));  // the same draw also after a restart of the server
  // If there are too few players, some have no opponent (id 0), and win their match at once.
  const auto idAt = [&](size_t place) { return place < places.size() ? IdOf(places[place]) : 0; };
  constexpr int32_t firstStage = 1;
  for (size_t i = 0; i < contestFinalists / 2; ++i)
    finals.matches[i] = {
        .type = group, .id01 = idAt(2 * i), .id02 = idAt(2 * i + 1), .fightMode = firstStage};
}

// The finals of all weeks, simulated when a player first looks at them.
class Archive {
 public:
  // Returns the finals of a group in the given week, or nullptr if they haven't begun.
  const Finals* Of(const Visit& visit, int32_t group, int32_t week) {
    const ContestWeek now(visit.server.now());
    const bool isGroup = group >= 1 && group <= ContestListOf(lastContestLevel);
    const bool haveBegun = week < now.week || (week == now.week && now.HasFinals());
    if (!isGroup || !haveBegun) return nullptr;
    ContestEntry* own = EntryFor(visit.player, group, week);
    Finals& finals = known[{week, group, own ? visit.player.role->ActorID : 0}];
    if (finals.places.empty()) DrawMatches(visit, finals, group, week);
    const size_t stagesBegun = week < now.week ? stagesOfFinals : size_t(now.StagesBegun());
    while (finals.stagesFought < stagesBegun) PlayStage(visit.server, finals, group, week, own);
    return &finals;
  }

 private:
  // The key is the week, the group, and the player's id if he takes part, or 0 if he only watches.
  std::map<std::array<int32_t, 3>, Finals> known;
};

// Closes bets on matches that are over. Returns the points won: twice the stake of each right bet.
int32_t SettleBets(const Visit& visit, Archive& archive) {
  const ContestWeek now(visit.server.now());
  Contest& contest = visit.player.Of<Contest>();
  int32_t gain = 0;
  for (ContestBet& bet : contest.bets) {
    const int32_t week = contest.firstWeek + bet.edition, stage = bet.info->fightMode;
    const bool isStillOpen = week == now.week && stage > now.StagesOver();
    if (bet.isOver || isStillOpen) continue;
    bet.isOver = true;
    const Finals* finals = archive.Of(visit, bet.info->type, week);
    if (!finals) continue;  // not expected, because he can only bet when the finals have begun
    for (const LeiTaiSaiFightInfo& match : finals->matches)
      if (match.fightMode == stage && match.successId == bet.info->targetId)
        gain += 2 * bet.info->jifen;
  }
  return gain;
}

// Returns the points for the games that a finalist has won since the last call. After a restart of
// the server, matches can be played again. If he wins fewer games then, he keeps his points.
int32_t PayForGames(ContestEntry& entry, const Finals& finals, int32_t id) {
  int32_t won = 0;
  for (const LeiTaiSaiFightInfo& match : finals.matches)
    for (const bool hasFirstWon : match.fightResults)
      won += (hasFirstWon ? match.id01 : match.id02) == id;
  const int32_t newlyWon = std::max(won - entry.gamesPaid, 0);
  entry.gamesPaid += newlyWon;
  return newlyWon * pointsOfGame;
}

// Returns the points for the rounds that the player has won in the finals since the last call.
// Sends him his titles by mail, because he may have been offline when he won them.
int32_t SettleEntry(Visit& visit, ContestEntry& entry, const Finals& finals) {
  const int32_t id = visit.player.role->ActorID;
  const bool isFinalist = std::ranges::count(finals.places, id, IdOf) > 0;
  if (!isFinalist) {
    entry.isOver = true;
    SendMail(visit, "仙道大会", "本届十六强已定，道友榜上差了几步。多斗几场，下届再会。", {});
    return 0;
  }
  // Each group has cards with its own titles. These are the ones of the first group.
  constexpr int32_t cardOfFinalist = 1434, cardOfWinner = 1438;
  if (!entry.isHonoured)
    SendMail(visit, "仙道大会", "道友闯入本届十六强，特赠称号，以彰其名。",
             {{.id = cardOfFinalist + entry.group - 1, .count = 1}});
  entry.isHonoured = true;
  entry.isOver = finals.stagesFought == stagesOfFinals;
  if (entry.isOver && finals.matches.back().successId == id)
    SendMail(visit, "仙道大会榜首", "群雄俯首，道友独占鳌头。此号当之无愧。",
             {{.id = cardOfWinner + entry.group - 1, .count = 1}});
  return PayForGames(entry, finals, id);
}

// Gives the player his points for the bets and the rounds that he has won.
void PayWinnings(Visit& visit, Archive& archive) {
  int32_t gain = SettleBets(visit, archive);
  for (ContestEntry& entry : visit.player.Of<Contest>().entries) {
    const Finals* finals = entry.isOver ? nullptr : archive.Of(visit, entry.group, entry.week);
    if (finals) gain += SettleEntry(visit, entry, *finals);
  }
  if (gain) visit.AddToValue(Score, gain);
}

// Returns the bet that the player wants to place. Refuses if the request is incomplete.
LeiTaiSaiYaBaoInfo BetIn(const TosLeiTaiSaiOP& ask) {
  const int32_t stake = ask.param;  // a position in contestStakes, from 1
  if (ask.params.size() < 5 || stake < 1 || stake > std::ssize(contestStakes))
    throw Refusal{RET_FAIL};
  return {.type = ask.params[0],
          .id01 = ask.params[2],
          .id02 = ask.params[3],
          .fightMode = ask.params[1],
          .targetId = ask.params[4],
          .jifen = contestStakes[stake - 1]};
}

// Returns whether the finals have such a match, and whether the bet is on one of its two players.
bool IsOnMatch(const LeiTaiSaiYaBaoInfo& bet, const Finals& finals) {
  const bool hasMatch = std::ranges::any_of(finals.matches, [&](const LeiTaiSaiFightInfo& match) {
    return match.fightMode == bet.fightMode && match.id01 == bet.id01 && match.id02 == bet.id02;
  });
  return hasMatch && bet.id01 && bet.id02 && (bet.targetId == bet.id01 || bet.targetId == bet.id02);
}

// The player bets on a finalist, once for each group and stage, before the stage begins.
void PlaceBet(Visit& visit, const TosLeiTaiSaiOP& ask, Archive& archive) {
  const ContestWeek now(visit.server.now());
  const LeiTaiSaiYaBaoInfo bet = BetIn(ask);
  const Finals* finals = archive.Of(visit, bet.type, now.week);
  const int32_t stage = now.Stage();  // the one that takes place now or comes next
  const bool hasBegun = now.StagesBegun() >= stage;
  if (!finals || bet.fightMode != stage || hasBegun) throw Refusal{errorBetsClosed};
  if (!IsOnMatch(bet, *finals)) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  std::vector<ContestBet>& bets = visit.player.Of<Contest>().bets;
  const int32_t edition = EditionAt(visit.player, now);
  const bool hasBet = std::ranges::any_of(bets, [&](const ContestBet& known) {
    return known.edition == edition && known.info->type == bet.type &&
           known.info->fightMode == stage;
  });
  if (hasBet) throw Refusal{RET_FAIL};
  if (visit.ValueOf(Score) < bet.jifen) throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  visit.AddToValue(Score, -bet.jifen);
  bets.push_back({.edition = edition, .info = bet});
}

// Sends the client a round of the finals that the player is looking at.
void ReplayGame(Visit& visit, const TosLeiTaiSaiFight& ask, TocLeiTaiSaiFight& reply,
                Archive& archive) {
  const Finals* finals = archive.Of(visit, ask.rankType, visit.player.Of<Contest>().shownWeek);
  if (!finals) throw Refusal{errorNoReplay};
  for (size_t i = 0; i < finals->matches.size(); ++i) {
    const LeiTaiSaiFightInfo& match = finals->matches[i];
    const bool isWanted = match.id01 == ask.id01 && match.id02 == ask.id02;
    if (!isWanted || size_t(ask.index) >= finals->games[i].size()) continue;
    reply.fightInfos = finals->games[i][size_t(ask.index)];
    return;
  }
  throw Refusal{errorNoReplay};
}

void DescribeFinals(const Finals& finals, TocUpdateLeiTaiSaiAllInfos& reply) {
  for (size_t i = 0; i < finals.places.size(); ++i) {
    reply.members[i] = About<LeiTaiSaiMemberInfo>(finals.places[i]);
    reply.members[i].charIDs = HeroesOf(finals.places[i]);
  }
  reply.infos = finals.matches;
}

// Shows the finals of a group, and the player's bets on them. The client names each weekly contest
// by its edition. Edition 0 is the first contest that the player can look at.
void ShowFinals(Visit& visit, const TosUpdateLeiTaiSaiAllInfos& ask,
                TocUpdateLeiTaiSaiAllInfos& reply, Archive& archive) {
  PayWinnings(visit, archive);  // for matches that have ended since he last looked
  const ContestWeek now(visit.server.now());
  Contest& contest = visit.player.Of<Contest>();
  const int32_t edition = ask.index, week = contest.firstWeek + edition;
  if (edition < 0 || week > now.week) throw Refusal{RET_FAIL};
  contest.shownWeek = week;  // ReplayGame needs it, because requests for replays don't name it
  reply.state = week < now.week ? int32_t(stagesOfFinals) : now.Stage();
  reply.members.assign(contestFinalists, {.name = ""});  // nobody, until the finals begin
  reply.infos.resize(contestMatches);
  if (const Finals* finals = archive.Of(visit, ask.type, week)) DescribeFinals(*finals, reply);
  for (const ContestBet& bet : contest.bets)
    if (bet.edition == edition && bet.info->type == ask.type) reply.myYaBaos.push_back(*bet.info);
}

}  // namespace

// Registers all that the server does about the finals of the weekly contest.
void AnswerFinals(GameServer& server) {
  const auto archive = std::make_shared<Archive>();
  server.AtLogin([archive](Visit& visit) { PayWinnings(visit, *archive); });
  server.On(&TosLeiTaiSaiOP::type, ContestOp::Bet,
            [archive](Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP&) {
              PlaceBet(visit, ask, *archive);
            });
  server.On(&TosLeiTaiSaiFight::type, ContestFight::Replay,
            [archive](Visit& visit, const TosLeiTaiSaiFight& ask, TocLeiTaiSaiFight& reply) {
              ReplayGame(visit, ask, reply, *archive);
            });
  server.On(
      [archive](Visit& visit, const TosUpdateLeiTaiSaiAllInfos& ask,
                TocUpdateLeiTaiSaiAllInfos& reply) { ShowFinals(visit, ask, reply, *archive); });
}
