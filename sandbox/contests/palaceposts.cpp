// The offices in the palaces of the immortal world, and what their holders can do.

#include <algorithm>

#include "config/csvmanager.h"
#include "config/worldmap.h"
#include "engine/Backwards.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "rules/goods.h"
#include "rules/years.h"
#include "sandbox/map/castles.h"
#include "sandbox/pairs.h"
#include "sandbox/palace/palace.h"
#include "sandbox/social/friends.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs { Realm = Paired::XianFanMapFlag, World = Paired::newworldID };

using namespace PostLevel;
using Level = PostLevel::Type;

struct Court : wire::Message {
  std::vector<XianZhiInfo> posts;
  int32_t toldWorld{};
  static const wire::Schema schema;
};
MESSAGE(Court, REP(1, posts), OPT(2, toldWorld));

XianZhiInfo PostOf(const Player& holder, int32_t palace, Level level, time_t now) {
  auto post = About<XianZhiInfo>(holder);
  const int32_t born = holder.props->ActorCreateTime;
  post.chushengTime = born ? born : int32_t(now) - holder.props->NianLing * secondsPerYear;
  post.gongdianID = palace;
  post.lv = level;
  return post;
}

TocUpdateXianZhiInfos PostsOf(const Visit& visit, int32_t world) {
  TocUpdateXianZhiInfos told{.worldMapID = world, .updateType = PostNews::Anew};
  for (const XianZhiInfo& post : visit.player.Of<Court>().posts)
    if (visit.server.tables.castleData[post.gongdianID].worldmapID == world)
      told.infos.push_back(
          post.actorID == visit.player.role->ActorID  // with his present level and looks
              ? PostOf(visit.player, post.gongdianID, Level(post.lv), visit.server.now())
              : post);
  return told;
}

// Tells the client which player rules each palace. The client needs this for all worlds of the
// game, because the player may rule a palace in a world that he has left.
void TellPosts(Visit& visit) {
  visit.player.Of<Court>().toldWorld = visit.Pair(World);
  if (!visit.Pair(Realm)) return;
  int32_t news = PostNews::Anew;
  for (const auto [id, world] : visit.server.tables.worldMapDatas) {
    if (!world->xianfanFlag) continue;
    TocUpdateXianZhiInfos told = PostsOf(visit, id);
    told.updateType = std::exchange(news, PostNews::More);
    visit.Push(told);
  }
}

template <class Field>
XianZhiInfo* PostWith(const Player& player, Field field, int32_t value) {
  std::vector<XianZhiInfo>& posts = player.Of<Court>().posts;
  const auto post = std::ranges::find(posts, value, field);
  return post == posts.end() ? nullptr : &*post;
}
XianZhiInfo* OwnPost(const Player& player) {
  return PostWith(player, &XianZhiInfo::actorID, player.role->ActorID);
}

// Appoints computer-controlled players as lords of the palaces. Leaves out the player's friends, so
// that he can appoint them himself.
void FillPosts(GameServer& server, Player& player) {
  std::vector<XianZhiInfo>& posts = player.Of<Court>().posts;
  auto next = server.Others().begin();
  const auto settle = [&](int32_t palace, Level level) {
    next = std::find_if(next, server.Others().end(), [&](const Player& each) {
      return IsImmortal(each) && !FriendOf(player, each.role->ActorID);
    });
    if (next != server.Others().end())
      posts.push_back(PostOf(*next++, palace, level, server.now()));
  };
  std::vector<const WorldMapData*> worlds;
  for (const auto [id, world] : server.tables.worldMapDatas)
    if (world->xianfanFlag) worlds.push_back(world);
  for (const WorldMapData* world : Backwards(worlds)) {
    if (world != worlds[0]) settle(world->major, LordOfRealm);
    for (const int32_t palace : world->gongdianIDs)
      if (const CastleData* row = server.tables.castleData.Find(palace);
          row && palace != world->major && !row->IsGiven())
        settle(palace, LordOfPalace);
  }
}

// Each morning somebody about as strong as the player challenges him for his palace.
void Defend(GameServer& server, Player& player) {
  XianZhiInfo* own = OwnPost(player);
  if (!own) return;
  constexpr size_t everybody = 1000, mayCome = 6;
  const int64_t strength = PowerOfParty(server.tables, player);
  std::vector<std::pair<int64_t, const Player*>> rivals;
  for (const Player* other : Listed(server, everybody, [&](const Player& each) {
         return IsImmortal(each) && !PostWith(player, &XianZhiInfo::actorID, each.role->ActorID);
       }))
    rivals.emplace_back(std::abs(PowerOfParty(server.tables, *other) - strength), other);
  if (rivals.empty()) return;
  std::ranges::stable_sort(rivals, {}, &std::pair<int64_t, const Player*>::first);
  rivals.resize(std::min(rivals.size(), mayCome));
  const Player& rival = *rivals[size_t(server.dice.Draw(0, int32_t(rivals.size())))].second;
  if (!server.Duel(rival, player).IsSuccess) return;
  const CastleData* palace = server.tables.castleData.Find(own->gongdianID);
  SendMail(player, server.now(), "仙宫易主",
           fmt::format("破晓时分，{}登门论道，{}已归其所有。养足精神，随时可再去讨教。",
                       rival.props->ActorName, palace ? palace->name : "仙宫"));
  *own = PostOf(rival, own->gongdianID, Level(own->lv), server.now());
}

