#pragma once

#include <cstdint>

// Names for the numbers that say what a request is for. For example, a TosYaoYuanOP whose `type` is
// GardenOp::Harvest asks the server to harvest a plot. Client and server use them. Each message has
// a namespace of its own, because names such as Raise and Claim occur several times.

// Values of TosCastleNpcOP::opType: what an NPC of the world map does for the player. The first
// number in `param32s` is the NPC's id.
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

// Values of TosLeiTaiSaiOP::type, for the weekly contest. The reply to AskForOwn contains the
// player's own entry, with the heroes that fight for him.
namespace ContestOp {
enum : int32_t { SignUp = 1, ChangeHeroes, AskForOwn, Bet = 5 };
}

// Values of TosArenaOP::type, for the ladder. This is a ranking in which a player takes the place
// of an opponent whom he beats. SetDefence chooses the heroes who defend his own place.
namespace LadderOp {
enum : int32_t { ListOpponents = 1, SetDefence, BuyAttempt, Worship = 5 };
}

// Values of TosXianZhiOP::type, for the offices that immortal players can hold in palaces of the
// world map. Settle takes a vacant office. Appoint and Dismiss are for the lord of a region, who
// can give some offices to others.
namespace PostOp {
enum Type : int32_t { Settle = 1, TakePay, Resign, Appoint = 5, Dismiss };
}

// Values of TosBuildingOP::type, for the buildings of the player's own palace. Raise upgrades a
// building. The last three each belong to one building: the peach garden with its tasks, the ruined
// mansions, and the mine.
namespace BuildingOp {
enum : int32_t { Build = 1, Raise, PullDown, Move, PeachTask, Ruin, Mine };
}

// Values of TocUpdateDaoChangInfo::updateType: the part of a palace that has changed. If the number
// is negative, such as -Beasts, the beasts in the message are gone.
namespace PalacePart {
enum : int32_t { Name = 1, Buildings, Beasts, Patrol, Mansions, All = 101 };
}

// Values of TosLingShouOP::type, for the spirit beasts of the player's palace, which produce
// materials. Release sets a beast free. Raise feeds it until its next stage of growth, and
// RaiseFully until the last one.
namespace BeastOp {
enum Type : int32_t { Release = 1, Raise, Harvest, Breed, Hatch, RaiseFully };
}

// Values of TosXunTianJingOP::type, for the mirror in the player's palace. Patrol uses the mirror
// to find small worlds. The player can occupy a small world, and then claim the items that it
// yields.
namespace PatrolOp {
enum Type : int32_t { Patrol = 1, Occupy, Claim, GiveUp };
}

// Values of TosXuYuanShuOP::type, for the wishing tree. The player wishes for a reward, and picks
// it after an hour if he is lucky. Each blessing by another player increases the chance. BreakDown
// turns the picked rewards into spirit stones.
namespace WishOp {
enum Type : int32_t { MakeWish = 1, NewOffers, ListWishes, Bless, Pick, BreakDown, TakeOut };
}

// Values of TosDaoLvSpecialOP::type. With Ascend a partner rises to the immortal realm. The others
// are for his divine abilities (shentong): ComprehendAny gives him a random one, ComprehendChosen
// one that the player chooses, and RaiseStar strengthens one that he has.
namespace PartnerOp {
enum Type : int32_t { Ascend = 1, ComprehendAny, RaiseStar, ComprehendChosen };
}

// Values of TosRequestMakeLoverRelation: whether the player asks for love or marriage (`askType`),
// and the type of the wedding (`marryType`). With HeldLater a couple celebrates a grand wedding
// after a simple one.
namespace Wooing {
enum AskFor : int32_t { ToLove = 1, ToMarry };
enum Wedding : int32_t { NoWedding, Simple, Grand, HeldLater };
}  // namespace Wooing

// Values of TosMiaoHuiOP::type, for the activities at the temple fair: a street of lanterns with
// stages to solve, riddles, a bull race and two snowmen. RaceStarts is only sent by the server.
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

// Values of TosYiJiOp::optype. With Leave the player leaves a ruin. TellBag is only sent by the
// server, with the items that he has found there so far.
namespace VisitOp {
enum : int32_t { Leave = 1, TellBag = 4 };
}

