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

// `all` contains the bosses that the player has summoned and that other players can help him
// defeat. `beast` is a New Year monster, which he fights alone.
struct CallsForHelp : wire::Message {
  std::vector<YuanZhuBossInfo> all;
  Maybe<JinShuBossInfo> beast;
  int32_t beastDay{};  // the day on which a beast last came by itself
  std::vector<int32_t> raisedAgain;
  static const wire::Schema schema;
};
MESSAGE(CallsForHelp, REP(1, all), OPT(2, beast), OPT(3, beastDay), REP(4, raisedAgain));

struct HelpBoss {
  YuanZhuBossInfo info;
  Hitters hitters;
};

// Bosses that players need help with.
struct HelpBosses {
  std::map<std::pair<int32_t, int32_t>, HelpBoss> all;
  int32_t day = 0;  // on which the computer-controlled players last summoned bosses

  HelpBoss& Of(int32_t actor, int32_t id) {
    const auto boss = all.find({actor, id});
    if (boss == all.end()) throw Refusal{RET_BOSS_CANNOTFIND};
    return boss->second;
  }
};

void Tell(Visit& visit, const HelpBoss& boss) {
  visit.Push(TocUpdateYuanZhuBossInfo{.info = boss.info, .rankInfos = boss.hitters.Ranked()});
}

// Once a day, lets computer-controlled players summon bosses that the player can help them defeat.
// There are as many as his rewarded attacks a day.
void CallOthers(Visit& visit, HelpBosses& bosses) {
  GameServer& server = visit.server;
  if (std::exchange(bosses.day, visit.player.today) == visit.player.today) return;
  for (size_t i = 0; i < std::min(std::size(bossesInNeed), server.Others().size()); ++i) {
    const Player& other = server.Others()[i];
    const int32_t actor = other.role->ActorID, id = bossesInNeed[i];
    HelpBoss& boss = bosses.all[{actor, id}];
    const bool stillNeedsHelp = boss.info.hp > 0 && boss.info.leftTimes > 0;
    if (stillNeedsHelp) continue;
    // The owner has attacked his boss a few times, which has cost it half of its hit points.
    constexpr int32_t attacksByOwner = 4;
    const int64_t fullHp = FullHp(server, BossOf(server, id)), left = fullHp / 2;
    boss = {.info = {.actorID = actor,
                     .bossid = id,
                     .hp = left,
                     .createrName = other.props->ActorName,
                     .leftTimes = attacksOnHelpBoss - attacksByOwner}};
    boss.hitters.Add(actor, other.props->ActorName, fullHp - left);
  }
}

// Returns whether the player is rewarded for an attack on this boss. His own boss always pays,
// unless he has summoned it again. For other bosses he is rewarded only a few times a day, and this
// uses up one of these times.
bool EarnsReward(Visit& visit, const YuanZhuBossInfo& boss) {
  const auto& raisedAgain = visit.player.Of<CallsForHelp>().raisedAgain;
  const bool isOwn = boss.actorID == visit.player.role->ActorID;
  if (isOwn && std::ranges::count(raisedAgain, boss.bossid) == 0) return true;
  int32_t& times = visit.player.props->YuanzhuTimes;
  if (times < 1) return false;
  --times;
  visit.PushProps({VQPROPTYPE_YUANZHUBOSSTIAOZHANTIMES});
  return true;
}

// Saves a boss whom this player has summoned, so that the boss is still there after a restart of
// the server.
void Keep(const Player& player, const HelpBoss& boss) {
  if (boss.info.actorID != player.role->ActorID) return;
  std::vector<YuanZhuBossInfo>& own = player.Of<CallsForHelp>().all;
  const auto known = std::ranges::find(own, boss.info.bossid, &YuanZhuBossInfo::bossid);
  if (known == own.end())
    own.push_back(boss.info);
  else
    *known = boss.info;
}

// --- The beast of the New Year ---

constexpr int32_t beastOfPlayer = Paired::NianShouBossId;

JinShuBossInfo& BeastOf(Visit& visit) {
  Maybe<JinShuBossInfo>& beast = visit.player.Of<CallsForHelp>().beast;
  if (!beast) throw Refusal{RET_BOSS_CANNOTFIND};
  return *beast;
}

bool HasBeast(const Visit& visit) {
  const Maybe<JinShuBossInfo>& beast = visit.player.Of<CallsForHelp>().beast;
  return beast && beast->hp > 0 &&
         visit.server.now() < beast->createrTime + BossOf(visit.server, beast->bossid).missSecond;
}

int64_t WholeBeast(const GameServer& server, const BossData& row, int32_t star) {
  return int64_t(double(FullHp(server, row)) * StrengthOfBeast(star));
}

