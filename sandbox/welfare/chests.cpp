#include "sandbox/welfare/chests.h"

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/vip.h"
#include "protocol/describe.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/task.h"
#include "rules/chests.h"
#include "sandbox/GameServer.h"
#include "sandbox/social/mails.h"
#include "sandbox/welfare/pass.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct Chests : wire::Message {
  std::vector<BoxInfo> claimed;
  std::vector<ItemInfo> owed;  // to be sent by mail
  static const wire::Schema schema;
};
MESSAGE(Chests, REP(1, claimed), REP(2, owed));

std::optional<int32_t> ProgressFor(const Player& player, const GetTreasure& chest, time_t now) {
  const ActorProps& props = *player.props;
  const bool isPaidHalf = chest.getTreaSureType == GetTreasureType::PiXiuFuFeiReward;
  return ProgressFor(chest, {.level = player.chars.at(0).mainData->lv,
                             .realm = props.JingjieLevel,
                             .loginDays = props.LeijidengluDays,
                             .farthestMap = props.MaxMapID,
                             .passLevel = PassLevelFor(player, isPaidHalf),
                             .recharged = props.Chongzhizuanshi,
                             .rechargedToday = props.ChongzhizuanshiDaily,
                             .age = now - props.ActorCreateTime});
}

// Returns whether the player's bags have room for these items. The client follows the same rule, so
// if you change it here, also change the client's CheckKnapsackFull.
bool HasRoomFor(const Visit& visit, const std::vector<int32_t>& items) {
  const TocPackageAll& bags = *visit.player.bags;
  std::map<const void*, size_t> added;
  const auto fits = [&](const auto& bag) {
    return int32_t(bag.size() + ++added[&bag]) <= visit.player.props->InventoryNumMax;
  };
  return std::ranges::all_of(items, [&](int32_t id) {
    const Inventory* kind = visit.server.tables.inventory.Find(id);
    if (!kind || visit.server.tables.itemAutoUseData.Find(id)) return true;
    for (const auto* stacks : {&bags.Items, &bags.BaoShis, &bags.skillBooks})
      if (std::ranges::count(*stacks, id, &PackageItemInfo::configID)) return true;
    switch (kind->InventoryType) {
      using enum InventoryType;
      case Equip:
        return fits(bags.Equips);
      case MagicWeapon:
      case MagicWeaponPart:
        return fits(bags.MagicWeapons);
      case Jewel:
        return fits(bags.BaoShis);
      case SkillBook:
        return fits(bags.skillBooks);
      case Herbs:
      case LingPo:
      case GuanZhuShi:
      case GuBao:
        return true;
      default:
        return fits(bags.Items);
    }
  });
}

void Owe(Chests& chests, const GetTreasure& chest) {
  for (const auto& [item, count] : Counted(chest.inventoryIDs, chest.inventoryNums))
    AddUp(chests.owed, {.id = item, .count = count});
}

}  // namespace

void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types) {
  Chests& chests = player.Of<Chests>();
  for (const auto [id, chest] : tables.getTreasure) {
    if (!std::ranges::count(types, chest->getTreaSureType)) continue;
    const auto known = std::ranges::find(chests.claimed, id, &BoxInfo::id);
    const bool isClaimed = known != chests.claimed.end() && std::exchange(known->bFlag, false);
    if (isClaimed || ProgressFor(player, *chest, 0) < chest->value) continue;
    Owe(chests, *chest);
  }
}

void SendDueChests(Visit& visit, GetTreasureType type) {
  Chests& chests = visit.player.Of<Chests>();
  for (const auto [id, chest] : visit.server.tables.getTreasure) {
    if (chest->getTreaSureType != type ||
        ProgressFor(visit.player, *chest, visit.server.now()) < chest->value)
      continue;
    if (std::exchange(FindOrAdd(chests.claimed, &BoxInfo::id, id).bFlag, true)) continue;
    Owe(chests, *chest);
  }
  PushChests(visit);
}

void SendLoginChest(Player& player, const CsvManager& tables, int32_t days) {
  Chests& chests = player.Of<Chests>();
  for (const auto [id, chest] : tables.getTreasure) {
    if (chest->getTreaSureType != GetTreasureType::LoginTreasure || chest->value != days ||
        id > lastLoginGift ||
        std::exchange(FindOrAdd(chests.claimed, &BoxInfo::id, id).bFlag, true))
      continue;
    Owe(chests, *chest);
  }
}

void PushChests(Visit& visit) {
  Chests& chests = visit.player.Of<Chests>();
  visit.Push(TocUpdateBox{.boxs = chests.claimed});
  if (!chests.owed.empty())
    SendMail(visit, "未领之礼", "道友有几份奖励到期未领，现一并随信奉上。",
             std::exchange(chests.owed, {}));
}

void AnswerChests(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtLogin(PushChests);
  server.On([&](Visit& visit, const TosOpBox& ask, TocOpBox&) {
    const GetTreasure* chest = tables.getTreasure.Find(ask.id);
    const std::optional<int32_t> progress =
        chest ? ProgressFor(visit.player, *chest, server.now()) : std::optional<int32_t>();
    if (!progress) throw Refusal{RET_BOX_CANNOTFIND};
    std::vector<BoxInfo>& claimed = visit.player.Of<Chests>().claimed;
    BoxInfo& claim = FindOrAdd(claimed, &BoxInfo::id, ask.id);
    if (claim.bFlag) throw Refusal{RET_BOX_HAVEREWARD};
    if (*progress < chest->value) throw Refusal{RET_BOX_UNFINISH};
    // Chests of this type are gifts from a master to his pupil.
    const Maybe<ShiTuInfo>& master = visit.player.Of<TocUpdateShiTuInfo>().shifuInfo;
    if (chest->getTreaSureType == GetTreasureType::ShituTreasure && !master)
      throw Refusal{RET_SHITU_YOUHAVENOTSSHIFU};
    if (!HasRoomFor(visit, chest->inventoryIDs)) throw Refusal{RET_PACKAGE_FULL};
    claim.bFlag = true;
    visit.Push(TocUpdateBox{.boxs = {claim}});
    std::vector<ItemInfo> items;
    for (const auto& [id, count] : Counted(chest->inventoryIDs, chest->inventoryNums))
      items.push_back({.id = id, .count = count});
    visit.Give(items);
  });
}
