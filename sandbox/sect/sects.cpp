#include "sandbox/sect/sects.h"

#include "config/csvmanager.h"
#include "config/guide.h"
#include "config/menpai.h"
#include "config/taskrows.h"
#include "core/DateTime.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/days.h"
#include "rules/goods.h"
#include "rules/posts.h"
#include "rules/sects.h"
#include "sandbox/pairs.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/social/others.h"
#include "sandbox/social/people.h"

using namespace GameServerMessage;
using namespace QuorinProto;

MESSAGE(Membership, REP(1, met), REP(2, invitations), REP(3, passed), OPT(4, hasJoinedToday),
        REP(5, pavilion));

namespace {

enum Pair {
  SalaryTaken = Paired::menPaiFenglu,
  BossTimes = Paired::menpaiBossTimes,
  JoinedAt = Paired::joinMenpaiTimes
};

constexpr int32_t hour = 3600;

// All sects. Each of them is created when it is first needed.
struct Sects : wire::Message {
  std::vector<MenPaiInfo> all;
  static const wire::Schema schema;
};
MESSAGE(Sects, REP(1, all));

// --- Disciples: members who aren't players ---

constexpr int32_t firstDisciple = 8'000'000, idsPerSect = 100;
constexpr const char* disciples[] = {"木头", "石阶",   "阿满", "守一", "半瓢", "青蒿",
                                     "晚来", "不知年", "老井", "听雨", "三更", "望北",
                                     "小寒", "归鹤",   "无锋", "扫雪"};
constexpr int32_t postsOfDisciples[] = {
    Post::highElder,      Post::deputy,         Post::elder,         Post::elder,
    Post::guest,          Post::protector,      Post::protector,     Post::chosenDisciple,
    Post::chosenDisciple, Post::chosenDisciple, Post::steward,       Post::innerDisciple,
    Post::innerDisciple,  Post::outerDisciple,  Post::outerDisciple, Post::handyman};

// Returns when a disciple was last seen, or 0 if he seems online. Every third hour, he is away.
int32_t DiscipleLastSeen(const GameServer& server, int32_t id) {
  const int64_t hours = server.now() / hour + id * 5;
  const bool isAway = hours % 3 == 0;
  const int64_t awayFor = (hours % 7 + 1) * hour / 2;
  return isAway ? int32_t(server.now() - awayFor) : 0;
}

// Creates a disciple as a copy of another computer-controlled player. His id decides his name.
Player DiscipleWith(GameServer& server, int32_t id) {
  constexpr int32_t tooStrongToCopy = 6;  // the first of server.Others()
  const int32_t sect = (id - firstDisciple) / idsPerSect;
  const int32_t number = (id - firstDisciple) % idsPerSect;
  if (number >= std::ssize(postsOfDisciples)) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  const std::vector<Player>& others = server.Others();
  Player disciple = others[std::min(size_t(tooStrongToCopy + number), others.size() - 1)];
  disciple.role->ActorID = id;
  ActorProps& props = *disciple.props;
  props.ActorName = disciples[size_t(number * 7 + sect) % std::size(disciples)];
  props.MenpaiId = sect;
  props.MenpaiJobIndex = postsOfDisciples[number];
  disciple.lastSeen = DiscipleLastSeen(server, id);
  return disciple;
}

// Makes up the prestige (weiwang) of a computer-controlled member, who hasn't earned any.
int64_t MadeUpPrestige(const GameServer& server, const MenPaiMemberInfo& member) {
  const MenpaiJobData& post = PostOf(server, member.type);
  const int32_t forOffice = std::max(post.weiwang, 200 * post.index);  // some require no prestige
  return forOffice + member.id % 90;
}

// Returns what the list of members says about a player.
MenPaiMemberInfo ToMember(const GameServer& server, const Player& player) {
  auto info = About<MenPaiMemberInfo>(player);
  info.type = player.props->MenpaiJobIndex;
  info.isNpc = IsDisciple(info.id);
  const int32_t minutesAgo = info.id % 50;  // made up: the client only sorts members by this time
  info.time = int32_t(server.now()) - minutesAgo * 60;
  const bool isComputerControlled = info.isNpc || !IsRealPlayer(info.id);
  if (isComputerControlled && !info.menpaiweiwang)
    info.menpaiweiwang = MadeUpPrestige(server, info);
  return info;
}

// --- What belongs to a sect ---

constexpr const char* notices[] = {"后山竹笋可以挖，不可以连根挖。", "早课改到辰时，掌门起不来。",
                                   "食堂今日加菜，先到先得。", "近日山门多雾，御剑请走右侧。"};

// Gives a new sect levels and stores. They are made up from its id, so that no two sects are alike.
void MakeUpWealth(MenPaiInfo& sect) {
  for (int32_t type = VQMenPaiLevelInfoType_Skill; type <= VQMenPaiLevelInfoType_HouShan; ++type)
    sect.lvs.push_back({.type = CmdMenPaiLevelInfoType(type),
                        .lv = 1 + (sect.id + type) % 4,
                        .exp = 120 * ((sect.id + type) % 9)});
  const auto addStores = [&](CmdMenPaiSourceType first, CmdMenPaiSourceType last) {
    for (int32_t type = first; type <= last; ++type)
      sect.sources.push_back(
          {.type = CmdMenPaiSourceType(type), .value = 60 + sect.id * type % 140});
  };
  addStores(VQMenPaiSourceType_liangshi, VQMenPaiSourceType_chenlu);    // raw materials
  addStores(VQMenPaiSourceType_fanghudu, VQMenPaiSourceType_fengludu);  // what is made of them
}

// Creates a sect. At first, all its members are computer-controlled players and disciples.
MenPaiInfo NewSect(GameServer& server, int32_t id) {
  const MenpaiData* row = server.tables.menpaiData.Find(id);
  if (!row) throw Refusal{RET_MENPAI_CANNOTFIND};
  MenPaiInfo sect{.id = id, .miku = MenPaiMiKuInfo{}, .gonggaongfabuer = row->zushi};
  sect.gonggao = notices[size_t(id) % std::size(notices)];
  MakeUpWealth(sect);
  for (const Player& other : server.Others())
    if (other.props->MenpaiId == id) sect.members.push_back(ToMember(server, other));
  const int32_t firstOfSect = firstDisciple + id * idsPerSect;
  for (int32_t number = 0; number < std::ssize(postsOfDisciples); ++number)
    sect.members.push_back(ToMember(server, DiscipleWith(server, firstOfSect + number)));
  return sect;
}

void RefillStores(MenPaiInfo& sect, int days) {
  constexpr int64_t broughtADay = 20, fullStore = 200;
  for (SourceInfo& store : sect.sources)
    if (store.value < fullStore)  // players can bring more than that
      store.value = std::min(store.value + broughtADay * days, fullStore);
}

// Starts a sect's new day with new tasks and with resources from its members.
void BeginDay(const GameServer& server, MenPaiInfo& sect) {
  const int today = DayOf(server.now());
  if (!sect.tasks.empty()) {
    const int lastDay = DayOf(sect.tasks[0].endtime) - 1;  // tasks end with the next day's dawn
    if (today <= lastDay) return;
    RefillStores(sect, today - lastDay);
  }
  sect.tasks.clear();
  for (const auto [id, task] : server.tables.taskData) {
    if (task->type != TaskType::MenpaiFabu) continue;
    const int32_t howOften = 5 + id % 7;  // how many members can take the task: 5 to 11
    sect.tasks.push_back(
        {.id = id, .count = howOften, .name = task->name, .endtime = int32_t(DawnOf(today + 1))});
  }
}

// --- How a player meets, joins and leaves sects ---

// Returns whether the player fulfills one of the conditions under which a sect invites him.
bool Fulfills(const Player& player, MenpaiJoinType condition, int32_t value) {
  using enum MenpaiJoinType;
  const ActorProps& props = *player.props;
  const int32_t level = player.chars.at(0).mainData->lv;
  if (condition == Level) return level >= value;
  if (condition == MapWin) return props.MaxMapID > value;  // he hasn't won the map MaxMapID yet
  if (condition == SexChoose) return props.SexIndex == value - 1;  // the table counts from 1
  if (condition == JingjieLevel) return props.JingjieLevel >= value;
  if (condition == LianhuaValue) return props.LianhuaValue >= value;
  if (condition == Mobai) return false;  // hidden sects invite only a player who says a secret word
  constexpr int32_t levelForOthers = 40;  // this server doesn't check the other conditions
  return level >= levelForOthers;
}

bool CanMeet(const Player& player, const MenpaiData& sect) {
  if (player.chars.at(0).mainData->lv < sect.addLevel) return false;
  for (size_t i = 0; i < sect.joinTypeArray.size(); ++i)
    if (!Fulfills(player, sect.joinTypeArray[i], sect.joinValueArray.at(i))) return false;
  return true;
}

// The client checks the same conditions in SectList.cpp.
bool Admits(const MenpaiData& sect, const Player& player) {
  const int32_t fame = player.props->MingshengValue;
  return player.chars.at(0).mainData->lv >= sect.addLevel &&
         (sect.mingshengType != MingshengType::Greater || fame >= sect.mingshengValue) &&
         (sect.mingshengType != MingshengType::Lower || fame <= sect.mingshengValue);
}

// Fate sects are special ones. In his life, the player can meet only `fatesAtMost` of them.
bool IsFateSect(const MenpaiData& sect) {
  return sect.addjiyuanTimes > 0;
}

// Lets a sect invite the player. With `countsAsFate`, counts their first meeting (MenpaiMeetNum).
void AddInvitation(Player& player, int32_t sect, bool countsAsFate) {
  Membership& own = player.Of<Membership>();
  own.invitations.push_back(sect);
  if (std::ranges::count(own.met, sect)) return;
  own.met.push_back(sect);
  if (countsAsFate) ++player.props->MenpaiMeetNum;
}

// The player meets all sects whose conditions he fulfills now, such as a level. Returns their ids.
std::vector<int32_t> MeetMore(const CsvManager& tables, Player& player) {
  std::vector<int32_t> found;
  for (const auto [id, sect] : tables.menpaiData) {
    const bool isMet = std::ranges::count(player.Of<Membership>().met, id) > 0;
    const bool isOneTooMany = IsFateSect(*sect) && player.props->MenpaiMeetNum >= fatesAtMost;
    if (isMet || isOneTooMany || !CanMeet(player, *sect)) continue;
    AddInvitation(player, id, IsFateSect(*sect));
    found.push_back(id);
  }
  return found;
}

void TellMet(Visit& visit, const std::vector<int32_t>& found) {
  visit.PushProps({VQPROPTYPE_MENPAIMEETNUM});
  visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = visit.player.Of<Membership>().invitations});
  visit.Push(TocActiveMenPaiXianYuan{.actives = found});
}

