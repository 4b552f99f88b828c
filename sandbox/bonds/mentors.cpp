#include "rules/mentors.h"

#include <fmt/format.h>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/vip.h"
#include "protocol/describe.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "rules/goods.h"
#include "sandbox/bosses/attack.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/social/chats.h"
#include "sandbox/social/mails.h"
#include "sandbox/social/others.h"
#include "sandbox/welfare/chests.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

using School = TocUpdateShiTuInfo;  // a player's master, pupils and their bosses

// The bosses that the player has summoned, the newest last.
struct RaisedBosses : wire::Message {
  std::vector<ShiTuBossInfo> all;
  static const wire::Schema schema;
};
MESSAGE(RaisedBosses, REP(1, all));

// The player's former pupils, who have graduated. They can't become his pupils again.
struct Graduates : wire::Message {
  std::vector<int32_t> ids;
  static const wire::Schema schema;
};
MESSAGE(Graduates, REP(1, ids));

// The pupils for whom the player has defeated a boss today. They need no more help until tomorrow.
struct HelpedToday : wire::Message {
  std::vector<int32_t> pupils;
  static const wire::Schema schema;
};
MESSAGE(HelpedToday, REP(1, pupils));

constexpr int32_t firstBoss = 6001;
constexpr size_t mostPupils = PupilsOf(gradeOfMasters);
// These are points of pupils. The player's own pupils leave him when they have `pointsToGraduate`.
constexpr int32_t pointsPerLesson = 10, pointsPerBoss = 20, pointsToGraduate = 300;

School& SchoolOf(const Player& player) {
  return player.Of<School>();
}

bool HasMaster(const Player& player) {
  const School& school = SchoolOf(player);
  return school.shifuInfo && school.shifuInfo->actorID > 0;
}

bool HasPupil(const Player& player, int32_t id) {
  return std::ranges::count(SchoolOf(player).tudiInfo, id, &ShiTuInfo::actorID) > 0;
}

bool CanBePupil(const Player& player) {
  return LevelOf(player) >= lowestLevelOfPupils && LevelOf(player) <= highestLevelOfPupils;
}

bool CanBeMaster(const Player& player) {
  return LevelOf(player) >= lowestLevelOfMasters;
}

void SendMasterAndPupils(Visit& visit) {
  School school = SchoolOf(visit.player);
  const std::vector<ShiTuBossInfo>& raised = visit.player.Of<RaisedBosses>().all;
  if (!raised.empty()) school.selfBossInfo = raised.back();
  visit.Push(school);
}

void Remember(GameServer& server, School& school, CmdShiTuOpType what, const std::string& who) {
  school.events.push_back({.type = what, .opName = who, .opTime = int32_t(server.now())});
}

ShiTuBossInfo Raise(const GameServer& server, int32_t owner, int32_t id) {
  return {.actorID = owner, .bossConfigID = id, .bossLeftHp = FullHp(server, BossOf(server, id))};
}

// Returns the boss that a computer-controlled pupil is fighting, the strongest for his level. He
// has already taken a quarter of its hit points, and his master can do the rest.
ShiTuBossInfo BossOfPupil(const GameServer& server, const Player& pupil) {
  constexpr int32_t lastBoss = firstBoss + bossesOfPupils - 1;
  int32_t id = firstBoss;
  while (id < lastBoss && BossOf(server, id + 1).lv <= LevelOf(pupil)) ++id;
  ShiTuBossInfo boss = Raise(server, pupil.role->ActorID, id);
  boss.tudiDamage = boss.bossLeftHp / 4;
  boss.bossLeftHp -= boss.tudiDamage;
  return boss;
}

// Makes the player the pupil of a computer-controlled master.
void BeginSchool(GameServer& server, Player& player, const Player& master) {
  constexpr int32_t formerPupils = 2;  // invented, for the page about the master
  School& school = SchoolOf(player);
  school.shifuInfo = About<ShiTuInfo>(master);
  school.shifuInfo->taoliValue = formerPupils;
  school.bSelfChuShi = false;
  player.props->ShiTuValue = 0;
  Remember(server, school, VQShiTuOpTYPE_JOIN, player.props->ActorName);
}

