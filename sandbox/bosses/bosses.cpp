#include "sandbox/bosses/bosses.h"

#include "config/boss.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/inscription.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "sandbox/attempts.h"
#include "sandbox/combat/arena.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/rankings.h"
#include "sandbox/sect/sects.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/people.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Pair { TreasuryBoss = 83, TreasuryTimes = 84, OverlordWave = 92, SinBoss = 118 };

// The bosses that a player has for himself.
struct OwnBosses : wire::Message {
  std::vector<BossInfo> all;
  int32_t keptInField{}, keptOfOwn{};  // attempts that he has bought and not used
  static const wire::Schema schema;
};
MESSAGE(OwnBosses, REP(1, all), OPT(3, keptInField), OPT(4, keptOfOwn));

constexpr int32_t fieldRest = 20, demonRest = 40, protectedSeconds = 300;

// What a shared boss knows of one of those who fight it.
struct BossFighter : wire::Message {
  int32_t actor{}, lastAttack{};
  bool isIn{};
  std::vector<uint8_t> claims;
  static const wire::Schema schema;
};
MESSAGE(BossFighter, REQ(1, actor), OPT(2, lastAttack), OPT(3, isIn), REP(4, claims));

// A boss that all players fight, as it stands since it came.
struct SharedBoss : wire::Message {
  int32_t id{}, sect{};  // the guardian of a sect is its own
  Maybe<BossInfo> info = BossInfo{};
  Maybe<Hitters> hitters = Hitters{};
  std::vector<BossFighter> fighters;
  int32_t toughness{};  // of ordinary demons, which grows when they fall too soon
  bool isRanked{};      // its best fighters have their rewards
  int32_t killed{};     // when it fell
  static const wire::Schema schema;

  BossFighter& FighterOf(int32_t actor) {
    const auto known = std::ranges::find(fighters, actor, &BossFighter::actor);
    return known != fighters.end()
               ? *known
               : fighters.emplace_back(BossFighter{.actor = actor, .claims = {0, 0, 0}});
  }
};
MESSAGE(SharedBoss, REQ(1, id), OPT(2, sect), OPT(3, info), OPT(4, hitters), REP(5, fighters),
        OPT(6, toughness), OPT(7, isRanked), OPT(8, killed));

struct AllSharedBosses : wire::Message {
  std::vector<SharedBoss> all;
  static const wire::Schema schema;
};
MESSAGE(AllSharedBosses, REP(1, all));

