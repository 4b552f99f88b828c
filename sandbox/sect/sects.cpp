#include "sandbox/sect/sects.h"

#include <algorithm>

#include "config/csvmanager.h"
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

MESSAGE(Membership, REP(1, met), REP(2, open), REP(3, passed), OPT(4, hasJoinedToday),
        REP(5, pavilion));

namespace {

enum Pair {
  SalaryTaken = Paired::menPaiFenglu,
  BossTimes = Paired::menpaiBossTimes,
  JoinedAt = Paired::joinMenpaiTimes,
  MadeFirst = Paired::dazaoleihen,
  MadeSecond = Paired::dazaoTianMoPan,
  MadeThird = Paired::dazaoZhanxianFeiDao
};

constexpr int32_t hour = 3600;

// All sects. Each of them is created when it is first needed.
struct Sects : wire::Message {
  std::vector<MenPaiInfo> all;
  static const wire::Schema schema;
};
MESSAGE(Sects, REP(1, all));

// --- Disciples: members who aren't players ---

constexpr int32_t firstDisciple = 8'000'000, mostDisciples = 100;  // of each sect
constexpr const char* disciples[] = {"木头", "石阶",   "阿满", "守一", "半瓢", "青蒿",
                                     "晚来", "不知年", "老井", "听雨", "三更", "望北",
                                     "小寒", "归鹤",   "无锋", "扫雪"};
constexpr int32_t posts[] = {
    Post::highElder,      Post::deputy,         Post::elder,         Post::elder,
    Post::guest,          Post::protector,      Post::protector,     Post::chosenDisciple,
    Post::chosenDisciple, Post::chosenDisciple, Post::steward,       Post::innerDisciple,
    Post::innerDisciple,  Post::outerDisciple,  Post::outerDisciple, Post::handyman};

// A disciple is a computer-controlled member of a sect. Creates one as a copy of another
// computer-controlled player. His name and his absences are made up from his id, so that they stay
// the same.
Player DiscipleWith(GameServer& server, int32_t id) {
  constexpr int32_t tooStrongToCopy = 6;  // the first of server.Others()
  const int32_t sect = (id - firstDisciple) / mostDisciples;
  const int32_t number = (id - firstDisciple) % mostDisciples;
  if (number >= std::ssize(posts)) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  const std::vector<Player>& others = server.Others();
  Player disciple = others[std::min(size_t(tooStrongToCopy + number), others.size() - 1)];
  disciple.role->ActorID = id;
  ActorProps& props = *disciple.props;
  props.ActorName = disciples[size_t(number * 7 + sect) % std::size(disciples)];
  props.MenpaiId = sect;
  props.MenpaiJobIndex = posts[number];
  // Every third hour he seems to be offline, so that he looks like a real player.
  const int64_t hours = server.now() / hour + id * 5;
  const bool isAway = hours % 3 == 0;
  const int64_t awayFor = (hours % 7 + 1) * hour / 2;
  disciple.lastSeen = isAway ? int32_t(server.now() - awayFor) : 0;
  return disciple;
}

// Returns what the list of members says about a player. Computer-controlled players have earned no
// prestige (weiwang), so theirs is made up from their office and id.
MenPaiMemberInfo ToMember(const GameServer& server, const Player& player) {
  auto info = About<MenPaiMemberInfo>(player);
  info.type = player.props->MenpaiJobIndex;
  info.isNpc = IsDisciple(info.id);
  const int32_t minutesAgo = info.id % 50;
  info.time = int32_t(server.now()) - minutesAgo * 60;
  const bool isReal = IsPlayed(info.id) && !info.isNpc;
  if (isReal || info.menpaiweiwang) return info;
  const MenpaiJobData& post = PostOf(server, info.type);
  info.menpaiweiwang = std::max(post.weiwang, 200 * post.index) + info.id % 90;
  return info;
}

// --- What belongs to a sect ---

constexpr const char* notices[] = {"后山竹笋可以挖，不可以连根挖。", "早课改到辰时，掌门起不来。",
                                   "食堂今日加菜，先到先得。", "近日山门多雾，御剑请走右侧。"};

// Creates a sect. Its levels and stores are made up from its id, so that no two sects are alike.
MenPaiInfo NewSect(GameServer& server, int32_t id) {
  const MenpaiData* row = server.tables.menpaiData.Find(id);
  if (!row) throw Refusal{RET_MENPAI_CANNOTFIND};
  MenPaiInfo sect{.id = id};
  for (int32_t type = VQMenPaiLevelInfoType_Skill; type <= VQMenPaiLevelInfoType_HouShan; ++type)
    sect.lvs.push_back({.type = CmdMenPaiLevelInfoType(type),
                        .lv = 1 + (id + type) % 4,
                        .exp = 120 * ((id + type) % 9)});
  const auto addStores = [&](CmdMenPaiSourceType first, CmdMenPaiSourceType last) {
    for (int32_t type = first; type <= last; ++type)
      sect.sources.push_back({.type = CmdMenPaiSourceType(type), .value = 60 + id * type % 140});
  };
  addStores(VQMenPaiSourceType_liangshi, VQMenPaiSourceType_chenlu);    // raw materials
  addStores(VQMenPaiSourceType_fanghudu, VQMenPaiSourceType_fengludu);  // what is made of them
  sect.miku = MenPaiMiKuInfo{};
  sect.gonggao = notices[size_t(id) % std::size(notices)];
  sect.gonggaongfabuer = row->zushi;
  for (const Player& other : server.Others())
    if (other.props->MenpaiId == id) sect.members.push_back(ToMember(server, other));
  const int32_t firstOfSect = firstDisciple + id * mostDisciples;
  for (int32_t number = 0; number < std::ssize(posts); ++number)
    sect.members.push_back(ToMember(server, DiscipleWith(server, firstOfSect + number)));
  return sect;
}

// Starts a sect's new day with new tasks and with resources from its members.
void BeginDay(const GameServer& server, MenPaiInfo& sect) {
  const int32_t now = int32_t(server.now());
  const bool isNew = sect.tasks.empty();
  if (!isNew && sect.tasks[0].endtime > now) return;
  if (!isNew) {
    constexpr int64_t madeADay = 20, fullStore = 200;
    const int daysPassed = DayOf(now) + 1 - DayOf(sect.tasks[0].endtime);
    for (SourceInfo& store : sect.sources)
      if (store.value < fullStore)
        store.value = std::min(store.value + madeADay * daysPassed, fullStore);
  }
  sect.tasks.clear();
  for (const auto [id, task] : server.tables.taskData) {
    if (task->type != TaskType::MenpaiFabu) continue;
    const int32_t howOften = 5 + id % 7;  // how many members can take the task
    sect.tasks.push_back({.id = id,
                          .count = howOften,
                          .name = task->name,
                          .endtime = int32_t(DawnOf(DayOf(now) + 1))});
  }
}

// --- How a player meets sects ---

// Returns whether the player fulfills one of the conditions under which a sect invites him.
bool Fulfills(const Player& player, MenpaiJoinType condition, int32_t value) {
  const ActorProps& props = *player.props;
  switch (condition) {
    using enum MenpaiJoinType;
    case Level:
      return player.chars.at(0).mainData->lv >= value;
    case MapWin:
      return props.MaxMapID > value;
    case SexChoose:
      return props.SexIndex == value - 1;  // the table counts from 1
    case JingjieLevel:
      return props.JingjieLevel >= value;
    case LianhuaValue:
      return props.LianhuaValue >= value;
    case Mobai:
      return false;  // hidden sects open only to a player who says a secret word
    default: {
      constexpr int32_t levelForOthers = 40;  // in place of conditions that aren't known here
      return player.chars.at(0).mainData->lv >= levelForOthers;
    }
  }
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

// The player meets a sect when he fulfills its conditions, such as a certain level. Saves the sects
// that he meets now, and returns their ids.
std::vector<int32_t> MeetMore(const CsvManager& tables, Player& player) {
  Membership& own = player.Of<Membership>();
  std::vector<int32_t> found;
  for (const auto [id, sect] : tables.menpaiData) {
    if (std::ranges::count(own.met, id) || !CanMeet(player, *sect)) continue;
    const bool isFate = sect->addjiyuanTimes > 0;  // a player can meet only some of these sects
    if (isFate && player.props->MenpaiMeetNum >= fatesAtMost) continue;
    if (isFate) ++player.props->MenpaiMeetNum;
    own.met.push_back(id);
    own.open.push_back(id);
    found.push_back(id);
  }
  return found;
}

void TellMet(Visit& visit, const std::vector<int32_t>& found) {
  visit.PushProps({VQPROPTYPE_MENPAIMEETNUM});
  visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = visit.player.Of<Membership>().open});
  visit.Push(TocActiveMenPaiXianYuan{.actives = found});
}

