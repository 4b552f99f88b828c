#pragma once

#include "player/state/Dictionary.h"

namespace GameServerMessage {
struct TianJiZhiZhengCharData;
struct TianJiZhiZhengData;
struct TocUpdateTianJiZhiZhengInfo;
}  // namespace GameServerMessage

// The heavenly-secret contest: forty floors, and hit points that last from one to the next.
struct TianJiZhiZhengInfo {
  int index = 0;                                       // floors won in this run
  Shared<GameServerMessage::TianJiZhiZhengData> data;  // the opponent of the floor
  int maxIndex = 0;
  // By hero id. Who takes part in it, and the line-up among them.
  Records<int, GameServerMessage::TianJiZhiZhengCharData> selfAllChars, shangzhenChars;
  void SetData(const GameServerMessage::TocUpdateTianJiZhiZhengInfo& l);
};