// Returns the master's other pupils, who are computer-controlled players from his sect.
std::vector<const Player*> FellowsOf(GameServer& server, const Player& master) {
  constexpr size_t most = 3;
  std::vector<const Player*> fellows;
  for (const Player& other : server.Others())
    if (other.props->MenpaiId == master.props->MenpaiId && LevelOf(other) <= levelToGraduate &&
        fellows.size() < most)
      fellows.push_back(&other);
  return fellows;
}

void TakePupil(Visit& visit, const Player& pupil) {
  School& school = SchoolOf(visit.player);
  school.tudiInfo.emplace_back(About<ShiTuInfo>(pupil)).rumenTime = int32_t(visit.server.now());
  ShiTuBossInfo& boss = school.bossInfo.emplace_back(BossOfPupil(visit.server, pupil));
  // If the player dismisses a pupil and takes him again, he isn't rewarded for a boss twice.
  const auto& helped = visit.player.Of<HelpedToday>().pupils;
  if (std::ranges::count(helped, boss.actorID) > 0) boss.bossLeftHp = 0;
  Remember(visit.server, school, VQShiTuOpTYPE_JOIN, pupil.props->ActorName);
  Proclaim(visit.server, Announcement::NewPupil,
           {pupil.props->ActorName, visit.player.props->ActorName});
  SendMasterAndPupils(visit);
}

// The player's computer-controlled master attacks the player's present boss once, which halves its
// hit points. He doesn't help against the boss for the graduation.
void HelpPupil(Visit& visit, const Player& master) {
  if (!HasMaster(visit.player) || SchoolOf(visit.player).shifuInfo->actorID != master.role->ActorID)
    return;
  std::vector<ShiTuBossInfo>& raised = visit.player.Of<RaisedBosses>().all;
  if (raised.empty()) return;
  ShiTuBossInfo& boss = raised.back();
  if (boss.bossConfigID == graduationBoss || boss.shifuDamage > 0) return;
  boss.shifuDamage = boss.bossLeftHp / 2;
  boss.bossLeftHp -= boss.shifuDamage;
  visit.Push(TocUpdateShiTuBossInfo{.info = boss});
  SendMasterAndPupils(visit);
}

// --- Bosses ---

// Returns the id of the next boss that the pupil must defeat, or of the one for his graduation.
int32_t NextBoss(const Player& player, bool wantsToGraduate) {
  if (!HasMaster(player)) throw Refusal{RET_SHITU_YOUHAVENOTSSHIFU};
  if (SchoolOf(player).bSelfChuShi) throw Refusal{RET_SHITU_HADCHUSHI};
  if (wantsToGraduate) {
    if (LevelOf(player) < levelToGraduate) throw Refusal{RET_FAIL};
    return graduationBoss;
  }
  const int32_t beaten = player.props->ShiTuBossIndex;
  if (beaten >= bossesOfPupils) throw Refusal{RET_SHITU_YOUHAVENOTSHITUBOSSTIMES};
  return firstBoss + beaten;
}

// The player summons a boss that he must defeat as a pupil. If it was hurt before, it still is.
void RaiseBoss(Visit& visit, const TosCreateShiTuBoss& ask, TocCreateShiTuBoss& reply) {
  const int32_t id = NextBoss(visit.player, /*wantsToGraduate=*/ask.bChuShiBoss);
  std::vector<ShiTuBossInfo>& raised = visit.player.Of<RaisedBosses>().all;
  const auto known = std::ranges::find(raised, id, &ShiTuBossInfo::bossConfigID);
  if (known == raised.end())
    raised.push_back(Raise(visit.server, visit.player.role->ActorID, id));
  else
    std::rotate(known, known + 1, raised.end());  // the last one is the present boss
  visit.Push(TocUpdateShiTuBossInfo{.info = raised.back()});
  reply.selfBossInfo = raised.back();
}

// Rewards the player for defeating a boss in place of one of his pupils. The pupil gets the points,
// and he himself virtue (shide), a currency for masters.
void RewardMaster(Visit& visit, int32_t pupilID) {
  constexpr int32_t virtue = 50;
  ShiTuInfo& pupil = Find(SchoolOf(visit.player).tudiInfo, &ShiTuInfo::actorID, pupilID);
  pupil.shituValue += pointsPerBoss;
  visit.player.Of<HelpedToday>().pupils.push_back(pupilID);
  visit.Gain(VQPROPTYPE_SHIDE, virtue);
}

