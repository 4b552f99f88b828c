#include "rules/stars.h"

#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/goods.h"
#include "sandbox/drops.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/others.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace Stars;
using namespace StarsWith;

namespace {

constexpr int32_t sevenStars = 5;  // the number of this pattern

// The invitations to stargazing that the player has accepted. They are saved so that he can't
// accept one twice.
struct Followed : wire::Message {
  std::vector<int64_t> calls;
  static const wire::Schema schema;
};
MESSAGE(Followed, REP(1, calls));

// How often the player has got free items today for watching the stars.
struct FreeFinds : wire::Message {
  int32_t count{};
  static const wire::Schema schema;
};
MESSAGE(FreeFinds, OPT(1, count));

struct Night {
  int32_t pattern;
  std::vector<ItemInfo> items;
};

bool HasFinds(const Visit& visit, int32_t wanted) {
  constexpr int32_t perDay = 5;
  return SandFor(wanted) || visit.player.Of<FreeFinds>().count++ < perDay;
}

Night Gaze(Visit& visit, int32_t wanted) {
  GameServer& server = visit.server;
  if (SandFor(wanted)) visit.Take(Goods::starSand, SandFor(wanted));
  Night night{.pattern = wanted == Whole         ? all
                         : wanted == SevenInARow ? sevenStars
                                                 : server.dice.Draw(0, patterns)};
  constexpr int32_t starlight = 302, fullSky = 303, faintLight = 310;
  const int32_t sky = wanted == Whole ? fullSky : wanted == SevenInARow ? starlight : faintLight;
  const int32_t draws = HasFinds(visit, wanted) ? std::max(SandFor(wanted), 1) : 0;
  for (int32_t i = 0; i < draws; ++i)
    for (const ItemInfo& item : Draw(server.tables, server.dice, sky)) AddUp(night.items, item);
  visit.Give(night.items);
  visit.Count(TaskManner::LeiJiGuanXing);
  return night;
}

const Player& PlayerAt(const Visit& visit, std::string_view key) {
  const size_t line = key.find('_');
  return visit.PlayerWith(line == key.npos ? 0
                                           : std::atoi(std::string(key.substr(line + 1)).c_str()));
}

// Lets the player and his guest watch the stars after the guest has accepted.
void Come(Visit& visit, const TosResqInviteGuanXing& ask, int32_t id, const Player& guest) {
  const Night night = Gaze(visit, ask.rateGuanXIng);
  const bool isFromAfar = ask.type == AllServers;
  visit.Push(TocResponseInviteGuanXing{
      .type = ask.type,
      .key = isFromAfar ? fmt::format("2_{}", guest.role->ActorID) : KeyOf(visit.server, guest),
      .sendKey = ask.sendKey,
      .name = guest.props->ActorName,
      .sendName = ask.sendName,
      .bSuccess = true,
      .param = night.pattern,
      .Items = night.items,
      .reqID = id,
      .sex = guest.props->SexIndex,
      .sendSex = visit.player.props->SexIndex,
      .agree = true,
      .rateGuanXIng = ask.rateGuanXIng});
}

// Invites somebody to watch the stars. The Dreamer is an imaginary companion, who comes without
// having to accept.
void Invite(Visit& visit, const TosResqInviteGuanXing& ask, TocResqInviteGuanXing& reply) {
  GameServer& server = visit.server;
  reply.reqID = int32_t(server.now());
  if (CountOf(visit, Goods::starSand) < SandAtHandFor(ask.rateGuanXIng))
    throw Refusal{RET_ITEM_NOTENOUGH};
  if (ask.type == Dreamer) {
    const Night night = Gaze(visit, ask.rateGuanXIng);
    reply.param = night.pattern;
    reply.Items = night.items;
    return;
  }
  const std::vector<Player>& others = server.Others();
  const Player& guest = ask.type == Chosen
                            ? PlayerAt(visit, ask.key)
                            : others[size_t(server.dice.Draw(0, int(others.size())))];
  if (&guest == &visit.player) throw Refusal{RET_FAIL};
  visit.AnswerLater([ask, id = reply.reqID, &guest](Visit& later) { Come(later, ask, id, guest); },
                    2);
}

}  // namespace

void AnswerStars(GameServer& server) {
  // New players get enough star sand for the most expensive way to watch the stars.
  server.AtStart([](Player& player, Progress) {
    for (PackageItemInfo& stack : player.bags->Items)
      if (stack.configID == Goods::starSand) stack.count = 200;
  });
  server.AtNewDay([](Player& player) { player.Of<FreeFinds>() = {}; });
  server.On(Invite);
  server.On(
      [](Visit& visit, const TosResponseInviteGuanXing& ask, TocResponseInviteGuanXing& reply) {
        const Player& host = PlayerAt(visit, ask.sendKey);
        reply.sex = visit.player.props->SexIndex;
        reply.sendSex = host.props->SexIndex;
        reply.sendName = host.props->ActorName;
        reply.param = visit.server.dice.Draw(0, patterns);
        if (!ask.agree) return;
        constexpr int32_t isOver = 1692;
        constexpr size_t mostKept = 100;
        std::vector<int64_t>& calls = visit.player.Of<Followed>().calls;
        const int64_t call = int64_t{host.role->ActorID} << 32 | uint32_t(ask.reqID);
        if (std::ranges::count(calls, call) > 0) throw Refusal{isOver};
        if (calls.size() >= mostKept) calls.erase(calls.begin());
        calls.push_back(call);
        visit.Count(TaskManner::LeiJiGuanXing);
      });
  WhenTold("观星", [](Visit& visit, const Player& other) {
    visit.Push(TocResqInviteGuanXing{.type = Chosen,
                                     .key = KeyOf(visit.server, visit.player),
                                     .sendKey = KeyOf(visit.server, other),
                                     .name = visit.player.props->ActorName,
                                     .sendName = other.props->ActorName,
                                     .bSuccess = true,
                                     .reqID = int32_t(visit.server.now())});
  });
}
