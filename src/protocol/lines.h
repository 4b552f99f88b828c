#pragma once

#include <cstdint>

// The systemType of a chat message.

// Messages of players. TeamCall, BossCall, ItemLink and StarsCall contain a link: to a team, to a
// boss, to an item, or to an invitation to stargazing.
namespace ChatLine {
enum : int32_t { Words, RuinsTeam, TeamCall = 112, BossCall, ItemLink = 115, StarsCall };
}

// Announcements of the server, which scroll along the top of every player's screen. The table
// paoMaDengData has the texts.
enum class Announcement : int32_t {
  BossBeaten = 101,
  DemonCame,
  RareFind,
  FieldBossCame,
  DuelWon,
  Breakthrough,
  ServerCloses,
  Tribulation,
  LuckyFind,
  WishGranted,
  BossSlain,
  Wedding = 113,
  NewPupil,
  PostWon
};
