/*
 * Sends the request to use an item, named by both index and table id, and shows the rewards in the
 * reply.
 */
#include "core/MessageManger.h"
#include "net/LogicModel.h"
#include "player/InventoryItem.h"
#include "protocol/bag.h"

Request LogicModel::CTosUsePackageItem(const InventoryItem& it, int count) {
  return Send(TosUsePackageItem{
      .type = VQPACKAGETYPE_ITEM, .index = it.index, .configID = it.invetory->id, .count = count});
}

void LogicModel::STocUsePackageItem(const TocUsePackageItem& reply) {
  MessageManger::ShowInventory(reply.itemRewards);
}
