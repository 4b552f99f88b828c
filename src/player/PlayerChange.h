#pragma once

// What changed in the player's state, for the panels that show it and the red dots that depend on
// it: UpdateOn({PlayerChange::Bag}).
//
// Single values have their own events: the CmdPropType of a property, such as VQPROPTYPE_POWER, and
// the PropCouple of a paired value. These come once the whole message is stored.
enum class PlayerChange {
  Reset,       // the role is gone
  Title,       // the basics: name, level, experience, realm, money, main character
  Tips,        // mail that is unread, tasks that wait for their reward
  Bag,         // the content of any bag
  Storehouse,  // the content of the storehouse, or a move between it and the bag
  Level,       // of any character
  Characters,  // any character: its level, what it wears, its abilities
  Skills,      // the skills of any character
  Combat,      // combat stats of any character
  Tasks,
  YinDao,  // steps of the guide

  // Growth
  Tribulation,
  StrangeArts,
  DharmaBody,
  Treasures,  // ancient treasures
  Copybooks,  // 天书奇谈
  Elixirs,    // how many were swallowed, and which heavenly books were read

  // Fights
  Fuben,      // dungeons for one
  Duoren,     // dungeons for several
  Challenge,  // towers
  Bosses,
  Gate,  // the golden-core gate
  Quiz,  // the questions of the day and their answers
  Inn,
  Arena,  // the contest with other servers

  // Places
  Castles,  // of the world map
  Ruins,    // the team that goes there, and where the player stands in one
  Home,     // garden, furnaces, recipes, debts, bed, servant, zither, furniture
  Cave,     // its studies
  Palace,

  // Among others
  Friends,  // and who is blocked
  FriendRequests,
  ShiTu,  // master and apprentice
  Sect,   // the player's own, and the list of those that he may join
  Pavilion,
  Couple,
  Child,

  // Trade
  Purchases,  // how often each offer was bought
  Chests,
};

// The paired values, named like the fields that keep them: PropCouple::zhanLingLv.
enum class PropCouple {
#define PAIR(type, value) value = type,
#include "player/state/pairs.inc"
#undef PAIR
  menPaiFenglu = 25,  // bGetMenPaiFenglu
  trialFloors = 111,  // wujinlianyufloors; 112 to 114 belong to it, too
  trialReward = 115,  // wujinlianyuRewardFlag
};