// Values of TosMultipleInstanceTeamOp::iParam, for a team that explores ruins. The server uses the
// same numbers to tell players what has happened to the team. HandOver makes another member its
// captain, and Withdraw takes back an application.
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

// Values of `fubenTypeFlag`, a field of many messages about teams: whether the team is for a
// dungeon or for exploring ruins.
namespace TeamFor {
enum : int32_t { Dungeon, Ruins };
}

// Values of MultipleInstanceTeamData::updateType: the part of a ruins team that has changed. Header
// stands for everything except its members, applicants and events, such as its name.
namespace TeamPart {
enum : int32_t { Whole, Users, Requests, Events, Header };
}

// Values of TosSpecialEquipOp::specialOpType: further ways to change equipment, in addition to
// those of TosEquipOp. After a Sacrifice of blood, souls can be set into equipment, which increase
// its stats.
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

// Values of TosCangKuOp::optype, for the player's storehouse: put an item in, take one out, enlarge
// the storehouse, or request the list of everything in it.
enum class CangKuOpType : int32_t { Put = 1, Out, Extend, RequesAllPackage };

// Values of TosYueKaReward::rewardType: the reward that the player claims. Names with a number are
// packs that he gets again and again: Thousand each time he has paid another 1000 yuan,
// EndlessOf200 for each 200 yuan.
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

// Values of TosSkillBookLearn::opType. The player learns a new skill from a book, or trains one
// that he has.
namespace ArtOp {
enum : int32_t { LearnFromBook = 1, Train };
enum Lessons : int32_t { One = 1, Ten };  // the second parameter of Train
}  // namespace ArtOp

// Values of TosSkillReset::param: which skills a character forgets, so that the player gets back
// what they have cost. These are the hero's own skills, those of the heavenly books, or those that
// a partner has trained.
namespace ArtsOf {
enum : int32_t { Hero = 1, Books, Training };
}

// Values of TosSkillSetFirst::setType. First switches on or off that a skill is cast before others.
// EssenceRate sets how much immortal essence it uses.
namespace Casting {
enum : int32_t { First, EssenceRate };
}

// Values of TosShenTongDingZhiGuiJieIds::opType. With Choose, the player chooses aptitudes that a
// partner always gets when his aptitudes are drawn anew. WashAnew sets the values of his aptitudes
// back to their minimum, and the player can raise them again for free.
namespace WombOp {
enum : int32_t { Choose, WashAnew };
}

// Values of TosGubaoOp::opType, for ancient treasures (gubao). Devour feeds items to a treasure,
// which then becomes stronger. A treasure with many stars needs no more shards, and ConvertShards
// exchanges them for common ones.
namespace GubaoOp {
enum GubaoOpType : int32_t { Activate = 1, LevelUp, Evolve, StarUp, ConvertShards, Devour };
}

// Values of TosFaShenOp::opType, for the player's dharma body (fashen), which gives him skills in
// fights. The second enumeration is for LearnBook: it says which place of the body the skill from
// the book takes.
namespace DharmaOp {
enum : int32_t { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };
enum : int32_t { Anywhere, NewPlace, ChosenPlace };
}  // namespace DharmaOp

// Values of TosLingGenOp::opType, for the player's spirit root (linggen), which helps his
// cultivation. Raise adds experience to the root. When it has enough, BreakThrough takes it to the
// next level.
namespace RootOp {
enum : int32_t { Raise = 1, BreakThrough };
}

// Values of TosYaoYuanOP::type, for the herb garden. Open adds a plot to it. Extend increases how
// many plots the player can open.
namespace GardenOp {
enum : int32_t { Sow = 1, Harvest, SpeedUp, Open, Extend, HarvestAll, Uproot };
}

// Values of TosLianQi::type. Forge makes equipment. The others are for elixirs, which are brewed in
// a furnace for some time until the player collects them.
namespace FurnaceOp {
enum : int32_t { Forge = 1, Brew, Collect, Cancel };
}

// Values of TosJiaYuanOP::type, for everything at the player's home except the garden and the
// furnaces. The bed is the cold jade bed, on which he gathers cultivation. The first parameter of
// PlayZither is a value of `Play`.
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

