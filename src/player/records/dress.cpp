#include "player/records/dress.h"

#include "config/csvmanager.h"
#include "engine/Log.h"
#include "protocol/welfare.h"

void ChenghaoItem::SetData(const GameServerMessage::DressInfo& d) {
  chenghaoData = &CsvManager::_instance->chenghaoData[d.id];
  id = d.id;
  isActive = d.bActive;
  isDressd = d.bDress;
  activeTime = d.activeTime;
}

// Takes over the state of a costume: whether the player has it, and whether he wears it.
void ShizhuangItem::SetData(const GameServerMessage::DressInfo& d) {
  shizhuangData = CsvManager::_instance->shizhuangData.Find(d.id);
  if (!shizhuangData) Log::Error("there is no costume {}", d.id);
  id = d.id;
  isActive = d.bActive;
  isDressd = d.bDress;
  activeTime = d.activeTime;
}
