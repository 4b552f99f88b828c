#pragma once

#include <map>

#include "protocol/task.h"

namespace GameServerMessage {
struct TocSubFightInfo;
}

// Puts together fights of several players that are too long for one message. The server sends their
// rounds in several parts. LogicModel gets the fight when all parts have arrived.
class FightInfoManager {
 public:
  // AddDuoRenMsg begins a fight, and AddDuoRenSubFightInfo adds more of its rounds. If two fights
  // have the same number, the first one is kept.
  static void AddDuoRenMsg(const GameServerMessage::TocFightDuoRenFuBen& msg);
  static void AddDuoRenSubFightInfo(const GameServerMessage::TocSubFightInfo& subMsg);
  // Deletes the fights that aren't complete yet. Call it when the connection ends, because their
  // missing parts won't come any more.
  static void Clear() { m_dicDuoRenFightMsg.clear(); }

 private:
  static inline std::map<int, GameServerMessage::TocFightDuoRenFuBen> m_dicDuoRenFightMsg;
};
