#pragma once

// Events about changes of the player's state. A panel that observes one is redrawn:
//
//   UpdateOn({PlayerChange::Bag});
enum class PlayerChange {
  Reset,       // the player has left his role, and its data is deleted
  Title,       // the basics: name, level, experience, realm, money, main character
  Tips,        // unread mails and private chats, tasks whose reward is ready
  Bag,         // the content of any bag
  Storehouse,  // the content of the storehouse, or a move between it and the bag
  Level,       // of any character
  Characters,  // any character: its level, what it wears, its abilities
  Skills,      // the skills of any character
  Combat,      // combat stats of any character
  Tasks,
  YinDao,  // steps of the tutorial

  // Growth
  Tribulation,
  StrangeArts,
  DharmaBody,
  Treasures,  // ancient treasures
  Copybooks,  // 天书奇谈
  Elixirs,    // which elixirs were taken, and which skills of heavenly books were ever learned

  // Fights
  Fuben,      // dungeons for one
  Duoren,     // dungeons for several
  Challenge,  // towers
  Bosses,
  Gate,  // the golden-core gate
  Quiz,  // the questions of the daily quiz and the player's answers
  Inn,
  Arena,  // the ranking (FengShenBang)

  // Places
  Castles,  // of the world map
  Ruins,    // the player's team in the ruins, and his position there
  Home,     // garden, furnaces, recipes, debts, bed, servant, zither, furniture
  Cave,     // the subjects that are studied there
  Palace,

  // Other players
  Friends,  // also the blocked players
  FriendRequests,
  ShiTu,  // master and apprentice
  Sect,   // the player's own sect, and the list of sects that he can join
  Pavilion,
  Couple,
  Child,

  // Trade
  Purchases,  // how often each offer was bought
  Chests,
};

// The server sends some values as two numbers: a type and the value. These are the types whose
// values have their own fields. For all other types, see PlayerPairs::ValueOf.
enum class PropCouple {
#define PAIR(type, value) value = type,
#include "player/state/pairs.inc"
#undef PAIR
  menPaiFenglu = 25,  // bGetMenPaiFenglu
  trialFloors = 111,  // wujinlianyufloors; 112 to 114 belong to it, too
  trialReward = 115,  // wujinlianyuRewardFlag
};
