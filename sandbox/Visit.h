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

// Thrown by an answer to refuse the request. The client gets this code. With 0 the reply's flag
// says no, or the code is RET_FAIL when the reply has no flag.
struct Refusal {
  int code = 0;
};

// One client's connection, and what answers do for its player. These functions change the player
// and tell the client; those that take something refuse when he hasn't got it.
class Visit {
 public:
  explicit Visit(GameServer& server) : server(server) {}

  GameServer& server;
  Player player;

  // Tells the client of a change. The reply comes after all that its answer has pushed. The
  // messages listed in toldonce.cpp are sent again when they were lost with the connection.
  template <class T>
  void Push(const T& message) {
    Push(GameServerMessage::envelopeOf<T>, Encode(message));
  }
  void RepeatUnheard();
  bool ForgetWhatWasHeard();  // whether there was anything
  // Sends the client these of the player's values.
  void PushProps(std::vector<GameServerMessage::CmdPropType> types);

  // Puts items into the bags where they belong. Bound ones can't be traded.
  void Give(const std::vector<GameServerMessage::ItemInfo>& items, bool areBound = false);
  // The kind of the stack with that index, whichever bag has it.
  const struct Inventory& KindOf(int64_t index) const;
  // Takes so many items of that kind.
  void Take(int32_t id, int32_t count = 1);
  // Takes so many from the stack with that index. Returns the kind.
  const Inventory& TakeFrom(int64_t index, int32_t count = 1);
  // Gives or takes coins, spirit stones or another currency: VQPROPTYPE_MONEY, VQPROPTYPE_DIAMOND …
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
  // To be called when his experience has changed: his level rises when it is enough.
  void PushExp(GameServerMessage::CharTotalData& character);

  // Counts something that the player has done, or how far he has come with it, for the tasks that
  // ask for it. Some of them name a boss, a fight or an item:
  //
  //   visit.Count(TaskManner::Dazao);
  //   visit.Count(TaskManner::KillBossIDTims, 1, ask.bossID);
  void Count(TaskManner what, int64_t howMuch = 1, int32_t which = 0);
  // Does something in a moment, unless the player has left by then.
  void Later(std::function<void(Visit&)> work, int32_t seconds = 1);
  // The same for other people whom he has asked: they answer even when he has left.
  void AnswerLater(std::function<void(Visit&)> work, int32_t seconds = 1);

  // The player with that id: himself, or one of the others.
  const Player& PlayerWith(int32_t actorID) const;

  // The account with which he entered.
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
  std::vector<Plan> plans;  // what Later has put off
  bool isOver = false;
};

// The player's value that an item with this use adds to, or 0 when it adds to none.
GameServerMessage::CmdPropType ValueOf(InfoType use);

// Returns the entry of a list whose field has this value. When there is none it refuses the
// request, with that code.
template <class List, class Field, class Id>
auto& Find(List& list, Field field, Id id, int codeIfMissing = 0) {
  for (auto& entry : list)
    if (std::invoke(field, entry) == id) return entry;
  throw Refusal{codeIfMissing};
}
