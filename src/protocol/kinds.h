#pragma once

#include <cstdint>

// Names for the bare numbers in messages that say which kind of a thing is told, which state or
// which part. Client and server share them. The numbers of requests are in operations.h.

// LoverData: the relation of the couple.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// LoverEvent: what the couple did, and whether it was only begun, cancelled or done.
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent

// TocActorCharSingle: the parts of a character that have changed.
namespace CharacterPart {
enum : int32_t { Main = 1, Gear, Art, Exp, TreasureExp, Level, TreasureLevel, ArtPoints };
}

// TocUpdateJiaYuanInfo: which part of the home the message tells.
enum class HomePart : int32_t {
  Garden = 1,
  Furnace,
  Recipes = 5,
  Debts,
  Bed,
  Servant,
  Zither,
  Furniture,
  All = 101
};

// TocUpdateMapInfo: what the message counts.
namespace CountsOf {
enum : int32_t { BooksLearned = 1 };  // the highest level ever learned of each heavenly art
}

// TocEnterGame: why the player may not enter the game. errorCodeData has further reasons.
namespace EnterRefusal {
enum : int32_t { LoginIsOver = 5, NoCharacter };
}

// TocActorMultipleInstanceData: the message always has the states of dungeons for teams. OpenOnes
// says that it also lists those that are open.
namespace DungeonNews {
enum : int32_t { States, OpenOnes };
}

// CastleInfo: whether a place of the world map is open to the player.
namespace PlaceState {
enum : int32_t { Hidden, Locked, Open };
}

// TileInfo: the state of a cell in a ruin. An Appeared cell was hidden before.
namespace TileState {
enum : int32_t { Untouched, Done, Gone, Appeared };
}

// YiJiEvent: what a member of an expedition did.
namespace ExpeditionEvent {
enum : int32_t { Attack = 1, TakeEye, ChooseEffect };
}

// XianZhiInfo: the posts of the immortals, beginning with the highest.
namespace PostLevel {
enum Type : int32_t { LordOfCourt = 1, LordOfRealm, LordOfPalace, LeftGuardian, RightGuardian };
}
constexpr int32_t payOfPost = 126;  // a paired value: 1 when the player has taken today's pay

// TocUpdateXianZhiInfos: whether these posts are added to the known ones, or replace them all.
namespace PostNews {
enum : int32_t { More, Anew };
}

// DuJieRoundInfo: the demon of the heart takes control of the player with this bolt, or loses it.
namespace HeartDemon {
enum : int32_t { TakesHim = 1, LeavesHim };
}

// DengMiInfo: the state of a riddle at the temple fair.
namespace RiddleState {
enum : int32_t { Free, Grabbed, Solved };
}

// The race of the bulls. A paired value holds the bull that the player backs, from 1, and `raced`
// after the race. The server tells the time that each bull takes for each segment of the track.
namespace BullRace {
constexpr int32_t pair = 95, raced = 100;
constexpr int32_t bulls = 3, segments = 10;
}  // namespace BullRace

// The state of a wish on the wishing tree.
namespace TreeState {
enum : int32_t { Bare, Growing, Ripe = 3 };
}

// How far the player's river lantern is. At the numbers between he waits until the lantern is ready
// for the next step.
namespace LanternStep {
enum : int32_t { Tray, Frame = 2, Finishing = 4, Wish = 6, Float, Done };
}

// TocDongfuDunWu: what the player gains when he tries for an epiphany during his retreat.
namespace Epiphany {
enum : int32_t { Nothing, Progress, GreatProgress };
}

// TosHuaiYunShenQiCheck: how the doctor examines the pregnant wife. Midwife hires one instead.
namespace Examination {
enum Type : int32_t { Nothing, Look, Listen, Ask, Midwife, FeelPulse };
}
