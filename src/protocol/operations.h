#pragma once

#include <cstdint>

// Names for the bare numbers by which requests say what is to be done. Client and server share
// them. Each message has its own namespace, because several have a Raise or a Claim.

// TosCastleNpcOP: what a person of the world map does for the player. The first parameter says who.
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
constexpr int32_t ferryman = 2154;          // the person who leads to other worlds and realms
enum Way : int32_t { Downwards, Upwards };  // the second parameter of ChangeRealm
}  // namespace PeopleOp

// TosLeiTaiSaiOP: the contest of the week.
namespace ContestOp {
enum : int32_t { SignUp = 1, ChangeHeroes, AskForOwn, Bet = 5 };
}

// TosArenaOP: the ladder, a ranking in which players can fight for a higher place at any time.
namespace LadderOp {
enum : int32_t { ListOpponents = 1, SetDefence, BuyAttempt, Worship = 5 };
}

// TosXianZhiOP: the posts that immortal players can hold in the palaces of the world map.
namespace PostOp {
enum Type : int32_t { Settle = 1, TakePay, Resign, Appoint = 5, Dismiss };
}

// TosBuildingOP: the buildings of the player's own palace.
namespace BuildingOp {
enum : int32_t { Build = 1, Raise, PullDown, Move, PeachTask, Ruin, Mine };
}

// TocUpdateDaoChangInfo: the part of a palace that has changed. A negative number says that the
// buildings or beasts in the message are gone.
namespace PalacePart {
enum : int32_t { Name = 1, Buildings, Beasts, Patrol, Mansions, All = 101 };
}

// TosLingShouOP: the spirit beasts of the palace.
namespace BeastOp {
enum Type : int32_t { Release = 1, Raise, Harvest, Breed, Hatch, RaiseFully };
}

// TosXunTianJingOP: the palace's mirror, with which the player finds and occupies small worlds.
namespace PatrolOp {
enum Type : int32_t { Patrol = 1, Occupy, Claim, GiveUp };
}

// TosXuYuanShuOP: the wishing tree.
namespace WishOp {
enum Type : int32_t { MakeWish = 1, NewOffers, ListWishes, Bless, Pick, BreakDown, TakeOut };
}

// TosDaoLvSpecialOP: the ascension of a partner, and the divine abilities of his dao womb.
namespace PartnerOp {
enum Type : int32_t { Ascend = 1, ComprehendAny, RaiseStar, ComprehendChosen };
}

// TosRequestMakeLoverRelation: whether the player asks for love or marriage, and which wedding.
namespace Wooing {
enum AskFor : int32_t { ToLove = 1, ToMarry };
enum Wedding : int32_t { NoWedding, Simple, Grand, HeldLater };
}  // namespace Wooing

// TosMiaoHuiOP: what the player asks at the temple fair. RaceStarts only comes from the server.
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

// TosYiJiOp: a visit to a ruin. TellBag is no request: with it the server pushes what the player
// has found there.
namespace VisitOp {
enum : int32_t { Leave = 1, TellBag = 4 };
}

// TosMultipleInstanceTeamOp: what a player asks of a team for the ruins. The server uses the same
// numbers when it tells members and applicants what has happened.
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

// fubenTypeFlag: whether a message is about a team for a dungeon or for the ruins.
namespace TeamFor {
enum : int32_t { Dungeon, Ruins };
}

// TocSelfMultipleInstanceTeamInfo: the part of a ruins team that has changed.
namespace TeamPart {
enum : int32_t { Whole, Users, Requests, Events, Header };
}

// TosSpecialEquipOp: further work on a piece of gear, beside that of TosEquipOp.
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

// TosCangKuOp: puts an item into the storehouse, takes one out, enlarges it, or asks for all of it.
enum class CangKuOpType : int32_t { Put = 1, Out, Extend, RequesAllPackage };

// TosYueKaReward: the reward that is claimed. The packs for recharging are called by the yuan that
// each of them takes.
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

// TosSkillBookLearn: how an art is learned.
namespace ArtOp {
enum : int32_t { LearnFromBook = 1, Train };
enum Lessons : int32_t { One = 1, Ten };  // the second parameter of Train
}  // namespace ArtOp

// TosSkillReset: which arts are forgotten.
namespace ArtsOf {
enum : int32_t { Hero = 1, Books, Training };
}

// TosSkillSetFirst: whether an art is cast first, or how much essence a cast of it releases.
namespace Casting {
enum : int32_t { First, EssenceRate };
}