constexpr int32_t beastOfFate = 17, invitationCard = 533, rebirthCard = 539;  // items

// Uses up an item that makes a sect invite the player. With the beast of fate, only a sect whose
// earlier invitation he has declined can invite him.
void Invite(Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
  Membership& own = visit.player.Of<Membership>();
  for (const auto [id, sect] : visit.server.tables.menpaiData) {
    const bool isMet = std::ranges::count(own.met, id) > 0;
    const bool hasInvited = std::ranges::count(own.open, id) > 0;
    const bool isOwn = id == visit.player.props->MenpaiId;
    if (isOwn || hasInvited || id >= firstHiddenSect || !Admits(*sect, visit.player)) continue;
    if (!isMet && ask.configID != invitationCard) continue;
    visit.Take(ask.configID);
    if (!isMet) {
      own.met.push_back(id);
      const bool isFate = sect->addjiyuanTimes > 0;  // a player can meet only some of these sects
      if (isFate) ++visit.player.props->MenpaiMeetNum;
    }
    own.open.push_back(id);
    return TellMet(visit, {id});
  }
  constexpr int32_t nobodyIsLeft = 1642;  // an error code, whose text the client shows
  throw Refusal{nobodyIsLeft};
}

// --- Coming and going ---

void SetPost(Player& player, int32_t sect, int32_t post) {
  player.props->MenpaiId = sect;
  player.props->MenpaiJobIndex = post;
}

