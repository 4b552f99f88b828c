#pragma once

#include <cstdint>

// Names for numbers in requests, such as GardenOp::Harvest.

// What the player asks an NPC of the world map to do, in TosCastleNpcOP::opType. With DrawBlood, he
// buys a blood stone, and with TakeRarePiece, he exchanges equipment for other items.
namespace PeopleOp {
enum : int32_t {
  GiveTask = 1,
  EndTask,
  TradeExp,
  DrawBlood = 7,
  TakeRarePiece,
  TradeCoins,
  BringBadLuck,
  DrawDragonBlood,
  ForgeRebirth,
  ChangeRealm,
  ChangeWorld,
  TakeApart,
  TurnSoul
};
// The NPC who takes the player to other worlds, and between the mortals and the immortals.
constexpr int32_t ferryman = 2154;
enum Way : int32_t { Downwards, Upwards };  // the second parameter of ChangeRealm
}  // namespace PeopleOp

// What the player does in the weekly contest. With AskForOwn, he asks which heroes he has entered.
namespace ContestOp {
enum : int32_t { SignUp = 1, ChangeHeroes, AskForOwn, Bet = 5 };
}

// What the player does in the ladder (a ranking), in TosArenaOP::type.
namespace LadderOp {
enum : int32_t { ListOpponents = 1, SetDefence, BuyAttempt, Worship = 5 };
}

// What a player does with an immortal's office (TosXianZhiOP). Settle takes one that nobody holds.
namespace PostOp {
enum Type : int32_t { Settle = 1, TakePay, Resign, Appoint = 5, Dismiss };
}

// What the player does in his palace, in TosBuildingOP::type:
//
//   PeachTask  takes or gives up a task (see PeachChoice)
//   Ruin       buys or gives up a ruined mansion (see RuinChoice)
//   Mine       collects the coins from his mine
namespace BuildingOp {
enum : int32_t { Build = 1, Raise, PullDown, Move, PeachTask, Ruin, Mine };
}

// The part of a palace that has changed, in TocUpdateDaoChangInfo::updateType. If the number is
// negative, such as -Buildings, the message lists what was removed.
namespace PalacePart {
enum : int32_t { Name = 1, Buildings, Beasts, Patrol, Mansions, All = 101 };
}

// What the player does with a spirit beast, in TosLingShouOP::type. Raise means feeding it.
namespace BeastOp {
enum Type : int32_t { Release = 1, Raise, Harvest, Breed, Hatch, RaiseFully };
}

// What the player does with small worlds, which bring him items. Patrol searches for new ones.
namespace PatrolOp {
enum Type : int32_t { Patrol = 1, Occupy, Claim, GiveUp };
}

// What the player does at the wishing tree, in TosXuYuanShuOP::type. After he has picked fruits
// (Pick), he takes out the items in them (TakeOut) or exchanges them for spirit stones (BreakDown).
namespace WishOp {
enum Type : int32_t { MakeWish = 1, NewOffers, ListWishes, Bless, Pick, BreakDown, TakeOut };
}

// How a partner improves, in TosDaoLvSpecialOP::type. ComprehendAny gives him a random ability,
// ComprehendChosen one that the player chooses, and RaiseStar makes an ability stronger.
namespace PartnerOp {
enum Type : int32_t { Ascend = 1, ComprehendAny, RaiseStar, ComprehendChosen };
}

// A player can ask another one to fall in love (ToLove) or to marry him (ToMarry). HeldLater is a
// grand wedding for a couple that had only a simple one.
namespace Wooing {
enum AskFor : int32_t { ToLove = 1, ToMarry };
enum Wedding : int32_t { NoWedding, Simple, Grand, HeldLater };
}  // namespace Wooing

// What the player does at the temple fair. The server sends RaceStarts when the race begins.
enum FairRequest : int32_t {
  SolveStage = 1,
  RankStages,
  ListRiddles,
  GrabRiddle,
  AnswerRiddle,
  RankRiddles,
  BackBull,
  ListBackers,
  RaceStarts,
  ShowSnowmen,
  ThrowSnow,
  ClaimSnow,
  WatchRace
};
enum Snowman : int32_t { ExperienceSnowman = 1, DropSnowman };  // the target of ThrowSnow

