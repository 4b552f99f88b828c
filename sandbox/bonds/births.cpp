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

constexpr int32_t secondsUntilHelp = 4;  // until a computer-controlled husband helps his wife

bool IsWife(const Player& player) {
  return BondOf(player).womenID == player.role->ActorID;
}

HuaiYunInfo& BirthOf(const Player& player) {
  LoverData& bond = BondOf(player);
  if (!bond.huaiYunInfo) throw Refusal{RET_FAIL};
  return *bond.huaiYunInfo;
}

// The birth consists of several steps. `shengChanActionIndex` counts them from 0, and is -1 until
// the birth begins. The table counts them from 1.
const HuaiYunActionData& StepOf(const GameServer& server, const HuaiYunInfo& birth) {
  return server.tables.huaiyunActionData[birth.shengChanActionIndex + 1];
}

bool IsBorn(const GameServer& server, const HuaiYunInfo& birth) {
  return birth.shengChanActionIndex >= std::ssize(server.tables.huaiyunActionData);
}

bool IsBeingBorn(const GameServer& server, const HuaiYunInfo& birth) {
  return birth.shengChanActionIndex >= 0 && !IsBorn(server, birth);
}

// The husband can help once in each step of the birth. The player's value `stepOfHelp` is the
// number of the last step with his help, counted from 1, or 0 if he hasn't helped yet.
bool HasHelped(const Visit& visit, const HuaiYunInfo& birth) {
  return visit.ValueOf(stepOfHelp) == birth.shengChanActionIndex + 1;
}