constexpr int32_t beastOfFate = 17, invitationCard = 533, rebirthCard = 539;  // items

// Returns the first sect that this item can make invite the player, or nullptr. With the beast of
// fate, only a sect whose earlier invitation he has declined can invite him.
const MenpaiData* FindInvitingSect(const Visit& visit, int32_t item) {
  const Membership& own = visit.player.Of<Membership>();
  for (const auto [id, sect] : visit.server.tables.menpaiData) {
    const bool isMet = std::ranges::count(own.met, id) > 0;
    const bool hasInvited = std::ranges::count(own.invitations, id) > 0;
    const bool isOwn = id == visit.player.props->MenpaiId;
    const bool isHidden = id >= firstHiddenSect;  // see MeetHiddenSect
    if (isOwn || isHidden || hasInvited || !Admits(*sect, visit.player)) continue;
    if (isMet || item == invitationCard) return sect;
  }
  return nullptr;
}

// Uses up an item that makes a sect invite the player.
void Invite(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  constexpr int32_t errorNoSectLeft = 1642;
  const MenpaiData* sect = FindInvitingSect(visit, ask.configID);
  if (!sect) throw Refusal{errorNoSectLeft};
  visit.Take(ask.configID);
  AddInvitation(visit.player, sect->id, IsFateSect(*sect));
  TellMet(visit, {sect->id});
}