const CombatPoint& PointOf(const GameServer& server, const BossData& boss) {
  const MapData* map = server.tables.mapData.Find(boss.mapid);
  if (!map || map->combatPointIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
  return server.tables.combatPoint[map->combatPointIDs[0]];
}

// The last time before now that it was that hour in China.
int32_t Last(int64_t now, std::initializer_list<double> hours) {
  constexpr int64_t china = 8 * 3600, day = 24 * 3600;
  const int64_t local = now + china, midnight = local - local % day;
  int64_t last = 0;
  for (const double hour : hours)
    for (const int64_t start : {midnight - day, midnight})
      if (const int64_t at = start + int64_t(hour * 3600); at <= local) last = std::max(last, at);
  return int32_t(last - china);
}

// What a fighter may claim for his share of the damage, in three steps.
struct DamageTier {
  double share;
  ItemInfo gift;
};

std::array<DamageTier, 3> TiersOf(const BossData& row) {
  constexpr int32_t shard = 1418, chest = 4002;
  if (row.type == BossType::TianGouBoss)
    return {{{0.001, {.id = shard, .count = 5}},
             {0.002, {.id = shard, .count = 5}},
             {0.003, {.id = shard, .count = 5}}}};
  return {{{0.002, {.id = chest, .count = 1}},
           {0.005, {.id = chest + 1, .count = 1}},
           {0.01, {.id = chest + 2, .count = 1}}}};
}

// Others have rankings alone.
bool HasTiers(const BossData& row) {
  return row.type == BossType::TianGouBoss || row.type == BossType::WorldBoss ||
         row.type == BossType::RoomBoss;
}

class SharedBosses {
 public:
  explicit SharedBosses(GameServer& server) : server(server) {}

  SharedBoss& Get(int32_t id, int32_t sect = 0) {
    if (IsDog(id)) id = firstDog;
    if (BossOf(server, id).type != BossType::MenPaiBoss) sect = 0;
    std::vector<SharedBoss>& all = server.World().Of<AllSharedBosses>().all;
    const auto known = std::ranges::find_if(
        all, [=](const SharedBoss& each) { return each.id == id && each.sect == sect; });
    SharedBoss& boss =
        known != all.end() ? *known : all.emplace_back(SharedBoss{.id = id, .sect = sect});
    Renew(boss);
    return boss;
  }

  // As that player sees it.
  BossInfo Of(const Player& player, int32_t id) {
    SharedBoss& boss = Get(id, player.props->MenpaiId);
    const int32_t actor = player.role->ActorID;
    const BossFighter& fighter = boss.FighterOf(actor);
    BossInfo info = *boss.info;
    info.lastChallengeTime = fighter.lastAttack;
    info.bIsEffective = fighter.isIn;
    info.mydamage = boss.hitters->Of(actor);
    info.rewardStatus = fighter.claims;
    return info;
  }

  // What the player's blows are worth by now.
  BossTerms TermsOf(const SharedBoss& boss) const {
    BossTerms terms{.full = boss.info->maxHP, .canFall = !IsProtected(boss)};
    if (!IsDemon(BossOf(server, boss.id))) return terms;
    const int32_t minutes = int32_t(server.now() - boss.info->bornTime) / 60;
    if (minutes >= 15) terms.strength += float(std::min(2 * ((minutes - 15) / 5 + 1), 20));
    if (minutes >= 30) terms.bonus = boss.info->maxHP / 200;
    return terms;
  }

  void Hit(const Player& player, SharedBoss& boss, int64_t damage) {
    const int32_t actor = player.role->ActorID, now = int32_t(server.now());
    const BossData& row = BossOf(server, boss.info->bossID);
    BossFighter& fighter = boss.FighterOf(actor);
    fighter.lastAttack = now;
    if (!std::exchange(fighter.isIn, true) && IsDemon(row)) BringLuck(player, *boss.info);
    const std::string& name = player.props->ActorName;
    if (IsProtected(boss)) {
      // Only the hardest blow counts, and it does no harm.
      boss.hitters->Add(actor, name, std::max<int64_t>(damage - boss.hitters->Of(actor), 0));
      return;
    }
    boss.hitters->Add(actor, name, damage);
    boss.info->leftHP = std::max<int64_t>(boss.info->leftHP - damage, 0);
    if (boss.info->leftHP > 0) return;
    boss.info->killerName = name;
    boss.killed = now;
    if (row.type == BossType::YewaiBoss) boss.info->deadTime = now;
    if (IsDog(row.id) && row.id < lastDog) {
      // What everybody did to it goes on counting, but for less: the next one has more to lose.
      SendUnclaimed(boss);
      return Begin(boss, BossOf(server, row.id + 1), boss.info->bornTime);
    }
    if (IsDemon(row) && !boss.info->bXiyou) Toughen(boss, now);
    RewardRanks(boss);
  }

  // They come whether somebody looks for them or not, and make room when their time is over.
  void RenewAll() {
    for (const auto [id, row] : server.tables.bossData)
      if (row->type == BossType::WorldBoss || row->type == BossType::YewaiBoss) Get(id);
    for (SharedBoss& boss : server.World().Of<AllSharedBosses>().all)
      if (server.tables.bossData.Find(boss.id)) Renew(boss);
  }

 private:
  static constexpr int32_t firstDog = 8001, lastDog = 8003;
  static constexpr int32_t usualRate = 35, bestRate = 500;  // of a super-rare demon, in 1000
  static bool IsDog(int32_t id) { return id >= firstDog && id <= lastDog; }
  static bool IsDemon(const BossData& row) {
    return row.type == BossType::WorldBoss || row.type == BossType::RoomBoss;
  }

  // As their pages say. Those of the others, as of a sect, say nothing of it.
  bool IsProtected(const SharedBoss& boss) const {
    using enum BossType;
    const BossType type = BossOf(server, boss.id).type;
    return (type == WorldBoss || type == TianGouBoss || type == XueRen) &&
           server.now() < boss.info->bornTime + protectedSeconds;
  }

  int32_t Arrival(const BossData& row, const BossInfo& info, int32_t now) const {
    switch (row.type) {
      case BossType::YewaiBoss: {
        const int32_t back = info.deadTime + row.missSecond;
        return info.bossID && (info.deadTime == 0 || now < back) ? info.bornTime : now;
      }
      case BossType::TianGouBoss:
        return Last(now, {18});
      case BossType::XueRen:
        return Last(now, {18.5});
      default:
        return Last(now, {12, 21});
    }
  }

  void Renew(SharedBoss& boss) {
    const BossData& row = BossOf(server, boss.id);
    const int32_t came = Arrival(row, *boss.info, int32_t(server.now()));
    if (boss.info->bossID && came <= boss.info->bornTime) return;
    RewardRanks(boss);
    if (boss.info->bossID) SendUnclaimed(boss);
    const SharedBoss last = std::exchange(
        boss, SharedBoss{.id = boss.id, .sect = boss.sect, .toughness = boss.toughness});
    if (last.info->leftHP > 0) boss.toughness = std::max(boss.toughness - 1, 0);
    boss.info->xiyouRate =
        last.info->bossID && !last.info->bXiyou ? last.info->xiyouRate : usualRate;
    // What players have brought along so far decides, but for the very first one.
    if (IsDemon(row) && last.info->bossID && server.dice.CheckRate(boss.info->xiyouRate, 1000)) {
      boss.info->bXiyou = 1;
      boss.info->xiyouRate = usualRate;
    }
    Begin(boss, row, came);
    if (last.info->bossID && row.type == BossType::WorldBoss)
      Proclaim(server, News::DemonCame, {row.name});
    if (last.info->bossID && row.type == BossType::YewaiBoss)
      Proclaim(server, News::FieldBossCame, {row.name});
  }

  // Others have been there already.
  void Begin(SharedBoss& boss, const BossData& row, int32_t came) {
    constexpr int32_t toughnessOfRare = 4;
    const int32_t more = IsDemon(row) ? boss.toughness + boss.info->bXiyou * toughnessOfRare : 0;
    const int64_t full = FullHp(server, row) * (more + 1);
    const bool isField = row.type == BossType::YewaiBoss;
    boss.info = BossInfo{.bossID = row.id,
                         .leftHP = full,
                         .deadTime = isField ? 0 : came,  // for those it is when they came
                         .hPTimes = more,
                         .xiyouRate = boss.info->xiyouRate,
                         .bXiyou = boss.info->bXiyou,
                         .maxHP = full,
                         .bornTime = came};
    for (const Player& other : boss.sect ? std::span(server.Others()) : BossHunters(server)) {
      if (boss.sect && other.props->MenpaiId != boss.sect) continue;
      const int64_t damage = full * LevelOf(other) / 20'000;
      boss.hitters->Add(other.role->ActorID, other.props->ActorName, damage);
      boss.info->leftHP -= damage;
    }
  }

  // Each who comes to fight a demon makes it likelier that the next one is super-rare, by the most
  // luck that he has ever had.
  static void BringLuck(const Player& player, BossInfo& info) {
    constexpr int32_t luckPerStep = 20;
    if (info.bXiyou) return;
    const int32_t steps = (player.Pair(greatestLuck) + luckPerStep - 1) / luckPerStep;
    info.xiyouRate = std::min(info.xiyouRate + steps, bestRate);
  }

  // The faster it was killed, the more the next one can bear.
  static void Toughen(SharedBoss& boss, int32_t now) {
    constexpr int32_t soon = 300, step = 100, most = 20;
    const int32_t lived = now - boss.info->bornTime - protectedSeconds;
    if (lived < soon) boss.toughness = std::min(boss.toughness + 1 + (soon - lived) / step, most);
  }

  // What its fighters have earned and not claimed is sent after them.
  void SendUnclaimed(SharedBoss& boss) {
    const BossData& row = BossOf(server, boss.info->bossID);
    if (!HasTiers(row)) return;
    for (BossFighter& fighter : boss.fighters) {
      if (!IsPlayed(fighter.actor)) continue;
      const double share = double(boss.hitters->Of(fighter.actor)) / double(boss.info->maxHP);
      std::vector<ItemInfo> due;
      for (size_t i = 0; i < fighter.claims.size(); ++i)
        if (const DamageTier tier = TiersOf(row).at(i);
            !fighter.claims[i] && float(share) >= float(tier.share)) {
          fighter.claims[i] = 1;
          AddUp(due, tier.gift);
        }
      if (!due.empty())
        server.ToIfThere(fighter.actor, [&](Visit& his) {
          SendMail(his, "伤害奖励", (row.name + "一役所得，尚未领取，随信送上。").c_str(), due);
        });
    }
  }

  void RewardRanks(SharedBoss& boss) {
    if (std::exchange(boss.isRanked, true) || !boss.info->bossID) return;
    const BossData& row = BossOf(server, boss.id);
    for (const WorldBossPaiHangBangInfo& fighter : boss.hitters->Ranked())
      if (IsPlayed(fighter.actorID))
        server.ToIfThere(fighter.actorID, [&](Visit& his) {
          SendRankRewards(his, "伤害排行奖励", {{row.name, row.rankType, fighter.index}});
        });
  }

  GameServer& server;
};

void Push(Visit& visit, std::vector<BossInfo> infos) {
  visit.Push(TocActorBossData{.bossType = VQBOSSTYPE_SINGLE, .infos = std::move(infos)});
}

BossInfo Fresh(const GameServer& server, int32_t id) {
  const int64_t full = FullHp(server, BossOf(server, id));
  return {.bossID = id, .leftHP = full, .maxHP = full};
}

// The first boss of that kind after this one; the first of all after the last.
int32_t Next(const CsvManager& tables, BossType type, int32_t id) {
  int32_t first = 0;
  for (const auto [each, row] : tables.bossData) {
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
      if (visit.Pair(TreasuryTimes) < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
      return visit.AddToPair(TreasuryTimes, -1);
    case BossType::QiZongZui:
      return visit.Take(481);
    default:
      return spend(props.SelfBossAtkTimes, VQPROPTYPE_SELFBOSSATKTIMES);
  }
}

void FightOwn(GameServer& server, Visit& visit, const BossData& row, TocChallengeBoss& reply) {
  BossInfo& boss =
      Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, row.id, RET_BOSS_CANNOTFIND);
  if (boss.leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  constexpr int32_t ofOverlord = 70;
  const int32_t least = row.type == BossType::Zhuzai     ? ofOverlord
                        : row.type == BossType::SelfBoss ? row.lv
                                                         : 0;
  if (LevelOf(visit.player) < least || visit.player.props->JingjieLevel < row.jingJieLv)
    throw Refusal{beyondHisReach};
  SpendOwnAttempt(visit, row);
  BossFight fight = AttackBoss(visit, row, boss.leftHP);
  boss.leftHP = fight.record.IsSuccess ? 0 : std::max<int64_t>(boss.leftHP - fight.damage, 1);
  boss.lastChallengeTime = int32_t(server.now());
  if (boss.leftHP < 1) {
    boss.killerName = visit.player.props->ActorName;
    boss.deadTime = boss.lastChallengeTime;
    if (const QiZongZuiData* sin = row.type == BossType::QiZongZui
                                       ? server.tables.qizongzuiData.Find(row.param)
                                       : nullptr) {
      const std::vector<ItemInfo> items = Items(sin->ids, sin->nums);
      visit.Give(items);
      fight.won.itemRewards.insert(fight.won.itemRewards.end(), items.begin(), items.end());
    }
    if (row.type == BossType::Zhuzai) {  // it comes back at once
      boss = Fresh(server, row.id);
      visit.AddToPair(OverlordWave);
    }
  }
  Push(visit, {boss});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.taking);
}

// Everybody who takes part against a super-rare demon.
void AddRareGift(Visit& visit, TocFightReward& taking) {
  constexpr int32_t bestStone = 203, stones = 10, coins = 20'000'000;
  taking.itemRewards.push_back({.id = bestStone, .count = stones});
  taking.extraCoin += coins;
  visit.Give({{.id = bestStone, .count = stones}});
  visit.Gain(VQPROPTYPE_MONEY, coins);
}

// Without one a charm will do: that for the field, or that for any boss.
void SpendFieldAttempt(Visit& visit) {
  constexpr int32_t fieldCharm = 442, anyCharm = 441;
  int32_t& times = visit.player.props->YeWaiBossTiaoZhanTimes;
  if (times < 1) {
    for (const int32_t charm : {fieldCharm, anyCharm})
      if (CountOf(visit, charm) > 0) return visit.Take(charm);
    throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  }
  --times;
  visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES});
}

