#include <algorithm>

#include "config/counted.h"
#include "config/couple.h"
#include "config/csvmanager.h"
#include "protocol/castle.h"
#include "protocol/child.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "rules/birth.h"
#include "rules/goods.h"
#include "sandbox/GameServer.h"
#include "sandbox/bonds/couples.h"
#include "sandbox/social/friends.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

bool IsWife(const Player& player) {
  return BondOf(player).womenID == player.role->ActorID;
}

HuaiYunInfo& BirthOf(const Player& player) {
  LoverData& bond = BondOf(player);
  if (!bond.huaiYunInfo) throw Refusal{RET_FAIL};
  return *bond.huaiYunInfo;
}

const HuaiYunActionData& StepOf(const GameServer& server, const HuaiYunInfo& birth) {
  return server.tables.huaiyunActionData[birth.shengChanActionIndex + 1];
}

bool IsBorn(const GameServer& server, const HuaiYunInfo& birth) {
  return birth.shengChanActionIndex >= std::ssize(server.tables.huaiyunActionData);
}

// Returns how much strength this step of the birth costs the wife. A midwife halves it.
int32_t CostOf(const GameServer& server, const HuaiYunInfo& birth) {
  const int32_t cost = StepOf(server, birth).womantiliCost;
  return birth.wenPoFlag ? cost / 2 : cost;
}

int32_t RealmOfParents(const Player& player) {
  const FriendInfo* lover = FriendOf(player, LoverOf(player));
  const int32_t own = player.props->JingjieLevel;
  return RealmOfBoth(own, lover ? lover->jingjielv : own);
}

// --- The child ---

// Returns a name for the child: the father's family name with a given name.
std::string NameOf(const std::string& father, int32_t sex) {
  const size_t first = father.empty() || father[0] >= 0 ? 1 : 3;  // bytes of a Chinese character
  return father.substr(0, first) + (sex ? "念安" : "承远");
}

void BringIntoTheWorld(Visit& visit, TocHuaiYunShengChanAction& reply) {
  GameServer& server = visit.server;
  Player& player = visit.player;
  LoverData& bond = BondOf(player);
  const HuaiYunInfo birth = BirthOf(player);
  const int32_t sex = server.dice.Draw(0, 2), realm = RealmOfParents(player);
  ChildrenInfo child{.index = 1,
                     .parentIndex = birth.parentIndex,
                     .fartherID = bond.manID,
                     .motherID = bond.womenID,
                     .name = NameOf(visit.PlayerWith(bond.manID).props->ActorName, sex),
                     .sex = sex,
                     .bornTime = int32_t(server.now()),
                     .menpaiID = player.props->MenpaiId,
                     .groupRate = GrowthOfChild(birth.taierJianKangValue),
                     .xueMaiLv = std::max(realm, 1),
                     .tianFuSkillID = birth.taierZiZhi,
                     .maxSkillNum = 3,
                     .manQinMiValue = 10,
                     .womenQinMiValue = 10,
                     .jingJieLv = 1,
                     .actionID = 2};
  constexpr int32_t talents = 5, manners = 5;
  for (int32_t i = 0; i < talents; ++i)
    child.proValues.push_back(birth.taierZiZhi + server.dice.Draw(0, 100));
  for (int32_t i = 0; i < manners; ++i) child.proValues.push_back(server.dice.Draw(1, 20));
  player.Of<ChildrenInfo>() = child;
  reply.childName = child.name;
  bond.huaiYunInfo = {};
  TellBond(visit);
  visit.Push(TocUpdateChildrenInfo{.info = child});
}

// Increases a child's talent with items. Takes no more items than are needed.
void Train(Visit& visit, const TosTrainChild& ask, TocTrainChild& reply) {
  ChildrenInfo& child = visit.player.Of<ChildrenInfo>();
  const BaBySkillData* kind = visit.server.tables.babyskilldata.Find(ask.talent);
  if (!kind || ask.talent > std::ssize(child.proValues) || ask.count < 1) throw Refusal{RET_FAIL};
  int32_t& talent = child.proValues[size_t(ask.talent) - 1];
  for (const auto& [item, each] : Counted(kind->inventorys, kind->addnumber)) {
    if (item != ask.item || talent >= talentAtMost) continue;
    const int32_t taken = std::min(ask.count, (talentAtMost - talent + each - 1) / each);
    visit.Take(item, taken);
    reply.gain = std::min(each * taken, talentAtMost - talent);
    talent += reply.gain;
    return visit.Push(TocUpdateChildrenInfo{.info = child});
  }
  throw Refusal{RET_FAIL};
}

