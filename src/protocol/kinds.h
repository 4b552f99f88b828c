#pragma once

#include <cstdint>

// Names for numbers in messages that stand for types, states and parts of things. Client and server
// use them. operations.h has the numbers that say what a request is for.

// LoverData: the relation of a couple.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// LoverEvent: what a couple has done (eventType), and whether it was begun, cancelled or completed
// (flagParam).
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent

// TocActorCharSingle: the parts of a character that have changed.
namespace CharacterPart {
enum : int32_t { Main = 1, Gear, Art, Exp, TreasureExp, Level, TreasureLevel, ArtPoints };
}

// TocUpdateJiaYuanInfo: the part of the player's home that the message contains.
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

// TocUpdateMapInfo: what the numbers in the message stand for.
namespace CountsOf {
// The highest level that the player ever had in each skill of the heavenly books.
enum : int32_t { BooksLearned = 1 };
}  // namespace CountsOf

// TocEnterGame: why the player can't enter the game. The table errorCodeData has further reasons.
namespace EnterRefusal {
enum : int32_t { LoginIsOver = 5, NoCharacter };
}

// TocActorMultipleInstanceData: the message always contains what the player has done in dungeons
// for teams. With OpenOnes it also lists the dungeons that are open.
namespace DungeonNews {
enum : int32_t { States, OpenOnes };
}

// CastleInfo: whether a place of the world map is open to the player.
namespace PlaceState {
enum : int32_t { Hidden, Locked, Open };
}

// TileInfo: the state of a cell in a ruin. Appeared means that the cell was hidden before.
namespace TileState {
enum : int32_t { Untouched, Done, Gone, Appeared };
}

// RoomYiJiEvent: what a member of an expedition has done. The eye is the center of a magic
// formation, and the member who takes it chooses its effect.
namespace ExpeditionEvent {
enum : int32_t { Attack = 1, TakeEye, ChooseEffect };
}

// XianZhiInfo: the posts in the palaces of the immortals, beginning with the highest.
namespace PostLevel {
enum Type : int32_t { LordOfCourt = 1, LordOfRealm, LordOfPalace, LeftGuardian, RightGuardian };
}
constexpr int32_t payOfPost = 126;  // a paired value: 1 if the player has taken today's pay

// TocUpdateXianZhiInfos: whether the posts in the message are added to the known ones or replace
// all of them.
namespace PostNews {
enum : int32_t { More, Anew };
}

// DuJieRoundInfo: with this lightning bolt the heart demon takes control of the player, or loses
// it. In between he can't use his equipment.
namespace HeartDemon {
enum : int32_t { TakesHim = 1, LeavesHim };
}

// DengMiInfo: the state of a riddle at the temple fair.
namespace RiddleState {
enum : int32_t { Free, Grabbed, Solved };
}

// The bull race at the temple fair. The paired value `pair` is the number of the bull that the
// player bets on, from 1, or `raced` after the race. The server sends how long each bull takes for
// each segment of the track.
namespace BullRace {
constexpr int32_t pair = 95, raced = 100;
constexpr int32_t bulls = 3, segments = 10;
}  // namespace BullRace

// The state of the player's wish on the wishing tree.
namespace TreeState {
enum : int32_t { Bare, Growing, Ripe = 3 };
}

// The steps of making a river lantern. The numbers between two steps mean that the player is
// waiting for the next step.
namespace LanternStep {
enum : int32_t { Tray, Frame = 2, Finishing = 4, Wish = 6, Float, Done };
}

// TocDongfuDunWu: the result when the player seeks an epiphany during a retreat, which shortens the
// retreat.
namespace Epiphany {
enum : int32_t { Nothing, Progress, GreatProgress };
}

// TosHuaiYunShenQiCheck: how the doctor examines the wife. With Midwife the player hires a midwife
// instead.
namespace Examination {
enum Type : int32_t { Nothing, Look, Listen, Ask, Midwife, FeelPulse };
}
