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
#include "sandbox/social/people.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct BossFighter : wire::Message {
  int32_t actor{}, lastAttack{};
  bool isIn{};
  std::vector<uint8_t> claims;
  static const wire::Schema schema;
};
MESSAGE(BossFighter, REQ(1, actor), OPT(2, lastAttack), OPT(3, isIn), REP(4, claims));

// A boss that all players fight together.
struct SharedBoss : wire::Message {
  int32_t id{}, sect{};  // `sect` is only set for the guardian of a sect
  Maybe<BossInfo> info = BossInfo{};
  Maybe<Hitters> hitters = Hitters{};
  std::vector<BossFighter> fighters;
  int32_t toughness{};  // see Toughen
  bool isRanked{};      // whether the rewards for the ranking were sent
  int32_t killed{};     // the time of its defeat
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

// `seconds` lists times of the day in China, in seconds after midnight. Returns when the clock last
// showed one of them, in seconds since 1970.
int32_t Last(int64_t now, std::initializer_list<int> seconds) {
  constexpr int64_t china = 8 * 3600, day = 24 * 3600;
  const int64_t local = now + china, midnight = local - local % day;
  int64_t last = 0;
  for (const int second : seconds)
    for (const int64_t start : {midnight - day, midnight})
      if (const int64_t at = start + second; at <= local) last = std::max(last, at);
  return int32_t(last - china);
}

// A reward for players whose damage reaches this share of the boss's hit points.
struct DamageTier {
  float share;
  ItemInfo gift;
};

// Returns the rewards that a player can get for his damage to this boss, the easiest first.
std::array<DamageTier, 3> TiersOf(const BossData& row) {
  const bool isDog = row.type == BossType::TianGouBoss;
  std::array<DamageTier, 3> tiers{};
  for (size_t i = 0; i < tiers.size(); ++i)
    tiers[i] =
        isDog ? DamageTier{sharesOfDog[i], {.id = Goods::moonShard, .count = 5}}
              : DamageTier{sharesOfDemon[i], {.id = Goods::bronzeChest + int32_t(i), .count = 1}};
  return tiers;
}

// Returns whether players get rewards for their damage to this boss. The more damage a player
// causes, the more rewards (tiers) he gets.
bool HasTiers(const BossData& row) {
  return row.type == BossType::TianGouBoss || row.type == BossType::WorldBoss ||
         row.type == BossType::RoomBoss;
}

bool HasEarned(const SharedBoss& boss, int32_t actor, const DamageTier& tier) {
  // Compares as float, because the tier's share is one.
  const float share = float(double(boss.hitters->Of(actor)) / double(boss.info->maxHP));
  return share >= tier.share;
}

bool IsDemon(const BossData& row) {
  return row.type == BossType::WorldBoss || row.type == BossType::RoomBoss;
}

class SharedBosses {
 public:
  explicit SharedBosses(GameServer& server) : server(server) {}

  // Returns a boss as he is now. If it is time for a new one, lets this one appear first.
  SharedBoss& Get(int32_t id, int32_t sect = 0) {
    if (IsDog(id)) id = firstDog;  // the dogs appear one after the other, so they share a record
    const bool isGuardian = BossOf(server, id).type == BossType::MenPaiBoss;
    if (!isGuardian) sect = 0;
    std::vector<SharedBoss>& all = server.World().Of<AllSharedBosses>().all;
    const auto known = std::ranges::find_if(
        all, [=](const SharedBoss& each) { return each.id == id && each.sect == sect; });
    SharedBoss& boss =
        known != all.end() ? *known : all.emplace_back(SharedBoss{.id = id, .sect = sect});
    Renew(boss);
    return boss;
  }

  // Returns what the player sees of a boss: its state, and his own damage and rewards.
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

