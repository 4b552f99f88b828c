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

constexpr int32_t firstDisciple = 8'000'000, mostDisciples = 100;
constexpr const char* disciples[] = {"木头", "石阶",   "阿满", "守一", "半瓢", "青蒿",
                                     "晚来", "不知年", "老井", "听雨", "三更", "望北",
                                     "小寒", "归鹤",   "无锋", "扫雪"};
constexpr int32_t posts[] = {
    Post::highElder,      Post::deputy,         Post::elder,         Post::elder,
    Post::guest,          Post::protector,      Post::protector,     Post::chosenDisciple,
    Post::chosenDisciple, Post::chosenDisciple, Post::steward,       Post::innerDisciple,
    Post::innerDisciple,  Post::outerDisciple,  Post::outerDisciple, Post::handyman};

// A disciple is a computer-controlled member of a sect. Creates one as a copy of another
// computer-controlled player.
Player DiscipleWith(GameServer& server, int32_t id) {
  const int32_t sect = (id - firstDisciple) / mostDisciples, number = id % mostDisciples;
  const std::vector<Player>& others = server.Others();
  if (number >= std::ssize(posts)) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  Player disciple = others[std::min<size_t>(size_t(number) + 6, others.size() - 1)];
  disciple.role->ActorID = id;
  ActorProps& props = *disciple.props;
  const size_t name = size_t(number * 7 + sect) % std::size(disciples);
  props.ActorName = disciples[name];
  props.MenpaiId = sect;
  props.MenpaiJobIndex = posts[number];
  // This member is controlled by the computer. He seems to be offline for a third of the time, so
  // that he looks like a real player.
  const int64_t shift = server.now() / hour + id * 5;
  disciple.lastSeen = shift % 3 == 0 ? int32_t(server.now() - (shift % 7 + 1) * hour / 2) : 0;
  return disciple;
}

MenPaiMemberInfo ToMember(const GameServer& server, const Player& player) {
  auto info = About<MenPaiMemberInfo>(player);
  info.type = player.props->MenpaiJobIndex;
  info.isNpc = IsDisciple(info.id);
  info.time = int32_t(server.now()) - info.id % 50 * 60;
  const MenpaiJobData& post = PostOf(server, info.type);
  if (!info.menpaiweiwang)
    info.menpaiweiwang = std::max(post.weiwang, 200 * post.index) + info.id % 90;
  return info;
}

// --- What belongs to a sect ---

constexpr const char* notices[] = {"后山竹笋可以挖，不可以连根挖。", "早课改到辰时，掌门起不来。",
                                   "食堂今日加菜，先到先得。", "近日山门多雾，御剑请走右侧。"};

MenPaiInfo NewSect(GameServer& server, int32_t id) {
  const MenpaiData* row = server.tables.menpaiData.Find(id);
  if (!row) throw Refusal{RET_MENPAI_CANNOTFIND};
  MenPaiInfo sect{.id = id};
  for (int32_t type = VQMenPaiLevelInfoType_Skill; type <= VQMenPaiLevelInfoType_HouShan; ++type)
    sect.lvs.push_back({.type = CmdMenPaiLevelInfoType(type),
                        .lv = 1 + (id + type) % 4,
                        .exp = 120 * ((id + type) % 9)});
  for (int32_t type = VQMenPaiSourceType_liangshi; type <= VQMenPaiSourceType_fengludu; ++type)
    if (type <= VQMenPaiSourceType_chenlu || type >= VQMenPaiSourceType_fanghudu)
      sect.sources.push_back({.type = CmdMenPaiSourceType(type), .value = 60 + id * type % 140});
  sect.miku = MenPaiMiKuInfo{};
  sect.gonggao = notices[size_t(id) % std::size(notices)];
  sect.gonggaongfabuer = row->zushi;
  for (const Player& other : server.Others())
    if (other.props->MenpaiId == id) sect.members.push_back(ToMember(server, other));
  for (int32_t number = 0; number < std::ssize(posts); ++number)
    sect.members.push_back(
        ToMember(server, DiscipleWith(server, firstDisciple + id * mostDisciples + number)));
  return sect;
}

