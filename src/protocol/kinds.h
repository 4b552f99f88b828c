#pragma once

#include <cstdint>

// Names for the numbers in messages that stand for types, states and parts of things. For example,
// a TileInfo with `state` = TileState::Gone is about a cell that has disappeared. Client and server
// use them. The numbers that say what a request is for are in operations.h.

// Values of LoverData::relaTionLv: the relation of a couple.
namespace Couple {
enum Relation : int32_t { None, Lovers, Married };
}

// Values of LoverEvent, an entry in the history of a couple: what the two have done (`eventType`),
// and whether they have begun, cancelled or completed it (`flagParam`).
namespace CoupleEvent {
enum Type : int32_t { FellInLove = 1, Wed, Outing = 5, Poem, Rite, SweetTalk };
enum Stage : int32_t { Begun, Cancelled, Done };
}  // namespace CoupleEvent

// Values of TocActorCharSingle::types: the parts of a character that have changed. Art stands for
// one of his skills, and ArtPoints for the points with which he learns skills.
namespace CharacterPart {
enum : int32_t { Main = 1, Gear, Art, Exp, TreasureExp, Level, TreasureLevel, ArtPoints };
}

// Values of TocUpdateJiaYuanInfo::type: the part of the player's home that the message contains.
// Debts are the contributions that he owes his sect for lessons.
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
// The highest level that the player has ever reached in each skill of the heavenly books. Up to
// there, he pays less to learn the skill again.
enum : int32_t { BooksLearned = 1 };
}  // namespace CountsOf

// Values of TocEnterGame::errCode: why the player can't enter the game. After LoginIsOver he must
// log in again, and after NoCharacter he creates a character. The table errorCodeData has further
// reasons.
namespace EnterRefusal {
enum : int32_t { LoginIsOver = 5, NoCharacter };
}

// Values of TocActorMultipleInstanceData::activeType. The message always says what the player has
// done in dungeons for teams. With OpenOnes it also lists the dungeons that are open to him.
namespace DungeonNews {
enum : int32_t { States, OpenOnes };
}

// Values of CastleInfo::openFlag: whether the player sees a place of the world map, and whether he
// can go there.
namespace PlaceState {
enum : int32_t { Hidden, Locked, Open };
}

// Values of TileInfo::state: the state of a cell in a ruin. Appeared means that the cell was hidden
// at first.
namespace TileState {
enum : int32_t { Untouched, Done, Gone, Appeared };
}

// Values of RoomYiJiEvent::eventType: what a member of an expedition has done. The eye is the
// center of a magic formation. The member who takes it chooses the effect of the formation.
namespace ExpeditionEvent {
enum : int32_t { Attack = 1, TakeEye, ChooseEffect };
}

// Values of XianZhiInfo::lv: the offices that immortals hold in palaces, beginning with the
// highest.
namespace PostLevel {
enum Type : int32_t { LordOfCourt = 1, LordOfRealm, LordOfPalace, LeftGuardian, RightGuardian };
}
constexpr int32_t payOfPost = 126;  // a paired value: 1 if the player has taken today's pay

// Values of TocUpdateXianZhiInfos::updateType. The message lists immortals who hold offices in
// palaces. With More, the client adds them to those that it knows. With Anew, they replace all that
// it knows.
namespace PostNews {
enum : int32_t { More, Anew };
}

// Values of DuJieRoundInfo::bXinmoStartFlag. During a tribulation the player's heart demon can take
// control of him. Until it leaves him some lightning bolts later, he can't use his equipment.
namespace HeartDemon {
enum : int32_t { TakesHim = 1, LeavesHim };
}

// Values of DengMiInfo::state: the state of a riddle at the temple fair. Only the player who has
// grabbed a riddle can solve it.
namespace RiddleState {
enum : int32_t { Free, Grabbed, Solved };
}

// The bull race at the temple fair. The player's paired value number 95 (`pair`) tells which of the
// three bulls he has bet on, or is 100 (`raced`) when the race is over. The server sends how long
// each bull takes for each of the ten segments of the track.
namespace BullRace {
constexpr int32_t pair = 95, raced = 100;
constexpr int32_t bulls = 3, segments = 10;
}  // namespace BullRace

// The state of the player's wishing tree. He can make a wish while the tree is bare, and pick the
// reward when it is ripe.
namespace TreeState {
enum : int32_t { Bare, Growing, Ripe = 3 };
}

// The steps of making a river lantern (a paired value of the player). The numbers between two
// steps, such as 1 and 3, mean that he is waiting for the next step.
namespace LanternStep {
enum : int32_t { Tray, Frame = 2, Finishing = 4, Wish = 6, Float, Done };
}

// Values of TocDongfuDunWu::result. During a retreat the player can seek an epiphany. Progress and
// GreatProgress shorten the retreat by some hours.
namespace Epiphany {
enum : int32_t { Nothing, Progress, GreatProgress };
}

// Values of TosHuaiYunShenQiCheck::index: how the doctor examines a pregnant wife. With Midwife,
// the player hires a midwife instead.
namespace Examination {
enum Type : int32_t { Nothing, Look, Listen, Ask, Midwife, FeelPulse };
}
