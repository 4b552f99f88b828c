#pragma once

#include "player/state/Dictionary.h"

namespace GameServerMessage {
struct TianJiZhiZhengCharData;
struct TianJiZhiZhengData;
struct TocUpdateTianJiZhiZhengInfo;
}  // namespace GameServerMessage

// The golden-core gate: forty floors, and hit points that last from one to the next.
struct TianJiZhiZhengInfo {
  int index = 0;                                       // floors won in this run
  Shared<GameServerMessage::TianJiZhiZhengData> data;  // the opponent of the floor
  int maxIndex = 0;
  // By hero id: the characters that can fight there, and those of them in the line-up.
  Records<int, GameServerMessage::TianJiZhiZhengCharData> selfAllChars, shangzhenChars;
  void SetData(const GameServerMessage::TocUpdateTianJiZhiZhengInfo& l);
};
