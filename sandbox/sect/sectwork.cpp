// Answers requests of sect members about offices, work for the sect, its skills and its forge.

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

// Gives the player the tasks for an office, or the office at once if he has none left to do.
void BeginExamination(Visit& visit, const TosStartMenPaiJob& ask, TocStartMenPaiJob& reply) {
  const ActorProps& props = *visit.player.props;
  const MenpaiJobData& post = PostOf(visit.server, ask.jobID);
  RequireSect(visit);
  if (post.type != WonBy::Examination) throw Refusal{RET_MENPAI_CANNOTOP};
  if (props.MenPaiJobChangeID > 0) throw Refusal{RET_MENPAIJOB_HAVENOTFINISHCHANGE};
  if (props.MenpaiWeiwang < post.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  const bool hasPassed = std::ranges::count(visit.player.Of<Membership>().passed, post.id) > 0;
  reply.recordFlag = hasPassed;
  if (hasPassed || post.id == Post::handyman) return TakePost(visit, post.id);
  DropTasksOf(visit, post);
  TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  for (const int32_t task : post.taskIDs)
    if (task) push.tasks.push_back({.taskID = task, .status = VQTASKSTATUS_ACTIVE});
  std::ranges::copy(push.tasks, std::back_inserter(visit.player.Of<Tasks>().all));
  visit.Push(push);
  SetExamination(visit, post.id);
}

void CancelExamination(Visit& visit, const TosCancelMenPaiJob& ask, TocCancelMenPaiJob&) {
  if (visit.player.props->MenPaiJobChangeID != ask.jobID) throw Refusal{};
  DropTasksOf(visit, PostOf(visit.server, ask.jobID));
  SetExamination(visit, 0);
}

// The player gets an office in his sect after he has done all tasks for it.
void PassExamination(Visit& visit, const TosFinishMenPaiJob& ask, TocFinishMenPaiJob&) {
  const MenpaiJobData& post = PostOf(visit.server, ask.jobID);
  if (visit.player.props->MenPaiJobChangeID != post.id) throw Refusal{RET_MENPAIJOB_CANNOTFINDJOB};
  std::vector<TaskInfo>& tasks = visit.player.Of<Tasks>().all;
  for (const int32_t task : post.taskIDs)
    if (task && Find(tasks, &TaskInfo::taskID, task).status != VQTASKSTATUS_FINISH)
      throw Refusal{RET_MENPAIJOB_PRETASKSNOTFINISH};
  for (const int32_t task : post.taskIDs)
    if (task) visit.Gain(VQPROPTYPE_MENPAIWEIWANG, visit.server.tables.taskData[task].weiwang);
  DropTasksOf(visit, post);
  visit.player.Of<Membership>().passed.push_back(post.id);
  SetExamination(visit, /*post=*/0);
  TakePost(visit, post.id);
}

bool HasFreeSeat(const MenPaiInfo& sect, const MenpaiJobData& post) {
  return std::ranges::count(sect.members, post.id, &MenPaiMemberInfo::type) < post.count;
}

// Refuses if the player can't claim this office now. Some are open only during the sects' contest.
void CheckClaim(const ActorProps& props, const MenpaiJobData& post) {
  constexpr int32_t errorHoldsItAlready = 1655;
  const bool isContestOn = props.MenPaiDaBiFlag == 1;
  const bool isOpen = post.type == WonBy::Challenge || (post.type == WonBy::Contest && isContestOn);
  if (!isOpen) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
  if (props.MenpaiJobIndex == post.id) throw Refusal{errorHoldsItAlready};
  if (props.MenpaiWeiwang < post.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
}

// Fights another member to exchange offices with him. `ask.id` is 0 if nobody holds the office.
void FightForSeat(Visit& visit, const TosFightMenPaiOtherMember& ask,
                  TocFightMenPaiOtherMember& reply) {
  const MenpaiJobData& post = PostOf(visit.server, ask.jobID);
  MenPaiInfo& sect = SectOf(visit);
  CheckClaim(*visit.player.props, post);
  if (ask.id > 0) {
    MenPaiMemberInfo& holder =
        Find(sect.members, &MenPaiMemberInfo::id, ask.id, RET_MENPAI_FIGHTTARGETISERROR);
    if (holder.type != post.id) throw Refusal{RET_MENPAI_FIGHTTARGETISERROR};
    reply.fightInfos = visit.server.Duel(visit.player, MemberWith(visit, ask.id));
    if (!reply.fightInfos->IsSuccess) throw Refusal{};  // the client still gets the fight
    holder.type = visit.player.props->MenpaiJobIndex;
    TellMembers(visit, {holder});
  } else if (!HasFreeSeat(sect, post)) {
    throw Refusal{RET_MENPAIJOB_NOTENOUGHSEATS};
  }
  TakePost(visit, post.id);
}

// An office is open to the holders of certain lower ones or, if the table names none, to handymen.
bool MayBecome(const MenPaiMemberInfo& member, const MenpaiJobData& post) {
  const bool namesNone = std::ranges::all_of(post.jobArray, [](int32_t id) { return id < 1; });
  return namesNone ? member.type == Post::handyman
                   : std::ranges::count(post.jobArray, member.type) > 0;
}

// The head of the sect appoints a member to an office, or dismisses him from it.
void Appoint(Visit& visit, const TosMenPaiRenMing& ask, TocMenPaiRenMing&) {
  const MenpaiJobData& post = PostOf(visit.server, ask.jobID);
  MenPaiInfo& sect = SectOf(visit);
  if (visit.player.props->MenpaiJobIndex != Post::head || post.type != WonBy::Appointment)
    throw Refusal{RET_MENPAI_CANNOTOP};
  constexpr int32_t errorNoMember = 1720;
  MenPaiMemberInfo& member = Find(sect.members, &MenPaiMemberInfo::id, ask.id, errorNoMember);
  if (ask.bRenMing) {
    if (!MayBecome(member, post)) throw Refusal{RET_MENPAIJOB_PREJOBTOOLOW};
    if (!HasFreeSeat(sect, post)) throw Refusal{RET_MENPAIJOB_NOTENOUGHSEATS};
    member.type = post.id;
  } else {
    if (member.type != post.id) throw Refusal{RET_MENPAI_CANNOTOP};
    member.type = Post::handyman;
  }
  TellMembers(visit, {member});
}

// Takes the pills of a salary from the sect's stores, but no more than there are.
void PayFromStores(Visit& visit, const std::vector<ItemInfo>& salary) {
  const auto pills = std::ranges::find(salary, Goods::sectPill, &ItemInfo::id);
  if (pills == salary.end()) return;
  const std::vector<SourceInfo>& stores = SectOf(visit).sources;
  const auto store = std::ranges::find(stores, VQMenPaiSourceType_danyaodu, &SourceInfo::type);
  if (store == stores.end()) return;
  const int64_t paid = std::min<int64_t>(store->value, int64_t{storesPerPill} * pills->count);
  TakeFromStores(visit, {{VQMenPaiSourceType_danyaodu, int32_t(paid)}});
}

void PaySalary(Visit& visit, const TosRewardMenPaiFengLu&, TocRewardMenPaiFengLu& reply) {
  constexpr int32_t takenToday = Paired::menPaiFenglu, errorClaimedAlready = 1342;
  RequireSect(visit);
  if (visit.ValueOf(takenToday) == 1) throw Refusal{errorClaimedAlready};
  const MenpaiJobData& post = PostOf(visit.server, visit.player.props->MenpaiJobIndex);
  reply.items = ToItems(Counted(post.idArray, post.numArray));
  visit.Give(reply.items);
  PayFromStores(visit, reply.items);  // empty stores don't reduce his salary
  visit.SetValue(takenToday, 1);
}

// --- Work for the sect (shiwu) ---

using enum AffairType;

// Changes what the player does for his sect. If he has to fight for it, he travels to the place,
// and comes back afterwards. `affair` is nullptr if he does nothing.
void SetAffair(Visit& visit, const ShiwuData* affair, int32_t progress = 0) {
  ActorProps& props = *visit.player.props;
  if (const ShiwuData* last = visit.server.tables.shiwuData.Find(props.MenPaiShiWuID);
      last && last->type == Fought)
    props.ChuansongMapID = 0;
  if (affair && affair->type == Fought) props.ChuansongMapID = affair->param3;  // the place
  props.MenPaiShiWuID = affair ? affair->id : 0;
  props.MenPaiShiWuParam = progress;
  visit.PushProps({VQPROPTYPE_MENPAISHIWUID, VQPROPTYPE_MENPAIPARMA, VQPROPTYPE_CHUANSONGMAPID});
}

const ShiwuData& AffairOf(const Visit& visit) {
  const ShiwuData* affair = visit.server.tables.shiwuData.Find(visit.player.props->MenPaiShiWuID);
  if (!affair) throw Refusal{RET_MENPAI_YOUHAVENOTSTARTEDSHIWU};
  return *affair;
}

// Returns which part of the work is done. MenPaiShiWuParam counts victories or says when it ends.
double DoneOf(const Visit& visit, const ShiwuData& affair) {
  const int32_t progress = visit.player.props->MenPaiShiWuParam;
  if (affair.type == Fought) return double(progress) / std::max(affair.param2, 1);
  const double secondsLeft = double(progress - visit.server.now());
  return 1 - secondsLeft / std::max(affair.param1, 1);
}

// Ends the player's work. If it isn't finished, his sect gets less, and he gets no merit.
std::vector<SourceInfo> EndAffair(Visit& visit, const ShiwuData& affair, double done) {
  constexpr int32_t merit = 20, fame = 10;
  Stores gains;
  std::vector<SourceInfo> report;
  for (const auto& [resource, amount] : Counted(affair.rewardSourceTypeArr, affair.rewardNumArr)) {
    const int32_t part = int32_t(amount * std::clamp(done, 0.0, 1.0));
    if (part < 1) continue;
    gains.emplace_back(resource, part);
    report.push_back({.type = CmdMenPaiSourceType(resource), .value = part});
  }
  AddToStores(visit, gains);
  SetAffair(visit, nullptr);
  if (done >= 1) {
    visit.Gain(VQPROPTYPE_GONGXIAN, merit);
    visit.Gain(VQPROPTYPE_MENPAIWEIWANG, fame);
    visit.Count(TaskManner::ShiwuIDTimes, 1, affair.id);
    for (const auto& [resource, amount] : gains)
      visit.Count(TaskManner::ResourcesNum, amount, resource);
  }
  return report;
}

// --- The pavilion ---

void TellSkill(Visit& visit, const CharLearnedSkillData& skill) {
  visit.Push(TocUpdateCharInfo{
      .Updatetype = VQPACKAGEUPDATETYPE_UPDATE, .charIndex = mainCharIndex, .skills = {skill}});
}

constexpr int32_t notInFights = -1;  // the place of a skill that the player doesn't use in fights

// Returns a free place among the skills that the player uses in fights, or notInFights.
int32_t PlaceInFights(const Visit& visit, const std::vector<CharLearnedSkillData>& skills) {
  const JingJieData* realm = visit.server.tables.jingJieData.Find(visit.player.props->JingjieLevel);
  for (int32_t place = 0; realm && place < realm->skillMaxNum; ++place)
    if (std::ranges::count(skills, place, &CharLearnedSkillData::pos) == 0) return place;
  return notInFights;
}

// Puts a skill into a slot of the player's pavilion. He needs enough prestige for the skill. If the
// slot is empty, he also needs enough for the slot. The caller must check `pos`, its index.
CangJingGeSkillInfo& PutIntoSlot(Visit& visit, const Skill& skill, int32_t pos) {
  const int32_t prestige = visit.player.props->MenpaiWeiwang;
  if (prestige < skill.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  std::vector<CangJingGeSkillInfo>& slots = visit.player.Of<Membership>().pavilion;
  if (std::ranges::count(slots, skill.id, &CangJingGeSkillInfo::skillID)) throw Refusal{RET_FAIL};
  auto slot = std::ranges::find(slots, pos, &CangJingGeSkillInfo::pos);
  const bool isEmpty = slot == slots.end() || !slot->skillID;
  if (isEmpty && prestige < pavilionPlaces[pos].prestige)
    throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  if (slot == slots.end()) slot = slots.insert(slot, {.pos = pos});
  slot->skillID = skill.id;
  return *slot;
}

// A sect skill ends when its slot in the pavilion gets another skill. A slot's `skillID` is the id
// of the skill's first level, which all levels share as `skillPosTypeId`.
void ForgetSectSkillsWithoutSlot(Visit& visit) {
  const std::vector<CangJingGeSkillInfo>& slots = visit.player.Of<Membership>().pavilion;
  ForgetSkills(visit, visit.MainCharacter(), [&](const Skill& known) {
    const SkillPosTypeData* kind = visit.server.tables.skillPosTypeData.Find(known.skillPosTypeId);
    return kind && kind->skillPosItemType == SkillPosItemType::MenPai &&
           !std::ranges::count(slots, known.skillPosTypeId, &CangJingGeSkillInfo::skillID);
  });
}

// Teaches the player a skill, unless he knows it already. Returns the level that he has now.
int32_t Learn(Visit& visit, const Skill& skill) {
  const CsvManager& tables = visit.server.tables;
  if (const CharLearnedSkillData* known = FindLearned(visit, visit.MainCharacter(), skill))
    return tables.skillData[known->skillID].lv;
  std::vector<CharLearnedSkillData>& skills = visit.MainCharacter().skills;
  const SkillPosTypeData* kind = tables.skillPosTypeData.Find(skill.skillPosTypeId);
  const bool isCraft = kind && kind->skillPosItemType == SkillPosItemType::Living;
  const int32_t place = isCraft ? notInFights : PlaceInFights(visit, skills);
  skills.push_back({.pos = place, .skillID = skill.id});
  TellSkill(visit, skills.back());
  return skill.lv;
}

// Teaches the player a skill from the pavilion, in place of the one that was in this slot. He
// needs some prestige (weiwang), which PutIntoSlot checks, but doesn't spend it.
void FillSlot(Visit& visit, int32_t skillID, int32_t pos) {
  const CsvManager& tables = visit.server.tables;
  if (pos < 0 || pos >= std::ssize(pavilionPlaces)) throw Refusal{RET_MENPAI_CANNOTFINDMENPAISKILL};
  const SkillShopData* shelf = tables.skillShopData.Find(pavilionPlaces[pos].shelf);
  const Skill* skill = tables.skillData.Find(skillID);
  // A shelf lists its skills by the ids of their first levels.
  if (!shelf || !skill || !std::ranges::count(shelf->skillPosTypeIdArray, skillID))
    throw Refusal{RET_MENPAI_CANNOTFINDMENPAISKILL};
  CangJingGeSkillInfo& slot = PutIntoSlot(visit, *skill, pos);
  ForgetSectSkillsWithoutSlot(visit);
  slot.level = Learn(visit, *skill);
  visit.PushProps({VQPROPTYPE_MENPAIWEIWANG});  // unchanged, but shown beside the slots
  visit.Push(TocUpdateCangJingGeSkills{.infos = {slot}});
}

// Returns the level after this one. Refuses if there is none, or if the player can't reach it yet.
const Skill& NextLevelFor(const Visit& visit, const Skill& level) {
  const Skill* next = visit.server.tables.skillData.Find(level.nextSkillID);
  if (!next || level.lv >= level.maxLevel) throw Refusal{RET_FAIL};
  const ActorProps& props = *visit.player.props;
  // In the table, the prestige for the next level stands at the present one.
  if (props.MenpaiWeiwang < level.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  if (props.JingjieLevel < next->jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  return *next;
}

// Returns the player's level of a skill. All its levels have the same skillPosTypeId (`skill`).
CharLearnedSkillData& LearnedLevelOf(Visit& visit, int32_t skill) {
  const auto skillOf = [&](const CharLearnedSkillData& known) {
    const Skill* row = visit.server.tables.skillData.Find(known.skillID);
    return row ? row->skillPosTypeId : 0;
  };
  return Find(visit.MainCharacter().skills, skillOf, skill, RET_MENPAI_CANNOTFINDMENPAISKILL);
}

// Raises the skill in this slot by one level. `skill` and the slot have the id of its first level.
void RaiseSlot(Visit& visit, int32_t skill, int32_t pos) {
  CharLearnedSkillData& learned = LearnedLevelOf(visit, skill);
  CangJingGeSkillInfo& slot =
      Find(visit.player.Of<Membership>().pavilion, &CangJingGeSkillInfo::pos, pos,
           RET_MENPAI_CANNOTFINDMENPAISKILL);
  if (slot.skillID != skill) throw Refusal{RET_FAIL};
  const Skill& next = NextLevelFor(visit, visit.server.tables.skillData[learned.skillID]);
  ChangeSkillPoints(visit, visit.MainCharacter(), -next.skillPointCost);
  learned.skillID = next.id;
  slot.level = next.lv;
  TellSkill(visit, learned);
  visit.Push(TocUpdateCangJingGeSkills{.infos = {slot}});
}

// The player learns or upgrades a skill in the pavilion, the library of his sect.
void UsePavilion(Visit& visit, const TosCangJingGeOP& ask, TocCangJingGeOP&) {
  RequireSect(visit);
  if (ask.type == PavilionOp::Fill)
    FillSlot(visit, ask.skillID, ask.pos);
  else if (ask.type == PavilionOp::Raise)
    RaiseSlot(visit, ask.skillID, ask.pos);
  else
    throw Refusal{RET_FAIL};
}

// --- The forge ---

// A product that the player can forge only once. Whether he has done it is saved as a paired value
// (`pair`) or, for older products, in a field of ActorProps (`value`).
struct UniqueProduct {
  int32_t id;
  int32_t ActorProps::*value = nullptr;
  CmdPropType property = {};
  int32_t pair = 0;

  bool IsMade(const Player& player) const {
    return value ? (*player.props).*value > 0 : player.ValueOf(pair) > 0;
  }
  void SetMade(Visit& visit) const {
    if (!value) return visit.SetValue(pair, 1);
    (*visit.player.props).*value = 1;
    visit.PushProps({property});
  }
};
constexpr UniqueProduct uniqueProducts[] = {
    {50001, &ActorProps::DaZaoQianKunShan, VQPROPTYPE_DAZAOQIANKUNSHAN},
    {.id = 50002, .pair = Paired::dazaoleihen},
    {.id = 50003, .pair = Paired::dazaoTianMoPan},
    {.id = 50004, .pair = Paired::dazaoZhanxianFeiDao},
    {5036150, &ActorProps::DaZaoZhenShouZhuo, VQPROPTYPE_DAZAOZHENSHOUZHUO},
    {5046150, &ActorProps::DaZaoZhenJieZhi, VQPROPTYPE_DAZAOZHENJIEZHI},
    {5016150, &ActorProps::DaZaoZhenWuQi, VQPROPTYPE_DAZAOZHENWUQI}};

// Chooses the equipment that a recipe uses up: the least enhanced piece without other improvements.
int64_t PieceFor(const Visit& visit, const SectRecipe& recipe) {
  const EquipInfo* leastEnhanced = nullptr;
  for (const EquipInfo& piece : visit.player.bags->Equips) {
    const bool fits = piece.configID == recipe.piece && piece.strengthLevel >= recipe.pieceLevel;
    const bool isLocked = piece.isSuoding, isInscribed = piece.specialSkillLv > 0;
    const bool hasGems = IsAnySet(piece.holeIDs), hasSouls = IsAnySet(piece.xueJiArr);
    if (!fits || isLocked || isInscribed || hasGems || hasSouls) continue;
    if (!leastEnhanced || piece.strengthLevel < leastEnhanced->strengthLevel)
      leastEnhanced = &piece;
  }
  if (!leastEnhanced) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  return leastEnhanced->index;
}

// Chooses the treasure that a recipe uses up: the weakest that has the necessary level.
int64_t TreasureFor(const Visit& visit, int32_t kind, int32_t level) {
  const auto strength = [](const MagicWeaponInfo& treasure) {
    return std::pair(treasure.specialSkillLv, treasure.lv);
  };
  const MagicWeaponInfo* weakest = nullptr;
  for (const MagicWeaponInfo& treasure : visit.player.bags->MagicWeapons) {
    if (treasure.configID != kind || treasure.lv < level || treasure.isSuoding) continue;
    if (!weakest || strength(treasure) < strength(*weakest)) weakest = &treasure;
  }
  if (!weakest) throw Refusal{RET_USEITEM_CANNOTFINDITEM};
  return weakest->index;
}

// Forges something in the player's sect. Some recipes use up equipment or treasures.
void Forge(Visit& visit, const TosMenPaiLianQi& ask, TocMenPaiLianQi&) {
  RequireSect(visit);
  const SectRecipe* recipe = SectRecipeFor(ask.type, ask.param);
  if (!recipe) throw Refusal{RET_FAIL};
  if (recipe->piece && LevelOf(visit.player) < levelToForgePieces)
    throw Refusal{RET_MENPAIJOB_LEVELTOOLOW};
  const auto unique = std::ranges::find(uniqueProducts, recipe->product, &UniqueProduct::id);
  const bool isUnique = unique != std::end(uniqueProducts);
  const ActorProps& props = *visit.player.props;
  if ((isUnique && unique->IsMade(visit.player)) || props.Coin < recipe->coin ||
      props.MenpaiGongxian < recipe->merit)
    throw Refusal{RET_FAIL};
  std::vector<int64_t> usedUp;
  if (recipe->piece) usedUp.push_back(PieceFor(visit, *recipe));
  for (const int32_t kind : recipe->treasures)
    if (kind) usedUp.push_back(TreasureFor(visit, kind, recipe->treasureLevel));
  TakeAll(visit, ToItems(recipe->items));
  for (const int64_t index : usedUp) visit.TakeFrom(index);
  if (recipe->coin) visit.Pay(VQPROPTYPE_MONEY, recipe->coin);
  if (recipe->merit) visit.Pay(VQPROPTYPE_GONGXIAN, recipe->merit);
  visit.Give({{.id = recipe->product, .count = 1}});
  if (isUnique) unique->SetMade(visit);
}

// The player begins some work for his sect: either it takes a certain time, or he has to fight.
void StartAffair(Visit& visit, const TosStartMenPaiShiWu& ask, TocStartMenPaiShiWu&) {
  const ShiwuData* affair = visit.server.tables.shiwuData.Find(ask.shiwuID);
  if (!affair) throw Refusal{RET_MENPAI_CANNOTFINDSHIWU};
  if (visit.player.props->MenPaiShiWuID > 0) throw Refusal{RET_MENPAI_YOUHAVESTARTEDSHIWU};
  // A player who is training away from home can't be sent to fight elsewhere.
  if (affair->type == Fought && visit.player.props->ChuansongMapID > 0)
    throw Refusal{RET_MENPAI_CHUANSONGMAPIDERROR};
  TakeFromStores(visit, Counted(affair->costSourceTypeArr, affair->costNumArr));
  const int32_t end = int32_t(visit.server.now()) + affair->param1;  // param1: its seconds
  SetAffair(visit, affair, affair->type == Timed ? end : 0);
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

// Returns the item that brings a player to this map.
int32_t CharmFor(const CsvManager& tables, int32_t map) {
  for (const auto [id, kind] : tables.inventory)
    if (kind->infoTypes == std::vector{InfoType::ChuanSongFu} && kind->values == std::vector{map})
      return id;
  throw Refusal{RET_FAIL};
}

// Takes the player to the sect's training cliff, which costs a charm, or back (`ask.mapID` is 0).
// If the sect has sent him to fight somewhere, he must stay there until this work ends.
void Travel(Visit& visit, const TosChangeChuanSongMap& ask, TocChangeChuanSongMap&) {
  ActorProps& props = *visit.player.props;
  const ShiwuData* affair = visit.server.tables.shiwuData.Find(props.MenPaiShiWuID);
  const bool isSentToFight = affair && affair->type == Fought;
  const bool wantsToLeave = ask.mapID > 0, isAway = props.ChuansongMapID > 0;
  if (isSentToFight || wantsToLeave == isAway) throw Refusal{RET_MENPAI_CHUANSONGMAPIDERROR};
  if (wantsToLeave) visit.Take(CharmFor(visit.server.tables, ask.mapID));
  props.ChuansongMapID = ask.mapID;
  visit.PushProps({VQPROPTYPE_CHUANSONGMAPID});
}

// Rewards the player for a victory on a map of his sect, and more if the sect has sent him there.
void RewardFightAfar(Visit& visit, const TosNewChuanSongMapFightReward& ask,
                     TocNewChuanSongMapFightReward& reply) {
  GameServer& server = visit.server;
  ActorProps& props = *visit.player.props;
  const MapData* map = server.tables.mapData.Find(props.ChuansongMapID);
  if (!map || !std::ranges::count(map->combatPointIDs, ask.combatPoint))
    throw Refusal{RET_MENPAI_CHUANSONGMAPIDERROR};
  const CombatPoint& point = server.tables.combatPoint[ask.combatPoint];
  reply.reward = server.RewardVictory(visit, point);
  reply.reward->MapID = map->mapID;
  const ShiwuData* affair = server.tables.shiwuData.Find(props.MenPaiShiWuID);
  if (!affair) return;                          // he is there only to train
  const int32_t fightsWanted = affair->param2;  // by the sect that has sent him
  if (props.MenPaiShiWuParam >= fightsWanted) return;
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

void AnswerSectWork(GameServer& server) {
  server.On(BeginExamination);
  server.On(CancelExamination);
  server.On(PassExamination);
  server.On(FightForSeat);
  server.On(Appoint);
  server.On(PaySalary);
  server.On(StartAffair);
  server.On(CancelAffair);
  server.On(FinishAffair);
  server.On(Travel);
  server.On(VQCommonFightFail_ChuanSongMapReward, RewardFightAfar);
  server.On(UsePavilion);
  server.On(Forge);
}
