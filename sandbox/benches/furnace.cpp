// The furnace at home melts equipment down to smelting value, a currency for new equipment.

#include <algorithm>

#include "config/csvmanager.h"
#include "config/item.h"
#include "config/taskrows.h"
#include "protocol/arts.h"
#include "protocol/describe.h"
#include "protocol/dungeon.h"
#include "protocol/ids.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "rules/quality.h"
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

// Returns ordinary equipment of these qualities that suits the player's level.
std::vector<const Inventory*> PiecesFor(Visit& visit, int32_t lowestQuality,
                                        int32_t highestQuality) {
  // Violet equipment begins at this level. Beginners can get it, too, so there is always some.
  constexpr int32_t leastLevel = 30;
  const int32_t level = std::max(visit.MainCharacter().mainData->lv, leastLevel);
  std::vector<const Inventory*> fitting;
  for (const auto [id, kind] : visit.server.tables.inventory) {
    const bool isOrdinary = kind->InventoryType == InventoryType::Equip &&
                            kind->job == EquipJobType::None && kind->specialFlag == 0;
    if (isOrdinary && kind->lv <= level && kind->quality >= lowestQuality &&
        kind->quality <= highestQuality)
      fitting.push_back(kind);
  }
  if (fitting.empty()) return {};
  // Leaves out equipment that is far below the best.
  constexpr int32_t levelsBelowBest = 30;
  const int32_t bestLevel = (*std::ranges::max_element(fitting, {}, &Inventory::lv))->lv;
  std::erase_if(fitting,
                [=](const Inventory* kind) { return kind->lv < bestLevel - levelsBelowBest; });
  return fitting;
}

const Inventory& AnyPiece(Visit& visit, int32_t lowestQuality, int32_t highestQuality) {
  const std::vector<const Inventory*> fitting = PiecesFor(visit, lowestQuality, highestQuality);
  if (fitting.empty()) throw Refusal{RET_FAIL};
  return *fitting[size_t(visit.server.dice.Draw(0, int(fitting.size())))];
}

// Replaces the equipment that the player can forge.
const EquipInfo& NewOffer(Visit& visit) {
  const int32_t percent = visit.server.dice.Draw(0, 100);
  const int32_t chanceOfRed = 2 + GainsOf(visit.player).redGear;
  const int32_t highestQuality = percent < chanceOfRed ? Quality::Red
                                 : percent < 12        ? Quality::Orange
                                 : percent < 40        ? Quality::Violet
                                                       : Quality::Green;
  const Inventory& kind = AnyPiece(visit, Quality::Green, highestQuality);
  Forge& forge = visit.player.Of<Forge>();
  forge.offer = MakeEquip(visit.server.tables, visit.player, kind);
  return *forge.offer;
}

void AddToBag(Visit& visit, const EquipInfo& piece) {
  visit.player.bags->Equips.push_back(piece);
  visit.Push(TocUpdatePackageMul{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .Equips = {piece}});
}

// Updates how much red (very good) equipment the player can get by smelting each day.
void UpdateLimitOfRedEquipment(Visit& visit) {
  const bool canHaveRed = !PiecesFor(visit, Quality::Red, Quality::Red).empty();
  const bool hasTitleForMore = GainsOf(visit.player).redGear > 0;
  const int32_t limit = !canHaveRed ? 0 : hasTitleForMore ? 3 : 2;
  if (visit.ValueOf(Paired::DAYMAXREDNUM) != limit) visit.SetValue(Paired::DAYMAXREDNUM, limit);
}

// Melts one piece of equipment. It becomes smelting value or, with luck, red equipment.
EquipRongLianResult Melt(Visit& visit, const EquipInfo& piece) {
  EquipRongLianResult result{.EquipIndex = piece.index, .bResult = true};
  const Inventory& kind = visit.TakeFrom(piece.index);
  int32_t& redsToday = visit.player.props->TodayRedEquipNum;
  const int32_t chanceOfRed = 1 + GainsOf(visit.player).redGear;  // in percent
  if (redsToday >= visit.ValueOf(Paired::DAYMAXREDNUM) ||
      !visit.server.dice.CheckRate(chanceOfRed, 100)) {
    result.lianhuaValue = std::max(kind.lianhuaValue, 1);
    return result;
  }
  const Inventory& red = AnyPiece(visit, Quality::Red, Quality::Red);
  const EquipInfo made = MakeEquip(visit.server.tables, visit.player, red);
  AddToBag(visit, made);
  ++redsToday;
  result.newEquipIndex = {red.id};  // the client expects the item's id, in spite of the name
  result.resultIndex = made.index;
  return result;
}

