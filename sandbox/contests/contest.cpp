#include "protocol/contest.h"

#include <algorithm>
#include <ranges>

#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs { Score = 45, Attempts = 46, Applied = 47, Edition = 49 };
constexpr int32_t attemptsOfDay = 10;
constexpr size_t othersOnList = 23, placesInAll = 16;  // so many reach the finals
constexpr int32_t hour = 60, day = 24 * hour;

// The contest's week begins on Monday at six, in China.
struct Moment {
  explicit Moment(time_t now) {
    constexpr time_t chinaTime = 8 * 3600, firstMonday = (4 * 24 + 6) * 3600, long7 = 7 * 24 * 3600;
    const time_t since = now + chinaTime - firstMonday;
    week = int32_t(since / long7);
    minute = int32_t(since % long7 / 60);
  }
  bool TakesEntries() const { return minute < 4 * day + 6 * hour; }
  bool HasChallenges() const { return minute >= 2 * day && minute < 5 * day; }
  bool HasFinals() const { return minute >= 5 * day; }
  // How many stages of the finals have been fought or are being fought, and which one goes on.
  int32_t StagesBegun() const { return StagesAfter(0); }
  int32_t Stage() const { return std::min(StagesAfter(hour) + 1, 4); }

  int32_t week = 0, minute = 0;

 private:
  int32_t StagesAfter(int32_t later) const {
    constexpr int32_t begins[] = {7 * hour, 13 * hour, 31 * hour, 37 * hour};
    return int32_t(std::ranges::count_if(
        begins, [=, this](int32_t begin) { return minute >= 5 * day + begin + later; }));
  }
};

// Who meets him there, as strong as he was at that level.
struct Rival : wire::Message {
  int32_t id{}, level{};
  static const wire::Schema schema;
};
MESSAGE(Rival, REQ(1, id), REQ(2, level));

// Whom the player has sent to an edition.
struct Entry : wire::Message {
  int32_t week{};
  std::vector<int32_t> heroes;
  int32_t gamesPaid{};  // that he won in the finals
  int32_t list{};
  bool isHonoured{}, isOver{};  // he has the title of the last sixteen, or all that he can get
  int32_t score{}, won{};       // his points when he signed up, and what challenges have added
  std::vector<LeiTaiSaiFightInfo> matches;  // of his finals, as far as they have been fought
  std::vector<Rival> rivals;
  static const wire::Schema schema;
};
MESSAGE(Entry, REQ(1, week), REP(2, heroes), OPT(3, gamesPaid), OPT(4, list), OPT(5, isHonoured),
        OPT(6, isOver), OPT(7, score), OPT(8, won), REP(9, matches), REP(10, rivals));

struct Bet : wire::Message {
  int32_t edition{};
  Maybe<LeiTaiSaiYaBaoInfo> info;
  bool isOver{};
  static const wire::Schema schema;
};
MESSAGE(Bet, REQ(1, edition), OPT(2, info), OPT(3, isOver));

struct Contest : wire::Message {
  int32_t firstWeek{};  // of the editions that he can look back to
  int32_t shownWeek{};  // of the one that he looks at
  std::vector<Entry> entries;
  std::vector<Bet> bets;
  static const wire::Schema schema;
};
MESSAGE(Contest, OPT(1, firstWeek), REP(2, entries), REP(3, bets), OPT(4, shownWeek));

Entry* EntryOf(const Player& player, int32_t week) {
  std::vector<Entry>& entries = player.Of<Contest>().entries;
  const auto entry = std::ranges::find(entries, week, &Entry::week);
  return entry == entries.end() ? nullptr : &*entry;
}

int32_t EditionAt(const Player& player, const Moment& now) {
  return std::max(now.week - player.Of<Contest>().firstWeek, 0);
}

// Each thirty levels have a list of their own.
int32_t ListOf(const Player& player) {
  const int32_t level = player.chars.at(0).mainData->lv;
  return level >= 45 && level < 165 ? (level - 45) / 30 + 1 : 0;
}

Entry* EntryFor(const Player& player, int32_t list, int32_t week) {
  Entry* entry = EntryOf(player, week);
  return entry && entry->list == list ? entry : nullptr;
}

std::vector<const Player*> OthersOn(GameServer& server, int32_t list) {
  return Listed(server, othersOnList, [=](const Player& each) { return ListOf(each) == list; });
}

