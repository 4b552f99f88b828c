#include "sandbox/realm/tribulation.h"

#include "config/ability.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "core/ToolManager.h"
#include "player/InventoryItem.h"
#include "player/gameparam.h"
#include "player/itemtexts.h"
#include "player/spirit.h"
#include "protocol/contest.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "rules/parameters.h"
#include "rules/realms.h"
#include "rules/tribulation.h"
#include "sandbox/GameServer.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/partners/partners.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/mails.h"
#include "sandbox/stats.h"

using namespace GameServerMessage;

namespace {

// Returns the player's spirit (lingqi): how much damage he can absorb without any equipment.
float OwnSpirit(const CsvManager& tables, const Player& player) {
  using enum BattleInfoType;
  float sum =
      SpiritOfBody(player.props->ActorLevel, player.props->JingjieLevel, RootOf(tables, player));
  BattleProperty fromPartners;  // some partners add a share of their attributes to his
  AddSharesOfPartners(tables, player, fromPartners);
  for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
    sum += ToolManager::ComputDuJieLingQi(type, fromPartners.GetCharacterProValue(type));
  for (const PackageItemInfo& swallowed : player.pills) {
    const int32_t pill = tables.inventory[swallowed.configID].values.at(0);
    sum += SpiritOfPills(tables.danyaoData[pill], swallowed.count);
  }
  return sum;
}

// Returns how well the player's stats and some of his skills protect him from demons.
float Resistance(const CsvManager& tables, const Player& player) {
  using enum BattleInfoType;
  const CharTotalData& hero = player.chars.at(0);
  const BattleProperty stats = StatsOf(tables, player, hero);
  float sum = 0;
  for (const BattleInfoType type :
       {XuanyunKangxing, XuruoKangxing, MeihuoKangxing, HunshuiKangxing, JinfaKangxing,
        XuanyunValue, XuruoValue, MeihuoValue, HunshuiValue, JinfaValue})
    sum += stats.GetCharacterProValue(type);
  for (const CharLearnedSkillData& known : hero.skills) {
    const Skill* skill = tables.skillData.Find(known.skillID);
    if (skill && std::ranges::count(skillsAgainstDemon, skill->skillPosTypeId))
      sum += float(tables.abilityData[skill->effectAbilityIDs.at(0)].effectParam1);
  }
  return sum;
}

// How much damage the player's weapon, other equipment, treasure and own body can still absorb.
struct Defence {
  float weapon = 0, equips = 0, treasure = 0, own = 0;
  int32_t weaponID = 0;
  std::vector<int32_t> equipIDs;
};

// Returns how much lightning each kind of gear can absorb, since each wears down at its own rate.
Defence DefenceOf(const CsvManager& tables, const Player& player) {
  const CharTotalData& hero = player.chars.at(0);
  // The least enhanced piece decides how much the inscriptions of all pieces protect him.
  const int32_t leastLevel = LowestEnhancement(tables, hero);
  Defence defence{.own = OwnSpirit(tables, player)};
  for (const EquipInCharData& worn : hero.equips) {
    if (!tables.inventory.Find(worn.configID)) continue;
    const Shared<InventoryItem> piece = InventoryItem::From(worn);
    const EquipType type = piece->invetory->EquipType;
    if (piece->magicWeaponItem) {
      defence.treasure += piece->magicWeaponItem->GetDuJieLingLiMax();
    } else if (piece->magicWeaponPartItem) {
      defence.treasure += float(SpiritOfPart(*piece, player.props->JingjieLevel));
    } else if (type == EquipType::Weapon || type == EquipType::Shenbing) {
      defence.weapon += float(SpiritOfGear(*piece, leastLevel));
      defence.weaponID = worn.configID;  // the client shows the worn pieces
    } else {
      defence.equips += float(SpiritOfGear(*piece, leastLevel));
      defence.equipIDs.push_back(worn.configID);
    }
  }
  return defence;
}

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

// A tribulation, which is a storm of ever stronger lightning bolts.
struct Storm {
  const LeiJieData& row;
  Defence left;
  float resistance, partThatHurts;
  float cloud = float(row.lingqi);               // the strength that the storm still has
  int32_t shares = row.num * (row.num + 1) / 2;  // the sum of the numbers of all bolts to come
  int32_t boltsControlled = 0;  // for how many more bolts a demon keeps him from using his gear

