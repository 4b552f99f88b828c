#include "rules/sharedbosses.h"

#include "config/boss.h"
#include "config/csvmanager.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/task.h"
#include "rules/demons.h"
#include "rules/fieldbosses.h"
#include "rules/goods.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/parts.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/rankings.h"
#include "sandbox/sect/sects.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/mails.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct BossFighter : wire::Message {
  int32_t actor{}, lastAttack{};
  bool hasAttacked{};
  std::vector<uint8_t> claims;
  static const wire::Schema schema;
};
MESSAGE(BossFighter, REQ(1, actor), OPT(2, lastAttack), OPT(3, hasAttacked), REP(4, claims));

// A boss that all players fight together.
struct SharedBoss : wire::Message {
  int32_t id{}, sect{};  // `sect` is only set for the guardian of a sect
  Maybe<BossInfo> info = BossInfo{};
  Maybe<Hitters> hitters = Hitters{};
  std::vector<BossFighter> fighters;
  int32_t toughness{};  // how many times the usual hit points are added to a demon's
  bool isRanked{};      // whether the rewards for the ranking were sent
  int32_t killTime{};
  static const wire::Schema schema;

  BossFighter& FighterOf(int32_t actor) {
    const auto known = std::ranges::find(fighters, actor, &BossFighter::actor);
    if (known != fighters.end()) return *known;
    return fighters.emplace_back(BossFighter{.actor = actor, .claims = {0, 0, 0}});
  }
};
MESSAGE(SharedBoss, REQ(1, id), OPT(2, sect), OPT(3, info), OPT(4, hitters), REP(5, fighters),
        OPT(6, toughness), OPT(7, isRanked), OPT(8, killTime));

struct AllSharedBosses : wire::Message {
  std::vector<SharedBoss> all;
  static const wire::Schema schema;
};
MESSAGE(AllSharedBosses, REP(1, all));

// Returns when the clock in China last showed one of these times, given in seconds after midnight.
int32_t LastTimeInChina(int64_t now, std::initializer_list<int> seconds) {
  constexpr int64_t china = 8 * 3600, day = 24 * 3600;
  const int64_t local = now + china, midnight = local - local % day;
  int64_t last = 0;
  for (const int second : seconds)
    for (const int64_t start : {midnight - day, midnight})
      if (const int64_t at = start + second; at <= local) last = std::max(last, at);
  return int32_t(last - china);
}

bool IsDemon(const BossData& row) {
  return row.type == BossType::WorldBoss || row.type == BossType::RoomBoss;
}

// A reward for players whose damage reaches this share of the boss's hit points.
struct DamageTier {
  float share;
  ItemInfo gift;
};

// Returns the rewards for damage to this boss, the easiest first. Most bosses have none.
std::vector<DamageTier> TiersOf(const BossData& row) {
  const ItemInfo shards{.id = Goods::moonShard, .count = 5};
  if (row.type == BossType::TianGouBoss)
    return {{sharesOfDog[0], shards}, {sharesOfDog[1], shards}, {sharesOfDog[2], shards}};
  if (!IsDemon(row)) return {};
  return {{sharesOfDemon[0], {.id = Goods::bronzeChest, .count = 1}},
          {sharesOfDemon[1], {.id = Goods::silverChest, .count = 1}},
          {sharesOfDemon[2], {.id = Goods::goldChest, .count = 1}}};
}

bool HasEarned(const SharedBoss& boss, int32_t actor, const DamageTier& tier) {
  // Compares as float, because the tier's share is one.
  return float(double(boss.hitters->Of(actor)) / double(boss.info->maxHP)) >= tier.share;
}

class SharedBosses {
 public:
  explicit SharedBosses(GameServer& server) : server(server) {}

  // Returns a boss. If the next one is due, he appears first. Each sect has its own guardian.
  SharedBoss& Get(int32_t id, int32_t sect = 0) {
    if (IsDog(id)) id = firstDog;  // the dogs appear one after the other, so they share a record
    if (BossOf(server, id).type != BossType::MenPaiBoss) sect = 0;  // it isn't a guardian
    std::vector<SharedBoss>& all = server.World().Of<AllSharedBosses>().all;
    const auto known = std::ranges::find_if(
        all, [=](const SharedBoss& each) { return each.id == id && each.sect == sect; });
    SharedBoss& boss =
        known != all.end() ? *known : all.emplace_back(SharedBoss{.id = id, .sect = sect});
    Renew(boss);
    return boss;
  }

