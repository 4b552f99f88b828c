#pragma once

#include <cstdint>

// Names for the numbers that say what a request is for, such as GardenOp::Harvest.

// Values of TosCastleNpcOP::opType: what an NPC of the world map does for the player.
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

// Values of TosLeiTaiSaiOP::type, for the weekly contest. AskForOwn requests the player's own
// entry.
namespace ContestOp {
enum : int32_t { SignUp = 1, ChangeHeroes, AskForOwn, Bet = 5 };
}

// Values of TosArenaOP::type, for the ladder, a ranking where winners take the loser's place.
namespace LadderOp {
enum : int32_t { ListOpponents = 1, SetDefence, BuyAttempt, Worship = 5 };
}

// Values of TosXianZhiOP::type, for the offices of immortals. Settle takes a vacant office.
namespace PostOp {
enum Type : int32_t { Settle = 1, TakePay, Resign, Appoint = 5, Dismiss };
}

// Values of TosBuildingOP::type, for the buildings of the player's palace. Raise upgrades a
// building.
namespace BuildingOp {
enum : int32_t { Build = 1, Raise, PullDown, Move, PeachTask, Ruin, Mine };
}

// Values of TocUpdateDaoChangInfo::updateType: the changed part of a palace. Negative numbers, such
// as -Beasts, remove entries.
namespace PalacePart {
enum : int32_t { Name = 1, Buildings, Beasts, Patrol, Mansions, All = 101 };
}

// Values of TosLingShouOP::type, for spirit beasts. Raise feeds a beast to its next stage,
// RaiseFully to its last.
namespace BeastOp {
enum Type : int32_t { Release = 1, Raise, Harvest, Breed, Hatch, RaiseFully };
}

// Values of TosXunTianJingOP::type. Patrol finds small worlds, which the player can occupy for
// items.
namespace PatrolOp {
enum Type : int32_t { Patrol = 1, Occupy, Claim, GiveUp };
}

// Values of TosXuYuanShuOP::type, for the wishing tree. Blessings make it likelier that a wish is
// granted.
namespace WishOp {
enum Type : int32_t { MakeWish = 1, NewOffers, ListWishes, Bless, Pick, BreakDown, TakeOut };
}

// Values of TosDaoLvSpecialOP::type, for partners. All except Ascend are about their divine
// abilities.
namespace PartnerOp {
enum Type : int32_t { Ascend = 1, ComprehendAny, RaiseStar, ComprehendChosen };
}

// Values of TosRequestMakeLoverRelation. HeldLater is a grand wedding after a simple one.
namespace Wooing {
enum AskFor : int32_t { ToLove = 1, ToMarry };
enum Wedding : int32_t { NoWedding, Simple, Grand, HeldLater };
}  // namespace Wooing

// Values of TosMiaoHuiOP::type, for the temple fair. Only the server sends RaceStarts.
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

// Values of TosYiJiOp::optype, for ruins. The server sends TellBag with the player's finds.
namespace VisitOp {
enum : int32_t { Leave = 1, TellBag = 4 };
}

// Values of TosMultipleInstanceTeamOp::iParam, for teams in ruins. HandOver makes another member
// the captain.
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

// Values of `fubenTypeFlag`: whether a team is for a dungeon or for exploring ruins.
namespace TeamFor {
enum : int32_t { Dungeon, Ruins };
}

// Values of MultipleInstanceTeamData::updateType: the changed part of a team. Header is, for
// example, its name.
namespace TeamPart {
enum : int32_t { Whole, Users, Requests, Events, Header };
}

// Values of TosSpecialEquipOp::specialOpType: more ways to change equipment than TosEquipOp has.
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

// Values of TosCangKuOp::optype, for the player's storehouse. Extend enlarges it.
enum class CangKuOpType : int32_t { Put = 1, Out, Extend, RequesAllPackage };

// Values of TosYueKaReward::rewardType. Thousand is a reward for each 1000 yuan that were paid.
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

// Values of TosSkillBookLearn::opType: learn a skill from a book, or train a known one.
namespace ArtOp {
enum : int32_t { LearnFromBook = 1, Train };
enum Lessons : int32_t { One = 1, Ten };  // the second parameter of Train
}  // namespace ArtOp

// Values of TosSkillReset::param: which of his skills a character forgets, so that their costs are
// returned.
namespace ArtsOf {
enum : int32_t { Hero = 1, Books, Training };
}

// Values of TosSkillSetFirst::setType. First means that a skill is cast before others.
namespace Casting {
enum : int32_t { First, EssenceRate };
}

// Values of TosShenTongDingZhiGuiJieIds::opType, for a partner's aptitudes. WashAnew resets their
// values to the minimum.
namespace WombOp {
enum : int32_t { Choose, WashAnew };
}