// --- The birth ---

// Takes some of the wife's strength, which the protocol calls `maleTiLiValue`. Returns true if she
// has none left and loses the child.
bool Weaken(const GameServer& server, HuaiYunInfo& birth) {
  birth.maleTiLiValue -= CostOf(server, birth);
  return birth.maleTiLiValue < 1;
}

// If the player is the wife, her computer-controlled husband helps her once in each step of the
// birth.
void BeHelped(Visit& visit) {
  LoverData& bond = BondOf(visit.player);
  if (!bond.huaiYunInfo || !IsWife(visit.player)) return;
  HuaiYunInfo& birth = *bond.huaiYunInfo;
  const int32_t step = birth.shengChanActionIndex;
  if (step < 0 || IsBorn(visit.server, birth) || birth.maleTiLiValue >= wholeStrength ||
      visit.Pair(stepOfHelp) == step + 1)
    return;
  visit.SetPair(stepOfHelp, step + 1);
  birth.maleTiLiValue =
      std::min(birth.maleTiLiValue + StepOf(visit.server, birth).manRewardWomenTili, wholeStrength);
  TellBond(visit);
  visit.Push(TocHuaiYunPeiChan{.actionID = step, .bSuccess = true, .isSuccess = true});
}

void Push(Visit& visit, const TosHuaiYunShengChanAction& ask, TocHuaiYunShengChanAction& reply) {
  GameServer& server = visit.server;
  HuaiYunInfo& birth = BirthOf(visit.player);
  if (!IsWife(visit.player)) throw Refusal{RET_FAIL};
  const int32_t now = int32_t(server.now());
  int32_t& step = birth.shengChanActionIndex;
  reply.actionID = step;
  reply.isSuccess = true;
  if (IsBorn(server, birth)) return BringIntoTheWorld(visit, reply);
  bool isDone = ask.bSuccess, isLate = false;
  if (step < 0) {
    if (now < birth.huaiYunTime + secondsWithChild) throw Refusal{RET_FAIL};
    visit.SetPair(stepOfHelp, 0);
  } else {
    isLate = now > birth.lastShengChanTime + StepOf(server, birth).timeLimit;
    isDone &= !isLate;
    if (!isDone && Weaken(server, birth)) {
      BondOf(visit.player).huaiYunInfo = {};
      TellBond(visit);
      reply.bYaoZhe = true;
      throw Refusal{};
    }
  }
  if (isDone) reply.actionID = ++step;
  birth.lastShengChanTime = now;
  TellBond(visit);
  visit.Later(BeHelped, 4);
  constexpr int32_t pushedTooLate = 1639;
  if (!isDone) throw Refusal{isLate ? pushedTooLate : 0};
}

// --- The birth if the wife is a computer-controlled player ---

// A birth consists of several steps. The computer-controlled wife takes the next step when the
// player has helped her, or after `patience` seconds without his help.
void GoOn(Visit& visit) {
  constexpr int32_t pause = 10, patience = 40;
  LoverData& bond = BondOf(visit.player);
  if (!bond.huaiYunInfo || IsWife(visit.player)) return;
  HuaiYunInfo& birth = *bond.huaiYunInfo;
  const int32_t now = int32_t(visit.server.now());
  if (const int32_t early = birth.huaiYunTime + secondsWithChild - now; early > 0)
    return visit.Later(GoOn, early);
  visit.Later(GoOn, pause);
  int32_t& step = birth.shengChanActionIndex;
  TocHuaiYunShengChanAction report{.actionID = step, .bSuccess = true, .isSuccess = true};
  if (IsBorn(visit.server, birth)) {
    BringIntoTheWorld(visit, report);
    return visit.Push(report);
  }
  if (step >= 0) {
    const int32_t cost = CostOf(visit.server, birth);
    const bool isHelped = visit.Pair(stepOfHelp) == step + 1;
    if (birth.maleTiLiValue <= cost || (!isHelped && now < birth.lastShengChanTime + patience))
      return;
    birth.maleTiLiValue -= cost;
  } else {
    visit.SetPair(stepOfHelp, 0);
  }
  report.actionID = ++step;
  birth.lastShengChanTime = now;
  TellBond(visit);
  visit.Push(report);
}

