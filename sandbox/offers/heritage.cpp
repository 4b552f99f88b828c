#include "rules/heritage.h"

#include "protocol/arts.h"
#include "protocol/describe.h"
#include "rules/bag.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;

namespace {

struct Heritage : wire::Message {
  std::vector<int32_t> portions;  // portions of spirit stones that he can still claim
  int32_t preTime{}, claimed{};   // when he last claimed some, and how many stones in total
  static const wire::Schema schema;
};
MESSAGE(Heritage, REP(1, portions), OPT(2, preTime), OPT(3, claimed));

// What a deleted character leaves to the next character of the same account.
struct Estate : wire::Message {
  int32_t userID{}, recharged{}, points{};
  static const wire::Schema schema;
};
MESSAGE(Estate, OPT(1, userID), OPT(2, recharged), OPT(3, points));
struct Estates : wire::Message {
  std::vector<Estate> all;
  static const wire::Schema schema;
};
MESSAGE(Estates, REP(1, all));

// Deletes the character. The next one inherits all stones ever paid for, also by earlier ones.
void DeleteCharacter(Visit& visit, const TosQingHaoChongLai&, TocQingHaoChongLai&) {
  const Player former = std::exchange(visit.player, {});
  if (!former.role) return;
  visit.server.names.erase(former.props->ActorName);
  const Heritage& heritage = former.Of<Heritage>();
  int32_t inherited = heritage.claimed;
  for (const int32_t unclaimed : heritage.portions) inherited += unclaimed;
  visit.server.World().Of<Estates>().all.push_back(
      {.userID = former.role->UserID,
       .recharged = former.props->Chongzhizuanshi + inherited,
       .points = former.props->ZhuanYiJiFen + former.props->CanLingQuZhuanYiJiFen});
}

// Gives a new character what the player has paid for with the character that he has deleted.
void Inherit(Player& player, Estates& estates) {
  const auto estate = std::ranges::find(estates.all, player.role->UserID, &Estate::userID);
  if (estate == estates.all.end()) return;
  // The client claims the stones of one purchase at a time, but only their sum is known here.
  constexpr int32_t stonesOfPortion = 3'000;
  for (int32_t left = estate->recharged; left > 0; left -= stonesOfPortion)
    player.Of<Heritage>().portions.push_back(std::min(left, stonesOfPortion));
  ActorProps& props = *player.props;
  // The client only lets him claim the stones if his bag has more than roomForHeritage slots.
  constexpr int32_t room = roomForHeritage + BagRoom::step;
  props.InventoryNumMax = std::max<int32_t>(props.InventoryNumMax, room);
  props.CanLingQuZhuanYiJiFen = estate->points;
  props.ZhuanYiJiFenFlag = estate->points > 0;
  estates.all.erase(estate);
}

void PushTransferPoints(Visit& visit) {
  visit.PushProps(
      {VQPROPTYPE_ZHUANYIJIFEN, VQPROPTYPE_CANLINGQUZHUANYIJIFEN, VQPROPTYPE_ZHUANYIJIFENFLAG});
}

// Gives the next portion of inherited stones, which count like paid ones. Returns its size.
int32_t GivePortion(Visit& visit, Heritage& heritage) {
  if (heritage.portions.empty()) return 0;
  const int32_t stones = heritage.portions.back();
  heritage.portions.pop_back();
  heritage.claimed += stones;
  for (const CmdPropType value : {VQPROPTYPE_DIAMOND, VQPROPTYPE_CHONGZHIJIFEN, VQPROPTYPE_VIPEXP})
    visit.Gain(value, stones);
  return stones;
}

// The player inherits from a character that he has deleted. He claims all its points (ZhuanYiJiFen)
// and the next portion of its spirit stones. One tap sends many requests, and each brings another
// portion. A minute after the first one, he has to wait some hours.
void Claim(Visit& visit, const TosLingQuQingHaoLingShi&, TocLingQuQingHaoLingShi& reply) {
  Heritage& heritage = visit.player.Of<Heritage>();
  ActorProps& props = *visit.player.props;
  const auto now = int32_t(visit.server.now());
  const int32_t secondsSinceFirst = now - heritage.preTime;
  const bool isSameTap = secondsSinceFirst <= 60;
  const bool mustWait = !isSameTap && secondsSinceFirst < pauseOfHeritage;
  const bool hasNothing = heritage.portions.empty() && props.CanLingQuZhuanYiJiFen < 1;
  if (mustWait || hasNothing) throw Refusal{};
  if (!isSameTap) heritage.preTime = now;
  reply.diamond = reply.chongzhijifen = GivePortion(visit, heritage);
  reply.zhuanyijifen = std::exchange(props.CanLingQuZhuanYiJiFen, 0);
  props.ZhuanYiJiFen += reply.zhuanyijifen;
  props.ZhuanYiJiFenFlag = 0;
  PushTransferPoints(visit);
}

}  // namespace

// Registers all that the server does about what a new character inherits.
void AnswerHeritage(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::End) {  // a test account: has points, and stones to claim
      player.props->ZhuanYiJiFen = 600;
      player.Of<Heritage>().portions = {300, 300};
    }
    Inherit(player, server.World().Of<Estates>());
  });
  server.AtLogin(PushTransferPoints);
  server.On(DeleteCharacter);
  server.On(
      [](Visit& visit, const TosUpdateQingHaoLingShiInfo&, TocUpdateQingHaoLingShiInfo& reply) {
        reply.itemCount = int32_t(visit.player.Of<Heritage>().portions.size());
        reply.preTime = visit.player.Of<Heritage>().preTime;
      });
  server.On(Claim);
}
