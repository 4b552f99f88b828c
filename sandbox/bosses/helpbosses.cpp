#include "rules/helpbosses.h"

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/monster.h"
#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/palace.h"
#include "protocol/welfare.h"
#include "rules/bossids.h"
#include "rules/newyearbeast.h"
#include "sandbox/bosses/Hitters.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/pairs.h"
#include "sandbox/social/chats.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

struct CallsForHelp : wire::Message {
  std::vector<YuanZhuBossInfo> all;  // bosses that he has summoned, and others help him to defeat
  Maybe<JinShuBossInfo> beast;       // a New Year monster, which he fights alone
  int32_t beastDay{};                // the day on which a beast last came by itself
  std::vector<int32_t> summonedAgain;
  static const wire::Schema schema;
};
MESSAGE(CallsForHelp, REP(1, all), OPT(2, beast), OPT(3, beastDay), REP(4, summonedAgain));

struct HelpBoss {
  YuanZhuBossInfo info;
  Hitters hitters;

  bool CanBeAttacked() const { return info.hp > 0 && info.leftTimes > 0; }
  void Hit(const Player& attacker, int64_t damage) {
    info.hp -= damage;
    --info.leftTimes;
    hitters.Add(attacker.role->ActorID, attacker.props->ActorName, damage);
  }
};

struct HelpBosses {
  std::map<std::pair<int32_t, int32_t>, HelpBoss> all;
  int32_t day = 0;  // on which the computer-controlled players last summoned bosses

  HelpBoss& Of(int32_t actor, int32_t id) {
    const auto boss = all.find({actor, id});
    if (boss == all.end()) throw Refusal{RET_BOSS_CANNOTFIND};
    return boss->second;
  }
};

void PushBoss(Visit& visit, const HelpBoss& boss) {
  visit.Push(TocUpdateYuanZhuBossInfo{.info = boss.info, .rankInfos = boss.hitters.Ranked()});
}

HelpBoss NewBoss(const GameServer& server, const Player& owner, int32_t id) {
  return {.info = {.actorID = owner.role->ActorID,
                   .bossid = id,
                   .hp = FullHp(server, BossOf(server, id)),
                   .createrName = owner.props->ActorName,
                   .leftTimes = attacksOnHelpBoss}};
}

constexpr int32_t rewardedHelpsPerDay = 5;

// Once a day, computer-controlled players summon bosses, one for each time that helping them pays.
void SummonBossesOfOthers(Visit& visit, HelpBosses& bosses) {
  static_assert(std::size(bossesInNeed) == rewardedHelpsPerDay);
  GameServer& server = visit.server;
  if (std::exchange(bosses.day, visit.player.today) == visit.player.today) return;
  for (size_t i = 0; i < std::min(std::size(bossesInNeed), server.Others().size()); ++i) {
    const Player& other = server.Others()[i];
    HelpBoss& boss = bosses.all[{other.role->ActorID, bossesInNeed[i]}];
    if (boss.CanBeAttacked()) continue;
    boss = NewBoss(server, other, bossesInNeed[i]);
    // It looks as if its owner had attacked it four times and then asked for help.
    boss.Hit(other, /*damage=*/(boss.info.hp + 1) / 2);
    boss.info.leftTimes = attacksOnHelpBoss - 4;
  }
}

// Returns whether the player is rewarded for an attack on this boss. His own boss always pays,
// unless he has summoned it again. All other attacks use up one of his few rewarded attacks a day.
bool SpendRewardedAttack(Visit& visit, const YuanZhuBossInfo& boss) {
  const auto& summonedAgain = visit.player.Of<CallsForHelp>().summonedAgain;
  const bool isOwn = boss.actorID == visit.player.role->ActorID;
  if (isOwn && std::ranges::count(summonedAgain, boss.bossid) == 0) return true;
  int32_t& times = visit.player.props->YuanzhuTimes;
  if (times < 1) return false;
  --times;
  visit.PushProps({VQPROPTYPE_YUANZHUBOSSTIAOZHANTIMES});
  return true;
}

// Saves a boss with the player who has summoned it, so that it survives a restart of the server.
void SaveOwnBoss(Player& player, const HelpBoss& boss) {
  if (boss.info.actorID != player.role->ActorID) return;
  FindOrAdd(player.Of<CallsForHelp>().all, &YuanZhuBossInfo::bossid, boss.info.bossid) = boss.info;
}

// --- The beast of the New Year ---

constexpr int32_t beastOfPlayer = Paired::NianShouBossId;

// Returns the player's latest beast, even if it is defeated or has fled.
JinShuBossInfo& LatestBeast(Visit& visit) {
  Maybe<JinShuBossInfo>& beast = visit.player.Of<CallsForHelp>().beast;
  if (!beast) throw Refusal{RET_BOSS_CANNOTFIND};
  return *beast;
}

