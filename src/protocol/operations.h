#pragma once

#include <cstdint>

// Some messages say with a bare number what is to be done. Client and server share its meanings.
// What belongs to one message alone stands in a namespace, since several know a Raise or a Claim.

// TosCastleNpcOP: what people of the map do for the player. The first parameter says who.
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
constexpr int32_t ferryman = 2154;          // leads to other worlds and realms
enum Way : int32_t { Downwards, Upwards };  // the second parameter of ChangeRealm
}  // namespace PeopleOp

// TosLeiTaiSaiOP: the contest of the week.
namespace ContestOp {
enum : int32_t { SignUp = 1, ChangeHeroes, AskForOwn, Bet = 5 };
}

// TosArenaOP: the ladder that is always open.
namespace LadderOp {
enum : int32_t { ListOpponents = 1, SetDefence, BuyAttempt, Worship = 5 };
}

// TosXianZhiOP: the posts in the palaces of the immortals.
namespace PostOp {
enum Type : int32_t { Settle = 1, TakePay, Resign, Appoint = 5, Dismiss };
}

// TosBuildingOP: the buildings of the player's own palace.
namespace BuildingOp {
enum : int32_t { Build = 1, Raise, PullDown, Move, PeachTask, Ruin, Mine };
}

// TocUpdateDaoChangInfo: the part of a palace that has changed. What is gone comes with a minus.
namespace PalacePart {
enum : int32_t { Name = 1, Buildings, Beasts, Patrol, Mansions, All = 101 };
}

// TosLingShouOP: its beasts.
namespace BeastOp {
enum Type : int32_t { Release = 1, Raise, Harvest, Breed, Hatch, RaiseFully };
}

// TosXunTianJingOP: the mirror from which small worlds are found and held.
namespace PatrolOp {
enum Type : int32_t { Patrol = 1, Occupy, Claim, GiveUp };
}

// TosXuYuanShuOP: the wishing tree.
namespace WishOp {
enum Type : int32_t { MakeWish = 1, NewOffers, ListWishes, Bless, Pick, BreakDown, TakeOut };
}

// TosDaoLvSpecialOP: what is done with a partner who has come far, and with his wombs.
namespace PartnerOp {
enum Type : int32_t { Ascend = 1, ComprehendAny, RaiseStar, ComprehendChosen };
}

// TosRequestMakeLoverRelation: whether he wants love or marriage, and by which wedding.
namespace Wooing {
enum AskFor : int32_t { ToLove = 1, ToMarry };
enum Wedding : int32_t { NoWedding, Simple, Grand, HeldLater };
}  // namespace Wooing

// TosMiaoHuiOP: what is asked at the temple fair, and what the server tells there.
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
enum Snowman : int32_t { ExperienceSnowman = 1, DropSnowman };  // at which snow is thrown

// TosYiJiOp: of a visit to a ruin. Its bag the server tells by itself.
namespace VisitOp {
enum : int32_t { Leave = 1, TellBag = 4 };
}

// TosMultipleInstanceTeamOp: what is asked of a team for the ruins, and what one of its members, or
// somebody who would like to be one, hears of it.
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

// fubenTypeFlag: which kind of a team or of an attempt a message is about.
namespace TeamFor {
enum : int32_t { Dungeon, Ruins };
}

// TocSelfMultipleInstanceTeamInfo: the part of such a team that has changed.
namespace TeamPart {
enum : int32_t { Whole, Users, Requests, Events, Header };
}

// TosSpecialEquipOp: work on a single piece of gear.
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

// TosCangKuOp: the storehouse.
enum class CangKuOpType : int32_t { Put = 1, Out, Extend, RequesAllPackage };

// TosYueKaReward: what is claimed of cards, packs and plans. The packs are called by their yuan,
// and the endless ones by what each of them asks for.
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

// TosSkillBookLearn: arts.
namespace ArtOp {
enum : int32_t { LearnFromBook = 1, Train };
enum Lessons : int32_t { One = 1, Ten };  // the second parameter of Train
}  // namespace ArtOp

// TosSkillReset: which arts are forgotten.
namespace ArtsOf {
enum : int32_t { Hero = 1, Books, Training };
}

// TosSkillSetFirst: how an art is cast.
namespace Casting {
enum : int32_t { First, EssenceRate };
}

