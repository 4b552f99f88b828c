/*
 * Copies the server's messages about a palace into the state that PlayerInfoForSocket keeps. Each
 * setter writes to the player's own palace or to the visited one, as isVisited says, and that
 * palace must already exist. Buildings, beasts and garden items change entry by entry under their
 * keys, whereas patrols and XianFu data are replaced as a whole.
 */
#include "config/csvmanager.h"
#include "config/home.h"
#include "core/Notifier.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/palacerecords.h"
#include "player/serverlist.h"
#include "protocol/palace.h"

using GameServerMessage::PackageItemInfo;

const JIanZaoData& JianZaoInfo::GetNewData() const {
  return CsvManager::_instance->jianzaodata[GetNewID()];
}

const JIanZaoData* JianZaoInfo::GetNextData() const {
  // Returns null if the table has no row with the id NextID, so callers must check.
  return CsvManager::_instance->jianzaodata.Find(GetNewData().NextID);
}

const SmallWorldData& LocalSmallWorldInfo::GetData() const {
  return CsvManager::_instance->SmallWorldDatas[cfgID];
}

// Adds or removes buildings of the player's own palace, or of the one that he visits.
void PlayerInfoForSocket::SetJianZaoInfo(const std::vector<GameServerMessage::BuildingInfo>& infos,
                                         bool isAdded, bool isVisited) {
  auto& buildings = (isVisited ? visitedPalace : palace)->JianZaoInfos;
  const auto add = [&](const GameServerMessage::BuildingInfo& info) {
    // A building that is sent again replaces the one with the same cfgID. Code that still holds
    // the old shared pointer doesn't see the change.
    buildings[info.cfgID] = std::make_shared<JianZaoInfo>(
        JianZaoInfo{.id = info.cfgID,
                    .addLv = info.addLv,
                    .data = &CsvManager::_instance->jianzaodata[info.cfgID],
                    .cell = {info.posX, info.posY}});
  };
  if (isAdded)
    ApplyEach(infos, "building", add);
  else
    EraseEach(buildings, infos, &GameServerMessage::BuildingInfo::cfgID);
  DaoChangAnima();  // each building uses up some of the palace's spirit energy
  Notifier::Notify(PlayerChange::Palace);
}

// Converts a beast from the server, which calls his progress "baoShi" and his stage "chanChu".
static LocalLingShouInfo BeastFrom(const GameServerMessage::LingShouInfo& info) {
  // `data` points into the table of CsvManager, so that table must outlive the beast.
  return {.index = info.index,
          .cfgID = info.cfgID,
          .bornTime = info.bornTime,
          .JinJieValue = info.baoShiValue,
          .JinJieLv = info.chanChuValue,
          .fanYuValue = info.fanYuValue,
          .sex = info.sex,
          .canFanYuFlag = info.canFanYuFlag,
          .lastFanYuTime = info.lastFanYuTime,
          .shouMing = info.shouMing,
          .data = &CsvManager::_instance->LingShouDatas[info.cfgID]};
}

// Adds or removes beasts and items in the beast garden of the player's own or the visited palace.
void PlayerInfoForSocket::SetLingShouYuanInfo(const GameServerMessage::LingShouYuanInfo& infos,
                                              bool isAdded, bool isVisited) {
  auto& known = (isVisited ? visitedPalace : palace)->_LingShouYuan;
  // A removal creates the garden too, because both branches below dereference it.
  if (!known) known.emplace();
  if (!isAdded) {
    EraseEach(known->items, infos.items, &PackageItemInfo::index);
    EraseEach(known->LingShouInfo, infos.lingshous, &GameServerMessage::LingShouInfo::index);
    return;
  }
  // The sent count replaces the old one and isn't added to it: if 5 are known and 2 arrive under
  // the same index, 2 remain.
  for (const PackageItemInfo& item : infos.items)
    known->items[item.index] = std::make_shared<PackageItemInfo>(item);
  ApplyEach(infos.lingshous, "beast", [&](const GameServerMessage::LingShouInfo& info) {
    known->LingShouInfo[info.index] = std::make_shared<LocalLingShouInfo>(BeastFrom(info));
  });
}

void PlayerInfoForSocket::SetXunTianInfo(const GameServerMessage::XunTianJingInfo& l,
                                         bool isVisited) {
  LocalXunTianJingInfo patrol{.times = l.Times};
  // The fields are filled by position, so this order must match that of the local struct.
  for (const auto& info : l.infos)
    patrol.infos.push_back({info.dbID, info.cfgID, info.createTime, info.rate, info.value});
  (isVisited ? visitedPalace : palace)->localXunTianJingInfo = std::move(patrol);
}

// Ids that the message leaves out are gone afterwards, also from activeIDs.
void PlayerInfoForSocket::SetXianFuInfo(const GameServerMessage::XianFuInfo& l, bool isVisited) {
  (isVisited ? visitedPalace : palace)->LocalXianFuInfo =
      ::LocalXianFuInfo{.times = l.times, .infos = l.ids, .activeIDs = l.activeids};
}