// Rewards the player for a boss that he has defeated as a pupil, or in place of one of his own
// pupils.
void OnBeaten(Visit& visit, const ShiTuBossInfo& boss) {
  const bool isOwn = boss.actorID == visit.player.role->ActorID;
  if (!isOwn) return RewardMaster(visit, boss.actorID);
  ActorProps& props = *visit.player.props;
  if (boss.bossConfigID == graduationBoss)
    props.ShiTuChuShiBoss = 1;
  else
    ++props.ShiTuBossIndex;
  props.ShiTuValue += pointsPerBoss;
  visit.PushProps({VQPROPTYPE_SHITUCHUSHIBOSS, VQPROPTYPE_SHITUBOSSINDEX, VQPROPTYPE_SHITUVALUE});
}

// Returns the boss that the player himself or one of his pupils is fighting.
ShiTuBossInfo& PresentBossOf(const Player& player, int32_t fighterID) {
  if (fighterID != player.role->ActorID)
    return Find(SchoolOf(player).bossInfo, &ShiTuBossInfo::actorID, fighterID,
                RET_SHITU_CANNOTFINDSHITUBOSS);
  std::vector<ShiTuBossInfo>& raised = player.Of<RaisedBosses>().all;
  if (raised.empty()) throw Refusal{RET_SHITU_CANNOTFINDSHITUBOSS};
  return raised.back();  // the one that he has summoned last
}

// The player attacks the boss that he must defeat as a pupil, or helps one of his own pupils.
void FightBoss(Visit& visit, const TosFightShiTuBoss& ask, TocFightShiTuBoss& reply) {
  ShiTuBossInfo& boss = PresentBossOf(visit.player, ask.actorid);
  if (boss.bossLeftHp < 1) throw Refusal{RET_SHITU_SHITUBOSSDIE};
  BossFight fight = AttackBoss(visit, BossOf(visit.server, boss.bossConfigID), boss.bossLeftHp);
  boss.bossLeftHp -= fight.damage;
  const bool isPupil = boss.actorID == visit.player.role->ActorID;
  (isPupil ? boss.tudiDamage : boss.shifuDamage) += fight.damage;
  visit.Push(TocUpdateShiTuBossInfo{.info = boss});
  if (boss.bossLeftHp < 1) OnBeaten(visit, boss);
  SendMasterAndPupils(visit);
  reply.fightInfos = std::move(fight.record);
  reply.fightRewards = std::move(fight.won);
  reply.canyuRewards = std::move(fight.forTakingPart);
}

// Starts a new day: the player's pupils have a lesson, and the boss for his graduation is weakened.
void BeginDay(GameServer& server, Player& player) {
  player.props->ShiTuMoBaiTimes = 0;
  player.Of<HelpedToday>() = {};
  for (ShiTuInfo& pupil : SchoolOf(player).tudiInfo) pupil.shituValue += pointsPerLesson;
  const int64_t faded = FullHp(server, BossOf(server, graduationBoss)) * graduationBossFades / 100;
  for (ShiTuBossInfo& boss : player.Of<RaisedBosses>().all)
    if (boss.bossConfigID == graduationBoss && boss.bossLeftHp > 0)
      boss.bossLeftHp = std::max<int64_t>(boss.bossLeftHp - faded, 1);
  // If a pupil's boss is defeated, the pupil fights against a new one.
  for (ShiTuBossInfo& boss : SchoolOf(player).bossInfo)
    if (boss.bossLeftHp < 1) boss = BossOfPupil(server, server.PersonWith(boss.actorID));
}

// --- Masters and pupils ---

void Dismiss(School& school, int32_t pupil) {
  std::erase_if(school.tudiInfo, [=](const auto& each) { return each.actorID == pupil; });
  std::erase_if(school.bossInfo, [=](const auto& each) { return each.actorID == pupil; });
}