// Those from afar are from half as strong as he is to a little stronger, so that he wins some
// fights. Those whom he knows come as they are.
std::vector<Rival> RivalsFor(const Visit& visit, int32_t list) {
  constexpr int64_t least = 50, step = 3;
  GameServer& server = visit.server;
  const int64_t strength = PowerOfParty(server.tables, visit.player);
  std::vector<Rival> rivals;
  for (const Player* other : OthersOn(server, list)) {
    const int32_t id = other->role->ActorID;
    const int64_t most = strength * (least + step * std::ssize(rivals)) / 100;
    int32_t level = other->chars.at(0).mainData->lv;
    if (id >= firstStranger) {
      const auto levels = std::views::iota(2, level + 1);
      const auto tooHigh = std::ranges::partition_point(levels, [&](int32_t each) {
        return PowerOfParty(server.tables, AsHeWas(server, id, each)) <= most;
      });
      level = int32_t(tooHigh - levels.begin()) + 1;
    }
    rivals.push_back({.id = id, .level = level});
  }
  return rivals;
}

// Who has signed up for that list, with the visitor at the end if he has, too.
std::vector<Player> EntrantsOf(const Visit& visit, int32_t list, int32_t week) {
  const Entry* entry = EntryFor(visit.player, list, week);
  std::vector<Player> entrants;
  if (entry && !entry->rivals.empty()) {
    for (const Rival& rival : entry->rivals)
      entrants.push_back(AsHeWas(visit.server, rival.id, rival.level));
    std::ranges::stable_sort(entrants, std::greater(),
                             [](const Player& each) { return each.props->Power; });
  } else {
    for (const Player* other : OthersOn(visit.server, list)) entrants.push_back(*other);
  }
  if (entry) entrants.push_back(WithHeroes(visit.player, entry->heroes));
  return entrants;
}

struct Contender {
  Player player;
  int32_t score = 0;
};

// The best first, as they stand at that minute of the week. All begin with the same score, and win
// by their challenges.
std::vector<Contender> RankedOf(const Visit& visit, int32_t list, int32_t week, int32_t minute) {
  constexpr int32_t begins = 2 * day, ends = 5 * day, best = 140, step = 5;
  const Entry* entry = EntryOf(visit.player, week);
  const int32_t start = entry ? entry->score : visit.Pair(Score);
  const int32_t fought = std::clamp(minute, begins, ends) - begins;
  std::vector<Contender> ranked;
  for (Player& entrant : EntrantsOf(visit, list, week)) {
    const bool isHe = entrant.role->ActorID == visit.player.role->ActorID;
    const int32_t most = best - step * int32_t(ranked.size());
    ranked.push_back(
        {std::move(entrant), start + (isHe ? entry->won : most * fought / (ends - begins))});
  }
  std::ranges::stable_sort(ranked, std::greater(), &Contender::score);
  return ranked;
}

// --- The finals ---

constexpr size_t firstOfStage[] = {0, 8, 12, 14, 15};