// Each of those in the field is for players of its realm, or of thirty levels.
bool IsForHim(const Player& player, const BossData& row) {
  constexpr int32_t levels = 30;
  if (row.jingJieLv > 0) return player.props->JingjieLevel >= row.jingJieLv;
  return LevelOf(player) >= row.lv && LevelOf(player) < row.lv + levels;
}

void FightShared(GameServer& server, SharedBosses& world, Visit& visit, const BossData& row,
                 TocChallengeBoss& reply) {
  SharedBoss& boss = world.Get(row.id, visit.player.props->MenpaiId);
  const BossFighter fighter = boss.FighterOf(visit.player.role->ActorID);
  const bool isField = row.type == BossType::YewaiBoss;
  const int32_t rest =
      row.type == BossType::WorldBoss || row.type == BossType::RoomBoss ? demonRest : fieldRest;
  if (boss.info->leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  if (server.now() < fighter.lastAttack + rest) throw Refusal{RET_BOSS_CD};
  if (isField && !IsForHim(visit.player, row)) throw Refusal{beyondHisReach};
  if (isField && !fighter.isIn) SpendFieldAttempt(visit);
  if (row.type == BossType::MenPaiBoss) SpendSectAttempt(visit);
  BossFight fight =
      AttackBoss(visit, BossOf(server, boss.info->bossID), boss.info->leftHP, world.TermsOf(boss));
  if (boss.info->bXiyou && !fighter.isIn) AddRareGift(visit, fight.taking);
  world.Hit(visit.player, boss, fight.damage);
  if (row.type == BossType::MenPaiBoss)
    fight.taking.menpaiGongxian = PayForSectBoss(visit, fight.damage);
  if (row.type == BossType::WorldBoss) {
    constexpr int32_t warSouls = 20;
    visit.Gain(VQPROPTYPE_ZHANHUN, warSouls);
    fight.taking.props = ActorProps{.propTypes = {VQPROPTYPE_ZHANHUN}, .ZhanHun = warSouls};
  }
  Push(visit, {world.Of(visit.player, row.id)});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.taking);
}

