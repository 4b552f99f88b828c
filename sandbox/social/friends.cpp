#include "sandbox/social/friends.h"

#include <algorithm>

#include "protocol/describe.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "rules/couple.h"
#include "rules/friends.h"
#include "sandbox/bonds/couples.h"
#include "sandbox/contests/evening.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Friends : wire::Message {
  std::vector<FriendInfo> all;
  std::vector<RequestMakeFriendInfo> requests;  // sent to the player
  std::vector<HeiMingDanInfo> blocked;
  std::vector<int32_t> asked, muted;  // by the player
  int32_t answersAt{};                // when the players whom he has asked agree
  static const wire::Schema schema;
};
MESSAGE(Friends, REP(1, all), REP(2, requests), REP(3, blocked), REP(4, asked), REP(5, muted),
        OPT(6, answersAt));

constexpr int32_t goneID = 9000900;  // the id of a friend who has left the game
constexpr int32_t friendsAreFull = 1690, blockedAreFull = 1691;

bool HasRoom(const Friends& friends) {
  return friends.all.size() + friends.asked.size() < mostFriends;
}

template <class List, class Field>
bool Holds(const List& list, Field field, int32_t id) {
  return std::ranges::find(list, id, field) != list.end();
}

void PushFriend(Visit& visit, const FriendInfo& info, CmdPackageUpdateType change) {
  visit.Push(TocUpdateFriendList{.Updatetype = change, .infos = {info}});
}

void PushRequests(Visit& visit) {
  visit.Push(TocUpdateRequestFriendList{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                        .reqInfos = visit.player.Of<Friends>().requests});
}

void Befriend(Visit& visit, const Player& other) {
  Friends& friends = visit.player.Of<Friends>();
  const int32_t id = other.role->ActorID;
  std::erase_if(friends.requests, [&](const auto& request) { return request.reqID == id; });
  if (Holds(friends.all, &FriendInfo::actorID, id)) return;
  friends.all.push_back(About<FriendInfo>(other));
  PushFriend(visit, friends.all.back(), VQPACKAGEUPDATETYPE_UPDATE);
}

// When the player has asked computer-controlled players to become his friends, lets them agree
// after a moment.
void LetThemAgree(Visit& visit) {
  Friends& friends = visit.player.Of<Friends>();
  if (friends.asked.empty() || visit.server.now() < friends.answersAt) return;
  for (const int32_t id : std::exchange(friends.asked, {})) {
    const Player& other = visit.PlayerWith(id);
    Befriend(visit, other);
    visit.Push(TocMakeFriendAnswer{.reqID = visit.player.role->ActorID,
                                   .reqName = other.props->ActorName,
                                   .bAgree = true,
                                   .bSuccess = true});
  }
  PushRequests(visit);  // some of them may have sent him a request, too
}

void Begin(GameServer& server, Player& player) {
  Friends& friends = player.Of<Friends>();
  const std::vector<Player>& others = server.Others();
  for (const size_t place : {3, 12, 20}) friends.all.push_back(About<FriendInfo>(others[place]));
  for (FriendInfo& each : friends.all)
    if (each.sex != player.props->SexIndex) {
      each.qinmivalue = Couple::closenessForLove;
      break;
    }
  friends.all.push_back({.actorID = goneID, .name = "云散客", .lv = 33, .offlinetime = -1});
  for (const size_t place : {9, 17}) {
    RequestMakeFriendInfo& request =
        friends.requests.emplace_back(About<RequestMakeFriendInfo>(others[place]));
    request.targetID = player.role->ActorID;
    request.reqText = "道友，不如一起修道乎？";
  }
}

void AskForFriendship(Visit& visit, const TosMakeFriendRequest& ask, TocMakeFriendRequest&) {
  Friends& friends = visit.player.Of<Friends>();
  const Player& other = visit.PlayerWith(ask.targetID);
  if (&other == &visit.player) throw Refusal{RET_FAIL};
  // The other player may have agreed before the player's second tap.
  if (Holds(friends.all, &FriendInfo::actorID, ask.targetID)) return;
  if (std::ranges::count(friends.asked, ask.targetID) == 0) {
    if (!HasRoom(friends)) throw Refusal{friendsAreFull};
    friends.asked.push_back(ask.targetID);
  }
  friends.answersAt = int32_t(visit.server.now()) + 1;
}

void AnswerRequest(Visit& visit, const TosMakeFriendAnswer& ask, TocMakeFriendAnswer&) {
  Friends& friends = visit.player.Of<Friends>();
  Find(friends.requests, &RequestMakeFriendInfo::reqID, ask.reqID, RET_FAIL);
  if (ask.bAgree && !HasRoom(friends)) throw Refusal{friendsAreFull};
  if (ask.bAgree) Befriend(visit, visit.PlayerWith(ask.reqID));
  std::erase_if(friends.requests, [&](const auto& each) { return each.reqID == ask.reqID; });
  PushRequests(visit);
}