  // Returns what the player sees of a boss: its state, and his own damage and rewards.
  BossInfo InfoFor(const Player& player, int32_t id) {
    SharedBoss& boss = Get(id, player.props->MenpaiId);
    const int32_t actor = player.role->ActorID;
    const BossFighter& fighter = boss.FighterOf(actor);
    BossInfo info = *boss.info;
    info.lastChallengeTime = fighter.lastAttack;
    info.bIsEffective = fighter.hasAttacked;
    info.mydamage = boss.hitters->Of(actor);
    info.rewardStatus = fighter.claims;
    return info;
  }

  // Returns the conditions of a fight. The longer ago a demon appeared, the more damage it takes.
  BossTerms ConditionsOf(const SharedBoss& boss) const {
    BossTerms terms{.fullHp = boss.info->maxHP, .canFall = !IsProtected(boss)};
    if (!IsDemon(BossOf(server, boss.id))) return terms;
    const int32_t minutes = int32_t(server.now() - boss.info->bornTime) / 60;
    terms.damageFactor += float(Demons::AddedStrength(minutes));
    if (minutes >= Demons::doomedAfter)
      terms.extraDamage = boss.info->maxHP * Demons::thousandthsWhenDoomed / 1000;
    return terms;
  }

  // Counts an attack on a boss. His ranking adds up all damage by a player. But while a new boss is
  // protected, he loses no hit points, and only each player's best attack counts.
  void Hit(const Player& player, SharedBoss& boss, int64_t damage) {
    const int32_t actor = player.role->ActorID;
    const std::string& name = player.props->ActorName;
    BossFighter& fighter = boss.FighterOf(actor);
    const bool isFirstAttack = !fighter.hasAttacked;
    fighter.hasAttacked = true;
    fighter.lastAttack = int32_t(server.now());
    if (isFirstAttack && IsDemon(BossOf(server, boss.info->bossID))) BringLuck(player, *boss.info);
    const int64_t aboveBest = std::max<int64_t>(damage - boss.hitters->Of(actor), 0);
    if (IsProtected(boss)) return boss.hitters->Add(actor, name, aboveBest);
    boss.hitters->Add(actor, name, damage);
    boss.info->leftHP = std::max<int64_t>(boss.info->leftHP - damage, 0);
    if (boss.info->leftHP < 1) OnKilled(boss, name);
  }

  // Lets bosses appear and disappear on time, even when no player looks at them.
  void RenewAll() {
    for (const auto [id, row] : server.tables.bossData)
      if (row->type == BossType::WorldBoss || row->type == BossType::YewaiBoss) Get(id);
    for (SharedBoss& boss : server.World().Of<AllSharedBosses>().all)
      if (server.tables.bossData.Find(boss.id)) Renew(boss);
  }

 private:
  // The chance that the next demon is super-rare, in thousandths. Lucky attackers increase it.
  static constexpr int32_t usualRate = 35, bestRate = 500;
  static bool IsDog(int32_t id) { return id >= firstDog && id <= lastDog; }

  bool IsProtected(const SharedBoss& boss) const {
    using enum BossType;
    const BossType type = BossOf(server, boss.id).type;
    return (type == WorldBoss || type == TianGouBoss || type == XueRen) &&
           server.now() < boss.info->bornTime + protectedSeconds;
  }

  // Ends the fight against a boss. `killer` is the name of the player with the last hit.
  void OnKilled(SharedBoss& boss, const std::string& killer) {
    const BossData& row = BossOf(server, boss.info->bossID);
    boss.info->killerName = killer;
    boss.killTime = int32_t(server.now());
    // For all other bosses, deadTime is the time of their arrival.
    if (row.type == BossType::YewaiBoss) boss.info->deadTime = boss.killTime;
    // The heavenly dogs share one damage ranking, so its rewards come after the last one's death.
    if (IsDog(row.id) && row.id < lastDog) return BringNextDog(boss);
    if (IsDemon(row)) ToughenNext(boss);
    RewardRanks(boss);
  }

  void BringNextDog(SharedBoss& boss) {
    // The rewards come first, because they depend on the hit points of the present dog.
    SendUnclaimed(boss);
    Begin(boss, BossOf(server, boss.info->bossID + 1), boss.info->bornTime);
  }

