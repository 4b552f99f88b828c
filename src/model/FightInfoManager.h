#pragma once

#include <map>

#include "protocol/task.h"

namespace GameServerMessage {
struct TocSubFightInfo;
}

// A fight of several players can be too long for one message. Its rounds then follow in parts, and
// the model gets it when it is whole.
class FightInfoManager {
 public:
  // When two fights have the same number, the first one stays.
  static void AddDuoRenMsg(const GameServerMessage::TocFightDuoRenFuBen& msg);
  static void AddDuoRenSubFightInfo(const GameServerMessage::TocSubFightInfo& subMsg);
  // The rest will not come any more.
  static void Clear() { m_dicDuoRenFightMsg.clear(); }

 private:
  static inline std::map<int, GameServerMessage::TocFightDuoRenFuBen> m_dicDuoRenFightMsg;
};