// One of the player's pupils graduates, which brings the player virtue, a currency.
void LetGo(Visit& visit, const ShiTuInfo& pupil) {
  constexpr int32_t virtue = 200;
  School& school = SchoolOf(visit.player);
  Dismiss(school, pupil.actorID);
  visit.player.Of<Graduates>().ids.push_back(pupil.actorID);
  ++visit.player.props->TaoLiValue;
  Remember(visit.server, school, VQShiTuOpTYPE_CHUSHI, pupil.name);
  visit.Gain(VQPROPTYPE_SHIDE, virtue);
  const std::string text =
      fmt::format("{}学成出师，成为你的真传弟子。临行三拜，山门外的桃花又开了一枝。师德+{}",
                  pupil.name, virtue);
  SendMail(visit, "桃李成荫", text.c_str(), {});
}

void LetGraduatesGo(Visit& visit) {
  const std::vector<ShiTuInfo> pupils = SchoolOf(visit.player).tudiInfo;  // LetGo changes the list
  for (const ShiTuInfo& pupil : pupils)
    if (pupil.shituValue >= pointsToGraduate) LetGo(visit, pupil);
}

// Takes and returns the price for leaving a master or pupil: 0 if `other` has been away for long.
int32_t PayForParting(Visit& visit, const Player& other) {
  constexpr int32_t day = 24 * 3600;
  const bool isLongGone =
      other.lastSeen && visit.server.now() - other.lastSeen >= daysUntilFreeParting * day;
  if (isLongGone) return 0;
  visit.Pay(VQPROPTYPE_DIAMOND, partingPrice);
  return partingPrice;
}

void DismissPupil(Visit& visit, int32_t pupilID, TocJieChuShiTu& reply) {
  School& school = SchoolOf(visit.player);
  if (!HasPupil(visit.player, pupilID)) throw Refusal{RET_SHITU_HAVENOTTHISTUDI};
  const Player& pupil = visit.PlayerWith(pupilID);
  reply.cost = PayForParting(visit, pupil);
  Dismiss(school, pupilID);
  Remember(visit.server, school, VQShiTuOpTYPE_LEAVE, pupil.props->ActorName);
}

// The player leaves his master, and his unclaimed gifts for pupils come by mail.
void LeaveMaster(Visit& visit, int32_t masterID, TocJieChuShiTu& reply) {
  School& school = SchoolOf(visit.player);
  if (!HasMaster(visit.player) || school.shifuInfo->actorID != masterID)
    throw Refusal{RET_SHITU_HAVENOTTHISSHIFU};
  reply.cost = PayForParting(visit, visit.PlayerWith(masterID));
  school.shifuInfo = {};
  school.bSelfChuShi = false;
  visit.player.Of<RaisedBosses>().all.clear();  // only a master's pupil fights against them
  Remember(visit.server, school, VQShiTuOpTYPE_LEAVE, visit.player.props->ActorName);
  SendDueChests(visit, GetTreasureType::ShituTreasure);
}

void LeaveOrDismiss(Visit& visit, const TosJieChuShiTu& ask, TocJieChuShiTu& reply) {
  const int32_t self = visit.player.role->ActorID;
  if (ask.shifuID == self)
    DismissPupil(visit, ask.tudiID, reply);
  else if (ask.tudiID == self)
    LeaveMaster(visit, ask.shifuID, reply);
  else
    throw Refusal{RET_SHITU_HAVENOTTHISSHIFU};
  reply.OPID = self;
  reply.tudiName = visit.PlayerWith(ask.tudiID).props->ActorName;
  reply.shifuName = visit.PlayerWith(ask.shifuID).props->ActorName;
  SendMasterAndPupils(visit);
}

// The player graduates from his master, after he has defeated the boss for this.
void Graduate(Visit& visit, const TosShiTuChuShi&, TocShiTuChuShi&) {
  School& school = SchoolOf(visit.player);
  if (!HasMaster(visit.player)) throw Refusal{RET_SHITU_YOUHAVENOTSSHIFU};
  if (school.bSelfChuShi) throw Refusal{RET_SHITU_HADCHUSHI};
  if (!visit.player.props->ShiTuChuShiBoss) throw Refusal{RET_SHITU_KILLCHUSHIBOSSFIRST};
  school.bSelfChuShi = true;
  ++school.shifuInfo->taoliValue;  // the master's number of former pupils
  Remember(visit.server, school, VQShiTuOpTYPE_CHUSHI, visit.player.props->ActorName);
  SendMail(visit, "出师之礼", "山下路远，这些带上。累了就回来，门没有锁。",
           {{.id = Goods::bossChest, .count = 10}, {.id = Goods::spiritTicket, .count = 50}});
  SendMasterAndPupils(visit);
}

