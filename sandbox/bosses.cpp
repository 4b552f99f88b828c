/*
 * Runs boss fights of two kinds: bosses that belong to one player, saved with him as OwnBosses,
 * and bosses that all players or a sect wear down together, held in memory by SharedBosses. A
 * challenge looks up the boss's row, and its type sends it to FightOwn or FightShared; both check
 * and charge the player first, let AttackBoss fight and pay, then write the damage back and push
 * the new state. Shared bosses have no timer: SharedBosses::Get compares the time of arrival with
 * the current boss and replaces it when a later one is due, so access has to go through Get. The
 * other handlers refill attempts, sell more of them, rank the hitters and hand out chests and
 * rewards for damage.
 */
#include "sandbox/bosses.h"

#include "config/boss.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/inscription.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/DateTime.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "sandbox/chats.h"
#include "sandbox/sects.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Keys of numbers kept in the player's pairs. TreasuryBoss and SinBoss hold the id of the boss
// whose turn it is, TreasuryTimes the attempts left.
enum Pair { TreasuryBoss = 83, TreasuryTimes = 84, OverlordWave = 92, SinBoss = 118 };

// The bosses that a player has for himself.
struct OwnBosses : wire::Message {
  // Filled when the player starts. Fights look up their boss here and don't add a missing one.
  std::vector<BossInfo> all;
  // It stays 0 until the first new day, which therefore doesn't count as a change of month.
  int32_t month{};  // of the sin that he fights
  static const wire::Schema schema;
};
MESSAGE(OwnBosses, REP(1, all), OPT(2, month));

// All three are seconds. The rests lie between two attacks by the same player on the same boss.
constexpr int32_t fieldRest = 20, demonRest = 40, protectedSeconds = 300;

// A boss that all players fight, as it stands since it came.
struct SharedBoss {
  // A bossID of 0 means that no boss has come yet.
  BossInfo info;
  Hitters hitters;
  // What one player has done to this boss. It is lost when the next boss comes, so attempts, rests
  // and claims start anew.
  struct Fighter {
    int32_t lastAttack{};
    bool isIn{};
    std::vector<uint8_t> claims = {0, 0, 0};
  };
  std::map<int32_t, Fighter> fighters;
};

// Only the first combat point of the boss's map is used. A missing map or one without points ends
// in a refusal, so callers can use the reference unchecked.
const CombatPoint& PointOf(const GameServer& server, const BossData& boss) {
  const MapData* map = server.tables.mapData.Find(boss.mapid);
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
  return server.tables.combatPoint[map->combatPointIDs[0]];
}

// The last time before now that it was that hour in China.
int32_t Last(int64_t now, std::initializer_list<double> hours) {
  // Works in seconds of China's local time. For the hours 12 and 21, a call at 10:00 finds 12:00
  // and 21:00 of yesterday, but nothing of today, and returns yesterday's 21:00.
  constexpr int64_t china = 8 * 3600, day = 24 * 3600;
  const int64_t local = now + china, midnight = local - local % day;
  int64_t last = 0;
  // Yesterday has to be tried too, as before the first hour of today the last time lies there. The
  // hours may come in any order, since the latest wins.
  for (const double hour : hours)
    for (const int64_t start : {midnight - day, midnight})
      if (const int64_t at = start + int64_t(hour * 3600); at <= local) last = std::max(last, at);
  return int32_t(last - china);
}

// Keeps the current boss for each id and sect and brings in the next one on demand.
class SharedBosses {
 public:
  explicit SharedBosses(GameServer& server) : server(server) {}

