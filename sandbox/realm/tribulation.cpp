#include "sandbox/realm/tribulation.h"

#include <algorithm>
#include <numeric>

#include "config/ability.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/item.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "core/ToolManager.h"
#include "player/InventoryItem.h"
#include "player/gameparam.h"
#include "player/itemtexts.h"
#include "player/spirit.h"
#include "protocol/contest.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/parameters.h"
#include "rules/realms.h"
#include "rules/tribulation.h"
#include "sandbox/GameServer.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/partners/partners.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/mails.h"
#include "sandbox/stats.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns how much damage the player can absorb during a tribulation without his equipment. This is
// called his spirit (lingqi).
float OwnSpirit(const CsvManager& tables, const Player& player) {
  using enum BattleInfoType;
  float sum =
      SpiritOfBody(player.props->ActorLevel, player.props->JingjieLevel, RootOf(tables, player));
  BattleProperty gifts;
  AddGifts(tables, player, gifts);
  for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
    sum += ToolManager::ComputDuJieLingQi(type, gifts.GetCharacterProValue(type));
  for (const PackageItemInfo& swallowed : player.pills)
    sum += SpiritOfPills(tables.danyaoData[tables.inventory[swallowed.configID].values.at(0)],
                         swallowed.count);
  return sum;
}

// Returns the sum of the player's resistances, which protect him from demons during a tribulation.
float Resistance(const CsvManager& tables, const Player& player) {
  using enum BattleInfoType;
  const CharTotalData& hero = player.chars.at(0);
  const BattleProperty stats = StatsOf(tables, player, hero);
  float sum = 0;
  for (int32_t type = int32_t(XuanyunKangxing); type <= int32_t(JinfaValue); ++type)
    sum += stats.GetCharacterProValue(BattleInfoType(type));
  for (const CharLearnedSkillData& known : hero.skills) {
    const Skill* skill = tables.skillData.Find(known.skillID);
    if (skill && std::ranges::count(skillsAgainstDemon, skill->skillPosTypeId))
      sum += float(tables.abilityData[skill->effectAbilityIDs.at(0)].effectParam1);
  }
  return sum;
}

// In a tribulation, lightning strikes the player. These numbers say how much damage his weapon, his
// other equipment, his treasure and his own body can still absorb.
struct Defence {
  float weapon = 0, equips = 0, treasure = 0, own = 0;
  std::vector<int32_t> ids{0};  // the ids of his equipment, the weapon first

  Defence(const CsvManager& tables, const Player& player) {
    const CharTotalData& hero = player.chars.at(0);
    const int32_t leastLevel = LeastLevel(tables, hero);
    own = OwnSpirit(tables, player);
    for (const EquipInCharData& worn : hero.equips) {
      if (!tables.inventory.Find(worn.configID)) continue;
      const Shared<InventoryItem> piece = InventoryItem::From(worn);
      if (piece->magicWeaponItem) {
        treasure += piece->magicWeaponItem->GetDuJieLingLiMax();
      } else if (piece->magicWeaponPartItem) {
        treasure += float(SpiritOfPart(*piece, player.props->JingjieLevel));
      } else if (piece->invetory->EquipType == EquipType::Weapon ||
                 piece->invetory->EquipType == EquipType::Shenbing) {
        weapon += float(SpiritOfGear(*piece, leastLevel));
        ids[0] = worn.configID;
      } else {
        equips += float(SpiritOfGear(*piece, leastLevel));
        ids.push_back(worn.configID);
      }
    }
  }
};

float TakeFrom(float& spirit, float damage) {
  const float taken = std::min(spirit, damage);
  spirit -= taken;
  return taken;
}

int32_t FailuresOf(const Player& player, int32_t tribulation) {
  const auto& times = player.Of<TocUpdatePlayerDuJieInfo>().info->DuJieTimesMap;
  const auto failures = std::ranges::find(times, tribulation, &ItemInfo::id);
  return failures == times.end() ? 0 : failures->count;
}