struct Finals {
  std::vector<Player> places;
  std::vector<LeiTaiSaiFightInfo> matches = std::vector<LeiTaiSaiFightInfo>(15);
  std::vector<std::vector<TocFight>> games = std::vector<std::vector<TocFight>>(15);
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

// The best of five.
void PlayMatch(GameServer& server, Finals& finals, size_t number) {
  LeiTaiSaiFightInfo& match = finals.matches[number];
  if (!match.id01 || !match.id02) {
    match.successId = match.id01 + match.id02;
    return;
  }
  const Player &one = finals.With(match.id01), &other = finals.With(match.id02);
  int32_t won = 0, lost = 0;
  while (won < 3 && lost < 3) {
    TocFight game = server.Duel(one, other);
    ++(game.IsSuccess ? won : lost);
    match.fightResults.push_back(game.IsSuccess);
    finals.games[number].push_back(std::move(game));
  }
  match.successId = won > lost ? match.id01 : match.id02;
}

// Whoever looks at them again after the server has restarted finds the same games. His own matches
// end as they did then, whatever he wears by now: games that would go otherwise are lost.
void PlayStage(GameServer& server, Finals& finals, int32_t list, int32_t week, Entry* own) {
  const size_t stage = size_t(finals.stagesFought++);
  const Dice today = std::exchange(server.dice, Dice(uint32_t(week * 16 + list * 4) + stage));
  for (size_t number = firstOfStage[stage]; number < firstOfStage[stage + 1]; ++number)
    PlayMatch(server, finals, number);
  server.dice = today;
  for (size_t number = firstOfStage[stage]; own && number < firstOfStage[stage + 1]; ++number) {
    LeiTaiSaiFightInfo& match = finals.matches[number];
    if (number >= own->matches.size()) own->matches.push_back(match);
    const LeiTaiSaiFightInfo& then = own->matches[number];
    if (then.id01 != match.id01 || then.id02 != match.id02 ||
        then.fightResults == match.fightResults)
      continue;
    match = then;
    finals.games[number].clear();
  }
  // The winners meet.
  for (size_t number = firstOfStage[stage + 1];
       stage + 2 < std::size(firstOfStage) && number < firstOfStage[stage + 2]; ++number) {
    const size_t before = firstOfStage[stage] + 2 * (number - firstOfStage[stage + 1]);
    finals.matches[number] = {.type = list,
                              .id01 = finals.matches[before].successId,
                              .id02 = finals.matches[before + 1].successId,
                              .fightMode = int32_t(stage) + 2};
  }
}

// All that were looked at since the server began, by week, list and who takes part in them.
class Archive {
 public:
  // None before they have begun.
  const Finals* Of(const Visit& visit, int32_t list, int32_t week) {
    const Moment now(visit.server.now());
    if (list < 1 || list > 4 || week > now.week || (week == now.week && !now.HasFinals()))
      return nullptr;
    Entry* own = EntryFor(visit.player, list, week);
    Finals& finals = known[{week, list, own ? visit.player.role->ActorID : 0}];
    if (finals.places.empty()) Draw(visit, finals, list, week);
    const int32_t begun = week < now.week ? 4 : now.StagesBegun();
    while (finals.stagesFought < begun) PlayStage(visit.server, finals, list, week, own);
    return &finals;
  }

 private:
  static void Draw(const Visit& visit, Finals& finals, int32_t list, int32_t week) {
    for (Contender& each : RankedOf(visit, list, week, 5 * day))
      if (finals.places.size() < placesInAll) finals.places.push_back(std::move(each.player));
    Dice lots(uint32_t(week * 4 + list));
    for (size_t i = 0; i + 1 < finals.places.size(); ++i)
      std::swap(finals.places[i],
                finals.places[size_t(lots.Draw(int32_t(i), int32_t(finals.places.size())))]);
    const auto idAt = [&](size_t place) {
      return place < finals.places.size() ? finals.places[place].role->ActorID : 0;
    };
    for (size_t i = 0; i < firstOfStage[1]; ++i)
      finals.matches[i] = {
          .type = list, .id01 = idAt(2 * i), .id02 = idAt(2 * i + 1), .fightMode = 1};
  }