void TellSect(Visit& visit) {
  visit.Push(TocUpdateMenPaiInfo{
      .info = AsSeenBy(visit.player, visit.server, visit.player.props->MenpaiId)});
}

// Returns whether the sects hold their contest, on Sundays from two in the afternoon.
bool IsContestOn(const GameServer& server) {
  const DateTime clock = DateTime::InChina(server.now());
  return clock.DayOfWeek() == 0 && clock.hour >= hourOfContest;
}

// Lets an advanced player choose between some sects. At the end of the game, he is a member of the
// first one.
void StartMeetings(const GameServer& server, Player& player, Progress progress) {
  if (progress == Progress::Beginner) return;
  const std::vector<int32_t> sectsToJoin{1001, 1002, 1004, 1005, 1006};
  Membership& own = player.Of<Membership>();
  MeetMore(server.tables, player);
  // `open` are the sects whose invitations he can accept, `met` all that he has ever met.
  own.open = sectsToJoin;
  std::ranges::copy(sectsToJoin, std::back_inserter(own.met));
  player.props->MenpaiMeetNum = 1;
  if (progress == Progress::Middle) return;
  constexpr int32_t month = 30 * 24 * hour;
  SetPost(player, sectsToJoin[0], Post::steward);
  player.props->MenpaiWeiwang += 4200;
  player.props->MenpaiGongxian += 8000;
  player.SetValue(JoinedAt, int32_t(server.now()) - month);
}

// Tells the player about sects that he meets now, and about the beginning or end of their contest.
void LookForNews(Visit& visit) {
  if (visit.player.chars.empty()) return;  // he still has to create a character
  const std::vector<int32_t> found = MeetMore(visit.server.tables, visit.player);
  if (!found.empty()) TellMet(visit, found);
  const int32_t contest = IsContestOn(visit.server);
  if (std::exchange(visit.player.props->MenPaiDaBiFlag, contest) != contest)
    visit.PushProps({VQPROPTYPE_MENPAIDABIFLAG});
}