// Gives the wife the strength that the husband's help brings in the present step.
void Help(Visit& visit, HuaiYunInfo& birth) {
  visit.SetValue(stepOfHelp, birth.shengChanActionIndex + 1);
  const int32_t gain = StepOf(visit.server, birth).manRewardWomenTili;
  birth.maleTiLiValue = std::min(birth.maleTiLiValue + gain, wholeStrength);
  TellBond(visit);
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

// Creates the couple's child. Its sex, talents and manners are random.
ChildrenInfo Newborn(Visit& visit, const HuaiYunInfo& birth) {
  GameServer& server = visit.server;
  const LoverData& bond = BondOf(visit.player);
  const int32_t sex = server.dice.Draw(0, 2);
  constexpr int32_t allIsKnown = 2;  // the client may show everything about the child
  ChildrenInfo child{.index = 1,
                     .parentIndex = birth.parentIndex,
                     .fartherID = bond.manID,
                     .motherID = bond.womenID,
                     .name = NameOf(visit.PlayerWith(bond.manID).props->ActorName, sex),
                     .sex = sex,
                     .bornTime = int32_t(server.now()),
                     .menpaiID = visit.player.props->MenpaiId,
                     .groupRate = GrowthOfChild(birth.taierJianKangValue),
                     .xueMaiLv = std::max(RealmOfParents(visit.player), 1),
                     .tianFuSkillID = birth.taierZiZhi,
                     .maxSkillNum = 3,
                     .manQinMiValue = 10,
                     .womenQinMiValue = 10,
                     .jingJieLv = 1,
                     .actionID = allIsKnown};
  constexpr int32_t talents = 5, manners = 5;
  for (int32_t i = 0; i < talents; ++i)
    child.proValues.push_back(birth.taierZiZhi + server.dice.Draw(0, 100));
  for (int32_t i = 0; i < manners; ++i) child.proValues.push_back(server.dice.Draw(1, 20));
  return child;
}

// Ends the pregnancy, and gives the player his child.
void BringIntoTheWorld(Visit& visit, TocHuaiYunShengChanAction& reply) {
  const ChildrenInfo child = Newborn(visit, BirthOf(visit.player));
  visit.player.Of<ChildrenInfo>() = child;
  reply.childName = child.name;
  BondOf(visit.player).huaiYunInfo = {};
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

// If the player is the wife, her computer-controlled husband helps her once in each step of the
// birth.
void BeHelped(Visit& visit) {
  LoverData& bond = BondOf(visit.player);
  if (!bond.huaiYunInfo || !IsWife(visit.player)) return;
  HuaiYunInfo& birth = *bond.huaiYunInfo;
  const bool needsHelp = IsBeingBorn(visit.server, birth) && birth.maleTiLiValue < wholeStrength;
  if (!needsHelp || HasHelped(visit, birth)) return;
  Help(visit, birth);
  visit.Push(TocHuaiYunPeiChan{
      .actionID = birth.shengChanActionIndex, .bSuccess = true, .isSuccess = true});
}

// Takes some of the wife's strength, which the protocol calls `maleTiLiValue`, after she has failed
// in a step of the birth. If she has none left, she loses the child.
void Weaken(Visit& visit, HuaiYunInfo& birth, TocHuaiYunShengChanAction& reply) {
  birth.maleTiLiValue -= CostOf(visit.server, birth);
  if (birth.maleTiLiValue > 0) return;
  BondOf(visit.player).huaiYunInfo = {};
  TellBond(visit);
  reply.bYaoZhe = true;
  throw Refusal{};
}

// The player is the wife, and has finished a step of the birth or failed in it (`bSuccess`).
void PushChild(Visit& visit, const TosHuaiYunShengChanAction& ask,
               TocHuaiYunShengChanAction& reply) {
  GameServer& server = visit.server;
  HuaiYunInfo& birth = BirthOf(visit.player);
  if (!IsWife(visit.player)) throw Refusal{RET_FAIL};
  const int32_t now = int32_t(server.now());
  reply.actionID = birth.shengChanActionIndex;
  reply.isSuccess = true;
  if (IsBorn(server, birth)) return BringIntoTheWorld(visit, reply);
  const bool hasBegun = IsBeingBorn(server, birth);
  if (!hasBegun) {
    if (now < birth.huaiYunTime + secondsWithChild) throw Refusal{RET_FAIL};
    visit.SetValue(stepOfHelp, 0);
  }
  const bool isLate = hasBegun && now > birth.lastShengChanTime + StepOf(server, birth).timeLimit;
  const bool isDone = ask.bSuccess && !isLate;
  if (hasBegun && !isDone) Weaken(visit, birth, reply);
  if (isDone) reply.actionID = ++birth.shengChanActionIndex;
  birth.lastShengChanTime = now;
  TellBond(visit);
  visit.Later(BeHelped, secondsUntilHelp);
  constexpr int32_t pushedTooLate = 1639;  // an error code
  // Without an error code, the reply only says that the step has failed.
  if (!isDone) throw Refusal{isLate ? pushedTooLate : 0};
}

// --- The birth if the wife is a computer-controlled player ---

// The wife is ready for the next step when the player has helped her, or when she has waited long
// enough for his help. She never uses up all her strength.
bool IsReadyToPush(const Visit& visit, const HuaiYunInfo& birth) {
  constexpr int32_t patience = 40;  // in seconds
  const bool hasWaited = visit.server.now() >= birth.lastShengChanTime + patience;
  return birth.maleTiLiValue > CostOf(visit.server, birth) &&
         (HasHelped(visit, birth) || hasWaited);
}

// Lets the computer-controlled wife take the next step of the birth when she is ready. Calls itself
// again every few seconds until the child is born.
void ContinueBirth(Visit& visit) {
  LoverData& bond = BondOf(visit.player);
  if (!bond.huaiYunInfo || IsWife(visit.player)) return;
  HuaiYunInfo& birth = *bond.huaiYunInfo;
  const int32_t now = int32_t(visit.server.now());
  const int32_t secondsTooEarly = birth.huaiYunTime + secondsWithChild - now;
  if (secondsTooEarly > 0) return visit.Later(ContinueBirth, secondsTooEarly);
  constexpr int32_t pause = 10;
  visit.Later(ContinueBirth, pause);
  int32_t& step = birth.shengChanActionIndex;
  TocHuaiYunShengChanAction report{.actionID = step, .bSuccess = true, .isSuccess = true};
  if (IsBorn(visit.server, birth)) {
    BringIntoTheWorld(visit, report);
    return visit.Push(report);
  }
  if (!IsBeingBorn(visit.server, birth)) {
    visit.SetValue(stepOfHelp, 0);
  } else {
    if (!IsReadyToPush(visit, birth)) return;
    birth.maleTiLiValue -= CostOf(visit.server, birth);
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
  const bool canHelp =
      !IsWife(visit.player) && IsBeingBorn(visit.server, birth) && !HasHelped(visit, birth);
  if (!canHelp || !ask.bSuccess) throw Refusal{};
  const int32_t gift = StepOf(visit.server, birth).manAction;
  if (gift == Dew || gift == Pill) {
    ChangeShared(bond, gift == Dew ? Goods::dew : Goods::creationPill, /*by=*/-1);
  } else {
    if (bond.money < presentsPrice) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
    bond.money -= presentsPrice;
  }
  Help(visit, birth);
}

// The couple hires a midwife for the birth, or has the doctor examine the wife before it.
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
void TryToConceive(Visit& visit) {
  constexpr int32_t addedByFailure = 25, firstStrength = 80;
  GameServer& server = visit.server;
  const Player& player = visit.player;
  LoverData& bond = BondOf(player);
  if (bond.huaiYunInfo || player.Of<ChildrenInfo>().index > 0) return;
  const int32_t chance = ChanceOfChild(RealmOfParents(player)) + bond.huaiYunExtraRate;
  if (server.dice.Draw(0, 100) >= chance) {
    bond.huaiYunExtraRate += addedByFailure;
    return;
  }
  bond.huaiYunExtraRate = 0;
  bond.huaiYunInfo = HuaiYunInfo{.huaiYunTime = int32_t(server.now()),
                                 .taierZiZhi = server.dice.Draw(50, 100),
                                 .taierJianKangValue = server.dice.Draw(60, 100),
                                 .maleTiLiValue = firstStrength,
                                 .shengChanActionIndex = -1};  // the birth hasn't begun
  visit.Later(ContinueBirth, secondsWithChild);
}

// Registers all that the server does about children and their births.
void AnswerBirths(GameServer& server) {
  server.AtLogin([](Visit& visit) {
    visit.Push(TocUpdateChildrenInfo{.info = visit.player.Of<ChildrenInfo>()});
    // The player may have left the game during the birth of a child. A few seconds after the login,
    // ContinueBirth goes on for a husband, and BeHelped for a wife.
    visit.Later(ContinueBirth, /*seconds=*/5);
    visit.Later(BeHelped, secondsUntilHelp);
  });
  server.On([](Visit& visit, const TosHuaiYunShenQiCheck& ask, TocHuaiYunShenQiCheck&) {
    Consult(visit, ask.index);
  });
  server.On(PushChild);
  server.On(HelpHer);
  server.On(Train);
}