// Starts a sect's new day with new tasks and with resources from its members.
void BeginDay(const GameServer& server, MenPaiInfo& sect) {
  const int32_t now = int32_t(server.now());
  if (!sect.tasks.empty() && sect.tasks[0].endtime > now) return;
  const int32_t end = int32_t(DawnOf(DayOf(now) + 1));
  constexpr int64_t madeADay = 20, fullStore = 200;
  if (!sect.tasks.empty()) {
    const int64_t made = madeADay * (DayOf(now) + 1 - DayOf(sect.tasks[0].endtime));
    for (SourceInfo& store : sect.sources)
      if (store.value < fullStore) store.value = std::min(store.value + made, fullStore);
  }
  sect.tasks.clear();
  for (const auto [id, task] : server.tables.taskData)
    if (task->type == TaskType::MenpaiFabu)
      sect.tasks.push_back(
          {.id = id, .count = 5 + id % 7, .name = task->name, .type = 1, .endtime = end});
}

// --- How a player meets sects ---

bool Pleases(const Player& player, MenpaiJoinType condition, int32_t value) {
  const ActorProps& props = *player.props;
  switch (condition) {
    using enum MenpaiJoinType;
    case Level:
      return player.chars.at(0).mainData->lv >= value;
    case MapWin:
      return props.MaxMapID > value;
    case SexChoose:
      return props.SexIndex == value - 1;
    case JingjieLevel:
      return props.JingjieLevel >= value;
    case LianhuaValue:
      return props.LianhuaValue >= value;
    case Mobai:
      return false;  // hidden sects open only to a player who says a secret word
    default:
      return player.chars.at(0).mainData->lv >= 40;  // conditions that aren't known here
  }
}

