#pragma once

#include <cstdint>

// The types of chat messages, in the field `systemType`.

// Messages of players. All types except Words contain a link, for example to an item.
namespace ChatLine {
enum : int32_t { Words, RuinsTeam, TeamCall = 112, BossCall, ItemLink = 115, StarsCall };
}

// Announcements of the server. The number is the id of the text in paoMaDengData.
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
