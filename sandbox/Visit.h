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

constexpr int32_t mainCharIndex = 1;  // the main character's index among the player's characters

// Thrown to refuse a request. The client shows the text of the error code.
struct Refusal {
  int code = 0;  // 0: the reply only says that the request has failed
};

// The connection to one client. Its functions change the player and tell the client.
class Visit {
 public:
  explicit Visit(GameServer& server) : server(server) {}

  GameServer& server;
  Player player;

  // Sends a message to the client. It arrives before the reply to the present request.
  template <class T>
  void Push(const T& message) {
    Push(GameServerMessage::envelopeOf<T>, Encode(message));
  }
  void RepeatUnheard();
  bool ForgetWhatWasHeard();  // returns whether there was anything to forget
  void PushProps(std::vector<GameServerMessage::CmdPropType> types);

  void Give(const std::vector<GameServerMessage::ItemInfo>& items, bool areBound = false);
  // Returns the table row of the item with this index in the player's bags.
  const struct Inventory& KindOf(int64_t index) const;
  void Take(int32_t id, int32_t count = 1);
  // Takes `count` items from the stack with this index. Returns their table row.
  const Inventory& TakeFrom(int64_t index, int32_t count = 1);
  void Gain(GameServerMessage::CmdPropType money, int64_t amount);
  void Pay(GameServerMessage::CmdPropType money, int64_t price);
  void PayExp(int64_t price, int errorCode);  // with the main character's experience
  // Numbers such as the player's energy. sandbox/pairs.h lists their types.
  int32_t ValueOf(int32_t type) const { return player.ValueOf(type); }
  void SetValue(int32_t type, int32_t value);
  void AddToValue(int32_t type, int32_t by = 1) { SetValue(type, ValueOf(type) + by); }
  void PushValues(std::initializer_list<int32_t> types);
  // `charIndex` is `mainCharIndex` or, for each partner, another number.
  GameServerMessage::CharTotalData& Character(int32_t charIndex);
  GameServerMessage::CharTotalData& MainCharacter() { return Character(mainCharIndex); }
  void PushCharacter(const GameServerMessage::CharTotalData& character);
  void PushStats(const GameServerMessage::CharTotalData& character);
  void LevelUpAndPush(GameServerMessage::CharTotalData& character);

  // Counts something that the player has done, for all tasks that ask for it:
  //
  //   visit.Count(TaskManner::Dazao);
  //   visit.Count(TaskManner::KillBossIDTims, 1, ask.bossID);
  void Count(TaskManner what, int64_t howMuch = 1, int32_t which = 0);
  // Runs `work` after this many seconds, unless the player has left the game by then.
  void Later(std::function<void(Visit&)> work, int32_t seconds = 1);
  // Runs `work` after this many seconds, even if the player has left the game by then.
  void AnswerLater(std::function<void(Visit&)> work, int32_t seconds = 1);

  // Returns this connection's player or a computer-controlled one. Refuses other ids.
  const Player& PlayerWith(int32_t actorID) const;

  // Returns 0 before the login. An account has a different user id on each server.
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

GameServerMessage::CmdPropType CurrencyOf(InfoType use);

template <class List, class Field, class Id>
auto& Find(List& list, Field field, Id id, int codeIfMissing = 0) {
  for (auto& entry : list)
    if (std::invoke(field, entry) == id) return entry;
  throw Refusal{codeIfMissing};
}