void SetPost(Player& player, int32_t sect, int32_t post) {
  player.props->MenpaiId = sect;
  player.props->MenpaiJobIndex = post;
}

void TellSect(Visit& visit) {
  visit.Push(TocUpdateMenPaiInfo{
      .info = AsSeenBy(visit.player, visit.server, visit.player.props->MenpaiId)});
}

// Runs `work` on all real players of this sect who are online.
void WithMembersOf(const MenPaiInfo& sect, GameServer& server,
                   const std::function<void(Visit&)>& work) {
  server.WithEveryoneOnline([&](Visit& his) {
    if (his.player.props->MenpaiId == sect.id) work(his);
  });
}

bool IsContestOn(const GameServer& server) {
  const DateTime clock = DateTime::InChina(server.now());
  return clock.DayOfWeek() == 0 && clock.hour >= hourOfContest;
}

// Makes a player a steward of this sect, as if he had joined it a month ago.
void MakeSteward(const GameServer& server, Player& player, int32_t sect) {
  constexpr int32_t prestige = 4200, contributions = 8000, month = 30 * 24 * hour;
  SetPost(player, sect, Post::steward);
  player.props->MenpaiWeiwang += prestige;
  player.props->MenpaiGongxian += contributions;
  player.SetValue(JoinedAt, int32_t(server.now()) - month);
}