  // The longer ago a demon appeared, the more damage players cause to it. `strength` is the factor
  // for their damage.
  BossTerms TermsOf(const SharedBoss& boss) const {
    BossTerms terms{.full = boss.info->maxHP, .canFall = !IsProtected(boss)};
    if (!IsDemon(BossOf(server, boss.id))) return terms;
    const int32_t minutes = int32_t(server.now() - boss.info->bornTime) / 60;
    terms.strength += float(Demons::AddedStrength(minutes));
    if (minutes >= Demons::doomedAfter)
      terms.bonus = boss.info->maxHP * Demons::thousandthsWhenDoomed / 1000;
    return terms;
  }

  // Counts the player's attack on a boss.
  void Hit(const Player& player, SharedBoss& boss, int64_t damage) {
    const int32_t actor = player.role->ActorID;
    const std::string& name = player.props->ActorName;
    BossFighter& fighter = boss.FighterOf(actor);
    const bool isFirstAttack = !fighter.isIn;
    fighter.isIn = true;
    fighter.lastAttack = int32_t(server.now());
    if (isFirstAttack && IsDemon(BossOf(server, boss.info->bossID))) BringLuck(player, *boss.info);
    if (IsProtected(boss)) {
      // A protected boss loses no hit points, and only each player's best attack counts for the
      // ranking.
      boss.hitters->Add(actor, name, std::max<int64_t>(damage - boss.hitters->Of(actor), 0));
      return;
    }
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
  // The chance that the next demon is super-rare, in thousandths. It starts at `usualRate`. Each
  // player who attacks the present demon increases it, depending on his luck attribute, up to
  // `bestRate`.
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
    const int32_t now = int32_t(server.now());
    boss.info->killerName = killer;
    boss.killed = now;
    // For all other bosses, deadTime is the time of their arrival.
    if (row.type == BossType::YewaiBoss) boss.info->deadTime = now;
    if (IsDog(row.id) && row.id < lastDog) {
      // Sends the rewards before the next dog appears, because they depend on the hit points of
      // this one.
      SendUnclaimed(boss);
      return Begin(boss, BossOf(server, row.id + 1), boss.info->bornTime);
    }
    if (IsDemon(row) && !boss.info->bXiyou) Toughen(boss, now);
    RewardRanks(boss);
  }

  // Returns when the boss who should be there now has appeared. A field boss stays until he is
  // killed, and the next one comes some time later. All others come at fixed hours.
  int32_t Arrival(const BossData& row, const BossInfo& info, int32_t now) const {
    switch (row.type) {
      case BossType::YewaiBoss: {
        const bool isAlive = info.bossID && info.deadTime == 0;
        const bool isJustKilled = info.bossID && now < info.deadTime + row.missSecond;
        return isAlive || isJustKilled ? info.bornTime : now;
      }
      case BossType::TianGouBoss:
        return Last(now, {dogComes});
      case BossType::XueRen:
        return Last(now, {snowMonsterComes});
      default:
        return Last(now, demonsCome);
    }
  }

  // Replaces the boss if it is time for the next one.
  void Renew(SharedBoss& boss) {
    const BossData& row = BossOf(server, boss.id);
    const int32_t came = Arrival(row, *boss.info, int32_t(server.now()));
    const bool isFirst = !boss.info->bossID;
    if (!isFirst && came <= boss.info->bornTime) return;
    RewardRanks(boss);
    if (!isFirst) SendUnclaimed(boss);
    const BossInfo last = *boss.info;
    boss = SharedBoss{.id = boss.id, .sect = boss.sect, .toughness = boss.toughness};
    // If the last one survived, the next one has fewer hit points.
    if (last.leftHP > 0) boss.toughness = std::max(boss.toughness - 1, 0);
    DecideRarity(row, last, *boss.info);
    Begin(boss, row, came);
    if (isFirst) return;
    if (row.type == BossType::WorldBoss) Proclaim(server, Announcement::DemonCame, {row.name});
    if (row.type == BossType::YewaiBoss) Proclaim(server, Announcement::FieldBossCame, {row.name});
  }

