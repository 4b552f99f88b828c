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

constexpr int32_t friendsAreFull = 1690, blockedAreFull = 1691;

bool HasRoom(const Friends& friends) {
  return friends.all.size() + friends.asked.size() < mostFriends;
}

// Returns whether a player with this id is in the list.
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

// Adds somebody to the player's friends, and deletes the request that he may have sent.
void Befriend(Visit& visit, const Player& other) {
  Friends& friends = visit.player.Of<Friends>();
  const int32_t id = other.role->ActorID;
  std::erase_if(friends.requests, [&](const auto& request) { return request.reqID == id; });
  if (Holds(friends.all, &FriendInfo::actorID, id)) return;
  friends.all.push_back(About<FriendInfo>(other));
  PushFriend(visit, friends.all.back(), VQPACKAGEUPDATETYPE_UPDATE);
}

// A moment after the player has asked others to become his friends, lets them agree.
void LetAskedPlayersAgree(Visit& visit) {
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

// Gives a new player friends and requests, so that he needn't find others first. They are some of
// the computer-controlled players. One could become his lover, and another has left the game.
void AddFirstFriends(GameServer& server, Player& player) {
  Friends& friends = player.Of<Friends>();
  const std::vector<Player>& others = server.Others();
  for (const size_t number : {3, 12, 20}) friends.all.push_back(About<FriendInfo>(others[number]));
  const auto dear = std::ranges::find_if(
      friends.all, [&](const FriendInfo& each) { return each.sex != player.props->SexIndex; });
  if (dear != friends.all.end()) dear->qinmivalue = Couple::closenessForLove;
  friends.all.push_back({.actorID = friendWhoLeft, .name = "云散客", .lv = 33, .offlinetime = -1});
  for (const size_t number : {9, 17}) {
    auto request = About<RequestMakeFriendInfo>(others[number]);
    request.targetID = player.role->ActorID;
    request.reqText = "道友，不如一起修道乎？";
    friends.requests.push_back(request);
  }
}

// The player asks somebody to become his friend, who agrees after a moment.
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

// The player accepts or declines somebody's request to become his friend.
void AnswerRequest(Visit& visit, const TosMakeFriendAnswer& ask, TocMakeFriendAnswer&) {
  Friends& friends = visit.player.Of<Friends>();
  if (!Holds(friends.requests, &RequestMakeFriendInfo::reqID, ask.reqID)) throw Refusal{RET_FAIL};
  if (ask.bAgree) {
    if (!HasRoom(friends)) throw Refusal{friendsAreFull};
    Befriend(visit, visit.PlayerWith(ask.reqID));
  }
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

// Helps a friend, which is possible once a day and brings the two closer.
void HelpFriend(Visit& visit, const TosHelpFriend& ask, TocHelpFriend&) {
  FriendInfo& info =
      Find(visit.player.Of<Friends>().all, &FriendInfo::actorID, ask.targetID, RET_FAIL);
  if (info.helptimes > 0) throw Refusal{RET_FAIL};
  visit.PlayerWith(ask.targetID);  // refuses if the friend has left the game
  info.helptimes = 1;
  BringCloser(visit, info);
}

// Hides a computer-controlled player's messages from everybody, or shows them again.
void Mute(Visit& visit, const TosLaHei& ask, TocLaHei&) {
  if (!IsCensor(visit.player, visit.player.role->ActorID)) throw Refusal{RET_FAIL};
  std::vector<int32_t>& muted = visit.player.Of<Friends>().muted;
  if (std::erase(muted, ask.targetID) > 0) return;
  visit.PlayerWith(ask.targetID);  // refuses if he is a real player, who could go on talking
  muted.push_back(ask.targetID);
}

// Hides a player's messages from the one who blocks him, or shows them again.
void BlockOrUnblock(Visit& visit, const TosLaHei& ask, TocLaHei&) {
  std::vector<HeiMingDanInfo>& blocked = visit.player.Of<Friends>().blocked;
  const auto known = std::ranges::find(blocked, ask.targetID, &HeiMingDanInfo::actorID);
  if (known != blocked.end()) {
    visit.Push(TocUpdateHeiMingDanList{.Updatetype = VQPACKAGEUPDATETYPE_DEL, .infos = {*known}});
    blocked.erase(known);
    return;
  }
  if (LoverOf(visit.player) == ask.targetID || visit.player.role->ActorID == ask.targetID)
    throw Refusal{RET_FAIL};
  if (blocked.size() >= mostBlocked) throw Refusal{blockedAreFull};
  HeiMingDanInfo info;
  visit.server.WithPlayerIfReal(ask.targetID,
                                [&](Visit& his) { info = About<HeiMingDanInfo>(his.player); });
  if (!info.actorID) info = About<HeiMingDanInfo>(visit.PlayerWith(ask.targetID));
  blocked.push_back(info);
  visit.Push(
      TocUpdateHeiMingDanList{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .infos = {blocked.back()}});
}

// Sends the player his friends, the requests of others, and the players whom he has blocked.
void TellFriends(Visit& visit) {
  Friends& friends = visit.player.Of<Friends>();
  Renew(visit.server, friends.all);
  visit.Push(TocUpdateFriendList{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .infos = friends.all});
  PushRequests(visit);
  visit.Push(
      TocUpdateHeiMingDanList{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .infos = friends.blocked});
}

void ListFriends(Visit& visit, const TosUpdateFriendList&, TocUpdateFriendList& reply) {
  reply.Updatetype = VQPACKAGEUPDATETYPE_UPDATE;
  reply.infos = visit.player.Of<Friends>().all;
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

// Registers the handlers of requests about friends and blocked players.
void AnswerFriends(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { AddFirstFriends(server, player); });
  server.AtNewDay([](Player& player) {
    for (FriendInfo& each : player.Of<Friends>().all) each.helptimes = 0;
  });
  server.AtLogin(TellFriends);
  server.AfterAnswers(LetAskedPlayersAgree);
  server.On(ListFriends);
  server.On(AskForFriendship);
  server.On(AnswerRequest);
  server.On(EndFriendship);
  server.On(HelpFriend);
  server.On(BlockOrUnblock);
  server.On(&TosLaHei::managerFlag, SilenceOp::Mute, Mute);  // the same request from a censor
}
