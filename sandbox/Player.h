#pragma once

#include <any>
#include <map>
#include <string>
#include <vector>

#include "protocol/bag.h"
#include "protocol/codec.h"
#include "protocol/marriage.h"

// How far a ready-made player has come.
enum class Progress {
  Beginner,
  Middle,
  End,
  Thunder,  // before the last tribulation of the mortals
  Pupil,    // with a master, and nearly ready to leave him
  Wife,     // about to have a child
  Husband,  // whose wife is about to have a child
};

// The state that a topic keeps of a player, saved under the name of its message.
struct TopicState : wire::Message {
  std::string name, bytes;
  static const wire::Schema schema;
};

// What the server keeps of a player, in memory and in a file: what all topics share, and the state
// of each.
struct Player : wire::Message {
  Maybe<GameServerMessage::RoleInfo> role;     // who he is
  Maybe<GameServerMessage::ActorProps> props;  // his values, which also fill the role as he enters
  std::vector<GameServerMessage::CharTotalData> chars;  // the main character comes first
  Maybe<GameServerMessage::TocPackageAll> bags;
  int64_t lastItem{};  // the index that the newest item got
  std::vector<GameServerMessage::PropCoupleInfo> pairs;
  int32_t lastSeen{}, today{};                            // the day that his counters belong to
  int32_t daysGone{1};                                    // from his last day before it until today
  std::vector<GameServerMessage::PackageItemInfo> pills;  // pills swallowed, bindFlag: this week
  int32_t progress{};                                     // how far he was when he was made
  std::vector<std::string> begun;                         // the topics whose AtStart he has had
  std::vector<TopicState> saved;
  static const wire::Schema schema;

  // The state that a topic keeps of the player: a message of its own, which begins empty.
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
  int32_t Pair(int32_t type) const;  // 0 for one that he hasn't got
  // Sets a paired value, and returns it for a push.
  const GameServerMessage::PropCoupleInfo& SetPair(int32_t type, int32_t value);

 private:
  struct Loaded {
    std::any state;
    std::string (*write)(const std::any& state) = nullptr;
  };

  std::string SavedAs(const wire::Schema& schema) const;

  mutable std::map<const wire::Schema*, Loaded> states;
};
