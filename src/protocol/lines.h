#pragma once

#include <cstdint>

// The systemType of a line in the chat: what it is besides words.

// Most have a link that leads to a team, to a boss, to a piece, or to the stars.
namespace ChatLine {
enum : int32_t { Words, RuinsTeam, TeamCall = 112, BossCall, ItemLink = 115, StarsCall };
}

// The bar below everybody's status bar tells those of the server, by the templates of
// paoMaDengData.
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
