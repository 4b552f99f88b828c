// Answers requests of sect members about their offices, their work for the sect, its skills and its
// forge.

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/menpai.h"
#include "config/monster.h"
#include "config/shop.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/task.h"
#include "rules/goods.h"
#include "rules/posts.h"
#include "rules/sectforge.h"
#include "rules/sects.h"
#include "rules/stones.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/pairs.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/sect/sects.h"
#include "sandbox/skills/skills.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// --- Posts ---

void SetExamination(Visit& visit, int32_t post) {
  visit.player.props->MenPaiJobChangeID = post;
  visit.PushProps({VQPROPTYPE_MENPAIJOBCHANGEID});
}

void DropTasksOf(Visit& visit, const MenpaiJobData& post) {
  std::erase_if(visit.player.Of<Tasks>().all, [&](const TaskInfo& task) {
    return std::ranges::count(post.taskIDs, task.taskID) > 0;
  });
}

void TellMembers(Visit& visit, std::vector<MenPaiMemberInfo> members) {
  visit.Push(TocUpdateMenPaiSingleInfo{.updateType = VQPACKAGEUPDATETYPE_UPDATE,
                                       .type = VQMenPaiInfoType_Member,
                                       .members = std::move(members)});
}

void TakePost(Visit& visit, int32_t post) {
  visit.player.props->MenpaiJobIndex = post;
  visit.PushProps({VQPROPTYPE_MENPAIJOBINDEX});
  const MenPaiInfo sect = AsSeenBy(visit.player, visit.server, SectOf(visit).id);
  TellMembers(visit, {sect.members.back()});
}