// Uses an item that makes the world forget the player's fame, good or bad.
void ForgetFame(Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
  constexpr int32_t isUnknown = 1643;  // an error code, whose text the client shows
  int32_t& fame = visit.player.props->MingshengValue;
  if (!fame) throw Refusal{isUnknown};
  visit.Take(rebirthCard);
  fame = 0;
  visit.PushProps({VQPROPTYPE_MINGSHENGVALUE});
}

// If the player writes a secret word in the chat, a hidden sect invites him to join. He can't have
// invitations from two hidden sects at the same time.
void MeetHiddenSect(Visit& visit, const TosRequestMenpaiActive& ask, TocRequestMenpaiActive&) {
  Membership& own = visit.player.Of<Membership>();
  const MenpaiData* sect = visit.server.tables.menpaiData.Find(ask.menpaId);
  const auto isHidden = [](int32_t id) { return id >= firstHiddenSect; };
  if (!sect || !isHidden(sect->id) || std::ranges::any_of(own.open, isHidden))
    throw Refusal{RET_FAIL};
  if (!std::ranges::count(own.met, sect->id)) {
    own.met.push_back(sect->id);
    ++visit.player.props->MenpaiMeetNum;
  }
  own.open.push_back(sect->id);
  TellMet(visit, {sect->id});
}

// Lets the player decline the invitation of a sect. He must pay stones to do this.
void Decline(Visit& visit, const TosActiveMenPaiXianYuan& ask, TocActiveMenPaiXianYuan& reply) {
  Membership& own = visit.player.Of<Membership>();
  const MenpaiData* sect = visit.server.tables.menpaiData.Find(ask.param);
  if (ask.activeType != FateOp::Drop || !sect || sect->addjiyuanTimes < 1 ||
      !std::ranges::count(own.open, sect->id))
    throw Refusal{RET_FAIL};
  visit.Take(Goods::arcaneStone, stonesToDropFate);
  std::erase(own.open, sect->id);
  visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = own.open});
  reply.actives = own.open;
}

// Registers the handlers of what happens before the player joins a sect: he meets it, and gets an
// invitation.
void AnswerMeetings(GameServer& server) {
  server.AtStart(
      [&server](Player& player, Progress progress) { StartMeetings(server, player, progress); });
  server.AfterAnswers(LookForNews);
  server.On(&TosUsePackageItem::configID, beastOfFate, Invite);
  server.On(&TosUsePackageItem::configID, invitationCard, Invite);
  server.On(&TosUsePackageItem::configID, rebirthCard, ForgetFame);
  server.On(MeetHiddenSect);
  server.On(Decline);
}

// The player joins a sect that has invited him. He can do so only once a day.
void Join(Visit& visit, const TosJoinMenPai& ask, TocJoinMenPai&) {
  constexpr int32_t comeAgainTomorrow = 1319;  // an error code, whose text the client shows
  Player& player = visit.player;
  Membership& own = player.Of<Membership>();
  if (player.props->MenpaiId > 0) throw Refusal{RET_MENPAI_YOUHAVEMENPAI};
  if (!std::ranges::count(own.open, ask.menpaiID)) throw Refusal{RET_MENPAI_ACTIVEFIRST};
  if (own.hasJoinedToday) throw Refusal{comeAgainTomorrow};
  if (!Admits(visit.server.tables.menpaiData[ask.menpaiID], player))
    throw Refusal{RET_MENPAI_CANNOTOP};
  own.hasJoinedToday = true;
  SetPost(player, ask.menpaiID, Post::handyman);
  visit.PushProps({VQPROPTYPE_MENPAIID, VQPROPTYPE_MENPAIJOBINDEX});
  visit.SetValue(JoinedAt, int32_t(visit.server.now()));
  TellSect(visit);
}

