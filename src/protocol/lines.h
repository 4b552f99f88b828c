#pragma once

#include <cstdint>

// Types of messages that players write. All except Words contain a link, for example to an item.
namespace ChatLine {
enum : int32_t { Words, RuinsTeam, TeamCall = 112, BossCall, ItemLink = 115, StarsCall };
}

// Announcements by the server. The number is the id of the text in the table paoMaDengData.
enum class Announcement : int32_t {
  BossBeaten = 101,
  MonsterCame,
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