// A player who starts at an advanced point of the game has met many sects, and some invite him.
void StartMeetings(const GameServer& server, Player& player, Progress progress) {
  if (progress == Progress::Beginner) return;
  constexpr int32_t firstSect = 1001, usualSect = 1002, fateSect = 1004, sectForInfamous = 1005,
                    sectForFamous = 1006;
  Membership& own = player.Of<Membership>();
  MeetMore(server.tables, player);  // so that these sects count as met, and won't invite him
  own.invitations = {firstSect, usualSect, fateSect, sectForInfamous, sectForFamous};
  std::ranges::copy(own.invitations, std::back_inserter(own.met));
  player.props->MenpaiMeetNum = 1;  // how many fate sects have invited him
  if (progress != Progress::Middle) MakeSteward(server, player, firstSect);
}

// Returns whether the player has come far enough to open the page of the sects.
bool HasPageOfSects(const Visit& visit) {
  constexpr int32_t pageOfSects = 42;  // its id in the table of what opens when
  const int32_t mapThatOpensIt = visit.server.tables.dic_deblockindata[pageOfSects].param1;
  return visit.player.props->MaxMapID >= mapThatOpensIt;
}

// Tells the player about sects that he meets now, and about the beginning or end of their contest.
void LookForNews(Visit& visit) {
  if (visit.player.chars.empty()) return;  // he still has to create a character
  const std::vector<int32_t> found = MeetMore(visit.server.tables, visit.player);
  // Until he can open their page, no toast tells him of their invitations.
  if (!found.empty()) TellMet(visit, HasPageOfSects(visit) ? found : std::vector<int32_t>());
  const int32_t contest = IsContestOn(visit.server);
  if (std::exchange(visit.player.props->MenPaiDaBiFlag, contest) != contest)
    visit.PushProps({VQPROPTYPE_MENPAIDABIFLAG});
}

// Uses an item that makes the world forget the player's fame, good or bad.
void ForgetFame(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  constexpr int32_t errorNoFame = 1643;
  int32_t& fame = visit.player.props->MingshengValue;
  if (!fame) throw Refusal{errorNoFame};
  visit.Take(rebirthCard);
  fame = 0;
  visit.PushProps({VQPROPTYPE_MINGSHENGVALUE});
}