// Computes a tribulation, a storm of ever stronger bolts.
DuJieFightInfo Fight(const CsvManager& tables, const Player& player, const LeiJieData& row) {
  Defence left(tables, player);
  DuJieFightInfo fight{.id = row.id, .dbID = player.role->ActorID};
  fight.memInfo = DuJieMemInfo{.playerLingLiMax = int32_t(left.own),
                               .magicWeaponLingliMax = left.treasure,
                               .equipLingLiMax = left.equips,
                               .equipIDs = left.ids,
                               .weaponLingLiMax = left.weapon};
  const float resistance = Resistance(tables, player);
  const float hurts = 1 - float(ThunderResistance(FailuresOf(player, row.id))) / 100;
  int32_t shares = row.num * (row.num + 1) / 2;  // the sum of the numbers of all bolts to come
  float cloud = float(row.lingqi);
  int32_t controlled = 0;  // for how many more bolts he can't use his equipment
  for (int32_t bolt = 1; bolt <= row.num && left.own > 0; ++bolt) {
    DuJieRoundInfo round{.actionID = bolt, .xinmoAction = controlled};
    float damage = cloud * float(bolt) / float(shares);
    cloud -= damage;
    shares -= bolt;
    damage *= hurts;
    // The tribulation's evil force (shaqi) weakens the player's treasure and equipment. What the
    // equipment loses is subtracted from the damage.
    const float evil = float(row.shaqiValue) / 10000;
    left.treasure *= 1 - evil;
    for (float* spirit : {&left.weapon, &left.equips})
      damage -= TakeFrom(*spirit, std::min(damage, *spirit * evil));
    if (!controlled) {
      round.weaponDmg = int32_t(TakeFrom(left.weapon, damage / 3));
      damage -= float(round.weaponDmg);
      const bool hadShield = left.equips > 0;
      round.sumOtherDikangDmg = int32_t(TakeFrom(left.equips, damage * 0.9f));
      round.avgDmg = round.sumOtherDikangDmg / int32_t(std::max<size_t>(left.ids.size() - 1, 1));
      damage -= float(round.sumOtherDikangDmg);
      if (hadShield && bolt % 4 == 0 && left.ids.size() > 1)
        round.posuiEquips.push_back(left.ids[size_t(bolt / 4) % (left.ids.size() - 1) + 1]);
    }
    round.playerLeiJiDmg = int32_t(damage);
    if (bolt % 3 == 0) round.playerYeLiDmg = row.yeliValue;
    left.own -= float(round.playerLeiJiDmg + round.playerYeLiDmg);

    using namespace HeartDemon;
    if (controlled && --controlled == 0) round.bXinmoStartFlag = LeavesHim;
    if (BringsDemon(bolt)) {
      if (resistance < float(row.xinmoValue) / 2) {
        round.bXinmoStartFlag = TakesHim;
        controlled = boltsUnderDemon;
      }
      if (left.treasure > 0) {
        round.fabaoDmg = int32_t(std::min(left.treasure / 4, cloud));
        cloud -= float(round.fabaoDmg);
      }
    }
    round.jieYunLingLi = std::max(cloud, bolt < row.num ? 1.0f : 0.0f);
    round.playerLingLi = std::max(left.own, 0.0f);
    round.magicWeaponLingli = left.treasure;
    round.equipLingLi = left.equips;
    round.weaponLingLi = left.weapon;
    fight.fightInfos.push_back(std::move(round));
  }
  fight.isSuccess = left.own > 0;
  return fight;
}

void Tell(Visit& visit) {
  visit.Push(visit.player.Of<TocUpdatePlayerDuJieInfo>());
}

// Saves that the player has survived a tribulation. His client is told later, after he has watched
// the storm.
void Pass(Visit& visit, DuJiePlayerInfo& state) {
  state.CurDuJieProcessFlag = 1;
  state.FailTime = 0;
  visit.Count(TaskManner::DuGuoTianJie);
  const bool isAscending = state.CurDuJieID == lastTribulationOfMortals;
  if (isAscending) {
    state.DaChengFlag = 1;
  } else {
    state.CurDuJieID = 0;
    ++visit.player.props->JingjieLevel;
  }
  visit.Later(
      [isAscending](Visit& later) {
        if (isAscending)
          Proclaim(later.server, Announcement::Tribulation, {later.player.props->ActorName});
        Tell(later);
        later.PushProps({VQPROPTYPE_JINGJIELV});
        later.PushStats(later.player.chars.at(0));
      },
      thunderLasts);
}

