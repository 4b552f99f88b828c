#pragma once

#include <map>

#include "protocol/task.h"

namespace GameServerMessage {
struct TocSubFightInfo;
}

// Puts together long fights of several players, which the server sends in parts.
class FightInfoManager {
 public:
  // AddDuoRenMsg stores the first part of a fight. AddDuoRenSubFightInfo adds the next ones to it.
  static void AddDuoRenMsg(const GameServerMessage::TocFightDuoRenFuBen& msg);
  static void AddDuoRenSubFightInfo(const GameServerMessage::TocSubFightInfo& subMsg);
  // Call it when the connection ends, because the missing parts of fights won't come.
  static void Clear() { m_dicDuoRenFightMsg.clear(); }

 private:
  static inline std::map<int, GameServerMessage::TocFightDuoRenFuBen> m_dicDuoRenFightMsg;
};