// TosShenTongDingZhiGuiJieIds: the aptitudes that re-rolling a womb shall bring, or all washed
// anew.
namespace WombOp {
enum : int32_t { Choose, WashAnew };
}

// TosGubaoOp: ancient treasures.
namespace GubaoOp {
enum GubaoOpType : int32_t { Activate = 1, LevelUp, Evolve, StarUp, ConvertShards, Devour };
}

// TosFaShenOp: the dharma body and the golden one, and where the ability of a book goes.
namespace DharmaOp {
enum : int32_t { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };
enum : int32_t { Anywhere, NewPlace, ChosenPlace };
}  // namespace DharmaOp

// TosLingGenOp: the spirit root.
namespace RootOp {
enum : int32_t { Raise = 1, BreakThrough };
}

// TosYaoYuanOP: a plot of the garden, or all of it.
namespace GardenOp {
enum : int32_t { Sow = 1, Harvest, SpeedUp, Open, Extend, HarvestAll, Uproot };
}

// TosLianQi: the forge, and the furnace for elixirs.
namespace FurnaceOp {
enum : int32_t { Forge = 1, Brew, Collect, Cancel };
}

// TosJiaYuanOP: what else is done at home. The first parameter of PlayZither says what of it.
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

// TosDuJieDeal: the tribulation, and a place of one's own above it. The id says what of that.
namespace ThunderOp {
enum : int32_t { OwnPlace = 3, Fight = 101 };
enum : int32_t { FoundPlace = 1, NamePlace };
}  // namespace ThunderOp

// TosFuDiOP: an eye of spirit in a blessed land.
namespace EyeOp {
enum : int32_t { Settle = 1, Finish };
}

// TosUpdateYeWaiBossInfo: who wants to know, which the answer repeats.
namespace BossesFor {
enum : int32_t { OwnPage, People, Servant };
}

// TosLaHei: blocks somebody for the player, or mutes him for all.
namespace SilenceOp {
enum : int32_t { Block, Mute };
}

// TosMailOp: that mail, or all of them.
namespace MailsOf {
enum : int32_t { One, All };
}

// TosModifyUserInfo: the player himself, or his palace.
namespace Renamed {
enum : int32_t { Player, Palace };
}

// TosActiveMenPaiXianYuan: a sect that has found the player by fate.
namespace FateOp {
enum : int32_t { Drop = 1 };
}

// TosDaoLvFinishZhuanSheng: a partner is reborn by his tasks, or by a card in place of them.
namespace RebirthBy {
enum : int32_t { Tasks, Card = 101 };
}

// TosTianshuqitanOp: the copybooks of the heavenly book.
namespace CopybookOp {
enum : int32_t { LightOne = 1 };
}

// TosDoTileMapEvent: what is met in a small ruin.
namespace MeetingOf {
enum : int32_t { Tile = 1, Person };
}

// TosSuanGua: from what is drawn.
namespace DrawOf {
enum : int32_t { Fortunes, Arts, AncientTreasures };
}

// TosResqInviteGuanXing: with whom the stars are watched.
namespace StarsWith {
enum : int32_t { Chosen = 1, Dreamer, OwnServer = 4, AllServers };
}

// TosChunJieHuoDongReward: the new year.
namespace NewYearOp {
enum : int32_t { Greet = 1, OpenEnvelope };
}

// TosZhiWeiFight: for which posts.
namespace PostFight {
enum : int32_t { OfEvening, OfPalaces };
}

// TosLeiTaiSaiFight: a fight of the weekly contest, or one of its finals to look at.
namespace ContestFight {
enum : int32_t { Challenge = 1, Replay };
}

// TosMultipleInstanceYiJiPointReward: which rewards of an expedition.
namespace ExpeditionReward {
enum : int32_t { OfPoint, OfAll, OfCaptain = 3 };
}

// TosCangJingGeOP: the sect's arts.
namespace PavilionOp {
enum : int32_t { Fill = 1, Raise };
}

// TosBuildingOP: what the first parameter of PeachTask and of Ruin says.
namespace PeachChoice {
enum : int32_t { Take, GiveUp, TakeLast };
}
namespace RuinChoice {
enum : int32_t { Choose, Forget };
}
