#include "sandbox/bonds/couples.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/boss.h"
#include "config/couple.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "rules/birth.h"
#include "rules/couple.h"
#include "rules/goods.h"
#include "rules/quality.h"
#include "rules/titles.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/drops.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/friends.h"
#include "sandbox/social/mails.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace Couple;
using namespace CoupleEvent;
using namespace Wooing;

namespace {

constexpr int32_t triesPerDay = 3;
enum Sex : int32_t { Man, Woman };  // demons have other numbers

// Padlocks that couples have hung up on maps as a sign of love.
struct Locks : wire::Message {
  std::vector<TongXinSuoData> all;
  static const wire::Schema schema;
};
MESSAGE(Locks, REP(1, all));

// The bosses that the player fights together with his lover. Reset every day.
struct CoupleBosses : wire::Message {
  std::vector<TongXinSuoBossInfo> all;
  static const wire::Schema schema;
};
MESSAGE(CoupleBosses, REP(1, all));

// Extra attempts at a couple's activities. Unlike the daily ones, they don't expire.
struct FoundTimes : wire::Message {
  std::vector<ItemInfo> all;
  static const wire::Schema schema;
};
MESSAGE(FoundTimes, REP(1, all));

int32_t& FoundFor(const Player& player, int32_t activity) {
  return FindOrAdd(player.Of<FoundTimes>().all, &ItemInfo::id, activity).count;
}

// Adds an event to the couple's history. If it is full, the oldest everyday event is removed.
void Remember(GameServer& server, const Player& player, CoupleEvent::Type what,
              int32_t activity = 0, Stage stage = Begun) {
  constexpr size_t most = 300;
  std::vector<LoverEvent>& events = BondOf(player).events;
  const auto isEveryday = [](const LoverEvent& event) {
    return event.eventType != FellInLove && event.eventType != Wed;
  };
  if (events.size() >= most)
    if (const auto old = std::ranges::find_if(events, isEveryday); old != events.end())
      events.erase(old);
  events.push_back({.eventType = what,
                    .time = int32_t(server.now()),
                    .actorID = player.role->ActorID,
                    .param = activity,
                    .flagParam = stage,
                    .targetID = LoverOf(player)});
}

// Returns whether the player will be the husband. A demon is a man's wife or a woman's husband.
bool IsHusband(const Player& player, const Player& lover) {
  const int32_t sex = player.props->SexIndex;
  const bool isDemon = sex != Man && sex != Woman;
  return isDemon ? lover.props->SexIndex == Woman : sex == Man;
}

// Makes the player and a computer-controlled player lovers. Only the player keeps data about it.
void BeginLove(GameServer& server, const Player& player, const Player& other) {
  const FriendInfo* dear = FriendOf(player, other.role->ActorID);
  const bool isHusband = IsHusband(player, other);
  LoverData& bond = BondOf(player);
  bond = {.qingyuanValue = dear ? dear->qinmivalue : 0, .relaTionLv = Lovers};
  bond.manID = (isHusband ? player : other).role->ActorID;
  bond.womenID = (isHusband ? other : player).role->ActorID;
  player.Of<FoundTimes>() = {};  // extra outings and the like, found with a former lover
  for (const auto [activity, row] : server.tables.kangliData)
    bond.kangLiInfos.push_back({.id = activity, .count = triesPerDay});
  Remember(server, player, FellInLove);
}

// --- Love and marriage ---

bool CanLove(const Player& player, int32_t otherID) {
  const FriendInfo* dear = FriendOf(player, otherID);
  return BondOf(player).relaTionLv == None && dear && dear->qinmivalue >= closenessForLove &&
         dear->sex != player.props->SexIndex;
}

// After a simple wedding, a couple can still have a grand one (HeldLater).
bool CanMarry(const Player& player, int32_t wedding, int32_t otherID) {
  const LoverData& bond = BondOf(player);
  if (LoverOf(player) != otherID) return false;
  if (wedding == HeldLater) return bond.relaTionLv == Married && bond.marryType == Simple;
  return (wedding == Simple || wedding == Grand) && bond.relaTionLv == Lovers &&
         bond.qingyuanValue >= affectionToMarry;
}

void CheckWish(const Visit& visit, int32_t wish, int32_t wedding, int32_t otherID) {
  visit.PlayerWith(otherID);  // refuses if that player no longer exists
  const bool isPossible = (wish == ToLove && CanLove(visit.player, otherID)) ||
                          (wish == ToMarry && CanMarry(visit.player, wedding, otherID));
  if (!isPossible) throw Refusal{RET_FAIL};
}

// Marries the player to his lover. A second, grand wedding (HeldLater) isn't recorded or announced.
void Marry(Visit& visit, int32_t wedding, const Player& other) {
  LoverData& bond = BondOf(visit.player);
  bond.qingyuanValue += RosesFor(wedding);  // each rose adds a point of affection
  bond.relaTionLv = Married;
  bond.marryType = wedding;
  if (wedding == HeldLater) return;
  Remember(visit.server, visit.player, Wed);
  Proclaim(visit.server, Announcement::Wedding,
           {visit.player.props->ActorName, other.props->ActorName});
}

void Unite(Visit& visit, int32_t wish, int32_t wedding, int32_t otherID) {
  CheckWish(visit, wish, wedding, otherID);
  const Player& other = visit.PlayerWith(otherID);
  if (wish == ToLove)
    BeginLove(visit.server, visit.player, other);
  else
    Marry(visit, wedding, other);
  TellBond(visit);
}

// Refuses the player's proposal if it can't be granted, or if he lacks the roses for a wedding.
void CheckProposal(const Visit& visit, const TosRequestMakeLoverRelation& ask) {
  CheckWish(visit, ask.askType, ask.marryType, ask.actorID);
  if (ask.askType == ToMarry && CountOf(visit, Goods::rose) < RosesFor(ask.marryType))
    throw Refusal{RET_ITEM_NOTENOUGH};
}

// The player proposes love or marriage. The other one agrees a moment later.
void Propose(Visit& visit, const TosRequestMakeLoverRelation& ask,
             TocRequestMakeLoverRelation& reply) {
  CheckProposal(visit, ask);
  reply.reqId = visit.player.role->ActorID;
  visit.AnswerLater([ask](Visit& later) {
    CheckProposal(later, ask);
    if (ask.askType == ToMarry) later.Take(Goods::rose, RosesFor(ask.marryType));
    Unite(later, ask.askType, ask.marryType, ask.actorID);
    later.Push(TocAnswerMakeLoverRelation{.bSuccess = true,
                                          .askType = ask.askType,
                                          .actorID = later.player.role->ActorID,
                                          .bAgree = true,
                                          .repName = later.PlayerWith(ask.actorID).props->ActorName,
                                          .marryType = ask.marryType});
  });
}

// The player answers a proposal by a computer-controlled player, whose weddings are simple.
void AnswerProposal(Visit& visit, const TosAnswerMakeLoverRelation& ask,
                    TocAnswerMakeLoverRelation& reply) {
  reply.repName = visit.PlayerWith(ask.actorID).props->ActorName;
  if (ask.bAgree) Unite(visit, ask.askType, Simple, ask.actorID);
}

// A computer-controlled player proposes love to the player or, if they are lovers, marriage.
void ProposeToPlayer(Visit& visit, const Player& other) {
  const int32_t id = other.role->ActorID;
  const bool areLovers = LoverOf(visit.player) == id;
  const bool canAsk = areLovers ? CanMarry(visit.player, Simple, id) : CanLove(visit.player, id);
  if (!canAsk) return;
  visit.Push(TocRequestMakeLoverRelation{.bSuccess = true,
                                         .askType = areLovers ? ToMarry : ToLove,
                                         .actorID = visit.player.role->ActorID,
                                         .reqName = other.props->ActorName,
                                         .reqId = id,
                                         .marryType = areLovers ? Simple : NoWedding});
}

// The player leaves his lover, husband or wife.
void Separate(Visit& visit, const TosJieChuLoverRelation& ask, TocJieChuLoverRelation&) {
  LoverData& bond = BondOf(visit.player);
  if (bond.relaTionLv == None || LoverOf(visit.player) != ask.targetID) throw Refusal{RET_FAIL};
  for (TongXinSuoData& lock : visit.server.World().Of<Locks>().all)
    if (lock.manId == bond.manID && lock.maleId == bond.womenID) lock.bBroken = true;
  // After a separation the player gets the shared items, because most came from him.
  std::erase_if(bond.itemInfoMap, [](const ItemInfo& item) { return item.count < 1; });
  visit.Give(bond.itemInfoMap);
  bond = {};
  TellBond(visit);
}

// The player sends a friend a rose, which brings the two closer.
void SendRose(Visit& visit, const TosSendGift& ask, TocSendGift&) {
  FriendInfo* dear = FriendOf(visit.player, ask.actorID);
  if (!dear) throw Refusal{RET_FAIL};
  visit.Take(Goods::rose);
  BringCloser(visit, *dear);
  // A gift to the player's lover increases the couple's affection.
  if (LoverOf(visit.player) != ask.actorID) return;
  ++BondOf(visit.player).qingyuanValue;
  TellBond(visit);
}

// --- Activities of a couple ---

const KangLiData& ActivityWith(const GameServer& server, int32_t id) {
  const KangLiData* row = server.tables.kangliData.Find(id);
  if (!row) throw Refusal{RET_FAIL};
  return *row;
}

KangLiInfo& CounterOf(LoverData& bond, int32_t activity) {
  return Find(bond.kangLiInfos, &KangLiInfo::id, activity, RET_FAIL);
}

void CheckActivity(const Visit& visit, int32_t id) {
  LoverData& bond = BondOf(visit.player);
  const int32_t needed = id == rite ? Married : Lovers;
  if (bond.relaTionLv < needed || bond.fuQiShiwuID > 0 ||
      CounterOf(bond, id).count < ActivityWith(visit.server, id).costTimes)
    throw Refusal{RET_FAIL};
}

CoupleEvent::Type EventOf(const KangLiData& activity) {
  return CoupleEvent::Type(Outing + activity.type - 1);
}

// The couple begins an activity, such as an outing. It can do so only a few times a day.
void BeginActivity(Visit& visit, int32_t id) {
  CheckActivity(visit, id);
  const KangLiData& activity = ActivityWith(visit.server, id);
  LoverData& bond = BondOf(visit.player);
  CounterOf(bond, id).count -= activity.costTimes;
  bond.fuQiShiwuID = id;
  bond.fuQiShiwuParam = int32_t(visit.server.now());
  Remember(visit.server, visit.player, EventOf(activity), id);
  TellBond(visit);
}

bool IsTimeUp(const GameServer& server, const LoverData& bond) {
  return server.now() >=
         bond.fuQiShiwuParam + year * ActivityWith(server, bond.fuQiShiwuID).timeConsuming;
}

// Lets the couple read a random poem one more time, which needs `costTimes` attempts.
const KangLiData& FindPoem(Visit& visit) {
  std::vector<const KangLiData*> poems;
  for (const auto [id, row] : visit.server.tables.kangliData)
    if (EventOf(*row) == Poem) poems.push_back(row);
  const KangLiData& found = *poems.at(size_t(visit.server.dice.Draw(0, int(poems.size()))));
  CounterOf(BondOf(visit.player), found.id).count += found.costTimes;
  FoundFor(visit.player, found.id) += found.costTimes;
  return found;
}

// Puts the usual rewards of an activity into the couple's shared bag: a dew for each grade of its
// quality, and a pill for each grade above green. Returns a text that lists them.
std::string ShareRewards(Visit& visit, const KangLiData& activity) {
  const int32_t dews = activity.quality;
  const int32_t pills = std::max(activity.quality - Quality::Green, 0);
  std::string text;
  for (const auto& [item, count] : {std::pair(Goods::dew, dews), {Goods::creationPill, pills}}) {
    if (count < 1) continue;
    ChangeShared(BondOf(visit.player), item, count);
    text += fmt::format("{}x{}，", visit.server.tables.inventory[item].name, count);
  }
  return text;
}

// On an outing, the couple may find more items, or a poem. Returns a text about that.
std::string FindMoreOutside(Visit& visit, const KangLiData& outing, std::vector<ItemInfo>& finds) {
  Dice& dice = visit.server.dice;
  std::string text;
  // The better the couple knows a place, the likelier it finds twice the items.
  const int32_t chanceOfMore = CounterOf(BondOf(visit.player), outing.id).exploresNum;
  if (dice.Draw(0, 100) < chanceOfMore) {
    for (const ItemInfo& item : Draw(visit.server.tables, dice, outing.dropId)) AddUp(finds, item);
    text += "此地已熟，又多寻得一份。";
  }
  const bool findsPoem = dice.CheckRate(1, 3);
  if (findsPoem) text += fmt::format("路上拾得一卷《{}》，可多吟诵一次。", FindPoem(visit).name);
  return text;
}

// Gives the couple the rewards of an activity, and lists them in a mail.
void Reward(Visit& visit, const KangLiData& activity) {
  LoverData& bond = BondOf(visit.player);
  int32_t affection = activity.qingyuanValue;
  if (EventOf(activity) == SweetTalk) {
    affection += GainsOf(visit.player).affection;
    CountToward(visit, Title::sweetTalker);
  }
  const int32_t money = 2 * activity.quality;  // two coins for each grade
  bond.qingyuanValue += affection;
  bond.money += money;
  std::string text = fmt::format("{}\n《{}》已毕，情缘值+{}，情缘货币+{}。夫妻背包中多了",
                                 activity.word, activity.name, affection, money);
  text += ShareRewards(visit, activity);
  std::vector<ItemInfo> finds = Draw(visit.server.tables, visit.server.dice, activity.dropId);
  if (EventOf(activity) == Outing) text += FindMoreOutside(visit, activity, finds);
  SendMail(visit, "携手同归", (text + "途中所得一并附上。").c_str(), std::move(finds));
}

// Ends the couple's activity. Returns true if it lasted long enough for the rewards.
bool EndActivity(Visit& visit) {
  GameServer& server = visit.server;
  LoverData& bond = BondOf(visit.player);
  const bool isDone = IsTimeUp(server, bond);
  const KangLiData& activity = ActivityWith(server, bond.fuQiShiwuID);
  const CoupleEvent::Type event = EventOf(activity);
  // The couple's log only tells how outings and poems have ended.
  if (event == Outing || event == Poem)
    Remember(server, visit.player, event, activity.id, isDone ? Done : Cancelled);
  bond.fuQiShiwuID = bond.fuQiShiwuParam = 0;
  if (isDone) {
    KangLiInfo& counter = CounterOf(bond, activity.id);
    ++counter.adventureTimes;
    constexpr int32_t wholePlace = 100;  // in percent
    counter.exploresNum = std::min(counter.exploresNum + activity.explores, wholePlace);
    Reward(visit, activity);
    if (activity.id == rite) TryToConceive(visit);
  }
  TellBond(visit);
  return isDone;
}

// The player proposes an activity. His lover agrees a moment later.
void ProposeActivity(Visit& visit, const TosRequestStartFuQiShiWu& ask, TocRequestStartFuQiShiWu&) {
  CheckActivity(visit, ask.shiwuID);
  visit.AnswerLater([id = ask.shiwuID](Visit& later) {
    BeginActivity(later, id);
    later.Push(TocAnswerStartFuQiShiWu{
        .anserName = later.PlayerWith(LoverOf(later.player)).props->ActorName,
        .reqID = later.player.role->ActorID,
        .shiwuID = id,
        .bAgree = true,
        .isSuccess = true});
  });
}

void AnswerActivityProposal(Visit& visit, const TosAnswerStartFuQiShiWu& ask,
                            TocAnswerStartFuQiShiWu&) {
  if (ask.bAgree) BeginActivity(visit, ask.shiwuID);
}

// The player's lover proposes the first outing for which they have attempts left.
void ProposeOutingToPlayer(Visit& visit, const Player& other) {
  LoverData& bond = BondOf(visit.player);
  const bool isBusy = bond.fuQiShiwuID > 0;
  if (LoverOf(visit.player) != other.role->ActorID || isBusy) return;
  for (const auto [id, row] : visit.server.tables.kangliData)
    if (EventOf(*row) == Outing && CounterOf(bond, id).count >= row->costTimes)
      return visit.Push(TocRequestStartFuQiShiWu{.reqName = other.props->ActorName,
                                                 .targetID = visit.player.role->ActorID,
                                                 .shiwuID = id,
                                                 .isSuccess = true});
}

void StopActivity(Visit& visit, const TosCancelFuQiShiWu&, TocCancelFuQiShiWu&) {
  if (BondOf(visit.player).fuQiShiwuID < 1) throw Refusal{RET_FAIL};
  if (!EndActivity(visit)) throw Refusal{};  // the reply says that there is no reward
}

// Ends the couple's activity if its time is up, and tells the client.
void EndActivityInTime(Visit& visit) {
  const LoverData& bond = BondOf(visit.player);
  const int32_t id = bond.fuQiShiwuID;
  if (id < 1 || !IsTimeUp(visit.server, bond)) return;
  EndActivity(visit);
  visit.Push(
      TocCancelFuQiShiWu{.shiwuID = id, .targetID = visit.player.role->ActorID, .isSuccess = true});
}

// --- Padlocks, and the bosses that only couples with a padlock can fight ---

// The ids 0 and 1 mean that the couple has no padlock.
bool HasLock(const LoverData& bond) {
  return bond.tongXinSuoMapID > 1;
}

// Saves where the couple has hung up its padlock, and since when, so that all players can see it.
void RecordLock(GameServer& server, const Player& player, int32_t map, int32_t since) {
  LoverData& bond = BondOf(player);
  bond.tongXinSuoMapID = map;
  bond.tongXinSuoStartTime = since;
  const auto name = [&](int32_t id) {
    if (id == player.role->ActorID) return player.props->ActorName;
    const FriendInfo* lover = FriendOf(player, id);
    return lover ? std::string(lover->name) : "";
  };
  std::vector<TongXinSuoData>& locks = server.World().Of<Locks>().all;
  locks.push_back({.index = int32_t(locks.size()) + 1,
                   .manName = name(bond.manID),
                   .maleName = name(bond.womenID),  // despite the field's name
                   .manId = bond.manID,
                   .maleId = bond.womenID,
                   .mapID = map,
                   .startTime = since});
}

void HangLock(Visit& visit, int32_t map) {
  const LoverData& bond = BondOf(visit.player);
  if (bond.relaTionLv == None || HasLock(bond) || !visit.server.tables.mapData.Find(map))
    throw Refusal{RET_FAIL};
  RecordLock(visit.server, visit.player, map, int32_t(visit.server.now()));
  TellBond(visit);
}

// Returns a computer-controlled player of this sex. The number decides which one.
const Player& Choose(GameServer& server, Sex sex, int32_t number) {
  std::vector<const Player*> people;
  for (const Player& other : server.Others())
    if (other.props->SexIndex == sex) people.push_back(&other);
  return *people[size_t(number) % people.size()];
}

// Returns the padlocks of computer-controlled couples on this map. The map's id decides whose they
// are, so they remain the same. The lock of a couple that has separated is broken.
std::vector<TongXinSuoData> OldLocks(const Visit& visit, int32_t map) {
  const int32_t lover = LoverOf(visit.player), count = 2 + map % 4;
  std::vector<TongXinSuoData> locks;
  for (int32_t i = 0; i < count; ++i) {
    // The factors are arbitrary. They only bring together different people on different maps.
    const Player& man = Choose(visit.server, Man, map * 5 + i * 3);
    const Player& woman = Choose(visit.server, Woman, map * 3 + i);
    const bool hasLeftForPlayer = man.role->ActorID == lover || woman.role->ActorID == lover;
    const bool isAlwaysBroken = i == 1;  // so that there is a broken lock on every map
    constexpr int32_t week = 7 * 24 * 3600;
    locks.push_back({.index = i + 1,
                     .manName = man.props->ActorName,
                     .maleName = woman.props->ActorName,  // despite the field's name
                     .manId = man.role->ActorID,
                     .maleId = woman.role->ActorID,
                     .mapID = map,
                     .startTime = int32_t(visit.server.now()) - (i + 1) * week,
                     .bBroken = hasLeftForPlayer || isAlwaysBroken});
  }
  return locks;
}

// The player proposes to hang up a padlock. His lover agrees a moment later.
void ProposeLock(Visit& visit, const TosRequestGuaTongXinSuo& ask, TocRequestGuaTongXinSuo&) {
  if (LoverOf(visit.player) != ask.targetID) throw Refusal{RET_FAIL};
  visit.AnswerLater([map = ask.mapID](Visit& later) {
    HangLock(later, map);
    later.Push(TocAnswerGuaTongXinSuo{
        .reqID = later.player.role->ActorID,
        .answerName = later.PlayerWith(LoverOf(later.player)).props->ActorName,
        .mapID = map,
        .bAgree = true,
        .isSuccess = true});
  });
}

void AnswerLockProposal(Visit& visit, const TosAnswerGuaTongXinSuo& ask, TocAnswerGuaTongXinSuo&) {
  if (ask.bAgree) HangLock(visit, ask.mapID);
}

void ProposeLockToPlayer(Visit& visit, const Player& other) {
  if (LoverOf(visit.player) != other.role->ActorID || HasLock(BondOf(visit.player))) return;
  visit.Push(TocRequestGuaTongXinSuo{.reqName = other.props->ActorName,
                                     .mapID = visit.player.props->MapID,
                                     .targetID = visit.player.role->ActorID,
                                     .isSuccess = true});
}

void ListLocks(Visit& visit, const TosOnGetTongXinSuoData& ask, TocOnGetTongXinSuoData& reply) {
  for (const TongXinSuoData& lock : visit.server.World().Of<Locks>().all)
    if (lock.mapID == ask.mapID) reply.infos.push_back(lock);
  for (TongXinSuoData& lock : OldLocks(visit, ask.mapID)) reply.infos.push_back(lock);
}

// Returns the state of a boss that only couples can fight. At the first request it is unhurt.
TongXinSuoBossInfo& StateOfBoss(Visit& visit, int32_t id) {
  const BossData& row = BossOf(visit.server, id);
  if (row.type != BossType::FuQiBoss) throw Refusal{RET_BOSS_CANNOTFIND};
  std::vector<TongXinSuoBossInfo>& all = visit.player.Of<CoupleBosses>().all;
  const auto known = std::ranges::find(all, id, &TongXinSuoBossInfo::bossConfigID);
  if (known != all.end()) return *known;
  return all.emplace_back(
      TongXinSuoBossInfo{.bossConfigID = id, .bossLeftHp = FullHp(visit.server, row)});
}

// The player attacks a boss that only couples with a padlock, a sign of their love, can fight.
void FightCoupleBoss(Visit& visit, const TosFightTongXinSuoBoss& ask,
                     TocFightTongXinSuoBoss& reply) {
  LoverData& bond = BondOf(visit.player);
  TongXinSuoBossInfo& boss = StateOfBoss(visit, ask.bossID);
  const BossData& row = BossOf(visit.server, ask.bossID);
  if (boss.bossLeftHp < 1) throw Refusal{RET_BOSS_ISDIE};
  if (!HasLock(bond) || bond.qingyuanValue < row.qingyuanValue) throw Refusal{RET_FAIL};
  BossFight fight = AttackBoss(visit, row, boss.bossLeftHp);
  boss.bossLeftHp -= fight.damage;
  if (boss.bossLeftHp < 1) {  // it is defeated
    constexpr int32_t prize = 5;
    bond.money += prize;
    TellBond(visit);
  }
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
}

void ListBosses(Visit& visit, const TosUpdateTongXinSuoBossInfo& ask,
                TocUpdateTongXinSuoBossInfo& reply) {
  for (const int32_t id : ask.ids) reply.infos.push_back(StateOfBoss(visit, id));
}

// Moves items that only couples use from the player's bag to the couple's shared bag.
void Share(Visit& visit) {
  if (BondOf(visit.player).relaTionLv == None) return;
  std::vector<ItemInfo> found;
  for (const PackageItemInfo& stack : visit.player.bags->Items) {
    const Inventory* kind = visit.server.tables.inventory.Find(stack.configID);
    if (kind && kind->InventoryType == InventoryType::QingyuanSource)
      found.push_back({.id = stack.configID, .count = stack.count});
  }
  for (const ItemInfo& item : found) {
    visit.Take(item.id, item.count);
    ChangeShared(BondOf(visit.player), item.id, item.count);
  }
  if (!found.empty()) TellBond(visit);
}

// Prepares a test account whose player is married, and whose child is about to be born.
void BeginFamily(GameServer& server, Player& player) {
  const FriendInfo* dearest = DearestOf(player);
  if (!dearest) return;
  BeginLove(server, player, server.PersonWith(dearest->actorID));
  Remember(server, player, Wed);
  constexpr int32_t month = 30 * 24 * 3600, firstMap = 1001;
  const int32_t now = int32_t(server.now()), wedding = now - month;
  LoverData& bond = BondOf(player);
  for (LoverEvent& event : bond.events) event.time = wedding;
  bond.qingyuanValue = affectionToMarry;
  bond.relaTionLv = Married;
  bond.marryType = Simple;
  bond.money = 100;
  RecordLock(server, player, firstMap, wedding);  // couples hang up a padlock as a sign of love
  for (const int32_t item : {Goods::dew, Goods::creationPill}) ChangeShared(bond, item, 10);
  CounterOf(bond, rite).adventureTimes = 1;  // they have had their wedding night
  bond.huaiYunInfo = HuaiYunInfo{.huaiYunTime = now - secondsWithChild,
                                 .taierZiZhi = 88,
                                 .taierJianKangValue = 92,
                                 .maleTiLiValue = 60,
                                 .shengChanActionIndex = -1};  // the birth hasn't begun
}

constexpr int32_t scrollForLovers = 505, pillForMarried = 512;

// Uses an item that increases a couple's affection.
void UseGift(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  LoverData& bond = BondOf(visit.player);
  const int32_t needed = ask.configID == pillForMarried ? Married : Lovers;
  if (bond.relaTionLv < needed) throw Refusal{RET_FAIL};
  visit.Take(ask.configID, ask.count);
  bond.qingyuanValue += visit.server.tables.inventory[ask.configID].values.at(0) * ask.count;
  TellBond(visit);
}

// Awards the titles for a year of marriage, and for a padlock that has hung long enough.
void AwardLongLove(Visit& visit) {
  constexpr int32_t day = 24 * 3600, wholeYear = 365 * day;
  const time_t now = visit.server.now();
  const LoverData& bond = BondOf(visit.player);
  for (const LoverEvent& event : bond.events)
    if (event.eventType == Wed && now - event.time >= wholeYear)
      Award(visit, Title::forBetterOrWorse);
  if (bond.relaTionLv == Married && HasLock(bond) &&
      now - bond.tongXinSuoStartTime >= daysUntilLockIsFull * day)
    Award(visit, Title::wingToWing);
}

}  // namespace

