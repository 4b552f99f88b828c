#pragma once

#include <cstdint>

// The systemType of a chat message.

// Messages of players. TeamCall, BossCall, ItemLink and StarsCall come with a link: to the team, to
// the boss, to the item that is shown, or to gazing at the stars together.
namespace ChatLine {
enum : int32_t { Words, RuinsTeam, TeamCall = 112, BossCall, ItemLink = 115, StarsCall };
}

// Announcements of the server, which run along a bar at the top of every player's screen. The table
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
