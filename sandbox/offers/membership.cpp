#include "sandbox/offers/membership.h"

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/vip.h"
#include "player/records/BattleProperty.h"
#include "protocol/describe.h"
#include "protocol/partner.h"
#include "sandbox/GameServer.h"

using namespace GameServerMessage;

namespace {

// Every day except the first, the player gets a gift for his VIP level. `hasBegun` is true once his
// first day has begun. `isDue` is true if he must still get today's gift.
struct DailyGift : wire::Message {
  bool hasBegun{}, isDue{};
  static const wire::Schema schema;
};
MESSAGE(DailyGift, OPT(1, hasBegun), OPT(2, isDue));

void RenewDailyGift(Player& player) {
  DailyGift& gift = player.Of<DailyGift>();
  gift.isDue = gift.hasBegun;
  gift.hasBegun = true;
}

void GiveDailyGift(Visit& visit) {
  if (!std::exchange(visit.player.Of<DailyGift>().isDue, false)) return;
  visit.Push(TocIsNewDay{.serverTime = int32_t(visit.server.now())});
  const VipData& level = visit.server.tables.vipData[visit.player.props->VipLevel];
  visit.Give(ToItems(Counted(level.inventoryIDs, level.inventoryNums)));
}

}  // namespace

void AddMembership(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  const VipData* level = tables.vipData.Find(player.props->VipLevel);
  if (!level) return;
  for (size_t i = 0; i < std::min(level->proTypeArray.size(), level->proNumArray.size()); ++i)
    stats.ChangeCharacterPro(level->proTypeArray[i], level->proNumArray[i]);
}

// Raises the player's VIP level if he has paid enough.
void RaiseMembership(Visit& visit) {
  ActorProps& props = *visit.player.props;
  const auto& levels = visit.server.tables.vipData;
  const int32_t before = props.VipLevel;
  while (levels.Find(props.VipLevel + 1) && props.VipExp >= levels[props.VipLevel].upexp)
    ++props.VipLevel;
  if (props.VipLevel == before) return;
  visit.PushProps({VQPROPTYPE_VIPLV});
  visit.PushStats(visit.MainCharacter());  // whom a higher VIP level makes stronger
}

// Registers all that the server does about VIP levels.
void AnswerMembership(GameServer& server) {
  server.AtStart([&server](Player& player, Progress) {
    // Some test accounts start with a higher VIP level. They get the experience that it takes.
    if (const VipData* previous = server.tables.vipData.Find(player.props->VipLevel - 1))
      player.props->VipExp = std::max<int32_t>(player.props->VipExp, previous->upexp);
  });
  server.AtNewDay(RenewDailyGift);
  server.AtLogin(GiveDailyGift);
  server.AfterAnswers(RaiseMembership);
}
