#include <algorithm>

#include "config/counted.h"
#include "config/couple.h"
#include "config/csvmanager.h"
#include "protocol/child.h"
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
constexpr Refusal explainedByClient{};   // no error code, because the client has its own text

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

int32_t& WifesStrength(HuaiYunInfo& birth) {
  return birth.maleTiLiValue;  // despite the field's name
}

void Strengthen(HuaiYunInfo& birth, int32_t by) {
  WifesStrength(birth) = std::min(WifesStrength(birth) + by, wholeStrength);
}

// The husband can help once in each step of the birth. `stepOfHelp` is the number of the last step
// in which he has helped, counted from 1, or 0 if there is none.
bool HasHelped(const Visit& visit, const HuaiYunInfo& birth) {
  return visit.ValueOf(stepOfHelp) == birth.shengChanActionIndex + 1;
}

// Gives the wife the strength that the husband's help brings in the present step.
void Help(Visit& visit, HuaiYunInfo& birth) {
  visit.SetValue(stepOfHelp, birth.shengChanActionIndex + 1);
  Strengthen(birth, StepOf(visit.server, birth).manRewardWomenTili);
  TellBond(visit);
}

// Adds the present step to a message about the birth. `isSuccess` is always true there. `bSuccess`
// says whether the wife has done her step right, or her husband has helped her. In replies,
// GameServer sets it.
template <class Message>
Message WithStep(const HuaiYunInfo& birth, Message message) {
  message.actionID = birth.shengChanActionIndex;
  message.isSuccess = true;
  return message;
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
  const int32_t sex = server.dice.Draw(0, 2);  // 0 is a boy, and 1 a girl
  constexpr int32_t firstCloseness = 10;       // to each parent
  constexpr int32_t allIsKnown = 2;            // the client may show everything about the child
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
                     .tianFuSkillID = birth.taierZiZhi,  // shown as the child's talent, a number
                     .maxSkillNum = 3,
                     .manQinMiValue = firstCloseness,
                     .womenQinMiValue = firstCloseness,
                     .jingJieLv = 1,
                     .actionID = allIsKnown};
  constexpr int32_t talents = 5, manners = 5;
  for (int32_t i = 0; i < talents; ++i)
    child.proValues.push_back(birth.taierZiZhi + server.dice.Draw(0, 100));
  for (int32_t i = 0; i < manners; ++i) child.proValues.push_back(server.dice.Draw(1, 20));
  return child;
}

// Gives the player the newborn child, which ends the pregnancy.
void GiveNewborn(Visit& visit, TocHuaiYunShengChanAction& reply) {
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
  const int32_t missing = talentAtMost - talent;
  int32_t each = 0;  // how much one of these items adds to the talent
  for (const auto& [item, gain] : Counted(kind->inventorys, kind->addnumber))
    if (item == ask.item && each == 0) each = gain;
  if (each < 1 || missing < 1) throw Refusal{RET_FAIL};
  const int32_t taken = std::min(ask.count, (missing + each - 1) / each);
  visit.Take(ask.item, taken);
  reply.gain = std::min(each * taken, missing);
  talent += reply.gain;
  visit.Push(TocUpdateChildrenInfo{.info = child});
}

// --- The birth ---

// If the player is the wife, her husband is computer-controlled. He helps her once in each step of
// the birth, unless she has full strength.
void HelpAsHusband(Visit& visit) {
  if (!BondOf(visit.player).huaiYunInfo || !IsWife(visit.player)) return;
  HuaiYunInfo& birth = BirthOf(visit.player);
  const bool needsHelp = IsBeingBorn(visit.server, birth) && WifesStrength(birth) < wholeStrength;
  if (!needsHelp || HasHelped(visit, birth)) return;
  Help(visit, birth);
  visit.Push(WithStep(birth, TocHuaiYunPeiChan{.bSuccess = true}));
}

int32_t SecondsUntilBirth(const GameServer& server, const HuaiYunInfo& birth) {
  return birth.huaiYunTime + secondsWithChild - int32_t(server.now());
}

