#include "player/records/dress.h"

#include "config/csvmanager.h"
#include "engine/Log.h"
#include "protocol/welfare.h"

void ChenghaoItem::SetData(const GameServerMessage::DressInfo& dress) {
  chenghaoData = &CsvManager::_instance->chenghaoData[dress.id];
  id = dress.id;
  isActive = dress.bActive;
  isDressd = dress.bDress;
  activeTime = dress.activeTime;
}

// Takes over the state of a costume: whether the player has it, and whether he wears it.
void ShizhuangItem::SetData(const GameServerMessage::DressInfo& dress) {
  shizhuangData = CsvManager::_instance->shizhuangData.Find(dress.id);
  if (!shizhuangData) Log::Error("there is no costume {}", dress.id);
  id = dress.id;
  isActive = dress.bActive;
  isDressd = dress.bDress;
  activeTime = dress.activeTime;
}
