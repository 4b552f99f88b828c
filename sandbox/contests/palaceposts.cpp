// The offices in the palaces of the immortal world, and what their holders can do.

#include <fmt/format.h>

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

constexpr int32_t currentWorld = Paired::newworldID;

using namespace PostLevel;
using Level = PostLevel::Type;

struct Court : wire::Message {
  std::vector<XianZhiInfo> posts;
  int32_t toldWorld{};  // where the player was when TellPosts last ran
  static const wire::Schema schema;
};
MESSAGE(Court, REP(1, posts), OPT(2, toldWorld));

// Describes the office that `holder` has in a palace.
XianZhiInfo PostOf(const Player& holder, int32_t palace, Level level, time_t now) {
  auto post = About<XianZhiInfo>(holder);
  const int32_t born = holder.props->ActorCreateTime;  // 0 for computer-controlled players
  post.chushengTime = born ? born : int32_t(now) - holder.props->NianLing * secondsPerYear;
  post.gongdianID = palace;
  post.lv = level;
  return post;
}

// Lists who holds an office in the palaces of this world.
TocUpdateXianZhiInfos PostsIn(const Visit& visit, int32_t world) {
  TocUpdateXianZhiInfos list{.worldMapID = world, .updateType = PostNews::Anew};
  for (XianZhiInfo post : visit.player.Of<Court>().posts) {
    if (visit.server.tables.castleData[post.gongdianID].worldmapID != world) continue;
    if (post.actorID == visit.player.role->ActorID)  // his level and looks may have changed
      post = PostOf(visit.player, post.gongdianID, Level(post.lv), visit.server.now());
    list.infos.push_back(std::move(post));
  }
  return list;
}

std::vector<const WorldMapData*> ImmortalWorlds(const CsvManager& tables) {
  std::vector<const WorldMapData*> worlds;
  for (const auto [id, world] : tables.worldMapDatas)
    if (world->xianfanFlag) worlds.push_back(world);
  return worlds;
}

