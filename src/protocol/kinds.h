#pragma once

#include <cstdint>

// Some messages tell with a bare number what kind of a thing it is, how it stands, or which part of
// it they bring. Client and server share its meanings. What is asked for stands in operations.h.

// LoverData: how the player stands with whom he loves.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// LoverEvent: what the two did, and how far they came with it.
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent

// TocActorCharSingle: what has changed of a character.
namespace CharacterPart {
enum : int32_t { Main = 1, Gear, Art, Exp, TreasureExp, Level, TreasureLevel, ArtPoints };
}

// TocUpdateJiaYuanInfo: the part of the home, or all of it.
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

// TocUpdateMapInfo: which counts of the player it brings.
namespace CountsOf {
enum : int32_t { BooksLearned = 1 };
}

// TocEnterGame: why he may not enter, besides what errorCodeData knows.
namespace EnterRefusal {
enum : int32_t { LoginIsOver = 5, NoCharacter };
}

// TocActorMultipleInstanceData: how the dungeons for teams stand, and which are open besides.
namespace DungeonNews {
enum : int32_t { States, OpenOnes };
}

// CastleInfo: a place of the world map.
namespace PlaceState {
enum : int32_t { Hidden, Locked, Open };
}

// TileInfo: a place in a ruin. Some come into sight only by what happens elsewhere.
namespace TileState {
enum : int32_t { Untouched, Done, Gone, Appeared };
}

// YiJiEvent: what a member of an expedition did.
namespace ExpeditionEvent {
enum : int32_t { Attack = 1, TakeEye, ChooseEffect };
}

// XianZhiInfo: the posts of the immortals, from the highest.
namespace PostLevel {
enum Type : int32_t { LordOfCourt = 1, LordOfRealm, LordOfPalace, LeftGuardian, RightGuardian };
}
constexpr int32_t payOfPost = 126;  // a paired value: 1 once today's is taken

// TocUpdateXianZhiInfos: more of them, or all anew.
namespace PostNews {
enum : int32_t { More, Anew };
}

// A bolt of the tribulation: the demon of the heart.
namespace HeartDemon {
enum : int32_t { TakesHim = 1, LeavesHim };
}

// DengMiInfo: the riddles of the temple fair.
namespace RiddleState {
enum : int32_t { Free, Grabbed, Solved };
}

// The race of the bulls: a paired value is the one that the player backs, from 1, and this
// afterwards. A race is told by the times of each bull for each segment.
namespace BullRace {
constexpr int32_t pair = 95, raced = 100;
constexpr int32_t bulls = 3, segments = 10;
}  // namespace BullRace

// The wishing tree.
namespace TreeState {
enum : int32_t { Bare, Growing, Ripe = 3 };
}

// How far the player's river lantern is. What lies between takes its time.
namespace LanternStep {
enum : int32_t { Tray, Frame = 2, Finishing = 4, Wish = 6, Float, Done };
}

// TocDongfuDunWu: what an epiphany brings to a retreat.
namespace Epiphany {
enum : int32_t { Nothing, Progress, GreatProgress };
}

// TosHuaiYunShenQiCheck: how the doctor looks at her, or the midwife who is called.
namespace Examination {
enum Type : int32_t { Nothing, Look, Listen, Ask, Midwife, FeelPulse };
}
