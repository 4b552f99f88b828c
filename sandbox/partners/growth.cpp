#include "config/character.h"
#include "config/csvmanager.h"
#include "player/CharacterData.h"
#include "protocol/arts.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/partnergrowth.h"
#include "sandbox/partners/parts.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns how many coins the partner's levels have cost, for the caller to change. The levels that
// he had when he joined count too, because a reset takes them away and returns most of the coins.
int64_t& PaidForLevels(Player& player, const CharMainData& partner) {
  std::vector<PaidLevels>& all = player.Of<Partners>().levels;
  const bool isCounted = std::ranges::count(all, partner.id, &PaidLevels::charIndex) > 0;
  int64_t& coins = FindOrAdd(all, &PaidLevels::charIndex, partner.id).coins;
  if (!isCounted)
    for (int32_t level = 1; level < partner.lv; ++level) coins += LevelCost(level, /*reborn=*/0);
  return coins;
}

// Returns the item that only this partner needs to evolve, called his soul.
int32_t SoulOf(const Visit& visit, const CharMainData& partner) {
  return visit.server.tables.characterLocalInfo[partner.configID].inventoryIDs.at(0);
}

// The player pays for a partner's levels. No partner can rise above the main character.
void RaiseLevel(Visit& visit, const TosDaoLvShengJi& ask, TocDaoLvShengJi&) {
  CharTotalData& partner = PartnerOf(visit, ask.id);
  CharMainData& data = *partner.mainData;
  const int32_t levelOfHero = visit.MainCharacter().mainData->lv;
  const int32_t cap = std::min(ToCharacterData(visit.server.tables, data).lvMax, levelOfHero);
  if (ask.targetLv <= data.lv || ask.targetLv > cap) throw Refusal{RET_DAOLV_LVLIMIT};
  int64_t price = 0;
  for (int32_t level = data.lv; level < ask.targetLv; ++level)
    price += LevelCost(level, /*reborn=*/data.zhuanshengLv);
  visit.Pay(VQPROPTYPE_MONEY, price);
  PaidForLevels(visit.player, data) += price;  // he gets most of it back if he resets the partner
  data.skillPoint += ask.targetLv - data.lv;
  data.lv = ask.targetLv;
  PushGrowth(visit, partner);
}

void Evolve(Visit& visit, const TosDaoLvJinHua& ask, TocDaoLvJinHua&) {
  CharTotalData& partner = PartnerOf(visit, ask.id);
  CharMainData& main = *partner.mainData;
  if (main.jinhuaLv >= EvolutionLimit(main.zhuanshengLv)) throw Refusal{RET_DAOLV_JINHUALIMIT};
  const EvolutionCost cost = EvolutionCostOf(main.jinhuaLv, main.zhuanshengLv);
  TakeAll(visit, {{.id = Goods::evolutionPill, .count = cost.pills},
                  {.id = SoulOf(visit, main), .count = cost.souls}});
  ++main.jinhuaLv;
  PushGrowth(visit, partner);
}

EvolutionCost SpentOnEvolution(const CharMainData& partner) {
  EvolutionCost spent{};
  for (int32_t evolved = 0; evolved < partner.jinhuaLv; ++evolved) {
    const EvolutionCost cost = EvolutionCostOf(evolved, /*reborn=*/evolved / stepsPerRound);
    spent.pills += cost.pills;
    spent.souls += cost.souls;
  }
  return spent;
}

// Resets a partner to level 1. The player gets back most of what he spent.
void Reset(Visit& visit, const TosDaoLvChongZhi& ask, TocDaoLvChongZhi& reply) {
  CharTotalData& partner = PartnerOf(visit, ask.id);
  CharMainData& main = *partner.mainData;
  // A partner whose rebirth has begun can't be reset either.
  if (main.lv < leastLevelToReset || visit.player.props->ZhuanshengCharacterId == main.id)
    throw Refusal{RET_OTHER6_LOWLEVELCANNOTCHONGZHI};
  visit.Take(Goods::phoenixBlood);
  int64_t& paidForLevels = PaidForLevels(visit.player, main);
  reply.backCoin = paidForLevels * percentBackOfGrowth / 100;
  paidForLevels = 0;
  const EvolutionCost spent = SpentOnEvolution(main);
  if (main.jinhuaLv > 0)
    reply.backItems = {
        {.id = Goods::evolutionPill, .count = spent.pills * percentBackOfGrowth / 100},
        {.id = SoulOf(visit, main), .count = spent.souls * percentBackOfGrowth / 100}};
  visit.Gain(VQPROPTYPE_MONEY, reply.backCoin);
  visit.Give(reply.backItems, /*areBound=*/true);
  main.lv = main.skillPoint = 1;
  main.jinhuaLv = main.zhuanshengLv = 0;
  PushGrowth(visit, partner);
}

}  // namespace

void AnswerPartnerGrowth(GameServer& server) {
  server.On(RaiseLevel);
  server.On(Evolve);
  server.On(Reset);
}