int32_t BeastFor(int32_t level) {
  constexpr int32_t levelForSecond = 80, levelForThird = 120;
  if (level < levelForSecond) return newYearBeasts.first;
  return newYearBeasts.first + (level < levelForThird ? 1 : 2);
}

// Sends the player a New Year monster, which only he can fight. More stars make it stronger.
void SendBeast(Visit& visit) {
  GameServer& server = visit.server;
  const int32_t id = BeastFor(LevelOf(visit.player));
  const BossData& row = BossOf(server, id);
  const int32_t star = 1 + server.dice.Draw(0, starsOfBeast);
  const std::vector<int32_t>& abilities = MonsterOf(server, row).abilityIds;
  visit.player.Of<CallsForHelp>().beast =
      JinShuBossInfo{.actorID = visit.player.role->ActorID,
                     .bossid = id,
                     .hp = WholeBeast(server, row, star),
                     .createrName = visit.player.props->ActorName,
                     .star = star,
                     .createrTime = int32_t(server.now()),
                     .abilityID = abilities.empty() ? 0 : abilities[0]};  // part of its name
  visit.SetValue(beastOfPlayer, id);
}

void SendBeastOfDay(Visit& visit) {
  if (HasBeast(visit)) return;
  int32_t& last = visit.player.Of<CallsForHelp>().beastDay;
  if (std::exchange(last, visit.player.today) != visit.player.today) return SendBeast(visit);
  visit.SetValue(beastOfPlayer, 0);  // the beast has fled
}

// Lets the player attack a boss, and takes the damage from `hp`. `hitters` counts the damage of
// each player. It is nullptr for a boss that only one player fights.
void Fight(Visit& visit, const BossData& row, int64_t& hp, const BossTerms& terms, Hitters* hitters,
           TocFightYuanZhuBoss& reply) {
  BossFight fight = AttackBoss(visit, row, hp, terms);
  hp -= fight.damage;
  const Player& player = visit.player;
  if (hitters) hitters->Add(player.role->ActorID, player.props->ActorName, fight.damage);
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  if (terms.isRewarded) reply.canyuRewards = std::move(fight.taking);
}

// The player attacks his New Year monster, which flees after some time.
void FightBeast(Visit& visit, TocFightYuanZhuBoss& reply) {
  JinShuBossInfo& beast = BeastOf(visit);
  if (beast.hp < 1) throw Refusal{RET_BOSS_ISDIE};
  if (!HasBeast(visit)) throw Refusal{RET_BOSS_CANNOTFIND};  // the beast has fled
  const BossData& row = BossOf(visit.server, beast.bossid);
  Fight(visit, row, beast.hp, {.full = WholeBeast(visit.server, row, beast.star)}, nullptr, reply);
  if (beast.hp < 1) visit.SetValue(beastOfPlayer, 0);
}

void TellOfBeast(Visit& visit, const TosUpdateJinShuBossInfo&, TocUpdateJinShuBossInfo& reply) {
  reply.info = BeastOf(visit);
  if (!HasBeast(visit)) visit.SetValue(beastOfPlayer, 0);
}

constexpr int32_t beastCard = 510;

void UseBeastCard(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  if (HasBeast(visit)) throw Refusal{RET_BOSS_ISALIVE};
  visit.Take(beastCard);
  SendBeast(visit);
}

// --- Bosses that players ask each other for help with ---

// The player summons a boss, and other players can help him to defeat it.
void Raise(Visit& visit, HelpBosses& bosses, int32_t id) {
  const BossData& row = BossOf(visit.server, id);
  if (row.type != BossType::YuanzhuBoss) throw Refusal{RET_BOSS_CANNOTCREATE};
  const int32_t owner = visit.player.role->ActorID;
  HelpBoss& boss = bosses.all[{owner, row.id}];
  if (!boss.info.bossid)
    boss.info = {.actorID = owner,
                 .bossid = row.id,
                 .hp = FullHp(visit.server, row),
                 .createrName = visit.player.props->ActorName,
                 .leftTimes = attacksOnHelpBoss};
  // Summoning a boss again allows new attacks, because the player may need this victory.
  if (boss.info.leftTimes < 1) {
    boss.info.leftTimes = attacksOnHelpBoss;
    visit.player.Of<CallsForHelp>().raisedAgain.push_back(row.id);
  }
  Keep(visit.player, boss);
  Tell(visit, boss);
}