  // Returns when the present boss of this kind came. If `last` came earlier, his time is over.
  int32_t LatestArrival(const BossData& row, const BossInfo& last, int32_t now) const {
    switch (row.type) {
      case BossType::YewaiBoss: {
        // A field boss stays until he is killed. After `missSecond` seconds, the next one comes as
        // soon as the server looks for him, which is now. All others come at fixed times.
        const bool isAlive = last.bossID && last.deadTime == 0;
        const bool isNextDue = !isAlive && now >= last.deadTime + row.missSecond;
        return isNextDue ? now : last.bornTime;
      }
      case BossType::TianGouBoss:
        return LastTimeInChina(now, {dogComes});
      case BossType::XueRen:
        return LastTimeInChina(now, {snowMonsterComes});
      default:
        return LastTimeInChina(now, demonsCome);
    }
  }

  // Replaces the boss if it is time for the next one.
  void Renew(SharedBoss& boss) {
    const BossData& row = BossOf(server, boss.id);
    const BossInfo last = *boss.info;
    const int32_t arrival = LatestArrival(row, last, int32_t(server.now()));
    const bool isFirst = !last.bossID;
    if (!isFirst) {
      if (arrival <= last.bornTime) return;
      RewardRanks(boss);
      SendUnclaimed(boss);
    }
    boss = SharedBoss{.id = boss.id, .sect = boss.sect, .toughness = boss.toughness};
    // If the last one survived, the next one has fewer hit points.
    if (last.leftHP > 0) boss.toughness = std::max(boss.toughness - 1, 0);
    DecideRarity(row, last, *boss.info);
    Begin(boss, row, arrival);
    if (isFirst) return;  // in a new world all bosses appear at once, which would be too much news
    if (row.type == BossType::WorldBoss) Proclaim(server, Announcement::MonsterCame, {row.name});
    if (row.type == BossType::YewaiBoss) Proclaim(server, Announcement::FieldBossCame, {row.name});
  }

  // Decides if the next demon is super-rare. Until one is, the chance only rises (see BringLuck).
  void DecideRarity(const BossData& row, const BossInfo& last, BossInfo& next) {
    const bool isFirst = !last.bossID;
    next.xiyouRate = isFirst || last.bXiyou ? usualRate : last.xiyouRate;
    if (isFirst || !IsDemon(row) || !server.dice.CheckRate(next.xiyouRate, 1000)) return;
    next.bXiyou = 1;
    next.xiyouRate = usualRate;
  }

  // Returns the computer-controlled players who attack this boss: the whole sect if it is a sect's
  // guardian, otherwise up to three players.
  std::vector<const Player*> AttackersOf(const SharedBoss& boss, const BossData& row) const {
    const size_t most = boss.sect ? server.Others().size() : 3;
    const auto mayAttack = [&](const Player& other) {
      if (boss.sect) return other.props->MenpaiId == boss.sect;
      if (row.type == BossType::WorldBoss) return row.id == Demons::ForLevel(LevelOf(other));
      return row.type != BossType::YewaiBoss ||
             IsFieldBossFor(row, LevelOf(other), other.props->JingjieLevel);
    };
    std::vector<const Player*> attackers;
    for (const Player& other : server.Others())
      if (attackers.size() < most && mayAttack(other)) attackers.push_back(&other);
    return attackers;
  }

  // Lets a boss appear. The computer-controlled players attack it immediately.
  void Begin(SharedBoss& boss, const BossData& row, int32_t arrival) {
    // Each point of toughness adds the usual hit points once more. Super-rare demons have 4 more.
    const int32_t toughness = IsDemon(row) ? boss.toughness + 4 * boss.info->bXiyou : 0;
    const int64_t fullHp = FullHp(server, row) * (1 + toughness);
    // The deadTime of a field boss is when it dies (0 until then), that of others when they came.
    boss.info = BossInfo{.bossID = row.id,
                         .leftHP = fullHp,
                         .deadTime = row.type == BossType::YewaiBoss ? 0 : arrival,
                         .hPTimes = toughness,
                         .xiyouRate = boss.info->xiyouRate,
                         .bXiyou = boss.info->bXiyou,
                         .maxHP = fullHp,
                         .bornTime = arrival};
    LetOthersAttack(boss, row);
  }