// These are values of `optype` in two messages. In a TosYiJiOp, Leave means that the player leaves
// a ruin. In a TocYiJiOp, TellBag means that the server lists the items that he carries there.
namespace VisitOp {
enum : int32_t { Leave = 1, TellBag = 4 };
}

// What a player does with a team that explores ruins, in TosMultipleInstanceTeamOp::iParam.
enum class RuinsOp : int32_t {
  Apply = 1,
  Accept,
  Refuse,
  Leave,
  Dissolve,
  Remove,
  HandOver = 8,
  Rename = 10,
  Done,
  Withdraw,
  Start
};

// Whether a team is for a dungeon or for exploring ruins, in the field `fubenTypeFlag`.
namespace TeamFor {
enum : int32_t { Dungeon, Ruins };
}

// Which part of a team has changed, in MultipleInstanceTeamData::updateType. Header means
// everything except the lists of members, requests and events.
namespace TeamPart {
enum : int32_t { Whole, Users, Requests, Events, Header };
}

// How the player changes a piece of equipment. For other changes, such as gems, see CmdEquipOpType.
namespace GearOp {
enum : int32_t {
  Sacrifice = 1,
  SetSoul,
  TakeSoul,
  Unseal,
  TakeApart,
  AddAttribute,
  Enlighten,
  InjectEffect,
  PassEffects,
  TurnSouls,
  RaiseHolySoul
};
}

// What the player does with his storehouse (cangku).
enum class CangKuOpType : int32_t { Put = 1, Out, Extend, RequesAllPackage };

// Which reward the player claims, in TosYueKaReward::rewardType. Names with a number, such as
// EndlessOf200, are gifts that the player gets each time he has paid this many yuan.
namespace RewardOp {
enum : int32_t {
  MonthCard = 1,
  FateCard,
  TradeDays,
  Thousand,
  FirstPlan,
  Compensation,
  EndlessOf200,
  TenThousand,
  SecondPlan,
  TradeStones,
  EndlessOf500,
  OfMonth,
  DrawLot,
  EndlessOf1000,
  EndlessTrial,
  EndlessOf2000
};
}

// Whether a character learns a skill from a book or trains a learned one (TosSkillBookLearn).
namespace ArtOp {
enum : int32_t { LearnFromBook = 1, Train };
enum Lessons : int32_t { One = 1, Ten };  // the second parameter of Train
}  // namespace ArtOp

// TosSkillReset::param says which skills a character forgets. The player gets back the skill points
// that he has spent on them, or for Training most of the items.
namespace ArtsOf {
enum : int32_t { Hero = 1, Books, Training };
}

// TosSkillSetFirst chooses the first skill in a fight, or how much essence a skill costs.
namespace Casting {
enum : int32_t { First, EssenceRate };
}

// A partner has random attributes, and the player can replace them by new random ones. With Choose,
// he decides beforehand which attributes must be among the new ones. With WashAnew, he sets the
// values of the present attributes back to the minimum, and gets free attempts to raise them again.
namespace WombOp {
enum : int32_t { Choose, WashAnew };
}

// What the player does with an ancient treasure (TosGubaoOp). Devour feeds it with items.
namespace GubaoOp {
enum GubaoOpType : int32_t { Activate = 1, LevelUp, Evolve, StarUp, ConvertShards, Devour };
}

// What the player does with one of his spirit bodies, in TosFaShenOp::opType.
namespace DharmaOp {
enum : int32_t { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };
// When he teaches the body a skill (LearnBook), param3 says which slot the skill gets.
enum : int32_t { Anywhere, NewPlace, ChosenPlace };
}  // namespace DharmaOp

// TosLingGenOp::opType says how the player improves his spirit root (linggen).
namespace RootOp {
enum : int32_t { Raise = 1, BreakThrough };
}

// What the player does in his herb garden. Open adds a plot, and Extend allows more plots.
namespace GardenOp {
enum : int32_t { Sow = 1, Harvest, SpeedUp, Open, Extend, HarvestAll, Uproot };
}

// What the player does at his furnace: forge equipment, or brew elixirs and collect them later.
namespace FurnaceOp {
enum : int32_t { Forge = 1, Brew, Collect, Cancel };
}

