#include "rules/arttrial.h"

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
#include "rules/quality.h"
#include "sandbox/GameServer.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"
#include "sandbox/social/people.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pairs {
  FreeDraws = Paired::XianJieMianFeiCiShu,
  BookDrawsEver = Paired::XianJieChouJiangTimes,
  BookDrawsToday = Paired::XianJieChouJiangLeftTimes,
  AllDrawsToday = Paired::todaySuanGuaTimes  // also those of fortunes and ancient treasures
};

// Takes the price of one or ten draws. The first draw of the day is free.
void PayForDraws(Visit& visit, int32_t count) {
  if ((count != 1 && count != 10) || visit.ValueOf(BookDrawsToday) + count > ArtTrial::drawsADay ||
      visit.ValueOf(AllDrawsToday) + count > GameParamNumber(Parameter::DrawsADay))
    throw Refusal{RET_FAIL};
  if (count == 1 && visit.ValueOf(FreeDraws) > 0)
    visit.AddToValue(FreeDraws, -1);
  else
    visit.Take(Goods::spiritTicket, count == 1 ? ArtTrial::priceOfOne : ArtTrial::priceOfTen);
}

// Draws a random prize, adds it to the reply, and returns it.
const ShopItemData& DrawPrize(GameServer& server, TocSuanGua& reply) {
  const SuanguaData& pool = server.tables.suanguaData[ArtTrial::pool];
  const int32_t drawn = server.dice.RandomFromWeight(pool.idArray, pool.weightArr);
  const ShopItemData& prize = server.tables.shopItemData[drawn];
  reply.randomNums.push_back(drawn);
  for (const auto& [id, count] : Counted(prize.inventoryIDs, prize.inventoryNums))
    reply.itemRewards.push_back({.id = id, .count = count});
  return prize;
}

// The player draws one or ten prizes in the lottery for skill books.
void DrawPrizes(Visit& visit, const TosSuanGua& ask, TocSuanGua& reply) {
  if (ask.index != ArtTrial::pool) throw Refusal{RET_FAIL};  // this lottery has only one pool
  PayForDraws(visit, ask.count);
  TocUpdateTianJiangHongFuRewardInfos news;  // about the best prizes
  for (int32_t i = 0; i < ask.count; ++i) {
    const ShopItemData& prize = DrawPrize(visit.server, reply);
    if (prize.iconQuality >= Quality::Red)
      news.infos.push_back({.name = visit.player.props->ActorName, .param = prize.id});
  }
  visit.Give(reply.itemRewards);
  for (const int32_t counter : {BookDrawsEver, BookDrawsToday, AllDrawsToday})
    visit.AddToValue(counter, ask.count);
  if (!news.infos.empty()) visit.Push(news);
}

// Gives the player a chest after a certain number of prize draws. He can claim each chest once.
void ClaimChest(Visit& visit, const TosOpBox& ask, TocOpBox&) {
  std::vector<BoxInfo>& claimed = visit.player.Of<TocUpdateBox>().boxs;
  const GetTreasure& chest = visit.server.tables.getTreasure[ask.id];
  if (visit.ValueOf(BookDrawsEver) < chest.value) throw Refusal{RET_BOX_UNFINISH};
  if (std::ranges::count(claimed, ask.id, &BoxInfo::id)) throw Refusal{RET_BOX_HAVEREWARD};
  claimed.push_back({.id = ask.id, .bFlag = true});
  visit.Push(TocUpdateBox{.boxs = {claimed.back()}});
  visit.Give(ToItems(Counted(chest.inventoryIDs, chest.inventoryNums)));
}

// Tells the player which chests he has claimed, and what four others have won. This is made up.
void TellNews(Visit& visit) {
  visit.Push(visit.player.Of<TocUpdateBox>());
  const std::vector<int32_t>& prizes = visit.server.tables.suanguaData[ArtTrial::pool].idArray;
  TocUpdateTianJiangHongFuRewardInfos news;
  for (size_t i = 0; i < 4; ++i)
    news.infos.push_back({.name = People()[3 * i].name, .param = prizes.at(4 * i % prizes.size())});
  visit.Push(news);
}

}  // namespace

// Registers the handlers of the lottery for skill books, which the game calls trials.
void AnswerTrials(GameServer& server) {
  // A new account can start at the end of the game. Such a player has drawn prizes before.
  server.AtStart([](Player& player, Progress start) {
    if (start != Progress::End) return;
    player.SetValue(BookDrawsEver, 35);                // enough for two chests
    EnsureAtLeast(player, Goods::spiritTicket, 9000);  // to pay for more draws
    EnsureAtLeast(player, Goods::crystalShard, 3000);  // to buy books that he hasn't drawn
  });
  server.AtNewDay([](Player& player) {
    player.SetValue(FreeDraws, 1);
    player.SetValue(BookDrawsToday, 0);
  });
  server.AtLogin(TellNews);
  server.On(&TosSuanGua::specialType, DrawOf::Arts, DrawPrizes);
  const auto isFromTrials = [&server](const TosOpBox& ask) {
    const GetTreasure* chest = server.tables.getTreasure.Find(ask.id);
    return chest && chest->getTreaSureType == GetTreasureType::ZhuanPaneLeiJi;
  };
  server.On(isFromTrials, ClaimChest);
}