// A secret word in the chat makes a hidden sect invite the player, but only one at a time.
void MeetHiddenSect(Visit& visit, const TosRequestMenpaiActive& ask, TocRequestMenpaiActive&) {
  const std::vector<int32_t>& invitations = visit.player.Of<Membership>().invitations;
  const MenpaiData* sect = visit.server.tables.menpaiData.Find(ask.menpaId);
  const auto isHidden = [](int32_t id) { return id >= firstHiddenSect; };
  if (!sect || !isHidden(sect->id) || std::ranges::any_of(invitations, isHidden))
    throw Refusal{RET_FAIL};
  // In his life, the player can meet only a few special sects (fates), and this is one of them.
  AddInvitation(visit.player, sect->id, /*countsAsFate=*/true);
  TellMet(visit, {sect->id});
}

// Lets the player decline the invitation of a fate sect, a special one. He must pay stones for it.
void Decline(Visit& visit, const TosActiveMenPaiXianYuan& ask, TocActiveMenPaiXianYuan& reply) {
  std::vector<int32_t>& invitations = visit.player.Of<Membership>().invitations;
  const MenpaiData* sect = visit.server.tables.menpaiData.Find(ask.param);
  const bool hasInvited = sect && std::ranges::count(invitations, sect->id) > 0;
  if (ask.activeType != FateOp::Drop || !hasInvited || !IsFateSect(*sect)) throw Refusal{RET_FAIL};
  visit.Take(Goods::arcaneStone, stonesToDropFate);
  std::erase(invitations, sect->id);
  visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = invitations});
  reply.actives = invitations;
}

// The player joins a sect that has invited him. He can do so only once a day.
void Join(Visit& visit, const TosJoinMenPai& ask, TocJoinMenPai&) {
  constexpr int32_t errorOnlyOnceADay = 1319;
  Player& player = visit.player;
  Membership& own = player.Of<Membership>();
  if (player.props->MenpaiId > 0) throw Refusal{RET_MENPAI_YOUHAVEMENPAI};
  if (!std::ranges::count(own.invitations, ask.menpaiID)) throw Refusal{RET_MENPAI_ACTIVEFIRST};
  if (own.hasJoinedToday) throw Refusal{errorOnlyOnceADay};
  if (!Admits(visit.server.tables.menpaiData[ask.menpaiID], player))
    throw Refusal{RET_MENPAI_CANNOTOP};
  own.hasJoinedToday = true;
  SetPost(player, ask.menpaiID, Post::handyman);
  visit.PushProps({VQPROPTYPE_MENPAIID, VQPROPTYPE_MENPAIJOBINDEX});
  visit.SetValue(JoinedAt, int32_t(visit.server.now()));
  TellSect(visit);
}

// Returns whether a player who leaves his sect loses this task.
bool IsLostWithSect(const CsvManager& tables, const TaskInfo& task) {
  const Task* row = tables.taskData.Find(task.taskID);
  if (!row) return false;
  // Rewarded tasks from the board stay known, so that he can't do them again in another sect.
  if (row->type == TaskType::MenpaiFabu) return task.status != VQTASKSTATUS_REWARD;
  return row->type == TaskType::MenpaiJob;  // a task for an office in the sect
}

// Rewards a former member's finished tasks from the sect's board, and takes his sect tasks away.
void CloseSectTasks(Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  std::vector<int32_t> fromBoard;
  for (const auto [id, task] : tables.taskData)
    if (task->type == TaskType::MenpaiFabu) fromBoard.push_back(id);
  Claim(visit, fromBoard);
  const auto mustGo = [&](const TaskInfo& task) { return IsLostWithSect(tables, task); };
  std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
  TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_DEL};
  std::ranges::copy_if(tasks, std::back_inserter(push.tasks), mustGo);
  std::erase_if(tasks, mustGo);
  if (!push.tasks.empty()) visit.Push(push);
}