  // The guardian of a sect is its own.
  SharedBoss& Get(int32_t id, int32_t sect = 0) {
    // The ids 8001 to 8003 are stages of one boss. Whichever is asked for, the row of the present
    // stage counts.
    const BossData& row = BossOf(server, IsDog(id) ? dogStage : id);
    // Callers may pass the player's sect for any boss; for the other types it is dropped here, or
    // each sect would get its own copy.
    if (row.type != BossType::MenPaiBoss) sect = 0;
    SharedBoss& boss = bosses[{IsDog(id) ? firstDog : id, sect}];
    const int32_t now = int32_t(server.now()), came = Arrival(row, boss, now);
    // The boss stays until a later arrival is due. One born at 12:00 is still there at 20:00, when
    // Arrival gives 12:00, but at 21:00 it gives 21:00 and the boss is replaced, dead or alive.
    if (boss.info.bossID && came <= boss.info.bornTime) return boss;
    // Has to happen before Begin, which takes its row from dogStage. Otherwise the new boss would
    // start at the stage that the last one reached.
    if (IsDog(id)) dogStage = firstDog;
    // Only a boss that follows another is announced. The first one after the server starts comes
    // silently.
    if (boss.info.bossID && row.type == BossType::WorldBoss)
      Proclaim(server, News::DemonCame, {row.name});
    if (boss.info.bossID && row.type == BossType::YewaiBoss)
      Proclaim(server, News::FieldBossCame, {row.name});
    // Clears the hitters and fighters too. Begin alone sets only the info and adds to the hitters.
    boss = {};
    Begin(boss, BossOf(server, IsDog(id) ? dogStage : id), came, sect);
    return boss;
  }

  // As that player sees it.
  BossInfo Of(const Player& player, int32_t id) {
    // Get may replace the boss, so it comes before the player's own data are read.
    SharedBoss& boss = Get(id, player.props->MenpaiId);
    const int32_t actor = player.role->ActorID;
    const SharedBoss::Fighter& fighter = boss.fighters[actor];
    // A copy, as the fields set below are this player's and mustn't get into the shared state.
    BossInfo info = boss.info;
    info.lastChallengeTime = fighter.lastAttack;
    info.bIsEffective = fighter.isIn;
    info.mydamage = boss.hitters.Of(actor);
    info.rewardStatus = fighter.claims;
    return info;
  }

  // Enters a blow that has already been fought. The boss has to come from Get, and may be at its
  // next stage afterwards.
  void Hit(const Player& player, SharedBoss& boss, int64_t damage) {
    const int32_t actor = player.role->ActorID, now = int32_t(server.now());
    SharedBoss::Fighter& fighter = boss.fighters[actor];
    fighter.lastAttack = now;
    fighter.isIn = true;
    const std::string& name = player.props->ActorName;
    const BossData& row = BossOf(server, boss.info.bossID);
    // Within 300 seconds of its arrival a boss loses no HP, except in the field. Blows of 500, 700
    // and 600 add 500, 200 and 0 here, so the player's sum is 700, his best.
    if (row.type != BossType::YewaiBoss && now < boss.info.bornTime + protectedSeconds) {
      // Only the hardest blow counts, and it does no harm.
      boss.hitters.Add(actor, name, std::max<int64_t>(damage - boss.hitters.Of(actor), 0));
      return;
    }
    // From now on the blows add up, on top of the best one from the protected time.
    boss.hitters.Add(actor, name, damage);
    boss.info.leftHP = std::max<int64_t>(boss.info.leftHP - damage, 0);
    if (row.type == BossType::XueRen)  // whoever builds snowmen sees how it is
      server.World().Of<BossInfo>() = boss.info;
    if (boss.info.leftHP > 0) return;
    boss.info.killerName = name;
    // This starts the wait for the next field boss, see Arrival. For other types deadTime keeps
    // the time of arrival.
    if (row.type == BossType::YewaiBoss) boss.info.deadTime = now;
    // The next stage keeps the old bornTime. So Get doesn't take it for a new arrival, and the
    // protected time doesn't start again.
    if (IsDog(row.id) && dogStage < lastDog)  // what everybody did to it goes on counting
      Begin(boss, BossOf(server, ++dogStage), boss.info.bornTime);
  }