  // Decides whether the next demon is super-rare, except for the first one. The chance that players
  // have increased by their luck remains until there is such a demon.
  void DecideRarity(const BossData& row, const BossInfo& last, BossInfo& next) {
    const bool isFirst = !last.bossID;
    next.xiyouRate = isFirst || last.bXiyou ? usualRate : last.xiyouRate;
    if (isFirst || !IsDemon(row) || !server.dice.CheckRate(next.xiyouRate, 1000)) return;
    next.bXiyou = 1;
    next.xiyouRate = usualRate;
  }

  // Returns the computer-controlled players who attack this boss. A sect's guardian is attacked by
  // the whole sect, and any other boss by up to three players for whose level he is meant.
  std::vector<const Player*> VisitorsOf(const SharedBoss& boss, const BossData& row) const {
    const size_t most = boss.sect ? server.Others().size() : 3;
    const auto mayCome = [&](const Player& other) {
      if (boss.sect) return other.props->MenpaiId == boss.sect;
      if (row.type == BossType::WorldBoss) return row.id == Demons::ForLevel(LevelOf(other));
      return row.type != BossType::YewaiBoss ||
             IsFieldBossFor(row, LevelOf(other), other.props->JingjieLevel);
    };
    std::vector<const Player*> visitors;
    for (const Player& other : server.Others())
      if (visitors.size() < most && mayCome(other)) visitors.push_back(&other);
    return visitors;
  }