  // Every bolt brings an evil force (shaqi) that weakens the player's gear, even under a demon.
  // What weapon and equipment lose by it is subtracted from the damage. Returns the rest.
  float DamageAfterEvil(float damage) {
    const float evil = float(row.shaqiValue) / 10000;
    left.treasure *= 1 - evil;
    for (float* spirit : {&left.weapon, &left.equips})
      damage -= TakeFrom(*spirit, std::min(damage, *spirit * evil));
    return damage;
  }
  // With every fourth bolt, the client tells that a piece of equipment was too weak to stop all
  // lightning. This is only for show, so the pieces simply take turns.
  std::vector<int32_t> WeakPiecesAt(int32_t bolt) const {
    if (bolt % 4 != 0) return {};
    return {left.equipIDs[size_t(bolt / 4) % left.equipIDs.size()]};
  }
  // Weapon and other equipment absorb a part of the damage. Returns what is left.
  float DamageAfterDefence(float damage, DuJieRoundInfo& round) {
    round.weaponDmg = int32_t(TakeFrom(left.weapon, damage / 3));
    damage -= float(round.weaponDmg);
    if (left.equips <= 0) return damage;
    round.sumOtherDikangDmg = int32_t(TakeFrom(left.equips, damage * 0.9f));
    round.avgDmg = round.sumOtherDikangDmg / int32_t(left.equipIDs.size());  // of each piece
    round.posuiEquips = WeakPiecesAt(round.actionID);
    return damage - float(round.sumOtherDikangDmg);
  }
  // A heart demon (xinmo) attacks. If the player can't resist, he loses control of his gear.
  void BringDemon(DuJieRoundInfo& round) {
    const float enoughToResist = float(row.xinmoValue) / 2;  // the client tells the player so
    if (resistance >= enoughToResist) return;
    round.bXinmoStartFlag = HeartDemon::TakesHim;
    boltsControlled = boltsUnderDemon;
  }
  // The player's treasure strikes the thundercloud with a quarter of the strength that it has left.
  void UseTreasure(DuJieRoundInfo& round) {
    if (left.treasure <= 0) return;
    round.fabaoDmg = int32_t(std::min(left.treasure / 4, cloud));
    cloud -= float(round.fabaoDmg);
  }
  // Takes the next bolt's strength from the cloud, and returns how much it can damage the player.
  // The first bolt gets one share of the cloud's strength, the second two, and so on.
  float DamageOf(int32_t bolt) {
    const float strength = cloud * float(bolt) / float(shares);
    cloud -= strength;
    shares -= bolt;
    return strength * partThatHurts;
  }
  // The player suffers the damage that is left. Every third bolt adds some for his karma (yeli).
  void Wound(float damage, DuJieRoundInfo& round) {
    round.playerLeiJiDmg = int32_t(damage);
    if (round.actionID % 3 == 0) round.playerYeLiDmg = row.yeliValue;
    left.own -= float(round.playerLeiJiDmg + round.playerYeLiDmg);
  }
  // Lets the next lightning bolt strike the player, and returns what it has done.
  DuJieRoundInfo Strike(int32_t bolt) {
    DuJieRoundInfo round{.actionID = bolt, .xinmoAction = boltsControlled};
    float damage = DamageAfterEvil(DamageOf(bolt));
    if (boltsControlled > 0) {  // a demon keeps him from defending himself with his gear
      --boltsControlled;
      if (boltsControlled == 0) round.bXinmoStartFlag = HeartDemon::LeavesHim;
    } else {
      damage = DamageAfterDefence(damage, round);
    }
    Wound(damage, round);
    if (BringsDemon(bolt)) {  // the thundercloud pauses, so his treasure can strike it
      BringDemon(round);
      UseTreasure(round);
    }
    TellWhatIsLeft(round);
    return round;
  }
  // Tells the client what strength the cloud, the player and his gear have left after this bolt.
  // The client ends the storm when the cloud has none, so it keeps at least 1 until its last bolt.
  void TellWhatIsLeft(DuJieRoundInfo& round) const {
    const bool isLastBolt = round.actionID >= row.num;
    round.jieYunLingLi = std::max(cloud, isLastBolt ? 0.0f : 1.0f);
    round.playerLingLi = std::max(left.own, 0.0f);  // a deadly bolt takes more than he has
    round.magicWeaponLingli = left.treasure;
    round.equipLingLi = left.equips;
    round.weaponLingLi = left.weapon;
  }
};

// Simulates a tribulation, a storm that the player must survive to reach the next realm.
DuJieFightInfo Fight(const CsvManager& tables, const Player& player, const LeiJieData& row) {
  Storm storm{.row = row,
              .left = DefenceOf(tables, player),
              .resistance = Resistance(tables, player),
              // After a failure, the lightning does less damage next time.
              .partThatHurts = 1 - float(ThunderResistance(FailuresOf(player, row.id))) / 100};
  const Defence& left = storm.left;
  DuJieFightInfo fight{.id = row.id, .dbID = player.role->ActorID};
  fight.memInfo = DuJieMemInfo{.playerLingLiMax = int32_t(left.own),
                               .magicWeaponLingliMax = left.treasure,
                               .equipLingLiMax = left.equips,
                               .equipIDs = left.equipIDs,
                               .weaponLingLiMax = left.weapon};
  // The client expects the weapon before the other equipment, or 0 if there is none.
  fight.memInfo->equipIDs.insert(fight.memInfo->equipIDs.begin(), left.weaponID);
  for (int32_t bolt = 1; bolt <= row.num && left.own > 0; ++bolt)
    fight.fightInfos.push_back(storm.Strike(bolt));
  fight.isSuccess = left.own > 0;
  return fight;
}

void TellState(Visit& visit) {
  visit.Push(visit.player.Of<TocUpdatePlayerDuJieInfo>());
}

constexpr int32_t mustSurvive = 0, hasSurvived = 1;  // values of CurDuJieProcessFlag

// Saves that the player has survived a tribulation. His client is told after he has watched it.
void PassTribulation(Visit& visit, DuJiePlayerInfo& state) {
  state.CurDuJieProcessFlag = hasSurvived;
  state.FailTime = 0;
  visit.Count(TaskManner::DuGuoTianJie);
  const bool isAscending = state.CurDuJieID == lastTribulationOfMortals;
  // An ascending player reaches the next realm only in the immortal world: see AscendIfReady.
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
        TellState(later);
        later.PushProps({VQPROPTYPE_JINGJIELV});
        later.PushStats(later.player.chars.at(0));
      },
      thunderLasts);
}

