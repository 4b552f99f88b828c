#pragma once

#include <cstdint>

// Names for the numbers in messages that stand for types and states, such as TileState::Gone.

// The relation of a couple, in LoverData::relaTionLv.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// What a couple has done together (LoverEvent::eventType), and whether they have completed it
// (flagParam).
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent

// The parts of a character that have changed, in TocActorCharSingle::types. Art means a skill.
namespace CharacterPart {
enum : int32_t { Main = 1, Gear, Art, Exp, TreasureExp, Level, TreasureLevel, ArtPoints };
}

// The parts of the player's home, in TosUpdateJiaYuanInfo::type.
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

// What the numbers in the message TocUpdateMapInfo count.
namespace CountsOf {
// The highest level ever reached in each heavenly book. Learning up to this level again costs less.
enum : int32_t { BooksLearned = 1 };
}  // namespace CountsOf

// Why the player can't enter the game, in TocEnterGame::errCode. errorCodeData has further reasons.
namespace EnterRefusal {
enum : int32_t { LoginIsOver = 5, NoCharacter };
}

// Whether a TocActorMultipleInstanceData also lists the dungeons that are open to the player.
namespace DungeonNews {
enum : int32_t { States, OpenOnes };
}

// Whether the player can see and enter a place of the world map, in CastleInfo::openFlag.
namespace PlaceState {
enum : int32_t { Hidden, Locked, Open };
}

// The state of a cell in a ruin, in TileInfo::state. Appeared means that it was hidden before.
namespace TileState {
enum : int32_t { Untouched, Done, Gone, Appeared };
}

// What a member of an expedition has done. The eye is the center of a magic formation.
namespace ExpeditionEvent {
enum : int32_t { Attack = 1, TakeEye, ChooseEffect };
}

// The offices that immortals hold in palaces, from the highest to the lowest.
namespace PostLevel {
enum Type : int32_t { LordOfCourt = 1, LordOfRealm, LordOfPalace, LeftGuardian, RightGuardian };
}
constexpr int32_t payOfPost = 126;  // its PropCoupleInfo is 1 after today's pay is taken

// Whether a message adds to the known holders of offices in palaces, or replaces them (Anew).
namespace PostNews {
enum : int32_t { More, Anew };
}

// What the player's heart demon does during a tribulation, in DuJieRoundInfo::bXinmoStartFlag.
namespace HeartDemon {
enum : int32_t { TakesHim = 1, LeavesHim };
}

// The state of a riddle at the temple fair, in DengMiInfo::state. Only a grabbed one can be solved.
namespace RiddleState {
enum : int32_t { Free, Grabbed, Solved };
}

// The player's bull is in a PropCoupleInfo of the type `pair`, and after the race of the type
// `raced`.
namespace BullRace {
constexpr int32_t pair = 95, raced = 100;
constexpr int32_t bulls = 3, segments = 10;
}  // namespace BullRace

// The state of the player's wishing tree. He makes a wish while it is bare.
namespace TreeState {
enum : int32_t { Bare, Growing, Ripe = 3 };
}

// The steps of making a river lantern. Numbers in between mean waiting for the next step.
namespace LanternStep {
enum : int32_t { Tray, Frame = 2, Finishing = 4, Wish = 6, Float, Done };
}

// How much an epiphany has shortened the player's secluded study, in TocDongfuDunWu::result.
namespace Epiphany {
enum : int32_t { Nothing, Progress, GreatProgress };
}

// How a doctor examines a pregnant wife. Midwife means that the player hires a midwife instead.
namespace Examination {
enum Type : int32_t { Nothing, Look, Listen, Ask, Midwife, FeelPulse };
}
