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

TocGetZhiWeiFightInfo EveningOf(const Visit& visit) {
  const Evening& evening = visit.player.Of<Evening>();
  TocGetZhiWeiFightInfo told{.myLastChallengeTime = evening.lastChallenge};
  for (const int32_t holder : evening.holders) {
    ZhiWeiFightMemberInfo info{.name = ""};
    if (holder) info = About<ZhiWeiFightMemberInfo>(visit.PlayerWith(holder));
    info.type = int32_t(told.infos.size());
    told.infos.push_back(std::move(info));
  }
  return told;
}

void Take(Visit& visit, int32_t post) {
  std::vector<int32_t>& holders = visit.player.Of<Evening>().holders;
  const int32_t id = visit.player.role->ActorID;
  std::ranges::replace(holders, id, 0);  // a player can't have two offices
  if (post >= 0) holders.at(size_t(post)) = id;
  visit.SetPair(censor, post >= 0);
}

void Challenge(Visit& visit, const TosZhiWeiFight& ask, TocZhiWeiFight& reply) {
  Evening& evening = visit.player.Of<Evening>();
  if (ask.type < 0) {
    Take(visit, -1);
    return visit.Push(EveningOf(visit));
  }
  const int32_t now = int32_t(visit.server.now());
  if (size_t(ask.type) >= evening.holders.size() || DateTime::InChina(now).hour != hourOfPosts)
    throw Refusal{RET_FAIL};
  if (now - evening.lastChallenge < restAfterPostFight) throw Refusal{RET_REQFIGHT_FREQUENTLY};
  const int32_t holder = evening.holders[size_t(ask.type)];
  if (holder != ask.id || holder == visit.player.role->ActorID)
    throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  evening.lastChallenge = now;
  if (holder) {
    reply.fightInfos = visit.server.Duel(visit.player, visit.PlayerWith(holder));
    if (reply.fightInfos->IsSuccess) Take(visit, ask.type);
    return;
  }
  Take(visit, ask.type);
  visit.Push(EveningOf(visit));
}

}  // namespace

bool IsCensor(const Player& player, int32_t actorID) {
  return std::ranges::count(player.Of<Evening>().holders, actorID) > 0;
}

void AnswerEvening(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) {
    Evening& evening = player.Of<Evening>();
    if (!evening.holders.empty()) return;  // they were saved under another topic before
    const auto immortals = Listed(server, size_t(eveningPosts), IsImmortal);
    for (size_t i = 0; i < immortals.size(); ++i)  // every third one is vacant
      evening.holders.push_back(i % 3 == 2 ? 0 : immortals[i]->role->ActorID);
  });
  server.On([](Visit& visit, const TosGetZhiWeiFightInfo&, TocGetZhiWeiFightInfo& reply) {
    reply = EveningOf(visit);
  });
  server.On(&TosZhiWeiFight::bisaiType, PostFight::OfEvening, Challenge);
}