  // Lets computer-controlled players attack a new boss. While it is protected, it loses no hit
  // points, but the damage counts for the ranking.
  void LetOthersAttack(SharedBoss& boss, const BossData& row) const {
    // If the attackers' levels added up to this number, they would defeat the boss.
    constexpr int32_t levelsToKill = 20'000;
    for (const Player* other : AttackersOf(boss, row)) {
      const int64_t damage = boss.info->maxHP * LevelOf(*other) / levelsToKill;
      boss.hitters->Add(other->role->ActorID, other->props->ActorName, damage);
      if (!IsProtected(boss)) boss.info->leftHP -= damage;
    }
  }

  // Makes it likelier that the next demon is super-rare, depending on the luck of a new attacker.
  static void BringLuck(const Player& player, BossInfo& info) {
    constexpr int32_t luckPerStep = 20;
    if (info.bXiyou) return;
    const int32_t steps = (player.ValueOf(greatestLuck) + luckPerStep - 1) / luckPerStep;
    info.xiyouRate = std::min(info.xiyouRate + steps, bestRate);
  }

  // Gives the next demon more hit points if an ordinary one (not a super-rare) was killed quickly.
  static void ToughenNext(SharedBoss& boss) {
    constexpr int32_t soon = Demons::soonSeconds, step = 100, most = 20;
    const int32_t lived = boss.killTime - boss.info->bornTime - protectedSeconds;
    if (boss.info->bXiyou || lived >= soon) return;
    boss.toughness = std::min(boss.toughness + 1 + (soon - lived) / step, most);
  }

  // Mails players the rewards for their damage that they haven't claimed.
  void SendUnclaimed(SharedBoss& boss) {
    const BossData& row = BossOf(server, boss.info->bossID);
    for (BossFighter& fighter : boss.fighters) {
      const std::vector<ItemInfo> rewards = ClaimAll(boss, fighter);
      if (rewards.empty()) continue;
      server.WithPlayerIfReal(fighter.actor, [&](Visit& his) {
        SendMail(his, "伤害奖励", (row.name + "一役所得，尚未领取，随信送上。").c_str(), rewards);
      });
    }
  }

  // Returns the rewards that this player has earned and not claimed, and marks them as claimed.
  std::vector<ItemInfo> ClaimAll(const SharedBoss& boss, BossFighter& fighter) const {
    const std::vector<DamageTier> tiers = TiersOf(BossOf(server, boss.info->bossID));
    std::vector<ItemInfo> rewards;
    for (size_t i = 0; i < std::min(tiers.size(), fighter.claims.size()); ++i) {
      if (fighter.claims[i] || !HasEarned(boss, fighter.actor, tiers[i])) continue;
      fighter.claims[i] = 1;
      AddUp(rewards, tiers[i].gift);
    }
    return rewards;
  }

  // Mails the players the rewards for their places in a boss's damage ranking, but only once.
  void RewardRanks(SharedBoss& boss) {
    if (std::exchange(boss.isRanked, true)) return;
    const BossData& row = BossOf(server, boss.id);
    for (const WorldBossPaiHangBangInfo& fighter : boss.hitters->Ranked())
      server.WithPlayerIfReal(fighter.actorID, [&](Visit& his) {
        SendRankRewards(his, "伤害排行奖励", {{row.name, row.rankType, fighter.index}});
      });
  }

  GameServer& server;
};

void AddRareGift(Visit& visit, TocFightReward& reward) {
  const ItemInfo stones{.id = Goods::highStone, .count = Demons::stonesOfRare};
  reward.itemRewards.push_back(stones);
  reward.extraCoin += Demons::coinsOfRare;
  visit.Give({stones});
  visit.Gain(VQPROPTYPE_MONEY, Demons::coinsOfRare);
}

SharedBoss& Asked(const Visit& visit, const std::vector<int32_t>& ids) {
  if (ids.empty()) throw Refusal{RET_BOSS_CANNOTFIND};
  return SharedBosses(visit.server).Get(ids[0], visit.player.props->MenpaiId);
}

void Tell(Visit& visit, const TosActorWorldBossData& ask, TocActorWorldBossData& reply) {
  const SharedBoss& boss = Asked(visit, ask.bossIDs);
  reply.infos = {SharedBossFor(visit.server, visit.player, ask.bossIDs[0])};
  // The travelling merchant comes for an hour when a demon appears or is defeated.
  reply.shopRefreshTime = std::max(LastTimeInChina(visit.server.now(), demonsCome), boss.killTime);
}