void Examine(Visit& visit, int32_t id, int32_t& recordFlag) {
  const ActorProps& props = *visit.player.props;
  const MenpaiJobData& post = PostOf(visit.server, id);
  Membership& own = visit.player.Of<Membership>();
  SectOf(visit);
  if (post.type != WonBy::Examination) throw Refusal{RET_MENPAI_CANNOTOP};
  if (props.MenPaiJobChangeID > 0) throw Refusal{RET_MENPAIJOB_HAVENOTFINISHCHANGE};
  if (props.MenpaiWeiwang < post.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  recordFlag = std::ranges::count(own.passed, id) > 0;
  if (recordFlag || id == Post::handyman) return TakePost(visit, id);
  DropTasksOf(visit, post);
  TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  for (const int32_t task : post.taskIDs)
    if (task) push.tasks.push_back({.taskID = task, .status = VQTASKSTATUS_ACTIVE});
  std::ranges::copy(push.tasks, std::back_inserter(visit.player.Of<Tasks>().all));
  visit.Push(push);
  SetExamination(visit, id);
}

void Pass(Visit& visit, int32_t id) {
  const MenpaiJobData& post = PostOf(visit.server, id);
  if (visit.player.props->MenPaiJobChangeID != id) throw Refusal{RET_MENPAIJOB_CANNOTFINDJOB};
  std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
  for (const int32_t task : post.taskIDs)
    if (task && Find(tasks, &TaskInfo::taskID, task).status != VQTASKSTATUS_FINISH)
      throw Refusal{RET_MENPAIJOB_PRETASKSNOTFINISH};
  for (const int32_t task : post.taskIDs)
    if (task) visit.Gain(VQPROPTYPE_MENPAIWEIWANG, visit.server.tables.taskData[task].weiwang);
  DropTasksOf(visit, post);
  visit.player.Of<Membership>().passed.push_back(id);
  SetExamination(visit, 0);
  TakePost(visit, id);
}

// Fights another member for his office. If the player wins, they exchange offices.
void FightForSeat(Visit& visit, const TosFightMenPaiOtherMember& ask,
                  TocFightMenPaiOtherMember& reply) {
  const MenpaiJobData& post = PostOf(visit.server, ask.jobID);
  MenPaiInfo& sect = SectOf(visit);
  const WonBy way = post.type;
  const bool isOpen =
      way == WonBy::Challenge || (way == WonBy::Contest && visit.player.props->MenPaiDaBiFlag == 1);
  constexpr int32_t hasIt = 1655;
  if (!isOpen) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  if (visit.player.props->MenpaiJobIndex == post.id) throw Refusal{hasIt};
  if (visit.player.props->MenpaiWeiwang < post.weiwang)
    throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  if (ask.id > 0) {
    MenPaiMemberInfo& holder =
        Find(sect.members, &MenPaiMemberInfo::id, ask.id, RET_MENPAI_FIGHTTARGETISERROR);
    if (holder.type != post.id) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
    reply.fightInfos = visit.server.Duel(visit.player, MemberWith(visit, ask.id));
    if (!reply.fightInfos->IsSuccess) throw Refusal{};
    holder.type = visit.player.props->MenpaiJobIndex;
    TellMembers(visit, {holder});
  } else if (std::ranges::count(sect.members, post.id, &MenPaiMemberInfo::type) >= post.count) {
    throw Refusal{RET_MENPAIJOB_NOTENOUGHSEATS};
  }
  TakePost(visit, post.id);
}

void Appoint(Visit& visit, const TosMenPaiRenMing& ask) {
  const MenpaiJobData& post = PostOf(visit.server, ask.jobID);
  MenPaiInfo& sect = SectOf(visit);
  if (visit.player.props->MenpaiJobIndex != Post::head || post.type != WonBy::Appointment)
    throw Refusal{RET_MENPAI_CANNOTOP};
  constexpr int32_t isNoMember = 1720;
  MenPaiMemberInfo& member = Find(sect.members, &MenPaiMemberInfo::id, ask.id, isNoMember);
  if (ask.bRenMing) {
    const bool isFree = std::ranges::all_of(post.jobArray, [](int32_t id) { return id < 1; });
    if (isFree ? member.type != Post::handyman : !std::ranges::count(post.jobArray, member.type))
      throw Refusal{RET_MENPAIJOB_PREJOBTOOLOW};
    if (std::ranges::count(sect.members, post.id, &MenPaiMemberInfo::type) >= post.count)
      throw Refusal{RET_MENPAIJOB_NOTENOUGHSEATS};
  } else if (member.type != post.id) {
    throw Refusal{RET_MENPAI_CANNOTOP};
  }
  member.type = ask.bRenMing ? post.id : Post::handyman;
  TellMembers(visit, {member});
}

// --- Work for the sect (shiwu) ---

using Stores = std::vector<std::pair<int32_t, int32_t>>;
using enum AffairType;

void SetAffair(Visit& visit, const ShiwuData* affair, int32_t progress = 0) {
  ActorProps& props = *visit.player.props;
  if (const ShiwuData* last = visit.server.tables.shiwuData.Find(props.MenPaiShiWuID);
      last && last->type == Fought)
    props.ChuansongMapID = 0;
  if (affair && affair->type == Fought) props.ChuansongMapID = affair->param3;
  props.MenPaiShiWuID = affair ? affair->id : 0;
  props.MenPaiShiWuParam = progress;
  visit.PushProps({VQPROPTYPE_MENPAISHIWUID, VQPROPTYPE_MENPAIPARMA, VQPROPTYPE_CHUANSONGMAPID});
}

const ShiwuData& AffairOf(const Visit& visit) {
  const ShiwuData* affair = visit.server.tables.shiwuData.Find(visit.player.props->MenPaiShiWuID);
  if (!affair) throw Refusal{RET_MENPAI_YOUHAVENOTSTARTEDSHIWU};
  return *affair;
}

double DoneOf(const Visit& visit, const ShiwuData& affair) {
  const int32_t progress = visit.player.props->MenPaiShiWuParam;
  if (affair.type == Fought) return double(progress) / std::max(affair.param2, 1);
  const double left = double(progress - visit.server.now());
  return 1 - left / std::max(affair.param1, 1);
}

// Ends the player's work for his sect. If he hasn't finished it, the sect gets some of the
// resources, but he gets no merit.
std::vector<SourceInfo> EndAffair(Visit& visit, const ShiwuData& affair, double done) {
  constexpr int32_t merit = 20, fame = 10;
  Stores gains;
  std::vector<SourceInfo> told;
  for (const auto& [type, amount] : Counted(affair.rewardSourceTypeArr, affair.rewardNumArr))
    if (const int32_t part = int32_t(amount * std::clamp(done, 0.0, 1.0)); part > 0) {
      gains.emplace_back(type, part);
      told.push_back({.type = CmdMenPaiSourceType(type), .value = part});
    }
  ChangeStores(visit, gains, 1);
  SetAffair(visit, nullptr);
  if (done < 1) return told;
  visit.Gain(VQPROPTYPE_GONGXIAN, merit);
  visit.Gain(VQPROPTYPE_MENPAIWEIWANG, fame);
  visit.Count(TaskManner::ShiwuIDTimes, 1, affair.id);
  for (const auto& [type, amount] : gains) visit.Count(TaskManner::ResourcesNum, amount, type);
  return told;
}

// --- The pavilion ---

void TellSkill(Visit& visit, CmdPackageUpdateType how, const CharLearnedSkillData& skill) {
  visit.Push(TocUpdateCharInfo{.Updatetype = how, .charIndex = 1, .skills = {skill}});
}

// Returns a free slot for a skill, or -1 if the player's realm of cultivation allows no more
// skills.
int32_t FreePlace(const Visit& visit, const std::vector<CharLearnedSkillData>& skills) {
  const JingJieData* realm = visit.server.tables.jingJieData.Find(visit.player.props->JingjieLevel);
  for (int32_t place = 0; realm && place < realm->skillMaxNum; ++place)
    if (std::ranges::count(skills, place, &CharLearnedSkillData::pos) == 0) return place;
  return -1;
}

void FillSlot(Visit& visit, int32_t line, int32_t pos) {
  const CsvManager& tables = visit.server.tables;
  if (pos < 0 || pos >= std::ssize(pavilionPlaces)) throw Refusal{RET_MENPAI_CANNOTFINDMENPAISKILL};
  const SkillShopData* shelf = tables.skillShopData.Find(pavilionPlaces[pos].shelf);
  const Skill* skill = tables.skillData.Find(line);
  if (!shelf || !skill || !std::ranges::count(shelf->skillPosTypeIdArray, line))
    throw Refusal{RET_MENPAI_CANNOTFINDMENPAISKILL};
  if (visit.player.props->MenpaiWeiwang < skill->weiwang)
    throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  std::vector<CangJingGeSkillInfo>& slots = visit.player.Of<Membership>().pavilion;
  if (std::ranges::count(slots, line, &CangJingGeSkillInfo::skillID)) throw Refusal{RET_FAIL};
  auto slot = std::ranges::find(slots, pos, &CangJingGeSkillInfo::pos);
  const bool isFilled = slot != slots.end() && slot->skillID;  // a filled slot stays open
  if (!isFilled && visit.player.props->MenpaiWeiwang < pavilionPlaces[pos].prestige)
    throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  if (slot == slots.end()) slot = slots.insert(slot, {.pos = pos});
  // The player forgets all sect skills that aren't in a slot now.
  slot->skillID = line;
  ForgetSkills(visit, visit.Character(1), [&](const Skill& known) {
    const SkillPosTypeData* kind = tables.skillPosTypeData.Find(known.skillPosTypeId);
    return kind && kind->skillPosItemType == SkillPosItemType::MenPai &&
           !std::ranges::count(slots, known.skillPosTypeId, &CangJingGeSkillInfo::skillID);
  });
  std::vector<CharLearnedSkillData>& skills = visit.Character(1).skills;
  const SkillPosTypeData* kind = tables.skillPosTypeData.Find(skill->skillPosTypeId);
  const bool isCraft = kind && kind->skillPosItemType == SkillPosItemType::Living;
  const auto known = std::ranges::find_if(skills, [&](const CharLearnedSkillData& each) {
    return tables.skillData[each.skillID].skillPosTypeId == line;
  });
  if (known != skills.end()) {  // crafts aren't forgotten
    slot->level = tables.skillData[known->skillID].lv;
  } else {
    skills.push_back({.pos = isCraft ? -1 : FreePlace(visit, skills), .skillID = line});
    slot->level = skill->lv;
    TellSkill(visit, VQPACKAGEUPDATETYPE_UPDATE, skills.back());
  }
  visit.PushProps({VQPROPTYPE_MENPAIWEIWANG});
  visit.Push(TocUpdateCangJingGeSkills{.infos = {*slot}});
}

// Upgrades a skill from the sect's pavilion, at the same price as other skills.
void RaiseSlot(Visit& visit, int32_t line, int32_t pos) {
  const CsvManager& tables = visit.server.tables;
  CangJingGeSkillInfo& slot =
      Find(visit.player.Of<Membership>().pavilion, &CangJingGeSkillInfo::pos, pos,
           RET_MENPAI_CANNOTFINDMENPAISKILL);
  CharLearnedSkillData& skill = Find(
      visit.Character(1).skills,
      [&](const CharLearnedSkillData& each) {
        const Skill* row = tables.skillData.Find(each.skillID);
        return row ? row->skillPosTypeId : 0;
      },
      line, RET_MENPAI_CANNOTFINDMENPAISKILL);
  const Skill& row = tables.skillData[skill.skillID];
  const Skill* next = tables.skillData.Find(row.nextSkillID);
  if (slot.skillID != line || !next || row.lv >= row.maxLevel) throw Refusal{RET_FAIL};
  const ActorProps& props = *visit.player.props;
  if (props.MenpaiWeiwang < row.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  if (props.JingjieLevel < next->jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  ChangeSkillPoints(visit, visit.Character(1), -next->skillPointCost);
  skill.skillID = next->id;
  slot.level = next->lv;
  TellSkill(visit, VQPACKAGEUPDATETYPE_UPDATE, skill);
  visit.Push(TocUpdateCangJingGeSkills{.infos = {slot}});
}

// --- The forge ---

// The player can forge each of these products only once, so the server saves whether he has done
// it. For some products, it saves this in the field of ActorProps to which `value` points. For the
// others, it calls SetPair with the type `pair`.
struct Mark {
  int32_t product;
  int32_t ActorProps::*value = nullptr;
  CmdPropType property = {};
  int32_t pair = 0;
};
constexpr Mark marks[] = {{50001, &ActorProps::DaZaoQianKunShan, VQPROPTYPE_DAZAOQIANKUNSHAN},
                          {.product = 50002, .pair = Paired::dazaoleihen},
                          {.product = 50003, .pair = Paired::dazaoTianMoPan},
                          {.product = 50004, .pair = Paired::dazaoZhanxianFeiDao},
                          {5036150, &ActorProps::DaZaoZhenShouZhuo, VQPROPTYPE_DAZAOZHENSHOUZHUO},
                          {5046150, &ActorProps::DaZaoZhenJieZhi, VQPROPTYPE_DAZAOZHENJIEZHI},
                          {5016150, &ActorProps::DaZaoZhenWuQi, VQPROPTYPE_DAZAOZHENWUQI}};

// Chooses the equipment that a recipe uses up: the least enhanced piece that isn't locked and
// contains no gems or souls.
int64_t PieceFor(const Visit& visit, const SectRecipe& recipe) {
  const EquipInfo* least = nullptr;
  for (const EquipInfo& piece : visit.player.bags->Equips)
    if (piece.configID == recipe.piece && piece.strengthLevel >= recipe.pieceLevel &&
        !piece.isSuoding && piece.specialSkillLv < 1 && !IsAnySet(piece.holeIDs) &&
        !IsAnySet(piece.xueJiArr) && (!least || piece.strengthLevel < least->strengthLevel))
      least = &piece;
  if (!least) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  return least->index;
}

int64_t TreasureFor(const Visit& visit, int32_t kind, int32_t level) {
  const MagicWeaponInfo* least = nullptr;
  const auto worth = [](const MagicWeaponInfo& treasure) {
    return std::pair(treasure.specialSkillLv, treasure.lv);
  };
  for (const MagicWeaponInfo& treasure : visit.player.bags->MagicWeapons)
    if (treasure.configID == kind && treasure.lv >= level && !treasure.isSuoding &&
        (!least || worth(treasure) < worth(*least)))
      least = &treasure;
  if (!least) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  return least->index;
}

void Forge(Visit& visit, const SectRecipe& recipe) {
  ActorProps& props = *visit.player.props;
  if (recipe.piece && LevelOf(visit.player) < levelToForgePieces)
    throw Refusal{RET_MENPAIJOB_LEVELTOOLOW};
  const auto mark = std::ranges::find(marks, recipe.product, &Mark::product);
  const bool isOnce = mark != std::end(marks);
  const int32_t made = !isOnce ? 0 : mark->value ? props.*mark->value : visit.Pair(mark->pair);
  if (made > 0 || props.Coin < recipe.coin || props.MenpaiGongxian < recipe.merit)
    throw Refusal{RET_FAIL};
  std::vector<int64_t> burnt;
  if (recipe.piece) burnt.push_back(PieceFor(visit, recipe));
  for (const int32_t kind : recipe.treasures)
    if (kind) burnt.push_back(TreasureFor(visit, kind, recipe.treasureLevel));
  std::vector<ItemInfo> items;
  for (const auto& [id, count] : recipe.items) items.push_back({.id = id, .count = count});
  TakeAll(visit, items);
  for (const int64_t index : burnt) visit.TakeFrom(index);
  if (recipe.coin) visit.Pay(VQPROPTYPE_MONEY, recipe.coin);
  if (recipe.merit) visit.Pay(VQPROPTYPE_GONGXIAN, recipe.merit);
  visit.Give({{.id = recipe.product, .count = 1}});
  if (!isOnce) return;
  if (!mark->value) return visit.SetPair(mark->pair, 1);
  props.*mark->value = 1;
  visit.PushProps({mark->property});
}

// Takes pills for the salary from the sect's stores. Empty stores don't reduce the salary.
void PayFromStores(Visit& visit, const std::vector<ItemInfo>& salary) {
  for (const ItemInfo& item : salary) {
    const auto store =
        std::ranges::find(SectOf(visit).sources, VQMenPaiSourceType_danyaodu, &SourceInfo::type);
    if (item.id != Goods::sectPill || store == SectOf(visit).sources.end()) continue;
    const int64_t paid = std::min<int64_t>(store->value, int64_t{storesPerPill} * item.count);
    ChangeStores(visit, {{VQMenPaiSourceType_danyaodu, int32_t(paid)}}, -1);
  }
}

void StartAffair(Visit& visit, const TosStartMenPaiShiWu& ask, TocStartMenPaiShiWu&) {
  const ShiwuData* affair = visit.server.tables.shiwuData.Find(ask.shiwuID);
  if (!affair) throw Refusal{RET_MENPAI_CANNOTFINDSHIWU};
  if (visit.player.props->MenPaiShiWuID > 0) throw Refusal{RET_MENPAI_YOUHAVESTARTEDSHIWU};
  if (affair->type == Fought && visit.player.props->ChuansongMapID > 0)
    throw Refusal{RET_MENPAI_CHUANSONGMAPIDERROR};
  ChangeStores(visit, Counted(affair->costSourceTypeArr, affair->costNumArr), -1);
  SetAffair(visit, affair,
            affair->type == Timed ? int32_t(visit.server.now()) + affair->param1 : 0);
}

void CancelAffair(Visit& visit, const TosCancelMenPaiShiWu&, TocCancelMenPaiShiWu& reply) {
  const ShiwuData& affair = AffairOf(visit);
  reply.shiwuid = affair.id;
  reply.param = visit.player.props->MenPaiShiWuParam;
  reply.sources = EndAffair(visit, affair, DoneOf(visit, affair));
}

void FinishAffair(Visit& visit, const TosFinishMenPaiShiWu&, TocFinishMenPaiShiWu& reply) {
  const ShiwuData& affair = AffairOf(visit);
  if (DoneOf(visit, affair) < 1) throw Refusal{RET_MENPAI_SHIWUCANNOTFINISH};
  reply.shiwuid = affair.id;
  reply.sources = EndAffair(visit, affair, 1);
}

// Takes the player to the sect's training cliff, which costs a charm, or back from there.
void Travel(Visit& visit, const TosChangeChuanSongMap& ask, TocChangeChuanSongMap&) {
  ActorProps& props = *visit.player.props;
  const ShiwuData* affair = visit.server.tables.shiwuData.Find(props.MenPaiShiWuID);
  if ((ask.mapID > 0) == (props.ChuansongMapID > 0) || (affair && affair->type == Fought))
    throw Refusal{RET_MENPAI_CHUANSONGMAPIDERROR};
  if (ask.mapID > 0) {
    int32_t charm = 0;
    for (const auto [id, kind] : visit.server.tables.inventory)
      if (kind->infoTypes == std::vector{InfoType::ChuanSongFu} &&
          kind->values == std::vector{ask.mapID})
        charm = id;
    if (!charm) throw Refusal{RET_FAIL};
    visit.Take(charm);
  }
  props.ChuansongMapID = ask.mapID;
  visit.PushProps({VQPROPTYPE_CHUANSONGMAPID});
}

// The player can travel to a map of his sect to train there, or because the sect sends him to
// fight. Rewards him for a victory on this map. If the sect has sent him, he gets an additional
// reward.
void PayFightAfar(Visit& visit, const TosNewChuanSongMapFightReward& ask,
                  TocNewChuanSongMapFightReward& reply) {
  GameServer& server = visit.server;
  ActorProps& props = *visit.player.props;
  const MapData* map = server.tables.mapData.Find(props.ChuansongMapID);
  if (!map || !std::ranges::count(map->combatPointIDs, ask.combatPoint))
    throw Refusal{RET_MENPAI_CHUANSONGMAPIDERROR};
  const CombatPoint& point = server.tables.combatPoint[ask.combatPoint];
  reply.reward = server.Pay(visit, point);
  reply.reward->MapID = map->mapID;
  const ShiwuData* affair = server.tables.shiwuData.Find(props.MenPaiShiWuID);
  if (!affair || props.MenPaiShiWuParam >= affair->param2) return;
  ++props.MenPaiShiWuParam;
  visit.PushProps({VQPROPTYPE_MENPAIPARMA});
  reply.reward->props->propTypes.push_back(VQPROPTYPE_GONGXIAN);
  reply.reward->props->MenpaiGongxian = point.gongxian;
  visit.Gain(VQPROPTYPE_GONGXIAN, point.gongxian);
  visit.Gain(VQPROPTYPE_MENPAIWEIWANG, point.gongxian);
}

}  // namespace

void DropAffair(Visit& visit) {
  SetAffair(visit, nullptr);
}

void AnswerSectPosts(GameServer& server) {
  server.On([](Visit& visit, const TosStartMenPaiJob& ask, TocStartMenPaiJob& reply) {
    Examine(visit, ask.jobID, reply.recordFlag);
  });
  server.On([](Visit& visit, const TosCancelMenPaiJob& ask, TocCancelMenPaiJob&) {
    if (visit.player.props->MenPaiJobChangeID != ask.jobID) throw Refusal{};
    DropTasksOf(visit, PostOf(visit.server, ask.jobID));
    SetExamination(visit, 0);
  });
  server.On([](Visit& visit, const TosFinishMenPaiJob& ask, TocFinishMenPaiJob&) {
    Pass(visit, ask.jobID);
  });
  server.On(FightForSeat);
  server.On(
      [](Visit& visit, const TosMenPaiRenMing& ask, TocMenPaiRenMing&) { Appoint(visit, ask); });
  server.On([](Visit& visit, const TosRewardMenPaiFengLu&, TocRewardMenPaiFengLu& reply) {
    constexpr int32_t taken = Paired::menPaiFenglu, isClaimed = 1342;
    SectOf(visit);
    const MenpaiJobData& post = PostOf(visit.server, visit.player.props->MenpaiJobIndex);
    if (visit.Pair(taken) == 1) throw Refusal{isClaimed};
    for (const auto& [id, count] : Counted(post.idArray, post.numArray))
      reply.items.push_back({.id = id, .count = count});
    visit.Give(reply.items);
    PayFromStores(visit, reply.items);
    visit.SetPair(taken, 1);
  });
}

void AnswerAffairs(GameServer& server) {
  server.On(StartAffair);
  server.On(CancelAffair);
  server.On(FinishAffair);
  server.On(Travel);
  server.On(VQCommonFightFail_ChuanSongMapReward, PayFightAfar);
}

void AnswerPavilion(GameServer& server) {
  server.On([](Visit& visit, const TosCangJingGeOP& ask, TocCangJingGeOP&) {
    SectOf(visit);
    if (ask.type == PavilionOp::Fill) return FillSlot(visit, ask.skillID, ask.pos);
    if (ask.type != PavilionOp::Raise) throw Refusal{RET_FAIL};
    RaiseSlot(visit, ask.skillID, ask.pos);
  });
}

void AnswerSectForge(GameServer& server) {
  server.On([](Visit& visit, const TosMenPaiLianQi& ask, TocMenPaiLianQi&) {
    SectOf(visit);
    const SectRecipe* recipe = SectRecipeFor(ask.type, ask.param);
    if (!recipe) throw Refusal{RET_FAIL};
    Forge(visit, *recipe);
  });
}
