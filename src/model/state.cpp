/*
 * Takes the server's replies one by one and writes them into the one shared PlayerInfoForSocket.
 * Some handlers pass the reply, or a list from it, to a method of that object, which does the
 * rest. The others change its records here and, except for the two that update a single character,
 * call Notifier::Notify afterwards. The change comes first, so that whoever reads the state in
 * answer to the notification finds the new values.
 */
#include "config/csvmanager.h"
#include "core/Notifier.h"
#include "model/keep.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/state/Find.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/sect.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"

// Stores what the server sends about the player at each login and after each change.

namespace {

// The pointer is followed without a check, so the instance must exist before the first reply is
// handled.
PlayerInfoForSocket& State() {
  return *PlayerInfoForSocket::_instance;
}

// Returns a character by the number that the server uses for it, or nullptr.
CharacterData* CharacterAt(int charIndex) {
  // It takes two steps: the server's number gives an index, and the index gives the character.
  const auto id = State().characterDataIndexForId.find(charIndex);
  if (id == State().characterDataIndexForId.end()) return nullptr;
  // The bare pointer keeps nothing alive. Both callers use it at once and don't store it.
  return Find(State().characterData, id->second).get();
}

// `key` points to the field that identifies a record, so that one function serves several types.
// Records that `infos` doesn't mention stay: with 1 and 2 known and infos for 2 and 3, the old 1
// remains beside new objects for 2 and 3. If a number comes twice, the last one wins. Whoever
// still holds the old pointer to 2 keeps the old values.
template <class Info, class Key>
void AddOrReplace(Records<int, Info>& records, const std::vector<Info>& infos, Key key) {
  for (const Info& info : infos) records[info.*key] = std::make_shared<Info>(info);
}

}  // namespace

// --- Bags ---

void LogicModel::STocPackageAll(const TocPackageAll& reply) {
  State().InitKnapsackAllInventory(reply);
}
void LogicModel::STocPackageSingle(const TocUpdatePackageSingle& reply) {
  State().UpdateInventoryToKnapsack(reply);
}
void LogicModel::STocUpdatePackageMul(const TocUpdatePackageMul& reply) {
  State().UpdateMulInventory(reply);
}

// --- Values of the player, shops and chests ---

void LogicModel::STocUpdateProps(const TocUpdateProps& reply) {
  State().UpdateProValue(reply);
}
void LogicModel::STocUpdatePropCoupleInfo(const TocUpdatePropCoupleInfo& reply) {
  State().UpdatePropCoupleInfo(reply);
}
void LogicModel::STocUpdateShop(const TocUpdateShop& reply) {
  State().UpdateShopItemData(reply);
}
void LogicModel::STocUpdateBox(const TocUpdateBox& reply) {
  State().UpdateGetTreasureItemList(reply);
}

// --- Characters ---

void LogicModel::STocActorCharData(const TocActorCharData& reply) {
  State().UpdateCharacterData(reply);
}
void LogicModel::STocActorCharSingle(const TocActorCharSingle& reply) {
  State().UpdateCharacterData(reply);
}
void LogicModel::STocUpdateCharInfo(const TocUpdateCharInfo& reply) {
  // A number that isn't known is ignored, since this reply doesn't create a character. So the
  // character must have been stored before.
  if (CharacterData* character = CharacterAt(reply.charIndex)) character->UpdateCharInfo(reply);
}
void LogicModel::STocUpdateActorCombatProps(const TocActorCombatProps& reply) {
  if (CharacterData* character = CharacterAt(reply.index))
    character->battleProperty.UpdateShowProForServer(reply, State().isEnterGame);
}

// --- Costumes, titles, elixirs and ancient treasures ---

void LogicModel::STocUpdataShiZhuangData(const TocUpdataShiZhuangData& reply) {
  State().UpdateShizhuangItem(reply);
}
void LogicModel::STocUpdataChengHaoData(const TocUpdataChengHaoData& reply) {
  State().UpdateChenghaoItem(reply);
}
void LogicModel::STocUpdateDanyanInfo(const TocUpdateDanyanInfo& reply) {
  AddOrReplace(State().listDanYaoInfo, reply.items, &PackageItemInfo::configID);
  Notifier::Notify(PlayerChange::Elixirs);
}
void LogicModel::STocUpdateMapInfo(const TocUpdateMapInfo& reply) {
  // Items of another type aren't stored here, but the notification below goes out for them too.
  if (reply.type == CountsOf::BooksLearned)
    AddOrReplace(State().tianshuLearnLv, reply.items, &PackageItemInfo::configID);
  Notifier::Notify(PlayerChange::Elixirs);
}
void LogicModel::STocGubaoInfos(const TocGubaoInfos& reply) {
  AddOrReplace(State().gubaoInfos, reply.infos, &GubaoInfo::id);
  Notifier::Notify(PlayerChange::Treasures);
}

// --- Tasks and the tutorial ---

void LogicModel::STocUpdateTask(const TocUpdateTask& reply) {
  State().UpdateTaskItemData(reply);
}
void LogicModel::STocUpdateYinDaoData(const TocUpdateYinDaoData& reply) {
  State().UpdateYinDaoStepId(reply);
}

// --- Cultivation ---