  // Lets a boss appear. The computer-controlled players attack it immediately.
  void Begin(SharedBoss& boss, const BossData& row, int32_t came) {
    constexpr int32_t toughnessOfRare = 4;
    const int32_t more = IsDemon(row) ? boss.toughness + boss.info->bXiyou * toughnessOfRare : 0;
    const int64_t full = FullHp(server, row) * (more + 1);
    const bool isField = row.type == BossType::YewaiBoss;
    boss.info = BossInfo{.bossID = row.id,
                         .leftHP = full,
                         .deadTime = isField ? 0 : came,  // for others the time of arrival
                         .hPTimes = more,
                         .xiyouRate = boss.info->xiyouRate,
                         .bXiyou = boss.info->bXiyou,
                         .maxHP = full,
                         .bornTime = came};
    // If the attackers' levels added up to this number, they would defeat the boss.
    constexpr int32_t levelsToKill = 20'000;
    for (const Player* other : VisitorsOf(boss, row)) {
      const int64_t damage = full * LevelOf(*other) / levelsToKill;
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

  // Gives the next demon more hit points if this one was killed quickly.
  static void Toughen(SharedBoss& boss, int32_t now) {
    constexpr int32_t soon = Demons::soonSeconds, step = 100, most = 20;
    const int32_t lived = now - boss.info->bornTime - protectedSeconds;
    if (lived < soon) boss.toughness = std::min(boss.toughness + 1 + (soon - lived) / step, most);
  }

  // Sends players the rewards for their damage that they haven't claimed.
  void SendUnclaimed(SharedBoss& boss) {
    const BossData& row = BossOf(server, boss.info->bossID);
    if (!HasTiers(row)) return;
    const auto tiers = TiersOf(row);
    for (BossFighter& fighter : boss.fighters) {
      if (!IsPlayed(fighter.actor)) continue;
      std::vector<ItemInfo> due;
      for (size_t i = 0; i < fighter.claims.size(); ++i) {
        if (fighter.claims[i] || !HasEarned(boss, fighter.actor, tiers.at(i))) continue;
        fighter.claims[i] = 1;
        AddUp(due, tiers[i].gift);
      }
      if (!due.empty())
        server.WithPlayerIfReal(fighter.actor, [&](Visit& his) {
          SendMail(his, "伤害奖励", (row.name + "一役所得，尚未领取，随信送上。").c_str(), due);
        });
    }
  }

  // Mails the players the rewards for their places in a boss's damage ranking, but only once.
  void RewardRanks(SharedBoss& boss) {
    if (std::exchange(boss.isRanked, true) || !boss.info->bossID) return;
    const BossData& row = BossOf(server, boss.id);
    for (const WorldBossPaiHangBangInfo& fighter : boss.hitters->Ranked())
      if (IsPlayed(fighter.actorID))
        server.WithPlayerIfReal(fighter.actorID, [&](Visit& his) {
          SendRankRewards(his, "伤害排行奖励", {{row.name, row.rankType, fighter.index}});
        });
  }

  GameServer& server;
};

void AddRareGift(Visit& visit, TocFightReward& taking) {
  const ItemInfo stones{.id = Goods::highStone, .count = Demons::stonesOfRare};
  taking.itemRewards.push_back(stones);
  taking.extraCoin += Demons::coinsOfRare;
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
  reply.shopRefreshTime = std::max(Last(visit.server.now(), demonsCome), boss.killed);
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
  const BossData& row = BossOf(visit.server, boss.info->bossID);
  const auto tiers = TiersOf(row);
  if (!HasTiers(row) || ask.index < 0 || ask.index >= std::ssize(tiers))
    throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  const size_t index = size_t(ask.index);
  const int32_t actor = visit.player.role->ActorID;
  uint8_t& claimed = boss.FighterOf(actor).claims.at(index);
  if (claimed) throw Refusal{RET_OTHER5_YOUHAVEREWARD};
  if (!HasEarned(boss, actor, tiers[index])) throw Refusal{RET_FIGHT_NOTHAVEGETREWARD};
  claimed = 1;
  reply.itemRewards = {tiers[index].gift};
  visit.Give(reply.itemRewards);
}

// Uses up the attempt that an attack on this boss costs. Most bosses cost none.
void PayForAttack(Visit& visit, const BossData& row, bool isFirstAttack) {
  if (row.type == BossType::YewaiBoss) EnterField(visit, row, isFirstAttack);
  if (row.type == BossType::MenPaiBoss) SpendSectAttempt(visit);
}

// Some bosses bring a special currency, even if they survive the attack.
void AddCurrencies(Visit& visit, const BossData& row, int64_t damage, TocFightReward& taking) {
  if (row.type == BossType::MenPaiBoss) taking.menpaiGongxian = PayForSectBoss(visit, damage);
  if (row.type != BossType::WorldBoss) return;
  constexpr int32_t warSouls = 20;
  visit.Gain(VQPROPTYPE_ZHANHUN, warSouls);
  taking.props = ActorProps{.propTypes = {VQPROPTYPE_ZHANHUN}, .ZhanHun = warSouls};
}

}  // namespace

BossInfo SharedBossFor(GameServer& server, const Player& player, int32_t id) {
  return SharedBosses(server).Of(player, id);
}

const Hitters& HittersOf(const Visit& visit, int32_t boss) {
  return *SharedBosses(visit.server).Get(boss).hitters;
}

// The player attacks a boss that all players fight together.
void FightShared(Visit& visit, const BossData& row, TocChallengeBoss& reply) {
  GameServer& server = visit.server;
  SharedBosses world(server);
  SharedBoss& boss = world.Get(row.id, visit.player.props->MenpaiId);
  const BossFighter fighter = boss.FighterOf(visit.player.role->ActorID);
  const bool isFirstAttack = !fighter.isIn;
  const int32_t rest = IsDemon(row) ? restAfterDemon : restAfterBoss;
  if (boss.info->leftHP < 1) throw Refusal{RET_BOSS_ISDIE};
  if (server.now() < fighter.lastAttack + rest) throw Refusal{RET_BOSS_CD};
  PayForAttack(visit, row, isFirstAttack);
  BossFight fight =
      AttackBoss(visit, BossOf(server, boss.info->bossID), boss.info->leftHP, world.TermsOf(boss));
  if (boss.info->bXiyou && isFirstAttack) AddRareGift(visit, fight.taking);
  world.Hit(visit.player, boss, fight.damage);
  AddCurrencies(visit, row, fight.damage, fight.taking);
  PushBosses(visit, {world.Of(visit.player, row.id)});
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.taking);
}

// Registers all that the server does about bosses that all players fight together.
void AnswerSharedBosses(GameServer& server) {
  server.AfterAnswers([](Visit& visit) { SharedBosses(visit.server).RenewAll(); });
  server.On(Tell);
  server.On(TellRanks);
  server.On(ClaimTier);
}
