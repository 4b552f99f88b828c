#pragma once

#include <cstdint>

// Names for the numbers that say what a request is for, such as GardenOp::Harvest.

// What an NPC of the world map does for the player, in TosCastleNpcOP::opType.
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
constexpr int32_t ferryman = 2154;  // the NPC who takes the player to other worlds and realms
enum Way : int32_t { Downwards, Upwards };  // the second parameter of ChangeRealm
}  // namespace PeopleOp

// What the player requests for the weekly contest, in TosLeiTaiSaiOP::type.
namespace ContestOp {
enum : int32_t { SignUp = 1, ChangeHeroes, AskForOwn, Bet = 5 };
}

// What the player does in the ladder (a ranking), in TosArenaOP::type.
namespace LadderOp {
enum : int32_t { ListOpponents = 1, SetDefence, BuyAttempt, Worship = 5 };
}

// What a player does with an office of the immortals, in TosXianZhiOP::type.
namespace PostOp {
enum Type : int32_t { Settle = 1, TakePay, Resign, Appoint = 5, Dismiss };
}

// What the player does with a building of his palace, in TosBuildingOP::type.
namespace BuildingOp {
enum : int32_t { Build = 1, Raise, PullDown, Move, PeachTask, Ruin, Mine };
}

// The part of a palace that has changed, in TocUpdateDaoChangInfo::updateType. A negative number
// removes entries.
namespace PalacePart {
enum : int32_t { Name = 1, Buildings, Beasts, Patrol, Mansions, All = 101 };
}

// What the player does with a spirit beast, in TosLingShouOP::type. Raise feeds it.
namespace BeastOp {
enum Type : int32_t { Release = 1, Raise, Harvest, Breed, Hatch, RaiseFully };
}

// What the player does with small worlds, in TosXunTianJingOP::type. Patrol finds them.
namespace PatrolOp {
enum Type : int32_t { Patrol = 1, Occupy, Claim, GiveUp };
}

// What the player does at the wishing tree, in TosXuYuanShuOP::type.
namespace WishOp {
enum Type : int32_t { MakeWish = 1, NewOffers, ListWishes, Bless, Pick, BreakDown, TakeOut };
}

// How a partner improves, in TosDaoLvSpecialOP::type: he ascends, or gets divine abilities.
namespace PartnerOp {
enum Type : int32_t { Ascend = 1, ComprehendAny, RaiseStar, ComprehendChosen };
}

// What a player asks for (askType), and the type of the wedding (marryType).
namespace Wooing {
enum AskFor : int32_t { ToLove = 1, ToMarry };
enum Wedding : int32_t { NoWedding, Simple, Grand, HeldLater };
}  // namespace Wooing

// What the player does at the temple fair, in TosMiaoHuiOP::type. Only the server sends RaceStarts.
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

// Values of TosYiJiOp::optype: the player leaves a ruin, or the server sends his items.
namespace VisitOp {
enum : int32_t { Leave = 1, TellBag = 4 };
}

// What a player does with a team for ruins, in TosMultipleInstanceTeamOp::iParam.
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

// The part of a team that has changed, in MultipleInstanceTeamData::updateType. Header includes its
// name.
namespace TeamPart {
enum : int32_t { Whole, Users, Requests, Events, Header };
}

// How equipment is changed, in TosSpecialEquipOp::specialOpType. TosEquipOp has other ways.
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

// What the player does with his storehouse, in TosCangKuOp::optype.
enum class CangKuOpType : int32_t { Put = 1, Out, Extend, RequesAllPackage };

// The reward that the player claims, in TosYueKaReward::rewardType. Numbers in names are yuan.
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

// Whether a character learns a skill from a book or trains one, in TosSkillBookLearn::opType.
namespace ArtOp {
enum : int32_t { LearnFromBook = 1, Train };
enum Lessons : int32_t { One = 1, Ten };  // the second parameter of Train
}  // namespace ArtOp

// Which skills a character forgets, in TosSkillReset::param. He gets their points back.
namespace ArtsOf {
enum : int32_t { Hero = 1, Books, Training };
}

// What a TosSkillSetFirst changes: a skill's priority, or how much immortal essence it uses.
namespace Casting {
enum : int32_t { First, EssenceRate };
}

// Whether the player chooses a partner's aptitudes, or resets their values to the minimum.
namespace WombOp {
enum : int32_t { Choose, WashAnew };
}

