#include "rules/arttrial.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/enhancement.h"
#include "config/shop.h"
#include "config/vip.h"
#include "player/gameparam.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/palace.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "rules/parameters.h"
#include "sandbox/GameServer.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"
#include "sandbox/social/people.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  FreeDraws = Paired::XianJieMianFeiCiShu,
  DrawsEver = Paired::XianJieChouJiangTimes,
  DrawsToday = Paired::XianJieChouJiangLeftTimes,
  CastsToday = Paired::todaySuanGuaTimes
};

std::vector<ItemInfo> GoodsOf(const std::vector<int32_t>& ids, const std::vector<int32_t>& counts) {
  std::vector<ItemInfo> goods;
  for (const auto& [id, count] : Counted(ids, counts)) goods.push_back({.id = id, .count = count});
  return goods;
}

void DrawPrizes(Visit& visit, const TosSuanGua& ask, TocSuanGua& reply) {
  constexpr int32_t rare = 6;
  const CsvManager& tables = visit.server.tables;
  const SuanguaData& pool = tables.suanguaData[ArtTrial::pool];
  if (ask.index != ArtTrial::pool || (ask.count != 1 && ask.count != 10) ||
      visit.Pair(DrawsToday) + ask.count > ArtTrial::drawsADay ||
      visit.Pair(CastsToday) + ask.count > GameParamNumber(Parameter::DrawsADay))
    throw Refusal{RET_FAIL};
  if (ask.count == 1 && visit.Pair(FreeDraws) > 0)
    visit.AddToPair(FreeDraws, -1);
  else
    visit.Take(Goods::spiritTicket, ask.count == 1 ? ArtTrial::priceOfOne : ArtTrial::priceOfTen);

  TocUpdateTianJiangHongFuRewardInfos news;
  for (int32_t i = 0; i < ask.count; ++i) {
    const int32_t drawn = visit.server.dice.RandomFromWeight(pool.idArray, pool.weightArr);
    const ShopItemData& prize = tables.shopItemData[drawn];
    reply.randomNums.push_back(drawn);
    for (const ItemInfo& item : GoodsOf(prize.inventoryIDs, prize.inventoryNums))
      reply.itemRewards.push_back(item);
    if (prize.iconQuality >= rare)
      news.infos.push_back({.name = visit.player.props->ActorName, .param = drawn});
  }
  visit.Give(reply.itemRewards);
  visit.AddToPair(DrawsEver, ask.count);
  visit.AddToPair(DrawsToday, ask.count);
  visit.AddToPair(CastsToday, ask.count);
  if (!news.infos.empty()) visit.Push(news);
}

// Gives the player a chest after a certain number of prize draws. He can claim each chest once.
void Claim(Visit& visit, const TosOpBox& ask, TocOpBox&) {
  std::vector<BoxInfo>& claimed = visit.player.Of<TocUpdateBox>().boxs;
  const GetTreasure& chest = visit.server.tables.getTreasure[ask.id];
  if (visit.Pair(DrawsEver) < chest.value) throw Refusal{RET_BOX_UNFINISH};
  if (std::ranges::count(claimed, ask.id, &BoxInfo::id)) throw Refusal{RET_BOX_HAVEREWARD};
  claimed.push_back({.id = ask.id, .bFlag = true});
  visit.Push(TocUpdateBox{.boxs = {claimed.back()}});
  visit.Give(GoodsOf(chest.inventoryIDs, chest.inventoryNums));
}

}  // namespace

void AnswerTrials(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([](Player& player, Progress progress) {
    if (progress != Progress::End) return;
    constexpr int32_t drawn = 35;
    player.SetPair(DrawsEver, drawn);
    Bring(player, Goods::spiritTicket, 9000);
    Bring(player, Goods::crystalShard, 3000);
  });
  server.AtNewDay([](Player& player) {
    player.SetPair(FreeDraws, 1);
    player.SetPair(DrawsToday, 0);
  });
  server.AtLogin([&tables](Visit& visit) {
    visit.Push(visit.player.Of<TocUpdateBox>());
    // Invented prizes of other players, which the client shows as news.
    const std::vector<int32_t>& prizes = tables.suanguaData[ArtTrial::pool].idArray;
    TocUpdateTianJiangHongFuRewardInfos news;
    for (size_t i = 0; i < 4; ++i)
      news.infos.push_back(
          {.name = People()[3 * i].name, .param = prizes.at(4 * i % prizes.size())});
    visit.Push(news);
  });
  server.On(&TosSuanGua::specialType, DrawOf::Arts, DrawPrizes);
  const auto isFromTrials = [&tables](const TosOpBox& ask) {
    const GetTreasure* chest = tables.getTreasure.Find(ask.id);
    return chest && chest->getTreaSureType == GetTreasureType::ZhuanPaneLeiJi;
  };
  server.On(isFromTrials, true, Claim);
}