bool HasBeast(const Visit& visit) {
  const Maybe<JinShuBossInfo>& beast = visit.player.Of<CallsForHelp>().beast;
  return beast && beast->hp > 0 &&
         visit.server.now() < beast->createrTime + BossOf(visit.server, beast->bossid).missSecond;
}

int64_t FullHpOfBeast(const GameServer& server, const BossData& row, int32_t star) {
  return int64_t(double(FullHp(server, row)) * StrengthOfBeast(star));
}

int32_t BeastFor(int32_t level) {
  if (level < 80) return newYearBeasts.first;
  return newYearBeasts.first + (level < 120 ? 1 : 2);
}

// Sends the player a New Year monster, which only he can fight. More stars make it stronger.
void SendBeast(Visit& visit) {
  GameServer& server = visit.server;
  const int32_t id = BeastFor(LevelOf(visit.player));
  const BossData& row = BossOf(server, id);
  const int32_t star = 1 + server.dice.Draw(0, starsOfBeast);
  // Clients begin the monster's name with that of its first ability.
  const std::vector<int32_t>& abilities = MonsterOf(server, row).abilityIds;
  visit.player.Of<CallsForHelp>().beast =
      JinShuBossInfo{.actorID = visit.player.role->ActorID,
                     .bossid = id,
                     .hp = FullHpOfBeast(server, row, star),
                     .createrName = visit.player.props->ActorName,
                     .star = star,
                     .createrTime = int32_t(server.now()),
                     .abilityID = abilities.empty() ? 0 : abilities[0]};
  visit.SetValue(beastOfPlayer, id);
}

void SendBeastOfDay(Visit& visit) {
  if (HasBeast(visit)) return;
  int32_t& last = visit.player.Of<CallsForHelp>().beastDay;
  if (std::exchange(last, visit.player.today) != visit.player.today) return SendBeast(visit);
  visit.SetValue(beastOfPlayer, 0);  // the beast has fled
}

// Lets the player attack a boss who has `hp` hit points. Returns the damage.
int64_t Fight(Visit& visit, const BossData& row, int64_t hp, const BossTerms& terms,
              TocFightYuanZhuBoss& reply) {
  BossFight fight = AttackBoss(visit, row, hp, terms);
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  if (terms.isRewarded) reply.canyuRewards = std::move(fight.forTakingPart);
  return fight.damage;
}

// The player attacks his New Year monster, which flees after some time.
void FightBeast(Visit& visit, TocFightYuanZhuBoss& reply) {
  JinShuBossInfo& beast = LatestBeast(visit);
  if (beast.hp < 1) throw Refusal{RET_BOSS_ISDIE};
  if (!HasBeast(visit)) throw Refusal{RET_BOSS_CANNOTFIND};  // it has fled
  const BossData& row = BossOf(visit.server, beast.bossid);
  const int64_t fullHp = FullHpOfBeast(visit.server, row, beast.star);
  beast.hp -= Fight(visit, row, beast.hp, {.fullHp = fullHp}, reply);
  if (beast.hp < 1) visit.SetValue(beastOfPlayer, 0);
}

void TellOfBeast(Visit& visit, const TosUpdateJinShuBossInfo&, TocUpdateJinShuBossInfo& reply) {
  reply.info = LatestBeast(visit);
  if (!HasBeast(visit)) visit.SetValue(beastOfPlayer, 0);
}

constexpr int32_t beastCard = 510;

void UseBeastCard(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  if (HasBeast(visit)) throw Refusal{RET_BOSS_ISALIVE};
  visit.Take(beastCard);
  SendBeast(visit);
}

// --- Bosses that players ask each other for help with ---

// Lets the player attack his boss again, because a task may ask for this victory. So that he can't
// collect rewards without end, from now on only a few attacks a day pay (see SpendRewardedAttack).
void RenewAttacks(Player& player, HelpBoss& boss) {
  boss.info.leftTimes = attacksOnHelpBoss;
  player.Of<CallsForHelp>().summonedAgain.push_back(boss.info.bossid);
}

// The player summons a boss, and other players can help him to defeat it.
void Summon(Visit& visit, HelpBosses& bosses, int32_t id) {
  if (BossOf(visit.server, id).type != BossType::YuanzhuBoss) throw Refusal{RET_BOSS_CANNOTCREATE};
  HelpBoss& boss = bosses.all[{visit.player.role->ActorID, id}];
  if (!boss.info.bossid) boss = NewBoss(visit.server, visit.player, id);  // not summoned before
  if (boss.info.leftTimes < 1) RenewAttacks(visit.player, boss);
  SaveOwnBoss(visit.player, boss);
  PushBoss(visit, boss);
}