bool CanMeet(const Player& player, const MenpaiData& sect) {
  if (player.chars.at(0).mainData->lv < sect.addLevel) return false;
  for (size_t i = 0; i < sect.joinTypeArray.size(); ++i)
    if (!Pleases(player, sect.joinTypeArray[i], sect.joinValueArray.at(i))) return false;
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
    const bool isFate = sect->addjiyuanTimes > 0;
    if (std::ranges::count(own.met, id) || !CanMeet(player, *sect) ||
        (isFate && player.props->MenpaiMeetNum >= fatesAtMost))
      continue;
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

// Uses up an item that makes a sect invite the player. If `alsoNew` is false, only a sect whose
// earlier invitation he has declined can invite him.
void Invite(Visit& visit, int32_t card, bool alsoNew) {
  Membership& own = visit.player.Of<Membership>();
  for (const auto [id, sect] : visit.server.tables.menpaiData) {
    const bool isMet = std::ranges::count(own.met, id) > 0;
    if (id >= firstHiddenSect || id == visit.player.props->MenpaiId ||
        std::ranges::count(own.open, id) || !(isMet || alsoNew) || !Admits(*sect, visit.player))
      continue;
    visit.Take(card);
    if (!isMet) {
      own.met.push_back(id);
      visit.player.props->MenpaiMeetNum += sect->addjiyuanTimes > 0;
    }
    own.open.push_back(id);
    return TellMet(visit, {id});
  }
  constexpr int32_t nobodyIsLeft = 1642;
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

void AnswerMeetings(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.AtStart([&](Player& player, Progress progress) {
    Membership& own = player.Of<Membership>();
    if (progress == Progress::Beginner) return;
    MeetMore(tables, player);  // he has met them, but can join only those below
    own.open = {1001, 1002, 1004, 1005, 1006};
    std::ranges::copy(own.open, std::back_inserter(own.met));
    player.props->MenpaiMeetNum = 1;
    if (progress == Progress::Middle) return;
    SetPost(player, 1001, Post::steward);
    player.props->MenpaiWeiwang += 4200;
    player.props->MenpaiGongxian += 8000;
    player.SetPair(JoinedAt, int32_t(server.now()) - 30 * 24 * hour);
  });
  server.AfterAnswers([&](Visit& visit) {
    if (visit.player.chars.empty()) return;
    if (const auto found = MeetMore(tables, visit.player); !found.empty()) TellMet(visit, found);
    const int32_t contest = IsContestOn(server);
    if (std::exchange(visit.player.props->MenPaiDaBiFlag, contest) != contest)
      visit.PushProps({VQPROPTYPE_MENPAIDABIFLAG});
  });
  constexpr int32_t beastOfFate = 17, invitation = 533, rebirth = 539;
  for (const int32_t card : {beastOfFate, invitation})
    server.On(&TosUsePackageItem::configID, card,
              [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
                Invite(visit, ask.configID, ask.configID == invitation);
              });
  server.On(&TosUsePackageItem::configID, rebirth,
            [](Visit& visit, const TosUsePackageItem&, TocUsePackageItem&) {
              int32_t& fame = visit.player.props->MingshengValue;
              constexpr int32_t isUnknown = 1643;
              if (!fame) throw Refusal{isUnknown};
              visit.Take(rebirth);
              fame = 0;
              visit.PushProps({VQPROPTYPE_MINGSHENGVALUE});
            });
  // If the player writes a secret word in the chat, a hidden sect invites him to join. He can't
  // have invitations from two hidden sects at the same time.
  server.On([&](Visit& visit, const TosRequestMenpaiActive& ask, TocRequestMenpaiActive&) {
    Membership& own = visit.player.Of<Membership>();
    const MenpaiData* sect = tables.menpaiData.Find(ask.menpaId);
    if (!sect || ask.menpaId < firstHiddenSect ||
        std::ranges::any_of(own.open, [](int32_t id) { return id >= firstHiddenSect; }))
      throw Refusal{RET_FAIL};
    if (!std::ranges::count(own.met, sect->id)) {
      own.met.push_back(sect->id);
      ++visit.player.props->MenpaiMeetNum;
    }
    own.open.push_back(sect->id);
    TellMet(visit, {sect->id});
  });
  // Lets the player decline the invitation of a sect. He must pay stones to do this.
  server.On([&](Visit& visit, const TosActiveMenPaiXianYuan& ask, TocActiveMenPaiXianYuan& reply) {
    Membership& own = visit.player.Of<Membership>();
    const MenpaiData* sect = tables.menpaiData.Find(ask.param);
    if (ask.activeType != FateOp::Drop || !sect || sect->addjiyuanTimes < 1 ||
        !std::ranges::count(own.open, sect->id))
      throw Refusal{RET_FAIL};
    visit.Take(Goods::arcaneStone, stonesToDropFate);
    std::erase(own.open, sect->id);
    visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = own.open});
    reply.actives = own.open;
  });
}

void Join(Visit& visit, const TosJoinMenPai& ask, TocJoinMenPai&) {
  constexpr int32_t comeAgainTomorrow = 1319;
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
  visit.SetPair(JoinedAt, int32_t(visit.server.now()));
  TellSect(visit);
}

