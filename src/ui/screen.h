#pragma once

#include "config/csvmanager.h"
#include "core/Notifier.h"
#include "net/LogicModel.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"

// Shortcuts for nearly all panels. Include this only in .cpp files: it includes large headers.

inline const PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

inline LogicModel& Model() {
  return *LogicModel::Instance;
}
