#pragma once

#include "config/csvmanager.h"
#include "core/Notifier.h"
#include "net/LogicModel.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"

// Short functions that nearly every panel uses. Include this header only in .cpp files, because it
// includes several large headers.

inline const PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

inline LogicModel& Model() {
  return *LogicModel::Instance;
}