// The player leaves his sect, which costs him his office and some fame. The slots for the sect's
// skills become empty, but he can use the skills until he learns one in another sect's pavilion.
void Leave(Visit& visit, const TosLeaveMenPai&, TocLeaveMenPai&) {
  constexpr int32_t lostFame = 100;
  RequireSect(visit);
  SetPost(visit.player, /*sect=*/0, /*post=*/0);
  ActorProps& props = *visit.player.props;
  props.MingshengValue -= lostFame;
  props.MenPaiJobChangeID = 0;
  DropAffair(visit);
  Membership& own = visit.player.Of<Membership>();
  for (CangJingGeSkillInfo& slot : own.pavilion) slot.skillID = 0;
  CloseSectTasks(visit);
  visit.Push(TocUpdateCangJingGeSkills{.infos = own.pavilion});
  visit.PushProps({VQPROPTYPE_MENPAIID, VQPROPTYPE_MENPAIJOBINDEX, VQPROPTYPE_MINGSHENGVALUE,
                   VQPROPTYPE_MENPAIJOBCHANGEID});
}

// Sends the members, notice and vault of the player's sect. The client asks for no other part.
void TellMembers(Visit& visit, const TosUpdateMenPaiModuleInfo& ask,
                 TocUpdateMenPaiModuleInfo& reply) {
  if (ask.type != VQMenPaiInfoType_Member) throw Refusal{RET_MENPAI_CANNOTOP};
  reply.updateType = VQPACKAGEUPDATETYPE_UPDATE;
  const MenPaiInfo sect = AsSeenBy(visit.player, visit.server, SectOf(visit).id);
  reply.members = sect.members;
  reply.gonggao = sect.gonggao;
  reply.miku = sect.miku;
}

void WriteNotice(Visit& visit, const TosIssueMenPaiNotice& ask, TocIssueMenPaiNotice&) {
  constexpr int32_t errorOfficeTooLow = 1685;
  MenPaiInfo& sect = SectOf(visit);
  if (visit.player.props->MenpaiJobIndex < Post::steward) throw Refusal{errorOfficeTooLow};
  sect.gonggao = ask.notice;
  sect.gonggaongfabuer = visit.player.props->ActorName;
  WithMembersOf(sect, visit.server, TellSect);
}

void TellOfDisciple(Visit& visit, const TosViewOtherInfo& ask, TocViewOtherInfo& reply) {
  const Player disciple = DiscipleWith(visit.server, ask.actorID);
  ViewOtherInfo& info = reply.info.Make();
  info.mainInfo = About<ViewOtherMainInfo>(disciple);
  info.mainInfo->menpaidiwei = PostIn(visit.server, disciple);
  for (const CharTotalData& character : disciple.chars)
    if (character.mainData->pos > 0) info.battleChars.push_back(character);
}

void ShowSect(Visit& visit, const TosViewOtherMenPaiInfo& ask, TocViewOtherMenPaiInfo& reply) {
  reply.info = AsSeenBy(visit.player, visit.server, ask.menpaiID);
}

void TellOwnSect(Visit& visit) {
  Player& player = visit.player;
  const Membership& own = player.Of<Membership>();
  player.props->MenPaiDaBiFlag = IsContestOn(visit.server);
  visit.PushProps({VQPROPTYPE_MENPAIMEETNUM, VQPROPTYPE_MENPAISHIWUID, VQPROPTYPE_MENPAIPARMA,
                   VQPROPTYPE_DAZAOQIANKUNSHAN, VQPROPTYPE_DAZAOZHENSHOUZHUO,
                   VQPROPTYPE_DAZAOZHENJIEZHI, VQPROPTYPE_DAZAOZHENWUQI,
                   VQPROPTYPE_MENPAIJOBCHANGEID, VQPROPTYPE_MENPAIDABIFLAG});
  visit.PushValues({SalaryTaken, BossTimes, JoinedAt, Paired::dazaoleihen, Paired::dazaoTianMoPan,
                    Paired::dazaoZhanxianFeiDao});
  visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = own.invitations});
  if (player.props->MenpaiId < 1) return;
  TellSect(visit);
  visit.Push(TocUpdateCangJingGeSkills{.infos = own.pavilion});
}

void DuelWithDisciple(Visit& visit, const TosPK& ask, TocPK& reply) {
  reply.fightInfos = visit.server.Duel(visit.player, DiscipleWith(visit.server, ask.targetID));
  visit.Count(TaskManner::DouFaXTimes);
}

