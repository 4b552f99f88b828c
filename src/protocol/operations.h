#pragma once

#include <cstdint>

// Names for the numbers that say what a request is for. Client and server use them. Each message
// has a namespace of its own, because names such as Raise and Claim occur several times.

// TosCastleNpcOP: what an NPC of the world map does for the player. The first parameter is the
// NPC's id.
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

// TosLeiTaiSaiOP: requests for the weekly contest.
namespace ContestOp {
enum : int32_t { SignUp = 1, ChangeHeroes, AskForOwn, Bet = 5 };
}

// TosArenaOP: requests for the ladder, a ranking in which players can fight for a higher place at
// any time.
namespace LadderOp {
enum : int32_t { ListOpponents = 1, SetDefence, BuyAttempt, Worship = 5 };
}

// TosXianZhiOP: requests for the posts that immortal players can hold in the palaces of the world
// map.
namespace PostOp {
enum Type : int32_t { Settle = 1, TakePay, Resign, Appoint = 5, Dismiss };
}

// TosBuildingOP: requests for the buildings of the player's own palace.
namespace BuildingOp {
enum : int32_t { Build = 1, Raise, PullDown, Move, PeachTask, Ruin, Mine };
}

// TocUpdateDaoChangInfo: the part of a palace that has changed. A negative number means that the
// buildings or beasts in the message are gone.
namespace PalacePart {
enum : int32_t { Name = 1, Buildings, Beasts, Patrol, Mansions, All = 101 };
}

// TosLingShouOP: requests for the spirit beasts of the player's palace, which produce materials.
namespace BeastOp {
enum Type : int32_t { Release = 1, Raise, Harvest, Breed, Hatch, RaiseFully };
}

// TosXunTianJingOP: requests for the mirror in the player's palace. With it he finds small worlds,
// which he can occupy and exploit.
namespace PatrolOp {
enum Type : int32_t { Patrol = 1, Occupy, Claim, GiveUp };
}

// TosXuYuanShuOP: requests for the wishing tree, where the player wishes for a reward that grows
// over time.
namespace WishOp {
enum Type : int32_t { MakeWish = 1, NewOffers, ListWishes, Bless, Pick, BreakDown, TakeOut };
}

// TosDaoLvSpecialOP: lets a partner ascend to the immortal realm, or gives him divine abilities
// (shentong).
namespace PartnerOp {
enum Type : int32_t { Ascend = 1, ComprehendAny, RaiseStar, ComprehendChosen };
}

// TosRequestMakeLoverRelation: whether the player asks for love or marriage, and the type of the
// wedding.
namespace Wooing {
enum AskFor : int32_t { ToLove = 1, ToMarry };
enum Wedding : int32_t { NoWedding, Simple, Grand, HeldLater };
}  // namespace Wooing

// TosMiaoHuiOP: requests at the temple fair. RaceStarts is only sent by the server.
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

// TosYiJiOp: leaves a ruin. TellBag is only sent by the server, with the items that the player has
// found in the ruin.
namespace VisitOp {
enum : int32_t { Leave = 1, TellBag = 4 };
}

// TosMultipleInstanceTeamOp: requests for a team that explores ruins. With the same numbers the
// server tells members and applicants what has happened.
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

// TosSpecialEquipOp: further ways to change equipment, in addition to those of TosEquipOp.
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

// TosCangKuOp: requests for the storehouse: put an item in, take one out, enlarge the storehouse,
// or get everything in it.
enum class CangKuOpType : int32_t { Put = 1, Out, Extend, RequesAllPackage };

// TosYueKaReward: the reward that the player claims. Names with a number, such as Thousand and
// EndlessOf200, are packs for paying that many yuan.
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

// TosSkillBookLearn: how a skill is learned.
namespace ArtOp {
enum : int32_t { LearnFromBook = 1, Train };
enum Lessons : int32_t { One = 1, Ten };  // the second parameter of Train
}  // namespace ArtOp

// TosSkillReset: which skills are forgotten.
namespace ArtsOf {
enum : int32_t { Hero = 1, Books, Training };
}

// TosSkillSetFirst: the setting that changes: whether a skill is cast first, or how much essence it
// uses.
namespace Casting {
enum : int32_t { First, EssenceRate };
}

// TosShenTongDingZhiGuiJieIds: chooses the aptitudes that a partner always gets when his aptitudes
// are drawn anew, or sets the values of his aptitudes back to their minimum. In that case the
// player can raise them again for free.
namespace WombOp {
enum : int32_t { Choose, WashAnew };
}

// TosGubaoOp: requests for ancient treasures.
namespace GubaoOp {
enum GubaoOpType : int32_t { Activate = 1, LevelUp, Evolve, StarUp, ConvertShards, Devour };
}