// Removes a boss that the player has summoned and that is defeated. This counts for his tasks.
void FinishBoss(Visit& visit, HelpBosses& bosses, int32_t id) {
  const int32_t actor = visit.player.role->ActorID;
  if (bosses.Of(actor, id).info.hp > 0) throw Refusal{RET_BOSS_ISALIVE};
  bosses.all.erase({actor, id});
  CallsForHelp& calls = visit.player.Of<CallsForHelp>();
  std::erase_if(calls.all, [&](const YuanZhuBossInfo& own) { return own.bossid == id; });
  std::erase(calls.summonedAgain, id);
  visit.Count(TaskManner::YuanzhuIDClear, 1, id);
}

// Lets computer-controlled players attack the player's boss after he has asked for help.
void SendHelpers(Visit& visit, HelpBosses& bosses, int32_t id) {
  const auto called = bosses.all.find({visit.player.role->ActorID, id});
  if (called == bosses.all.end()) return;
  HelpBoss& boss = called->second;
  for (const Player& other : BossHunters(visit.server)) {
    if (!boss.CanBeAttacked()) break;
    const int64_t fullHp = FullHp(visit.server, BossOf(visit.server, id));
    boss.Hit(other, std::min(boss.info.hp, fullHp * 15 / 100));
  }
  SaveOwnBoss(visit.player, boss);
}

// Lets the player attack his own boss, or that of a player who needs help.
void AttackHelpBoss(Visit& visit, HelpBoss& boss, TocFightYuanZhuBoss& reply) {
  const bool isOwner = boss.info.actorID == visit.player.role->ActorID;
  if (!isOwner && LevelOf(visit.player) < levelForHelping) throw Refusal{beyondHisReach};
  if (!boss.CanBeAttacked()) {
    // If his helpers have ended this fight, the owner's client doesn't know it yet.
    if (isOwner) PushBoss(visit, boss);
    throw Refusal{boss.info.hp < 1 ? RET_BOSS_ISDIE : RET_BOSS_HAVENOCHALLENGETIMES};
  }
  const bool isRewarded = SpendRewardedAttack(visit, boss.info);
  const BossData& row = BossOf(visit.server, boss.info.bossid);
  boss.Hit(visit.player, Fight(visit, row, boss.info.hp, {.isRewarded = isRewarded}, reply));
  if (!isOwner) visit.Count(TaskManner::YuanZhuBossTimes);
  visit.server.WithPlayerIfReal(boss.info.actorID,
                                [&](Visit& owner) { SaveOwnBoss(owner.player, boss); });
}

// Prepares the bosses that the player can fight: those of others who need help, and his own.
void PrepareBosses(Visit& visit, HelpBosses& bosses) {
  SummonBossesOfOthers(visit, bosses);
  // After a restart, the server only knows the player's own bosses from his saved data.
  for (const YuanZhuBossInfo& own : visit.player.Of<CallsForHelp>().all)
    bosses.all.try_emplace({own.actorID, own.bossid}, HelpBoss{.info = own});
  visit.PushProps({VQPROPTYPE_YUANZHUBOSSTIAOZHANTIMES});
}

}  // namespace

// Registers all that the server does about bosses that players summon, and about New Year beasts.
void AnswerHelpBosses(GameServer& server) {
  const auto bosses = std::make_shared<HelpBosses>();
  server.AtNewDay([](Player& player) { player.props->YuanzhuTimes = rewardedHelpsPerDay; });
  server.AtLogin([=](Visit& visit) { PrepareBosses(visit, *bosses); });
  server.AtLogin(SendBeastOfDay);
  server.On([=](Visit& visit, const TosUpdateYuanZhuBossInfo& ask) {
    PushBoss(visit, bosses->Of(ask.actorID, ask.bossid));
  });
  server.On([=](Visit& visit, const TosGetSomeYuanZhuBoss&, TocGetSomeYuanZhuBoss& reply) {
    for (const auto& [key, boss] : bosses->all)
      if (boss.info.actorID != visit.player.role->ActorID && boss.CanBeAttacked())
        reply.infos.push_back(boss.info);
  });
  server.On([=](Visit& visit, const TosCreateYuanZhuBoss& ask, TocCreateYuanZhuBoss&) {
    Summon(visit, *bosses, ask.id);
  });
  server.On([=](Visit& visit, const TosFinishYuanZhuBoss& ask, TocFinishYuanZhuBoss&) {
    FinishBoss(visit, *bosses, ask.id);
  });
  WhenHelpIsCalled([=](Visit& visit, int32_t id) { SendHelpers(visit, *bosses, id); });
  // If this function refuses, the server tells the client that such a fight won't begin.
  server.On(VQCommonFightFail_YuanZhuBoss,
            [=](Visit& visit, const TosFightYuanZhuBoss& ask, TocFightYuanZhuBoss& reply) {
              if (ask.jinshuFlag == 1) return FightBeast(visit, reply);
              AttackHelpBoss(visit, bosses->Of(ask.actorid, ask.bossid), reply);
            });
  server.On(TellOfBeast);
  server.On(&TosUsePackageItem::configID, beastCard, UseBeastCard);
}