// Gives the player his daily lesson, which brings the experience of a whole level.
void Learn(Visit& visit, const TosShiTuMoBai&, TocShiTuMoBai& reply) {
  ActorProps& props = *visit.player.props;
  if (!HasMaster(visit.player)) throw Refusal{RET_SHITU_YOUHAVENOTSSHIFU};
  if (props.ShiTuMoBaiTimes > 0) throw Refusal{RET_SHITU_NOTENOUGHSHITUMOBAI};
  props.ShiTuMoBaiTimes = 1;
  props.ShiTuValue += pointsPerLesson;
  visit.PushProps({VQPROPTYPE_SHITUMOBAITIMES, VQPROPTYPE_SHITUVALUE});
  CharTotalData& self = visit.MainCharacter();
  const int32_t level = self.mainData->lv;
  if (const UpGradeData* row = visit.server.tables.upGradeData.Find(level)) {
    self.mainData->exp += row->upExp;
    visit.LevelUpAndPush(self);  // also levels him up, unless he has chosen to do this by hand
    // The client takes this field as a sign that the player has reached the next level.
    if (self.mainData->lv > level) reply.exp = int32_t(std::min<int64_t>(row->upExp, INT32_MAX));
  }
  reply.itemRewards = {{.id = Goods::bitterPill, .count = 5},
                       {.id = Goods::middleStone, .count = 5}};
  visit.Give(reply.itemRewards);
}

// Returns the points of another pupil of the player's master. He is computer-controlled, so they
// follow from his level. They never suffice to graduate, because he would have left his master.
int32_t PointsOfFellow(const Player& fellow) {
  const int32_t lessons = std::max(LevelOf(fellow) - lowestLevelOfPupils, 0);
  return std::min(lessons * pointsPerLesson, pointsToGraduate - pointsPerLesson);
}

// Lists the pupils of the player's own master: the player himself and the others.
std::vector<ShiTuInfo> PupilsOfMaster(const Visit& visit, const Player& master) {
  std::vector<ShiTuInfo> pupils = {About<ShiTuInfo>(visit.player)};
  pupils[0].offlineTime = 0;  // he is online
  pupils[0].shituValue = visit.player.props->ShiTuValue;
  for (const Player* fellow : FellowsOf(visit.server, master))
    pupils.emplace_back(About<ShiTuInfo>(*fellow)).shituValue = PointsOfFellow(*fellow);
  return pupils;
}

// Shows the player somebody as a master or pupil (`selfInfo`). If it is the player's own master,
// also shows the master's pupils. If it is his own pupil, also shows the player as the master.
void LookAt(Visit& visit, const TosGetActorShiTuInfo& ask, TocGetActorShiTuInfo& reply) {
  const Player& other = visit.PlayerWith(ask.actorid);
  const School& school = SchoolOf(visit.player);
  reply.selfInfo = About<ShiTuInfo>(other);
  const bool isOnline = other.lastSeen == 0;
  reply.selfLogoutTime = isOnline ? int32_t(visit.server.now()) : other.lastSeen;
  if (HasMaster(visit.player) && school.shifuInfo->actorID == ask.actorid) {
    reply.tudiInfo = PupilsOfMaster(visit, other);
    reply.events = school.events;
  } else if (HasPupil(visit.player, ask.actorid)) {
    reply.shifuInfo = About<ShiTuInfo>(visit.player);
  }
}

