#pragma once

#include "config/csvmanager.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"

// Whom nearly every screen talks to. For .cpp files.

inline const PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

inline const CsvManager& Tables() {
  return *CsvManager::_instance;
}

inline LogicModel& Model() {
  return *LogicModel::Instance;
}