// Begins the birth, or goes on to its next step, for which the wife has limited time.
void BeginNextStep(Visit& visit, HuaiYunInfo& birth) {
  // `stepOfHelp` may be left from an earlier birth, in which the couple lost its child.
  if (birth.shengChanActionIndex < 0) visit.SetValue(stepOfHelp, 0);
  ++birth.shengChanActionIndex;
  birth.lastShengChanTime = int32_t(visit.server.now());
  TellBond(visit);
}

// Refuses if the wife has just done her step of the birth wrong or too late. That costs her
// strength, and she must repeat the step. With no strength left, she loses the child (`bYaoZhe`).
void CheckStep(Visit& visit, HuaiYunInfo& birth, bool isRight, TocHuaiYunShengChanAction& reply) {
  const int32_t end = birth.lastShengChanTime + StepOf(visit.server, birth).timeLimit;
  const bool isLate = visit.server.now() > end;
  if (isRight && !isLate) return;
  WifesStrength(birth) -= CostOf(visit.server, birth);
  birth.lastShengChanTime = int32_t(visit.server.now());
  reply.bYaoZhe = WifesStrength(birth) < 1;
  if (reply.bYaoZhe) BondOf(visit.player).huaiYunInfo = {};
  TellBond(visit);
  constexpr int32_t errorTooLate = 1639;
  if (isLate && !reply.bYaoZhe) throw Refusal{errorTooLate};
  throw explainedByClient;
}

// Handles the wife's requests for the birth. Depending on how far it is, she begins it, reports a
// step (`ask.bSuccess` says whether she did it right), or takes the newborn child.
void PushChild(Visit& visit, const TosHuaiYunShengChanAction& ask,
               TocHuaiYunShengChanAction& reply) {
  HuaiYunInfo& birth = BirthOf(visit.player);
  if (!IsWife(visit.player)) throw Refusal{RET_FAIL};
  reply = WithStep(birth, reply);  // the client can get this even if the request is refused
  if (IsBorn(visit.server, birth)) return GiveNewborn(visit, reply);
  const bool hasBegun = IsBeingBorn(visit.server, birth);
  if (!hasBegun && SecondsUntilBirth(visit.server, birth) > 0) throw Refusal{RET_FAIL};
  if (!hasBegun && !ask.bSuccess) throw Refusal{};  // no step has begun that she could fail
  visit.Later(HelpAsHusband, secondsUntilHelp);     // he is computer-controlled
  if (hasBegun) CheckStep(visit, birth, ask.bSuccess, reply);
  BeginNextStep(visit, birth);
  reply.actionID = birth.shengChanActionIndex;
}

// A computer-controlled wife waits a while for the player's help, and never uses up her strength.
bool IsReadyToPush(const Visit& visit, HuaiYunInfo& birth) {
  constexpr int32_t patience = 40;  // in seconds
  const bool hasWaited = visit.server.now() >= birth.lastShengChanTime + patience;
  return WifesStrength(birth) > CostOf(visit.server, birth) &&
         (HasHelped(visit, birth) || hasWaited);
}

// A computer-controlled wife begins the birth or, when she is ready for it, goes on with it.
void ActAsWife(Visit& visit, HuaiYunInfo& birth) {
  const bool hasBegun = IsBeingBorn(visit.server, birth);
  if (hasBegun && !IsReadyToPush(visit, birth)) return;
  if (hasBegun) WifesStrength(birth) -= CostOf(visit.server, birth);
  BeginNextStep(visit, birth);
  visit.Push(WithStep(birth, TocHuaiYunShengChanAction{.bSuccess = true}));
}

// Acts for a computer-controlled wife every few seconds, until she gives the player the newborn.
void ContinueBirth(Visit& visit) {
  if (!BondOf(visit.player).huaiYunInfo || IsWife(visit.player)) return;
  HuaiYunInfo& birth = BirthOf(visit.player);
  const int32_t secondsTooEarly = SecondsUntilBirth(visit.server, birth);
  if (secondsTooEarly > 0) return visit.Later(ContinueBirth, secondsTooEarly);
  if (IsBorn(visit.server, birth)) {
    auto report = WithStep(birth, TocHuaiYunShengChanAction{.bSuccess = true});
    GiveNewborn(visit, report);
    return visit.Push(report);
  }
  visit.Later(ContinueBirth, /*seconds=*/10);
  ActAsWife(visit, birth);
}