// The player takes a task from the board of his sect. Each can be taken only a few times.
void TakeFromBoard(Visit& visit, const TosReceiveMenPaiTask& ask, TocReceiveMenPaiTask&) {
  MenPaiInfo& sect = SectOf(visit);
  MenPaiTaskInfo& offer =
      Find(sect.tasks, &MenPaiTaskInfo::id, ask.taskID, RET_MENPAI_NOTHAVEMENPAITASKID);
  std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
  if (std::ranges::count(tasks, ask.taskID, &TaskInfo::taskID))
    throw Refusal{RET_MENPAI_YOUHAVERECVTASKID};
  if (offer.count < 1) throw Refusal{RET_MENPAI_CANNOTRECVTASK};
  const auto isOfSect = [&](const TaskInfo& task) {
    const Task* row = visit.server.tables.taskData.Find(task.taskID);
    return row && row->type == TaskType::MenpaiFabu;
  };
  if (std::ranges::count_if(tasks, isOfSect) >= tasksFromBoard)
    throw Refusal{RET_MENPAI_MENPAITASKMAXNUMLIMIT};
  --offer.count;
  const TocUpdateMenPaiSingleInfo push{
      .updateType = VQPACKAGEUPDATETYPE_UPDATE, .type = VQMenPaiInfoType_Task, .tasks = {offer}};
  WithMembersOf(sect, visit.server, [&](Visit& his) { his.Push(push); });
  tasks.push_back({.taskID = ask.taskID, .status = VQTASKSTATUS_ACTIVE});
  TellTasks(visit, {tasks.back()});
}

int32_t LastSeen(GameServer& server, int32_t member) {
  if (IsDisciple(member)) return DiscipleLastSeen(server, member);
  for (const Player& other : server.Others())
    if (other.role->ActorID == member) return other.lastSeen;
  return 0;
}

SourceInfo& StoreOf(MenPaiInfo& sect, int32_t resource) {
  return Find(sect.sources, &SourceInfo::type, CmdMenPaiSourceType(resource),
              RET_MENPAI_NOTENOUGHSOURCE);
}

}  // namespace

bool IsDisciple(int32_t id) {
  constexpr int32_t sects = 2000;
  return id >= firstDisciple && id < firstDisciple + sects * idsPerSect;
}

MenPaiInfo& SectWith(GameServer& server, int32_t id) {
  std::vector<MenPaiInfo>& sects = server.World().Of<Sects>().all;
  auto sect = std::ranges::find(sects, id, &MenPaiInfo::id);
  if (sect == sects.end()) sect = sects.insert(sect, NewSect(server, id));
  BeginDay(server, *sect);
  return *sect;
}

MenPaiInfo& SectOf(Visit& visit) {
  RequireSect(visit);
  return SectWith(visit.server, visit.player.props->MenpaiId);
}

void RequireSect(const Visit& visit) {
  if (visit.player.props->MenpaiId < 1) throw Refusal{RET_MENPAI_YOUHAVENOMENPAI};
}

// Returns a sect with the present state of its members. The player comes last if he is one of them.
MenPaiInfo AsSeenBy(const Player& player, GameServer& server, int32_t id) {
  MenPaiInfo sect = SectWith(server, id);
  for (MenPaiMemberInfo& member : sect.members) member.offlineTime = LastSeen(server, member.id);
  if (player.props->MenpaiId == id) {
    sect.members.push_back(ToMember(server, player));
    sect.members.back().offlineTime = 0;  // he is online
  }
  sect.menpaiMemNums = int32_t(sect.members.size());
  return sect;
}

int32_t PostIn(GameServer& server, const Player& member) {
  const ActorProps& props = *member.props;
  if (props.MenpaiId > 0)
    for (const MenPaiMemberInfo& known : SectWith(server, props.MenpaiId).members)
      if (known.id == member.role->ActorID) return known.type;
  return props.MenpaiJobIndex;
}

Player MemberWith(Visit& visit, int32_t id) {
  return IsDisciple(id) ? DiscipleWith(visit.server, id) : visit.PlayerWith(id);
}

