#pragma once

#include <cstdint>

// LoverData::relaTionLv says whether a couple is married.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// In a LoverEvent, `eventType` is a Type: it says what a couple does. `flagParam` is a Stage: it
// says whether the couple has begun this, cancelled it or done it.
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent

// Parts of a character that have changed, in TocActorCharSingle::types. Art means a skill.
namespace CharacterPart {
enum : int32_t { Main = 1, Gear, Art, Exp, TreasureExp, Level, TreasureLevel, ArtPoints };
}

// TosUpdateJiaYuanInfo::type says which information about the player's home the client requests.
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

// If a TocUpdateMapInfo has the type BooksLearned, it lists the skills that the player has ever
// learned from books, each with the highest level that he has reached. If he has forgotten a skill,
// it costs less to learn it again up to this level.
namespace CountsOf {
enum : int32_t { BooksLearned = 1 };
}  // namespace CountsOf

// Why the player can't enter the game (TocEnterGame::errCode). For other codes, see errorCodeData.
namespace EnterRefusal {
enum : int32_t { LoginIsOver = 5, NoCharacter };
}

// The values of TocActorMultipleInstanceData::activeType. With States, the message contains only
// the states of dungeons. With OpenOnes, it also says which dungeons are open.
namespace DungeonNews {
enum : int32_t { States, OpenOnes };
}

// CastleInfo::openFlag: whether the player sees a place on the world map, and can enter it.
namespace PlaceState {
enum : int32_t { Hidden, Locked, Open };
}

// The state of a cell in a ruin, in TileInfo::state:
//
//   Done      the player has explored it, but may still see an empty chest there
//   Gone      nothing is left there
//   Appeared  it was hidden at first, and now the player can explore it
namespace TileState {
enum : int32_t { Untouched, Done, Gone, Appeared };
}

// What a member of an expedition has done. The eye is the center of a magic formation.
namespace ExpeditionEvent {
enum : int32_t { Attack = 1, TakeEye, ChooseEffect };
}

// The offices that immortals hold in palaces, from the highest to the lowest.
namespace PostLevel {
enum Type : int32_t { LordOfCourt = 1, LordOfWorld, LordOfPalace, LeftGuardian, RightGuardian };
}
constexpr int32_t payTakenToday = 126;  // its PropCoupleInfo is 1 after today's pay is taken

// Whether the office holders in a TocUpdateXianZhiInfos replace the client's list or extend it.
namespace PostNews {
enum : int32_t { More, Anew };
}

// DuJieRoundInfo::bXinmoStartFlag says whether a demon takes control of the player or leaves him.
namespace HeartDemon {
enum : int32_t { TakesHim = 1, LeavesHim };
}

// A riddle at the temple fair. A player grabs it before he solves it, so that nobody else does.
namespace RiddleState {
enum : int32_t { Free, Grabbed, Solved };
}

// The player can bet on one of three bulls. A PropCoupleInfo with the proType `pair` contains his
// bet: its proNum is the number of his bull (1 to 3), or `raced` after the race.
namespace BullRace {
constexpr int32_t pair = 95, raced = 100;
constexpr int32_t bulls = 3, segments = 10;
}  // namespace BullRace

// The player makes a wish at his wishing tree while it is bare, and picks a fruit when it is ripe.
namespace TreeState {
enum : int32_t { Bare, Growing, Ripe = 3 };
}

// The steps of making a river lantern. At numbers between them, the player waits for the next step.
namespace LanternStep {
enum : int32_t { Tray, Frame = 2, Finishing = 4, Wish = 6, Float, Done };
}

// In TocDongfuDunWu::result: how much an epiphany has shortened the player's study in seclusion.
namespace Epiphany {
enum : int32_t { Nothing, Progress, GreatProgress };
}

// TosHuaiYunShenQiCheck::index says how a doctor examines a pregnant wife. The value Midwife has
// another purpose: with it, the player hires a midwife for the birth.
namespace Examination {
enum Type : int32_t { Nothing, Look, Listen, Ask, Midwife, FeelPulse };
}