 private:
  static constexpr int32_t firstDog = 8001, lastDog = 8003;
  static bool IsDog(int32_t id) { return id >= firstDog && id <= lastDog; }

  // Returns when the boss that should be here now came. Get begins a new one if that is later than
  // the bornTime of the present one.
  int32_t Arrival(const BossData& row, const SharedBoss& boss, int32_t now) const {
    switch (row.type) {
      case BossType::YewaiBoss: {
        // A field boss returns missSecond after its death. If it died at 1000 and waits 600, it
        // stays dead up to 1599, and from 1600 on the result is now. While it lives, deadTime is 0
        // and it stays.
        const int32_t back = boss.info.deadTime + row.missSecond;
        return boss.info.bossID && (boss.info.deadTime == 0 || now < back) ? boss.info.bornTime
                                                                           : now;
      }
      case BossType::TianGouBoss:
        return Last(now, {18});
      case BossType::XueRen:
        return Last(now, {18.5});
      default:
        return Last(now, {12, 21});
    }
  }

  // Others have been there already.
  void Begin(SharedBoss& boss, const BossData& row, int32_t came, int32_t sect = 0) {
    // Sets a full boss, then takes off what other players are said to have done. Hitters already
    // present are kept and added to.
    const int64_t full = FullHp(server, row);
    const bool isField = row.type == BossType::YewaiBoss;
    boss.info = {.bossID = row.id,
                 .leftHP = full,
                 .deadTime = isField ? 0 : came,  // for those it is when they came
                 .xiyouRate = 35,
                 .maxHP = full,
                 .bornTime = came};
    // For a sect its members among the other players count, for the rest only the few from
    // BossHunters.
    for (const Player& other : sect ? std::span(server.Others()) : BossHunters(server)) {
      if (sect && other.props->MenpaiId != sect) continue;
      // Each level is worth 1/20,000 of the HP: at level 100 a boss of 1,000,000 loses 5,000.
      // Multiplying first keeps the division from rounding everything down to 0.
      const int64_t damage = full * LevelOf(other) / 20'000;
      boss.hitters.Add(other.role->ActorID, other.props->ActorName, damage);
      boss.info.leftHP -= damage;
    }
  }

  GameServer& server;
  // The key is the id and the sect, which is 0 for bosses without one. A map keeps references
  // valid when others are added, and FightShared relies on that during a fight.
  std::map<std::pair<int32_t, int32_t>, SharedBoss> bosses;
  int32_t dogStage = firstDog;
};

// Shared bosses go out by this way too, with the same bossType.
void Push(Visit& visit, std::vector<BossInfo> infos) {
  visit.Push(TocActorBossData{.bossType = VQBOSSTYPE_SINGLE, .infos = std::move(infos)});
}

// Leaves the killer and all times empty, so it also serves to revive a boss.
BossInfo Fresh(const GameServer& server, int32_t id) {
  const int64_t full = FullHp(server, BossOf(server, id));
  return {.bossID = id, .leftHP = full, .maxHP = full};
}

// The first boss of that kind after this one; the first of all after the last.
int32_t Next(const CsvManager& tables, BossType type, int32_t id) {
  // Expects the table to give its ids in rising order. With 5, 9 and 12, the next after 5 is 9,
  // and after 12 it is 5 again. An id of 0 gives the first, and without a boss of that type the
  // result is 0.
  int32_t first = 0;
  for (const auto [each, row] : tables.bossData) {
    // Overlords from 17001 on take no turn. AnswerOwn gives the player no entry for them either.
    if (row->type != type || (type == BossType::Zhuzai && each >= 17001)) continue;
    if (!first) first = each;
    if (each > id) return each;
  }
  return first;
}

std::vector<ItemInfo> Items(const std::vector<int32_t>& ids, const std::vector<int32_t>& counts) {
  std::vector<ItemInfo> items;
  for (const auto& [id, count] : Counted(ids, counts)) items.push_back({.id = id, .count = count});
  return items;
}

