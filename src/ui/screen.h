#pragma once

#include "config/csvmanager.h"
#include "core/Notifier.h"
#include "net/LogicModel.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"

// What nearly every screen needs. Include this header only in .cpp files.

inline const PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

inline LogicModel& Model() {
  return *LogicModel::Instance;
}
