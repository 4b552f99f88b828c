#include "rules/stars.h"

#include <fmt/format.h>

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

// The invitations to stargazing that the player has accepted. He can't accept one twice.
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

// What the player has seen and found.
struct Night {
  int32_t pattern;
  std::vector<ItemInfo> items;
};

struct View {
  int32_t pattern;
  int32_t finds;  // the row of the table dropbox from which the player gets items
};

View ViewOf(int32_t sky, Dice& dice) {
  if (sky == Whole) return {.pattern = allPatterns, .finds = 303};
  if (sky == SevenInARow) return {.pattern = sevenStars, .finds = 302};
  return {.pattern = dice.Draw(0, patternCount), .finds = 310};
}

// Each grain of star sand brings one find. Without sand there is one, but only a few times a day.
int32_t CountFinds(const Visit& visit, int32_t sand) {
  if (sand) return sand;
  constexpr int32_t freePerDay = 5;
  int32_t& freeToday = visit.player.Of<FreeFinds>().count;
  ++freeToday;
  return freeToday <= freePerDay ? 1 : 0;
}

// The player watches the stars and finds items. The rarer the `sky`, the more sand it costs.
Night Gaze(Visit& visit, int32_t sky) {
  GameServer& server = visit.server;
  const int32_t sand = SandFor(sky);
  if (sand) visit.Take(Goods::starSand, sand);
  const View view = ViewOf(sky, server.dice);
  Night night{.pattern = view.pattern};
  for (int32_t left = CountFinds(visit, sand); left > 0; --left)
    for (const ItemInfo& item : Draw(server.tables, server.dice, view.finds))
      AddUp(night.items, item);
  visit.Give(night.items);
  visit.Count(TaskManner::LeiJiGuanXing);
  return night;
}

// Returns the player with this key, which ends with his id. See KeyOf.
const Player& PlayerAt(const Visit& visit, std::string_view key) {
  const size_t line = key.find('_');
  const std::string id(line == key.npos ? "" : key.substr(line + 1));
  return visit.PlayerWith(std::atoi(id.c_str()));
}

// Lets the player and his guest watch the stars after the guest has accepted.
void WatchTogether(Visit& visit, const TosResqInviteGuanXing& ask, int32_t invitation,
                   const Player& guest) {
  const Night night = Gaze(visit, ask.rateGuanXIng);
  // A guest from all servers gets a key as if he belonged to server 2.
  const std::string key = ask.type == AllServers ? fmt::format("2_{}", guest.role->ActorID)
                                                 : KeyOf(visit.server, guest);
  visit.Push(TocResponseInviteGuanXing{.type = ask.type,
                                       .key = key,
                                       .sendKey = ask.sendKey,
                                       .name = guest.props->ActorName,
                                       .sendName = ask.sendName,
                                       .bSuccess = true,
                                       .param = night.pattern,
                                       .Items = night.items,
                                       .reqID = invitation,
                                       .sex = guest.props->SexIndex,
                                       .sendSex = visit.player.props->SexIndex,
                                       .agree = true,
                                       .rateGuanXIng = ask.rateGuanXIng});
}

// Returns the guest whom the player has chosen, or a random one if he has chosen nobody.
const Player& GuestOf(const Visit& visit, const TosResqInviteGuanXing& ask) {
  if (ask.type == Chosen) return PlayerAt(visit, ask.key);
  const std::vector<Player>& others = visit.server.Others();
  return others[size_t(visit.server.dice.Draw(0, int(others.size())))];
}

// The player invites somebody to watch the stars. The Dreamer is an imaginary companion, who comes
// at once. Others answer a moment later. Gaze takes the star sand when they watch the stars.
void InviteGuest(Visit& visit, const TosResqInviteGuanXing& ask, TocResqInviteGuanXing& reply) {
  reply.reqID = int32_t(visit.server.now());  // a new number, as nobody sends two a second
  if (CountOf(visit, Goods::starSand) < SandAtHandFor(ask.rateGuanXIng))
    throw Refusal{RET_ITEM_NOTENOUGH};
  if (ask.type == Dreamer) {
    const Night night = Gaze(visit, ask.rateGuanXIng);
    reply.param = night.pattern;
    reply.Items = night.items;
    return;
  }
  const Player& guest = GuestOf(visit, ask);
  if (&guest == &visit.player) throw Refusal{RET_FAIL};
  constexpr int32_t secondsUntilAnswer = 2;
  visit.AnswerLater(
      [ask, invitation = reply.reqID, guestID = guest.role->ActorID](Visit& later) {
        WatchTogether(later, ask, invitation, later.PlayerWith(guestID));
      },
      secondsUntilAnswer);
}

// The player answers an invitation by a computer-controlled player. He can accept it only once.
void AnswerInvitation(Visit& visit, const TosResponseInviteGuanXing& ask,
                      TocResponseInviteGuanXing& reply) {
  const Player& host = PlayerAt(visit, ask.sendKey);
  reply.sex = visit.player.props->SexIndex;
  reply.sendSex = host.props->SexIndex;
  reply.sendName = host.props->ActorName;
  reply.param = visit.server.dice.Draw(0, patternCount);  // the pattern of stars that they see
  if (!ask.agree) return;
  constexpr int32_t codeOfAcceptedBefore = 1692;  // the error code of a text that says so
  constexpr size_t mostKept = 100;
  std::vector<int64_t>& accepted = visit.player.Of<Followed>().calls;
  const int64_t invitation = int64_t{host.role->ActorID} << 32 | uint32_t(ask.reqID);
  if (std::ranges::count(accepted, invitation) > 0) throw Refusal{codeOfAcceptedBefore};
  if (accepted.size() >= mostKept) accepted.erase(accepted.begin());
  accepted.push_back(invitation);
  visit.Count(TaskManner::LeiJiGuanXing);
}

// A computer-controlled player invites the player to watch the stars.
void InvitePlayer(Visit& visit, const Player& host) {
  visit.Push(TocResqInviteGuanXing{.type = Chosen,  // only this player is invited
                                   .key = KeyOf(visit.server, visit.player),
                                   .sendKey = KeyOf(visit.server, host),
                                   .name = visit.player.props->ActorName,
                                   .sendName = host.props->ActorName,
                                   .bSuccess = true,
                                   // It only has to differ from earlier invitations.
                                   .reqID = int32_t(visit.server.now())});
}

}  // namespace

// Registers all that the server does about watching the stars.
void AnswerStars(GameServer& server) {
  // New players get enough star sand for the most expensive way to watch the stars.
  server.AtStart([](Player& player, Progress) {
    for (PackageItemInfo& stack : player.bags->Items)
      if (stack.configID == Goods::starSand) stack.count = 200;
  });
  server.AtNewDay([](Player& player) { player.Of<FreeFinds>() = {}; });
  server.On(InviteGuest);
  server.On(AnswerInvitation);
  // If the player writes this word (stargazing) to a computer-controlled player, he gets invited.
  WhenTold("观星", InvitePlayer);
}
