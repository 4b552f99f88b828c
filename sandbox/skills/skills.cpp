#include "sandbox/skills/skills.h"

#include <algorithm>

#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/shop.h"
#include "config/skill.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "rules/essence.h"
#include "rules/goods.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Skills that the player has learned from books. Their first level has cost no skill points, so
// forgetting it gives none back.
struct Begun : wire::Message {
  std::vector<int32_t> byBook;
  static const wire::Schema schema;
};
MESSAGE(Begun, REP(1, byBook));

constexpr int32_t hero = 1;  // the main character's index
constexpr int32_t bookPoints = Paired::tianshuPoint;

// --- Lines. A line is a skill with all its levels, each of which has its own table row ---

const Skill& RowOf(const Visit& visit, int32_t id) {
  const Skill* row = visit.server.tables.skillData.Find(id);
  if (!row) throw Refusal{RET_SKILL_SKILLCONFIGNOTFIND};
  return *row;
}

SkillPosItemType KindOf(const Visit& visit, const Skill& row) {
  const SkillPosTypeData* line = visit.server.tables.skillPosTypeData.Find(row.skillPosTypeId);
  return line ? line->skillPosItemType : SkillPosItemType::None;
}

// Returns the character's skill from this `line`, or nullptr if he hasn't learned it. A line
// contains all levels of one skill.
CharLearnedSkillData* Known(const Visit& visit, CharTotalData& character, int32_t line) {
  for (CharLearnedSkillData& known : character.skills)
    if (RowOf(visit, known.skillID).skillPosTypeId == line) return &known;
  return nullptr;
}

bool HasReached(const Visit& visit, CharTotalData& character, int32_t id) {
  if (id < 1) return true;
  const CharLearnedSkillData* known = Known(visit, character, RowOf(visit, id).skillPosTypeId);
  return known && known->skillID >= id;
}

void Tell(Visit& visit, const CharTotalData& character, std::vector<CharLearnedSkillData> skills,
          CmdPackageUpdateType type = VQPACKAGEUPDATETYPE_UPDATE) {
  visit.Push(TocUpdateCharInfo{
      .Updatetype = type, .charIndex = character.mainData->id, .skills = std::move(skills)});
}

void PayExp(Visit& visit, CharTotalData& character, int64_t amount) {
  CharMainData& main = *character.mainData;
  if (main.exp < amount) throw Refusal{RET_QISHU_NOTENOUGHMAINCHAREXP};
  main.exp -= amount;
  visit.Push(
      TocActorCharSingle{.charIndex = main.id, .types = {CharacterPart::Exp}, .charExp = main.exp});
}

// Takes the skill's price, multiplied by `times`. If the player can't pay all of it, refuses and
// takes nothing.
void PayFor(Visit& visit, CharTotalData& character, const Skill& row, int32_t times) {
  std::vector<ItemInfo> items;
  for (const auto& [id, count] : Counted(row.inventoryIDs, row.inventoryNums))
    items.push_back({.id = id, .count = count * times});
  const ActorProps& props = *visit.player.props;
  if (character.mainData->exp < int64_t{row.reqExp} * times ||
      props.JingjieCurrentXiuwei < int64_t{row.reqXiuWei} * times ||
      props.Coin < int64_t{row.reqCoin} * times)
    throw Refusal{RET_DAOLV_NOTENOUGHRESOURCE};
  if (!items.empty()) TakeAll(visit, items);
  PayExp(visit, character, int64_t{row.reqExp} * times);
  visit.Pay(VQPROPTYPE_XIUWEI, int64_t{row.reqXiuWei} * times);
  visit.Pay(VQPROPTYPE_MONEY, int64_t{row.reqCoin} * times);
}

// --- The order in which skills are cast ---

