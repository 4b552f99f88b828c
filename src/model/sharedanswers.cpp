#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/shop.h"
#include "config/vip.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/ToolManager.h"
#include "net/Answers.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/dungeonrecords.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "ui/MyUiManger.h"
#include "ui/Panel.h"

namespace {

std::map<int, int> viewers;  // the screen that last requested each player's details

void ShowGains(const std::vector<int32_t>& ids, const std::vector<int32_t>& counts, int64_t times) {
  for (auto [id, count] : Counted(ids, counts))
    if (CsvManager::_instance->inventory.Find(id)) MessageManger::ShowAddItem(id, count * times);
}

bool IsOpen(const char* name) {
  const Panel* panel = MyUiManger::GetUI(name);
  return panel && panel->IsShown();
}

// The page of the art trial sells tickets, unless the shop for skill books is open on top of it.
bool IsBuyingTickets() {
  return IsOpen("ShenTongShiLianPanel") && !IsOpen("ShenTongDuiHuanPanel");
}

// In some shops, a toast says that the purchase has worked, or what the server has drawn.
void ConfirmPurchase(ShopSaleType type, const GameServerMessage::TocShopBuy& reply) {
  using enum ShopSaleType;
  const bool isForPoints =
      type == Zhanhun || type == QiYuanDian || type == WuJinLianYu || type == FengShenDian;
  if (isForPoints) MessageManger::Show("购买成功！");
  if (type == RandomProPool) {
    MessageManger::ShowAddItem(reply.param, reply.count);  // the server has drawn this item
    MessageManger::Show("兑换成功！");
  }
}

// Stores the leader of a ranking and the player's own place in it.
void StoreRanking(const GameServerMessage::TocGetRankInfo& reply) {
  auto& player = *PlayerInfoForSocket::_instance;
  auto& known = player.challengeNumberOneRankInfo[reply.type];
  if (!known) known = std::make_shared<ChallengeNumberOneRankInfo>();
  known->type = reply.type;
  known->rootRankType = reply.rankRootType;
  known->firstName =
      reply.viewInfos.empty() ? "" : ToolManager::GetUTF8Str(reply.viewInfos[0].name);
  constexpr int unranked = 101;  // the rankings end with place 100
  known->SetMyRank(unranked);
  for (const GameServerMessage::RankData& place : reply.rankDatas)
    if (place.actorID == player.actorID) known->SetMyRank(place.rankIndex);
}

}  // namespace

// --- Places ---

// Handles the reply of a character on the map (an NPC). opType says what the player asked him for.
void LogicModel::STocCastleNpcOP(const TocCastleNpcOP& reply) {
  if (reply.param32s.empty() || !CsvManager::_instance->castleNpcData.Find(reply.param32s[0]))
    return;
  Answers<TocCastleNpcOP>::Give(reply.opType, reply);
  if (reply.bSuccess) MessageManger::ShowInventory(reply.items);
}

void LogicModel::STocJiaYuanOP(const TocJiaYuanOP& reply) {
  if (reply.bSuccess) Answers<TocJiaYuanOP>::Give(reply.type, reply);
}

// --- Shops and rewards ---

void LogicModel::STocShopBuy(const TocShopBuy& reply) {
  if (!reply.isSuccess) return;
  const ShopItemData& offer = CsvManager::_instance->shopItemData[reply.id];
  if (!IsBuyingTickets())  // they need no toast, because their page shows how many he has
    ShowGains(offer.inventoryIDs, offer.inventoryNums, reply.count);
  Answers<TocShopBuy>::Give(reply.id, reply);
  ConfirmPurchase(offer.saleType, reply);
  // The player has paid with real money. payment.cpp waits for these goods.
  if (offer.saleType == ShopSaleType::Renminbi) Notifier::Notify<int>("delivered", offer.id);
}

void LogicModel::STocZhuanYiJiFenBuy(const TocZhuanYiJiFenBuy& reply) {
  if (!reply.isSuccess) return;
  const ShopItemData& offer = CsvManager::_instance->shopItemData[reply.id];
  ShowGains(offer.inventoryIDs, offer.inventoryNums, reply.count);
  Answers<TocZhuanYiJiFenBuy>::Give(reply.id, reply);
}

void LogicModel::STocOpBox(const TocOpBox& reply) {
  if (!reply.isSuccess) return;
  const GetTreasure& chest = CsvManager::_instance->getTreasure[reply.id];
  ShowGains(chest.inventoryIDs, chest.inventoryNums, 1);
  Answers<TocOpBox>::Give(int(chest.getTreaSureType), reply);
}

// The server sends this reply for many kinds of rewards, although YueKa means month card.
void LogicModel::STocYueKaReward(const TocYueKaReward& reply) {
  if (reply.bSuccess) MessageManger::ShowInventory(reply.itemRewards);
  Answers<TocYueKaReward>::Give(reply.rewardType, reply);
}

// The player has drawn a prize. specialType says in which lottery (DrawOf).
void LogicModel::STocSuanGua(const TocSuanGua& reply) {
  if (reply.bSuccess) Answers<TocSuanGua>::Give(reply.specialType, reply);
}

// --- Other players ---

// Stores a ranking, and hands it to the page for its type. Only the ranking by power has two: the
// list of rankings, and the page where players worship the strongest one.
void LogicModel::STocGetRankInfo(const TocGetRankInfo& reply) {
  StoreRanking(reply);
  constexpr int worshipPage = 0;  // stands for this page in place of a type, as no type is 0
  const bool isRequestedByList = returnType == 0;  // set when the request was sent
  const bool isForWorship = reply.type == VQRANKTYPE_POWER && !isRequestedByList;
  Answers<TocGetRankInfo>::Give(isForWorship ? worshipPage : reply.type, reply);
}

Request LogicModel::CTosViewOtherInfo(int actorID, int UIType, int friendID) {
  viewOtherInfo_UIType = viewers[actorID] = UIType;
  deleteHaoYouID = friendID;
  return Send(TosViewOtherInfo{.actorID = actorID});
}

// Calls the handler of the screen that requested the details of this player.
void LogicModel::STocViewOtherInfo(const TocViewOtherInfo& reply) {
  deleteHaoYouID = 0;
  const auto asked = viewers.extract(reply.actorID);
  const int screen = asked ? asked.mapped() : viewOtherInfo_UIType;
  Answers<TocViewOtherInfo>::Give(screen, reply);
}

void LogicModel::STocUpdateYeWaiBossInfo(const TocUpdateYeWaiBossInfo& reply) {
  PlayerInfoForSocket::_instance->UpdateBossData(reply.infos);
  Answers<TocUpdateYeWaiBossInfo>::Give(reply.type, reply);
}

// --- Characters and their possessions ---

void LogicModel::STocDaoLvSpecialOP(const TocDaoLvSpecialOP& reply) {
  if (reply.bSuccess) Answers<TocDaoLvSpecialOP>::Give(reply.type, reply);
}

void LogicModel::STocMagicWeaponOp(const TocMagicWeaponOp& reply) {
  if (reply.bSuccess) Answers<TocMagicWeaponOp>::Give(reply.opType, reply);
}

// An action with the dharma body (fashen), such as an upgrade, can change all heroes' abilities.
void LogicModel::STocFaShenOp(const TocFaShenOp& reply) {
  auto& player = *PlayerInfoForSocket::_instance;
  if (reply.bSuccess && reply.info) {
    player.fashenInfo = std::make_shared<FaShenInfo>(*reply.info);
    for (const auto& [hero, character] : player.characterData) character->EquipSuitDataPro();
  }
  Answers<TocFaShenOp>::Give(reply.opType, reply);
}