// Returns the palace if the player may appoint its lord, otherwise refuses.
const CastleData& GivenBy(const Visit& visit, int32_t palace) {
  const CastleData* row = visit.server.tables.castleData.Find(palace);
  const XianZhiInfo* own = OwnPost(visit.player);
  if (!row || !row->IsGiven() || !own || own->lv != LordOfRealm || own->gongdianID == palace ||
      visit.server.tables.castleData[own->gongdianID].worldmapID != row->worldmapID)
    throw Refusal{};
  return *row;
}

void Settle(Visit& visit, const TosXianZhiOP& ask, TocXianZhiOP&) {
  const int32_t palace = ask.params.empty() ? 0 : ask.params[0];
  const CastleData* row = visit.server.tables.castleData.Find(palace);
  const WorldMapData* world = visit.server.tables.worldMapDatas.Find(visit.Pair(World));
  if (!row || !world || !visit.Pair(Realm) || !std::ranges::count(world->gongdianIDs, palace) ||
      (row->IsGiven() && palace != world->major) || OwnPost(visit.player) ||
      PostWith(visit.player, &XianZhiInfo::gongdianID, palace))
    throw Refusal{};
  CheckPlace(visit, *row);
  visit.player.Of<Court>().posts.push_back(
      PostOf(visit.player, palace, palace == world->major ? LordOfRealm : LordOfPalace,
             visit.server.now()));
  TellPosts(visit);
}

void TakePay(Visit& visit, const TosXianZhiOP&, TocXianZhiOP& reply) {
  constexpr int32_t alreadyTaken = 1535;
  const XianZhiInfo* own = OwnPost(visit.player);
  if (!own) throw Refusal{};
  if (visit.Pair(payOfPost)) throw Refusal{alreadyTaken};
  visit.SetPair(payOfPost, 1);
  reply.items = {{.id = Goods::crystalShard, .count = 10 * (7 - own->lv)}};
  visit.Give(reply.items);
}

void Resign(Visit& visit, const TosXianZhiOP&, TocXianZhiOP&) {
  if (!std::erase_if(visit.player.Of<Court>().posts, [&](const XianZhiInfo& post) {
        return post.actorID == visit.player.role->ActorID;
      }))
    throw Refusal{};
  TellPosts(visit);
}

void Appoint(Visit& visit, const TosXianZhiOP& ask, TocXianZhiOP&) {
  if (ask.params.size() < 3 || ask.params[0] != 0) throw Refusal{};
  constexpr int32_t hasAPost = 1687;
  const Player& chosen = visit.PlayerWith(ask.params[1]);
  const CastleData& palace = GivenBy(visit, ask.params[2]);
  if (!IsImmortal(chosen)) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (PostWith(visit.player, &XianZhiInfo::gongdianID, palace.id)) throw Refusal{};
  if (PostWith(visit.player, &XianZhiInfo::actorID, chosen.role->ActorID)) throw Refusal{hasAPost};
  visit.player.Of<Court>().posts.push_back(
      PostOf(chosen, palace.id, LordOfPalace, visit.server.now()));
  TellPosts(visit);
}

void Dismiss(Visit& visit, const TosXianZhiOP& ask, TocXianZhiOP&) {
  const XianZhiInfo* post = ask.params.size() < 2
                                ? nullptr
                                : PostWith(visit.player, &XianZhiInfo::actorID, ask.params[1]);
  if (!post) throw Refusal{};
  const int32_t palace = GivenBy(visit, post->gongdianID).id;
  std::erase_if(visit.player.Of<Court>().posts,
                [=](const XianZhiInfo& each) { return each.gongdianID == palace; });
  TellPosts(visit);
}

void ChallengeHolder(Visit& visit, const TosZhiWeiFight& ask, TocZhiWeiFight& reply) {
  XianZhiInfo* post = PostWith(visit.player, &XianZhiInfo::actorID, ask.id);
  if (!post || post->lv > LordOfPalace) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  const CastleData& palace = visit.server.tables.castleData[post->gongdianID];
  // The lord of some palaces is appointed, so players can't fight for his post.
  if (post->lv == LordOfPalace && palace.IsGiven()) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  if (OwnPost(visit.player)) throw Refusal{RET_FAIL};
  CheckPlace(visit, palace);
  reply.fightInfos = visit.server.Duel(visit.player, visit.PlayerWith(ask.id));
  if (reply.fightInfos->IsSuccess)
    *post = PostOf(visit.player, post->gongdianID, Level(post->lv), visit.server.now());
  TellPosts(visit);
}

}  // namespace

void AnswerPosts(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { FillPosts(server, player); });
  server.AtNewDay([&server](Player& player) {
    Defend(server, player);
    player.SetPair(payOfPost, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushPairs({payOfPost});
    TellPosts(visit);
  });
  server.AfterAnswers([](Visit& visit) {
    if (visit.player.Of<Court>().toldWorld != visit.Pair(World)) TellPosts(visit);
  });

  const auto on = [&server](int32_t operation, auto answer) {
    server.On(&TosXianZhiOP::type, operation, answer);
  };
  on(PostOp::Settle, Settle);
  on(PostOp::TakePay, TakePay);
  on(PostOp::Resign, Resign);
  on(PostOp::Appoint, Appoint);
  on(PostOp::Dismiss, Dismiss);
  server.On([](Visit& visit, const TosUpdateXianZhiInfos& ask, TocUpdateXianZhiInfos& reply) {
    reply = PostsOf(visit, ask.worldMapID);
  });
  server.On(&TosZhiWeiFight::bisaiType, PostFight::OfPalaces, ChallengeHolder);
}
