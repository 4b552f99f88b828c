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

// Returns the player's number that decides whether he can claim the chest, or nothing.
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

// Returns whether the bags have room for these items. The client's CheckKnapsackFull must agree.
bool HasRoomFor(const Visit& visit, const std::vector<int32_t>& items) {
  const TocPackageAll& bags = *visit.player.bags;
  std::map<const void*, size_t> newStacks;  // by the address of the bag
  const auto fitsInto = [&](const auto& bag) {
    const size_t stacks = bag.size() + ++newStacks[&bag];
    return int32_t(stacks) <= visit.player.props->InventoryNumMax;
  };
  return std::ranges::all_of(items, [&](int32_t id) {
    const Inventory* kind = visit.server.tables.inventory.Find(id);
    const bool goesIntoBag = kind && !visit.server.tables.itemAutoUseData.Find(id);
    if (!goesIntoBag) return true;
    for (const auto* stacks : {&bags.Items, &bags.BaoShis, &bags.skillBooks})
      if (std::ranges::count(*stacks, id, &PackageItemInfo::configID)) return true;
    switch (kind->InventoryType) {
      using enum InventoryType;
      case Equip:
        return fitsInto(bags.Equips);
      case MagicWeapon:
      case MagicWeaponPart:
        return fitsInto(bags.MagicWeapons);
      case Jewel:
        return fitsInto(bags.BaoShis);
      case SkillBook:
        return fitsInto(bags.skillBooks);
      case Herbs:
      case LingPo:
      case GuanZhuShi:
      case GuBao:
        return true;  // the player gets these even if his bags are full
      default:
        return fitsInto(bags.Items);
    }
  });
}

// Marks a chest as claimed. Returns false if it was claimed before.
bool MarkClaimed(Chests& chests, int32_t id) {
  bool& isClaimed = FindOrAdd(chests.claimed, &BoxInfo::id, id).bFlag;
  return !std::exchange(isClaimed, true);
}

// Adds the content of a chest to the next mail, which PushChests sends.
void AddToNextMail(Chests& chests, const GetTreasure& chest) {
  for (const auto& [item, count] : Counted(chest.inventoryIDs, chest.inventoryNums))
    AddUp(chests.owed, {.id = item, .count = count});
}

// Gives the player a chest that he has earned, for example by reaching a level.
void ClaimChest(Visit& visit, const TosOpBox& ask, TocOpBox&) {
  const GetTreasure* chest = visit.server.tables.getTreasure.Find(ask.id);
  if (!chest) throw Refusal{RET_BOX_CANNOTFIND};
  const std::optional<int32_t> progress = ProgressFor(visit.player, *chest, visit.server.now());
  if (!progress) throw Refusal{RET_BOX_CANNOTFIND};
  BoxInfo& claim = FindOrAdd(visit.player.Of<Chests>().claimed, &BoxInfo::id, ask.id);
  if (claim.bFlag) throw Refusal{RET_BOX_HAVEREWARD};
  if (*progress < chest->value) throw Refusal{RET_BOX_UNFINISH};
  const bool isFromMaster = chest->getTreaSureType == GetTreasureType::ShituTreasure;
  const bool hasMaster = bool{visit.player.Of<TocUpdateShiTuInfo>().shifuInfo};
  if (isFromMaster && !hasMaster) throw Refusal{RET_SHITU_YOUHAVENOTSSHIFU};
  if (!HasRoomFor(visit, chest->inventoryIDs)) throw Refusal{RET_PACKAGE_FULL};
  claim.bFlag = true;
  visit.Push(TocUpdateBox{.boxs = {claim}});
  visit.Give(ToItems(Counted(chest->inventoryIDs, chest->inventoryNums)));
}

}  // namespace

void RenewChests(Player& player, const CsvManager& tables,
                 const std::vector<GetTreasureType>& types) {
  Chests& chests = player.Of<Chests>();
  for (const auto [id, chest] : tables.getTreasure) {
    if (!std::ranges::count(types, chest->getTreaSureType)) continue;
    const auto known = std::ranges::find(chests.claimed, id, &BoxInfo::id);
    const bool wasClaimed = known != chests.claimed.end() && known->bFlag;
    if (wasClaimed) known->bFlag = false;
    const bool isDue = !wasClaimed && ProgressFor(player, *chest, 0) >= chest->value;
    if (isDue) AddToNextMail(chests, *chest);
  }
}

// Mails the player his unclaimed chests of this type. Call this when he can't claim them any more.
void SendDueChests(Visit& visit, GetTreasureType type) {
  Chests& chests = visit.player.Of<Chests>();
  for (const auto [id, chest] : visit.server.tables.getTreasure) {
    const bool isDue = chest->getTreaSureType == type &&
                       ProgressFor(visit.player, *chest, visit.server.now()) >= chest->value;
    if (isDue && MarkClaimed(chests, id)) AddToNextMail(chests, *chest);
  }
  PushChests(visit);
}

// Adds the gift for this number of login days to the next mail, if the player hasn't claimed it in
// time. Newcomers also get other gifts for the same days, which they can always claim.
void MailLoginChest(Player& player, const CsvManager& tables, int32_t days) {
  Chests& chests = player.Of<Chests>();
  for (const auto [id, chest] : tables.getTreasure) {
    const bool isForDays =
        chest->getTreaSureType == GetTreasureType::LoginTreasure && chest->value == days;
    const bool isForNewcomers = id > lastLoginGift;
    if (isForDays && !isForNewcomers && MarkClaimed(chests, id)) AddToNextMail(chests, *chest);
  }
}

void PushChests(Visit& visit) {
  Chests& chests = visit.player.Of<Chests>();
  visit.Push(TocUpdateBox{.boxs = chests.claimed});
  if (!chests.owed.empty())
    SendMail(visit, "未领之礼", "道友有几份奖励到期未领，现一并随信奉上。",
             std::exchange(chests.owed, {}));
}

// Registers all that the server does about the chests that players earn.
void AnswerChests(GameServer& server) {
  server.AtLogin(PushChests);
  server.On(ClaimChest);
}
