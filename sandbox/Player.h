#pragma once

#include <any>
#include <map>
#include <string>
#include <vector>

#include "protocol/bag.h"
#include "protocol/codec.h"
#include "protocol/marriage.h"

// How far in the game a new player starts. Account names such as "veteran" choose this.
enum class Progress {
  Beginner,
  Middle,
  End,
  Thunder,  // before his last tribulation as a mortal
  Pupil,    // with a master, and nearly ready to leave him
  Wife,     // about to have a child
  Husband,  // whose wife is about to have a child
};

// Part of a player's saved data: a message of the type `name`, encoded as `bytes`.
struct TopicState : wire::Message {
  std::string name, bytes;
  static const wire::Schema schema;
};

// Everything that the server saves about a player.
struct Player : wire::Message {
  // The player's ids and his age. Missing as long as he hasn't created a character.
  Maybe<GameServerMessage::RoleInfo> role;
  // The player's level, money and other values. `role` only gets copies of them at each login.
  Maybe<GameServerMessage::ActorProps> props;
  std::vector<GameServerMessage::CharTotalData> chars;  // the main character comes first
  Maybe<GameServerMessage::TocPackageAll> bags;
  int64_t lastItem{};  // the index of the newest item
  std::vector<GameServerMessage::PropCoupleInfo> pairs;
  int32_t lastSeen{}, today{};  // in seconds and in days since 1970
  int32_t daysGone{1};          // days since he last played before `today`, at least 1
  // How many pills of each kind the player has taken: `count` in total, `bindFlag` this week.
  std::vector<GameServerMessage::PackageItemInfo> pills;
  int32_t progress{};              // the Progress with which he was created
  std::vector<std::string> begun;  // the topics whose AtStart has run
  std::vector<TopicState> saved;
  static const wire::Schema schema;

  // Returns a feature's data to read or change. Const, so that it works on GameServer::World().
  template <class State>
  State& Of() const {
    Loaded& loaded = states[&State::schema];
    if (!loaded.write) {
      loaded.state = Decode<State>(SavedAs(State::schema));
      loaded.write = [](const std::any& state) {
        return Encode(std::any_cast<const State&>(state));
      };
    }
    return std::any_cast<State&>(loaded.state);
  }
  std::string ToFile();
  bool HasPlayed() const { return !begun.empty(); }  // false until he first enters the game
  int32_t ValueOf(int32_t type) const;               // returns 0 for a value that was never set
  // Changes one of the player's numbers, such as his energy. sandbox/pairs.h lists the types.
  const GameServerMessage::PropCoupleInfo& SetValue(int32_t type, int32_t value);

 private:
  struct Loaded {
    std::any state;
    std::string (*write)(const std::any& state) = nullptr;
  };

  std::string SavedAs(const wire::Schema& schema) const;

  mutable std::map<const wire::Schema*, Loaded> states;
};