// TosShenTongDingZhiGuiJieIds: chooses the aptitudes that re-rolling a dao womb shall bring, or
// sets all of them back to their lowest values. The player then gets the washings back.
namespace WombOp {
enum : int32_t { Choose, WashAnew };
}

// TosGubaoOp: ancient treasures.
namespace GubaoOp {
enum GubaoOpType : int32_t { Activate = 1, LevelUp, Evolve, StarUp, ConvertShards, Devour };
}

// TosFaShenOp: the player's dharma body, or his golden one. LearnBook also says which place the
// ability of the book takes.
namespace DharmaOp {
enum : int32_t { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };
enum : int32_t { Anywhere, NewPlace, ChosenPlace };
}  // namespace DharmaOp

// TosLingGenOp: the spirit root.
namespace RootOp {
enum : int32_t { Raise = 1, BreakThrough };
}

// TosYaoYuanOP: work in the herb garden.
namespace GardenOp {
enum : int32_t { Sow = 1, Harvest, SpeedUp, Open, Extend, HarvestAll, Uproot };
}

// TosLianQi: the forge, and the furnace for elixirs.
namespace FurnaceOp {
enum : int32_t { Forge = 1, Brew, Collect, Cancel };
}

// TosJiaYuanOP: everything else that is done at home. PlayZither's first parameter is a `Play`.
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

// TosDuJieDeal: fights a tribulation, or founds or names the dojo that the player gets afterwards.
// For the dojo the message's id says which.
namespace ThunderOp {
enum : int32_t { OwnPlace = 3, Fight = 101 };
enum : int32_t { FoundPlace = 1, NamePlace };
}  // namespace ThunderOp

// TosFuDiOP: settles on a spirit eye of a blessed land, or leaves it.
namespace EyeOp {
enum : int32_t { Settle = 1, Finish };
}

// TosUpdateYeWaiBossInfo: which part of the client asks. The answer repeats the number.
namespace BossesFor {
enum : int32_t { OwnPage, People, Servant };
}

// TosLaHei: blocks another player for this one, or mutes him in everybody's chat.
namespace SilenceOp {
enum : int32_t { Block, Mute };
}

// TosMailOp: whether it is for one mail or for all.
namespace MailsOf {
enum : int32_t { One, All };
}

// TosModifyUserInfo: whether the player or his palace gets the new name.
namespace Renamed {
enum : int32_t { Player, Palace };
}

// TosActiveMenPaiXianYuan: takes a sect off the list of those that would accept the player.
namespace FateOp {
enum : int32_t { Drop = 1 };
}

// TosDaoLvFinishZhuanSheng: a partner is reborn when his tasks are done, or at once by a card.
namespace RebirthBy {
enum : int32_t { Tasks, Card = 101 };
}

// TosTianshuqitanOp: lights one of the copybooks of the heavenly book.
namespace CopybookOp {
enum : int32_t { LightOne = 1 };
}

// TosDoTileMapEvent: whether the player meets the event of a cell, or a person in the ruin.
namespace MeetingOf {
enum : int32_t { Tile = 1, Person };
}

// TosSuanGua: which of the three draws it is.
namespace DrawOf {
enum : int32_t { Fortunes, Arts, AncientTreasures };
}

// TosResqInviteGuanXing: who is invited to gaze at the stars: a chosen player, the Dreamer, who is
// no player, or anybody of this server or of all servers.
namespace StarsWith {
enum : int32_t { Chosen = 1, Dreamer, OwnServer = 4, AllServers };
}

// TosChunJieHuoDongReward: at the new year, greets a player or opens a red envelope.
namespace NewYearOp {
enum : int32_t { Greet = 1, OpenEnvelope };
}

// TosZhiWeiFight: whether it is about the posts of the evening or those of the palaces.
namespace PostFight {
enum : int32_t { OfEvening, OfPalaces };
}

// TosLeiTaiSaiFight: begins a fight in the contest of the week, or shows one of its finals again.
namespace ContestFight {
enum : int32_t { Challenge = 1, Replay };
}

// TosMultipleInstanceYiJiPointReward: whether the player claims the reward of one point of an
// expedition, that of all points, or that of the captain.
namespace ExpeditionReward {
enum : int32_t { OfPoint, OfAll, OfCaptain = 3 };
}

// TosCangJingGeOP: puts an art into a place of the sect's pavilion, or raises the art there.
namespace PavilionOp {
enum : int32_t { Fill = 1, Raise };
}

// TosBuildingOP: the first parameter of PeachTask, and then that of Ruin.
namespace PeachChoice {
enum : int32_t { Take, GiveUp, TakeLast };
}
namespace RuinChoice {
enum : int32_t { Choose, Forget };
}
