/*
 * Copies server messages into the records for the quiz, arts, inn and cave, and finds a free study
 * queue in the cave.
 */
#include "player/records/artsrecords.h"

#include "config/csvmanager.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/arts.h"
#include "protocol/partner.h"

void DatiItem::SetData(const GameServerMessage::DaTiData& data) {
  question = &CsvManager::_instance->questionAnswer[data.configID];
  id = data.configID;
  index = data.index;
  selfAnswer = data.selfAnswer;
}

void QiShuItem::SetData(const GameServerMessage::QiShuData& data) {
  id = data.id;
  exp = data.exp;
  lv = data.lv;
}

void KezhanHeroItem::SetData(const GameServerMessage::KeZhanInfoData& data) {
  id = data.id;
  times = data.times;
}

void DongfuDataItem::SetData(const GameServerMessage::DongFuData& info) {
  id = info.id;
  isCanwu = info.bActive;
}

void DongFuCanWuInfo::SetData(const GameServerMessage::TocUpdateDongFuCanWuInfo& info) {
  // The message carries both queues as separate fields, so infos gets two entries even while the
  // second is locked.
  infos = {{info.id, info.bIsLearn, info.startTime, info.addTime},
           {info.id02, info.bIsLearn02, info.startTime02, info.addTime02}};
}

bool DongFuCanWuInfo::UnLockDuiLie02() const {
  return PlayerInfoForSocket::_instance->fenshenshu == 1;
}

int DongFuCanWuInfo::GetEmptyDuiLie() const {
  const size_t open = UnLockDuiLie02() ? 2 : 1;
  // Before the first message infos is empty, which gives -1. While the second queue is locked, ids
  // 7 and 0 give -1 too.
  for (size_t i = 0; i < std::min(open, infos.size()); ++i)
    if (infos[i].id == 0) return int(i);
  return -1;
}