// Charges for one fight. It throws if the player has no attempt left, so it has to run before the
// fight.
void SpendOwnAttempt(Visit& visit, const BossData& row) {
  ActorProps& props = *visit.player.props;
  const auto spend = [&](int32_t& times, CmdPropType type) {
    if (times < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
    --times;
    visit.PushProps({type});
  };
  switch (row.type) {
    case BossType::Zhuzai:
      return spend(props.ZhuzaiTiaozhanTimes, VQPROPTYPE_ZHUZAIBOSSATKTIMES);
    case BossType::TianDiBoss:
      // This counter is in a pair and not in the props, so it can't go through spend.
      if (visit.Pair(TreasuryTimes) < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
      return visit.AddToPair(TreasuryTimes, -1);
    case BossType::QiZongZui:
      // A sin costs an item and no attempt.
      return visit.Take(481);
    default:
      return spend(props.SelfBossAtkTimes, VQPROPTYPE_SELFBOSSATKTIMES);
  }
}

void FightOwn(GameServer& server, Visit& visit, const BossData& row, TocChallengeBoss& reply) {
  BossInfo& boss =
      Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, row.id, RET_BOSS_CANNOTFIND);
  // Checked before the attempt is spent, so that attacking a dead boss costs nothing.
  if (boss.leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  SpendOwnAttempt(visit, row);
  // The fight starts from the HP that the last one left, so wounds last from fight to fight.
  BossFight fight = AttackBoss(visit, row, boss.leftHP);
  // Only a victory kills. After a defeat at least 1 HP is left, however high the damage was.
  boss.leftHP = fight.record.IsSuccess ? 0 : std::max<int64_t>(boss.leftHP - fight.damage, 1);
  boss.lastChallengeTime = int32_t(server.now());
  if (boss.leftHP < 1) {
    boss.killerName = visit.player.props->ActorName;
    boss.deadTime = boss.lastChallengeTime;
    // A sin brings extra items from a table of its own, found by the row's param. Without a row
    // there is nothing extra.
    if (const QiZongZuiData* sin = row.type == BossType::QiZongZui
                                       ? server.tables.qizongzuiData.Find(row.param)
                                       : nullptr) {
      const std::vector<ItemInfo> items = Items(sin->ids, sin->nums);
      visit.Give(items);
      // Give has handed the items over; this adds them to the rewards that the reply shows.
      fight.won.itemRewards.insert(fight.won.itemRewards.end(), items.begin(), items.end());
    }
    if (row.type == BossType::Zhuzai) {  // it comes back at once
      boss = Fresh(server, row.id);
      visit.AddToPair(OverlordWave);
    }
  }
  // Comes after the revival above, so a beaten overlord is shown with full HP.
  Push(visit, {boss});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.taking);
}

void FightShared(GameServer& server, SharedBosses& world, Visit& visit, const BossData& row,
                 TocChallengeBoss& reply) {
  SharedBoss& boss = world.Get(row.id, visit.player.props->MenpaiId);
  // A reference to the live entry, which Hit changes later. The checks below need it as it was
  // before this attack.
  const SharedBoss::Fighter& fighter = boss.fighters[visit.player.role->ActorID];
  const bool isField = row.type == BossType::YewaiBoss;
  const int32_t rest =
      row.type == BossType::WorldBoss || row.type == BossType::RoomBoss ? demonRest : fieldRest;
  if (boss.info.leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  // After an attack at 100 with a rest of 20, one at 119 is refused and one at 120 goes through.
  // This and the check above come before anything is spent.
  if (server.now() < fighter.lastAttack + rest) throw Refusal{RET_BOSS_CD};
  ActorProps& props = *visit.player.props;
  // A field boss costs one attempt for its whole life, not one per attack: Hit sets isIn, and it
  // falls away when the next boss comes.
  if (isField && !fighter.isIn) {
    if (props.YeWaiBossTiaoZhanTimes < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
    --props.YeWaiBossTiaoZhanTimes;
    visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES});
  }
  if (row.type == BossType::MenPaiBoss) SpendSectAttempt(visit);
  // Takes the row of the boss that is there, as the one asked for may be another stage.
  BossFight fight = AttackBoss(visit, BossOf(server, boss.info.bossID), boss.info.leftHP);
  world.Hit(visit.player, boss, fight.damage);
  if (row.type == BossType::MenPaiBoss) PayForSectBoss(visit, fight.damage);
  // Asks again by id because Hit may have begun the next stage, which the player then sees.
  Push(visit, {world.Of(visit.player, row.id)});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.taking);
}

