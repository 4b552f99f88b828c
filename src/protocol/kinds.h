#pragma once

#include <cstdint>

// Names for the numbers in messages that stand for types and states, such as TileState::Gone.

// Values of LoverData::relaTionLv: the relation of a couple.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// Values of LoverEvent: what a couple has done (`eventType`), and how far (`flagParam`).
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent

// Values of TocActorCharSingle::types: the parts of a character that have changed. Art means a
// skill.
namespace CharacterPart {
enum : int32_t { Main = 1, Gear, Art, Exp, TreasureExp, Level, TreasureLevel, ArtPoints };
}

// Values of TocUpdateJiaYuanInfo::type: the part of the player's home in the message.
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

// Values of TocUpdateMapInfo::type: what the numbers in the message count.
namespace CountsOf {
// The highest level ever reached in each heavenly book. Learning it again costs less.
enum : int32_t { BooksLearned = 1 };
}  // namespace CountsOf

// Values of TocEnterGame::errCode: why the player can't enter the game. errorCodeData has more.
namespace EnterRefusal {
enum : int32_t { LoginIsOver = 5, NoCharacter };
}

// Values of TocActorMultipleInstanceData::activeType. OpenOnes also lists the dungeons open to the
// player.
namespace DungeonNews {
enum : int32_t { States, OpenOnes };
}

// Values of CastleInfo::openFlag: whether the player can see and enter a place of the map.
namespace PlaceState {
enum : int32_t { Hidden, Locked, Open };
}

// Values of TileInfo::state, for a cell in a ruin. Appeared means that it was hidden before.
namespace TileState {
enum : int32_t { Untouched, Done, Gone, Appeared };
}

// Values of RoomYiJiEvent::eventType. The eye is the center of a magic formation.
namespace ExpeditionEvent {
enum : int32_t { Attack = 1, TakeEye, ChooseEffect };
}

// Values of XianZhiInfo::lv: the offices that immortals hold in palaces, beginning with the
// highest.
namespace PostLevel {
enum Type : int32_t { LordOfCourt = 1, LordOfRealm, LordOfPalace, LeftGuardian, RightGuardian };
}
constexpr int32_t payOfPost = 126;  // a paired value: 1 if the player has taken today's pay

// Values of TocUpdateXianZhiInfos::updateType. Anew replaces the list of office holders, More
// extends it.
namespace PostNews {
enum : int32_t { More, Anew };
}

// Values of DuJieRoundInfo::bXinmoStartFlag. The heart demon keeps the player from using his
// equipment.
namespace HeartDemon {
enum : int32_t { TakesHim = 1, LeavesHim };
}

// Values of DengMiInfo::state. A player must grab a riddle before he can solve it.
namespace RiddleState {
enum : int32_t { Free, Grabbed, Solved };
}

// The bull race at the temple fair. The paired value `pair` is the player's bull, or `raced`
// afterwards.
namespace BullRace {
constexpr int32_t pair = 95, raced = 100;
constexpr int32_t bulls = 3, segments = 10;
}  // namespace BullRace

// The state of the player's wishing tree. He wishes while it is bare, and picks when ripe.
namespace TreeState {
enum : int32_t { Bare, Growing, Ripe = 3 };
}

// The steps of making a river lantern. Numbers in between mean waiting for the next step.
namespace LanternStep {
enum : int32_t { Tray, Frame = 2, Finishing = 4, Wish = 6, Float, Done };
}

// Values of TocDongfuDunWu::result: how much an epiphany has shortened the player's retreat.
namespace Epiphany {
enum : int32_t { Nothing, Progress, GreatProgress };
}

// Values of TosHuaiYunShenQiCheck::index: a doctor's examination of a pregnant wife, or hiring a
// midwife.
namespace Examination {
enum Type : int32_t { Nothing, Look, Listen, Ask, Midwife, FeelPulse };
}