// What the player does at home, in TosJiaYuanOP::type.
namespace HomeOp {
enum : int32_t {
  StartBed = 101,
  CollectBed,
  CondenseEssence,
  UnlockServant,
  SetServant,
  PlayZither
};
enum Play : int32_t { Begin = 1, Claim, End };
}  // namespace HomeOp

// The types of TosDuJieDeal. With Fight, the player tries to survive a thunderstorm and so to reach
// a higher realm. With Dojo, the message's id says whether he founds or names his palace.
namespace ThunderOp {
enum : int32_t { Dojo = 3, Fight = 101 };
enum : int32_t { FoundDojo = 1, NameDojo };
}  // namespace ThunderOp

// Whether the player occupies or leaves a spirit eye, a place where he gains cultivation over time.
namespace EyeOp {
enum : int32_t { Settle = 1, Finish };
}

// Why the client requests the states of bosses, in TosUpdateYeWaiBossInfo::type:
//
//   OwnPage  to open the page that lists these bosses
//   People   for a conversation with an NPC
//   Servant  to choose the boss that the player's servant attacks next
namespace BossesFor {
enum : int32_t { OwnPage, People, Servant };
}

// Block hides somebody's chat messages from the player who asks for it, Mute from everybody.
namespace SilenceOp {
enum : int32_t { Block, Mute };
}

// TosMailOp::param says whether the request is for one mail or for all mails.
namespace MailsOf {
enum : int32_t { One, All };
}

// TosModifyUserInfo::otherType says whether the player renames himself or his palace (Dojo).
namespace Renamed {
enum : int32_t { Player, Dojo };
}

// TosActiveMenPaiXianYuan turns down a sect that would accept the player, always with this type.
namespace FateOp {
enum : int32_t { Drop = 1 };
}

// A partner is reborn after some tasks, or immediately with a card (TosDaoLvFinishZhuanSheng).
namespace RebirthBy {
enum : int32_t { Tasks, Card = 101 };
}

// Each TosTianshuqitanOp lights one of the ten dots of a Chinese character in the copybook.
namespace CopybookOp {
enum : int32_t { LightOne = 1 };
}

// What the player does on a cell of the ruin: start the event there (Tile), or talk to an NPC.
namespace MeetingOf {
enum : int32_t { Tile = 1, Person };
}

// The lottery from which the player draws a prize, in TosSuanGua::specialType.
namespace DrawOf {
enum : int32_t { Fortunes, Arts, AncientTreasures };
}

// Whom the player invites to stargazing, in TosResqInviteGuanXing::type: a player whom he chooses,
// an NPC (the Dreamer), everybody on his server, or everybody on all servers.
namespace StarsWith {
enum : int32_t { Chosen = 1, Dreamer, OwnServer = 4, AllServers };
}

// What the player does at the new year, in TosChunJieHuoDongReward::type.
namespace NewYearOp {
enum : int32_t { Greet = 1, OpenEnvelope };
}

// TosZhiWeiFight::bisaiType says for which kind of office the player fights: one that is contested
// every evening, or one that belongs to a palace.
namespace PostFight {
enum : int32_t { OfEvening, OfPalaces };
}

// Whether the player begins a fight in the weekly contest or watches one (TosLeiTaiSaiFight::type).
namespace ContestFight {
enum : int32_t { Challenge = 1, Replay };
}

// Rewards of an expedition: for one of its places, for all of them, and for the team's captain.
namespace ExpeditionReward {
enum : int32_t { OfPoint, OfAll, OfCaptain = 3 };
}

// What the player does in his sect's pavilion: learn a skill (Fill), or upgrade it (Raise).
namespace PavilionOp {
enum : int32_t { Fill = 1, Raise };
}

// What the player does with the tasks in his peach garden, in the first of TosBuildingOP::params.
// After he has done many tasks, he can take a special one (TakeLast).
namespace PeachChoice {
enum : int32_t { Take, GiveUp, TakeLast };
}
// Whether the player buys a ruined mansion (Choose) or gives it up (Forget), in TosBuildingOP.
namespace RuinChoice {
enum : int32_t { Choose, Forget };
}