LoverData& BondOf(const Player& player) {
  return player.Of<LoverData>();
}

int32_t LoverOf(const Player& player) {
  const LoverData& bond = BondOf(player);
  const bool isHusband = bond.manID == player.role->ActorID;
  return isHusband ? bond.womenID : bond.manID;
}

void TellBond(Visit& visit) {
  visit.Push(TocUpdateLoverData{.info = BondOf(visit.player)});
}

void ChangeShared(LoverData& bond, int32_t item, int32_t by) {
  int32_t& count = FindOrAdd(bond.itemInfoMap, &ItemInfo::id, item).count;
  if (count + by < 0) throw Refusal{RET_ITEM_NOTENOUGH};
  count += by;
}

// Registers all that the server does about couples.
void AnswerCouples(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::Wife || progress == Progress::Husband) BeginFamily(server, player);
  });
  server.AtNewDay([](Player& player) {
    for (KangLiInfo& counter : BondOf(player).kangLiInfos)
      // The couple keeps the attempts that it has found on outings but not used.
      FillUp(counter.count, triesPerDay, FoundFor(player, counter.id));
    player.Of<CoupleBosses>().all.clear();
  });
  server.AtLogin([](Visit& visit) {
    TellBond(visit);
    AwardLongLove(visit);
  });
  server.AfterAnswers(Share);
  server.AfterAnswers(EndActivityInTime);
  server.On(&TosUsePackageItem::configID, scrollForLovers, UseGift);
  server.On(&TosUsePackageItem::configID, pillForMarried, UseGift);
  server.On(Propose);
  server.On(AnswerProposal);
  server.On(Separate);
  server.On(SendRose);
  server.On(ProposeActivity);
  server.On(AnswerActivityProposal);
  server.On(StopActivity);
  server.On(ProposeLock);
  server.On(AnswerLockProposal);
  server.On(ListLocks);
  server.On(ListBosses);
  server.On(FightCoupleBoss);
  // What the player can tell a computer-controlled one: a proposal, an outing or a padlock.
  WhenTold("求婚", ProposeToPlayer);
  WhenTold("游玩", ProposeOutingToPlayer);
  WhenTold("同心锁", ProposeLockToPlayer);
}