// Decides where a boss's state is kept and which way a challenge goes. Types not listed here are
// shared.
bool IsOwn(BossType type) {
  using enum BossType;
  return type == SelfBoss || type == Zhuzai || type == TianDiBoss || type == QiZongZui;
}

void AnswerOwn(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&](Player& player, Progress) {
    player.props->CurrentZhuzaiId = Next(tables, BossType::Zhuzai, 0);
    player.props->WencaiValue += 1000;
    player.SetPair(TreasuryBoss, Next(tables, BossType::TianDiBoss, 0));
    player.SetPair(SinBoss, Next(tables, BossType::QiZongZui, 0));
    std::vector<BossInfo>& all = player.Of<OwnBosses>().all;
    // Leaves out ids from 17001 on, as Next does for overlords.
    for (const auto [id, row] : tables.bossData)
      if (IsOwn(row->type) && id < 17001) all.push_back(Fresh(server, id));
    // The sins get their entries here, as the loop above passes over high ids.
    for (const auto [id, row] : tables.bossData)
      if (row->type == BossType::QiZongZui) all.push_back(Fresh(server, id));
  });
  server.AtNewDay([&](Player& player) {
    ActorProps& props = *player.props;
    // The attempts are set, not added, so those left from yesterday are lost, bought ones
    // included.
    props.SelfBossAtkTimes = 10;
    props.SelfBossBuyTimes = props.YeWaiBossBuyTimes = 0;
    props.YeWaiBossTiaoZhanTimes = props.ZhuzaiTiaozhanTimes = 5;
    player.SetPair(TreasuryTimes, 5);
    OwnBosses& own = player.Of<OwnBosses>();
    // China's time, less six hours, as the month changes at 6 in the morning. At 5:59 on 1 May the
    // result is still April.
    const int32_t month = DateTime::FromSeconds(server.now() + 8 * 3600 - 6 * 3600).month;
    const bool isNewMonth = own.month && own.month != month;
    own.month = month;
    // The player's daily bosses revive each day and the sins each month. Treasury guards and
    // overlords keep their wounds.
    for (BossInfo& boss : own.all) {
      const BossType type = BossOf(server, boss.bossID).type;
      if (type == BossType::SelfBoss || (isNewMonth && type == BossType::QiZongZui))
        boss = Fresh(server, boss.bossID);
    }
    if (!isNewMonth) return;
    // The turn passes to the next sin, and after the last one back to the first.
    const auto sin = std::ranges::find(player.pairs, int32_t(SinBoss), &PropCoupleInfo::proType);
    if (sin != player.pairs.end())
      player.SetPair(SinBoss, Next(tables, BossType::QiZongZui, sin->proNum));
  });
  server.On([&](Visit& visit, const TosBuySingleBossTimes&, TocBuySingleBossTimes&) {
    ActorProps& props = *visit.player.props;
    // The count starts at 0 each new day, so this is a daily limit.
    if (props.SelfBossBuyTimes >= 15) throw Refusal{RET_BOSS_BUYCHALLENGETIMESLIMIT};
    visit.Pay(VQPROPTYPE_WENCAIVALUE, 500);
    ++props.SelfBossBuyTimes;
    ++props.SelfBossAtkTimes;
    visit.PushProps({VQPROPTYPE_SELFBOSSATKTIMES, VQPROPTYPE_SELFBOSSBUYTIMES});
  });

  // The chest of the treasury, once its guard is dead. Then the next one waits.
  const auto isChest = [&](const TosOpBox& ask) {
    // An unknown id gives false, as does a chest of another kind.
    const GetTreasure* chest = tables.getTreasure.Find(ask.id);
    return chest && chest->getTreaSureType == GetTreasureType::TianDiBaoKu;
  };
  server.On(isChest, true, [&](Visit& visit, const TosOpBox& ask, TocOpBox& reply) {
    const BossData& guard = BossOf(server, visit.Pair(TreasuryBoss));
    BossInfo& boss = Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, guard.id);
    // The guard whose turn it is must be dead, and the chest must be the one that its param names.
    // Other chests of the treasury stay shut.
    if (boss.leftHP > 0 || guard.param != ask.id) throw Refusal{};
    const GetTreasure& chest = tables.getTreasure[ask.id];
    visit.Give(Items(chest.inventoryIDs, chest.inventoryNums));
    // Revives the guard for its next turn. With that and the new TreasuryBoss below, the same
    // chest can't be opened again at once.
    boss = Fresh(server, guard.id);
    const int32_t next = Next(tables, BossType::TianDiBoss, guard.id);
    Push(visit, {Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, next)});
    visit.SetPair(TreasuryBoss, next);
    reply.id = ask.id;
  });
}