// The player leaves his sect and loses his office. He keeps the sect's skills until he learns one
// in another sect's pavilion.
void Leave(Visit& visit, const TosLeaveMenPai&, TocLeaveMenPai&) {
  constexpr int32_t disgrace = 100;
  Player& player = visit.player;
  SectOf(visit);
  SetPost(player, 0, 0);
  ActorProps& props = *player.props;
  props.MingshengValue -= disgrace;
  props.MenPaiJobChangeID = 0;
  DropAffair(visit);
  Membership& own = player.Of<Membership>();
  for (CangJingGeSkillInfo& slot : own.pavilion) slot.skillID = 0;
  // Gives the rewards of finished sect tasks now, because former members can't claim them.
  std::vector<int32_t> ofBoard;
  for (const auto [id, task] : visit.server.tables.taskData)
    if (task->type == TaskType::MenpaiFabu) ofBoard.push_back(id);
  Claim(visit, ofBoard);
  // When the player leaves his sect, its tasks are deleted. Tasks from the sect's board
  // (MenpaiFabu) are kept if he has already been rewarded for them, so that he can't do them again
  // in another sect.
  const auto isOver = [&](const TaskInfo& task) {
    const Task* row = visit.server.tables.taskData.Find(task.taskID);
    return row && (row->type == TaskType::MenpaiJob ||
                   (row->type == TaskType::MenpaiFabu && task.status != VQTASKSTATUS_REWARD));
  };
  Tasks& tasks = player.Of<Tasks>();
  TocUpdateTask gone{.Updatetype = VQPACKAGEUPDATETYPE_DEL};
  std::ranges::copy_if(tasks.all, std::back_inserter(gone.tasks), isOver);
  std::erase_if(tasks.all, isOver);
  if (!gone.tasks.empty()) visit.Push(gone);
  visit.Push(TocUpdateCangJingGeSkills{.infos = own.pavilion});
  visit.PushProps({VQPROPTYPE_MENPAIID, VQPROPTYPE_MENPAIJOBINDEX, VQPROPTYPE_MINGSHENGVALUE,
                   VQPROPTYPE_MENPAIJOBCHANGEID});
}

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
  constexpr int32_t forStewards = 1685;
  MenPaiInfo& sect = SectOf(visit);
  if (visit.player.props->MenpaiJobIndex < Post::steward) throw Refusal{forStewards};
  sect.gonggao = ask.notice;
  sect.gonggaongfabuer = visit.player.props->ActorName;
  TellSect(visit);
}

void TellOfDisciple(Visit& visit, const TosViewOtherInfo& ask, TocViewOtherInfo& reply) {
  const Player disciple = DiscipleWith(visit.server, ask.actorID);
  ViewOtherInfo& info = reply.info.Make();
  info.mainInfo = About<ViewOtherMainInfo>(disciple);
  info.mainInfo->menpaidiwei = PostIn(visit.server, disciple);
  for (const CharTotalData& character : disciple.chars)
    if (character.mainData->pos > 0) info.battleChars.push_back(character);
}

void AnswerMembership(GameServer& server) {
  server.AtNewDay([](Player& player) {
    player.Of<Membership>().hasJoinedToday = false;
    for (const int32_t type : {SalaryTaken, BossTimes}) player.SetPair(type, 0);
  });
  server.AtLogin([&server](Visit& visit) {
    Player& player = visit.player;
    player.props->MenPaiDaBiFlag = IsContestOn(server);
    visit.PushProps({VQPROPTYPE_MENPAIMEETNUM, VQPROPTYPE_MENPAISHIWUID, VQPROPTYPE_MENPAIPARMA,
                     VQPROPTYPE_DAZAOQIANKUNSHAN, VQPROPTYPE_DAZAOZHENSHOUZHUO,
                     VQPROPTYPE_DAZAOZHENJIEZHI, VQPROPTYPE_DAZAOZHENWUQI,
                     VQPROPTYPE_MENPAIJOBCHANGEID, VQPROPTYPE_MENPAIDABIFLAG});
    visit.PushPairs({SalaryTaken, BossTimes, JoinedAt, MadeFirst, MadeSecond, MadeThird});
    visit.Push(TocUpdateMenPaiXianYuanInfo{.actives = player.Of<Membership>().open});
    if (player.props->MenpaiId < 1) return;
    TellSect(visit);
    visit.Push(TocUpdateCangJingGeSkills{.infos = player.Of<Membership>().pavilion});
  });

  server.On(
      [&server](Visit& visit, const TosViewOtherMenPaiInfo& ask, TocViewOtherMenPaiInfo& reply) {
        reply.info = AsSeenBy(visit.player, server, ask.menpaiID);
      });
  server.On(Join);
  server.On(Leave);

  server.On(TellMembers);
  server.On(WriteNotice);
  // Disciples are computer-controlled members of a sect. They need this handler, because the usual
  // handler of TosViewOtherInfo doesn't find them.
  const auto isDisciple = [](const TosViewOtherInfo& ask) { return IsDisciple(ask.actorID); };
  server.On(isDisciple, true, TellOfDisciple);
}

