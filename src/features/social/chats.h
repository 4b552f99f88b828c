#pragma once

#include <deque>
#include <memory>
#include <vector>

namespace GameServerMessage {
struct TocTextInfos;
}

// The latest lines of a chat channel. They are kept while no box shows them.
class ChatChannel {
 public:
  using Line = std::shared_ptr<const GameServerMessage::TocTextInfos>;

  void Add(const GameServerMessage::TocTextInfos& line);
  // Adds a line from before the login, which doesn't count as unseen.
  void AddOld(const GameServerMessage::TocTextInfos& line);
  void Clear();

  // Returns the lines, but not those of players who are blocked.
  std::vector<Line> Lines() const;
  int Unseen() const { return unseen; }
  void MarkSeen();

 private:
  static constexpr size_t maxChatNums = 50;

  std::deque<Line> lines;
  int unseen = 0;
};

namespace Chats {

inline ChatChannel world;       // the player's server
inline ChatChannel worldTab;    // the same and its calls for help
inline ChatChannel allServers;  // all servers
inline ChatChannel calls;       // calls for help and for company
inline ChatChannel ruins;       // the player's team in the ruins

void ClearAll();

}  // namespace Chats

// Whether the line is a call for help or company.
bool IsCall(const GameServerMessage::TocTextInfos& line);
// Whether the speaker is from the player's server. Players of other servers may have the same ids.
bool IsOfOwnServer(const GameServerMessage::TocTextInfos& line);