void LogicModel::STocUpdatePlayerDuJieInfo(const TocUpdatePlayerDuJieInfo& reply) {
  ReplaceOrDelete(State().duJiePlayerinfo, reply.info);
  Notifier::Notify(PlayerChange::Title);
  Notifier::Notify(PlayerChange::Tribulation);
}
void LogicModel::STocUpdateQiShuInfo(const TocUpdateQiShuInfo& reply) {
  State().UpdateQiShuInfo(reply);
}
// Updates the skills that the player has chosen in his sect's pavilion.
void LogicModel::STocUpdateCangJingGeSkills(const TocUpdateCangJingGeSkills& reply) {
  auto& slots = State().cangjinggeinfos;
  for (const CangJingGeSkillInfo& info : reply.infos) {
    // Each `pos` holds one skill, so the old one must go before the new one comes. The list isn't
    // sorted by `pos`: with 1, 2 and 3 in it, new info for 2 leaves 1, 3, 2.
    std::erase_if(slots, [&](const auto& known) { return known.pos == info.pos; });
    slots.push_back(info);
  }
  Notifier::Notify(PlayerChange::Pavilion);
}
void LogicModel::STocUpdateDongFuActiveInfo(const TocUpdateDongFuActiveInfo& reply) {
  State().UpdateDongFuActiveInfo(reply);
}
void LogicModel::STocUpdateDongFuCanWuInfo(const TocUpdateDongFuCanWuInfo& reply) {
  State().UpdateDongFuCanWuInfo(reply);
}

// --- Other players ---

void LogicModel::STocUpdateMenPaiInfo(const TocUpdateMenPaiInfo& reply) {
  State().UpdateMenPaiInfo(reply);
}
void LogicModel::STocUpdateMenPaiSingleInfo(const TocUpdateMenPaiSingleInfo& reply) {
  State().UpdateMenPaiSingleInfo(reply);
}
void LogicModel::STocUpdateRequestFriendList(const TocUpdateRequestFriendList& reply) {
  State().UpdateRequestFriendList(reply);
}
void LogicModel::STocUpdateShiTuInfo(const TocUpdateShiTuInfo& reply) {
  State().UpdateShiTuInfo(reply);
}
// Updates what the player shares with his partner. Without `info`, he has no partner any more.
void LogicModel::STocUpdateLoverData(const TocUpdateLoverData& reply) {
  ReplaceOrDelete(State().loverData, reply.info);
  // The check for `info` comes first, since without it there is no level to read. Levels above
  // Lovers count too.
  const bool areLovers = reply.info && reply.info->relaTionLv >= Couple::Lovers;
  if (!areLovers) {  // so that the player's next partner doesn't get what this one had
    State().kangLiInfo.clear();
    State().itemInfoMap.clear();
  }
  // This must come after the clearing, or what has just been sent would be lost. For lovers, the
  // entries are merged: with 1 and 2 known and a new 2 sent, 1 stays. At a lower level, just the
  // new 2 remains.
  if (reply.info) {
    AddOrReplace(State().kangLiInfo, reply.info->kangLiInfos, &KangLiInfo::id);
    AddOrReplace(State().itemInfoMap, reply.info->itemInfoMap, &ItemInfo::id);
  }
  Notifier::Notify(PlayerChange::Couple);
}
void LogicModel::STocUpdateChildrenInfo(const TocUpdateChildrenInfo& reply) {
  ReplaceOrDelete(State().children, reply.info);
  Notifier::Notify(PlayerChange::Child);
}

// --- Fights ---

void LogicModel::STocActorSingleInstanceData(const TocActorSingleInstanceData& reply) {
  State().UpdateFubenData(reply);
}
void LogicModel::STocActorMultipleInstanceData(const TocActorMultipleInstanceData& reply) {
  State().UpdateFubenData(reply);
}
void LogicModel::STocActorChallengeInstanceData(const TocActorChallengeInstanceData& reply) {
  State().UpdateChallengeData(reply);
}
void LogicModel::STocUpdateTianJiZhiZhengInfo(const TocUpdateTianJiZhiZhengInfo& reply) {
  State().UpdateTianJiZhiZhengInfo(reply);
}
void LogicModel::STocActorBossData(const TocActorBossData& reply) {
  State().UpdateBossData(reply.infos);
}
void LogicModel::STocSendArenaPlaerBaseInfo(const TocSendArenaPlaerBaseInfo& reply) {
  ReplaceOrDelete(State().arenaPlayerInfo, reply.info);
  Notifier::Notify(PlayerChange::Arena);
}

// --- Events ---

void LogicModel::STocUpdateKeZhanInfo(const TocUpdateKeZhanInfo& reply) {
  State().UpdateKezhanItem(reply);
}
void LogicModel::STocUpdateTiMu(const TocUpdateTiMu& reply) {
  State().UpdateTiMu(reply);
}
void LogicModel::STocUpdateDaTiInfo(const TocUpdateDaTiInfo& reply) {
  State().UpdateDaTiInfo(reply);
}
// Updates how far the player has filled the pages of his copybooks. At login the server sends all
// pages, and later the one that has changed. Pages that it leaves out at login count as empty.
void LogicModel::STocUpdateTianshuqitanInfo(const TocUpdateTianshuqitanInfo& reply) {
  if (reply.infos.empty()) return;  // nothing has changed
  auto& pages = State().tianshuqitanItems;
  // Pages that are already there must be left alone, because later replies bring just what has
  // changed. With pages 1 to 3 in the table, a first reply for 2 leaves 1 and 3 empty. A later one
  // for 3 keeps what 2 has.
  for (const auto [id, row] : CsvManager::_instance->tianshuqitanData)
    if (!pages.contains(id))
      pages[id] = std::make_shared<TianshuqitanInfo>(TianshuqitanInfo{.id = id});
  AddOrReplace(pages, reply.infos, &TianshuqitanInfo::id);
  Notifier::Notify(PlayerChange::Copybooks);
}