// Values of TosDuJieDeal. `type` is Fight for an attempt to pass a tribulation, or OwnPlace for the
// dojo that the player gets afterwards. In the second case `id` says whether he founds the dojo or
// names it.
namespace ThunderOp {
enum : int32_t { OwnPlace = 3, Fight = 101 };
enum : int32_t { FoundPlace = 1, NamePlace };
}  // namespace ThunderOp

// Values of TosFuDiOP::type. With Settle the player occupies a spirit eye, a place where he gathers
// cultivation. With Finish he leaves it and gets the cultivation.
namespace EyeOp {
enum : int32_t { Settle = 1, Finish };
}

// Values of TosUpdateYeWaiBossInfo::type: the part of the client that requests the states of field
// bosses. The reply repeats the number, so that the client knows which panel to open or to inform.
namespace BossesFor {
enum : int32_t { OwnPage, People, Servant };
}

// Values of TosLaHei::managerFlag. Block hides a player's messages from the sender only. Mute
// silences him for everybody, which only the holders of certain offices can do.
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

// The value of TosActiveMenPaiXianYuan::activeType. It removes a sect from the list of those that
// would accept the player.
namespace FateOp {
enum : int32_t { Drop = 1 };
}

// Values of TosDaoLvFinishZhuanSheng::extraType: whether a partner's rebirth is complete because he
// has done its tasks, or because the player uses a card in their place.
namespace RebirthBy {
enum : int32_t { Tasks, Card = 101 };
}

// The value of TosTianshuqitanOp::opType. A copybook shows a Chinese character with ten points.
// This lights one of them. Each copybook with all points lit strengthens the party.
namespace CopybookOp {
enum : int32_t { LightOne = 1 };
}

// Values of TosDoTileMapEvent::doType: whether the player starts the event of a cell in a ruin, or
// talks to an NPC there.
namespace MeetingOf {
enum : int32_t { Tile = 1, Person };
}

// Values of TosSuanGua::specialType: the lottery from which the player draws. Its prizes are
// fortunes, skills or ancient treasures.
namespace DrawOf {
enum : int32_t { Fortunes, Arts, AncientTreasures };
}

// Values of TosResqInviteGuanXing::type: who is invited to stargazing. This is a chosen player, the
// Dreamer (an NPC), or anybody on this server or on all servers.
namespace StarsWith {
enum : int32_t { Chosen = 1, Dreamer, OwnServer = 4, AllServers };
}

// Values of TosChunJieHuoDongReward::type. At the new year the player gets a red envelope for each
// friend whom he greets, and opens it for a random gift.
namespace NewYearOp {
enum : int32_t { Greet = 1, OpenEnvelope };
}

// Values of TosZhiWeiFight::bisaiType: whether the player fights for one of the offices that are
// contested every evening, or for one in a palace of the immortals.
namespace PostFight {
enum : int32_t { OfEvening, OfPalaces };
}

// Values of TosLeiTaiSaiFight::type: whether the player begins a fight in the weekly contest, or
// watches a recorded fight of its finals.
namespace ContestFight {
enum : int32_t { Challenge = 1, Replay };
}

// Values of TosMultipleInstanceYiJiPointReward::type. On an expedition a team explores ruins from
// one place to the next. The player claims the reward for one place, for all places, or for having
// been the captain.
namespace ExpeditionReward {
enum : int32_t { OfPoint, OfAll, OfCaptain = 3 };
}

// Values of TosCangJingGeOP::type. The pavilion of a sect has places for skills. Fill puts a skill
// into a place, which teaches it to the player, and Raise upgrades the skill there.
namespace PavilionOp {
enum : int32_t { Fill = 1, Raise };
}

// The first parameter of a TosBuildingOP for the peach garden (PeachChoice) or for the ruined
// mansions (RuinChoice). Take begins a task in the garden. After the player has done enough of
// these tasks, TakeLast begins a special one.
namespace PeachChoice {
enum : int32_t { Take, GiveUp, TakeLast };
}
namespace RuinChoice {
enum : int32_t { Choose, Forget };
}