// Returns the equipment that the player has chosen to melt. Refuses if he has locked some of it.
std::vector<EquipInfo> PiecesToMelt(const Visit& visit, const std::vector<int64_t>& chosen) {
  std::vector<EquipInfo> pieces;
  for (const int64_t index : StillInBag(visit, chosen)) {
    pieces.push_back(Find(visit.player.bags->Equips, &EquipInfo::index, index));
    if (pieces.back().isSuoding) throw Refusal{RET_OTHER3_ISSUODING};
  }
  return pieces;
}

// Melts the equipment that the player has chosen, and gives him back the gems and stones in it.
// With luck, a piece becomes a new one of the best quality (red), but only a few times a day.
void Smelt(Visit& visit, const TosEquipRongLian& ask, TocEquipRongLian& reply) {
  const std::vector<EquipInfo> pieces = PiecesToMelt(visit, ask.EquipIndexs);
  UpdateLimitOfRedEquipment(visit);  // it depends on his level and titles, which may have changed
  int32_t smeltingValue = 0;
  for (const EquipInfo& piece : pieces) {
    reply.results.push_back(Melt(visit, piece));
    smeltingValue += reply.results.back().lianhuaValue;
  }
  reply.RongLianBaoShis = StonesInAll(visit.server.tables, pieces);
  visit.Give(reply.RongLianBaoShis, /*areBound=*/true);
  visit.Gain(VQPROPTYPE_LIANHUAVALUE, smeltingValue);
  CountToward(visit, Title::masterOfFire, smeltingValue);
  visit.PushProps({VQPROPTYPE_TODAYREDEQUIPNUM});  // how many red pieces he has got today
  visit.Count(TaskManner::Ronglian, int64_t(pieces.size()));
}

void PayForOtherOffer(Visit& visit) {
  int32_t& freeOffers = visit.player.props->DazaoFreeShuaxinTimes;
  if (freeOffers < 1) return visit.Pay(VQPROPTYPE_DIAMOND, Smelting::priceOfOther);
  --freeOffers;
  visit.PushProps({VQPROPTYPE_FREEDAZAOTIMES});
}

void RenewOffer(Visit& visit, const TosRefreshDaZao&, TocRefreshDaZao& reply) {
  // The player's very first offer costs him nothing, not even one of his free attempts.
  if (visit.player.Of<Forge>().offer) PayForOtherOffer(visit);
  reply.dazaoEquip = NewOffer(visit);
}

// The player forges the piece of equipment that he was offered, and gets a new offer.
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

// Makes random violet equipment, as found in dungeons, for a charm and some smelting value.
void ForgeWithCharm(Visit& visit, const TosDaZaoFuBenEquip&, TocDaZaoFuBenEquip& reply) {
  const Inventory& kind = AnyPiece(visit, Quality::Violet, Quality::Violet);
  if (visit.player.props->LianhuaValue < Smelting::priceOfDungeonPiece)
    throw Refusal{RET_DAZAO_LIANHUAVALUENOTENOUGH};
  Charge(visit, {.items = {{.id = Goods::urgentCharm, .count = 1}}});
  visit.Pay(VQPROPTYPE_LIANHUAVALUE, Smelting::priceOfDungeonPiece);
  reply.configID = kind.id;
  AddToBag(visit, MakeEquip(visit.server.tables, visit.player, kind));
  visit.Count(TaskManner::Dazao);
}

}  // namespace

// Registers all that the server does about smelting and forging equipment.
void AnswerFurnace(GameServer& server) {
  constexpr int32_t freeOffersPerDay = 3;
  server.AtStart([](Player& player, Progress progress) {
    player.props->DazaoFreeShuaxinTimes = freeOffersPerDay;
    // Advanced players begin with enough smelting value to forge any equipment.
    constexpr int32_t savedValue = 50'000;
    if (progress != Progress::Beginner)
      player.props->LianhuaValue = std::max(player.props->LianhuaValue, savedValue);
  });
  server.AtNewDay([](Player& player) {
    player.props->DazaoFreeShuaxinTimes = freeOffersPerDay;
    player.props->TodayRedEquipNum = 0;
  });
  server.AtLogin([](Visit& visit) {
    if (const Forge& forge = visit.player.Of<Forge>(); forge.offer)
      visit.Push(TocRefreshDaZao{.dazaoEquip = forge.offer});
    visit.PushProps({VQPROPTYPE_FREEDAZAOTIMES, VQPROPTYPE_TODAYREDEQUIPNUM});
    UpdateLimitOfRedEquipment(visit);
  });
  server.On(Smelt);
  server.On(RenewOffer);
  server.On(ForgeOffer);
  server.On(ForgeWithCharm);
}