// The handlers hold copies of the shared pointer, so they all work on the same bosses and keep
// them alive.
void AnswerShared(GameServer& server, const Shared<SharedBosses>& world) {
  const CsvManager& tables = server.tables;
  // They come whether somebody looks for them or not.
  server.AfterAnswers([=, &tables](Visit&) {
    // The result isn't needed: Get itself brings in and announces a boss that is due.
    for (const auto [id, row] : tables.bossData)
      if (row->type == BossType::WorldBoss || row->type == BossType::YewaiBoss) world->Get(id);
  });
  server.On(
      [=, &server](Visit& visit, const TosActorWorldBossData& ask, TocActorWorldBossData& reply) {
        if (ask.bossIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
        // Only the first id is answered, even if there are more.
        reply.infos = {world->Of(visit.player, ask.bossIDs[0])};
        reply.shopRefreshTime = Last(server.now(), {12, 21});
      });
  server.On(
      [=](Visit& visit, const TosActorWorldBossRankData& ask, TocActorWorldBossRankData& reply) {
        if (ask.bossIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
        const SharedBoss& boss = world->Get(ask.bossIDs[0], visit.player.props->MenpaiId);
        reply.paihangbangs = {{.bossid = boss.info.bossID,
                               .infos = boss.hitters.Ranked(),
                               .Minedamage = boss.hitters.Of(visit.player.role->ActorID)}};
      });
  server.On([=](Visit& visit, const TosUpdateYeWaiBossRank& ask, TocUpdateYeWaiBossRank& reply) {
    const SharedBoss& boss = world->Get(ask.bossid);
    reply.infos = boss.hitters.Ranked();
    reply.Minedamage = boss.hitters.Of(visit.player.role->ActorID);
  });
  server.On([=](Visit& visit, const TosUpdateYeWaiBossInfo& ask, TocUpdateYeWaiBossInfo& reply) {
    // One unknown id refuses the whole request, since BossOf throws.
    for (const int32_t id : ask.ids) reply.infos.push_back(world->Of(visit.player, id));
  });
  constexpr int32_t oneMoreField = 517;
  server.On(&TosUsePackageItem::configID, oneMoreField,
            [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
              visit.TakeFrom(ask.index, ask.count);
              visit.player.props->YeWaiBossTiaoZhanTimes += ask.count;
              visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES});
            });
  server.On([&tables](Visit& visit, const TosBuyYeWaiBossTimes& ask, TocBuyYeWaiBossTimes&) {
    constexpr int32_t most = 40, price = 50;
    ActorProps& props = *visit.player.props;
    // With 38 bought today, 2 more are sold but 3 are refused. A number below 1 is refused as
    // well, for a negative one would make the price negative.
    if (ask.times < 1 || props.YeWaiBossBuyTimes + ask.times > most)
      throw Refusal{RET_BOSS_BUYCHALLENGETIMESLIMIT};
    visit.Pay(VQPROPTYPE_DIAMOND, int64_t{price} * ask.times);
    props.YeWaiBossBuyTimes += ask.times;
    props.YeWaiBossTiaoZhanTimes += ask.times;
    visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES, VQPROPTYPE_YEWAIBOSSBUYTIMES});
  });

  server.On([=, &server](Visit& visit, const TosActorWorldBossReward& ask,
                         TocActorWorldBossReward& reply) {
    SharedBoss& boss = world->Get(ask.bossID);
    const bool isDog = BossOf(server, boss.info.bossID).type == BossType::TianGouBoss;
    // The parts of the boss's full HP that a player must have dealt for the three rewards. For a
    // demon of 1,000,000 HP that is 2,000, 5,000 and 10,000.
    constexpr double demon[] = {0.002, 0.005, 0.01}, dog[] = {0.001, 0.002, 0.003};
    // Has to come before the index is used on claims and on the tables of shares.
    if (ask.index < 0 || ask.index > 2) throw Refusal{RET_FAIL};
    const int32_t actor = visit.player.role->ActorID;
    uint8_t& claimed = boss.fighters[actor].claims[size_t(ask.index)];
    // For the boss with stages the damage of earlier stages counts too, but it is measured against
    // the HP of the present one.
    const double share = double(boss.hitters.Of(actor)) / double(boss.info.maxHP);
    // Both sides are rounded to float, so that tiny differences between doubles don't refuse
    // somebody who has dealt exactly the share.
    if (claimed || float(share) < float((isDog ? dog : demon)[ask.index])) throw Refusal{};
    claimed = 1;
    constexpr int32_t shard = 1418, chest = 4002;
    // Demons give one chest, 4002, 4003 or 4004 by index. The other boss gives five shards at each
    // step.
    reply.itemRewards = {{.id = isDog ? shard : chest + ask.index, .count = isDog ? 5 : 1}};
    visit.Give(reply.itemRewards);
  });
}

}  // namespace

