#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"

Request LogicModel::CTosUsePackageItem(const InventoryItem& it, int count) {
  return Send(TosUsePackageItem{
      .type = VQPACKAGETYPE_ITEM, .index = it.index, .configID = it.id, .count = count});
}

void LogicModel::STocPackageAll(const TocPackageAll& reply) {
  auto& items = PlayerInfoForSocket::_instance->items;
  items.clear();
  for (const PackageItemInfo& item : reply.Items)
    items[item.index] = {item.index, item.configID, item.count};
}

void LogicModel::STocUpdatePackageMul(const TocUpdatePackageMul& reply) {
  auto& items = PlayerInfoForSocket::_instance->items;
  for (const PackageItemInfo& item : reply.Items) {
    if (reply.Updatetype == VQPACKAGEUPDATETYPE_DEL)
      items.erase(item.index);
    else
      items[item.index] = {item.index, item.configID, item.count};
  }
}

void LogicModel::STocUsePackageItem(const TocUsePackageItem& reply) {
  for (const ItemInfo& item : reply.itemRewards)
    PlayerInfoForSocket::_instance->onGain.Fire(item.id, item.count);
}
