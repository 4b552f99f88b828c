// A player can delete his character. His next character inherits the spirit stones that the player
// has bought with real money.

#include "rules/heritage.h"

#include "protocol/arts.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "rules/bag.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Heritage : wire::Message {
  std::vector<int32_t> recharges;  // top-ups that he can still claim, in spirit stones
  int32_t preTime{}, claimed{};
  static const wire::Schema schema;
};
MESSAGE(Heritage, REP(1, recharges), OPT(2, preTime), OPT(3, claimed));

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

void BeginAnew(Visit& visit, const TosQingHaoChongLai&, TocQingHaoChongLai&) {
  const Player former = std::exchange(visit.player, {});
  if (!former.role) return;
  visit.server.names.erase(former.props->ActorName);
  const Heritage& heritage = former.Of<Heritage>();
  int32_t inherited = heritage.claimed;
  for (const int32_t recharge : heritage.recharges) inherited += recharge;
  const ActorProps& props = *former.props;
  visit.server.World().Of<Estates>().all.push_back(
      {.userID = former.role->UserID,
       .recharged = props.Chongzhizuanshi + inherited,
       .points = props.ZhuanYiJiFen + props.CanLingQuZhuanYiJiFen});
}

void Inherit(Player& player, Estates& estates) {
  const auto estate = std::ranges::find(estates.all, player.role->UserID, &Estate::userID);
  if (estate == estates.all.end()) return;
  constexpr int32_t most = 3'000;
  for (int32_t left = estate->recharged; left > 0; left -= most)
    player.Of<Heritage>().recharges.push_back(std::min(left, most));
  constexpr int32_t room = roomForHeritage + BagRoom::step;
  player.props->InventoryNumMax = std::max<int32_t>(player.props->InventoryNumMax, room);
  player.props->CanLingQuZhuanYiJiFen = estate->points;
  player.props->ZhuanYiJiFenFlag = estate->points > 0;
  estates.all.erase(estate);
}

void Claim(Visit& visit, const TosLingQuQingHaoLingShi&, TocLingQuQingHaoLingShi& reply) {
  // The player gets the spirit stones of his deleted character in portions. He can claim several
  // portions within a minute, and then has to wait some hours.
  constexpr int32_t together = 60;
  Heritage& left = visit.player.Of<Heritage>();
  ActorProps& props = *visit.player.props;
  const auto now = int32_t(visit.server.now());
  const int32_t since = now - left.preTime;
  if (left.preTime && since > together && since < pauseOfHeritage) throw Refusal{};
  if (left.recharges.empty() && props.CanLingQuZhuanYiJiFen < 1) throw Refusal{};
  if (!left.recharges.empty()) {
    reply.diamond = reply.chongzhijifen = left.recharges.back();
    left.recharges.pop_back();
    left.claimed += reply.diamond;
    for (const CmdPropType value :
         {VQPROPTYPE_DIAMOND, VQPROPTYPE_CHONGZHIJIFEN, VQPROPTYPE_VIPEXP})
      visit.Gain(value, reply.diamond);
  }
  reply.zhuanyijifen = std::exchange(props.CanLingQuZhuanYiJiFen, 0);
  props.ZhuanYiJiFen += reply.zhuanyijifen;
  props.ZhuanYiJiFenFlag = 0;
  if (since > together) left.preTime = now;
  visit.PushProps(
      {VQPROPTYPE_ZHUANYIJIFEN, VQPROPTYPE_CANLINGQUZHUANYIJIFEN, VQPROPTYPE_ZHUANYIJIFENFLAG});
}

}  // namespace

void AnswerHeritage(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::End) {
      player.props->ZhuanYiJiFen = 600;
      player.Of<Heritage>().recharges = {300, 300};
    }
    Inherit(player, server.World().Of<Estates>());
  });
  server.AtLogin([](Visit& visit) {
    visit.PushProps(
        {VQPROPTYPE_ZHUANYIJIFEN, VQPROPTYPE_CANLINGQUZHUANYIJIFEN, VQPROPTYPE_ZHUANYIJIFENFLAG});
  });
  server.On(BeginAnew);
  server.On(
      [](Visit& visit, const TosUpdateQingHaoLingShiInfo&, TocUpdateQingHaoLingShiInfo& reply) {
        reply.itemCount = int32_t(visit.player.Of<Heritage>().recharges.size());
        reply.preTime = visit.player.Of<Heritage>().preTime;
      });
  server.On(Claim);
}
