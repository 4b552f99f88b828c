// Every evening players fight for six offices, whose holders can mute others in the chat.

#include "sandbox/contests/evening.h"

#include <algorithm>

#include "core/DateTime.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/eveningposts.h"
#include "sandbox/pairs.h"
#include "sandbox/palace/palace.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

constexpr int32_t censor = Paired::yushiJobFlag;

struct Evening : wire::Message {
  std::vector<int32_t> holders;  // 0 for a vacant office
  int32_t lastChallenge{};
  static const wire::Schema schema;
};
MESSAGE(Evening, REP(1, holders), OPT(2, lastChallenge));

// Lists who holds the offices for which players fight in the evening, in their order.
TocGetZhiWeiFightInfo HoldersNow(const Visit& visit) {
  const Evening& offices = visit.player.Of<Evening>();
  TocGetZhiWeiFightInfo list{.myLastChallengeTime = offices.lastChallenge};
  for (const int32_t holder : offices.holders) {
    ZhiWeiFightMemberInfo info{.name = ""};  // for a vacant office, whose holder is 0
    if (holder != 0) info = About<ZhiWeiFightMemberInfo>(visit.PlayerWith(holder));
    info.type = int32_t(list.infos.size());  // the number of the office
    list.infos.push_back(std::move(info));
  }
  return list;
}

void GiveUpPost(Visit& visit) {
  std::ranges::replace(visit.player.Of<Evening>().holders, visit.player.role->ActorID, 0);
  visit.SetValue(censor, 0);
}

void TakePost(Visit& visit, size_t post) {
  std::vector<int32_t>& holders = visit.player.Of<Evening>().holders;
  const int32_t id = visit.player.role->ActorID;
  std::ranges::replace(holders, id, 0);  // a player can't have two offices
  holders.at(post) = id;
  visit.SetValue(censor, 1);
}

// The player fights for an office of the evening, or takes a vacant one. If the request names no
// office (`type` is negative), he gives up his own.
void FightForPost(Visit& visit, const TosZhiWeiFight& ask, TocZhiWeiFight& reply) {
  if (ask.type < 0) {
    GiveUpPost(visit);
    return visit.Push(HoldersNow(visit));
  }
  Evening& offices = visit.player.Of<Evening>();
  const size_t post = size_t(ask.type);
  const int32_t now = int32_t(visit.server.now());
  const bool isOpen = DateTime::InChina(now).hour == hourOfPosts;
  if (post >= offices.holders.size() || !isOpen) throw Refusal{RET_FAIL};
  if (now - offices.lastChallenge < restAfterPostFight) throw Refusal{RET_REQFIGHT_FREQUENTLY};
  const int32_t holder = offices.holders[post];
  // The office has another holder by now, or it is the player's own.
  if (holder != ask.id || holder == visit.player.role->ActorID)
    throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  offices.lastChallenge = now;
  if (!holder) {
    TakePost(visit, post);
    return visit.Push(HoldersNow(visit));
  }
  // The holders aren't pushed here. That would open their page, but the client shows the fight.
  reply.fightInfos = visit.server.Duel(visit.player, visit.PlayerWith(holder));
  if (reply.fightInfos->IsSuccess) TakePost(visit, post);
}

// Computer-controlled players hold the offices at first, but every third one is vacant.
void FillPosts(GameServer& server, Player& player) {
  std::vector<int32_t>& holders = player.Of<Evening>().holders;
  if (!holders.empty()) return;  // he has played before this topic got its present name
  const auto immortals = Listed(server, size_t(eveningPosts), IsImmortal);
  for (size_t i = 0; i < immortals.size(); ++i)
    holders.push_back(i % 3 == 2 ? 0 : immortals[i]->role->ActorID);
}

}  // namespace

bool IsCensor(const Player& player, int32_t actorID) {
  return std::ranges::count(player.Of<Evening>().holders, actorID) > 0;
}

// Registers all that the server does about the offices for which players fight in the evening.
void AnswerEvening(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { FillPosts(server, player); });
  server.On([](Visit& visit, const TosGetZhiWeiFightInfo&, TocGetZhiWeiFightInfo& reply) {
    reply = HoldersNow(visit);
  });
  server.On(&TosZhiWeiFight::bisaiType, PostFight::OfEvening, FightForPost);
}
