#pragma once

#include "player/state/Dictionary.h"

namespace GameServerMessage {
struct TianJiZhiZhengCharData;
struct TianJiZhiZhengData;
struct TocUpdateTianJiZhiZhengInfo;
}  // namespace GameServerMessage

// The golden-core gate, a series of forty fights without healing in between.
struct TianJiZhiZhengInfo {
  int index = 0;                                       // floors won in this run
  Shared<GameServerMessage::TianJiZhiZhengData> data;  // the opponent of the floor
  int maxIndex = 0;
  // The player's heroes who can fight, and those of them whom he has chosen, by hero id.
  Records<int, GameServerMessage::TianJiZhiZhengCharData> selfAllChars, shangzhenChars;
  void SetData(const GameServerMessage::TocUpdateTianJiZhiZhengInfo& message);
};