// How many fights in the field he may buy each day: more with the cards of the month and of fate.
int32_t MostOfField(const Player& player) {
  constexpr int32_t cardOfFate = 32, guestOfFate = 1120;
  return 15 + 5 * (player.props->YuekaLeftDays > 0) + 5 * (player.Pair(cardOfFate) == 1) +
         10 * HasTitle(player, guestOfFate);
}

bool IsOwn(BossType type) {
  using enum BossType;
  return type == SelfBoss || type == Zhuzai || type == TianDiBoss || type == QiZongZui;
}

void Revive(GameServer& server, std::vector<BossInfo>& bosses, BossType type) {
  for (BossInfo& boss : bosses)
    if (BossOf(server, boss.bossID).type == type) boss = Fresh(server, boss.bossID);
}

void AnswerOwn(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&](Player& player, Progress) {
    player.props->CurrentZhuzaiId = Next(tables, BossType::Zhuzai, 0);
    player.props->WencaiValue += 1000;
    player.SetPair(TreasuryBoss, Next(tables, BossType::TianDiBoss, 0));
    player.SetPair(SinBoss, Next(tables, BossType::QiZongZui, 0));
    std::vector<BossInfo>& all = player.Of<OwnBosses>().all;
    for (const auto [id, row] : tables.bossData)
      if (IsOwn(row->type) && id < 17001) all.push_back(Fresh(server, id));
    for (const auto [id, row] : tables.bossData)
      if (row->type == BossType::QiZongZui) all.push_back(Fresh(server, id));
  });
  server.AtNewDay([&](Player& player) {
    ActorProps& props = *player.props;
    OwnBosses& own = player.Of<OwnBosses>();
    FillUp(props.SelfBossAtkTimes, 10, own.keptOfOwn, std::exchange(props.SelfBossBuyTimes, 0));
    FillUp(props.YeWaiBossTiaoZhanTimes, 5, own.keptInField,
           std::exchange(props.YeWaiBossBuyTimes, 0));
    props.ZhuzaiTiaozhanTimes = 5;
    player.SetPair(TreasuryTimes, 5);
    Revive(server, own.all, BossType::SelfBoss);
  });
  // Each month has a sin of its own.
  server.AtNewMonth([&](Player& player) {
    Revive(server, player.Of<OwnBosses>().all, BossType::QiZongZui);
    if (const int32_t sin = player.Pair(SinBoss))
      player.SetPair(SinBoss, Next(tables, BossType::QiZongZui, sin));
  });
  server.On([&](Visit& visit, const TosBuySingleBossTimes&, TocBuySingleBossTimes&) {
    ActorProps& props = *visit.player.props;
    if (props.SelfBossBuyTimes >= 15) throw Refusal{RET_BOSS_BUYCHALLENGETIMESLIMIT};
    visit.Pay(VQPROPTYPE_WENCAIVALUE, 500);
    ++props.SelfBossBuyTimes;
    ++props.SelfBossAtkTimes;
    visit.PushProps({VQPROPTYPE_SELFBOSSATKTIMES, VQPROPTYPE_SELFBOSSBUYTIMES});
  });

  // The chest of the treasury, once its guard is dead. Then the next one waits.
  const auto isChest = [&](const TosOpBox& ask) {
    const GetTreasure* chest = tables.getTreasure.Find(ask.id);
    return chest && chest->getTreaSureType == GetTreasureType::TianDiBaoKu;
  };
  server.On(isChest, true, [&](Visit& visit, const TosOpBox& ask, TocOpBox& reply) {
    const BossData& guard = BossOf(server, visit.Pair(TreasuryBoss));
    BossInfo& boss = Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, guard.id);
    if (boss.leftHP > 0) throw Refusal{RET_BOSS_ISALIVE};
    if (guard.param != ask.id) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
    const GetTreasure& chest = tables.getTreasure[ask.id];
    visit.Give(Items(chest.inventoryIDs, chest.inventoryNums));
    boss = Fresh(server, guard.id);
    const int32_t next = Next(tables, BossType::TianDiBoss, guard.id);
    Push(visit, {Find(visit.player.Of<OwnBosses>().all, &BossInfo::bossID, next)});
    visit.SetPair(TreasuryBoss, next);
    reply.id = ask.id;
  });
}