const MenpaiJobData& PostOf(const GameServer& server, int32_t id) {
  const MenpaiJobData* post = server.tables.menpaiJobData.Find(id);
  if (!post) throw Refusal{RET_MENPAIJOB_CANNOTFINDJOB};
  return *post;
}

// Adds resources to the stores of the player's sect. Negative amounts are taken away.
void AddToStores(Visit& visit, const Stores& amounts) {
  MenPaiInfo& sect = SectOf(visit);
  TocUpdateMenPaiSingleInfo push{.updateType = VQPACKAGEUPDATETYPE_UPDATE,
                                 .type = VQMenPaiInfoType_Source};
  for (const auto& [resource, amount] : amounts) {
    SourceInfo& store = StoreOf(sect, resource);
    store.value += amount;
    push.sources.push_back(store);
  }
  if (push.sources.empty()) return;
  WithMembersOf(sect, visit.server, [&](Visit& his) { his.Push(push); });
}

void TakeFromStores(Visit& visit, Stores amounts) {
  MenPaiInfo& sect = SectOf(visit);
  for (auto& [resource, amount] : amounts) {
    if (StoreOf(sect, resource).value < amount) throw Refusal{RET_MENPAI_NOTENOUGHSOURCE};
    amount = -amount;
  }
  AddToStores(visit, amounts);
}

// In a sect's tower, only members with a certain office and both privileges may skip fights.
bool MayNotSkipFights(const Visit& visit, int32_t tower) {
  const ActorProps& props = *visit.player.props;
  const bool hasOffice = props.MenpaiId > 0 && props.MenpaiJobIndex >= Post::innerDisciple;
  const bool hasPrivileges = props.TiaozhanTequan && props.KuaisuTiaozhanTequan;
  for (const auto [id, sectGround] : visit.server.tables.jindiData)
    if (sectGround->challengeID == tower) return !(hasOffice && hasPrivileges);
  return false;
}

// Uses up one of the player's daily fights against the boss of his sect.
void SpendSectAttempt(Visit& visit) {
  RequireSect(visit);
  const int32_t openFrom = visit.ValueOf(JoinedAt) + hoursUntilGuardian * hour;
  if (visit.server.now() < openFrom) throw Refusal{RET_MENPAI_CANNOTOP};
  if (visit.ValueOf(BossTimes) >= guardianFightsADay) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  visit.AddToValue(BossTimes);
}

int32_t PayForSectBoss(Visit& visit, int64_t damage) {
  const int32_t merit = MeritFor(damage);
  visit.Gain(VQPROPTYPE_GONGXIAN, merit);
  return merit;
}

void AnswerSects(GameServer& server) {
  server.AtStart(
      [&server](Player& player, Progress progress) { StartMeetings(server, player, progress); });
  server.AtNewDay([](Player& player) {
    player.Of<Membership>().hasJoinedToday = false;
    player.SetValue(SalaryTaken, 0);
    player.SetValue(BossTimes, 0);
  });
  server.AtLogin(TellOwnSect);
  server.AfterAnswers(LookForNews);
  // Before the player joins a sect, it must invite him. Some ask for a certain fame, good or bad.
  server.On(&TosUsePackageItem::configID, beastOfFate, Invite);
  server.On(&TosUsePackageItem::configID, invitationCard, Invite);
  server.On(&TosUsePackageItem::configID, rebirthCard, ForgetFame);
  server.On(MeetHiddenSect);
  server.On(Decline);
  server.On(Join);
  server.On(Leave);
  server.On(ShowSect);
  server.On(TellMembers);
  server.On(WriteNotice);
  server.On(TakeFromBoard);
  AnswerSectWork(server);
  // The usual handlers of these requests don't find disciples, who aren't real players.
  server.On([](const TosViewOtherInfo& ask) { return IsDisciple(ask.actorID); }, TellOfDisciple);
  server.On([](const TosPK& ask) { return IsDisciple(ask.targetID); }, DuelWithDisciple);
}
