// The player melts equipment down in the furnace at home. This brings smelting value, a currency
// for which he gets new equipment.

#include <algorithm>
#include <map>

#include "config/csvmanager.h"
#include "config/item.h"
#include "config/taskrows.h"
#include "protocol/arts.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "rules/smelting.h"
#include "rules/titles.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/newpieces.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Forge : wire::Message {
  Maybe<EquipInfo> offer;
  static const wire::Schema schema;
};
MESSAGE(Forge, OPT(1, offer));

// Returns equipment of these qualities that suits the player's level and every type of hero.
std::vector<const Inventory*> PiecesFor(Visit& visit, int32_t least, int32_t most) {
  constexpr int32_t span = 30;
  const int32_t level = std::max(visit.Character(1).mainData->lv, span);
  std::vector<const Inventory*> fitting;
  for (const auto [id, kind] : visit.server.tables.inventory)
    if (kind->InventoryType == InventoryType::Equip && kind->job == EquipJobType::None &&
        kind->specialFlag == 0 && kind->quality >= least && kind->quality <= most &&
        kind->lv <= level)
      fitting.push_back(kind);
  if (fitting.empty()) return {};
  const int32_t top = (*std::ranges::max_element(fitting, {}, &Inventory::lv))->lv;
  std::erase_if(fitting, [=](const Inventory* kind) { return kind->lv + span < top; });
  return fitting;
}

const Inventory& AnyPiece(Visit& visit, int32_t least, int32_t most) {
  const std::vector<const Inventory*> fitting = PiecesFor(visit, least, most);
  if (fitting.empty()) throw Refusal{RET_FAIL};
  return *fitting[size_t(visit.server.dice.Draw(0, int(fitting.size())))];
}

const EquipInfo& NewOffer(Visit& visit) {
  const int32_t luck = visit.server.dice.Draw(0, 100);
  const int32_t red = 2 + GainsOf(visit.player).redGear;
  const int32_t quality = luck < red ? Smelting::red : luck < 12 ? 5 : luck < 40 ? 4 : 3;
  Forge& forge = visit.player.Of<Forge>();
  forge.offer = MakeEquip(visit.server.tables, visit.player, AnyPiece(visit, 3, quality));
  return *forge.offer;
}

void AddToBag(Visit& visit, const EquipInfo& piece) {
  visit.player.bags->Equips.push_back(piece);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {piece}});
}

// Tells the client how much red (very good) equipment the player can get by smelting each day.
int32_t TellMostReds(Visit& visit) {
  constexpr int32_t pair = Paired::DAYMAXREDNUM, daily = 2;
  const int32_t most = PiecesFor(visit, Smelting::red, Smelting::red).empty()
                           ? 0
                           : daily + (GainsOf(visit.player).redGear > 0);
  if (visit.Pair(pair) != most) visit.SetPair(pair, most);
  return most;
}