void AnswerShared(GameServer& server, const Shared<SharedBosses>& world) {
  server.On(
      [=, &server](Visit& visit, const TosActorWorldBossData& ask, TocActorWorldBossData& reply) {
        if (ask.bossIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
        reply.infos = {world->Of(visit.player, ask.bossIDs[0])};
        // The merchant comes with the demon lord, and again when it has fallen.
        reply.shopRefreshTime =
            std::max(Last(server.now(), {12, 21}),
                     world->Get(ask.bossIDs[0], visit.player.props->MenpaiId).killed);
      });
  server.On(
      [=](Visit& visit, const TosActorWorldBossRankData& ask, TocActorWorldBossRankData& reply) {
        if (ask.bossIDs.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
        const SharedBoss& boss = world->Get(ask.bossIDs[0], visit.player.props->MenpaiId);
        reply.paihangbangs = {{.bossid = boss.info->bossID,
                               .infos = boss.hitters->Ranked(),
                               .Minedamage = boss.hitters->Of(visit.player.role->ActorID)}};
      });
  server.On([=](Visit& visit, const TosUpdateYeWaiBossRank& ask, TocUpdateYeWaiBossRank& reply) {
    const SharedBoss& boss = world->Get(ask.bossid);
    reply.infos = boss.hitters->Ranked();
    reply.Minedamage = boss.hitters->Of(visit.player.role->ActorID);
  });
  server.On([=](Visit& visit, const TosUpdateYeWaiBossInfo& ask, TocUpdateYeWaiBossInfo& reply) {
    for (const int32_t id : ask.ids) reply.infos.push_back(world->Of(visit.player, id));
  });
  constexpr int32_t oneMoreField = 517;
  server.On(&TosUsePackageItem::configID, oneMoreField,
            [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
              visit.TakeFrom(ask.index, ask.count);
              visit.player.props->YeWaiBossTiaoZhanTimes += ask.count;
              visit.player.Of<OwnBosses>().keptInField += ask.count;
              visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES});
            });
  server.On([](Visit& visit, const TosBuyYeWaiBossTimes& ask, TocBuyYeWaiBossTimes&) {
    constexpr int32_t price = 50;
    ActorProps& props = *visit.player.props;
    if (ask.times < 1 || props.YeWaiBossBuyTimes + ask.times > MostOfField(visit.player))
      throw Refusal{RET_BOSS_BUYCHALLENGETIMESLIMIT};
    visit.Pay(VQPROPTYPE_DIAMOND, int64_t{price} * ask.times);
    props.YeWaiBossBuyTimes += ask.times;
    props.YeWaiBossTiaoZhanTimes += ask.times;
    visit.PushProps({VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES, VQPROPTYPE_YEWAIBOSSBUYTIMES});
  });

  server.On([=, &server](Visit& visit, const TosActorWorldBossReward& ask,
                         TocActorWorldBossReward& reply) {
    SharedBoss& boss = world->Get(ask.bossID);
    if (ask.index < 0 || ask.index > 2 || !HasTiers(BossOf(server, boss.id)))
      throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
    const int32_t actor = visit.player.role->ActorID;
    uint8_t& claimed = boss.FighterOf(actor).claims.at(size_t(ask.index));
    const double share = double(boss.hitters->Of(actor)) / double(boss.info->maxHP);
    if (claimed) throw Refusal{RET_OTHER5_YOUHAVEREWARD};
    const DamageTier tier = TiersOf(BossOf(server, boss.info->bossID)).at(size_t(ask.index));
    if (float(share) < float(tier.share)) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
    claimed = 1;
    reply.itemRewards = {tier.gift};
    visit.Give(reply.itemRewards);
  });
}

}  // namespace

