#include "config/counted.h"
#include "config/item.h"
#include "config/ruinsrows.h"
#include "config/taskrows.h"
#include "config/worldmap.h"
#include "core/DateTime.h"
#include "protocol/bag.h"
#include "protocol/dungeon.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/quests/tasks.h"
#include "server.h"

using namespace GameServerMessage;

namespace {

TEST_F(ServerTest, WhatHasNoUseStaysInTheBag) {
  const auto login = Enter(1, Progress::Beginner);
  int useless = 0;
  for (const PackageItemInfo& item : Find<TocPackageAll>(login)->Items) {
    const auto told =
        Answers(TosUsePackageItem{.type = VQPACKAGETYPE_ITEM, .index = item.index, .count = 1});
    const bool isUsed = Find<TocUsePackageItem>(told) != nullptr;
    EXPECT_EQ(Find<TocUpdatePackageMul>(told) != nullptr, isUsed) << item.configID;
    useless += !isUsed;
  }
  EXPECT_GT(useless, 0) << "medicine is for fights";
}

// Whatever can be used does something, for a player to whom it can happen: he and his wife, his
// retreat and his wounds in a ruin, and a day on which he has done much already.
TEST_F(ServerTest, NothingIsUsedInVain) {
  // These open a page that asks in its own way.
  constexpr InfoType withPages[] = {InfoType::ChangeName,    InfoType::ChangeSex,
                                    InfoType::ChongzhiSkill, InfoType::Chenghao,
                                    InfoType::Shizhuang,     InfoType::DongfuShuji,
                                    InfoType::ChuanSongFu,   InfoType::DaoChangGaiMingCard};
  constexpr int32_t oldTicket = 99;  // only to be sold
  time_t clock = DateTime{2026, 12, 24, 4}.Seconds();
  server.now = [&] { return clock; };
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Husband))->Info->ActorID;
  clock += 2 * 3600;  // the beast of the season has fled

  for (const auto [id, castle] : tables.castleData) {
    if (castle->type != WorldMapType::SoloRelic) continue;
    std::vector<ItemInfo> keys;
    for (const auto& [key, count] : Counted(castle->ids, castle->nums))
      keys.push_back({.id = key, .count = count});
    server.To(actorID, [&](Visit& visit) { visit.Give(keys); });
    Answers(TosEnterYiJi{.yijiId = castle->param1});
  }
  const int32_t ruin = (*tables.yiJiTanXianDatas.begin()).first;
  const auto founded =
      Answers(TosCreateMultipleInstanceTeam{.fubenID = ruin, .name = "同行", .fubenTypeFlag = 1});
  Answers(TosMultipleInstanceTeamOp{
      .teamID = Find<TocSelfMultipleInstanceTeamInfo>(founded)->info->teamID,
      .fubenID = ruin,
      .iParam = int32_t(RuinsOp::Start),
      .fubenTypeFlag = 1});
  server.To(actorID, [&](Visit& visit) {
    Player& player = visit.player;
    player.props->LeftDushiTimes = player.props->ZhuanpanIndex = player.props->MingshengValue = 3;
    player.props->JingjieLevel = 100;  // which the best pills ask for
    player.chars.at(0).mainData->tianjiHp *= 3;
    for (const int32_t art : {8, 119}) player.SetPair(art, 0);
    player.Of<TocUpdateJiaYuanInfo>().jiajuIDs.clear();
    player.Of<TocUpdateJiaYuanInfo>().peifangids.clear();
    player.Of<TocUpdateDongFuCanWuInfo>() = {.id = 136, .startTime = int32_t(clock)};
    for (TaskInfo& task : player.Of<Tasks>().all)
      if (tables.taskData[task.taskID].type == TaskType::Dayly) task.status = VQTASKSTATUS_REWARD;
  });

  for (const auto [id, kind] : tables.inventory) {
    const bool isUsable =
        kind->InventoryType == InventoryType::Card || kind->InventoryType == InventoryType::Drag;
    if (!isUsable || id == oldTicket || std::ranges::count(withPages, kind->infoTypes.at(0)))
      continue;
    SCOPED_TRACE(fmt::format("{} {}", id, kind->name));
    const PackageItemInfo held{.index = 900'000'000 + id, .configID = id, .count = 1};
    std::string before, after;
    server.To(actorID, [&](Visit& visit) {
      std::erase_if(visit.player.bags->Items,
                    [&](const auto& item) { return item.configID == id; });
      before = visit.player.ToFile();
      visit.player.bags->Items.push_back(held);
    });
    const auto told = Answers(TosUsePackageItem{
        .type = VQPACKAGETYPE_ITEM, .index = held.index, .configID = id, .count = 1});
    bool isSpent = false;
    server.To(actorID, [&](Visit& visit) {
      isSpent = !std::erase_if(visit.player.bags->Items,
                               [&](const auto& item) { return item.index == held.index; });
      after = visit.player.ToFile();
    });
    EXPECT_TRUE(Find<TocUsePackageItem>(told) && isSpent);
    EXPECT_TRUE(before != after) << "it is gone for nothing";
  }
}

TEST_F(ServerTest, WhoHasSoldTenThousandPiecesIsPaidTwiceAsMuch) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  server.To(actorID, [&](Visit& visit) {
    const Inventory& sword = tables.inventory[4011010];
    EXPECT_EQ(PaidFor(visit, sword, 9'999), 9'999 * sword.salePrice);
    EXPECT_EQ(PaidFor(visit, sword, 1), sword.salePrice);
    EXPECT_EQ(PaidFor(visit, sword, 1), 2 * sword.salePrice);
  });
}

// A message has no room for thousands of pieces.
TEST_F(ServerTest, WhatThousandsOfChestsBringIsTold) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::Beginner))->Info->ActorID;
  constexpr int32_t chest = 4004, many = 3000, sword = 4012030;
  int64_t index = 0;
  server.To(actorID, [&](Visit& his) {
    his.Give({{.id = chest, .count = many}});
    index = his.player.bags->Items.back().index;
  });
  EXPECT_TRUE(Find<TocUsePackageItem>(Answers(TosUsePackageItem{
      .type = VQPACKAGETYPE_ITEM, .index = index, .configID = chest, .count = many})));

  size_t owned = 0, told = 0;
  server.To(actorID, [&](Visit& his) {
    his.Give({{.id = sword, .count = many}});
    owned = his.player.bags->Equips.size();
  });
  Answers(TosHeartBeat{});
  for (const Received& each : Answers(TosEnterGame{.UserID = 1, .mtKey = "", .sKey = ""})) {
    if (each.sub == envelopeOf<TocPackageAll>.sub)
      told += static_cast<const TocPackageAll*>(each.message.get())->Equips.size();
    if (each.sub == envelopeOf<TocUpdatePackageMul>.sub)
      told += static_cast<const TocUpdatePackageMul*>(each.message.get())->Equips.size();
  }
  EXPECT_EQ(told, owned);
}

}  // namespace