// Takes a former member's sect tasks away, after he has got the rewards of those that he has
// finished.
void CloseSectTasks(Visit& visit) {
  const CsvManager& tables = visit.server.tables;
  std::vector<int32_t> fromBoard;
  for (const auto [id, task] : tables.taskData)
    if (task->type == TaskType::MenpaiFabu) fromBoard.push_back(id);
  Claim(visit, fromBoard);
  // Tasks from the board stay known if he has been rewarded for them, so that he can't do them
  // again in another sect.
  const auto isOver = [&](const TaskInfo& task) {
    const Task* row = tables.taskData.Find(task.taskID);
    if (!row) return false;
    const bool isRewarded = task.status == VQTASKSTATUS_REWARD;
    return row->type == TaskType::MenpaiJob || (row->type == TaskType::MenpaiFabu && !isRewarded);
  };
  std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
  TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_DEL};
  std::ranges::copy_if(tasks, std::back_inserter(push.tasks), isOver);
  std::erase_if(tasks, isOver);
  if (!push.tasks.empty()) visit.Push(push);
}

// The player leaves his sect and loses his office. He keeps the sect's skills until he learns one
// in another sect's pavilion.
void Leave(Visit& visit, const TosLeaveMenPai&, TocLeaveMenPai&) {
  constexpr int32_t disgrace = 100, none = 0;
  RequireSect(visit);
  SetPost(visit.player, none, none);
  ActorProps& props = *visit.player.props;
  props.MingshengValue -= disgrace;
  props.MenPaiJobChangeID = none;
  DropAffair(visit);
  Membership& own = visit.player.Of<Membership>();
  for (CangJingGeSkillInfo& slot : own.pavilion) slot.skillID = none;
  CloseSectTasks(visit);
  visit.Push(TocUpdateCangJingGeSkills{.infos = own.pavilion});
  visit.PushProps({VQPROPTYPE_MENPAIID, VQPROPTYPE_MENPAIJOBINDEX, VQPROPTYPE_MINGSHENGVALUE,
                   VQPROPTYPE_MENPAIJOBCHANGEID});
}

// Sends the player the members and the notice of his sect. The client asks for nothing else in this
// way.
void TellMembers(Visit& visit, const TosUpdateMenPaiModuleInfo& ask,
                 TocUpdateMenPaiModuleInfo& reply) {
  if (ask.type != VQMenPaiInfoType_Member) throw Refusal{RET_MENPAI_CANNOTOP};
  reply.updateType = VQPACKAGEUPDATETYPE_UPDATE;
  const MenPaiInfo sect = AsSeenBy(visit.player, visit.server, SectOf(visit).id);
  reply.members = sect.members;
  reply.gonggao = sect.gonggao;
  reply.miku = sect.miku;
}

// The player writes the notice of his sect, for which he needs a high office.
void WriteNotice(Visit& visit, const TosIssueMenPaiNotice& ask, TocIssueMenPaiNotice&) {
  constexpr int32_t forStewards = 1685;  // an error code, whose text the client shows
  MenPaiInfo& sect = SectOf(visit);
  if (visit.player.props->MenpaiJobIndex < Post::steward) throw Refusal{forStewards};
  sect.gonggao = ask.notice;
  sect.gonggaongfabuer = visit.player.props->ActorName;
  TellSect(visit);
}

// Shows the player a disciple, which is a computer-controlled member of a sect.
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

// Sends the player all data about his sect at login.
void TellOwnSect(Visit& visit) {
  Player& player = visit.player;
  const Membership& own = player.Of<Membership>();
  player.props->MenPaiDaBiFlag = IsContestOn(visit.server);
  visit.PushProps({VQPROPTYPE_MENPAIMEETNUM, VQPROPTYPE_MENPAISHIWUID, VQPROPTYPE_MENPAIPARMA,
                   VQPROPTYPE_DAZAOQIANKUNSHAN, VQPROPTYPE_DAZAOZHENSHOUZHUO,
                   VQPROPTYPE_DAZAOZHENJIEZHI, VQPROPTYPE_DAZAOZHENWUQI,
                   VQPROPTYPE_MENPAIJOBCHANGEID, VQPROPTYPE_MENPAIDABIFLAG});
  visit.PushValues({SalaryTaken, BossTimes, JoinedAt, MadeFirst, MadeSecond, MadeThird});
  visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = own.open});
  if (player.props->MenpaiId < 1) return;
  TellSect(visit);
  visit.Push(TocUpdateCangJingGeSkills{.infos = own.pavilion});
}

