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

// Thrown by a handler to refuse its request. The client shows the text of the error code. With the
// code 0 it only learns from the reply's flag for success that the request has failed. If the reply
// has no such flag, the client gets the code RET_FAIL.
struct Refusal {
  int code = 0;
};

// The connection to one client, with functions that change the player who uses it. Each of them
// also tells the client about the change. Those that take something from the player refuse the
// request when he hasn't enough of it.
class Visit {
 public:
  explicit Visit(GameServer& server) : server(server) {}

  GameServer& server;
  Player player;

  // Sends a message to the client. Messages that are pushed while a request is handled arrive
  // before its reply. If the connection breaks before a message has arrived, it is lost, except for
  // the types listed in toldonce.cpp, which are sent again after the next login.
  template <class T>
  void Push(const T& message) {
    Push(GameServerMessage::envelopeOf<T>, Encode(message));
  }
  void RepeatUnheard();
  bool ForgetWhatWasHeard();  // returns whether there was anything to forget
  // Sends the client the present values of these properties of the player, such as his coins.
  void PushProps(std::vector<GameServerMessage::CmdPropType> types);

  // Adds items to the player's bags. Bound items can't be traded.
  void Give(const std::vector<GameServerMessage::ItemInfo>& items, bool areBound = false);
  // Returns the table row of an item that the player owns. `index` identifies the item in his bags.
  const struct Inventory& KindOf(int64_t index) const;
  // Takes `count` items with this id, from several stacks if necessary.
  void Take(int32_t id, int32_t count = 1);
  // Takes `count` items from the stack with this index. Returns their table row.
  const Inventory& TakeFrom(int64_t index, int32_t count = 1);
  // Gain gives the player coins (VQPROPTYPE_MONEY), spirit stones (VQPROPTYPE_DIAMOND) or another
  // currency, and Pay takes them from him.
  void Gain(GameServerMessage::CmdPropType money, int64_t amount);
  void Pay(GameServerMessage::CmdPropType money, int64_t price);
  // The player's paired values: numbers that are saved and sent together with their type. The types
  // are listed in sandbox/pairs.h.
  int32_t Pair(int32_t type) const;
  void SetPair(int32_t type, int32_t value);
  void AddToPair(int32_t type, int32_t by = 1);
  void PushPairs(std::initializer_list<int32_t> types);
  // Returns one of the player's characters. Number 1 is the main character, the others are
  // partners.
  GameServerMessage::CharTotalData& Character(int32_t charIndex);
  void PushCharacter(const GameServerMessage::CharTotalData& character);
  void PushStats(const GameServerMessage::CharTotalData& character);
  // Call this when you have changed a character's experience. It tells the client, and levels the
  // character up if he has enough.
  void PushExp(GameServerMessage::CharTotalData& character);

  // Counts something that the player has done, for all tasks that ask for it. `howMuch` is how
  // often he did it or, for some types, how far he has come. If a task needs a certain boss, fight
  // or item, `which` is its id:
  //
  //   visit.Count(TaskManner::Dazao);
  //   visit.Count(TaskManner::KillBossIDTims, 1, ask.bossID);
  void Count(TaskManner what, int64_t howMuch = 1, int32_t which = 0);
  // Runs `work` after this many seconds, unless the player has left by then.
  void Later(std::function<void(Visit&)> work, int32_t seconds = 1);
  // Runs `work` after this many seconds, even if the player has left by then. Use it for simulated
  // players, who take a moment to answer him.
  void AnswerLater(std::function<void(Visit&)> work, int32_t seconds = 1);

  // Returns the player with this id: the one of this connection, or a simulated player. Throws a
  // Refusal if there is none.
  const Player& PlayerWith(int32_t actorID) const;

  // Returns the user id with which the client has logged in, or 0 before the login. An account has
  // a different user id on each server.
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

// Returns which of the player's values, such as his coins, increases when he uses an item of this
// type. Returns 0 if none does.
GameServerMessage::CmdPropType ValueOf(InfoType use);

// Returns the entry of the list in which `field` has the value `id`. If there is none, refuses the
// request with the given error code.
template <class List, class Field, class Id>
auto& Find(List& list, Field field, Id id, int codeIfMissing = 0) {
  for (auto& entry : list)
    if (std::invoke(field, entry) == id) return entry;
  throw Refusal{codeIfMissing};
}
