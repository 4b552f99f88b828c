#pragma once

#include "engine/Shared.h"
#include "player/records/BattleProperty.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/dungeon.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "protocol/welfare.h"

class CharacterData;
class CsvManager;
class Dice;

// What the server keeps of a player, in memory and in a file.
struct Player : wire::Message {
  Maybe<GameServerMessage::RoleInfo> role;     // who he is
  Maybe<GameServerMessage::ActorProps> props;  // his values, which also fill the role as he enters
  std::vector<GameServerMessage::CharTotalData> chars;  // the main character comes first
  Maybe<GameServerMessage::TocPackageAll> bags;
  int64_t lastItem{};  // the index that the newest item got
  std::vector<GameServerMessage::TaskInfo> tasks;
  std::vector<GameServerMessage::ShopInfo> shop;
  std::vector<GameServerMessage::BoxInfo> boxes;
  std::vector<GameServerMessage::PropCoupleInfo> pairs;
  std::vector<GameServerMessage::YinDaoData> guide;  // only what he has done
  std::vector<GameServerMessage::FriendInfo> friends;
  int32_t fightReward{};  // the combat point of a fight that he won and has not been paid for
  std::vector<GameServerMessage::EquipSellSetData> sellSet;  // what is sold as he finds it
  int32_t lastSeen{};
  std::vector<GameServerMessage::DressInfo> costumes, titles;
  std::vector<GameServerMessage::PackageItemInfo> pills;  // swallowed: in all, and this week
  static const wire::Schema schema;
};

// How far a player has come who is made ready to play.
enum class Progress { Beginner, Middle, End };

// A new player with what the tables give at that point.
Player NewPlayer(const CsvManager& tables, const GameServerMessage::TosSetChar& wish,
                 Progress progress, int now);

// A new piece, which is in no bag yet.
GameServerMessage::EquipInfo MakeEquip(Player& player, const struct Inventory& kind);
GameServerMessage::MagicWeaponInfo MakeTreasure(Player& player, int32_t id);

// The combat stats of a character, from its level, its realm and what it wears.
BattleProperty StatsOf(const CsvManager& tables, const Player& player,
                       const GameServerMessage::CharTotalData& character);
// What the simulator of fights needs to know of a character.
Shared<CharacterData> Fighter(const CsvManager& tables, const Player& player,
                              const GameServerMessage::CharTotalData& character);
// What a drop box gives this time.
std::vector<GameServerMessage::ItemInfo> Draw(const CsvManager& tables, Dice& dice,
                                              int32_t dropBox);
// All of them, as the server tells them.
GameServerMessage::TocActorCombatProps ToMessage(int32_t charIndex, const BattleProperty& stats);

// Copies the fields that both messages have.
void CopySame(const wire::Schema& from, const void* source, const wire::Schema& to, void* target);
template <class From, class To>
void CopySame(const From& source, To& target) {
  CopySame(From::schema, &source, To::schema, &target);
}
