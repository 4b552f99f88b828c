#pragma once

#include <cstdint>

// Values of `systemType`, a field of each chat message that says what kind of message it is.

// Messages of players. Words are plain text. The last four types contain a link that other players
// can tap: to a team, to a boss that the sender needs help with, to an item, or to an invitation to
// stargazing.
namespace ChatLine {
enum : int32_t { Words, RuinsTeam, TeamCall = 112, BossCall, ItemLink = 115, StarsCall };
}

// Announcements of the server, which scroll along the top of every player's screen. The number is
// also the id of the text in the table paoMaDengData.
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