void PayTogether(LoverData& bond, int32_t price) {
  if (bond.money < price) throw Refusal{RET_SHOP_NOTENOUGHSOURCE};
  bond.money -= price;
}

// Pays for the husband's gift: with a dew or pill from the couple's bag, or else with their money.
void PayForGift(LoverData& bond, int32_t gift) {
  enum { Towel = 101, Water, Dew, Pill };
  if (gift == Dew) return ChangeShared(bond, Goods::dew, /*by=*/-1);
  if (gift == Pill) return ChangeShared(bond, Goods::creationPill, /*by=*/-1);
  PayTogether(bond, presentsPrice);
}

// The player helps his wife in a step of the birth with a gift. The request doesn't name the gift.
// It only says in `ask.bSuccess` whether he has chosen the one that she needs.
void HelpHer(Visit& visit, const TosHuaiYunPeiChan& ask, TocHuaiYunPeiChan& reply) {
  HuaiYunInfo& birth = BirthOf(visit.player);
  reply = WithStep(birth, reply);  // the client can get this even if the request is refused
  const bool canHelp =
      !IsWife(visit.player) && IsBeingBorn(visit.server, birth) && !HasHelped(visit, birth);
  if (!canHelp || !ask.bSuccess) throw explainedByClient;
  const int32_t neededGift = StepOf(visit.server, birth).manAction;
  PayForGift(BondOf(visit.player), neededGift);
  Help(visit, birth);
}

void HireMidwife(const Player& player) {
  HuaiYunInfo& birth = BirthOf(player);
  if (birth.wenPoFlag) throw Refusal{RET_FAIL};  // there is one already
  PayTogether(BondOf(player), midwifesPrice);
  birth.wenPoFlag = 1;
}

// The player lets the doctor examine the wife, which strengthens her for the birth.
void Examine(Visit& visit) {
  visit.Pay(VQPROPTYPE_MONEY, doctorsPrice);
  constexpr int32_t care = 5;
  Maybe<HuaiYunInfo>& birth = BondOf(visit.player).huaiYunInfo;
  if (birth && !IsBeingBorn(visit.server, *birth)) Strengthen(*birth, care);
}

// The player hires a midwife with the couple's money, or pays a doctor to examine the wife.
void Consult(Visit& visit, const TosHuaiYunShenQiCheck& ask, TocHuaiYunShenQiCheck&) {
  using namespace Examination;
  const bool wantsMidwife = ask.index == Midwife;
  const bool wantsExamination =
      ask.index == Look || ask.index == Listen || ask.index == Ask || ask.index == FeelPulse;
  if (!wantsMidwife && !wantsExamination) throw Refusal{RET_FAIL};
  if (LoverOf(visit.player) < 1) throw Refusal{RET_FAIL};
  // A couple can have only one child. Until they take the newborn, it is only in `huaiYunInfo`.
  const Maybe<HuaiYunInfo>& birth = BondOf(visit.player).huaiYunInfo;
  const bool hasNewborn = birth && IsBorn(visit.server, *birth);
  if (hasNewborn || visit.player.Of<ChildrenInfo>().index > 0) throw Refusal{RET_FAIL};
  if (wantsMidwife)
    HireMidwife(visit.player);
  else
    Examine(visit);
  TellBond(visit);
}

}  // namespace

// The wife may become pregnant. Each failure adds 25 percentage points to the next chance.
void TryToConceive(Visit& visit) {
  constexpr int32_t addedByFailure = 25, firstStrength = 80;
  GameServer& server = visit.server;
  LoverData& bond = BondOf(visit.player);
  if (bond.huaiYunInfo || visit.player.Of<ChildrenInfo>().index > 0) return;
  const int32_t chance = ChanceOfChild(RealmOfParents(visit.player)) + bond.huaiYunExtraRate;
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
    // A birth stops when the player leaves the game. It goes on a few seconds after the login.
    visit.Later(ContinueBirth, /*seconds=*/5);  // acts for a computer-controlled wife
    visit.Later(HelpAsHusband, secondsUntilHelp);
  });
  server.On(Consult);
  server.On(PushChild);
  server.On(HelpHer);
  server.On(Train);
}
