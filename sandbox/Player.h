#pragma once

#include <any>
#include <map>
#include <string>
#include <vector>

#include "engine/Shared.h"
#include "player/records/BattleProperty.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/codec.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"

class CharacterData;
class CsvManager;
class Dice;

// How far a player has come who is made ready to play.
enum class Progress {
  Beginner,
  Middle,
  End,
  Thunder,  // before the last tribulation of the mortals
  Pupil,    // with a master, and nearly ready to leave him
  Wife,     // about to have a child
  Husband,  // whose wife is
};

// What a topic keeps of a player, under the topic's name for it.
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
  int32_t lastSeen{}, today{};                            // the day that his counters are of
  std::vector<GameServerMessage::PackageItemInfo> pills;  // swallowed: in all, and this week
  int32_t progress{};                                     // how far he was when he was made
  std::vector<std::string> begun;                         // the topics that gave him a start
  std::vector<TopicState> saved;
  static const wire::Schema schema;

  // What a topic keeps of him: a message of its own, which begins empty.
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
  // Returns the paired value with its new number.
  const GameServerMessage::PropCoupleInfo& SetPair(int32_t type, int32_t value);

 private:
  struct Loaded {
    std::any state;
    std::string (*write)(const std::any& state) = nullptr;
  };

  std::string SavedAs(const wire::Schema& schema) const;

  mutable std::map<const wire::Schema*, Loaded> states;
};

// The entry of a list that has this number in this field. Without one it begins at the end.
template <class List, class Field, class Id>
auto& FindOrAdd(List& list, Field field, const Id& id) {
  for (auto& entry : list)
    if (entry.*field == id) return entry;
  auto& entry = list.emplace_back();
  entry.*field = id;
  return entry;
}

// A new player with what the tables give at that point.
Player NewPlayer(const CsvManager& tables, const GameServerMessage::TosSetChar& wish,
                 Progress progress, int now);

// At least so many of an item, for whoever is made ready to play.
void Bring(Player& player, int32_t id, int32_t count);

// A new piece, which is in no bag yet. How far it can be enhanced, its holes and its extra
// properties are drawn, so no two are alike.
GameServerMessage::EquipInfo MakeEquip(const CsvManager& tables, Player& player,
                                       const struct Inventory& kind);
GameServerMessage::MagicWeaponInfo MakeTreasure(const CsvManager& tables, Player& player,
                                                int32_t id);

// A character of that level, who wears the best that he can. He takes the next place of the party.
GameServerMessage::CharTotalData NewCharacter(const CsvManager& tables, Player& player,
                                              int32_t hero, int32_t level);

// The combat stats of a character, from its level, its realm and what it wears.
BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const GameServerMessage::CharTotalData& character);
// The one number that sums them up.
int64_t PowerOf(const CsvManager& tables, const BattleProperty& stats);
// What the simulator of fights needs to know of a character.
Shared<CharacterData> Fighter(const CsvManager& tables, const Player& player,
                              const GameServerMessage::CharTotalData& character);
// What a drop box gives this time.
std::vector<GameServerMessage::ItemInfo> Draw(const CsvManager& tables, Dice& dice,
                                              int32_t dropBox);
// One more of its kind.
void AddUp(std::vector<GameServerMessage::ItemInfo>& sums, const GameServerMessage::ItemInfo& item);
// All of them, as the server tells them.
GameServerMessage::TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats);
