#pragma once

#include "ui/TextLog.h"

namespace GameServerMessage {
struct TocTextInfos;
}

// What is said to the party: calls for help and invitations. It gathers them while it is hidden.
class TeamShow final : public Component {
 public:
  // Nothing from somebody whom the player has blocked.
  void AddShow(const GameServerMessage::TocTextInfos& info);
  void ClearCacheItem() { lines.Clear(); }

  Callback<> unseen;  // there is something new that the player doesn't see

 private:
  static constexpr size_t maxChatNums = 50;
  TextLog lines{this, "", maxChatNums};
};