void Fail(Visit& visit, DuJiePlayerInfo& state, int32_t now) {
  state.FailTime = now;
  auto times = std::ranges::find(state.DuJieTimesMap, state.CurDuJieID, &ItemInfo::id);
  if (times == state.DuJieTimesMap.end())
    times = state.DuJieTimesMap.insert(times, {.id = state.CurDuJieID});
  ++times->count;
  Tell(visit);
}

void AnswerThunder(GameServer& server) {
  server.On(&TosDuJieDeal::type, ThunderOp::Fight,
            [&server](Visit& visit, const TosDuJieDeal& ask, TocDuJieDeal& reply) {
              Player& player = visit.player;
              DuJiePlayerInfo& state = *player.Of<TocUpdatePlayerDuJieInfo>().info;
              const int32_t now = int32_t(server.now());
              if (state.CurDuJieID != ask.id || state.CurDuJieProcessFlag != 0 ||
                  now < state.FailTime + waitAfterTribulation)
                throw Refusal{};
              const LeiJieData& row = server.tables.leiJieData[ask.id];
              visit.Pay(VQPROPTYPE_XIUWEI,
                        AttemptPrice(row, FailuresOf(player, ask.id),
                                     GameParamNumber(Parameter::PaidTribulations)));
              DuJieFightInfo fight = Fight(server.tables, player, row);
              if (fight.isSuccess)
                Pass(visit, state);
              else
                Fail(visit, state, fight.failTime = now);
              auto& records = player.Of<TocViewDuJieInfo>().recentInfos;
              records = {fight};
              reply.info = std::move(fight);
            });
  server.On([](Visit& visit, const TosViewDuJieInfo&, TocViewDuJieInfo& reply) {
    reply.dbID = visit.player.role->ActorID;
    reply.recentInfos = visit.player.Of<TocViewDuJieInfo>().recentInfos;
  });
}

}  // namespace

bool AwaitThunder(Visit& visit, int32_t tribulation) {
  if (!tribulation) return false;
  DuJiePlayerInfo& state = *visit.player.Of<TocUpdatePlayerDuJieInfo>().info;
  state.CurDuJieID = tribulation;
  state.CurDuJieProcessFlag = state.FailTime = 0;
  Tell(visit);
  return true;
}

bool IsUnderThunder(const Player& player, int32_t tribulation) {
  return tribulation && player.Of<TocUpdatePlayerDuJieInfo>().info->CurDuJieID == tribulation;
}

void Ascend(Visit& visit) {
  Player& player = visit.player;
  DuJiePlayerInfo& state = *player.Of<TocUpdatePlayerDuJieInfo>().info;
  if (player.props->JingjieLevel != lastMortalRealm || !state.DaChengFlag) return;
  state.CurDuJieID = state.DaChengFlag = 0;
  Tell(visit);
  ++player.props->JingjieLevel;
  visit.PushProps({VQPROPTYPE_JINGJIELV});
  visit.PushStats(player.chars.at(0));
  SendMail(visit, "太白金星的贺帖",
           "恭贺上仙飞升！初到仙界，三件事莫忘：\n"
           "一、仙元。境界靠它突破，去洞府仙元池，按住五行盘便能凝聚。\n"
           "二、道场。点“编辑”可建宫殿，灵气随境界增长。\n"
           "三、探索。境界愈高，可去的荒野愈多。击败那里的首领，前路便开，兵甲也更好。\n"
           "凡人阅历有尽，仙人无涯：先去“阅历”看看，道行已可再进。",
           {});
}

void AnswerTribulation(GameServer& server) {
  server.AtStart([](Player& player, Progress progress) {
    DuJiePlayerInfo& state = player.Of<TocUpdatePlayerDuJieInfo>().info.Make();
    if (progress == Progress::Thunder) {
      state.CurDuJieID = lastTribulationOfMortals;
      player.props->JingjieCurrentXiuwei = 20'000'000;
    }
    if (player.props->JingjieLevel > lastMortalRealm)
      player.props->JingjieCurrentXiuwei = 500'000'000;
  });
  server.AtLogin(Tell);
  AnswerThunder(server);
}
