#pragma once

#include <deque>
#include <memory>
#include <vector>

namespace GameServerMessage {
struct TocTextInfos;
}

// The latest lines of one channel of the chat, whichever boxes show them. It outlives them.
class ChatChannel {
 public:
  using Line = std::shared_ptr<const GameServerMessage::TocTextInfos>;

  void Add(const GameServerMessage::TocTextInfos& line);
  // From the time before the player came: he hasn't missed them.
  void AddOld(const GameServerMessage::TocTextInfos& line);
  void Clear();

  // Without those of people whom the player has blocked.
  std::vector<Line> Lines() const;
  int Unseen() const { return unseen; }
  void MarkSeen();

 private:
  static constexpr size_t maxChatNums = 50;

  std::deque<Line> lines;
  int unseen = 0;
};

namespace Chats {

inline ChatChannel world;       // of the player's server
inline ChatChannel worldTab;    // the same with the calls
inline ChatChannel allServers;  // its players and those of all others
inline ChatChannel calls;       // for help and company
inline ChatChannel ruins;       // of the player's team in the ruins

void ClearAll();

}  // namespace Chats

// Whether it calls for help or company.
bool IsCall(const GameServerMessage::TocTextInfos& line);
// Elsewhere others have the same ids.
bool IsOfOwnServer(const GameServerMessage::TocTextInfos& line);