void Seat(Visit& visit, const TosSkillSelect& ask) {
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* chosen = Known(visit, character, RowOf(visit, ask.configID).skillPosTypeId);
  if (!chosen) throw Refusal{RET_SKILL_SKILLNOTLEARNED};
  const JingJieData& realm = visit.server.tables.jingJieData[visit.player.props->JingjieLevel];
  if (ask.pos >= realm.skillMaxNum) throw Refusal{RET_SKILL_SKILLMAXLIMIT};
  std::vector<CharLearnedSkillData> changed;
  for (CharLearnedSkillData& other : character.skills)
    if (ask.pos >= 0 && other.pos == ask.pos && &other != chosen) {
      other.pos = -1;
      changed.push_back(other);
    }
  chosen->pos = std::max(ask.pos, -1);
  changed.push_back(*chosen);
  Tell(visit, character, changed);
}

void Swap(Visit& visit, const TosSkillSwapPos& ask) {
  CharTotalData& character = visit.Character(ask.charIndex);
  if (ask.sPos < 0 || ask.dPos < 0) throw Refusal{RET_FAIL};
  std::vector<CharLearnedSkillData> changed;
  for (CharLearnedSkillData& skill : character.skills)
    if (skill.pos == ask.sPos || skill.pos == ask.dPos) {
      skill.pos = skill.pos == ask.sPos ? ask.dPos : ask.sPos;
      changed.push_back(skill);
    }
  Tell(visit, character, changed);
}

// --- Learning ---

// If the player has forgotten a skill, he pays less to learn it again. For this, the server
// remembers the highest level that he has ever reached in each skill. TocUpdateMapInfo is the
// message that tells the client these levels.
std::vector<PackageItemInfo>& EverLearned(const Player& player) {
  return player.Of<TocUpdateMapInfo>().items;
}

PackageItemInfo& EverLearned(const Player& player, int32_t line) {
  return FindOrAdd(EverLearned(player), &PackageItemInfo::configID, line);
}

void TellEverLearned(Visit& visit) {
  visit.Push(TocUpdateMapInfo{.type = CountsOf::BooksLearned, .items = EverLearned(visit.player)});
}

void PayForBook(Visit& visit, CharTotalData& character, const Skill& row) {
  if (visit.Pair(bookPoints) < row.tianshuPoint) throw Refusal{RET_SKILL_SKILLPOINTNOTENOUGH};
  PackageItemInfo& ever = EverLearned(visit.player, row.skillPosTypeId);
  if (row.lv > ever.count) {
    PayFor(visit, character, row, 1);
    ever.count = row.lv;
  }
  visit.AddToPair(bookPoints, -row.tianshuPoint);
}