void Smelt(Visit& visit, const TosEquipRongLian& ask, TocEquipRongLian& reply) {
  std::vector<EquipInfo> pieces;
  for (const int64_t index : StillInBag(visit, ask.EquipIndexs)) {
    pieces.push_back(Find(visit.player.bags->Equips, &EquipInfo::index, index));
    if (pieces.back().isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  }
  int32_t sum = 0;
  int32_t& reds = visit.player.props->TodayRedEquipNum;
  const int32_t mostReds = TellMostReds(visit), luck = 1 + GainsOf(visit.player).redGear;
  std::map<int32_t, int32_t> stones;
  for (const EquipInfo& piece : pieces) {
    const Inventory& kind = visit.TakeFrom(piece.index);
    for (const auto& [id, count] : StonesIn(visit.server.tables, piece)) stones[id] += count;
    EquipRongLianResult& result =
        reply.results.emplace_back(EquipRongLianResult{.EquipIndex = piece.index, .bResult = true});
    if (reds < mostReds && visit.server.dice.CheckRate(luck, 100)) {
      const Inventory& red = AnyPiece(visit, Smelting::red, Smelting::red);
      const EquipInfo made = MakeEquip(visit.server.tables, visit.player, red);
      AddToBag(visit, made);
      result.newEquipIndex = {red.id};
      result.resultIndex = made.index;
      ++reds;
    } else {
      result.lianhuaValue = std::max(kind.lianhuaValue, 1);
      sum += result.lianhuaValue;
    }
  }
  for (const auto& [id, count] : stones)
    reply.RongLianBaoShis.push_back({.id = id, .count = count});
  visit.Give(reply.RongLianBaoShis, true);
  visit.Gain(VQPROPTYPE_LIANHUAVALUE, sum);
  CountToward(visit, Title::masterOfFire, sum);
  visit.PushProps({VQPROPTYPE_TODAYREDEQUIPNUM});
  visit.Count(TaskManner::Ronglian, int64_t(ask.EquipIndexs.size()));
}

void RenewOffer(Visit& visit, const TosRefreshDaZao&, TocRefreshDaZao& reply) {
  int32_t& free = visit.player.props->DazaoFreeShuaxinTimes;
  // The first offer of equipment costs the player nothing, not even one of his free attempts.
  if (!visit.player.Of<Forge>().offer) {
  } else if (free > 0) {
    --free;
    visit.PushProps({VQPROPTYPE_FREEDAZAOTIMES});
  } else {
    visit.Pay(VQPROPTYPE_DIAMOND, Smelting::priceOfOther);
  }
  reply.dazaoEquip = NewOffer(visit);
}

void ForgeOffer(Visit& visit, const TosDaZao&, TocDaZao& reply) {
  const Forge& forge = visit.player.Of<Forge>();
  if (!forge.offer) throw Refusal{RET_FAIL};
  const EquipInfo piece = *forge.offer;
  const int32_t quality = visit.server.tables.inventory[piece.configID].quality;
  visit.Pay(VQPROPTYPE_LIANHUAVALUE, Smelting::PriceOf(quality));
  AddToBag(visit, piece);
  reply.equipConfigID = piece.configID;
  visit.Count(TaskManner::Dazao);
  visit.Push(TocRefreshDaZao{.dazaoEquip = NewOffer(visit)});
}

void ForgeWithCharm(Visit& visit, const TosDaZaoFuBenEquip&, TocDaZaoFuBenEquip& reply) {
  constexpr int32_t violet = 4;
  const Inventory& kind = AnyPiece(visit, violet, violet);
  if (visit.player.props->LianhuaValue < Smelting::dungeonPiece)
    throw Refusal{RET_DAZAO_LIANHUAVALUENOTENOUGH};
  Charge(visit, {.items = {{.id = Goods::urgentCharm, .count = 1}}});
  visit.Pay(VQPROPTYPE_LIANHUAVALUE, Smelting::dungeonPiece);
  reply.configID = kind.id;
  AddToBag(visit, MakeEquip(visit.server.tables, visit.player, kind));
  visit.Count(TaskManner::Dazao);
}

}  // namespace

void AnswerFurnace(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    player.props->DazaoFreeShuaxinTimes = 3;
    if (progress != Progress::Beginner)
      player.props->LianhuaValue = std::max(player.props->LianhuaValue, 50'000);
  });
  server.AtNewDay([](Player& player) {
    player.props->DazaoFreeShuaxinTimes = 3;
    player.props->TodayRedEquipNum = 0;
  });
  server.AtLogin([](Visit& visit) {
    if (const Forge& forge = visit.player.Of<Forge>(); forge.offer)
      visit.Push(TocRefreshDaZao{.dazaoEquip = forge.offer});
    visit.PushProps({VQPROPTYPE_FREEDAZAOTIMES, VQPROPTYPE_TODAYREDEQUIPNUM});
    TellMostReds(visit);
  });

  server.On(Smelt);
  server.On(RenewOffer);
  server.On(ForgeOffer);
  server.On(ForgeWithCharm);
}