// How an ancient treasure improves, in TosGubaoOp::opType. Devour feeds it with items.
namespace GubaoOp {
enum GubaoOpType : int32_t { Activate = 1, LevelUp, Evolve, StarUp, ConvertShards, Devour };
}

// What the player does with his dharma body (fashen), and where a skill learned from a book goes.
namespace DharmaOp {
enum : int32_t { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };
enum : int32_t { Anywhere, NewPlace, ChosenPlace };
}  // namespace DharmaOp

// How the player's spirit root improves, in TosLingGenOp::opType. Raise adds experience.
namespace RootOp {
enum : int32_t { Raise = 1, BreakThrough };
}

// What the player does in his herb garden, in TosYaoYuanOP::type. Open adds a plot.
namespace GardenOp {
enum : int32_t { Sow = 1, Harvest, SpeedUp, Open, Extend, HarvestAll, Uproot };
}

// What the player does at the furnace, in TosLianQi::type. Only Forge is for equipment.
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

// Whether the player attempts a tribulation or founds his dojo, in TosDuJieDeal::type.
namespace ThunderOp {
enum : int32_t { Dojo = 3, Fight = 101 };
enum : int32_t { FoundDojo = 1, NameDojo };
}  // namespace ThunderOp

// Whether the player occupies or leaves a spirit eye, where he gathers cultivation.
namespace EyeOp {
enum : int32_t { Settle = 1, Finish };
}

// Which panel requests the field bosses, in TosUpdateYeWaiBossInfo::type. The reply repeats it.
namespace BossesFor {
enum : int32_t { OwnPage, People, Servant };
}

// Whether a player's messages are hidden from the sender only (Block), or from everybody.
namespace SilenceOp {
enum : int32_t { Block, Mute };
}

// Whether a request is for one mail or for all, in TosMailOp::param.
namespace MailsOf {
enum : int32_t { One, All };
}

// Whether the player or his palace gets the new name, in TosModifyUserInfo::otherType.
namespace Renamed {
enum : int32_t { Player, Dojo };
}

// The value of TosActiveMenPaiXianYuan::activeType that removes a sect from those that would accept
// the player.
namespace FateOp {
enum : int32_t { Drop = 1 };
}

// How a partner's rebirth is completed, in TosDaoLvFinishZhuanSheng::extraType.
namespace RebirthBy {
enum : int32_t { Tasks, Card = 101 };
}

// The value of TosTianshuqitanOp::opType that lights one of a copybook's ten points.
namespace CopybookOp {
enum : int32_t { LightOne = 1 };
}

// What the player does on a ruin's cell, in TosDoTileMapEvent::doType: start its event, or talk.
namespace MeetingOf {
enum : int32_t { Tile = 1, Person };
}

// The lottery from which the player draws a prize, in TosSuanGua::specialType.
namespace DrawOf {
enum : int32_t { Fortunes, Arts, AncientTreasures };
}

// Who is invited to stargazing, in TosResqInviteGuanXing::type. The Dreamer is an NPC.
namespace StarsWith {
enum : int32_t { Chosen = 1, Dreamer, OwnServer = 4, AllServers };
}

// What the player does at the new year, in TosChunJieHuoDongReward::type.
namespace NewYearOp {
enum : int32_t { Greet = 1, OpenEnvelope };
}

// Which offices a fight is for, in TosZhiWeiFight::bisaiType. Some are contested every evening.
namespace PostFight {
enum : int32_t { OfEvening, OfPalaces };
}

// Whether the player begins a fight in the weekly contest or watches one (TosLeiTaiSaiFight::type).
namespace ContestFight {
enum : int32_t { Challenge = 1, Replay };
}

// Which rewards of an expedition are claimed, in TosMultipleInstanceYiJiPointReward::type.
namespace ExpeditionReward {
enum : int32_t { OfPoint, OfAll, OfCaptain = 3 };
}

// What the player does in his sect's pavilion: learn a skill (Fill), or upgrade it (Raise).
namespace PavilionOp {
enum : int32_t { Fill = 1, Raise };
}

// What the player does with a task of the peach garden, in a TosBuildingOP.
namespace PeachChoice {
enum : int32_t { Take, GiveUp, TakeLast };
}
namespace RuinChoice {
enum : int32_t { Choose, Forget };
}