void Learn(Visit& visit, const TosSkillLearn& ask, TocSkillLearn&) {
  const Skill& row = RowOf(visit, ask.skillID);
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* known = Known(visit, character, row.skillPosTypeId);
  const int32_t next = known ? RowOf(visit, known->skillID).nextSkillID : row.skillPosTypeId;
  if (row.id != next) throw Refusal{RET_FAIL};
  const ActorProps& props = *visit.player.props;
  if (props.JingjieLevel < row.jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  if (props.MenpaiWeiwang < row.weiwang) throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  if (!HasReached(visit, character, row.upRequiredskillID) ||
      !std::ranges::all_of(row.needSkillIDs,
                           [&](int32_t id) { return HasReached(visit, character, id); }))
    throw Refusal{RET_SKILL_CANNOTLEARN};
  switch (KindOf(visit, row)) {
    case SkillPosItemType::OrlavinSkill:
    case SkillPosItemType::MenPai:
    case SkillPosItemType::StuntSkill:
      ChangeSkillPoints(visit, character, -row.skillPointCost);
      break;
    case SkillPosItemType::TianshuSkill:
      if (character.mainData->lv < row.characterLv) throw Refusal{RET_LEVEL_NOT_ENOUGH};
      PayForBook(visit, character, row);
      break;
    default:
      throw Refusal{RET_SKILL_CANNOTLEARN};
  }
  if (known) {
    known->skillID = row.id;
    known->AddLevel = 0;  // LendArts adds these levels again, as far as the skill has them
  } else
    known = &character.skills.emplace_back(
        CharLearnedSkillData{.pos = -1, .skillID = row.id, .costRate = lastEssenceRate});
  Tell(visit, character, {*known});
}

// Teaches a character the skill of a book, and uses up the book.
void LearnFrom(Visit& visit, const TosSkillBookLearn& ask, TocSkillBookLearn&) {
  const Inventory& book = visit.KindOf(ask.itemIndex);
  CharTotalData& character = visit.Character(ask.charIndex);
  if (book.InventoryType != InventoryType::SkillBook || book.values.empty()) throw Refusal{};
  for (const InfoType ofBodies :
       {InfoType::JinShenSkillBook, InfoType::FaShenSkillBook, InfoType::TongYongSkillBook})
    if (std::ranges::count(book.infoTypes, ofBodies)) throw Refusal{RET_SKILL_CANNOTLEARN};
  const Skill& row = RowOf(visit, book.values[0]);
  if (Known(visit, character, row.skillPosTypeId)) throw Refusal{};
  if (visit.player.props->JingjieLevel < row.jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  visit.TakeFrom(ask.itemIndex);
  character.skills.push_back({.pos = -1, .skillID = row.id});
  visit.player.Of<Begun>().byBook.push_back(row.skillPosTypeId);
  Tell(visit, character, {character.skills.back()});
}

// Lets a character train a skill for immortals, which brings it closer to its next level.
void Train(Visit& visit, const TosSkillBookLearn& ask, TocSkillBookLearn&) {
  constexpr int32_t gain = 20;
  const Skill& row = RowOf(visit, ask.params.at(0));
  int32_t steps = ask.params.at(1) == ArtOp::Ten ? 10 : 1;
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* known = Known(visit, character, row.skillPosTypeId);
  if (!known || known->skillID != row.id || row.nextSkillID < 1 ||
      KindOf(visit, row) != SkillPosItemType::Fairy)
    throw Refusal{};
  int32_t toTheLast = -known->exp;  // experience up to the last level, which needs none itself
  for (const Skill* now = &row; now->nextSkillID > 0; now = &RowOf(visit, now->nextSkillID))
    toTheLast += now->upExp;
  steps = std::clamp((toTheLast + gain - 1) / gain, 1, steps);
  if (visit.player.props->MenpaiWeiwang < row.weiwang * steps)
    throw Refusal{RET_MENPAIJOB_NOTENOUGHWEIWANG};
  const int32_t realm = visit.player.props->JingjieLevel;
  if (realm < row.jingjieLv) throw Refusal{RET_SKILL_JINGJIENOTENOUGH};
  PayFor(visit, character, row, steps);
  known->exp += gain * steps;
  for (const Skill* now = &row;
       known->exp >= now->upExp && now->nextSkillID > 0 && realm >= now->jingjieLv;) {
    known->exp -= now->upExp;
    known->skillID = now->nextSkillID;
    now = &RowOf(visit, known->skillID);
  }
  Tell(visit, character, {*known});
}

// --- Forgetting ---

void Reset(Visit& visit, const TosSkillReset& ask, TocSkillReset&) {
  const bool isBooks = ask.param == ArtsOf::Books;
  const auto kind = isBooks ? SkillPosItemType::TianshuSkill : SkillPosItemType::OrlavinSkill;
  CharTotalData& character = visit.Character(ask.charIndex);
  if (std::ranges::none_of(character.skills, [&](const CharLearnedSkillData& known) {
        return KindOf(visit, RowOf(visit, known.skillID)) == kind;
      }))
    throw Refusal{RET_SKILL_SKILLNOTLEARNED};
  visit.Take(isBooks ? Goods::oblivionPill : Goods::heartPill);
  ForgetSkills(visit, character, [&](const Skill& row) { return KindOf(visit, row) == kind; });
  if (isBooks) TellEverLearned(visit);
}

// --- How they are cast ---

void Set(Visit& visit, const TosSkillSetFirst& ask, TocSkillSetFirst&) {
  CharTotalData& character = visit.Character(ask.charIndex);
  CharLearnedSkillData* known = Known(visit, character, RowOf(visit, ask.configID).skillPosTypeId);
  if (!known) throw Refusal{RET_SKILL_SKILLNOTLEARNED};
  if (ask.setType == Casting::First)
    known->bFirst = !known->bFirst;
  else if (ask.setType == Casting::EssenceRate && ask.param >= 1 && ask.param <= lastEssenceRate)
    known->costRate = ask.param;
  else
    throw Refusal{RET_FAIL};
  Tell(visit, character, {*known});
}

// --- Players who start near the end of the game ---

void TeachVeteran(const CsvManager& tables, Player& player) {
  CharTotalData& character = player.chars.at(0);
  const auto teach = [&](int32_t line, int32_t level, int32_t pos) {
    CharLearnedSkillData learned{.pos = pos, .skillID = line + level - 1, .costRate = 1};
    for (CharLearnedSkillData& known : character.skills)
      if (tables.skillData[known.skillID].skillPosTypeId == line) {
        known = learned;
        return;
      }
    character.skills.push_back(learned);
  };
  constexpr int32_t swords = 101001, rain = 101021, heal = 101101, cloudStep = 103001,
                    brewer = 104021, gardener = 104041, stunt = 106001;
  teach(swords, 10, 0);
  teach(rain, 8, 1);
  teach(heal, 6, 2);
  teach(cloudStep, 2, -1);
  teach(stunt, 1, -1);
  for (const int32_t craft : {brewer, gardener}) teach(craft, 5, -1);
}

// Ends a chain of tasks as if the player had been rewarded for all of them.
void CloseChain(Player& player, int32_t first, int32_t last) {
  for (TaskInfo& task : player.Of<Tasks>().all)
    if (task.taskID == first) task = {.taskID = last, .status = VQTASKSTATUS_REWARD};
}

}  // namespace

void ChangeSkillPoints(Visit& visit, CharTotalData& character, int32_t by) {
  CharMainData& main = *character.mainData;
  if (main.skillPoint + by < 0) throw Refusal{RET_SKILL_SKILLPOINTNOTENOUGH};
  main.skillPoint += by;
  visit.Push(TocActorCharSingle{
      .charIndex = main.id, .types = {CharacterPart::ArtPoints}, .skillPosPoint = main.skillPoint});
}

void ForgetSkills(Visit& visit, CharTotalData& character,
                  const std::function<bool(const Skill&)>& isForgotten) {
  std::vector<CharLearnedSkillData> forgotten;
  int32_t points = 0, ofBooks = 0;
  std::erase_if(character.skills, [&](const CharLearnedSkillData& known) {
    const Skill& row = RowOf(visit, known.skillID);
    if (!isForgotten(row)) return false;
    forgotten.push_back(known);
    const bool isOfBook = KindOf(visit, row) == SkillPosItemType::TianshuSkill;
    const bool byBook = std::erase(visit.player.Of<Begun>().byBook, row.skillPosTypeId) > 0;
    for (int32_t id = row.skillPosTypeId + byBook; id <= row.id; ++id) {
      const Skill& step = RowOf(visit, id);
      (isOfBook ? ofBooks : points) += isOfBook ? step.tianshuPoint : step.skillPointCost;
    }
    return true;
  });
  if (forgotten.empty()) return;
  Tell(visit, character, std::move(forgotten), VQPACKAGEUPDATETYPE_DEL);
  if (ofBooks) visit.AddToPair(bookPoints, ofBooks);
  if (points) ChangeSkillPoints(visit, character, points);
}

void AnswerSkills(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress != Progress::End) return;
    constexpr int32_t points = 40;
    TeachVeteran(server.tables, player);
    player.SetPair(bookPoints, points);
    CloseChain(player, 2004, 2008);
    CloseChain(player, 3121, 3125);
  });
  server.AtLogin(TellEverLearned);
  server.On(Seat);
  server.On(Swap);
  server.On(&TosSkillLearn::charIndex, hero, Learn);
  server.On(&TosSkillBookLearn::opType, ArtOp::LearnFromBook, LearnFrom);
  server.On(&TosSkillBookLearn::opType, ArtOp::Train, Train);
  server.On(&TosSkillReset::charIndex, hero, Reset);
  server.On(Set);
  constexpr int32_t page = 508;  // an item, a page of a heavenly book
  server.On(&TosUsePackageItem::configID, page,
            [](Visit& visit, const TosUsePackageItem& ask, TocUsePackageItem&) {
              const Inventory& kind = visit.TakeFrom(ask.index, ask.count);
              visit.AddToPair(bookPoints, kind.values.at(0) * ask.count);
            });
}