// The player faces his tribulation. After a failure, he must wait before he can try again.
void FaceTribulation(Visit& visit, const TosDuJieDeal& ask, TocDuJieDeal& reply) {
  const CsvManager& tables = visit.server.tables;
  Player& player = visit.player;
  DuJiePlayerInfo& state = *player.Of<TocUpdatePlayerDuJieInfo>().info;
  const int32_t now = int32_t(visit.server.now());
  const bool isDue = state.CurDuJieID == ask.id && state.CurDuJieProcessFlag == mustSurvive;
  if (!isDue || now < state.FailTime + waitAfterTribulation) throw Refusal{};
  const LeiJieData& row = tables.leiJieData[ask.id];
  const int32_t paidAttempts = GameParamNumber(Parameter::PaidTribulations);
  visit.Pay(VQPROPTYPE_XIUWEI, AttemptPrice(row, FailuresOf(player, ask.id), paidAttempts));
  DuJieFightInfo fight = Fight(tables, player, row);
  if (fight.isSuccess) {
    PassTribulation(visit, state);
  } else {
    fight.failTime = state.FailTime = now;
    ++FindOrAdd(state.DuJieTimesMap, &ItemInfo::id, state.CurDuJieID).count;
    TellState(visit);
  }
  player.Of<TocViewDuJieInfo>().recentInfos = {fight};
  reply.info = std::move(fight);
}

}  // namespace

// Makes the player face this tribulation before the next realm. Returns false if it is 0 (none).
bool AwaitThunder(Visit& visit, int32_t tribulation) {
  if (!tribulation) return false;
  DuJiePlayerInfo& state = *visit.player.Of<TocUpdatePlayerDuJieInfo>().info;
  state.CurDuJieID = tribulation;
  state.CurDuJieProcessFlag = mustSurvive;
  state.FailTime = 0;
  TellState(visit);
  return true;
}

bool IsUnderThunder(const Player& player, int32_t tribulation) {
  return tribulation && player.Of<TocUpdatePlayerDuJieInfo>().info->CurDuJieID == tribulation;
}

// Makes the player an immortal when he first goes to the immortal world.
void AscendIfReady(Visit& visit) {
  Player& player = visit.player;
  DuJiePlayerInfo& state = *player.Of<TocUpdatePlayerDuJieInfo>().info;
  if (player.props->JingjieLevel != lastMortalRealm || !state.DaChengFlag) return;
  state.CurDuJieID = state.DaChengFlag = 0;
  TellState(visit);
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
    // Test accounts get cultivation points: for attempts or, as immortals, to make essence of them.
    constexpr int64_t forAttempts = 20'000'000, forEssence = 500'000'000;
    if (progress == Progress::Thunder) {
      state.CurDuJieID = lastTribulationOfMortals;
      player.props->JingjieCurrentXiuwei = forAttempts;
    }
    if (player.props->JingjieLevel > lastMortalRealm)
      player.props->JingjieCurrentXiuwei = forEssence;
  });
  server.AtLogin(TellState);
  server.On(&TosDuJieDeal::type, ThunderOp::Fight, FaceTribulation);
  server.On([](Visit& visit, const TosViewDuJieInfo&, TocViewDuJieInfo& reply) {
    reply.dbID = visit.player.role->ActorID;
    reply.recentInfos = visit.player.Of<TocViewDuJieInfo>().recentInfos;
  });
}