// The player asks somebody to become his pupil, who agrees a moment later.
void AskPupil(Visit& visit, const TosShouTuRequest& ask, TocShouTuRequest&) {
  const Player& pupil = visit.PlayerWith(ask.tudiID);
  if (!CanBePupil(pupil)) throw Refusal{RET_SHITU_LEVELLIMITCANNOTBESHOUTUANSWER};
  if (!CanBeMaster(visit.player)) throw Refusal{RET_SHITU_LEVELLIMITCANNOTSHOUTU};
  if (SchoolOf(visit.player).tudiInfo.size() >= mostPupils) throw Refusal{RET_SHITU_HAVEENOUGHTUDI};
  if (HasPupil(visit.player, ask.tudiID)) throw Refusal{RET_SHITU_TARGETHAVESHIFU};
  if (std::ranges::count(visit.player.Of<Graduates>().ids, ask.tudiID) > 0)
    throw Refusal{RET_SHITU_HADCHUSHI};
  visit.AnswerLater([id = ask.tudiID](Visit& later) {
    const Player& willing = later.PlayerWith(id);
    // Meanwhile another request may have brought the player this pupil, or his last one.
    const bool isFull = SchoolOf(later.player).tudiInfo.size() >= mostPupils;
    if (isFull || HasPupil(later.player, id)) return;
    TakePupil(later, willing);
    later.Push(TocShouTuAnswer{.tudiID = id,
                               .shifuID = later.player.role->ActorID,
                               .tudiName = willing.props->ActorName,
                               .shifuName = later.player.props->ActorName,
                               .bAgree = true,
                               .bSuccess = true});
  });
}

// The player accepts or declines the offer of a master to teach him.
void AcceptMaster(Visit& visit, const TosShouTuAnswer& ask, TocShouTuAnswer&) {
  if (!ask.bAgree) return;
  if (HasMaster(visit.player)) throw Refusal{RET_SHITU_HAVESHIFU};
  if (!CanBePupil(visit.player)) throw Refusal{RET_SHITU_LEVELLIMITCANNOTBAISHI};
  const Player& master = visit.PlayerWith(ask.shifuID);
  if (!CanBeMaster(master)) throw Refusal{RET_SHITU_LEVELLIMITCANNOTBEBAISHIANSWER};
  BeginSchool(visit.server, visit.player, master);
  Proclaim(visit.server, Announcement::NewPupil,
           {visit.player.props->ActorName, master.props->ActorName});
  SendMasterAndPupils(visit);
}

// A computer-controlled player offers to become the player's master.
void OfferToTeach(Visit& visit, const Player& other) {
  if (!CanBeMaster(other) || !CanBePupil(visit.player) || HasMaster(visit.player)) return;
  visit.Push(TocShouTuRequest{.tudiID = visit.player.role->ActorID,
                              .shifuID = other.role->ActorID,
                              .shifuName = other.props->ActorName,
                              .shifuLv = LevelOf(other),
                              .shifuSex = other.props->SexIndex,
                              .shifuJingJieLv = other.props->JingjieLevel,
                              .bSuccess = true});
}

// Gives a test account a young master, with whom the player has already had some lessons.
void GiveMaster(GameServer& server, Player& player) {
  constexpr int32_t lessons = 20, levelOfOldMasters = lowestLevelOfMasters + 10;
  for (const Player& other : server.Others()) {
    if (!CanBeMaster(other) || LevelOf(other) > levelOfOldMasters) continue;
    BeginSchool(server, player, other);
    player.props->ShiTuValue = lessons * pointsPerLesson;
    return;
  }
}

}  // namespace

// Registers all that the server does about masters and their pupils.
void AnswerMentors(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress == Progress::Pupil) GiveMaster(server, player);
  });
  server.AtNewDay([&server](Player& player) { BeginDay(server, player); });
  server.AtLogin([&server](Visit& visit) {
    Renew(server, SchoolOf(visit.player).tudiInfo);
    LetGraduatesGo(visit);
    SendMasterAndPupils(visit);
    visit.PushProps({VQPROPTYPE_SHIDE, VQPROPTYPE_LEIJISHIDE, VQPROPTYPE_TAOLIVALUE,
                     VQPROPTYPE_SHITUVALUE, VQPROPTYPE_SHITUMOBAITIMES, VQPROPTYPE_SHITUCHUSHIBOSS,
                     VQPROPTYPE_SHITUBOSSINDEX});
  });
  server.On(AskPupil);
  server.On(AcceptMaster);
  // What the player can tell a computer-controlled one: "take a pupil" or "boss".
  WhenTold("收徒", OfferToTeach);
  WhenTold("首领", HelpPupil);
  server.On(LookAt);
  server.On(LeaveOrDismiss);
  server.On(Learn);
  server.On(Graduate);
  server.On(RaiseBoss);
  // If this function refuses, the server tells the client that such a fight won't begin.
  server.On(VQCommonFightFail_ShiTuBoss, FightBoss);
}
