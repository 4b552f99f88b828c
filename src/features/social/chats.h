#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

namespace GameServerMessage {
struct TocTextInfos;
}
class Input;

// The latest messages of a chat channel, which are saved even if no panel shows them.
class ChatChannel {
 public:
  using Line = std::shared_ptr<const GameServerMessage::TocTextInfos>;

  void Add(const GameServerMessage::TocTextInfos& line);
  // Adds a message from before the login. It doesn't count as unseen.
  void AddOld(const GameServerMessage::TocTextInfos& line);
  void Clear();

  // Returns the messages, without those of blocked players.
  std::vector<Line> Lines() const;
  int Unseen() const { return unseen; }
  void MarkSeen();

 private:
  static constexpr size_t maxChatNums = 50;

  std::deque<Line> lines;
  int unseen = 0;
};

namespace Chats {

inline ChatChannel world;       // messages from the player's server
inline ChatChannel worldTab;    // the same messages, and calls from this server
inline ChatChannel allServers;  // messages to all servers
inline ChatChannel calls;       // calls (see IsCall) from all servers
inline ChatChannel ruins;       // messages of the player's team in the ruins

void ClearAll();

}  // namespace Chats

// Returns whether a message asks for help, for example against a boss.
bool IsCall(const GameServerMessage::TocTextInfos& line);
// Returns whether a message comes from this server. Check this before you use the sender's id,
// because a player of another server can have the same id.
bool IsOfOwnServer(const GameServerMessage::TocTextInfos& line);
// Returns whether the player has written the message himself.
bool IsOwn(const GameServerMessage::TocTextInfos& line);
std::string TrimmedText(const GameServerMessage::TocTextInfos& line);

// Puts a message that was lost with the connection back into its input field. If the player has
// typed a new text there, a toast names the lost one.
void TakeBackLost(const Input& input, const std::string& lost);