// Registers the handlers of requests about the player's own sect.
void AnswerMembership(GameServer& server) {
  server.AtNewDay([](Player& player) {
    player.Of<Membership>().hasJoinedToday = false;
    player.SetValue(SalaryTaken, 0);
    player.SetValue(BossTimes, 0);
  });
  server.AtLogin(TellOwnSect);
  server.On(ShowSect);
  server.On(Join);
  server.On(Leave);
  server.On(TellMembers);
  server.On(WriteNotice);
  // Disciples are computer-controlled members of a sect. They need this handler, because the usual
  // handler of TosViewOtherInfo doesn't find them.
  const auto isDisciple = [](const TosViewOtherInfo& ask) { return IsDisciple(ask.actorID); };
  server.On(isDisciple, TellOfDisciple);
}

// Lets players duel with disciples, the computer-controlled members of a sect.
void AnswerDuels(GameServer& server) {
  const auto isDisciple = [](const TosPK& ask) { return IsDisciple(ask.targetID); };
  server.On(isDisciple, [&server](Visit& visit, const TosPK& ask, TocPK& reply) {
    reply.fightInfos = server.Duel(visit.player, DiscipleWith(server, ask.targetID));
    visit.Count(TaskManner::DouFaXTimes);
  });
}

// --- The board ---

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
  visit.Push(TocUpdateMenPaiSingleInfo{
      .updateType = VQPACKAGEUPDATETYPE_UPDATE, .type = VQMenPaiInfoType_Task, .tasks = {offer}});
  tasks.push_back({.taskID = ask.taskID, .status = VQTASKSTATUS_ACTIVE});
  visit.Push(TocUpdateTask{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .tasks = {tasks.back()}});
}

int32_t LastSeen(GameServer& server, int32_t member) {
  if (IsDisciple(member)) return DiscipleWith(server, member).lastSeen;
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
  return id >= firstDisciple && id < firstDisciple + sects * mostDisciples;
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
  const bool isOwn = player.props->MenpaiId == id;
  if (isOwn) {
    constexpr int32_t isOnline = 0;
    sect.members.push_back(ToMember(server, player));
    sect.members.back().offlineTime = isOnline;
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
  if (!push.sources.empty()) visit.Push(push);
}

// Takes resources from the player's sect. Throws a Refusal if there aren't enough.
void TakeFromStores(Visit& visit, Stores amounts) {
  MenPaiInfo& sect = SectOf(visit);
  for (auto& [resource, amount] : amounts) {
    if (StoreOf(sect, resource).value < amount) throw Refusal{RET_MENPAI_NOTENOUGHSOURCE};
    amount = -amount;
  }
  AddToStores(visit, amounts);
}

// Only members with a certain office and both privileges may skip the fights in their sect's tower.
bool IsForbiddenTo(const Visit& visit, int32_t tower) {
  const ActorProps& props = *visit.player.props;
  for (const auto [id, ground] : visit.server.tables.jindiData)
    if (ground->challengeID == tower)
      return props.MenpaiId < 1 || props.MenpaiJobIndex < Post::innerDisciple ||
             !props.TiaozhanTequan || !props.KuaisuTiaozhanTequan;
  return false;
}

// Uses up one of the player's daily fights against the boss of his sect.
void SpendSectAttempt(Visit& visit) {
  RequireSect(visit);
  const int32_t joinedAt = visit.ValueOf(JoinedAt);
  const bool isNewMember = visit.server.now() < joinedAt + hoursUntilGuardian * hour;
  if (isNewMember) throw Refusal{RET_MENPAI_CANNOTOP};
  if (visit.ValueOf(BossTimes) >= guardianFightsADay) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  visit.AddToValue(BossTimes);
}

int32_t PayForSectBoss(Visit& visit, int64_t damage) {
  const int32_t merit = MeritFor(damage);
  visit.Gain(VQPROPTYPE_GONGXIAN, merit);
  return merit;
}

// Registers the handlers of all requests about sects.
void AnswerSects(GameServer& server) {
  AnswerMeetings(server);
  AnswerMembership(server);
  AnswerDuels(server);
  server.On(TakeFromBoard);
  AnswerSectPosts(server);
  AnswerAffairs(server);
  AnswerPavilion(server);
  AnswerSectForge(server);
}