// The first three other players, or fewer if there aren't that many. The span only views the
// server's list and doesn't own it.
std::span<const Player> BossHunters(GameServer& server) {
  return std::span(server.Others()).first(std::min<size_t>(server.Others().size(), 3));
}

// Creates the entry at the first blow. The name is set each time, so the ranking shows the latest
// one.
void Hitters::Add(int32_t actorID, const std::string& name, int64_t damage) {
  auto& [knownName, sum] = all[actorID];
  knownName = name;
  sum += damage;
}

// Returns 0 for somebody who hasn't hit, without making an entry for him.
int64_t Hitters::Of(int32_t actorID) const {
  const auto found = all.find(actorID);
  return found == all.end() ? 0 : found->second.second;
}

// Leaves out those with no damage, such as players whose share was rounded down to 0. Ranks start
// at 1, and the order of equal sums isn't fixed.
std::vector<WorldBossPaiHangBangInfo> Hitters::Ranked() const {
  std::vector<WorldBossPaiHangBangInfo> ranked;
  for (const auto& [actor, hits] : all)
    if (hits.second > 0)
      ranked.push_back({.damage = hits.second,
                        .name = hits.first,
                        .actorID = actor,
                        .actorKey = fmt::format("1_{}", actor)});
  std::ranges::sort(ranked, std::greater(), &WorldBossPaiHangBangInfo::damage);
  for (size_t i = 0; i < ranked.size(); ++i) ranked[i].index = int32_t(i) + 1;
  return ranked;
}