  std::map<std::array<int32_t, 3>, Finals> known;
};

// Titles come by mail, since he may be away.
void Honour(Visit& visit, Entry& entry, const Finals& finals) {
  constexpr int32_t cardOfSixteen = 1433, cardOfFirst = 1437;  // for the first list: one more
  if (!std::exchange(entry.isHonoured, true))
    SendMail(visit, "仙道大会", "道友闯入本届十六强，特赠称号，以彰其名。",
             {{.id = cardOfSixteen + entry.list, .count = 1}});
  entry.isOver = finals.stagesFought == 4;
  if (entry.isOver && finals.matches.back().successId == visit.player.role->ActorID)
    SendMail(visit, "仙道大会榜首", "群雄俯首，道友独占鳌头。此号当之无愧。",
             {{.id = cardOfFirst + entry.list, .count = 1}});
}

// What guesses and games have brought since he was here.
void Settle(Visit& visit, Archive& archive) {
  constexpr int32_t perGame = 10;
  const Moment now(visit.server.now());
  Contest& contest = visit.player.Of<Contest>();
  const int32_t fought =
      now.HasFinals() ? now.Stage() - 1 + (now.minute >= 6 * day + 14 * hour) : 0;
  int32_t gain = 0;
  for (Bet& bet : contest.bets) {
    const int32_t week = contest.firstWeek + bet.edition;
    if (bet.isOver || (week == now.week && bet.info->fightMode > fought)) continue;
    bet.isOver = true;
    if (const Finals* finals = archive.Of(visit, bet.info->type, week))
      for (const LeiTaiSaiFightInfo& match : finals->matches)
        if (match.fightMode == bet.info->fightMode && match.successId == bet.info->targetId)
          gain += 2 * bet.info->jifen;
  }
  for (Entry& entry : contest.entries) {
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
    gain += std::max(won - entry.gamesPaid, 0) * perGame;
    entry.gamesPaid = won;
    Honour(visit, entry, *finals);
  }
  if (gain) visit.AddToPair(Score, gain);
}

void PlaceBet(Visit& visit, const TosLeiTaiSaiOP& ask, Archive& archive) {
  constexpr int32_t stakes[] = {10, 15, 20};
  const Moment now(visit.server.now());
  if (ask.params.size() < 5 || ask.param < 1 || ask.param > 3) throw Refusal{RET_FAIL};
  const LeiTaiSaiYaBaoInfo bet{.type = ask.params[0],
                               .id01 = ask.params[2],
                               .id02 = ask.params[3],
                               .fightMode = ask.params[1],
                               .targetId = ask.params[4],
                               .jifen = stakes[ask.param - 1]};
  const Finals* finals = archive.Of(visit, bet.type, now.week);
  constexpr int32_t isTooLate = 1647;
  if (!finals || bet.fightMode != now.Stage() || now.StagesBegun() >= bet.fightMode)
    throw Refusal{isTooLate};
  const bool isPair = std::ranges::any_of(finals->matches, [&](const LeiTaiSaiFightInfo& match) {
    return match.fightMode == bet.fightMode && match.id01 == bet.id01 && match.id02 == bet.id02;
  });
  if (!isPair || !bet.id01 || !bet.id02 || (bet.targetId != bet.id01 && bet.targetId != bet.id02))
    throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  std::vector<Bet>& bets = visit.player.Of<Contest>().bets;
  const int32_t edition = EditionAt(visit.player, now);
  for (const Bet& known : bets)
    if (known.edition == edition && known.info->type == bet.type &&
        known.info->fightMode == bet.fightMode)
      throw Refusal{RET_FAIL};
  if (visit.Pair(Score) < bet.jifen) throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  visit.AddToPair(Score, -bet.jifen);
  bets.push_back({.edition = edition, .info = bet});
}

// --- The days before ---

std::vector<LeiTaiSaiPaiHangBangInfo> Ranking(const Visit& visit, int32_t list) {
  const Moment now(visit.server.now());
  std::vector<LeiTaiSaiPaiHangBangInfo> ranked;
  for (const Contender& each : RankedOf(visit, list, now.week, now.minute)) {
    ranked.push_back(About<LeiTaiSaiPaiHangBangInfo>(each.player));
    ranked.back().charIDs = HeroesOf(each.player);
    ranked.back().value = each.score;
    ranked.back().index = int32_t(ranked.size());
  }
  return ranked;
}

void AnswerEntries(GameServer& server, const std::shared_ptr<Archive>& archive) {
  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosLeiTaiSaiOP::type, operation, answer);
  };
  const auto tell = [](const Visit& visit, TocLeiTaiSaiOP& reply) {
    const int32_t week = Moment(visit.server.now()).week;
    const Entry* entry = EntryOf(visit.player, week);
    reply.param = int32_t(othersOnList) + (entry ? 1 : 0);
    reply.charIDs = entry ? entry->heroes : std::vector<int32_t>();
  };
  on(ContestOp::SignUp, [=](Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP& reply) {
    constexpr int32_t isTooLate = 1682;
    const Moment now(visit.server.now());
    if (!now.TakesEntries()) throw Refusal{isTooLate};
    if (!ListOf(visit.player) || EntryOf(visit.player, now.week)) throw Refusal{RET_FAIL};
    CheckHeroes(visit.player, ask.charIDs);
    visit.player.Of<Contest>().entries.push_back(
        {.week = now.week,
         .heroes = ask.charIDs,
         .list = ListOf(visit.player),
         .score = visit.Pair(Score),
         .rivals = RivalsFor(visit, ListOf(visit.player))});
    visit.SetPair(Applied, 1);
    visit.SetPair(Attempts, attemptsOfDay);
    tell(visit, reply);
  });
  on(ContestOp::ChangeHeroes, [=](Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP& reply) {
    const Moment now(visit.server.now());
    Entry* entry = EntryOf(visit.player, now.week);
    constexpr int32_t isTooLate = 1683;
    if (!entry || now.HasFinals()) throw Refusal{isTooLate};
    CheckHeroes(visit.player, ask.charIDs);
    entry->heroes = ask.charIDs;
    tell(visit, reply);
  });
  on(ContestOp::AskForOwn,
     [=](Visit& visit, const TosLeiTaiSaiOP&, TocLeiTaiSaiOP& reply) { tell(visit, reply); });
  on(ContestOp::Bet, [=](Visit& visit, const TosLeiTaiSaiOP& ask, TocLeiTaiSaiOP&) {
    PlaceBet(visit, ask, *archive);
  });
}