std::span<const Player> BossHunters(GameServer& server) {
  return std::span(server.Others()).first(std::min<size_t>(server.Others().size(), 3));
}

MESSAGE(Hitters, REP(1, all));

void Hitters::Add(int32_t actorID, const std::string& name, int64_t damage) {
  auto known = std::ranges::find(all, actorID, &WorldBossPaiHangBangInfo::actorID);
  if (known == all.end())
    known = all.insert(known, {.actorID = actorID, .actorKey = fmt::format("1_{}", actorID)});
  known->name = name;
  known->damage += damage;
}

int64_t Hitters::Of(int32_t actorID) const {
  const auto known = std::ranges::find(all, actorID, &WorldBossPaiHangBangInfo::actorID);
  return known == all.end() ? 0 : known->damage;
}

std::vector<WorldBossPaiHangBangInfo> Hitters::Ranked() const {
  std::vector<WorldBossPaiHangBangInfo> ranked;
  std::ranges::copy_if(all, std::back_inserter(ranked),
                       [](const WorldBossPaiHangBangInfo& each) { return each.damage > 0; });
  std::ranges::stable_sort(ranked, std::greater(), &WorldBossPaiHangBangInfo::damage);
  for (size_t i = 0; i < ranked.size(); ++i) ranked[i].index = int32_t(i) + 1;
  return ranked;
}

BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id) {
  return SharedBosses(server).Of(player, id);
}

const BossData& BossOf(const GameServer& server, int32_t id) {
  const BossData* boss = server.tables.bossData.Find(id);
  if (!boss) throw Refusal{RET_BOSS_CANNOTFIND};
  return *boss;
}

const Monster& MonsterOf(const GameServer& server, const BossData& boss) {
  return server.tables.monster[PointOf(server, boss).monsteridArray.at(0)];
}

int64_t FullHp(const GameServer& server, const BossData& boss) {
  return int64_t(MonsterOf(server, boss).hp);
}

int32_t LevelOf(const Player& player) {
  return player.chars.at(0).mainData->lv;
}

int64_t DamageOf(const TocFight& fight, int64_t left) {
  return fight.IsSuccess ? left : std::min(fight.curDmg, left - 1);
}

namespace {

// A boss on which blows tell more has fought with so many times fewer hit points: the record tells
// them, and what they lost, as they are. The first blow takes the bonus along.
void Magnify(TocFight& fight, float times, int64_t bonus) {
  const auto grow = [times](auto&... values) {
    ((values = std::remove_reference_t<decltype(values)>(float(values) * times)), ...);
  };
  for (auto& step : fight.infos) {
    if (step.sPos > 3) {
      grow(step.sHp, step.szhongduHp, step.sRelifeHpValue, step.dFantanValue);
      step.sHp += float(bonus);
    }
    if (step.dPos <= 3) continue;
    grow(step.dHp, step.dzhongduHp, step.dRelifeHpValue, step.dHPdamged);
    if (step.sPos <= 3 && step.dHPdamged > 0) step.dHPdamged += float(std::exchange(bonus, 0));
    step.dHp += float(bonus);
  }
  for (auto& round : fight.roundAllCharInfos)
    for (auto& unit : round.roundStartdataInfos)
      if (unit.pos > 3) grow(unit.zhongduHp, unit.relifeHpValue);
  fight.curDmg = Arena::HarmIn(fight);
}

}  // namespace

