#include "sandbox/bonds/couples.h"

#include <algorithm>

#include "config/boss.h"
#include "config/couple.h"
#include "config/csvmanager.h"
#include "config/item.h"
#include "config/worldmap.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/birth.h"
#include "rules/couple.h"
#include "rules/goods.h"
#include "rules/titles.h"
#include "sandbox/attempts.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/drops.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/friends.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;
using namespace Couple;
using namespace CoupleEvent;
using namespace Wooing;

namespace {

constexpr int32_t triesPerDay = 3;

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

// A couple can do each joint activity a few times a day. This struct counts the extra times that
// the couple has won. Unlike the daily ones, they don't expire.
struct FoundTimes : wire::Message {
  std::vector<ItemInfo> all;
  static const wire::Schema schema;
};
MESSAGE(FoundTimes, REP(1, all));

int32_t& FoundFor(const Player& player, int32_t activity) {
  return FindOrAdd(player.Of<FoundTimes>().all, &ItemInfo::id, activity).count;
}

bool IsHusband(const Player& player) {
  return BondOf(player).manID == player.role->ActorID;
}

// Adds an event to the couple's history. If the history is full, its oldest everyday event is
// removed.
void Remember(GameServer& server, const Player& player, CoupleEvent::Type what,
              int32_t activity = 0, Stage stage = Begun) {
  constexpr size_t most = 300;
  std::vector<LoverEvent>& events = BondOf(player).events;
  const auto isEveryday = [](const LoverEvent& event) { return event.eventType >= Outing; };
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

void BeginLove(GameServer& server, const Player& player, const Player& other) {
  // A player is a man, a woman or a demon. Demons become wives of men and husbands of women.
  constexpr int32_t man = 0, woman = 1;
  const int32_t sex = player.props->SexIndex, otherSex = other.props->SexIndex;
  const bool isHusband = sex == man || (sex != woman && otherSex == woman);
  const FriendInfo* dear = FriendOf(player, other.role->ActorID);
  LoverData& bond = BondOf(player);
  player.Of<FoundTimes>() = {};
  bond = {.qingyuanValue = dear ? dear->qinmivalue : 0, .relaTionLv = Lovers};
  bond.manID = (isHusband ? player : other).role->ActorID;
  bond.womenID = (isHusband ? other : player).role->ActorID;
  for (const auto [id, row] : server.tables.kangliData)
    bond.kangLiInfos.push_back({.id = id, .count = triesPerDay});
  Remember(server, player, FellInLove);
}

// --- Love and marriage ---

bool CanBeGranted(const Player& player, int32_t wish, int32_t wedding, int32_t otherID) {
  const LoverData& bond = BondOf(player);
  if (wish == ToLove) {
    const FriendInfo* dear = FriendOf(player, otherID);
    return bond.relaTionLv == None && dear && dear->qinmivalue >= closenessForLove &&
           dear->sex != player.props->SexIndex;
  }
  if (wish != ToMarry || LoverOf(player) != otherID) return false;
  if (wedding == HeldLater) return bond.relaTionLv == Married && bond.marryType == Simple;
  return (wedding == Simple || wedding == Grand) && bond.relaTionLv == Lovers &&
         bond.qingyuanValue >= affectionToMarry;
}

void CheckWish(const Visit& visit, int32_t wish, int32_t wedding, int32_t otherID, bool hasAsked) {
  visit.PlayerWith(otherID);  // refuses if that player no longer exists
  if (!CanBeGranted(visit.player, wish, wedding, otherID)) throw Refusal{RET_FAIL};
  if (hasAsked && wish == ToMarry && CountOf(visit, Goods::rose) < RosesFor(wedding))
    throw Refusal{RET_ITEM_NOTENOUGH};
}

void Unite(Visit& visit, int32_t wish, int32_t wedding, int32_t otherID, bool hasAsked) {
  CheckWish(visit, wish, wedding, otherID, hasAsked);
  if (wish == ToLove) {
    BeginLove(visit.server, visit.player, visit.PlayerWith(otherID));
  } else {
    if (hasAsked) visit.Take(Goods::rose, RosesFor(wedding));
    LoverData& bond = BondOf(visit.player);
    bond.qingyuanValue += RosesFor(wedding);
    if (bond.relaTionLv == Lovers) Remember(visit.server, visit.player, Wed);
    bond.relaTionLv = Married;
    bond.marryType = wedding;
    if (wedding != HeldLater)
      Proclaim(visit.server, Announcement::Wedding,
               {visit.player.props->ActorName, visit.PlayerWith(otherID).props->ActorName});
  }
  TellBond(visit);
}

void AnswerLove(GameServer& server) {
  server.On(
      [](Visit& visit, const TosRequestMakeLoverRelation& ask, TocRequestMakeLoverRelation& reply) {
        CheckWish(visit, ask.askType, ask.marryType, ask.actorID, true);
        reply.reqId = visit.player.role->ActorID;
        visit.AnswerLater([ask](Visit& later) {
          Unite(later, ask.askType, ask.marryType, ask.actorID, true);
          later.Push(
              TocAnswerMakeLoverRelation{.bSuccess = true,
                                         .askType = ask.askType,
                                         .actorID = later.player.role->ActorID,
                                         .bAgree = true,
                                         .repName = later.PlayerWith(ask.actorID).props->ActorName,
                                         .marryType = ask.marryType});
        });
      });
  server.On(
      [](Visit& visit, const TosAnswerMakeLoverRelation& ask, TocAnswerMakeLoverRelation& reply) {
        reply.repName = visit.PlayerWith(ask.actorID).props->ActorName;
        // The player has got this proposal from a computer-controlled player. Such players always
        // propose a simple wedding.
        if (ask.bAgree) Unite(visit, ask.askType, Simple, ask.actorID, false);
      });
  server.On([&server](Visit& visit, const TosJieChuLoverRelation& ask, TocJieChuLoverRelation&) {
    LoverData& bond = BondOf(visit.player);
    if (bond.relaTionLv == None || LoverOf(visit.player) != ask.targetID) throw Refusal{RET_FAIL};
    for (TongXinSuoData& lock : server.World().Of<Locks>().all)
      if (lock.manId == bond.manID && lock.maleId == bond.womenID) lock.bBroken = true;
    // After a separation the player gets the shared items, because most came from him.
    std::erase_if(bond.itemInfoMap, [](const ItemInfo& item) { return item.count < 1; });
    visit.Give(bond.itemInfoMap);
    bond = {};
    TellBond(visit);
  });
  // If the player writes "求婚" (proposal) to a computer-controlled player, this one proposes.
  WhenTold("求婚", [](Visit& visit, const Player& other) {
    const int32_t id = other.role->ActorID;
    const int32_t wish = LoverOf(visit.player) == id ? ToMarry : ToLove;
    const int32_t wedding = wish == ToMarry ? Simple : NoWedding;
    if (!CanBeGranted(visit.player, wish, wedding, id)) return;
    visit.Push(TocRequestMakeLoverRelation{.bSuccess = true,
                                           .askType = wish,
                                           .actorID = visit.player.role->ActorID,
                                           .reqName = other.props->ActorName,
                                           .reqId = id,
                                           .marryType = wedding});
  });
  server.On([](Visit& visit, const TosSendGift& ask, TocSendGift&) {
    FriendInfo* dear = FriendOf(visit.player, ask.actorID);
    if (!dear) throw Refusal{RET_FAIL};
    visit.Take(Goods::rose);
    BringCloser(visit, *dear);
    // A gift to the player's lover increases the couple's affection.
    if (LoverOf(visit.player) != ask.actorID) return;
    ++BondOf(visit.player).qingyuanValue;
    TellBond(visit);
  });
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

// Picks a random poem, and lets the couple read it one more time. Reading it once uses up
// `costTimes` attempts.
const KangLiData& FindPoem(Visit& visit) {
  std::vector<const KangLiData*> poems;
  for (const auto [id, row] : visit.server.tables.kangliData)
    if (EventOf(*row) == Poem) poems.push_back(row);
  const KangLiData& found = *poems.at(size_t(visit.server.dice.Draw(0, int(poems.size()))));
  CounterOf(BondOf(visit.player), found.id).count += found.costTimes;
  FoundFor(visit.player, found.id) += found.costTimes;
  return found;
}

// Gives the couple the rewards of an activity, and lists them in a mail.
void Reward(Visit& visit, const KangLiData& activity) {
  const CsvManager& tables = visit.server.tables;
  LoverData& bond = BondOf(visit.player);
  int32_t affection = activity.qingyuanValue;
  if (EventOf(activity) == SweetTalk) {
    affection += GainsOf(visit.player).affection;
    CountToward(visit, Title::sweetTalker);
  }
  const int32_t money = activity.quality * 2, pills = std::max(activity.quality - 3, 0);
  bond.qingyuanValue += affection;
  bond.money += money;
  std::string text = fmt::format("{}\n《{}》已毕，情缘值+{}，情缘货币+{}。夫妻背包中多了",
                                 activity.word, activity.name, affection, money);
  for (const auto& [item, count] :
       {std::pair(Goods::dew, activity.quality), {Goods::creationPill, pills}}) {
    if (count < 1) continue;
    ChangeShared(bond, item, count);
    text += fmt::format("{}x{}，", tables.inventory[item].name, count);
  }
  std::vector<ItemInfo> finds = Draw(tables, visit.server.dice, activity.dropId);
  // The better the couple knows a place, the likelier it finds twice the items.
  if (EventOf(activity) == Outing &&
      visit.server.dice.Draw(0, 100) < CounterOf(bond, activity.id).exploresNum) {
    for (const ItemInfo& item : Draw(tables, visit.server.dice, activity.dropId))
      AddUp(finds, item);
    text += "此地已熟，又多寻得一份。";
  }
  if (EventOf(activity) == Outing && visit.server.dice.CheckRate(1, 3))
    text += fmt::format("路上拾得一卷《{}》，可多吟诵一次。", FindPoem(visit).name);
  SendMail(visit, "携手同归", (text + "途中所得一并附上。").c_str(), std::move(finds));
}

// Ends the couple's activity. Returns true if it lasted long enough for the rewards.
bool EndActivity(Visit& visit) {
  GameServer& server = visit.server;
  LoverData& bond = BondOf(visit.player);
  const bool isDone = IsTimeUp(server, bond);
  const KangLiData& activity = ActivityWith(server, bond.fuQiShiwuID);
  const CoupleEvent::Type event = EventOf(activity);
  if (event == Outing || event == Poem)
    Remember(server, visit.player, event, activity.id, isDone ? Done : Cancelled);
  bond.fuQiShiwuID = bond.fuQiShiwuParam = 0;
  if (isDone) {
    KangLiInfo& counter = CounterOf(bond, activity.id);
    ++counter.adventureTimes;
    counter.exploresNum = std::min(counter.exploresNum + activity.explores, 100);
    Reward(visit, activity);
    if (activity.id == rite) MayConceive(visit);
  }
  TellBond(visit);
  return isDone;
}

void AnswerActivities(GameServer& server) {
  server.On([](Visit& visit, const TosRequestStartFuQiShiWu& ask, TocRequestStartFuQiShiWu&) {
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
  });
  server.On([](Visit& visit, const TosAnswerStartFuQiShiWu& ask, TocAnswerStartFuQiShiWu&) {
    if (ask.bAgree) BeginActivity(visit, ask.shiwuID);
  });
  server.On([](Visit& visit, const TosCancelFuQiShiWu&, TocCancelFuQiShiWu&) {
    if (BondOf(visit.player).fuQiShiwuID < 1) throw Refusal{RET_FAIL};
    if (!EndActivity(visit)) throw Refusal{};  // the reply says that there is no reward
  });
  server.AfterAnswers([&server](Visit& visit) {
    const LoverData& bond = BondOf(visit.player);
    const int32_t id = bond.fuQiShiwuID;
    if (id < 1 || !IsTimeUp(server, bond)) return;
    EndActivity(visit);
    visit.Push(TocCancelFuQiShiWu{
        .shiwuID = id, .targetID = visit.player.role->ActorID, .isSuccess = true});
  });
  WhenTold("游玩", [](Visit& visit, const Player& other) {
    if (LoverOf(visit.player) != other.role->ActorID || BondOf(visit.player).fuQiShiwuID > 0)
      return;
    for (const auto [id, row] : visit.server.tables.kangliData)
      if (EventOf(*row) == Outing && CounterOf(BondOf(visit.player), id).count >= row->costTimes)
        return visit.Push(TocRequestStartFuQiShiWu{.reqName = other.props->ActorName,
                                                   .targetID = visit.player.role->ActorID,
                                                   .shiwuID = id,
                                                   .isSuccess = true});
  });
}

// --- Padlocks, and the bosses that only couples with a padlock can fight ---

void KeepLock(GameServer& server, const Player& player, int32_t map, int32_t since) {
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
                   .maleName = name(bond.womenID),
                   .manId = bond.manID,
                   .maleId = bond.womenID,
                   .mapID = map,
                   .startTime = since});
}

void HangLock(Visit& visit, int32_t map) {
  const LoverData& bond = BondOf(visit.player);
  if (bond.relaTionLv == None || bond.tongXinSuoMapID > 1 || !visit.server.tables.mapData.Find(map))
    throw Refusal{RET_FAIL};
  KeepLock(visit.server, visit.player, map, int32_t(visit.server.now()));
  TellBond(visit);
}

// Returns the padlocks that computer-controlled couples have hung up on this map as a sign of their
// love. The second one is always broken, as if that couple had separated.
std::vector<TongXinSuoData> OldLocks(const Visit& visit, int32_t map) {
  GameServer& server = visit.server;
  const int32_t lover = LoverOf(visit.player);
  std::vector<const Player*> men, women;
  for (const Player& other : server.Others()) {
    if (other.props->SexIndex == 0) men.push_back(&other);
    if (other.props->SexIndex == 1) women.push_back(&other);
  }
  std::vector<TongXinSuoData> locks;
  for (int32_t i = 0; i < 2 + map % 4; ++i) {
    const Player& man = *men[size_t(map * 5 + i * 3) % men.size()];
    const Player& woman = *women[size_t(map * 3 + i) % women.size()];
    locks.push_back(
        {.index = i + 1,
         .manName = man.props->ActorName,
         .maleName = woman.props->ActorName,
         .manId = man.role->ActorID,
         .maleId = woman.role->ActorID,
         .mapID = map,
         .startTime = int32_t(server.now()) - (i + 1) * 86'400 * 7,
         .bBroken = i == 1 || man.role->ActorID == lover || woman.role->ActorID == lover});
  }
  return locks;
}

void AnswerLocks(GameServer& server) {
  server.On([](Visit& visit, const TosRequestGuaTongXinSuo& ask, TocRequestGuaTongXinSuo&) {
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
  });
  server.On([](Visit& visit, const TosAnswerGuaTongXinSuo& ask, TocAnswerGuaTongXinSuo&) {
    if (ask.bAgree) HangLock(visit, ask.mapID);
  });
  WhenTold("同心锁", [](Visit& visit, const Player& other) {
    if (LoverOf(visit.player) == other.role->ActorID && BondOf(visit.player).tongXinSuoMapID <= 1)
      visit.Push(TocRequestGuaTongXinSuo{.reqName = other.props->ActorName,
                                         .mapID = visit.player.props->MapID,
                                         .targetID = visit.player.role->ActorID,
                                         .isSuccess = true});
  });
  server.On([](Visit& visit, const TosOnGetTongXinSuoData& ask, TocOnGetTongXinSuoData& reply) {
    for (const TongXinSuoData& lock : visit.server.World().Of<Locks>().all)
      if (lock.mapID == ask.mapID) reply.infos.push_back(lock);
    for (TongXinSuoData& lock : OldLocks(visit, ask.mapID)) reply.infos.push_back(lock);
  });
}

TongXinSuoBossInfo& BossWith(Visit& visit, int32_t id) {
  const BossData& row = BossOf(visit.server, id);
  if (row.type != BossType::FuQiBoss) throw Refusal{RET_BOSS_CANNOTFIND};
  std::vector<TongXinSuoBossInfo>& all = visit.player.Of<CoupleBosses>().all;
  const auto known = std::ranges::find(all, id, &TongXinSuoBossInfo::bossConfigID);
  if (known != all.end()) return *known;
  return all.emplace_back(
      TongXinSuoBossInfo{.bossConfigID = id, .bossLeftHp = FullHp(visit.server, row)});
}

void AnswerCoupleBosses(GameServer& server) {
  server.AtNewDay([](Player& player) { player.Of<CoupleBosses>().all.clear(); });
  server.On(
      [](Visit& visit, const TosUpdateTongXinSuoBossInfo& ask, TocUpdateTongXinSuoBossInfo& reply) {
        for (const int32_t id : ask.ids) reply.infos.push_back(BossWith(visit, id));
      });
  server.On(
      [&server](Visit& visit, const TosFightTongXinSuoBoss& ask, TocFightTongXinSuoBoss& reply) {
        LoverData& bond = BondOf(visit.player);
        TongXinSuoBossInfo& boss = BossWith(visit, ask.bossID);
        const BossData& row = BossOf(server, ask.bossID);
        if (boss.bossLeftHp < 1) throw Refusal{RET_BOSS_ISDIE};
        if (bond.tongXinSuoMapID <= 1 || bond.qingyuanValue < row.qingyuanValue)
          throw Refusal{RET_FAIL};
        BossFight fight = AttackBoss(visit, row, boss.bossLeftHp);
        boss.bossLeftHp -= fight.damage;
        if (boss.bossLeftHp < 1) {
          constexpr int32_t prize = 5;
          bond.money += prize;
          TellBond(visit);
        }
        reply.fightInfos = std::move(fight.record);
        reply.fightRewards = std::move(fight.won);
      });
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

// Some test accounts start with a married player whose child is about to be born. This function
// prepares the marriage and the pregnancy.
void BeginFamily(GameServer& server, Player& player) {
  const FriendInfo* dearest = DearestOf(player);
  for (const Player& other : server.Others())
    if (dearest && other.role->ActorID == dearest->actorID) BeginLove(server, player, other);
  LoverData& bond = BondOf(player);
  Remember(server, player, Wed);
  const int32_t now = int32_t(server.now()), since = now - 30 * 86'400;
  for (LoverEvent& event : bond.events) event.time = since;
  bond.qingyuanValue = affectionToMarry;
  bond.relaTionLv = Married;
  bond.marryType = Simple;
  bond.money = 100;
  KeepLock(server, player, 1001, since);
  for (const int32_t item : {Goods::dew, Goods::creationPill}) ChangeShared(bond, item, 10);
  CounterOf(bond, rite).adventureTimes = 1;
  bond.huaiYunInfo = HuaiYunInfo{.huaiYunTime = now - secondsWithChild,
                                 .taierZiZhi = 88,
                                 .taierJianKangValue = 92,
                                 .maleTiLiValue = 60,
                                 .shengChanActionIndex = -1};
}

}  // namespace

LoverData& BondOf(const Player& player) {
  return player.Of<LoverData>();
}

int32_t LoverOf(const Player& player) {
  const LoverData& bond = BondOf(player);
  return IsHusband(player) ? bond.womenID : bond.manID;
}

void TellBond(Visit& visit) {
  visit.Push(TocUpdateLoverData{.info = BondOf(visit.player)});
}

void ChangeShared(LoverData& bond, int32_t item, int32_t by) {
  int32_t& count = FindOrAdd(bond.itemInfoMap, &ItemInfo::id, item).count;
  if (count + by < 0) throw Refusal{RET_ITEM_NOTENOUGH};
  count += by;
}

void AnswerCouples(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::Wife || progress == Progress::Husband) BeginFamily(server, player);
  });
  server.AtNewDay([](Player& player) {
    for (KangLiInfo& counter : BondOf(player).kangLiInfos)
      FillUp(counter.count, triesPerDay, FoundFor(player, counter.id));
  });
  // Items that increase affection: scrolls (505) for lovers, pills (512) for married couples.
  constexpr std::pair<int32_t, Relation> gifts[] = {{505, Lovers}, {512, Married}};
  for (const auto& [gift, relation] : gifts)
    server.On(&TosUsePackageItem::configID, gift,
              [least = relation](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
                LoverData& bond = BondOf(visit.player);
                if (bond.relaTionLv < least) throw Refusal{RET_FAIL};
                visit.Take(ask.configID, ask.count);
                const Inventory& kind = visit.server.tables.inventory[ask.configID];
                bond.qingyuanValue += kind.values.at(0) * ask.count;
                TellBond(visit);
              });
  server.AtLogin([&server](Visit& visit) {
    TellBond(visit);
    constexpr int32_t wholeYear = 365 * 24 * 3600;
    const LoverData& bond = BondOf(visit.player);
    for (const LoverEvent& event : bond.events)
      if (event.eventType == Wed && server.now() - event.time >= wholeYear)
        Award(visit, Title::forBetterOrWorse);
    if (bond.relaTionLv == Married && bond.tongXinSuoMapID > 1 &&
        server.now() - bond.tongXinSuoStartTime >= daysUntilLockIsFull * 24 * 3600)
      Award(visit, Title::wingToWing);
  });
  server.AfterAnswers(Share);
  AnswerLove(server);
  AnswerActivities(server);
  AnswerLocks(server);
  AnswerCoupleBosses(server);
}