// Refuses an unknown id by throwing, so callers needn't check the result.
const BossData& BossOf(const GameServer& server, int32_t id) {
  const BossData* boss = server.tables.bossData.Find(id);
  if (!boss) throw Refusal{RET_BOSS_CANNOTFIND};
  return *boss;
}

// The HP of the first monster stands for the whole boss. Without monsters it is 1 and not 0, which
// would mean dead and would be a divisor of 0 in the rewards for damage.
int64_t FullHp(const GameServer& server, const BossData& boss) {
  const CombatPoint& point = PointOf(server, boss);
  return point.monsteridArray.empty() ? 1
                                      : int64_t(server.tables.monster[point.monsteridArray[0]].hp);
}

// Takes the level of the first character. If there is none, at() throws.
int32_t LevelOf(const Player& player) {
  return player.chars.at(0).mainData->lv;
}

// A victory counts as all that was left, a defeat as at most one less. With 500 left and 900
// dealt, that is 500 if won and 499 if lost.
int64_t DamageOf(const TocFight& fight, int64_t left) {
  return fight.IsSuccess ? left : std::min(fight.curDmg, left - 1);
}

// Whoever takes part gets a tenth of what a victory brings.
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, bool isRewarded) {
  GameServer& server = visit.server;
  const CombatPoint& point = PointOf(server, boss);
  // A float holds whole numbers exactly only up to 16,777,216, so the damage below is reckoned
  // from the integer and not from what was passed here.
  BossFight fight{.record = server.Fight(visit.player, point, float(left)),
                  .won = {.MapID = boss.mapid},
                  .taking = {.MapID = boss.mapid}};
  fight.damage = DamageOf(fight.record, left);
  // Without rewards both lists go back with nothing but the map.
  if (!isRewarded) return fight;
  if (fight.record.IsSuccess) fight.won = server.Pay(visit, point);
  // Paid after a defeat too, and after a victory on top of the full reward.
  fight.taking.charExp1 = point.exp / 10;
  fight.taking.extraCoin = point.coin / 10;
  CharTotalData& hero = visit.Character(1);
  hero.mainData->exp += fight.taking.charExp1;
  visit.PushExp(hero);
  visit.Gain(VQPROPTYPE_MONEY, fight.taking.extraCoin);
  return fight;
}

void AnswerBosses(GameServer& server) {
  const auto world = std::make_shared<SharedBosses>(server);
  AnswerOwn(server);
  AnswerShared(server, world);
  server.AtLogin([=, &server](Visit& visit) {
    // A copy, since the shared bosses are appended and mustn't be saved with the player's own.
    std::vector<BossInfo> infos = visit.player.Of<OwnBosses>().all;
    for (const int32_t id : server.tables.yewaiBossIDList)
      infos.push_back(world->Of(visit.player, id));
    Push(visit, std::move(infos));
    visit.PushProps({VQPROPTYPE_SELFBOSSATKTIMES, VQPROPTYPE_SELFBOSSBUYTIMES,
                     VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES, VQPROPTYPE_YEWAIBOSSBUYTIMES,
                     VQPROPTYPE_ZHUZAIBOSSATKTIMES, VQPROPTYPE_CURZHUZAIBOSSID,
                     VQPROPTYPE_WENCAIVALUE});
    visit.PushPairs({TreasuryBoss, TreasuryTimes, OverlordWave, SinBoss});
  });
  server.On(VQCommonFightFail_ChallengeBoss,
            [=, &server](Visit& visit, const TosChallengeBoss& ask, TocChallengeBoss& reply) {
              const BossData& row = BossOf(server, ask.bossID);
              if (IsOwn(row.type))
                FightOwn(server, visit, row, reply);
              else
                FightShared(server, *world, visit, row, reply);
              // A refused challenge has thrown before this and isn't counted.
              visit.Count(TaskManner::TiaozhanSelfBossTimes);
              visit.Count(TaskManner::KillBossIDTims, 1, ask.bossID);
            });
}