double ShareOfTaking(const Visit& visit, const CombatPoint& point) {
  const int32_t level = point.monsteridArray.empty()
                            ? 1
                            : visit.server.tables.monster[point.monsteridArray[0]].monsterLv;
  const double grown = std::min(1.0, double(LevelOf(visit.player)) / std::max(level, 1));
  return 0.1 * grown * grown * grown;
}

// Whoever hits hard gets more.
BossFight AttackBoss(Visit& visit, const BossData& boss, int64_t left, const BossTerms& terms) {
  GameServer& server = visit.server;
  const CombatPoint& point = PointOf(server, boss);
  const int64_t full = std::max(terms.full, FullHp(server, boss));
  ::Fight plan = Arena::Of(server, visit.player);
  plan.combatPoint = &point;
  BossFight fight{.won = {.MapID = boss.mapid}, .taking = {.MapID = boss.mapid}};
  fight.record = Arena::Run(plan, [&](CharacterManager& sides) {
    if (sides.enemyCharacterDic.IsEmpty()) return;
    BattleProperty& stats = sides.enemyCharacterDic[0]->battleProperty;
    stats._hpMax = float(full) / terms.strength;
    stats._hp = std::max(float(left - terms.bonus) / terms.strength, 1.f);
  });
  if (!fight.record.targetIDs.empty()) {
    fight.record.targetIDs[0].hpMax = float(full);
    fight.record.targetIDs[0].hp = float(left);
  }
  if (terms.strength != 1 || terms.bonus) Magnify(fight.record, terms.strength, terms.bonus);
  fight.damage = DamageOf(fight.record, left);
  fight.won.IsSuccess = fight.record.IsSuccess && terms.canFall;
  if (!terms.isRewarded) return fight;
  if (fight.won.IsSuccess) fight.won = server.Pay(visit, point);
  const double least = ShareOfTaking(visit, point);
  const double share = least + (1 - least) * std::min(1.0, double(fight.damage) /
                                                               double(std::max<int64_t>(full, 1)));
  fight.taking.charExp1 = int32_t(point.exp * share);
  fight.taking.extraCoin = int32_t(point.coin * share);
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
  server.AfterAnswers([=](Visit&) { world->RenewAll(); });
  server.AtLogin([=, &server](Visit& visit) {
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
              visit.Count(TaskManner::TiaozhanSelfBossTimes);
              visit.Count(TaskManner::KillBossIDTims, 1, ask.bossID);
            });
}