// Lets the player help his wife during the birth, with their shared money or items.
void HelpHer(Visit& visit, const TosHuaiYunPeiChan& ask, TocHuaiYunPeiChan& reply) {
  enum Gift { Towel = 101, Water, Dew, Pill };
  LoverData& bond = BondOf(visit.player);
  HuaiYunInfo& birth = BirthOf(visit.player);
  reply.actionID = birth.shengChanActionIndex;
  reply.isSuccess = true;
  if (IsWife(visit.player) || birth.shengChanActionIndex < 0 || IsBorn(visit.server, birth) ||
      visit.Pair(stepOfHelp) == birth.shengChanActionIndex + 1 || !ask.bSuccess)
    throw Refusal{};
  const HuaiYunActionData& step = StepOf(visit.server, birth);
  if (step.manAction == Dew || step.manAction == Pill) {
    ChangeShared(bond, step.manAction == Dew ? Goods::dew : Goods::creationPill, -1);
  } else {
    if (bond.money < presentsPrice) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
    bond.money -= presentsPrice;
  }
  visit.SetPair(stepOfHelp, birth.shengChanActionIndex + 1);
  birth.maleTiLiValue = std::min(birth.maleTiLiValue + step.manRewardWomenTili, wholeStrength);
  TellBond(visit);
}

void Consult(Visit& visit, int32_t index) {
  LoverData& bond = BondOf(visit.player);
  if (index < Examination::Look || index > Examination::FeelPulse || LoverOf(visit.player) < 1)
    throw Refusal{RET_FAIL};
  // A couple can have only one child. A newborn is at first only in `huaiYunInfo`.
  if (visit.player.Of<ChildrenInfo>().index > 0 ||
      (bond.huaiYunInfo && IsBorn(visit.server, *bond.huaiYunInfo)))
    throw Refusal{RET_FAIL};
  if (index == Examination::Midwife) {
    HuaiYunInfo& birth = BirthOf(visit.player);
    if (birth.wenPoFlag) throw Refusal{RET_FAIL};
    if (bond.money < midwifesPrice) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
    bond.money -= midwifesPrice;
    birth.wenPoFlag = 1;
  } else {
    visit.Pay(VQPROPTYPE_MONEY, doctorsPrice);
    // An examination before the birth increases the wife's strength, which the protocol calls
    // `maleTiLiValue`.
    constexpr int32_t care = 5;
    if (bond.huaiYunInfo && bond.huaiYunInfo->shengChanActionIndex < 0)
      bond.huaiYunInfo->maleTiLiValue =
          std::min(bond.huaiYunInfo->maleTiLiValue + care, wholeStrength);
  }
  TellBond(visit);
}

}  // namespace

// The wife may become pregnant. Each failure adds 25 percentage points to the next chance.
void MayConceive(Visit& visit) {
  constexpr int32_t comfort = 25;
  GameServer& server = visit.server;
  const Player& player = visit.player;
  LoverData& bond = BondOf(player);
  if (bond.huaiYunInfo || player.Of<ChildrenInfo>().index > 0) return;
  if (server.dice.Draw(0, 100) >= ChanceOfChild(RealmOfParents(player)) + bond.huaiYunExtraRate) {
    bond.huaiYunExtraRate += comfort;
    return;
  }
  bond.huaiYunExtraRate = 0;
  bond.huaiYunInfo = HuaiYunInfo{.huaiYunTime = int32_t(server.now()),
                                 .taierZiZhi = server.dice.Draw(50, 100),
                                 .taierJianKangValue = server.dice.Draw(60, 100),
                                 .maleTiLiValue = 80,
                                 .shengChanActionIndex = -1};
  visit.Later(GoOn, secondsWithChild);
}

void AnswerBirths(GameServer& server) {
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateChildrenInfo{.info = visit.player.Of<ChildrenInfo>()});
    // The player may have left the game during the birth of a child. A few seconds after the login,
    // GoOn continues the birth for a husband, and BeHelped continues it for a wife.
    visit.Later(GoOn, 5);
    visit.Later(BeHelped, 4);
  });
  server.On([](Visit& visit, const TosHuaiYunShenQiCheck& ask, TocHuaiYunShenQiCheck&) {
    Consult(visit, ask.index);
  });
  server.On(Push);
  server.On(HelpHer);
  server.On(Train);
}
