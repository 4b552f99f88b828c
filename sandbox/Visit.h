#pragma once

#include <algorithm>
#include <ctime>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "protocol/codec.h"
#include "protocol/envelopes.h"
#include "protocol/frame.h"
#include "sandbox/Player.h"
#include "sandbox/lists.h"

class CsvManager;
class GameServer;
enum class InfoType : int32_t;
enum class TaskManner : int32_t;

// Thrown by an answer: the server refuses the request with this code. Without one the reply's flag
// says so, or RET_FAIL when it has none.
struct Refusal {
  int code = 0;
};

// One client's connection, and what answers do for its player. Each of these functions changes him
// and tells the client; what takes something refuses when he hasn't got it.
class Visit {
 public:
  explicit Visit(GameServer& server) : server(server) {}

  GameServer& server;
  Player player;

  // Tells the client of a change. The reply follows all that an answer pushed. What nothing else
  // shows comes again when it was lost with the connection: toldonce.cpp lists that.
  template <class T>
  void Push(const T& message) {
    Push(GameServerMessage::envelopeOf<T>, Encode(message));
  }
  void RepeatUnheard();
  bool ForgetWhatWasHeard();  // whether there was anything
  // Tells it these of the player's values.
  void PushProps(std::vector<GameServerMessage::CmdPropType> types);

  // Puts items into the bags where they belong. Bound ones can't be traded.
  void Give(const std::vector<GameServerMessage::ItemInfo>& items, bool areBound = false);
  // The kind of the stack with that index, whichever bag has it.
  const struct Inventory& KindOf(int64_t index) const;
  // Takes so many items of that kind.
  void Take(int32_t id, int32_t count = 1);
  // Takes so many from the stack with that index. Returns the kind.
  const Inventory& TakeFrom(int64_t index, int32_t count = 1);
  // Coins, spirit stones and whatever else is counted: VQPROPTYPE_MONEY, VQPROPTYPE_DIAMOND …
  void Gain(GameServerMessage::CmdPropType money, int64_t amount);
  void Pay(GameServerMessage::CmdPropType money, int64_t price);
  // The paired values, by their type.
  int32_t Pair(int32_t type) const;
  void SetPair(int32_t type, int32_t value);
  void AddToPair(int32_t type, int32_t by = 1);
  void PushPairs(std::initializer_list<int32_t> types);
  // One of the player's characters: 1 is himself.
  GameServerMessage::CharTotalData& Character(int32_t charIndex);
  void PushCharacter(const GameServerMessage::CharTotalData& character);
  void PushStats(const GameServerMessage::CharTotalData& character);
  // His experience has changed: his level rises when it is enough.
  void PushExp(GameServerMessage::CharTotalData& character);

  // He did something so often, or came so far with it: the tasks that wait for it go on or are
  // done. Which one (a boss, a fight, an item) matters to tasks that name one:
  //
  //   visit.Count(TaskManner::Dazao);
  //   visit.Count(TaskManner::KillBossIDTims, 1, ask.bossID);
  void Count(TaskManner what, int64_t howMuch = 1, int32_t which = 0);
  // Does it in a moment. Nothing happens when he has left by then.
  void Later(std::function<void(Visit&)> work, int32_t seconds = 1);
  // The same for people whom he has asked. They answer also when he has left by then.
  void AnswerLater(std::function<void(Visit&)> work, int32_t seconds = 1);

  // The player with that id: himself, or one of the others.
  const Player& PlayerWith(int32_t actorID) const;

  // The number that he was let in with.
  int UserID() const { return userID; }

 private:
  friend class GameServer;

  struct Plan {
    time_t at;
    std::function<void(Visit&)> work;
  };

  void Push(const Envelope& envelope, const std::string& body);

  int socket = -1, userID = 0;
  std::string received, frames;
  FrameWriter writer;
  std::vector<Plan> plans;  // for later
  bool isOver = false;
};

// The value that an item with this use adds to. None for others.
GameServerMessage::CmdPropType ValueOf(InfoType use);

// The entry of a list that has this number in this field.
template <class List, class Field, class Id>
auto& Find(List& list, Field field, Id id, int codeIfMissing = 0) {
  for (auto& entry : list)
    if (std::invoke(field, entry) == id) return entry;
  throw Refusal{codeIfMissing};
}