// TosFaShenOp: requests for the player's dharma body, which gives him skills in fights. The second
// enumeration is for LearnBook: the place that the new skill takes.
namespace DharmaOp {
enum : int32_t { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };
enum : int32_t { Anywhere, NewPlace, ChosenPlace };
}  // namespace DharmaOp

// TosLingGenOp: requests for the player's spirit root, which helps his cultivation.
namespace RootOp {
enum : int32_t { Raise = 1, BreakThrough };
}

// TosYaoYuanOP: requests for the herb garden.
namespace GardenOp {
enum : int32_t { Sow = 1, Harvest, SpeedUp, Open, Extend, HarvestAll, Uproot };
}

// TosLianQi: requests for the forge, and for the furnace in which elixirs are brewed.
namespace FurnaceOp {
enum : int32_t { Forge = 1, Brew, Collect, Cancel };
}

// TosJiaYuanOP: all other requests at home. The first parameter of PlayZither is a `Play`.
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

// TosDuJieDeal: `type` is Fight for an attempt at a tribulation, or OwnPlace for the dojo that the
// player gets afterwards. In the second case `id` says whether he founds the dojo or names it.
namespace ThunderOp {
enum : int32_t { OwnPlace = 3, Fight = 101 };
enum : int32_t { FoundPlace = 1, NamePlace };
}  // namespace ThunderOp

// TosFuDiOP: occupies a spirit eye, a place in a blessed land where the player gathers cultivation,
// or leaves it.
namespace EyeOp {
enum : int32_t { Settle = 1, Finish };
}

// TosUpdateYeWaiBossInfo: the part of the client that has sent the request. The reply repeats the
// number.
namespace BossesFor {
enum : int32_t { OwnPage, People, Servant };
}

// TosLaHei: blocks another player for the sender only, or mutes him in the chat for everybody.
namespace SilenceOp {
enum : int32_t { Block, Mute };
}

// TosMailOp: whether the request is for one mail or for all.
namespace MailsOf {
enum : int32_t { One, All };
}

// TosModifyUserInfo: whether the player or his palace gets the new name.
namespace Renamed {
enum : int32_t { Player, Palace };
}

// TosActiveMenPaiXianYuan: removes a sect from the list of those that would accept the player.
namespace FateOp {
enum : int32_t { Drop = 1 };
}

// TosDaoLvFinishZhuanSheng: whether a partner's rebirth is completed by his tasks, or at once by a
// card.
namespace RebirthBy {
enum : int32_t { Tasks, Card = 101 };
}

// TosTianshuqitanOp: adds a point to a copybook of the heavenly book. Complete copybooks strengthen
// the party.
namespace CopybookOp {
enum : int32_t { LightOne = 1 };
}

// TosDoTileMapEvent: whether the player starts the event of a cell in a ruin, or talks to an NPC
// there.
namespace MeetingOf {
enum : int32_t { Tile = 1, Person };
}

// TosSuanGua: which of the three lotteries the player draws from.
namespace DrawOf {
enum : int32_t { Fortunes, Arts, AncientTreasures };
}

// TosResqInviteGuanXing: who is invited to stargazing: a chosen player, the Dreamer (an NPC), or
// anybody on this server or on all servers.
namespace StarsWith {
enum : int32_t { Chosen = 1, Dreamer, OwnServer = 4, AllServers };
}

// TosChunJieHuoDongReward: greets another player at the new year, or opens a red envelope.
namespace NewYearOp {
enum : int32_t { Greet = 1, OpenEnvelope };
}

// TosZhiWeiFight: whether the request is for the posts that are fought for in the evening, or for
// those in the palaces.
namespace PostFight {
enum : int32_t { OfEvening, OfPalaces };
}

// TosLeiTaiSaiFight: begins a fight in the weekly contest, or shows a recorded one of its finals.
namespace ContestFight {
enum : int32_t { Challenge = 1, Replay };
}

// TosMultipleInstanceYiJiPointReward: whether the player claims the reward for one point of an
// expedition, for all points, or for the captain.
namespace ExpeditionReward {
enum : int32_t { OfPoint, OfAll, OfCaptain = 3 };
}

// TosCangJingGeOP: puts a skill into a place of the sect's pavilion, which teaches it to the
// player, or upgrades the skill there.
namespace PavilionOp {
enum : int32_t { Fill = 1, Raise };
}

// The first parameter of TosBuildingOP: PeachChoice for PeachTask, and RuinChoice for Ruin.
namespace PeachChoice {
enum : int32_t { Take, GiveUp, TakeLast };
}
namespace RuinChoice {
enum : int32_t { Choose, Forget };
}