// Values of TosGubaoOp::opType, for ancient treasures (gubao). Devour strengthens a treasure with
// items.
namespace GubaoOp {
enum GubaoOpType : int32_t { Activate = 1, LevelUp, Evolve, StarUp, ConvertShards, Devour };
}

// Values of TosFaShenOp::opType, for the dharma body (fashen), which gives the player skills.
namespace DharmaOp {
enum : int32_t { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };
enum : int32_t { Anywhere, NewPlace, ChosenPlace };
}  // namespace DharmaOp

// Values of TosLingGenOp::opType. Raise adds experience to the spirit root, BreakThrough raises its
// level.
namespace RootOp {
enum : int32_t { Raise = 1, BreakThrough };
}

// Values of TosYaoYuanOP::type, for the herb garden. Open adds a plot, Extend allows more plots.
namespace GardenOp {
enum : int32_t { Sow = 1, Harvest, SpeedUp, Open, Extend, HarvestAll, Uproot };
}

// Values of TosLianQi::type. Forge makes equipment, the others are for brewing elixirs.
namespace FurnaceOp {
enum : int32_t { Forge = 1, Brew, Collect, Cancel };
}

// Values of TosJiaYuanOP::type, for the player's home. He gathers cultivation on the bed.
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

// Values of TosDuJieDeal::type: attempt a tribulation, or found or name the player's dojo.
namespace ThunderOp {
enum : int32_t { OwnPlace = 3, Fight = 101 };
enum : int32_t { FoundPlace = 1, NamePlace };
}  // namespace ThunderOp

// Values of TosFuDiOP::type, for a spirit eye, a place where the player gathers cultivation.
namespace EyeOp {
enum : int32_t { Settle = 1, Finish };
}

// Values of TosUpdateYeWaiBossInfo::type: which panel requests the field bosses. The reply repeats
// it.
namespace BossesFor {
enum : int32_t { OwnPage, People, Servant };
}

// Values of TosLaHei::managerFlag. Block hides a player's messages from the sender, Mute from
// everybody.
namespace SilenceOp {
enum : int32_t { Block, Mute };
}

// Values of TosMailOp::param: whether the request is for one mail or for all mails.
namespace MailsOf {
enum : int32_t { One, All };
}

// Values of TosModifyUserInfo::otherType: whether the player or his palace gets the new name.
namespace Renamed {
enum : int32_t { Player, Palace };
}

// The value of TosActiveMenPaiXianYuan::activeType. It removes a sect that would accept the player.
namespace FateOp {
enum : int32_t { Drop = 1 };
}

// Values of TosDaoLvFinishZhuanSheng::extraType: a partner's rebirth by finishing tasks, or by
// using a card.
namespace RebirthBy {
enum : int32_t { Tasks, Card = 101 };
}

// The value of TosTianshuqitanOp::opType. It lights one of the ten points of a copybook.
namespace CopybookOp {
enum : int32_t { LightOne = 1 };
}

// Values of TosDoTileMapEvent::doType: start the event of a cell in a ruin, or talk to an NPC.
namespace MeetingOf {
enum : int32_t { Tile = 1, Person };
}

// Values of TosSuanGua::specialType: the lottery from which the player draws a prize.
namespace DrawOf {
enum : int32_t { Fortunes, Arts, AncientTreasures };
}

// Values of TosResqInviteGuanXing::type: who is invited to stargazing. The Dreamer is an NPC.
namespace StarsWith {
enum : int32_t { Chosen = 1, Dreamer, OwnServer = 4, AllServers };
}

// Values of TosChunJieHuoDongReward::type. Greeting a friend at the new year brings a red envelope.
namespace NewYearOp {
enum : int32_t { Greet = 1, OpenEnvelope };
}

// Values of TosZhiWeiFight::bisaiType: fight for an office of the evening, or in a palace.
namespace PostFight {
enum : int32_t { OfEvening, OfPalaces };
}

// Values of TosLeiTaiSaiFight::type: begin a fight in the weekly contest, or watch a recorded one.
namespace ContestFight {
enum : int32_t { Challenge = 1, Replay };
}

// Values of TosMultipleInstanceYiJiPointReward::type: an expedition's reward for one place, for
// all, or for its captain.
namespace ExpeditionReward {
enum : int32_t { OfPoint, OfAll, OfCaptain = 3 };
}

// Values of TosCangJingGeOP::type, for the sect's pavilion. Fill learns a skill there, Raise
// upgrades it.
namespace PavilionOp {
enum : int32_t { Fill = 1, Raise };
}

// The first parameter of TosBuildingOP for the peach garden. Take begins a task there.
namespace PeachChoice {
enum : int32_t { Take, GiveUp, TakeLast };
}
namespace RuinChoice {
enum : int32_t { Choose, Forget };
}