TocFight Challenge(Visit& visit, TocLeiTaiSaiFight& reply) {
  const Moment now(visit.server.now());
  Entry* entry = EntryOf(visit.player, now.week);
  constexpr int32_t isOver = 1684;
  if (!entry || !now.HasChallenges()) throw Refusal{isOver};
  if (visit.Pair(Attempts) < 1) throw Refusal{RET_FIGHT_CHALLENGETIMESLIMIT};
  visit.AddToPair(Attempts, -1);
  std::vector<Player> entrants = EntrantsOf(visit, entry->list, now.week);
  const Player own = std::move(entrants.back());
  entrants.pop_back();
  const Player& rival = entrants.at(size_t(visit.server.dice.Draw(0, int32_t(entrants.size()))));
  reply.id02 = rival.role->ActorID;
  TocFight fight = visit.server.Duel(own, rival);
  const int32_t points = fight.IsSuccess ? 5 : 2;
  entry->won += points;
  visit.AddToPair(Score, points);
  constexpr int32_t chest = 4007, chance = 2500;
  if (visit.server.dice.CheckRate(chance))
    SendMail(visit, "擂台遗珍", "道友斗法之际，台边落下一只宝匣，无人认领。",
             {{.id = chest, .count = 1}});
  return fight;
}

}  // namespace

void AnswerContest(GameServer& server) {
  const auto archive = std::make_shared<Archive>();
  server.AtStart([&server](Player& player, Progress) {
    constexpr int32_t editionsBefore = 2;
    player.Of<Contest>().firstWeek = Moment(server.now()).week - editionsBefore;
  });
  server.AtNewDay([&server](Player& player) {
    const Moment now(server.now());
    const bool isIn = EntryOf(player, now.week);
    player.SetPair(Edition, EditionAt(player, now));
    player.SetPair(Applied, isIn);
    player.SetPair(Attempts, isIn ? attemptsOfDay : 0);
  });
  server.AtLogin([archive](Visit& visit) {
    visit.PushPairs({Edition, Applied, Attempts});
    Settle(visit, *archive);
  });
  AnswerEntries(server, archive);

  server.On([](Visit& visit, const TosGetLeiTaiSaiRankData&, TocGetLeiTaiSaiRankData& reply) {
    const Entry* entry = EntryOf(visit.player, Moment(visit.server.now()).week);
    if (entry) reply.type = entry->list;  // also when he has outgrown it since
    reply.paihangs = Ranking(visit, reply.type);
    visit.Push(TocLeiTaiSaiOP{.type = ContestOp::AskForOwn,
                              .charIDs = entry ? entry->heroes : std::vector<int32_t>(),
                              .isSuccess = true});
  });
  server.On(&TosLeiTaiSaiFight::type, 1,
            [](Visit& visit, const TosLeiTaiSaiFight&, TocLeiTaiSaiFight& reply) {
              reply.fightInfos = Challenge(visit, reply);
            });
  // A game of the finals that he looks at.
  server.On(&TosLeiTaiSaiFight::type, 2,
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
    const Moment now(visit.server.now());
    Contest& contest = visit.player.Of<Contest>();
    const int32_t week = contest.firstWeek + ask.index;
    if (ask.index < 0 || week > now.week) throw Refusal{RET_FAIL};
    contest.shownWeek = week;
    reply.state = week < now.week ? 4 : now.HasFinals() ? now.Stage() : 1;
    reply.members.assign(placesInAll, {.name = ""});
    reply.infos.resize(firstOfStage[4]);
    if (const Finals* finals = archive->Of(visit, ask.type, week)) {
      for (size_t i = 0; i < finals->places.size(); ++i) {
        reply.members[i] = About<LeiTaiSaiMemberInfo>(finals->places[i]);
        reply.members[i].charIDs = HeroesOf(finals->places[i]);
      }
      reply.infos = finals->matches;
    }
    for (const Bet& bet : contest.bets)
      if (bet.edition == ask.index && bet.info->type == ask.type)
        reply.myYaBaos.push_back(*bet.info);
  });
}