// Tells the client who rules the palaces of all immortal worlds. In the mortal world, where nobody
// sees them, it sends nothing. AnswerPosts calls it again whenever the player changes worlds.
void TellPosts(Visit& visit) {
  visit.player.Of<Court>().toldWorld = visit.ValueOf(currentWorld);
  if (!IsInImmortalWorld(visit.player)) return;
  const std::vector<const WorldMapData*> worlds = ImmortalWorlds(visit.server.tables);
  for (const WorldMapData* world : worlds) {  // he may rule a palace in a world that he has left
    TocUpdateXianZhiInfos told = PostsIn(visit, world->id);
    if (world != worlds[0]) told.updateType = PostNews::More;  // adds to what the client knows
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

// Returns the immortals who can get a palace at the start, the strongest first. Leaves out friends
// of the player, so that he can appoint them himself.
std::vector<const Player*> FirstLords(GameServer& server, const Player& player) {
  std::vector<const Player*> lords;
  for (const Player& other : server.Others())  // the strongest come first
    if (IsImmortal(other) && !FriendOf(player, other.role->ActorID)) lords.push_back(&other);
  return lords;
}

// Gives most palaces to computer-controlled players, against whom the player can fight for them.
// The first world's main palace is left for him. Palaces whose lords are appointed stay vacant.
void FillPosts(GameServer& server, Player& player) {
  const std::vector<const Player*> lords = FirstLords(server, player);
  auto next = lords.begin();
  const auto giveToNext = [&](int32_t palace, Level level) {
    if (next == lords.end()) return;
    player.Of<Court>().posts.push_back(PostOf(**next, palace, level, server.now()));
    ++next;
  };
  // The strongest players come first in `lords`, and rule the last worlds.
  const std::vector<const WorldMapData*> worlds = ImmortalWorlds(server.tables);
  for (const WorldMapData* world : Backwards(worlds)) {
    if (world != worlds[0]) giveToNext(world->major, LordOfWorld);
    for (const int32_t id : world->gongdianIDs) {
      const CastleData* palace = server.tables.castleData.Find(id);
      if (!palace || id == world->major) continue;
      const bool isLordAppointed = palace->IsGiven();  // by the lord of the main palace
      if (!isLordAppointed) giveToNext(id, LordOfPalace);
    }
  }
}

// Returns a random immortal who has no palace and is about as strong as the player, or nullptr.
const Player* ChallengerOf(GameServer& server, const Player& player) {
  constexpr size_t everybody = 1000, mayCome = 6;
  const std::vector<const Player*> homeless = Listed(server, everybody, [&](const Player& each) {
    return IsImmortal(each) && !PostWith(player, &XianZhiInfo::actorID, each.role->ActorID);
  });
  if (homeless.empty()) return nullptr;
  const int64_t strength = PowerOfParty(server.tables, player);
  std::vector<std::pair<int64_t, const Player*>> byDifference;
  for (const Player* other : homeless)
    byDifference.emplace_back(std::abs(PowerOfParty(server.tables, *other) - strength), other);
  std::ranges::stable_sort(byDifference, {}, &std::pair<int64_t, const Player*>::first);
  const size_t count = std::min(byDifference.size(), mayCome);
  return byDifference[size_t(server.dice.Draw(0, int32_t(count)))].second;
}

// Each morning somebody challenges the player for his palace. If the player loses, he gets a mail.
void DefendPalace(GameServer& server, Player& player) {
  XianZhiInfo* own = OwnPost(player);
  const Player* rival = own ? ChallengerOf(server, player) : nullptr;
  if (!rival || !server.Duel(*rival, player).IsSuccess) return;
  const CastleData* palace = server.tables.castleData.Find(own->gongdianID);
  SendMail(player, server.now(), "仙宫易主",
           fmt::format("破晓时分，{}登门论道，{}已归其所有。养足精神，随时可再去讨教。",
                       rival->props->ActorName, palace ? palace->name : "仙宫"));
  *own = PostOf(*rival, own->gongdianID, Level(own->lv), server.now());
}

// Refuses unless the player may appoint and dismiss the lord of this palace. Only the lord of the
// main palace in the same world (LordOfWorld) may do this, and only for some palaces.
void CheckMayAppointFor(const Visit& visit, int32_t id) {
  const auto& palaces = visit.server.tables.castleData;
  const CastleData* palace = palaces.Find(id);
  const XianZhiInfo* own = OwnPost(visit.player);
  if (!palace || !palace->IsGiven() || !own || own->lv != LordOfWorld) throw Refusal{};
  const bool isInSameWorld = palaces[own->gongdianID].worldmapID == palace->worldmapID;
  if (!isInSameWorld || own->gongdianID == id) throw Refusal{};
}

// The player becomes lord of a vacant palace in his present world, if he has no other palace. Some
// palaces he can't take himself: their lords are appointed by the lord of the world's main palace.
void OccupyPalace(Visit& visit, const TosXianZhiOP& ask, TocXianZhiOP&) {
  const int32_t id = ask.params.empty() ? 0 : ask.params[0];
  const CastleData* palace = visit.server.tables.castleData.Find(id);
  const WorldMapData* world = visit.server.tables.worldMapDatas.Find(visit.ValueOf(currentWorld));
  const bool isHere = palace && world && IsInImmortalWorld(visit.player) &&
                      std::ranges::count(world->gongdianIDs, id) > 0;
  if (!isHere) throw Refusal{};
  const bool isTaken = PostWith(visit.player, &XianZhiInfo::gongdianID, id) != nullptr;
  const bool isMain = id == world->major;
  const bool isLordAppointed = !isMain && palace->IsGiven();
  if (isTaken || OwnPost(visit.player) || isLordAppointed) throw Refusal{};
  CheckPlace(visit, *palace);  // refuses if he can't enter the palace yet
  const Level level = isMain ? LordOfWorld : LordOfPalace;
  visit.player.Of<Court>().posts.push_back(PostOf(visit.player, id, level, visit.server.now()));
  TellPosts(visit);
}

// Gives the player the daily pay for his office. The higher it is, the more he gets.
void TakePay(Visit& visit, const TosXianZhiOP&, TocXianZhiOP& reply) {
  constexpr int32_t payOfHighest = 60, lessPerRank = 10;
  const XianZhiInfo* own = OwnPost(visit.player);
  if (!own) throw Refusal{};
  if (visit.ValueOf(payTakenToday)) throw Refusal{RET_OTHER6_TODAYHAVEREWARD};
  visit.SetValue(payTakenToday, 1);
  const int32_t pay = payOfHighest - lessPerRank * (own->lv - LordOfCourt);
  reply.items = {{.id = Goods::crystalShard, .count = pay}};
  visit.Give(reply.items);
}

void Resign(Visit& visit, const TosXianZhiOP&, TocXianZhiOP&) {
  if (!std::erase_if(visit.player.Of<Court>().posts, [&](const XianZhiInfo& post) {
        return post.actorID == visit.player.role->ActorID;
      }))
    throw Refusal{};
  TellPosts(visit);
}

// The player makes another immortal the lord of a palace.
void Appoint(Visit& visit, const TosXianZhiOP& ask, TocXianZhiOP&) {
  if (ask.params.size() < 3) throw Refusal{};
  constexpr int32_t asLord = 0, errorHasPost = 1687;
  const int32_t place = ask.params[0], person = ask.params[1], palace = ask.params[2];
  if (place != asLord) throw Refusal{};  // players can't appoint guardians
  const Player& chosen = visit.PlayerWith(person);
  CheckMayAppointFor(visit, palace);
  if (!IsImmortal(chosen)) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (PostWith(visit.player, &XianZhiInfo::gongdianID, palace)) throw Refusal{};
  if (PostWith(visit.player, &XianZhiInfo::actorID, person)) throw Refusal{errorHasPost};
  visit.player.Of<Court>().posts.push_back(
      PostOf(chosen, palace, LordOfPalace, visit.server.now()));
  TellPosts(visit);
}

// Dismisses a lord whom the player may also appoint. The guardians of his palace go with him.
void Dismiss(Visit& visit, const TosXianZhiOP& ask, TocXianZhiOP&) {
  if (ask.params.size() < 2) throw Refusal{};
  const int32_t lord = ask.params[1];  // the first parameter is always 0
  const XianZhiInfo* post = PostWith(visit.player, &XianZhiInfo::actorID, lord);
  if (!post) throw Refusal{};
  const int32_t palace = post->gongdianID;
  CheckMayAppointFor(visit, palace);
  std::erase_if(visit.player.Of<Court>().posts,
                [=](const XianZhiInfo& each) { return each.gongdianID == palace; });
  TellPosts(visit);
}

// The player fights against the lord of a palace or a world for his post. He can't challenge
// guardians, or lords whom the lord of the world has appointed.
void ChallengeLord(Visit& visit, const TosZhiWeiFight& ask, TocZhiWeiFight& reply) {
  XianZhiInfo* post = PostWith(visit.player, &XianZhiInfo::actorID, ask.id);
  const bool isLord = post && post->lv <= LordOfPalace;
  if (!isLord) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  const CastleData& palace = visit.server.tables.castleData[post->gongdianID];
  const bool isAppointed = post->lv == LordOfPalace && palace.IsGiven();
  if (isAppointed) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  if (OwnPost(visit.player)) throw Refusal{RET_FAIL};
  CheckPlace(visit, palace);
  reply.fightInfos = visit.server.Duel(visit.player, visit.PlayerWith(ask.id));
  if (reply.fightInfos->IsSuccess)
    *post = PostOf(visit.player, post->gongdianID, Level(post->lv), visit.server.now());
  TellPosts(visit);
}

}  // namespace

// Registers all that the server does about the offices in palaces.
void AnswerPosts(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) { FillPosts(server, player); });
  server.AtNewDay([&server](Player& player) {
    DefendPalace(server, player);
    player.SetValue(payTakenToday, 0);
  });
  server.AtLogin([](Visit& visit) {
    visit.PushValues({payTakenToday});
    TellPosts(visit);
  });
  server.AfterAnswers([](Visit& visit) {
    if (visit.player.Of<Court>().toldWorld != visit.ValueOf(currentWorld)) TellPosts(visit);
  });
  server.On(&TosXianZhiOP::type, PostOp::Settle, OccupyPalace);
  server.On(&TosXianZhiOP::type, PostOp::TakePay, TakePay);
  server.On(&TosXianZhiOP::type, PostOp::Resign, Resign);
  server.On(&TosXianZhiOP::type, PostOp::Appoint, Appoint);
  server.On(&TosXianZhiOP::type, PostOp::Dismiss, Dismiss);
  server.On([](Visit& visit, const TosUpdateXianZhiInfos& ask, TocUpdateXianZhiInfos& reply) {
    reply = PostsIn(visit, ask.worldMapID);
  });
  server.On(&TosZhiWeiFight::bisaiType, PostFight::OfPalaces, ChallengeLord);
}