// Lets players duel with disciples, the computer-controlled members of a sect.
void AnswerDuels(GameServer& server) {
  const auto isDisciple = [](const TosPK& ask) { return IsDisciple(ask.targetID); };
  server.On(isDisciple, true, [&server](Visit& visit, const TosPK& ask, TocPK& reply) {
    reply.fightInfos = server.Duel(visit.player, DiscipleWith(server, ask.targetID));
    visit.Count(TaskManner::DouFaXTimes);
  });
}

// --- The board ---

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

void AnswerBoard(GameServer& server) {
  server.On(TakeFromBoard);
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
  const int32_t id = visit.player.props->MenpaiId;
  if (id < 1) throw Refusal{RET_MENPAI_YOUHAVENOMENPAI};
  return SectWith(visit.server, id);
}

MenPaiInfo AsSeenBy(const Player& player, GameServer& server, int32_t id) {
  MenPaiInfo sect = SectWith(server, id);
  for (MenPaiMemberInfo& member : sect.members) {
    if (member.isNpc) member.offlineTime = DiscipleWith(server, member.id).lastSeen;
    for (const Player& other : server.Others())
      if (other.role->ActorID == member.id) member.offlineTime = other.lastSeen;
  }
  if (player.props->MenpaiId == id) {
    sect.members.push_back(ToMember(server, player));
    sect.members.back().offlineTime = 0;
    sect.members.back().menpaiweiwang = player.props->MenpaiWeiwang;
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

void ChangeStores(Visit& visit, const std::vector<std::pair<int32_t, int32_t>>& amounts, int sign) {
  MenPaiInfo& sect = SectOf(visit);
  const auto storeOf = [&](int32_t type) -> SourceInfo& {
    return Find(sect.sources, &SourceInfo::type, CmdMenPaiSourceType(type),
                RET_MENPAI_NOTENOUGHSOURCE);
  };
  for (const auto& [type, amount] : amounts)
    if (storeOf(type).value + int64_t{sign} * amount < 0) throw Refusal{RET_MENPAI_NOTENOUGHSOURCE};
  TocUpdateMenPaiSingleInfo push{.updateType = VQPACKAGEUPDATETYPE_UPDATE,
                                 .type = VQMenPaiInfoType_Source};
  for (const auto& [type, amount] : amounts) {
    storeOf(type).value += int64_t{sign} * amount;
    push.sources.push_back(storeOf(type));
  }
  if (!push.sources.empty()) visit.Push(push);
}

bool IsForbiddenTo(const Visit& visit, int32_t tower) {
  for (const auto [id, ground] : visit.server.tables.jindiData)
    if (ground->challengeID == tower) {
      const ActorProps& props = *visit.player.props;
      return props.MenpaiId < 1 || props.MenpaiJobIndex < Post::innerDisciple ||
             !props.TiaozhanTequan || !props.KuaisuTiaozhanTequan;
    }
  return false;
}

void SpendSectAttempt(Visit& visit) {
  SectOf(visit);
  if (const int32_t joined = visit.Pair(JoinedAt);
      joined && visit.server.now() < joined + hoursUntilGuardian * hour)
    throw Refusal{RET_MENPAI_CANNOTOP};
  if (visit.Pair(BossTimes) >= guardianFightsADay) throw Refusal{RET_BOSS_HAVENOCHALLENGETIMES};
  visit.AddToPair(BossTimes);
}

int32_t PayForSectBoss(Visit& visit, int64_t damage) {
  const int32_t merit = MeritFor(damage);
  visit.Gain(VQPROPTYPE_GONGXIAN, merit);
  return merit;
}

void AnswerSects(GameServer& server) {
  AnswerMeetings(server);
  AnswerMembership(server);
  AnswerDuels(server);
  AnswerBoard(server);
  AnswerSectPosts(server);
  AnswerAffairs(server);
  AnswerPavilion(server);
  AnswerSectForge(server);
}
