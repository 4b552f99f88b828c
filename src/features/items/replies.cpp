#include "config/csvmanager.h"
#include "core/MessageManger.h"
#include "net/LogicModel.h"
#include "player/InventoryItem.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"

namespace {

void Store(const GameServerMessage::PackageItemInfo& item) {
  auto& stack = PlayerInfoForSocket::_instance->daojuItemList[item.index];
  stack = std::make_shared<InventoryItem>();
  stack->index = item.index;
  stack->invetory = CsvManager::_instance->inventory.Find(item.configID);
  stack->count = item.count;
}

}  // namespace

Request LogicModel::CTosUsePackageItem(const InventoryItem& it, int count) {
  return Send(TosUsePackageItem{
      .type = VQPACKAGETYPE_ITEM, .index = it.index, .configID = it.invetory->id, .count = count});
}

void LogicModel::STocPackageAll(const TocPackageAll& reply) {
  PlayerInfoForSocket::_instance->daojuItemList.clear();
  for (const PackageItemInfo& item : reply.Items) Store(item);
}

void LogicModel::STocUpdatePackageMul(const TocUpdatePackageMul& reply) {
  for (const PackageItemInfo& item : reply.Items) {
    if (reply.Updatetype == VQPACKAGEUPDATETYPE_DEL)
      PlayerInfoForSocket::_instance->daojuItemList.erase(item.index);
    else
      Store(item);
  }
}

void LogicModel::STocUsePackageItem(const TocUsePackageItem& reply) {
  MessageManger::ShowInventory(reply.itemRewards);
}
