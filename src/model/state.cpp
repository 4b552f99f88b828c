#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/marriage.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/welfare.h"

// What the server tells by itself, at every login and whenever it changes, goes into the player's
// state. Panels hear of it from there.

namespace {

PlayerInfoForSocket& State() {
  return *PlayerInfoForSocket::_instance;
}

// By the server's number for it; none when the player has no such character.
CharacterData* CharacterAt(int charIndex) {
  const auto id = State().characterDataIndexForId.find(charIndex);
  if (id == State().characterDataIndexForId.end()) return nullptr;
  const auto character = State().characterData.find(id->second);
  return character == State().characterData.end() ? nullptr : character->second.get();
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

// --- Values and counters ---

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
  if (CharacterData* character = CharacterAt(reply.charIndex)) character->UpdateCharInfo(reply);
}
void LogicModel::STocUpdateActorCombatProps(const TocActorCombatProps& reply) {
  if (CharacterData* character = CharacterAt(reply.index))
    character->battleProperty.UpdateShowProForServer(reply, State().isEnterGame);
}

// --- How the player looks, and what he has swallowed ---

void LogicModel::STocUpdataShiZhuangData(const TocUpdataShiZhuangData& reply) {
  State().UpdateShizhuangItem(reply);
}
void LogicModel::STocUpdataChengHaoData(const TocUpdataChengHaoData& reply) {
  State().UpdateChenghaoItem(reply);
}
void LogicModel::STocUpdateDanyanInfo(const TocUpdateDanyanInfo& reply) {
  for (const PackageItemInfo& pill : reply.items)
    State().listDanYaoInfo[pill.configID] = std::make_shared<PackageItemInfo>(pill);
}

// --- Tasks and the guide ---

void LogicModel::STocUpdateTask(const TocUpdateTask& reply) {
  State().UpdateTaskItemData(reply);
}
void LogicModel::STocUpdateYinDaoData(const TocUpdateYinDaoData& reply) {
  State().UpdateYinDaoStepId(reply);
}