void EndFriendship(Visit& visit, const TosJieChuFriend& ask, TocJieChuFriend&) {
  Friends& friends = visit.player.Of<Friends>();
  const FriendInfo info = Find(friends.all, &FriendInfo::actorID, ask.targetID, RET_FAIL);
  // Lovers have to separate before they can end their friendship.
  if (LoverOf(visit.player) == ask.targetID) throw Refusal{RET_FAIL};
  std::erase_if(friends.all, [&](const auto& each) { return each.actorID == ask.targetID; });
  PushFriend(visit, info, VQPACKAGEUPDATETYPE_DEL);
}

void Help(Visit& visit, const TosHelpFriend& ask, TocHelpFriend&) {
  FriendInfo& info =
      Find(visit.player.Of<Friends>().all, &FriendInfo::actorID, ask.targetID, RET_FAIL);
  if (info.helptimes > 0) throw Refusal{RET_FAIL};
  visit.PlayerWith(ask.targetID);  // refuses if the friend has left the game
  info.helptimes = 1;
  ++info.qinmivalue;
  PushFriend(visit, info, VQPACKAGEUPDATETYPE_UPDATE);
}

// Blocks or mutes a player. A second request unblocks or unmutes him.
void BlockOrMute(Visit& visit, const TosLaHei& ask, TocLaHei&) {
  Friends& friends = visit.player.Of<Friends>();
  if (ask.managerFlag == SilenceOp::Mute) {
    if (!IsCensor(visit.player, visit.player.role->ActorID)) throw Refusal{RET_FAIL};
    if (std::erase(friends.muted, ask.targetID) == 0) friends.muted.push_back(ask.targetID);
    return;
  }
  if (LoverOf(visit.player) == ask.targetID || visit.player.role->ActorID == ask.targetID)
    throw Refusal{RET_FAIL};
  const auto known = std::ranges::find(friends.blocked, ask.targetID, &HeiMingDanInfo::actorID);
  TocUpdateHeiMingDanList push{.Updatetype = known == friends.blocked.end()
                                                 ? VQPACKAGEUPDATETYPE_UPDATE
                                                 : VQPACKAGEUPDATETYPE_DEL};
  if (known == friends.blocked.end()) {
    if (friends.blocked.size() >= mostBlocked) throw Refusal{blockedAreFull};
    push.infos = {About<HeiMingDanInfo>(visit.PlayerWith(ask.targetID))};
    friends.blocked.push_back(push.infos[0]);
  } else {
    push.infos = {*known};
    friends.blocked.erase(known);
  }
  visit.Push(push);
}

}  // namespace

bool IsBlocked(const Player& player, int32_t actorID) {
  return Holds(player.Of<Friends>().blocked, &HeiMingDanInfo::actorID, actorID);
}

bool IsMuted(const Player& player, int32_t actorID) {
  return std::ranges::count(player.Of<Friends>().muted, actorID) > 0;
}

FriendInfo* FriendOf(const Player& player, int32_t actorID) {
  std::vector<FriendInfo>& all = player.Of<Friends>().all;
  const auto known = std::ranges::find(all, actorID, &FriendInfo::actorID);
  return known == all.end() ? nullptr : &*known;
}

const FriendInfo* DearestOf(const Player& player) {
  const FriendInfo* dearest = nullptr;
  for (const FriendInfo& each : player.Of<Friends>().all)
    if (each.sex != player.props->SexIndex && (!dearest || each.qinmivalue > dearest->qinmivalue))
      dearest = &each;
  return dearest;
}

void BringCloser(Visit& visit, FriendInfo& dear) {
  ++dear.qinmivalue;
  PushFriend(visit, dear, VQPACKAGEUPDATETYPE_UPDATE);
}

void AnswerFriends(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { Begin(server, player); });
  server.AtNewDay([](Player& player) {
    for (FriendInfo& each : player.Of<Friends>().all) each.helptimes = 0;
  });
  server.AtLogin([&server](Visit& visit) {
    Friends& friends = visit.player.Of<Friends>();
    Renew(server, friends.all);
    visit.Push(TocUpdateFriendList{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .infos = friends.all});
    PushRequests(visit);
    visit.Push(TocUpdateHeiMingDanList{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                       .infos = friends.blocked});
  });
  server.AfterAnswers(LetThemAgree);

  server.On([](Visit& visit, const TosUpdateFriendList&, TocUpdateFriendList& reply) {
    reply.Updatetype = VQPACKAGEUPDATETYPE_UPDATE;
    reply.infos = visit.player.Of<Friends>().all;
  });
  server.On(AskForFriendship);
  server.On(AnswerRequest);
  server.On(EndFriendship);
  server.On(Help);
  server.On(BlockOrMute);
}