void TellRanks(Visit& visit, const TosActorWorldBossRankData& ask,
               TocActorWorldBossRankData& reply) {
  const SharedBoss& boss = Asked(visit, ask.bossIDs);
  reply.paihangbangs = {{.bossid = boss.info->bossID,
                         .infos = boss.hitters->Ranked(),
                         .Minedamage = boss.hitters->Of(visit.player.role->ActorID)}};
}

// Gives the player one of the rewards for his damage to a boss.
void ClaimTier(Visit& visit, const TosActorWorldBossReward& ask, TocActorWorldBossReward& reply) {
  SharedBoss& boss = SharedBosses(visit.server).Get(ask.bossID);
  const auto tiers = TiersOf(BossOf(visit.server, boss.info->bossID));
  if (ask.index < 0 || ask.index >= std::ssize(tiers)) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  const size_t index = size_t(ask.index);
  const int32_t actor = visit.player.role->ActorID;
  uint8_t& claimed = boss.FighterOf(actor).claims.at(index);
  if (claimed) throw Refusal{RET_OTHER5_YOUHAVEREWARD};
  if (!HasEarned(boss, actor, tiers[index])) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  claimed = 1;
  reply.itemRewards = {tiers[index].gift};
  visit.Give(reply.itemRewards);
}

// Some bosses bring a special currency, even if they survive the attack.
void AddCurrencies(Visit& visit, const BossData& row, int64_t damage, TocFightReward& reward) {
  if (row.type == BossType::MenPaiBoss) reward.menpaiGongxian = PayForSectBoss(visit, damage);
  if (row.type != BossType::WorldBoss) return;
  constexpr int32_t warSouls = 20;
  visit.Gain(VQPROPTYPE_ZHANHUN, warSouls);
  reward.props = ActorProps{.propTypes = {VQPROPTYPE_ZHANHUN}, .ZhanHun = warSouls};
}

}  // namespace

BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id) {
  return SharedBosses(server).InfoFor(player, id);
}

void RenameInRankings(GameServer& server, const Player& player) {
  const int32_t actor = player.role->ActorID;
  const std::string& name = player.props->ActorName;
  for (SharedBoss& boss : server.World().Of<AllSharedBosses>().all)
    if (boss.hitters->Of(actor) > 0) boss.hitters->Add(actor, name, /*damage=*/0);
}

const Hitters& HittersOf(const Visit& visit, int32_t boss) {
  return *SharedBosses(visit.server).Get(boss).hitters;
}

// The player attacks a boss that all players fight together.
void FightShared(Visit& visit, const BossData& asked, TocChallengeBoss& reply) {
  SharedBosses bosses(visit.server);
  SharedBoss& boss = bosses.Get(asked.id, visit.player.props->MenpaiId);
  // When a heavenly dog dies, a stronger one takes its place, so `row` can differ from `asked`.
  const BossData& row = BossOf(visit.server, boss.info->bossID);
  const BossFighter fighter = boss.FighterOf(visit.player.role->ActorID);
  const bool isFirstAttack = !fighter.hasAttacked;
  const int32_t rest = IsDemon(row) ? restAfterDemon : restAfterBoss;
  if (boss.info->leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  if (visit.server.now() < fighter.lastAttack + rest) throw Refusal{RET_BOSS_CD};
  if (row.type == BossType::YewaiBoss) EnterField(visit, row, isFirstAttack);
  if (row.type == BossType::MenPaiBoss) SpendSectAttempt(visit);
  BossFight fight = AttackBoss(visit, row, boss.info->leftHP, bosses.ConditionsOf(boss));
  if (boss.info->bXiyou && isFirstAttack) AddRareGift(visit, fight.forTakingPart);
  bosses.Hit(visit.player, boss, fight.damage);
  AddCurrencies(visit, row, fight.damage, fight.forTakingPart);
  PushBosses(visit, {bosses.InfoFor(visit.player, row.id)});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.forTakingPart);
}

// Registers all that the server does about bosses that all players fight together.
void AnswerSharedBosses(GameServer& server) {
  server.AfterAnswers([](Visit& visit) { SharedBosses(visit.server).RenewAll(); });
  server.On(Tell);
  server.On(TellRanks);
  server.On(ClaimTier);
}
