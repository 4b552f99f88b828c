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

// What one feature has saved of a player: an encoded message and its type's name.
struct TopicState : wire::Message {
  std::string name, bytes;
  static const wire::Schema schema;
};

// All that the server saves of a player. `saved` has the data of single features.
struct Player : wire::Message {
  // The player's ids and his age. Missing as long as he hasn't created a character.
  Maybe<GameServerMessage::RoleInfo> role;
  // The player's level, money and other values. They are copied into `role` at the login.
  Maybe<GameServerMessage::ActorProps> props;
  std::vector<GameServerMessage::CharTotalData> chars;  // the main character comes first
  Maybe<GameServerMessage::TocPackageAll> bags;
  int64_t lastItem{};  // the index of the newest item
  std::vector<GameServerMessage::PropCoupleInfo> pairs;
  // `lastSeen` counts seconds since 1970, `today` counts days since 1970.
  int32_t lastSeen{}, today{};
  int32_t daysGone{1};  // days since he last played before `today`, at least 1
  // The pills that he has taken: `count` is their number in total, `bindFlag` that of this week.
  std::vector<GameServerMessage::PackageItemInfo> pills;
  int32_t progress{};              // the Progress with which he was created
  std::vector<std::string> begun;  // the topics whose AtStart has run
  std::vector<TopicState> saved;
  static const wire::Schema schema;

  // Returns what a feature has saved of the player as a message of type `State`.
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
  int32_t Pair(int32_t type) const;  // returns 0 for a value that was never set
  // Sets the paired value of this type (see sandbox/pairs.h), and returns it for pushing.
  const GameServerMessage::PropCoupleInfo& SetPair(int32_t type, int32_t value);

 private:
  struct Loaded {
    std::any state;
    std::string (*write)(const std::any& state) = nullptr;
  };

  std::string SavedAs(const wire::Schema& schema) const;

  mutable std::map<const wire::Schema*, Loaded> states;
};