// Removes a boss that the player has summoned and that is defeated. This counts for his tasks.
void HandIn(Visit& visit, HelpBosses& bosses, int32_t id) {
  const int32_t actor = visit.player.role->ActorID;
  if (bosses.Of(actor, id).info.hp > 0) throw Refusal{RET_BOSS_ISALIVE};
  bosses.all.erase({actor, id});
  CallsForHelp& calls = visit.player.Of<CallsForHelp>();
  std::erase_if(calls.all, [&](const YuanZhuBossInfo& own) { return own.bossid == id; });
  std::erase(calls.raisedAgain, id);
  visit.Count(TaskManner::YuanzhuIDClear, 1, id);
}

// Lets computer-controlled players attack the player's boss after he has asked for help.
void SendHelpers(Visit& visit, HelpBosses& bosses, int32_t id) {
  const auto called = bosses.all.find({visit.player.role->ActorID, id});
  if (called == bosses.all.end()) return;
  HelpBoss& boss = called->second;
  for (const Player& other : BossHunters(visit.server)) {
    constexpr int32_t blow = 15;  // in percent of the full hit points
    if (boss.info.hp < 1 || boss.info.leftTimes < 1) break;
    const int64_t damage =
        std::min(boss.info.hp, FullHp(visit.server, BossOf(visit.server, id)) * blow / 100);
    boss.info.hp -= damage;
    --boss.info.leftTimes;
    boss.hitters.Add(other.role->ActorID, other.props->ActorName, damage);
  }
  Keep(visit.player, boss);
}

// Lets the player attack his own boss, or that of a player who needs help.
void Help(Visit& visit, HelpBoss& boss, TocFightYuanZhuBoss& reply) {
  const bool isOwner = boss.info.actorID == visit.player.role->ActorID;
  if (!isOwner && LevelOf(visit.player) < levelForHelping) throw Refusal{beyondHisReach};
  // The owner's client may not know yet that computer-controlled players have attacked his boss.
  if (isOwner && (boss.info.hp < 1 || boss.info.leftTimes < 1)) Tell(visit, boss);
  if (boss.info.hp < 1) throw Refusal{RET_BOSS_ISDIE};
  if (boss.info.leftTimes < 1) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  --boss.info.leftTimes;
  const bool isRewarded = EarnsReward(visit, boss.info);
  Fight(visit, BossOf(visit.server, boss.info.bossid), boss.info.hp, {.isRewarded = isRewarded},
        &boss.hitters, reply);
  if (!isOwner) visit.Count(TaskManner::YuanZhuBossTimes);
  Keep(visit.player, boss);
}

}  // namespace

// Registers all that the server does about bosses against whom other players can help.
void AnswerHelpBosses(GameServer& server) {
  const auto bosses = std::make_shared<HelpBosses>();
  server.AtNewDay([](Player& player) {
    constexpr int32_t rewardedHelpsPerDay = 5;
    player.props->YuanzhuTimes = rewardedHelpsPerDay;
  });
  server.AtLogin([=](Visit& visit) {
    CallOthers(visit, *bosses);
    for (const YuanZhuBossInfo& own : visit.player.Of<CallsForHelp>().all)
      bosses->all.try_emplace({own.actorID, own.bossid}, HelpBoss{.info = own});
    visit.PushProps({VQPROPTYPE_YUANZHUBOSSTIAOZHANTIMES});
    SendBeastOfDay(visit);
  });

  server.On([=](Visit& visit, const TosUpdateYuanZhuBossInfo& ask) {
    Tell(visit, bosses->Of(ask.actorID, ask.bossid));
  });
  server.On([=](Visit& visit, const TosGetSomeYuanZhuBoss&, TocGetSomeYuanZhuBoss& reply) {
    for (const auto& [key, boss] : bosses->all)
      if (key.first != visit.player.role->ActorID && boss.info.hp > 0 && boss.info.leftTimes > 0)
        reply.infos.push_back(boss.info);
  });
  server.On([=](Visit& visit, const TosCreateYuanZhuBoss& ask, TocCreateYuanZhuBoss&) {
    Raise(visit, *bosses, ask.id);
  });
  server.On([=](Visit& visit, const TosFinishYuanZhuBoss& ask, TocFinishYuanZhuBoss&) {
    HandIn(visit, *bosses, ask.id);
  });
  WhenCalled([=](Visit& visit, int32_t id) { SendHelpers(visit, *bosses, id); });
  // If this function refuses, the server tells the client that such a fight won't begin.
  server.On(VQCommonFightFail_YuanZhuBoss,
            [=](Visit& visit, const TosFightYuanZhuBoss& ask, TocFightYuanZhuBoss& reply) {
              const bool isBeast = ask.jinshuFlag == 1;
              if (isBeast) return FightBeast(visit, reply);
              Help(visit, bosses->Of(ask.actorid, ask.bossid), reply);
            });

  server.On(TellOfBeast);
  server.On(&TosUsePackageItem::configID, beastCard, UseBeastCard);
}
